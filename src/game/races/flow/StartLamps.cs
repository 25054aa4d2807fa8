namespace Kestrum;

/// <summary>The lamps over the line of a race: red while one waits, green when it is on, and dark for all who only drive by.</summary>
public sealed class StartLamps : Component, IEveryFrame
{
    const float Bright = 9;

    [Handed] readonly IWithRace world = null!;

    static readonly Color stop = new(1, 0.09f, 0.05f), start = new(0.12f, 1, 0.42f), off = new(0.05f, 0.05f, 0.05f);

    /// <summary>The slot of their glass.</summary>
    [MainField] public string glass = "lens_red";

    MaterialChange look = null!;
    ERaceSignal? shown;

    protected override void OnCreated() => look = Object.GetInTree<MeshView>(includeInactive: true)!.Change(glass);

    public void EveryFrame(float seconds)
    {
        ERaceSignal now = world.race?.signal ?? ERaceSignal.Dark;
        if (now == shown) return;
        shown = now;
        look.Color = look.Glow = now switch { ERaceSignal.Wait => stop, ERaceSignal.Go => start, _ => off };
        look.GlowStrength = now == ERaceSignal.Dark ? 0 : Bright;
    }
}
