/*
 * Moves the car step by step with the physics and lets its parts show themselves once a frame. A
 * step first copies the driver's wishes (P), what the parts made of them (V) and the state of
 * engine and gearbox into the car's plain fields, and only then steps the parts. So the V fields
 * and the revs that others read are those the parts held before they were stepped.
 */
namespace Kestrum;

/// <summary>
/// One step of driving, always in this order: wishes, engine, clutch, gearbox, differential, axles, aids, air, wheels.
/// All of it runs with the physics and not with the frames, so the same wishes give the same drive on any computer.
/// </summary>
public sealed partial class Quorv_CarController : IPhysicsStep, IEveryFrame
{
    /// <summary>
    /// Turns radius in metres times revs a minute into km/h: 0.3 m at 500 revs gives 0.3 * 0.377 *
    /// 500, about 56.5 km/h.
    /// </summary>
    const float RadToKmh = 2 * MathF.PI * 60 / 1000;
    const int MostAxles = 20;

    public void PhysicsStep(float seconds)
    {
        // The methods below use these three without asking again whether they exist.
        if (!didInit || Engine == null || Gearbox == null || AxleManager == null) return;
        if (Inputs is { IsRunning: true } inputs) inputs.Step(this);
        PlayerInputs();
        // Must come before Drivetrain, which reckons with the clutch and gear inputs set here.
        VehicleInputs();
        Drivetrain();
        Engine.QuorvUpdate(this);
        Gearbox.QuorvUpdate(this);
        AxleManager.QuorvUpdate(this);
        if (OtherAddonsManager is { IsRunning: true }) OtherAddonsManager.Step(this, seconds);

        if (Engine.IsRunning) Engine.Step(this, seconds);
        if (Audio is { IsRunning: true }) Audio.Step(this);
        if (Clutch is { IsRunning: true }) Clutch.Step(this, seconds);
        if (Gearbox.IsRunning) Gearbox.Step(this);
        foreach (Quorv_Differential differential in Differentials) differential.Step();
        foreach (Quorv_Axle axle in AxleManager.Axles) axle.Step(this, seconds);
        if (Stability is { IsRunning: true }) Stability.Step(this, seconds);
        if (AeroDynamics is { IsRunning: true }) AeroDynamics.Step(this, seconds);
        foreach (Quorv_WheelCollider wheel in AllWheelColliders) wheel.Step(this, seconds);
        rebound.Step(this, seconds);
        // A contact sets this time 1.2 seconds ahead; each new one that counts extends it.
        if (Stage.Clock.Seconds < offBalanceUntil) Balance.Keep(RB, Transform.Up, seconds);
    }

    public void EveryFrame(float seconds)
    {
        foreach (Quorv_WheelCollider wheel in AllWheelColliders) wheel.ShowModel(seconds);
        if (OtherAddonsManager is { IsRunning: true }) OtherAddonsManager.QuorvUpdate(this, seconds);
        if (Lights is { IsRunning: true }) Lights.QuorvUpdate(this, seconds);
        if (Particles is { IsRunning: true }) Particles.QuorvUpdate();
        if (Damage is { IsRunning: true }) Damage.QuorvUpdate(this, seconds);
        if (Audio is { IsRunning: true }) Audio.QuorvUpdate(this);
    }

    void PlayerInputs()
    {
        // Without running inputs the P fields keep their last values, so whoever switches the
        // inputs off has to clear them.
        if (Inputs is not { IsRunning: true } inputs) return;
        // While nitro burns, even an untouched pedal counts as full gas: 0 + 1 is 1, and 0.3 + 1
        // is cut to 1.
        throttleInput_P = nosInUse ? Math.Clamp(inputs.throttleInput + 1, 0, 1) : inputs.throttleInput;
        foreach (Quorv_Axle axle in AxleManager!.Axles)
            if (axle.IsLaunching)
                throttleInput_P = 1;
        (steerInput_P, brakeInput_P, handbrakeInput_P) = (inputs.steerInput, inputs.brakeInput, inputs.handbrakeInput);
        (clutchInput_P, nosInput_P) = (inputs.clutchInput, inputs.nosInput);
    }

    void VehicleInputs()
    {
        fuelInput_V = Engine!.fuelInput;
        throttleInput_V = Average(poweredAxles, static axle => axle.throttleInput);
        brakeInput_V = Average(brakedAxles, static axle => axle.brakeInput);
        steerInput_V = Average(steeredAxles, static axle => axle.steerInput);
        handbrakeInput_V = Average(handbrakedAxles, static axle => axle.handbrakeInput);
        clutchInput_V = Clutch?.clutchInput ?? 0;
        gearInput_V = Gearbox!.gearInput;
        nosInput_V = nosInUse ? 1 : 0;
        // FrontAxle stays null on a car with fewer than two axles; the angle then reads 0.
        steerAngle = FrontAxle?.steerAngle ?? 0;
    }

    /// <summary>
    /// No axles give 0 / 1 = 0 and not NaN; two axles with 1 and 0 give 0.5.
    /// </summary>
    static float Average(List<Quorv_Axle> axles, Func<Quorv_Axle, float> input)
    {
        float sum = 0;
        foreach (Quorv_Axle axle in axles) sum += input(axle);
        return sum / Math.Clamp(axles.Count, 1, MostAxles);
    }

    /// <summary>
    /// Needs currentGear to be a valid index into a gear list that is not empty. The ratios are
    /// fetched first, since the speeds further down divide by them.
    /// </summary>
    void Drivetrain()
    {
        (engineStarting, engineRunning) = (Engine!.engineStarting, Engine.engineRunning);
        (engineRPM, minEngineRPM, maxEngineRPM) = (Engine.engineRPM, Engine.minEngineRPM, Engine.maxEngineRPM);
        (currentGear, shiftingNow, reversingNow) = (Gearbox!.currentGear, Gearbox.shiftingNow, Gearbox.reverseGearEngaged);
        (currentGearRatio, lastGearRatio) = (Gearbox.gearRatios[currentGear], Gearbox.gearRatios[^1]);
        direction = reversingNow ? -1 : 1;
        // 1 leaves products and quotients as they are when there is no differential.
        differentialRatio = Differential?.finalDriveRatio ?? 1;

        float rpm = 0, radius = 0;
        foreach (Quorv_Axle axle in poweredAxles)
        {
            Add(axle.leftWheelCollider);
            Add(axle.rightWheelCollider);
        }
        int count = Math.Clamp(poweredAxles.Count * 2, 1, MostAxles * 2);
        (rpm, radius) = (rpm / count, radius / count);

        // Only the part along the car's own length counts, so a pure sideways slide reads 0; 10
        // m/s forwards reads 36. With overrideSpeed the value is left to whoever sets it.
        if (!overrideSpeed) speed = Transform.DirectionToLocal(RB.Velocity).Z * 3.6f;
        // Wheels at 500 revs, a final drive of 3.5 and a gear of 2 ask 3500 of the engine; a
        // clutch input of 1 cuts that to 0.
        tractionWheelRPM2EngineRPM = gearInput_V * rpm * differentialRatio * currentGearRatio * (1 - clutchInput_V);
        // The same way back, from engine to road: 3500 / 2 / 3.5 gives 500 revs at the wheel.
        targetWheelSpeedForCurrentGear = radius * RadToKmh * engineRPM / currentGearRatio / differentialRatio;
        wheelRPM2Speed = rpm * radius * RadToKmh;
        maximumSpeed = radius * RadToKmh * maxEngineRPM / lastGearRatio / differentialRatio;
        (producedEngineTorque, producedGearboxTorque) = (Engine.producedTorqueAsNM, Gearbox.producedTorqueAsNM);
        producedDifferentialTorque = Differential?.producedTorqueAsNM ?? 0;

        // Adds to the sums of the method around it. Revs count without their sign, so rolling
        // backwards gives positive values too.
        void Add(Quorv_WheelCollider? wheel)
        {
            if (wheel is not { WheelCollider.IsRunning: true }) return;
            rpm += MathF.Abs(wheel.WheelCollider.Rpm);
            radius += wheel.WheelCollider.Radius;
        }
    }
}
