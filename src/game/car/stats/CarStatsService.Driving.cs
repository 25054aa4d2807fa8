/*
 * Sets up a car's physics from its stats. SetupCarControllerWithStats turns each stat into a share
 * from 0 to 1, and SetEngine, SetGears and SetGrip use it to pick a value between the two ends of
 * each pair in the config. Speed rules the engine, acceleration the gears and turbo, control the
 * axles, tires and aids. It reads cachedValue, so packs must have been applied to the stats
 * before.
 */
namespace Kestrum;

/// <summary>Turns stats into engine, gears, brakes and aids.</summary>
public sealed partial class CarStatsService
{
    const float EngineInertia = 0.09f, EngineFriction = 0.1725f, AntirollForce = 200, ShiftThreshold = 0.6f;

    /// <summary>Below that, nobody can steer.</summary>
    const float MinControl = 0.5f;

    /// <summary>The multiplier is the player's luck with sponsors and packs.</summary>
    public void SetupCarControllerWithStats(Quorv_CarController car, CarStats stats, ECarID carId, float multiplier)
    {
        CarStatsConfig config = GetStatsConfig(carId);
        // The multiplier scales the whole figure and not just what kits added, but ShareOf stops
        // at 1, so it cannot lift a car past its best.
        float Value(EStatType type) => stats.stats[type].cachedValue * multiplier;
        car.RB.Drag = config.drag;
        if (config.engineSound != null) car.EngineSounds?.Res.Engine = config.engineSound;
        car.OtherAddonsManager?.Exhausts?.flameOnCutOff = config.exhaustPops || Wears(carId, EKitCategory.Exhaust);
        car.Engine?.turboCharged = config.turboCharged || Wears(carId, EKitCategory.Turbo);
        SetEngine(car, config, ShareOf(Value(EStatType.Speed), config.speed, config.speedMax));
        SetGears(car, config, ShareOf(Value(EStatType.Acceleration), config.acceleration, config.accelerationMax));
        // Control counts from MinControl and not from the car's own figure: with a maximum of 1.4,
        // a value of 0.95 gives 0.45 / 0.9 = 0.5. For a maximum equal to MinControl ShareOf would
        // say 1, so that case is caught here and gives 0.
        SetGrip(car, config, config.controlMax == MinControl ? 0 : ShareOf(Value(EStatType.Control), MinControl, config.controlMax));
    }

    bool Wears(ECarID carId, EKitCategory category) => kits.GetAllChosenKits(carId).GetValueOrDefault(category) is { Count: > 0 };

    static void SetEngine(Quorv_CarController car, CarStatsConfig config, float share)
    {
        if (car.Engine is not { } engine) return;
        (engine.engineFriction, engine.engineInertia) = (EngineFriction, EngineInertia);
        // SetGears multiplies the final drive by the same revs, so the pull at the wheels stays:
        // at revs 0.8, 200 Nm becomes 250 and a final drive of 4.1 becomes 3.28, and both products
        // are 820.
        engine.maximumTorqueAsNM = At(config.torque, share) / config.revs;
        engine.maxTorqueAtRPM = At(config.torqueRpm, share) * config.revs;
        engine.maxEngineRPM = At(config.engineRpm, share) * config.revs;
        engine.NMCurve = Curve.Through((engine.minEngineRPM, 0.8f), (engine.maxTorqueAtRPM, 1), (engine.maxEngineRPM, 0.85f));
    }

    void SetGears(Quorv_CarController car, CarStatsConfig config, float share)
    {
        foreach (Quorv_Differential differential in car.Differentials) differential.finalDriveRatio = At(config.finalDrive, share) * config.revs;
        if (car.Gearbox is { } gears)
        {
            // This pair runs from best to worst, so the share is turned round: a share of 1 takes
            // X, the short shift.
            gears.shiftingTime = At(db.gearChangeTime, 1 - share);
            gears.shiftThreshold = ShiftThreshold;
            (gears.shiftUpRPM, gears.shiftDownRPM) = (At(config.shiftUpRpm, share) * config.revs, At(config.shiftDownRpm, share) * config.revs);
            if (gears.gearRatios.Length != config.minGearRatios.Length) gears.gearRatios = new float[config.minGearRatios.Length];
            for (int i = 0; i < gears.gearRatios.Length; i++) gears.gearRatios[i] = At(new Vector2(config.minGearRatios[i], config.maxGearRatios[i]), share);
        }
        if (car.Engine is not { } engine) return;
        float pressure = At(config.turboPressure, share);
        (engine.maxTurboChargePsi, engine.turboChargerCoEfficient) = (pressure > 0 ? pressure : 1, At(config.turboCoefficient, share));
    }

    void SetGrip(Quorv_CarController car, CarStatsConfig config, float share)
    {
        List<Quorv_Axle> axles = car.AxleManager?.GetAxles() ?? [];
        if (axles.Count > 0) axles[0].maxSteerAngle = db.maxSteeringAngle;
        foreach (Quorv_Axle axle in axles) (axle.antirollForce, axle.maxBrakeTorque) = (AntirollForce, At(config.brakeTorque, share));
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) wheel.tyreGrip = At(config.tyreGrip, share);
        car.AeroDynamics?.downForce = At(config.downforce, share);

        car.StabilitySetExternal = true;
        if (car.Stability is not { } aids) return;
        (aids.Enabled, aids.Object.Active) = (true, true);
        (aids.ABS, aids.ESP, aids.TCS) = (true, false, false);
        (aids.steeringHelper, aids.tractionHelper, aids.angularDragHelper, aids.turnHelper) = (true, true, true, false);
        // Here the share itself is the strength, held between the two bounds and not spread over
        // them. X must not exceed Y, or Clamp throws.
        aids.steerHelperStrength = aids.tractionHelperStrength = Math.Clamp(share, db.helperStrength.X, db.helperStrength.Y);
    }

    /// <summary>A car that was made as good as can be is at its best.</summary>
    static float ShareOf(float value, float least, float greatest) => greatest <= least ? 1 : Math.Clamp((value - least) / (greatest - least), 0, 1);

    static float At(Vector2 range, float share) => range.X + share * (range.Y - range.X);
}
