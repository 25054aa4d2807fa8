namespace Kestrum;

/// <summary>
/// The driver's wishes for one car, as its hands and feet carry them out: it shifts into reverse, steers against slides
/// and turns the wheel less at speed.
/// </summary>
public sealed partial class Quorv_Input : Component
{
    const float Strolls = 8, Stands = 1.5f; // km/h
    const float EngineBrake = 0.03f, GentleBrake = 0.1f, HoldingBrake = 0.8f, BrakePerSlope = 1.6f;

    public static readonly Curve UsualSteering = new(new CurveKey(0, 1, 0, -0.0135f), new CurveKey(100, 0.2f, -0.0015f, -0.001f), new CurveKey(200, 0.15f));

    /// <summary>Somebody other than the player drives; see <see cref="OverrideInputs"/>.</summary>
    [NotAuthored] public bool overrideInternalInputs;

    /// <summary>Without any help.</summary>
    public bool overrideExternalInputs;
    [NotAuthored] public Quorv_Inputs inputs = new();

    [NotAuthored] public float throttleInput, steerInput, brakeInput, handbrakeInput, clutchInput, nosInput;

    public float steerInputMultiplier = 1;
    [NotAuthored] public bool handBrakeBlocked, handBrakeForced;

    /// <summary>By speed in km/h, the share of the steering that is left.</summary>
    public Curve steeringCurve = UsualSteering;
    public bool steeringLimiter = true;
    public bool counterSteering = true;
    public float counterSteerFactor = 0.5f;
    [NotAuthored] public float steerInputCounter;

    /// <summary>Braking at a standstill drives backwards.</summary>
    public bool autoReverse = true;
    public bool inverseThrottleBrakeOnReverse = true;
    public bool cutThrottleWhenShifting = true;

    /// <summary>It brakes by itself while its driver accelerates, up a slope or away from what it bounced off.</summary>
    public bool IsCaught { get; private set; }

    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        _ = Feel; // or the first metres would wait for its file
        foreach (Quorv_Axle axle in car.AxleManager?.Axles ?? [])
        {
            if (!axle.isUsedForBurnOut) continue;
            axle.IsBurningOut.OnChangedFromTo -= OnBurnoutChange;
            axle.IsBurningOut.OnChangedFromTo += OnBurnoutChange;
        }
    }

    public void ResetInputs() => throttleInput = steerInput = brakeInput = handbrakeInput = clutchInput = nosInput = 0;

    /// <summary>From now on this record drives the car.</summary>
    /// <param name="byFeel">With hands as good as the player's: whoever races him needs them, or falls behind in each bend.</param>
    public void OverrideInputs(Quorv_Inputs record, bool byFeel = false)
    {
        (inputs, steersByFeel) = (record, byFeel);
        overrideInternalInputs = true;
    }

    public void DisableOverrideInputs() => overrideInternalInputs = false;

    /// <summary>Both pedals belong to the burnout, so the brake must not mean reverse.</summary>
    public void OnBurnoutChange(bool from, bool to)
    {
        if (to) autoReverse = inverseThrottleBrakeOnReverse = false;
        else if (CarController?.Gearbox?.Selector == null) autoReverse = inverseThrottleBrakeOnReverse = true;
    }

    internal void Step(Quorv_CarController car)
    {
        IsCaught = false;
        if (!car.canControl)
        {
            ResetInputs();
            handbrakeInput = 1;
            return;
        }
        if (!overrideInternalInputs) inputs = Quorv_InputManager.Instance.GetInputs();

        throttleInput = Math.Clamp(inputs.throttleInput, 0, 1);
        steerInput = Math.Clamp(inputs.steerInput * steerInputMultiplier, -1, 1);
        brakeInput = Math.Clamp(inputs.brakeInput, 0, 1);
        handbrakeInput = handBrakeBlocked ? 0 : Math.Clamp(inputs.handbrakeInput, 0, 1);
        clutchInput = Math.Clamp(inputs.clutchInput, 0, 1);
        nosInput = Math.Clamp(inputs.nosInput, 0, 1);
        if (handBrakeForced) brakeInput = handbrakeInput = 1;
        if (!overrideExternalInputs) Help(car);
    }

    void Help(Quorv_CarController car)
    {
        if (autoReverse) ShiftByPedal(car);
        bool swaps = inverseThrottleBrakeOnReverse && car.reversingNow, wantsOn = (swaps ? inputs.brakeInput : inputs.throttleInput) > 0;
        if (cutThrottleWhenShifting && car.shiftingNow) throttleInput = 0;
        if (swaps) (throttleInput, brakeInput) = (Math.Clamp(inputs.brakeInput, 0, 1), Math.Clamp(inputs.throttleInput, 0, 1));
        float pressed = brakeInput;
        if (autoReverse || car.Gearbox?.Selector is { HasGear: true }) HoldOnHills(car);
        IsCaught = wantsOn && brakeInput > pressed;
        Steer(car);
    }

    void ShiftByPedal(Quorv_CarController car)
    {
        if (car.Gearbox is not { } gearbox) return;
        if (car.speed <= 1 && inputs.brakeInput >= 0.75f)
        {
            if (!car.reversingNow) gearbox.ShiftReverse();
        }
        else if (car.speed >= -1 && car.reversingNow) gearbox.ShiftToGear(0);
    }

    /// <summary>A car without a foot on its pedals slows down, comes to rest and stays there, and gas never has to catch one that rolls away.</summary>
    void HoldOnHills(Quorv_CarController car)
    {
        float speed = car.speed * car.direction, pace = MathF.Abs(speed);
        float hold = throttleInput > 0 || car.nosInUse ? speed < -Stands ? HoldingBrake : 0
            : pace < Stands ? HoldingBrake
            : pace < Strolls ? GentleBrake
            : car.shiftingNow ? 0 : EngineBrake;
        // Whoever rolls back down a bank would be faster and faster.
        if (throttleInput <= 0 && (pace < Strolls || car.speed < 0)) hold += MathF.Max(-car.Transform.Forward.Y * MathF.Sign(car.speed), 0) * BrakePerSlope;
        brakeInput = MathF.Max(brakeInput, hold);
    }
}
