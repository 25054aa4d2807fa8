/*
 * Raises a cap along its axis as it is turned, in step with the angle. Turn adds up the signed
 * degrees, and Show poses the cap from that sum and the closed pose that RememberPlace stored.
 * ResetState closes it and leaves its collider off until TurnOn or the tank's ShowAndReset enables
 * it.
 */
namespace Kestrum;

/// <summary>A cap that is twisted off: half a turn either way lifts it.</summary>
public sealed class CanisterCap : Component
{
    const float HalfTurn = 180;

    public Collider? collider;
    public HighlightEffect? outline;

    /// <summary>Closed, and how far it rises along its axis until it is off.</summary>
    public float lift = 0.04f;
    public Vector3 axis = Vector3.UnitY;

    Vector3 posDown;
    Quaternion closed;
    bool knowsItsPlace;

    [NotAuthored] public float angle { get; private set; }
    [NotAuthored] public bool isOpen { get; private set; }

    public void TurnOn()
    {
        Object.Active = true;
        if (collider == null) return;
        (collider.IsTrigger, collider.Enabled) = (true, true);
    }

    public void SetOutline(bool on)
    {
        if (outline != null) outline.highlighted = on;
    }

    public void Turn(float angleDelta)
    {
        angle += angleDelta;
        // Either direction lifts: -90 gives 0.5, half the lift. At 200 the cap is open and stays
        // at full height while the rotation goes on; turning back below 180 closes it.
        float share = MathF.Abs(angle) / HalfTurn;
        isOpen = share >= 1;
        Show(Math.Min(share, 1));
    }

    public void ResetState()
    {
        RememberPlace();
        Object.Layer = Layer.FluidCap;
        Object.Active = true;
        SetOutline(false);
        (isOpen, angle) = (false, 0);
        Show(0);
        collider?.Enabled = false;
    }

    protected override void OnCreated() => RememberPlace();

    void RememberPlace()
    {
        // Only the first call stores the pose, or a half-lifted cap could be taken for the closed
        // one.
        if (knowsItsPlace) return;
        (posDown, closed, knowsItsPlace) = (Transform.LocalPosition, Transform.LocalRotation, true);
    }

    void Show(float share)
    {
        RememberPlace();
        Vector3 way = Vector3.Normalize(axis);
        Transform.SetLocalPose(posDown + way * (lift * share), Quaternion.CreateFromAxisAngle(way, angle * MathF.PI / HalfTurn) * closed);
    }
}
