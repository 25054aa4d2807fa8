/*
 * Turns a collision into damage on one car. The contact version of Hit scales the impulse to a
 * force and describes the touch in the space of VisibleRoot; the other makes one Dent of it for
 * sheet metal and lamps, and tells wheels and parts in world space. QuorvUpdate later swings the
 * loose parts. Init must run first, as it sets CarController and collects wheels and parts.
 */
namespace Kestrum;

/// <summary>Dents what is hit, breaks lamps, bends wheels, and lets parts come loose. All of it can be repaired.</summary>
public sealed class Quorv_Damage : Component
{
    const float ImpulseForOne = 7500;
    const float DeepestHit = 10;
    static readonly Vector3 Nowhere = new(0, 1000, 0);
    const float LampBreaks = 0.35f; // of the hit, where the lamp is
    const float AccelerationFollows = 12, HardestPull = 60;

    /// <summary>No corner moves further than this from where it was, in metres.</summary>
    public float maximumDamage = 0.5f;
    /// <summary>
    /// Metres within which wheels and detachable parts feel a hit, less towards the edge. Sheet
    /// metal ignores it, since Dent has its own reach.
    /// </summary>
    public float deformationRadius = 0.75f;
    public float deformationMultiplier = 1;
    /// <summary>
    /// In units of force, after the division by ImpulseForOne: 0.5 stands for an impulse of 3750.
    /// Weaker contacts do nothing.
    /// </summary>
    public float minimumCollisionImpulse = 0.5f;
    public bool wheelDamage = true, wheelDetachment = true, lightDamage = true, partDamage = true;
    public float wheelDamageMultiplier = 1, partDamageMultiplier = 1;

    readonly Dictionary<MeshView, DentedPanel> dented = [];
    readonly List<BentWheel> wheels = [];
    readonly List<Quorv_DetachablePart> parts = [];
    /// <summary>
    /// Scratch list shared by Init and Bend. Init has to empty it before it calls Hit, which fills
    /// it again.
    /// </summary>
    readonly List<MeshView> panels = [];
    Vector3 lastVelocity, acceleration;

    public Quorv_CarController? CarController { get; private set; }
    public IReadOnlyList<Quorv_DetachablePart> Parts => parts;
    public bool IsDented => dented.Count > 0;

    public void Init(Quorv_CarController car, bool enabled)
    {
        CarController = car;
        Enabled = enabled;
        if (parts.Count == 0) Quorv_DetachablePart.Collect(car, parts);
        if (wheels.Count == 0) wheels.AddRange(car.AllWheelColliders.Select(wheel => new BentWheel(wheel)));
        car.VisibleRoot.GetInTree(panels);
        if (panels.Find(DentedPanel.CanDent) is { } sheet) CrashRehearsal.Begin(sheet.Mesh!);
        panels.Clear();
        Hit(new Bounds(Nowhere, Nowhere), Vector3.UnitZ, force: 0); // for the same reason
    }

    /// <summary>Makes everything as it was.</summary>
    public void Repair()
    {
        // A bend may still be running, so Repair marks its panel and the late result is dropped.
        // The table must be emptied too: a marked panel would not show a dent again.
        foreach (DentedPanel panel in dented.Values) panel.Repair();
        dented.Clear();
        foreach (BentWheel wheel in wheels) wheel.Repair();
        foreach (Quorv_DetachablePart part in parts) part.OnRepair();
        foreach (Quorv_Light light in CarController?.Lights?.Lights ?? []) light.IsBroken = false;
    }

    internal void Hit(Contact contact)
    {
        if (!IsRunning || contact.Points.Length == 0) return;
        float force = MathF.Min(contact.Impulse / ImpulseForOne, DeepestHit);
        if (force < minimumCollisionImpulse) return;

        Transform car = CarController!.VisibleRoot.Transform;
        Hit(Feeler.Touched(contact, CarController.Object, car), car.DirectionToLocal(contact.Normal), force);
    }

    /// <summary>As the car sees it: where it was touched, which way it was pushed, and how hard.</summary>
    internal void Hit(in Bounds touched, Vector3 way, float force)
    {
        Transform car = CarController!.VisibleRoot.Transform;
        // With the values above, force 2 pushes 0.2 m deep, and from 5 on maximumDamage holds it
        // at 0.5 m.
        var dent = new Dent(touched, way, MathF.Min(force * deformationMultiplier / 10, maximumDamage));
        Bend(dent);
        if (lightDamage) BreakLamps(dent, car.ToLocal);

        // Pushes add up in each wheel: force 10 right at the wheel adds 0.2 m, so a second such
        // hit passes the limit of 0.25 m and the wheel comes off.
        if (wheelDamage)
            foreach (BentWheel wheel in wheels)
                wheel.Hit(car.PointToWorld(touched.Center), car.DirectionToWorld(way), force * wheelDamageMultiplier, deformationRadius, wheelDetachment ? maximumDamage / 2 : float.MaxValue);
        if (partDamage)
            foreach (Quorv_DetachablePart part in parts)
                part.Hit(car.PointToWorld(touched.ClosestPoint(car.PointToLocal(part.Thing.Transform.Position))), force * partDamageMultiplier, deformationRadius);
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        if (seconds <= 0) return;
        Vector3 velocity = car.RB.Velocity, now = (velocity - lastVelocity) / seconds;
        lastVelocity = velocity;
        if (now.Length() > HardestPull) now = Vector3.Normalize(now) * HardestPull;
        // Smoothed, so that one jolt does not throw the parts about: a frame of 0.02 s takes over
        // 24% of the new value. Parts feel the opposite of this acceleration, added to gravity.
        acceleration = Vector3.Lerp(acceleration, now, MathF.Min(AccelerationFollows * seconds, 1));
        foreach (Quorv_DetachablePart part in parts) part.Swing(car, Stage.Physics.Rules.Gravity - acceleration, seconds);
    }

    void Bend(in Dent dent)
    {
        Transform car = CarController!.VisibleRoot.Transform;
        (Matrix4x4 toWorld, Matrix4x4 toLocal) = (car.ToWorld, car.ToLocal);
        CarController.VisibleRoot.GetInTree(panels);
        foreach (MeshView view in panels)
        {
            if (view.Mesh is not { } mesh) continue;
            Matrix4x4 toCar = view.Transform.ToWorld * toLocal;
            if (!dent.Reach.Touches(mesh.Bounds.Placed(toCar)) || !DentedPanel.CanDent(view) || IsWheel(view)) continue;
            // The panel takes the mesh it finds now as the whole one, so later hits must reuse it
            // until Repair.
            if (!dented.TryGetValue(view, out DentedPanel? panel)) dented[view] = panel = new DentedPanel(view);
            Stage.Tasks.Forget(panel.Bend(dent, toCar, toWorld * view.Transform.ToLocal, maximumDamage));
        }
        panels.Clear();
    }

    void BreakLamps(in Dent dent, in Matrix4x4 toLocal)
    {
        foreach (Quorv_Light light in CarController!.Lights?.Lights ?? [])
        {
            // Straight behind the hit, strength is the square of nearness, so lamps break down to
            // a nearness of about 0.59.
            if (light.IsBroken || dent.StrengthAt(Vector3.Transform(light.Transform.Position, toLocal)) < LampBreaks) continue;
            light.IsBroken = true;
            CarController.Particles?.Shatter(light.Transform.Position);
            CarController.Audio?.ShatterLamp();
        }
    }

    /// <summary>They have their own way of bending.</summary>
    bool IsWheel(MeshView view)
    {
        foreach (BentWheel wheel in wheels)
            if (wheel.Shows(view.Object))
                return true;
        return false;
    }
}
