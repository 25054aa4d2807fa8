namespace Kestrum;

/// <summary>A lever that somebody is waiting for.</summary>
public sealed class PullLever : Usable
{
    [Handed] readonly Happenings happenings = null!;

    public Collider triggerCollider = null!;
    public HighlightEffect? outline;

    /// <summary>What moves, and how far, in degrees about its own x.</summary>
    public Transform lever = null!;
    public float angle = 40;

    /// <summary>In seconds, until it is down: heavy ones take their time.</summary>
    public float seconds = 0.5f;

    /// <summary>Where a hand takes hold of it, seen from what moves; small ones need none.</summary>
    public Vector3 handle;

    public SoundID? creak;

    /// <summary>Pulled once and for all, until it is reset.</summary>
    public bool disableOnPull = true;

    /// <summary>In seconds: what it sets going works so long. Until then it stays down, and whoever waits for that has not got it.</summary>
    public float works;

    public event Action<PullLever>? Interacted;

    [NotAuthored] public bool isPulled { get; private set; }

    /// <summary>What it has set going is not over yet.</summary>
    [NotAuthored] public bool StaysDown { get; set; }

    /// <summary>Nothing while nobody waits for it.</summary>
    public override Offer? MainNow => triggerCollider.Enabled && !isPulled ? main : null;

    public override void Use(PlayerController player)
    {
        if (!triggerCollider.Enabled || isPulled) return;
        if (handle != Vector3.Zero && !player.state.HoldsSomething()) player.animator?.PullLever(lever.PointToWorld(handle), lever.PointToWorld(Vector3.Transform(handle, Angles.ToRotation(Down))), seconds);
        Pull();
    }

    public void Pull()
    {
        if (isPulled) return;
        isPulled = true;
        SoundManager.Inst?.PlayAt(creak, lever.Position);
        Stage.Tweens.Kill(lever.Object);
        lever.TurnLocallyTo(Down, seconds).With(Ease.InOutSine);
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

    Vector3 Down => new(angle, 0, 0);

    IEnumerator<Wait> Work()
    {
        if (works > 0) yield return Wait.Seconds(works);
        happenings.Tell(What.LeverPulled, entityUID);
        if (disableOnPull) yield break;
        if (works < seconds) yield return Wait.Seconds(seconds - works);
        while (StaysDown) yield return Wait.Frame;
        Rise();
    }

    void Rise()
    {
        isPulled = false;
        Stage.Tweens.Kill(lever.Object);
        lever.TurnLocallyTo(Vector3.Zero, seconds).With(Ease.InOutSine);
    }

    void Switch(bool on)
    {
        triggerCollider.Enabled = on;
        outline?.highlighted = on;
    }
}
