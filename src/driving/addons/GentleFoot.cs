namespace Kestrum;

/// <summary>
/// Doses the engine's torque while the axles multiply it, which a key cannot: so that a car pulls away without smoke, a
/// strong one sooner than a weak one, and on snow as well.
/// </summary>
public sealed class GentleFoot : Component
{
    /// <summary>By speed in km/h, how much of the engine reaches the wheels. More than 1 makes up for the clutch that still slips.</summary>
    public Curve dose = Curve.Through((0, 2), (20, 1));

    /// <summary>
    /// By the stiffness of tyre and ground, the share of their grip it asks for at most. More than 1 spins the wheels for a
    /// moment; on grass and sand they would take long to calm down. On snow that is the fun of it.
    /// </summary>
    public Curve boldness = Curve.Through((0.45f, 1.18f), (0.55f, 1.095f), (0.7f, 1.095f), (0.8f, 1.18f), (1, 1.35f));

    /// <summary>Like the dose, for driving backwards, when the car leans away from its driven wheels: enough for any hill, but only at a walk.</summary>
    public Curve doseBackwards = Curve.Through((0, 1.6f), (8, 1), (20, 0.55f), (50, 0.4f));

    /// <summary>In newton metres at the axle. Backwards nobody races, however strong his engine is.</summary>
    public float enoughBackwards = 1950;

    /// <summary>By speed in km/h, the share of its torque that an engine without fuel, oil or water keeps at least: whoever has stopped on a slope still gets home, at a walk.</summary>
    public Curve limp = Curve.Through((0, 0.45f), (8, 0.3f), (14, 0));

    public void Init(bool active) => Enabled = active;

    internal void Step(Quorv_CarController car)
    {
        if (car.Engine is not { torqueLimiter: > 0 } engine || car.poweredAxles is not [{ IsBurningOut.Value: false } axle, ..]) return;
        float speed = MathF.Abs(car.speed);
        if (engine.torqueLimiter < 1)
        {
            engine.multiplier *= MathF.Max(limp.Evaluate(speed) / engine.torqueLimiter, 1);
            return;
        }
        float enough = car.reversingNow ? enoughBackwards : GripOf(axle);
        float strongest = engine.maximumTorqueAsNM * car.currentGearRatio * car.differentialRatio;
        engine.multiplier *= (car.reversingNow ? doseBackwards : dose).Evaluate(speed) * MathF.Min(enough / strongest, 1) / axle.powerMultiplier;
    }

    /// <summary>In newton metres. Wheels in the air may spin, and so may those of a driver who wants to drift.</summary>
    float GripOf(Quorv_Axle axle) =>
        axle is { isGrounded: true, leftWheelCollider: { driftMode: false } left, rightWheelCollider: { } right } ? GripOf(left) + GripOf(right) : float.PositiveInfinity;

    float GripOf(Quorv_WheelCollider wheel) =>
        wheel.WheelCollider is { Ground: { } ground } tyre ? boldness.Evaluate(tyre.ForwardGrip.Stiffness) * tyre.ForwardGrip.Peak * ground.Force * tyre.Radius : 0;
}
