namespace Kestrum;

/// <summary>A lever that somebody is waiting for.</summary>
public sealed class PullLever : Usable
{
    const float Seconds = 0.5f;

    [Handed] readonly Happenings happenings = null!;

    public Collider triggerCollider = null!;
    public HighlightEffect? outline;

    /// <summary>What moves, and how far, in degrees about its own x.</summary>
    public Transform lever = null!;
    public float angle = 40;

    public SoundID? creak;

    /// <summary>Pulled once and for all, until it is reset.</summary>
    public bool disableOnPull = true;

    public event Action<PullLever>? Interacted;

    [NotAuthored] public bool isPulled { get; private set; }

    /// <summary>Does nothing while nobody waits for it.</summary>
    public override void Use(PlayerController player)
    {
        if (triggerCollider.Enabled) Pull();
    }

    public void Pull()
    {
        if (isPulled) return;
        isPulled = true;
        SoundManager.Inst?.PlayAt(creak, lever.Position);
        Stage.Tweens.Kill(lever.Object);
        Tween down = lever.TurnLocallyTo(new Vector3(angle, 0, 0), Seconds);
        if (disableOnPull) DisableLever();
        else down.OnEnd(Rise);
        Interacted?.Invoke(this);
        happenings.Tell(What.LeverPulled, entityUID);
    }

    public void EnableLever() => Switch(true);
    public void DisableLever() => Switch(false);

    public void ResetLever()
    {
        Rise();
        DisableLever();
    }

    void Rise()
    {
        isPulled = false;
        Stage.Tweens.Kill(lever.Object);
        lever.TurnLocallyTo(Vector3.Zero, Seconds);
    }

    void Switch(bool on)
    {
        triggerCollider.Enabled = on;
        outline?.highlighted = on;
    }
}
