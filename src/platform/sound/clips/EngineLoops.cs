namespace Kestrum.Platform;

/// <summary>An engine at all its speeds. All loops begin at the same angle of the crankshaft.</summary>
public sealed class EngineLoops : Asset, IChecked
{
    /// <summary>In turns a minute.</summary>
    public float Idle = 800;
    public float Limit = 6000;

    public SoundClip StartOutside = null!, StartInside = null!, StopOutside = null!, StopInside = null!;

    /// <summary>From slow to fast, at least two.</summary>
    public EngineLoop[] Loops = [];

    /// <summary>Begins to decode all of it, what is heard first at first.</summary>
    internal void Prepare()
    {
        foreach (SoundClip clip in (SoundClip[])[StartOutside, StartInside, StopOutside, StopInside]) clip.Prepare();
        foreach (EngineLoop loop in Loops)
            foreach (SoundClip clip in (SoundClip[])[loop.OnOutside, loop.OffOutside, loop.OnInside, loop.OffInside])
                clip.PrepareAsLoop();
    }

    public void Check(Complaints complaints)
    {
        if (Loops.Length < 2) complaints.Add("loops", "an engine needs loops for at least two speeds");
        for (int i = 1; i < Loops.Length; i++)
            if (Loops[i].Rpm <= Loops[i - 1].Rpm)
                complaints.Add("loops", $"the loop of {Loops[i].Rpm} rpm must stand before that of {Loops[i - 1].Rpm}");
        if (Loops.Any(loop => loop.Cycles < 1)) complaints.Add("loops", "a loop holds at least one cycle");
    }
}

/// <summary>The engine at one speed, with and without throttle.</summary>
[Authored]
public sealed class EngineLoop
{
    public float Rpm;

    /// <summary>How often all cylinders have fired in it; a cycle is two turns.</summary>
    public int Cycles;
    public SoundClip OnOutside = null!, OnInside = null!, OffOutside = null!, OffInside = null!;
}
