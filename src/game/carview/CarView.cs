namespace Kestrum;

/// <summary>A car of the player, as it stands in a scene.</summary>
public sealed partial class CarView : Component, ILateFrame, IContactBegin
{
    bool isVisibleApart;

    public ECarID carId;

    /// <summary>Carries everything one sees.</summary>
    public SceneObject visibleRoot = null!;

    /// <summary>What is left when every part is off.</summary>
    public SceneObject? bodyRoot;

    /// <summary>Every part of this model.</summary>
    public List<MainCarPart> carParts = [];
    public List<DoorCarPart> allDoors = [];
    public DoorCarPart? DriverDoor, TrunkDoor, hood, FuelCap;

    /// <summary>The parts of the engine, what carries them, and where that sits in the car.</summary>
    public List<MainCarPart> engineParts = [], enginePartsRequired = [];
    public Transform? enginePartsParent, enginePlaceHolder;

    /// <summary>Sockets by name, such as "mus_main_root".</summary>
    public readonly Dictionary<string, Socket> socketsMap = new(16);
    public List<MultiSocket> multiSockets = [];
    public List<BreakOffCarPart> breakOffCarParts = [];
    public AccessorySocket? frontNumberPlateSocket, rearNumberPlateSocket, strobeLightSocket;
    public List<AccessorySocket> toySocketList = [];
    public CarLiquidTank? tankFuel, tankOil, tankAntiFreeze, tankWashing;

    /// <summary>Where the key is.</summary>
    public SceneObject? ignition;
    public CarTrunk? trunk;

    /// <summary>The lid lies flat on the trunk, which has no window.</summary>
    public bool limitTrunkAngleBasedOnMusicSub;
    public CarSprings springs = null!;

    /// <summary>For cars that have such a thing.</summary>
    public RoofAnimation? roof;
    public SpoilerAnimation? spoiler;

    /// <summary>Keeps the player out of the car while he builds.</summary>
    public BoxCollider? protectCollider;

    /// <summary>From so far above its place the camera behind it looks for room.</summary>
    public float cameraHeight = 2.5f;

    /// <summary>A speaker in a door wants it closed.</summary>
    public bool closeDoorsForDynamics;

    public readonly Dictionary<EColorSection, CarColorSection> colorSections = Enum.GetValues<EColorSection>().ToDictionary(section => section, _ => new CarColorSection());

    public CarState State { get; } = new();
    [NotAuthored] public CarAssembler? Assembler { get; set; }
    [NotAuthored] public CarData? carData { get; set; }

    /// <summary>The radio plays, which costs battery.</summary>
    [NotAuthored] public bool IsMusicOn { get; set; }

    /// <summary>The body hit something.</summary>
    [NotAuthored] public Action<Contact>? CollisionCallback;

    public void ContactBegin(Contact contact) => CollisionCallback?.Invoke(contact);

    public CarLiquidTank? GetTank(ECarLiquidType tankType) => tankType switch
    {
        ECarLiquidType.Fuel => tankFuel,
        ECarLiquidType.Oil => tankOil,
        ECarLiquidType.AntiFreeze => tankAntiFreeze,
        ECarLiquidType.WashingFluid => tankWashing,
        _ => null,
    };

    /// <summary>Its wheels hang in the air.</summary>
    public bool IsLifted => State.isInsideGarage && GameWorld.Self.assemblingScene?.liftView is { isLoweredAllTheWay: false };

    public AccessorySocket? GetNumberPlateSocket(bool rear) => rear ? rearNumberPlateSocket : frontNumberPlateSocket;

    /// <summary>From now on what one sees follows the car instead of hanging on it, so that parts need no share in its weight.</summary>
    public void ManageVisibleParent()
    {
        visibleRoot.SetParent(Object.Parent);
        isVisibleApart = true;
    }

    public void LateFrame(float seconds)
    {
        if (!isVisibleApart) return;
        (Vector3 place, Quaternion turn) = springs.Offset;
        (Vector3 position, Quaternion rotation) = (Transform.PointToWorld(place), Transform.Rotation * turn);
        if (position != visibleRoot.Transform.Position || rotation != visibleRoot.Transform.Rotation) visibleRoot.Transform.SetPose(position, rotation);
    }

    public void InitCar(CarData data)
    {
        carData = data;
        foreach (DoorCarPart door in Assembler!.Container.allCarParts.Values.SelectMany(place => place.allObjs.Values).OfType<DoorCarPart>()) MiscUtils.SafeAdd(allDoors, door);
        HideAllMultiSockets();
        ListenToBurnout();
        FindRotors();
        AdjustWheelColliders();
        OnPartsChanged();
        Assembler.Container.OnStateUpdated -= OnPartsChanged;
        Assembler.Container.OnStateUpdated += OnPartsChanged;
    }

    void OnPartsChanged()
    {
        springs.Weigh();
        UpdateDoorStates();
        UpdateTrunkLimitAngle();
        UncoverAll();
    }

    public void ShowAllMultiSockets() => HighlightMultiSockets(true);
    public void HideAllMultiSockets() => HighlightMultiSockets(false);

    public void HideMultiSocketsIfShown()
    {
        if (State.shownMultisockets) HideAllMultiSockets();
    }

    void HighlightMultiSockets(bool on)
    {
        foreach (MultiSocket socket in multiSockets) socket.Highlight(on, on);
        State.shownMultisockets = on;
    }
}
