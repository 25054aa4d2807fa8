namespace Kestrum;

/// <summary>Dents what is hit, shifts wheels, and lets parts come loose. All of it can be repaired.</summary>
public sealed class Quorv_Damage : Component
{
    const float ImpulseForOne = 7500;
    const float DeepestHit = 10;

    /// <summary>No corner moves further than this from where it was, in metres.</summary>
    public float maximumDamage = 0.5f;
    public float deformationRadius = 0.75f;
    public float deformationMultiplier = 1;
    public float minimumCollisionImpulse = 0.5f;
    public bool wheelDamage = true, partDamage = true;
    public float wheelDamageMultiplier = 1, partDamageMultiplier = 1;

    readonly Dictionary<MeshView, Mesh> whole = [];
    readonly Dictionary<Quorv_WheelCollider, Vector3> wheelPlaces = [];
    readonly List<Quorv_DetachablePart> parts = [];
    readonly List<MeshView> panels = [];

    public Quorv_CarController? CarController { get; private set; }
    public IReadOnlyList<Quorv_DetachablePart> Parts => parts;
    public bool IsDented => whole.Count > 0;

    public void Init(Quorv_CarController car, bool enabled)
    {
        CarController = car;
        Enabled = enabled;
        if (parts.Count == 0) Quorv_DetachablePart.Collect(car, parts);
    }

    /// <summary>Makes everything as it was.</summary>
    public void Repair()
    {
        foreach ((MeshView view, Mesh mesh) in whole)
            if (view.IsAlive())
                view.Mesh = mesh;
        whole.Clear();
        foreach ((Quorv_WheelCollider wheel, Vector3 place) in wheelPlaces)
        {
            wheel.Transform.LocalPosition = place;
            wheel.Inflate();
        }
        wheelPlaces.Clear();
        foreach (Quorv_DetachablePart part in parts) part.OnRepair();
    }

    internal void Hit(Contact contact)
    {
        if (!IsRunning || contact.Points.Length == 0) return;
        float force = MathF.Min(contact.Impulse / ImpulseForOne, DeepestHit);
        if (force < minimumCollisionImpulse) return;

        Vector3 point = contact.Points[0];
        Vector3 inwards = Vector3.Normalize(CarController!.RB.Transform.PointToWorld(new Vector3(0, 0.6f, 0)) - point);
        Dent(point, inwards, force);
        if (wheelDamage) ShiftWheels(point, inwards, force);
        if (!partDamage) return;
        foreach (Quorv_DetachablePart part in parts) part.Hit(point, force * partDamageMultiplier, deformationRadius);
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        foreach (Quorv_DetachablePart part in parts) part.Flutter(car, seconds);
    }

    void Dent(Vector3 point, Vector3 inwards, float force)
    {
        panels.Clear();
        CarController!.VisibleRoot.GetInTree(panels);
        float radius = deformationRadius, depth = force * deformationMultiplier / 10;
        foreach (MeshView view in panels)
        {
            if (view.Mesh is not { } mesh || IsWheel(view.Object)) continue;
            Vector3 at = view.Transform.PointToLocal(point), way = view.Transform.DirectionToLocal(inwards) * depth;
            if (Vector3.Distance(mesh.Bounds.ClosestPoint(at), at) > radius) continue;

            whole.TryAdd(view, mesh);
            float most = maximumDamage;
            view.Mesh = mesh.Bend(corner =>
            {
                float distance = Vector3.Distance(corner, at);
                if (distance >= radius) return corner;
                // Sheet metal buckles: no dent is a smooth bowl.
                float buckle = 0.75f + 0.25f * MathF.Sin(corner.X * 23 + corner.Y * 31 + corner.Z * 17);
                Vector3 moved = way * ((1 - distance / radius) * buckle);
                return corner + (moved.Length() > most ? Vector3.Normalize(moved) * most : moved);
            });
        }
    }

    void ShiftWheels(Vector3 point, Vector3 inwards, float force)
    {
        foreach (Quorv_WheelCollider wheel in CarController!.AllWheelColliders)
        {
            float distance = Vector3.Distance(wheel.WheelCollider.Bounds.ClosestPoint(point), point);
            if (distance >= deformationRadius) continue;
            wheelPlaces.TryAdd(wheel, wheel.Transform.LocalPosition);
            Vector3 moved = wheel.Transform.LocalPosition - wheelPlaces[wheel]
                + CarController.Transform.DirectionToLocal(inwards) * (force * (1 - distance / deformationRadius) * wheelDamageMultiplier / 50);
            float most = maximumDamage / 5; // further, it would turn inside the door
            if (moved.Length() > most) moved = Vector3.Normalize(moved) * most;
            wheel.Transform.LocalPosition = wheelPlaces[wheel] + moved;
        }
    }

    bool IsWheel(SceneObject thing)
    {
        foreach (Quorv_WheelCollider wheel in CarController!.AllWheelColliders)
            if (wheel.wheelModel is { } model && thing.IsWithin(model))
                return true;
        return false;
    }
}
