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

    /// <summary>In seconds: what it sets going works so long. Until then it stays down, and whoever waits for that has not got it.</summary>
    public float works;

    public event Action<PullLever>? Interacted;

    [NotAuthored] public bool isPulled { get; private set; }

    /// <summary>Nothing while nobody waits for it.</summary>
    public override Offer? MainNow => triggerCollider.Enabled && !isPulled ? main : null;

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
        lever.TurnLocallyTo(new Vector3(angle, 0, 0), Seconds);
        if (disableOnPull) DisableLever();
        Interacted?.Invoke(this);
        StartRoutine(Work());
    }

    public void EnableLever() => Switch(true);
    public void DisableLever() => Switch(false);

    public void ResetLever()
    {
        Rise();
        DisableLever();
    }

    IEnumerator<Wait> Work()
    {
        if (works > 0) yield return Wait.Seconds(works);
        happenings.Tell(What.LeverPulled, entityUID);
        if (disableOnPull) yield break;
        if (works < Seconds) yield return Wait.Seconds(Seconds - works);
        Rise();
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
