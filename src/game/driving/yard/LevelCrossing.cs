namespace Kestrum;

/// <summary>Two red lamps that take turns, and a bell. There is no barrier; people here can wait.</summary>
public sealed class LevelCrossing : Component, IEveryFrame
{
    const float BlinkSeconds = 0.45f, Bright = 9;

    MaterialChange lens = null!;
    float blink;
    bool isLit;

    public SoundID? bell;

    /// <summary>Whoever comes by road has to wait.</summary>
    [NotAuthored] public bool IsClosed { get; private set; }

    public void Close() => IsClosed = true;

    public void Open()
    {
        IsClosed = false;
        Light(false);
    }

    protected override void OnCreated() => lens = Object.GetInTree<MeshView>(includeInactive: true)!.Change("lens_red");

    public void EveryFrame(float seconds)
    {
        if (!IsClosed || (blink += seconds) < BlinkSeconds) return;
        blink = 0;
        Light(!isLit);
        if (isLit && bell != null) SoundManager.Inst?.PlayAt(bell, Transform.Position);
    }

    void Light(bool on)
    {
        isLit = on;
        (lens.Glow, lens.GlowStrength) = (on ? new Color(1, 0.12f, 0.05f) : null, on ? Bright : null);
    }
}
