namespace Kestrum;

/// <summary>A car of the player, as it stands in a scene. It hands out its parts: whoever opens a door asks its <see cref="Doors"/>.</summary>
public sealed partial class CarView : Component, ILateFrame, IContactBegin
{
    const float OnLift = 1.5f;

    bool isVisibleApart;

    public ECarID carId;

    /// <summary>Carries everything one sees.</summary>
    public SceneObject visibleRoot = null!;

    /// <summary>What is left when every part is off.</summary>
    public SceneObject? bodyRoot;

    /// <summary>Every part of this model.</summary>
    public List<MainCarPart> carParts = [];

    /// <summary>Sockets by name, such as "mus_main_root".</summary>
    public readonly Dictionary<string, Socket> socketsMap = new(16);
    public List<BreakOffCarPart> breakOffCarParts = [];
    public CarTrunk? trunk;
    public CarSprings springs = null!;

    /// <summary>For cars that have such a thing.</summary>
    public RoofAnimation? roof;
    public SpoilerAnimation? spoiler;

    /// <summary>Keeps the player out of the car while he builds.</summary>
    public BoxCollider? protectCollider;

    /// <summary>From so far above its place the camera behind it looks for room.</summary>
    public float cameraHeight = 2.5f;

    // Each looks after its own.
    public CarDoors Doors => field ??= new CarDoors(this);
    public CarSeats Seats => field ??= new CarSeats(this);
    public CarColors Colors => field ??= new CarColors(this);
    public CarLights Lights => field ??= new CarLights(this);
    public CarAnswers Answers => field ??= new CarAnswers(this);
    public CarTanks Tanks => field ??= new CarTanks(this);
    public CarEngine Engine => field ??= new CarEngine(this);
    public CarWheels Wheels => field ??= new CarWheels(this);
    public BrakeGlow BrakeGlow => field ??= new BrakeGlow(this);
    public CoveredParts Covered => field ??= new CoveredParts(this);
    public PanelGaps Gaps => field ??= new PanelGaps(this);
    public AccessorySockets Accessories => field ??= new AccessorySockets(this);
    public CarStereo Stereo => field ??= new CarStereo(this);
    public BurnoutSmoke Burnout => field ??= new BurnoutSmoke(this);

    public CarState State { get; } = new();
    [NotAuthored] public CarAssembler? Assembler { get; set; }
    [NotAuthored] public CarData? carData { get; set; }

    /// <summary>The body hit something.</summary>
    [NotAuthored] public Action<Contact>? CollisionCallback;

    public void ContactBegin(Contact contact) => CollisionCallback?.Invoke(contact);

    /// <summary>Its wheels hang in the air.</summary>
    public bool IsLifted => State.isInsideGarage && world.workplace is { HoldsCarUp: true };

    /// <summary>That belongs below the car, and the lift has to go up first.</summary>
    public bool IsTooLowFor(string place) => State.isInsideGarage && world.workplace is { IsLiftTooLow: true } && Assembler?.Container.partsConfig.belowFloor.Contains(place) == true;

    /// <summary>The lift would pull it over from there, though it drives.</summary>
    public bool IsBesideLift => State.isInsideGarage && world.workplace is { IsLiftTooLow: true } && IsOffLift;

    /// <summary>Beside it or out on the road: what is done from below has to wait until it is driven there.</summary>
    public bool IsOffLift => !WorldState.WorksForCustomer && Assembler is { CanDrive: true } && world.workplace is { CarPlace: { } lift } && (Transform.Position - lift).XZDistance2() > OnLift * OnLift;

    /// <summary>From now on what one sees follows the car instead of hanging on it, so that parts need no share in its weight.</summary>
    public void ManageVisibleParent()
    {
        visibleRoot.SetParent(Object.Parent);
        isVisibleApart = true;
    }

    public void LateFrame(float seconds) => ShowWhereItStands();

    internal void ShowWhereItStands()
    {
        if (!isVisibleApart) return;
        (Vector3 place, Quaternion turn) = springs.Offset;
        (Vector3 position, Quaternion rotation) = (Transform.PointToWorld(place), Transform.Rotation * turn);
        if (position != visibleRoot.Transform.Position || rotation != visibleRoot.Transform.Rotation) visibleRoot.Transform.SetPose(position, rotation);
    }

    /// <summary>All that is drawn of it, also what lies beside it.</summary>
    internal List<MeshView> FindViews()
    {
        var views = new List<MeshView>();
        visibleRoot.GetInTree(views, includeInactive: true);
        foreach (MainCarPart part in carParts)
            if (!part.Object.IsWithin(visibleRoot))
                part.Object.GetInTree(views, includeInactive: true);
        return views;
    }

    public void InitCar(CarData data)
    {
        carData = data;
        foreach (DoorCarPart door in Assembler!.Container.allCarParts.Values.SelectMany(place => place.allObjs.Values).OfType<DoorCarPart>()) MiscUtils.SafeAdd(Doors.allDoors, door);
        Stereo.HideAllMultiSockets();
        Burnout.ListenToBurnout();
        BrakeGlow.FindRotors();
        Wheels.AdjustWheelColliders();
        OnPartsChanged();
        Assembler.Container.OnStateUpdated -= OnPartsChanged;
        Assembler.Container.OnStateUpdated += OnPartsChanged;
    }

    void OnPartsChanged()
    {
        springs.Weigh();
        Doors.UpdateDoorStates();
        Doors.UpdateTrunkLimitAngle();
        Covered.UncoverAll();
        Gaps.FindPanels();
        Lights.ExpectNew();
    }
}
