namespace Kestrum.Platform;

/// <summary>A running engine. Whoever drives it sets speed and throttle in each frame.</summary>
public sealed class EngineSound : SoundEmitter
{
    EngineVoice? voice;
    bool isPrepared;

    /// <summary>Another one takes over as soon as somebody lets it run.</summary>
    [MainField]
    public EngineLoops Engine
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            isPrepared = false;
            LetGo();
        }
    } = null!;

    /// <summary>In turns a minute.</summary>
    [NotAuthored] public float Rpm { get; set; }

    /// <summary>0 to 1.</summary>
    [NotAuthored] public float Throttle { get; set; }

    /// <summary>How much of it is heard from within the car, 0 to 1.</summary>
    [NotAuthored] public float Inside { get; set; }

    public bool Runs => voice is { Runs: true };

    /// <summary>Turns the starter; about a second later the engine idles.</summary>
    public void Start() => Run(true, isHeard: true);

    public void Stop() => Run(false, isHeard: true);

    /// <summary>It has been running before anybody listened.</summary>
    public void RunAtOnce() => Run(true, isHeard: false);

    internal override void Aim()
    {
        // Somebody may turn the key at any moment.
        if (!isPrepared && Stage.Mixer.HasSpeaker)
        {
            isPrepared = true;
            Engine.Prepare();
        }
        if (voice == null) return;
        voice.PitchAim = AimSpace(voice);
        (voice.SpeedAim, voice.ThrottleAim, voice.InsideAim) = (MathF.Max(Rpm, Engine.Idle), Math.Clamp(Throttle, 0, 1), Math.Clamp(Inside, 0, 1));
    }

    protected override void OnDisabled()
    {
        LetGo();
        base.OnDisabled();
    }

    void LetGo()
    {
        if (voice != null) voice.IsEnding = true;
        voice = null;
    }

    void Run(bool runs, bool isHeard)
    {
        if (!IsRunning || runs == Runs) return;
        if (voice == null)
        {
            voice = new EngineVoice(Engine);
            Aim();
            Stage.Mixer.Start(voice);
        }
        Stage.Mixer.Run(voice, runs, isHeard);
    }
}
