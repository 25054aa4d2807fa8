namespace Kestrum;

/// <summary>Something at the roadside that a car can run over.</summary>
public interface IFragile
{
    bool IsBroken { get; }

    /// <summary>False leaves it standing, and the car bumps into it.</summary>
    bool TryBreak(Quorv_CarController car);
}

/// <summary>
/// Around something fragile. It must be gone before a car touches it: a lamp that has already stopped the car cannot fly any more.
/// </summary>
public sealed class ComingCar : Component, ITriggerEnter, ITriggerStay
{
    const float StepsAhead = 1.6f, Touches = 0.06f;

    /// <summary>Of what stands in the middle, in meters.</summary>
    public float radius = 0.15f;

    IFragile? fragile;

    protected override void OnCreated() => fragile = Object.GetUpwards<IFragile>(includeInactive: true);

    public void TriggerEnter(Collider other) => Feel(other);
    public void TriggerStay(Collider other) => Feel(other);

    void Feel(Collider other)
    {
        if (fragile is not { IsBroken: false } || other.IsTrigger) return;
        // What a car pushes into it would stop the car, too.
        if ((other.Object.GetUpwards<Quorv_CarController>() ?? other.Object.GetUpwards<Quorv_Prop>()?.PushedBy) is not { } car) return;
        Vector3 speed = car.RB.Velocity;
        // To measure the gap is dear, and most only stand or pass beside it.
        float reach = radius + Touches + speed.Length() * Stage.Clock.StepSeconds * StepsAhead;
        if ((Transform.Position - other.Bounds.ClosestPoint(Transform.Position)).XZPlane().Length() >= reach) return;
        Vector3 way = (Transform.Position - other.ClosestPoint(Transform.Position)).XZPlane();
        float gap = way.Length() - radius, closing = gap > 0.01f ? Vector3.Dot(speed, way) / way.Length() : speed.Length();
        if (gap < Touches + closing * Stage.Clock.StepSeconds * StepsAhead) fragile.TryBreak(car);
    }
}
