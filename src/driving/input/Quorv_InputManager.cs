namespace Kestrum;

/// <summary>What the player does to the car, from keyboard, mouse and gamepad, and the commands that are given with a single press.</summary>
public sealed class Quorv_InputManager : Quorv_Singleton<Quorv_InputManager>, IEveryFrame
{
    const string KeysFile = "vehicle/keys";
    const float Pressed = 0.5f, Stands = 3, Rolls = 1, Drives = 30; // share, km/h
    const float ShortestBurst = 0.6f; // seconds; whoever only taps wants to feel it too

    readonly Quorv_Inputs inputs = new();
    DrivingKeys keys = null!;
    long readIn = -1;
    float steering, burst;
    bool wantedNitro, looksBack, backsUp;

    [field: ThreadStatic] public static event Action? OnChangedCamera;
    [field: ThreadStatic] public static event Action<bool>? OnLookBackCamera;
    [field: ThreadStatic] public static event Action? OnRecord;
    [field: ThreadStatic] public static event Action? OnReplay;

    /// <summary>These keys are the player's: they reach the car he drives, and no other.</summary>
    static Quorv_Input? Driven => Quorv_SceneManager.Instance.activePlayerVehicle is { canControl: true, Inputs: { IsRunning: true } hands } ? hands : null;

    /// <summary>Where something else drives for him, it shifts too.</summary>
    static Quorv_Input? Hands => Driven is { overrideInternalInputs: false } own ? own : null;

    /// <summary>The horn sounds while this is true.</summary>
    public bool IsHonking { get; private set; }

    /// <summary>A finger or the mouse is on the horn.</summary>
    public bool HornIsPressed { get; set; }

    /// <summary>A screen lies over the road, and the keys are meant for that.</summary>
    public bool IsCovered { get; set; }

    /// <summary>The driver has had enough.</summary>
    public bool WantsOut => !IsMore && Wants(keys.leave) && !LetsNitroOut;

    /// <summary>On a pad the same button.</summary>
    bool LetsNitroOut => IsHeld(keys.nitro)
        && (GetInputs().throttleInput > Pressed || Quorv_SceneManager.Instance.activePlayerVehicle is { OtherAddonsManager.Nos: { isInstalled: true, amount: > 0 } } car && MathF.Abs(car.speed) > Stands);

    public bool WantsBackToRoad => !IsMore && Wants(keys.backToRoad);
    public bool WantsHitch => !IsMore && Wants(keys.hitch);
    public bool WantsDrift => Wants(keys.drift) || IsMore && Wants(keys.moreDrift);
    public bool WantsOtherSeat => Wants(keys.seat) || IsMore && Wants(keys.moreSeat);
    public bool WantsAllSwitches => Wants(keys.allSwitches);
    public bool WantsDoors => Wants(keys.doors) || IsMore && Wants(keys.moreDoors);
    public bool WantsTrunk => Wants(keys.trunk) || IsMore && Wants(keys.moreTrunk);
    public bool WantsRoof => Wants(keys.roof) || IsMore && Wants(keys.moreRoof);
    public bool WantsGate => Wants(keys.gate) || IsMore && Wants(keys.moreGate);
    public bool WantsAlong => !IsMore && Wants(keys.along);
    public bool WantsZoom => Wants(keys.zoom) || IsMore && Wants(keys.moreZoom);

    /// <summary>He wants to drive, ahead or back.</summary>
    public bool IsOnPedals => GetInputs() is { throttleInput: > Pressed } or { brakeInput: > Pressed };

    bool IsMore => IsHeld(keys.more) || Stage.Input.MeansMore;
    bool HearsDriver => !IsCovered && Stage.Clock.TimeScale > 0;

    public void GearShiftUp() => Hands?.ShiftUp();
    public void GearShiftDown() => Hands?.ShiftDown();
    public void ChangeCamera()
    {
        OnChangedCamera?.Invoke();
        SoundManager.Inst?.Tick();
    }

    public void LookBackCamera(bool state) => OnLookBackCamera?.Invoke(state);
    public void LowBeamHeadlights() => Driven?.ToggleLowBeam();
    public void HighBeamHeadlights() => Driven?.ToggleHighBeam();

    /// <summary>All that one wants by night.</summary>
    public void Headlights() => Driven?.ToggleHeadlights();

    public void IndicatorLeftlights() => Driven?.ToggleLeftIndicators();
    public void IndicatorRightlights() => Driven?.ToggleRightIndicators();
    public void Indicatorlights() => Driven?.ToggleHazardLights();
    public void StrobeLights() => Driven?.SwitchStrobes();
    public void StartEngine() => Driven?.ToggleEngine();
    public void StopEngine() => Driven?.StopEngine();
    public void SteeringHelper() => Driven?.ToggleSteeringHelper();
    public void TractionHelper() => Driven?.ToggleTractionHelper();
    public void AngularDragHelper() => Driven?.ToggleAngularDragHelper();
    public void TurnHelper() => Driven?.ToggleTurnHelper();
    public void ABS() => Driven?.ToggleABS();
    public void ESP() => Driven?.ToggleESP();
    public void TCS() => Driven?.ToggleTCS();
    public void Record() => OnRecord?.Invoke();
    public void Replay() => OnReplay?.Invoke();

    /// <summary>As of this frame: the physics asks before anything else of the frame runs.</summary>
    public Quorv_Inputs GetInputs()
    {
        if (readIn != Stage.Clock.Frame) Read(Stage.Input, Stage.Clock.FrameSeconds);
        readIn = Stage.Clock.Frame;
        return inputs;
    }

    protected override void OnCreated() => keys = Stage.Content.Asset<DrivingKeys>(KeysFile);

    public void EveryFrame(float seconds)
    {
        IsHonking = IsHeld(keys.horn) && !IsMore || HornIsPressed;
        if (looksBack != (HearsDriver && IsHeld(keys.lookBack))) LookBackCamera(looksBack = !looksBack);
        if (!HearsDriver) return;
        if (IsMore)
        {
            if (WasPressed(keys.moreHazard)) Indicatorlights();
            return;
        }

        if (WasPressed(keys.gearUp)) GearShiftUp();
        if (WasPressed(keys.gearDown)) GearShiftDown();
        if (WasPressed(keys.camera)) ChangeCamera();
        if (WasPressed(keys.lights)) Headlights();
        if (WasPressed(keys.leftIndicator)) IndicatorLeftlights();
        if (WasPressed(keys.rightIndicator)) IndicatorRightlights();
        if (WasPressed(keys.hazard)) Indicatorlights();
        if (WasPressed(keys.strobes)) StrobeLights();
        if (WasPressed(keys.engine)) StartEngine();
        if (WasPressed(keys.record)) Record();
        if (WasPressed(keys.replay)) Replay();
    }

    void Read(Input input, float seconds)
    {
        Quorv_CarController? car = Quorv_SceneManager.Instance.activePlayerVehicle;
        (float speed, float climbs) = (car?.speed ?? 0, car?.Transform.Forward.Y ?? 0);
        inputs.throttleInput = MathF.Max(IsHeld(keys.throttle) ? 1 : 0, Foot(input.RightTrigger, keys.startPower, speed, climbs));
        // Pulled at a standstill it is gas for the way back; whoever has braked down to it only holds his car.
        if (input.LeftTrigger == 0) backsUp = speed <= Rolls;
        float back = backsUp ? Foot(input.LeftTrigger, keys.backPower, -speed, -climbs) : input.LeftTrigger;
        inputs.brakeInput = MathF.Max(IsHeld(keys.brake) ? 1 : 0, back);
        inputs.handbrakeInput = IsHeld(keys.handbrake) ? 1 : 0;
        inputs.nosInput = IsHeld(keys.nitro) ? 1 : 0;
        float stick = MathF.CopySign(MathF.Pow(MathF.Abs(input.LeftStick.X), keys.stickPower), input.LeftStick.X);
        inputs.steerInput = Math.Clamp(SteerByKeys(seconds) + stick, -1, 1);
        Quorv_MobileInputs.instance?.AddTo(inputs);
        Burst(seconds);

        inputs.mouseInput = input.RightStick * (keys.stickLook * seconds);
        if (input.IsHeld(Key.RightButton) || input.CapturesPointer) inputs.mouseInput += input.PointerMove * keys.mouseLook;
        // A finger that steers nothing looks round.
        if (input.Touches is [var finger] && Stage.Interface.Pointers.Find(finger.Position) == null) inputs.mouseInput += finger.Delta * keys.mouseLook;
        if (input.InvertsLook) inputs.mouseInput.Y = -inputs.mouseInput.Y;
    }

    /// <summary>A finger says how briskly it wants to go; what the hill costs, the foot adds by itself.</summary>
    float Foot(float trigger, float startPower, float speed, float climbs) =>
        MathF.Pow(trigger, float.Lerp(startPower, keys.triggerPower, Math.Clamp(speed / Drives, 0, 1)) / (1 + MathF.Max(climbs, 0) * keys.hillHelp));

    void Burst(float seconds)
    {
        bool wantsNitro = inputs.nosInput >= 0.5f;
        burst = wantsNitro && !wantedNitro ? ShortestBurst : MathF.Max(burst - seconds, 0);
        wantedNitro = wantsNitro;
        if (burst > 0) inputs.nosInput = 1;
    }

    /// <summary>A key knows only all or nothing; hands on a wheel take their time, the more the faster one drives.</summary>
    float SteerByKeys(float seconds)
    {
        float wanted = (IsHeld(keys.right) ? 1 : 0) - (IsHeld(keys.left) ? 1 : 0);
        float speed = MathF.Abs(Quorv_SceneManager.Instance.activePlayerVehicle?.speed ?? 0);
        bool returns = wanted == 0 || wanted * steering < 0;
        return steering = Smooth.Towards(steering, wanted, (returns ? keys.returnPace : keys.steeringPace).Evaluate(speed) * seconds);
    }

    bool IsHeld(Key[] any)
    {
        foreach (Key key in any)
            if (Stage.Input.IsHeld(key))
                return true;
        return false;
    }

    bool Wants(Key[] any) => HearsDriver && WasPressed(any);

    bool WasPressed(Key[] any)
    {
        foreach (Key key in any)
            if (Stage.Input.WasPressed(key))
                return true;
        return false;
    }
}
