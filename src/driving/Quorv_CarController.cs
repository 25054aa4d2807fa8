namespace Kestrum;

/// <summary>
/// A car that drives. Engine, gearbox, wheels and so on are components of their own; here they are found, called in one
/// fixed order, and what the rest of the game wants to know of them is kept in plain fields.
/// </summary>
public sealed partial class Quorv_CarController : Component
{
    /// <summary>Whether anybody's wishes count; without, it is parked.</summary>
    public bool canControl = true;

    /// <summary>Keeps its own tuning, whatever preset the player has picked.</summary>
    public bool ineffectiveBehavior;
    public bool autoInit = true;
    [NotAuthored] public bool didInit;

    [NotAuthored] public Quorv_Engine? Engine;
    [NotAuthored] public Quorv_Clutch? Clutch;
    [NotAuthored] public Quorv_Gearbox? Gearbox;
    [NotAuthored] public Quorv_Differential? Differential;
    [NotAuthored] public Quorv_AxlesManager? AxleManager;
    [NotAuthored] public Quorv_AeroDynamics? AeroDynamics;
    [NotAuthored] public Quorv_Input? Inputs;
    [NotAuthored] public Quorv_Stability? Stability;
    [NotAuthored] public Quorv_Audio? Audio;
    [NotAuthored] public Quorv_Lights? Lights;
    [NotAuthored] public Quorv_Damage? Damage;
    [NotAuthored] public Quorv_Particles? Particles;
    [NotAuthored] public Quorv_OtherAddons? OtherAddonsManager;
    [NotAuthored] public EngineSoundFeed? EngineSounds;

    [NotAuthored] public float engineRPM, minEngineRPM = 800, maxEngineRPM = 8000;

    /// <summary>0 is the first gear.</summary>
    [NotAuthored] public int currentGear;
    [NotAuthored] public float currentGearRatio = 1, lastGearRatio = 1, differentialRatio = 1;

    /// <summary>In km/h; below 0 when it rolls backwards.</summary>
    [NotAuthored] public float speed;
    [NotAuthored] public bool overrideSpeed;

    /// <summary>How fast the driven wheels would carry it without slip, and how fast they could at most; in km/h.</summary>
    [NotAuthored] public float wheelRPM2Speed, maximumSpeed, targetWheelSpeedForCurrentGear;

    /// <summary>The revs that the driven wheels force on the engine.</summary>
    [NotAuthored] public float tractionWheelRPM2EngineRPM;
    [NotAuthored] public float producedEngineTorque, producedGearboxTorque, producedDifferentialTorque;

    [NotAuthored] public readonly List<Quorv_Axle> poweredAxles = new(1), brakedAxles = new(1), steeredAxles = new(1), handbrakedAxles = new(1);

    /// <summary>1, or -1 in reverse gear.</summary>
    [NotAuthored] public int direction = 1;
    [NotAuthored] public bool engineStarting, engineRunning, shiftingNow, reversingNow;

    /// <summary>Of the front wheels, in degrees.</summary>
    [NotAuthored] public float steerAngle;

    /// <summary>What the driver wants (P), and what the car makes of it (V).</summary>
    [NotAuthored] public float throttleInput_P, brakeInput_P, steerInput_P, handbrakeInput_P, clutchInput_P, nosInput_P;
    [NotAuthored] public float fuelInput_V, throttleInput_V, brakeInput_V, steerInput_V, handbrakeInput_V, clutchInput_V, gearInput_V = 1, nosInput_V;

    /// <summary>Nitro burns.</summary>
    [NotAuthored] public bool nosInUse;
    [NotAuthored] public float indicatorTimer;
    [NotAuthored] public QuorvLightsFlags LightsFlags;

    /// <summary>The car's stats have set the aids, so presets leave them alone.</summary>
    [NotAuthored] public bool StabilitySetExternal, SteeringSetExternal;

    readonly List<Quorv_Differential> differentials = new(2);
    readonly List<Quorv_WheelCollider> wheels = new(4);
    Body? body;

    /// <summary>Below it hangs what one sees of the car, which may be beside what drives.</summary>
    public SceneObject VisibleRoot => Parts is { VisibleRoot: { } visible } && visible.IsAlive() ? visible : Object;

    /// <summary>None for a plain car.</summary>
    public ICarParts? Parts => Object.Get<ICarParts>();

    /// <summary>The one the player sits in.</summary>
    public bool IsPlayers => Quorv_SceneManager.Instance.activePlayerVehicle == this;

    public Body RB => body ??= Object.Get<Body>()!;
    public Quorv_Axle? FrontAxle { get; private set; }
    public Quorv_Axle? RearAxle { get; private set; }

    public List<Quorv_Differential> Differentials
    {
        get
        {
            if (differentials.Count == 0) Object.GetInTree(differentials, includeInactive: true);
            return differentials;
        }
    }

    public List<Quorv_WheelCollider> AllWheelColliders
    {
        get
        {
            if (wheels.Count == 0) Object.GetInTree(wheels, includeInactive: true);
            return wheels;
        }
    }

    public bool IsGrounded()
    {
        if (AxleManager == null) return false;
        foreach (Quorv_Axle axle in AxleManager.Axles)
            if (axle.isGrounded)
                return true;
        return false;
    }

    /// <summary>At once, without the starter; for that see <see cref="Quorv_Engine.StartEngine"/>.</summary>
    public void StartEngine() => SetEngine(true);
    public void KillEngine() => SetEngine(false);

    public void SetEngine(bool state)
    {
        if (state) Engine?.engineRunning = true;
        else Engine?.StopEngine();
    }

    public void SetCanControl(bool state) => canControl = state;

    public void StopCompletely()
    {
        RB.Velocity = Vector3.Zero;
        Inputs?.ResetInputs();
    }

    /// <summary>The driver gets out.</summary>
    public void StopInputsAndDisable()
    {
        canControl = false;
        Inputs?.ResetInputs();
        steerInput_P = handbrakeInput_P = throttleInput_P = brakeInput_P = clutchInput_P = nosInput_P = 0;
        // The handbrake opens the clutch, too.
        if (Gearbox?.Selector is { } lever) lever.SetGear(Gear.P);
        else if (reversingNow) Gearbox?.ShiftToGear(0);
    }

    /// <summary>Lets the tail swing out, by gas alone.</summary>
    public void SetDriftMode(bool on)
    {
        foreach (Quorv_WheelCollider wheel in AllWheelColliders)
        {
            wheel.driftMode = on;
            if (!on) wheel.ResetFrictionCurvesToDefault();
        }
    }

    public void OnWheelDeflated() => Audio?.DeflateWheel();
    public void OnWheelInflated() => Audio?.InflateWheel();
}
