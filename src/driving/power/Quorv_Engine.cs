namespace Kestrum;

/// <summary>Turns the gas pedal into speed and torque. The driven wheels pull its speed along through the closed clutch.</summary>
public sealed class Quorv_Engine : Component
{
    const float StartSeconds = 1;
    const float LimiterAt = 0.975f;
    const float PullOfWheels = 5;

    /// <summary>Somebody else decides the speed, by <see cref="OverrideRPM"/>.</summary>
    public bool overrideEngineRPM;
    public bool engineRunning = true;
    [NotAuthored] public bool engineStarting;
    Routine? starting;

    [NotAuthored] public float engineRPM;
    public float minEngineRPM = 750;
    public float maxEngineRPM = 7000;
    [NotAuthored] public float wantedEngineRPMRaw;
    [NotAuthored] public float engineVelocity;

    /// <summary>The share of the greatest torque at each speed.</summary>
    public Curve NMCurve = Curve.Through((750, 0.8f), (4500, 1), (7000, 0.85f));
    public float maxTorqueAtRPM = 4500;
    public float maximumTorqueAsNM = 300;
    [NotAuthored] public float producedTorqueAsNM;

    public bool engineRevLimiter = true;
    [NotAuthored] public bool cutFuel;

    /// <summary>Apart from <see cref="cutFuel"/>: the limiter of revs and that of speed would undo each other. Counts for one step.</summary>
    [NotAuthored] public bool cutFuelForSpeed;

    public bool turboCharged;
    [NotAuthored] public float turboChargePsi;
    [NotAuthored] public float turboChargePsi_Old;
    public float maxTurboChargePsi = 12;
    public float turboChargerCoEfficient = 1.75f;

    /// <summary>In this step the pressure was let off, with a hiss.</summary>
    [NotAuthored] public bool turboBlowOut;

    public float torqueLimiter = 1;

    /// <summary>Counts for one step, such as while nitro burns.</summary>
    [NotAuthored] public float multiplier = 1;
    public float engineFriction = 0.2f;

    /// <summary>Seconds in which it follows what it is asked for.</summary>
    public float engineInertia = 0.15f;
    [NotAuthored] public float fuelInput;
    [NotAuthored] public float idleInput;

    public Quorv_Event_Output outputEvent = new();
    readonly Quorv_Output output = new();

    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active && car != null;
        if (car != null) car.Engine = this;
        engineStarting = cutFuel = cutFuelForSpeed = false;
        fuelInput = idleInput = turboChargePsi = turboChargePsi_Old = producedTorqueAsNM = 0;
        engineRPM = wantedEngineRPMRaw = engineRunning ? minEngineRPM : 0;
    }

    /// <summary>With the starter; it runs a second later.</summary>
    public void StartEngine()
    {
        if (engineRunning || engineStarting) return;
        engineStarting = true;
        starting = StartRoutine(TurnOver());
    }

    /// <summary>Also one that is just starting.</summary>
    public void StopEngine()
    {
        starting?.Stop();
        engineRunning = engineStarting = false;
    }

    /// <summary>After a shift in a drag race.</summary>
    public void DropRpm(float factor)
    {
        if (factor <= 0)
        {
            Clog.Log($"Drop RPM {factor}");
            factor = 1;
        }
        engineRPM /= factor;
        wantedEngineRPMRaw = engineRPM;
        producedTorqueAsNM /= factor;
    }

    public void OverrideRPM(float rpm) => engineRPM = rpm;
    public void Multiply(float factor) => multiplier = factor;
    public void SetTorqueLimiter(float value) => torqueLimiter = value;

    /// <summary>How much fuel it gets: what the driver wants, or what keeps it from stalling.</summary>
    public void QuorvUpdate(Quorv_CarController car)
    {
        if (overrideEngineRPM) return;
        float lowest = 1.2f * minEngineRPM;
        idleInput = engineRPM > lowest ? 0 : 1 - Math.Clamp(engineRPM / lowest, 0, 1);
        fuelInput = Math.Clamp(car.throttleInput_P + idleInput, 0, 1);
        if (engineRPM >= maxEngineRPM || cutFuel || cutFuelForSpeed) fuelInput = 0;
        cutFuelForSpeed = false;
        if (!engineRunning) fuelInput = idleInput = 0;
    }

    internal void Step(Quorv_CarController car, float seconds)
    {
        if (!overrideEngineRPM) Turn(car, seconds);
        ChargeTurbo();
        Push(car);
        output.NM = producedTorqueAsNM;
        outputEvent.Send(output);
    }

    IEnumerator<Wait> TurnOver()
    {
        yield return Wait.Seconds(StartSeconds);
        engineRunning = true;
        engineStarting = false;
    }

    void Turn(Quorv_CarController car, float seconds)
    {
        float free = Math.Clamp(car.clutchInput_V + 1 - car.gearInput_V, 0, 1);
        float wanted = wantedEngineRPMRaw + seconds * fuelInput * maxEngineRPM * free;
        wanted += seconds * PullOfWheels * (1 - car.clutchInput_V) * car.gearInput_V * (car.tractionWheelRPM2EngineRPM - wanted);
        wanted -= engineFriction * maxEngineRPM * seconds;
        wantedEngineRPMRaw = Math.Clamp(wanted, 0, maxEngineRPM);

        engineVelocity = 0;
        engineRPM = Smooth.Damp(engineRPM, wantedEngineRPMRaw, ref engineVelocity, engineInertia, seconds);
        if (engineRevLimiter) cutFuel = engineRPM >= LimiterAt * maxEngineRPM;
    }

    void ChargeTurbo()
    {
        if (!engineRunning || !turboCharged)
        {
            turboChargePsi = 0;
            turboBlowOut = false;
            return;
        }
        float spin = Math.Clamp(2 * Math.Clamp(engineRPM / maxEngineRPM, 0, 1) - 1, 0, 1);
        turboChargePsi = maxTurboChargePsi * Math.Clamp(fuelInput * spin, 0, 1);
        turboBlowOut = fuelInput == 0 && turboChargePsi < 0.75f * turboChargePsi_Old;
        turboChargePsi_Old = turboChargePsi;
    }

    void Push(Quorv_CarController car)
    {
        float torque = NMCurve.Evaluate(engineRPM) * maximumTorqueAsNM * fuelInput * torqueLimiter * multiplier;
        if (turboCharged) torque *= 1 + (turboChargerCoEfficient - 1) * Math.Clamp(turboChargePsi / maxTurboChargePsi, 0, 1);
        multiplier = 1;

        // Wheels that turn faster than the engine leave it nothing to push against.
        float overrun = (car.tractionWheelRPM2EngineRPM - engineRPM) / (0.5f * maxEngineRPM);
        producedTorqueAsNM = torque * (1 - Math.Clamp(overrun, 0, 1));
    }
}
