namespace Kestrum;

/// <summary>A car of the player, as it stands in a scene.</summary>
public sealed partial class CarView : Component
{
    public ECarID carId;
    public SceneObject visibleRoot = null!;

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

    public CarState State { get; } = new();
    public CarAssembler? Assembler { get; set; }
    public CarData? carData { get; set; }
}
