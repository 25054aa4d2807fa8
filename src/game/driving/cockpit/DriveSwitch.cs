namespace Kestrum;

/// <summary>A switch on the dashboard: it can be pressed, and it shows what is on.</summary>
[Needs<Button>]
public sealed class DriveSwitch : Component
{
    const float Stands = 2; // km/h
    const double StaysInUse = 3; // seconds

    /// <summary>In letters: the name of such a key fills the switch.</summary>
    const int Long = 3;

    /// <summary>By camera mode.</summary>
    static readonly string[] views = ["view_behind", "view_seat", "view_wheel", "view_roadside", "view_film", "view_above"];

    [Handed] readonly IWithPlayer world = null!;

    public enum Switch { LeftIndicator, Lights, RightIndicator, Hazard, Strobes, Camera, Engine, Horn, Doors, Trunk, Zoom, Roof, Drift, OtherSeat }

    [MainField] public Switch what;
    public Image plate = null!, icon = null!, frame = null!;

    /// <summary>Says which key does the same; on a gamepad it is another one, or none.</summary>
    public Label key = null!;
    public string pad = "";

    /// <summary>What it is: signs and letters alone tell nobody.</summary>
    [Authored] Label word = null!;
    [Authored] LocalizedTextPrinter wordText = null!;

    [Authored] bool isUsual;

    /// <summary>One that every driver needs from his first day on. Once the engine runs, its key would only look like the next thing to do.</summary>
    public bool IsUsual => isUsual && (what != Switch.Engine || isOn != true);
    public Color off, on, offText, onText;

    bool? isOn;
    double usedAt = double.NegativeInfinity;
    string keyboard = "";
    InputDevice device;
    int layout;
    Quorv_Camera.CameraMode? view;
    float? zoom;
    string usualWord = "";

    static CarView? Driven => CabinKeys.Driven;

    protected override void OnCreated() => (keyboard, usualWord) = (key.Text, wordText.textIdOnAwake ?? "");
    protected override void OnEnabled() => Object.Get<Button>()!.Clicked.Add(Press);
    protected override void OnDisabled()
    {
        Object.Get<Button>()!.Clicked.Remove(Press);
        if (what == Switch.Horn) Quorv_InputManager.Instance.HornIsPressed = false;
    }

    /// <summary>Switched a moment ago, by whatever key, or needed now.</summary>
    public bool IsInUse => Stage.Clock.RealSeconds - usedAt < StaysInUse || IsNeeded || WaitsForKey;

    /// <summary>He wants to drive a car that stays silent.</summary>
    bool WaitsForKey => what == Switch.Engine && isOn == false && Driven is { Quorv.engineStarting: false } && Quorv_InputManager.Instance.IsOnPedals;

    /// <summary>An engine that boils wants to be stopped.</summary>
    public bool IsNeeded => what == Switch.Engine && isOn == true && Driven is { State.engineTemperature: >= CarUpkeep.TemperatureOfSteam };

    /// <summary>Keeps up with the car, also while nobody sees it.</summary>
    public void Follow(Quorv_CarController car)
    {
        if (what == Switch.Horn) Quorv_InputManager.Instance.HornIsPressed = Object.Get<Button>()!.State == ControlState.Pressed;
        if (device != Stage.Input.Device || layout != Stage.Input.Layout.Version)
        {
            (device, layout) = (Stage.Input.Device, Stage.Input.Layout.Version);
            key.Text = KeySigns.Now(keyboard, pad);
            frame.Object.Parent!.Active = key.Text != "";
            icon.Object.Active = key.Text.Length < Long; // the word below says it too
        }
        if (what == Switch.Camera) NameView();
        if (what == Switch.Zoom) NoticeZoom();
        if (what == Switch.Trunk) Name(Driven?.trunk is { isOpenBed: true } ? "section_tailgate" : usualWord);
        bool now = IsOn(car);
        if (now == isOn) return;
        // Lit, it would ask a beginner to switch off what he has just started.
        bool isRunningEngine = now && what == Switch.Engine, isLit = now && !isRunningEngine, isShutBehindHim = !now && what == Switch.Doors;
        if (isOn != null && !isRunningEngine && !isShutBehindHim) usedAt = Stage.Clock.RealSeconds; // how he finds the car is no deed of his
        isOn = now;
        plate.Color = isLit ? on : off;
        icon.Color = frame.Color = key.Color = word.Color = isLit ? onText : offText;
        if (what == Switch.Engine) wordText.TranslatePrintNow(wordText.textIdOnAwake = now ? "command_stopengine" : usualWord);
    }

    /// <summary>For a moment it says what he looks through now.</summary>
    void NameView()
    {
        Quorv_Camera.CameraMode now = CabinKeys.Outside?.cameraMode ?? Quorv_Camera.CameraMode.FPS;
        if (view != null && view != now) usedAt = Stage.Clock.RealSeconds;
        view = now;
        Name(IsInUse ? views[(int)now] : usualWord);
    }

    /// <summary>Whoever has touched its key by chance reads what that was, and how he gets back.</summary>
    void NoticeZoom()
    {
        float? now = CabinKeys.Outside?.ChosenZoom;
        if (zoom != null && now != null && zoom != now) usedAt = Stage.Clock.RealSeconds;
        zoom = now;
    }

    void Name(string wanted)
    {
        if (wordText.textIdOnAwake != wanted) wordText.TranslatePrintNow(wordText.textIdOnAwake = wanted);
    }

    /// <summary>Not every car has what it switches.</summary>
    public bool IsFitted => what switch
    {
        Switch.Strobes => Driven?.Accessories.strobeLight.HasStrobes() == true,
        Switch.Roof => Driven?.roof != null,
        Switch.Zoom => CabinKeys.Outside != null,
        Switch.OtherSeat => Driven is { Seats.seats.Count: > 1 } car && MathF.Abs(car.Quorv.speed) < Stands && world.player is { state.flags.IsInCar: true },
        _ => true,
    };

    bool IsOn(Quorv_CarController car) => what switch
    {
        Switch.LeftIndicator => car.LightsFlags.indicatorsLeft,
        Switch.RightIndicator => car.LightsFlags.indicatorsRight,
        Switch.Hazard => car.LightsFlags.indicatorsAll,
        Switch.Strobes => car.Object.Get<CarView>() is { Accessories.strobeLight.isActive: true },
        Switch.Lights => car.LightsFlags.highBeamHeadlights,
        Switch.Engine => car.engineRunning,
        Switch.Horn => Quorv_InputManager.Instance.IsHonking,
        Switch.Doors => Driven?.Doors.allDoors.Exists(static door => door is { doorType: EDoorType.Door, Flags.isOpen: true }) == true,
        Switch.Drift => Driven is { State.driftMode: true },
        Switch.Trunk => Driven?.Doors.TrunkDoor is { Flags.isOpen: true },
        Switch.Roof => Driven is { roof: not null, State.roofOpened: true },
        _ => false,
    };

    void Press()
    {
        usedAt = Stage.Clock.RealSeconds;
        Quorv_InputManager commands = Quorv_InputManager.Instance;
        switch (what)
        {
            case Switch.LeftIndicator: commands.IndicatorLeftlights(); break;
            case Switch.RightIndicator: commands.IndicatorRightlights(); break;
            case Switch.Hazard: commands.Indicatorlights(); break;
            case Switch.Strobes: commands.StrobeLights(); break;
            case Switch.Lights: commands.Headlights(); break;
            case Switch.Camera: commands.ChangeCamera(); break;
            case Switch.Engine: commands.StartEngine(); break;
            case Switch.Doors: CabinKeys.Doors(); break;
            case Switch.Trunk: CabinKeys.Trunk(); break;
            case Switch.Roof: CabinKeys.Roof(); break;
            case Switch.Zoom: CabinKeys.Zoom(); break;
            case Switch.Drift: CabinKeys.Drift(); break;
            case Switch.OtherSeat: world.player?.Seat.CommandNextSeat(); break;
        }
    }
}
