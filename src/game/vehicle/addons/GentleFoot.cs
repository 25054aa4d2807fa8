namespace Kestrum;

/// <summary>
/// Doses the engine's torque, which a key cannot: so that a car pulls away without spinning its wheels, backs up at a pace
/// one can steer at, and does not turn round when its tail comes out.
/// </summary>
public sealed class GentleFoot : Component
{
    /// <summary>By speed in km/h, how much of the engine reaches the wheels. More than 1 makes up for the clutch that still slips.</summary>
    public Curve ahead = Curve.Through((0, 2), (20, 1)), back = Curve.Through((0, 2), (20, 1), (35, 0));

    /// <summary>By how many degrees the car moves beside its nose. Only while it also steers against slides.</summary>
    public Curve inSlide = Curve.Through((14, 1), (34, 0));

    public void Init(bool active) => Enabled = active;

    internal void Step(Quorv_CarController car)
    {
        if (car.Engine is not { } engine || car.poweredAxles.Count == 0) return;
        float dose = (car.direction < 0 ? back : ahead).Evaluate(car.RB.Velocity.Length() * 3.6f);
        if (car.Inputs is { counterSteering: true }) dose *= inSlide.Evaluate(MathF.Abs(car.SlideAngle) * (180 / MathF.PI));
        engine.multiplier *= dose / car.poweredAxles[0].powerMultiplier; // axles drive slow cars much harder
    }
}
