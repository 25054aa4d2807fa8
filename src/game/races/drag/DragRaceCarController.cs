namespace Kestrum;

/// <summary>
/// Drives a car straight down its lane at full throttle. Only the gears are left to whoever sits in it: too early drops the revs,
/// too late costs power, and the right moment is rewarded.
/// </summary>
public sealed class DragRaceCarController : Component, IDragRaceCar, IPhysicsStep
{
    public const float PerfectProgressMin = 0.9f, PerfectProgressMax = 1.1f;

    /// <summary>Whoever needs longer has lost so many seconds at the start.</summary>
    public const float GoodStart = 0.2f;
    const float AddedTorqueForPerfectSwitch = 60, PenaltyTorque = 20;
    const float Missed = 0.4f, Chokes = 0.85f; // of the red zone; of the engine at its end
    const float SteeringGain = 0.22f;
    const float LongRoad = 600, Longer = 0.91f; // metres; than the gear below it
    const float QuickestStart = 0.05f, SlowestStart = 0.45f, UsualSlip = 0.15f; // seconds; a share
    const float FromRest = 0.59f, UntilSeen = 0.05f, GearMissed = 0.8f, Pushes = 3, MostPushed = 0.6f; // how time grows with the way; seconds; of the engine
    const float Unskilled = 0.5f, Surest = 0.8f, UnsureByMistake = 0.08f, LongestLook = 1.2f; // seconds

    public float DropFactor_Early = 1.8f, DropFactor_Perfect = 1.4f, DropFactor_Late = 2.2f;
    public float CutThrottleTime = 0.3f;

    /// <summary>Shifts by itself, always in the right moment unless <see cref="ShiftAs"/> says how.</summary>
    [NotAuthored] public bool AutoSwitchGears;

    readonly Quorv_Inputs inputs = new();
    IRaceCar racer = null!;
    Quorv_Engine engine = null!;
    Quorv_Gearbox gearbox = null!;
    DrivingLine line = null!;
    float[] usualGears = [];
    float lane, along, cut, elapsed, late, missed;
    bool isRacing;

    /// <summary>Of his gears so many come in the right moment, the others late by a share of what is left of the dial, and after a look for the lever.</summary>
    float sure = 1, tardy, luck, look;

    public Quorv_CarController Car => racer.quorv;
    [NotAuthored] public float NitroByFinger { get; set; }

    /// <summary>Seconds in which he wants to arrive; 0 for whoever just drives as well as he can.</summary>
    [NotAuthored] public float Due { get; set; }

    /// <summary>Of each gear that is behind him, whether he left it in the right moment.</summary>
    public readonly List<bool> Gears = new(8);
    [NotAuthored] public bool HasStartedWell { get; private set; }

    public void Init(IRaceCar raceCar, DrivingLine line)
    {
        (racer, this.line, Enabled) = (raceCar, line, false);
        (engine, gearbox) = (raceCar.quorv.Engine!, raceCar.quorv.Gearbox!);
        usualGears = gearbox.gearRatios;
        // With the usual ones there would be nothing left to do on the longer half of the way.
        if (line.Length > LongRoad) gearbox.gearRatios = [.. usualGears, usualGears[^1] * Longer, usualGears[^1] * Longer * Longer];
    }

    /// <summary>People shift as they drive: the better the day and the fewer their mistakes, the more gears come in the right moment.</summary>
    /// <param name="skill">Of what he could do on his best day.</param>
    /// <param name="seed">The same makes him miss the same gears.</param>
    public void ShiftAs(DriverHabits habits, float skill, int seed)
    {
        var chance = new Random(seed);
        sure = Math.Clamp((skill - Unskilled) / (1 - Unskilled) - habits.mistakes * UnsureByMistake, 0, Surest);
        cut = float.Lerp(QuickestStart, SlowestStart, chance.NextSingle());
        (AutoSwitchGears, luck) = (true, chance.NextSingle());
        tardy = 0.1f + 0.2f * chance.NextSingle();
        look = LongestLook * MathF.Max(1 - skill, 0);
    }

    public void SetActive(bool active)
    {
        Car.SetCanControl(true);
        gearbox.automaticTransmission = !active;
        if (active)
        {
            lane = line.Aside(Car.Transform.Position, along = line.Find(Car.Transform.Position));
            TakeOff();
        }
        (isRacing, Enabled, elapsed) = (active, true, 0);
        Car.Inputs!.OverrideInputs(inputs);
    }

    /// <summary>By these the moment is judged. On the way the road has a say: while the wheels still slip, high revs are no reason for another gear.</summary>
    public float GetRpm()
    {
        if (!isRacing) return engine.engineRPM;
        float ratio = gearbox.gearRatios[Math.Min(gearbox.shiftingNow ? GetGearIndex() + 1 : GetGearIndex(), GetGearsCount() - 1)];
        float ofWheels = Car.wheelRPM2Speed / MathF.Max(Car.targetWheelSpeedForCurrentGear, 1) * Car.engineRPM * ratio / Car.currentGearRatio;
        float grip = MathF.Min(Car.speed / MathF.Max(Car.wheelRPM2Speed, 1) + UsualSlip, 1);
        return MathF.Min(engine.engineRPM, ofWheels * grip);
    }

    public float GetMaxRpm() => engine.maxEngineRPM;
    public float GetSpeed() => Car.speed;
    public float GetPerfectRPMForNextGear() => engine.maxTorqueAtRPM * 1.05f;
    public int GetGearsCount() => gearbox.gearRatios.Length;
    public int GetGearIndex() => gearbox.currentGear;

    public void GetNextGearProgress(ref float progress, ref int state) => (progress, state) = JudgeNow();

    /// <summary>How the moment is called: 0 early, 1 perfect, 2 late.</summary>
    public static (float Progress, int State) Judge(float rpm, float perfect, float most)
    {
        float low = perfect * PerfectProgressMin, high = perfect * PerfectProgressMax;
        if (rpm < low) return (rpm / low, 0);
        return rpm <= high ? ((rpm - low) / (high - low), 1) : ((rpm - high) / MathF.Max(most - high, 1), 2);
    }

    public bool ShiftGearUp()
    {
        if (gearbox.shiftingNow || GetGearIndex() >= GetGearsCount() - 1) return false;
        (float progress, int state) = JudgeNow();
        missed = state == 2 ? MathF.Min(progress / Missed, 1) : 1;
        gearbox.ShiftUp();
        engine.DropRpm(state switch { 0 => DropFactor_Early, 1 => DropFactor_Perfect, _ => DropFactor_Late });
        cut = CutThrottleTime;
        return true;
    }

    public void AddBonusPower()
    {
        engine.maximumTorqueAsNM += AddedTorqueForPerfectSwitch;
        Gears.Add(true);
    }

    public void SubtractPenaltyPower()
    {
        engine.maximumTorqueAsNM += float.Lerp(AddedTorqueForPerfectSwitch, -PenaltyTorque, missed);
        Gears.Add(false);
    }

    protected override void OnDestroyed()
    {
        if (gearbox.IsAlive()) gearbox.gearRatios = usualGears;
    }

    public void PhysicsStep(float seconds)
    {
        Vector3 place = Car.Transform.Position;
        along = line.Follow(place, along);
        Vector3 to = Car.Transform.DirectionToLocal(line.Place(along + 18, lane) - racer.headPoint);
        float gain = SteeringGain * Math.Clamp(1 - Car.speed / MathF.Max(Car.maximumSpeed, 1), 0, 1);
        inputs.steerInput = Math.Clamp(gain * to.X / MathF.Max(to.Length(), 0.01f), -1, 1);
        if (!isRacing)
        {
            (inputs.throttleInput, inputs.brakeInput) = (0, Car.speed > 2 ? 0.5f : 0);
            return;
        }
        cut = MathF.Max(cut - seconds, 0);
        (inputs.throttleInput, inputs.brakeInput) = (cut > 0 ? 0 : 1, 0);
        inputs.nosInput = Car.IsPlayers ? MathF.Max(Quorv_InputManager.Instance.GetInputs().nosInput, NitroByFinger) : 0;
        elapsed += seconds;
        if (Due > 0) KeepTime();
        else Choke();
        if (AutoSwitchGears) ShiftByHimself();
    }

    /// <summary>Whoever has the revs ready is away at once. The others have theirs from how quick they are today.</summary>
    void TakeOff()
    {
        if (!AutoSwitchGears) cut = JudgeNow().State == 1 ? 0 : GoodStart;
        HasStartedWell = cut < GoodStart;
        Gears.Clear();
    }

    /// <summary>Who has time in hand misses a gear, and who has none does not. The rest is a foot that nobody sees.</summary>
    void KeepTime()
    {
        if (racer.RaceData.Way is not (> UntilSeen and var done)) return;
        late = elapsed / MathF.Pow(done, FromRest) - Due;
        engine.Multiply(1 + Math.Clamp(late * Pushes * done, -MostPushed, MostPushed));
    }

    /// <summary>The longer it screams in the red, the less it pulls: waiting there must never be better than shifting.</summary>
    void Choke()
    {
        if (GetGearIndex() < GetGearsCount() - 1 && JudgeNow() is (var progress, 2)) engine.Multiply(1 - Chokes * progress);
    }

    (float Progress, int State) JudgeNow() => Judge(GetRpm(), GetPerfectRPMForNextGear(), engine.maxEngineRPM);

    /// <summary>With the same reward and the same loss as whoever presses the key.</summary>
    void ShiftByHimself()
    {
        (float progress, int state) = JudgeNow();
        int gear = GetGearIndex();
        bool isInTime = Due > 0 ? late > -GearMissed : MathF.Floor((gear + 1) * sure + luck) > MathF.Floor(gear * sure + luck);
        if (state == 0 || (state == 1 && !isInTime) || (state == 2 && !isInTime && progress < tardy) || !ShiftGearUp()) return;
        if (state == 1) AddBonusPower();
        else
        {
            SubtractPenaltyPower();
            cut += look;
        }
    }
}
