namespace Kestrum;

/// <summary>
/// Doses the engine's torque while the axles multiply it, which a key cannot: so that a car pulls away without smoke, and a
/// strong one sooner than a weak one.
/// </summary>
public sealed class GentleFoot : Component
{
    /// <summary>By speed in km/h, how much of the engine reaches the wheels. More than 1 makes up for the clutch that still slips.</summary>
    public Curve dose = Curve.Through((0, 2), (20, 1));

    public void Init(bool active) => Enabled = active;

    internal void Step(Quorv_CarController car)
    {
        if (car.Engine is not { } engine || car.poweredAxles is not [{ IsBurningOut.Value: false } axle, ..]) return;
        engine.multiplier *= dose.Evaluate(MathF.Abs(car.speed)) / axle.powerMultiplier;
    }
}
