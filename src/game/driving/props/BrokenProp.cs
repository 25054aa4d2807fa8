/*
 * Swaps a standing whole for its own loose pieces and back again. A car through TryBreak, or a
 * walker through TriggerEnter, leads to Break, which turns off the colliders of the whole and
 * hands the push to AddForce. When the pieces have sunk, Vanish starts ComeBack, which waits until
 * Unseen allows it and calls PutUpAgain. _isBroken guards both ends, so a second hit or a second
 * putting up does nothing.
 */
namespace Kestrum;

/// <summary>Stands there as the sum of its pieces until somebody comes.</summary>
public class BrokenProp : BrokenPieces, IFragile, ITriggerEnter, IPutUpAgain
{
    const float LooksAgainAfter = 1.5f;

    readonly List<Collider> colliders = [];
    bool _isBroken;
    Routine? comingBack;

    protected Action? _afterBreakCallback;

    /// <summary>In newton seconds: what it takes from a car.</summary>
    public float resistance = 900;

    /// <summary>Light enough to fall over when somebody walks into it.</summary>
    public bool fallsToPeople = true;
    public SoundID? sound;

    public bool IsBroken => _isBroken;

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (Component component in Object.Components)
            if (component is Collider collider)
                colliders.Add(collider);
        // Until the break the pieces are only to be seen; the colliders gathered above do the
        // touching.
        foreach (PhysPart part in parts) part.rb.Enabled = part.collider.Enabled = false;
    }

    public bool TryBreak(Quorv_CarController car)
    {
        if (_isBroken) return false;
        // The push is worked out from the car's velocity before the car is held back.
        Break(Push.By(car, Transform.Position, upwards: 1));
        car.BeHeldBack(resistance);
        return true;
    }

    public void TriggerEnter(Collider other)
    {
        if (_isBroken || !fallsToPeople || other.Object.GetUpwards<PlayerController>() is not { } player) return;
        // Straight up, a stack would come down as it stood.
        Break(Push.From(player.Transform.Forward * player.state.currentSpeed, upwards: 0.5f));
    }

    void Break(Vector3 push)
    {
        _isBroken = true;
        // Off before the pieces are let loose, or they would collide with the whole they are
        // leaving.
        foreach (Collider collider in colliders) collider.Enabled = false;
        AddForce(push);
        SoundManager.Inst?.PlayAt(sound, Transform.Position);
        _afterBreakCallback?.Invoke();
    }

    protected override void Vanish()
    {
        // Only the pieces are hidden: this object must stay active to run the routine that brings
        // them back.
        foreach (PhysPart part in parts) part.rb.Object.Active = false;
        comingBack = StartRoutine(ComeBack());
    }

    IEnumerator<Wait> ComeBack()
    {
        while (!Unseen.Is(Transform.Position, Stage)) yield return Wait.Seconds(LooksAgainAfter);
        PutUpAgain();
    }

    public virtual void PutUpAgain()
    {
        if (!_isBroken) return;
        comingBack?.Stop();
        // Goes before the loop, since it turns the piece colliders on, and also stops a ClearAway
        // still under way.
        ResetPieces();
        foreach (PhysPart part in parts)
        {
            part.rb.Enabled = part.collider.Enabled = false;
            part.rb.Object.Active = true;
        }
        foreach (Collider collider in colliders) collider.Enabled = true;
        _isBroken = false;
    }
}
