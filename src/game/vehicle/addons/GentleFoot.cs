namespace Kestrum;

/// <summary>
/// Doses the engine's torque while the axles multiply it, which a key cannot: so that a car pulls away without smoke, and a
/// strong one sooner than a weak one.
/// </summary>
public sealed class GentleFoot : Component
{
    /// <summary>By speed in km/h, how much of the engine reaches the wheels. More than 1 makes up for the clutch that still slips.</summary>
    public Curve dose = Curve.Through((0, 2), (20, 1));

    /// <summary>The same for driving backwards, when the car leans away from its driven wheels: enough for any hill, but only at a walk.</summary>
    public Curve doseBackwards = Curve.Through((0, 1.6f), (8, 1), (20, 0.55f), (50, 0.4f));

    /// <summary>In newton metres at the axle. Backwards nobody races, however strong his engine is.</summary>
    public float enoughBackwards = 1950;

    public void Init(bool active) => Enabled = active;

    internal void Step(Quorv_CarController car)
    {
        // An engine that lacks fuel, oil or water spins no wheel, and needs all that the axles can do to get home.
        if (car.Engine is not { torqueLimiter: 1 } engine || car.poweredAxles is not [{ IsBurningOut.Value: false } axle, ..]) return;
        float speed = MathF.Abs(car.speed);
        float share = car.reversingNow
            ? doseBackwards.Evaluate(speed) * MathF.Min(enoughBackwards / (engine.maximumTorqueAsNM * car.currentGearRatio * car.differentialRatio), 1)
            : dose.Evaluate(speed);
        engine.multiplier *= share / axle.powerMultiplier;
    }
}
