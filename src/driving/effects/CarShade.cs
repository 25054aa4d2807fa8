namespace Kestrum;

/// <summary>Lays the darkness below a car onto the ground. Without it, cars hover wherever there is no sun.</summary>
[Needs<SoftShade>]
public sealed class CarShade : Component, ILateFrame
{
    const float Side = 0.37f, End = 0.97f; // metres beyond the middles of its wheels
    const float Above = 0.02f, Fades = 0.4f, RoadBumps = 0.1f, FloorBumps = 0.02f;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain), WithTriggers: false);

    Quorv_CarController? car;
    SoftShade view = null!;

    protected override void OnCreated()
    {
        view = Object.Get<SoftShade>()!;
        car = Object.GetUpwards<Quorv_CarController>(includeInactive: true);
    }

    void ILateFrame.LateFrame(float seconds)
    {
        if (car is not { FrontAxle: { } front, RearAxle: { } rear }) return;
        // A parked car mostly stands on a floor, and its tires are seen from near.
        view.Bumps = front.leftWheelCollider!.IsRunning ? RoadBumps : FloorBumps;
        float strength = 1;
        Vector3 fl = Below(front.leftWheelCollider!, ref strength), fr = Below(front.rightWheelCollider!, ref strength);
        Vector3 rl = Below(rear.leftWheelCollider!, ref strength), rr = Below(rear.rightWheelCollider!, ref strength);
        Vector3 left = Vector3.Normalize(fl - rl) * End, right = Vector3.Normalize(fr - rr) * End;
        Vector3 ahead = Vector3.Normalize(fr - fl) * Side, behind = Vector3.Normalize(rr - rl) * Side;
        view.Lie(car.VisibleRoot.Transform, fl + left - ahead, fr + right + ahead, rl - left - behind, rr - right + behind, strength);
    }

    /// <summary>Where the ground is below a wheel, as a place on the car. What hangs high leaves little shade.</summary>
    Vector3 Below(Quorv_WheelCollider wheel, ref float strength)
    {
        Vector3 middle = wheel.WheelCollider.Center;
        float radius = wheel.WheelCollider.Radius, gap = Fades;
        if (wheel.IsRunning && wheel.WheelCollider.Ground is { } touched) gap = middle.Y - radius - touched.Point.Y;
        else if (Stage.Physics.Ray(middle, -Vector3.UnitY, radius + Fades, ground, out Hit hit)) gap = hit.Distance - radius;
        strength = MathF.Min(strength, 1 - Math.Clamp(gap / Fades, 0, 1));
        return car!.VisibleRoot.Transform.PointToLocal(middle - Vector3.UnitY * (radius + gap - Above));
    }
}
