namespace Kestrum;

/// <summary>Multiplies torque by the gear's ratio, and picks the gear by itself unless the driver does.</summary>
public sealed class Quorv_Gearbox : Component
{
    const float RestAfterShift = 0.75f;
    const int Reverse = -1, Neutral = -2;
    const float Stopped = 0.5f; // of the speed at which the gear below ends
    const float FullGas = 0.8f, Pulls = 0.85f; // of the pedal, and of the revs at which it shifts up again
    const float Limit = 0.97f, Red = 0.93f; // of the engine's fastest
    const float Spins = 1.25f, SpinsFor = 0.7f; // of the car's speed, seconds

    static readonly float[][] usualRatios =
    [
        [1],
        [2, 1],
        [2, 1.5f, 1],
        [2.86f, 1.62f, 1, 0.72f],
        [4.23f, 2.52f, 1.66f, 1.22f, 1],
        [4.35f, 2.5f, 1.66f, 1.23f, 1, 0.85f],
        [4.5f, 2.5f, 1.66f, 1.23f, 1, 0.9f, 0.8f],
        [4.6f, 2.5f, 1.86f, 1.43f, 1.23f, 1.05f, 0.9f, 0.72f],
    ];

    /// <summary>The driver shifts.</summary>
    public bool overrideGear;
    public float[] gearRatios = [4.35f, 2.5f, 1.66f, 1.23f, 1, 0.85f];

    /// <summary>How fast the wheels' side turns in each gear at the engine's limit.</summary>
    [NotAuthored] public float[] gearRPMs = [];

    /// <summary>0 is the first gear.</summary>
    [NotAuthored] public int currentGear;

    /// <summary>0 in neutral, else 1.</summary>
    [NotAuthored] public float gearInput;
    [NotAuthored] public bool reverseGearEngaged;
    [NotAuthored] public bool neutralGearEngaged;

    /// <summary>From which speed each gear may give way to the next, in km/h.</summary>
    [NotAuthored] public List<float> targetSpeeds = new(8);

    public float shiftingTime = 0.2f;
    [NotAuthored] public bool shiftingNow;

    /// <summary>Keeps the automatic from shifting to and fro.</summary>
    public bool dontShiftTimer = true;

    /// <summary>Seconds until it may shift again.</summary>
    [NotAuthored] public float lastTimeShifted;

    public bool automaticTransmission = true;
    public float shiftThreshold = 0.8f;
    public float shiftUpRPM = 5500;
    public float shiftDownRPM = 2750;
    [NotAuthored] public float receivedTorqueAsNM;
    [NotAuthored] public float producedTorqueAsNM;

    public Quorv_Event_Output outputEvent = new();
    readonly Quorv_Output output = new();
    int gearToCome;

    /// <summary>Full gas ever since it shifted up. When the next gear is too weak for the hill all the same, it stays in the lower one instead of trying again and again.</summary>
    bool climbs, holdsGear;
    float secondsToShift, spunFor;

    /// <summary>Only when the driver wants to move it himself.</summary>
    [NotAuthored] public GearSelector? Selector { get; set; }

    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        shiftingNow = neutralGearEngaged = false;
        lastTimeShifted = gearInput = producedTorqueAsNM = 0;
        currentGear = 0;
    }

    public void ShiftToGear(int gear)
    {
        reverseGearEngaged = neutralGearEngaged = false;
        BeginShift(gear, 0);
    }

    public void ShiftUp()
    {
        reverseGearEngaged = neutralGearEngaged = false;
        if (currentGear < gearRatios.Length - 1) BeginShift(currentGear + 1, shiftingTime);
    }

    public void ShiftDown()
    {
        reverseGearEngaged = neutralGearEngaged = false;
        if (currentGear > 0) BeginShift(currentGear - 1, shiftingTime);
    }

    public void ShiftReverse()
    {
        reverseGearEngaged = true;
        neutralGearEngaged = false;
        currentGear = 0;
        BeginShift(Reverse, 0);
    }

    public void ShiftToN()
    {
        BeginShift(Neutral, shiftingTime);
        reverseGearEngaged = false;
        neutralGearEngaged = true;
    }

    public void OverrideGear(int gear, bool reverse) => (currentGear, reverseGearEngaged) = (gear, reverse);

    /// <summary>The lowest gear that suits the speed; 0 when the car is too fast for all of them.</summary>
    public int FindEligibleGear()
    {
        FindTargetSpeed();
        float speed = CarController == null ? 0 : CarController.speed;
        for (int i = 0; i < targetSpeeds.Count; i++)
            if (targetSpeeds[i] > speed)
                return i;
        return 0;
    }

    /// <summary>As the automatic picks it: too fast for all gears means the last one, as the first would blow up the engine.</summary>
    public int FindGoodGear()
    {
        int gear = FindEligibleGear();
        return CarController is { speed: > 0 and var speed } && speed >= targetSpeeds[gear] ? gearRatios.Length - 1 : gear;
    }

    public List<float> FindTargetSpeed()
    {
        targetSpeeds.Clear();
        float widest = CarController == null ? 0 : CarController.maximumSpeed;
        for (int i = 0; i < gearRatios.Length; i++) targetSpeeds.Add(widest / gearRatios.Length * (i + 1) * shiftThreshold);
        return targetSpeeds;
    }

    public bool IsInLastGear() => currentGear >= gearRatios.Length - 1;

    public float[] CheckGearRPMs()
    {
        CarController ??= Object.GetUpwards<Quorv_CarController>(includeInactive: true);
        if (CarController?.Engine is not { } engine || gearRPMs.Length == gearRatios.Length) return gearRPMs;
        gearRPMs = [.. gearRatios.Select(ratio => engine.maxEngineRPM / ratio)];
        return gearRPMs;
    }

    public void InitGears(int count) =>
        gearRatios = count >= 1 && count <= usualRatios.Length ? [.. usualRatios[count - 1]] : new float[Math.Max(count, 0)];

    public void ReceiveOutput(Quorv_Output output) => receivedTorqueAsNM = output.NM;

    public void QuorvUpdate(Quorv_CarController car)
    {
        float seconds = Stage.Clock.StepSeconds;
        lastTimeShifted = Math.Clamp(lastTimeShifted - seconds, 0, 10);
        if (shiftingNow && (secondsToShift -= seconds) <= 0) EndShift();
        gearInput = neutralGearEngaged ? 0 : 1;
    }

    internal void Step(Quorv_CarController car)
    {
        Selector?.Step();
        if (automaticTransmission && !overrideGear) ChooseGear(car);

        producedTorqueAsNM = neutralGearEngaged ? 0 : receivedTorqueAsNM * gearRatios[currentGear] * gearInput;
        if (reverseGearEngaged) producedTorqueAsNM = -producedTorqueAsNM;
        output.NM = producedTorqueAsNM / Math.Max(outputEvent.ListenerCount, 1);
        outputEvent.Send(output);
    }

    void ChooseGear(Quorv_CarController car)
    {
        int fitting = FindGoodGear();
        float enough = targetSpeeds[currentGear];
        bool isFullGas = car.throttleInput_P > FullGas;
        climbs &= isFullGas || lastTimeShifted > 0;
        spunFor = isFullGas && car.engineRPM >= UpFrom(car) && car.wheelRPM2Speed > car.speed * Spins ? spunFor + Stage.Clock.StepSeconds : 0;
        bool spins = spunFor > SpinsFor;
        holdsGear &= (isFullGas || lastTimeShifted > 0) && !spins && !IsAtLimit(car);
        // After a blow the engine would scream for seconds, and the car get no faster by it; in the next gear its wheels get hold.
        if (spins) enough *= Stopped;
        bool wantsUp = !reverseGearEngaged && car.engineRPM >= UpFrom(car) && car.wheelRPM2Speed >= enough && car.speed >= enough;
        // Whoever was stopped has wheels that spin, and would stay in the gear in which he came.
        bool wasStopped = currentGear >= 1 && MathF.Abs(car.speed) < targetSpeeds[currentGear - 1] * Stopped;
        if (isFullGas) fitting = Math.Min(fitting, FindPullingGear(car));
        bool wantsDown = !reverseGearEngaged && (car.engineRPM <= shiftDownRPM || wasStopped || isFullGas) && fitting < currentGear;

        if (!dontShiftTimer) lastTimeShifted = 0;
        if (shiftingNow || lastTimeShifted > 0.02f) return;
        if (wantsDown)
        {
            holdsGear = climbs;
            ShiftToGear(fitting);
        }
        else if (wantsUp && !holdsGear && !IsInLastGear())
        {
            climbs = isFullGas;
            ShiftUp();
        }
    }

    /// <summary>Parts that make a car pull let it shift later, though its engine may turn no faster than before: it would scream in the first gear for ever.</summary>
    float UpFrom(Quorv_CarController car) => MathF.Min(shiftUpRPM, car.maxEngineRPM * Red);

    static bool IsAtLimit(Quorv_CarController car) => car.Engine is { } engine && car.engineRPM > engine.maxEngineRPM * Limit;

    /// <summary>The lowest that does not end at once: out of a bend it pulls best.</summary>
    int FindPullingGear(Quorv_CarController car)
    {
        // After braking the engine still turns slower than the wheels would have it; when they spin, faster.
        float revs = car.engineRPM * MathF.Max(car.speed / MathF.Max(car.targetWheelSpeedForCurrentGear, 1), 1);
        int gear = currentGear;
        while (gear > 0 && revs * gearRatios[gear - 1] / gearRatios[currentGear] < UpFrom(car) * Pulls) gear--;
        return gear;
    }

    /// <summary>The latest wish wins: an older one that takes longer would undo it. The same one again does not begin anew.</summary>
    void BeginShift(int gear, float seconds)
    {
        secondsToShift = shiftingNow && gear == gearToCome ? MathF.Min(secondsToShift, seconds) : seconds;
        gearToCome = gear;
        lastTimeShifted = RestAfterShift;
        shiftingNow = neutralGearEngaged = true; // no torque meanwhile
    }

    void EndShift()
    {
        reverseGearEngaged = gearToCome == Reverse;
        neutralGearEngaged = gearToCome == Neutral;
        currentGear = Math.Clamp(gearToCome, 0, gearRatios.Length - 1);
        shiftingNow = false;
    }
}
