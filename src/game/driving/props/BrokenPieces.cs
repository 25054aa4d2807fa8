/*
 * Lets a set of bodies fly apart, sink and vanish, and puts them back as they were. AddForce and
 * AddExplosionForce both go through LetLoose, which wakes the bodies and starts the ClearAway
 * timer; that ends in Vanish, which a derived class may replace. ResetPieces stops the timer and
 * restores the local poses that CacheInitialState took, so these must be taken while the pieces
 * are still in place.
 */
namespace Kestrum;

/// <summary>The pieces of something that was hit. They fly, lie about, sink into the ground, and are used again.</summary>
public class BrokenPieces : Component
{
    readonly record struct PartInitialState(Transform tr, Vector3 localPos, Quaternion localRot);

    const float SinksAfter = 10, GoneAfter = 20; // seconds
    const float SinkingDrag = 12, LyingDrag = 0.25f, Tumbling = 0.5f;

    /// <summary>
    /// Matched to parts by index: after a change to parts, CacheInitialState has to run again
    /// before the next ResetPieces.
    /// </summary>
    readonly List<PartInitialState> _initialStates = [];
    Routine? clearing;

    public List<PhysPart> parts = [];

    protected override void OnCreated() => CacheInitialState();

    public void CacheInitialState()
    {
        _initialStates.Clear();
        foreach (PhysPart part in parts) _initialStates.Add(new PartInitialState(part.rb.Transform, part.rb.Transform.LocalPosition, part.rb.Transform.LocalRotation));
    }

    /// <summary>As they were made, and asleep.</summary>
    public virtual void ResetPieces()
    {
        // A timer left running would sink and hide the pieces after they were put back.
        clearing?.Stop();
        clearing = null;
        for (int i = 0; i < parts.Count; i++)
        {
            PhysPart part = parts[i];
            part.rb.Velocity = part.rb.TurningVelocity = Vector3.Zero;
            part.rb.Motion = Motion.Kinematic;
            (part.rb.HasGravity, part.rb.Drag) = (false, LyingDrag);
            _initialStates[i].tr.SetLocalPose(_initialStates[i].localPos, _initialStates[i].localRot);
            part.collider.Enabled = true;
        }
    }

    /// <summary>All of them with one speed; the higher a piece was, the more it tumbles.</summary>
    public void AddForce(Vector3 force)
    {
        LetLoose();
        foreach (PhysPart part in parts)
        {
            part.rb.Velocity = force;
            // The axis is level and square to the push, and chance sets the factor between 0.2 and
            // 0.7: a push of 10 along X turns a piece about Z at 2 to 7. A push straight up turns
            // nothing.
            part.rb.TurningVelocity = Vector3.Cross(Vector3.UnitY, force) * (Tumbling * (0.4f + Random.Shared.NextSingle()));
        }
    }

    public void AddExplosionForce(float explosionForce, float explosionRadius, float upwardsModifier, ForceKind kind)
    {
        LetLoose();
        foreach (PhysPart part in parts) part.rb.AddExplosion(explosionForce, Transform.Position, explosionRadius, upwardsModifier, kind);
    }

    void LetLoose()
    {
        (Object.Active, Enabled) = (true, true);
        foreach (PhysPart part in parts)
        {
            part.rb.Enabled = part.collider.Enabled = true;
            part.rb.Motion = Motion.Dynamic;
            (part.rb.HasGravity, part.rb.Drag) = (true, LyingDrag);
            part.rb.Wake();
        }
        // Hit again while lying about, the pieces get their full time anew.
        clearing?.Stop();
        clearing = StartRoutine(ClearAway());
    }

    IEnumerator<Wait> ClearAway()
    {
        yield return Wait.Seconds(SinksAfter);
        foreach (PhysPart part in parts)
        {
            // Without its collider a piece drops through the ground, and the high drag makes that
            // a slow sinking.
            part.collider.Enabled = false;
            part.rb.Motion = Motion.Dynamic;
            (part.rb.HasGravity, part.rb.Drag) = (true, SinkingDrag);
            part.rb.Wake();
        }
        yield return Wait.Seconds(GoneAfter - SinksAfter);
        clearing = null;
        Vanish();
    }

    protected virtual void Vanish() => Object.Active = false;
}
