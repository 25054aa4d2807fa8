namespace Kestrum;

/// <summary>
/// The rules of one car. Players, helpers, customers and cheats all go through it, and it hands out those who know: what fits
/// (<see cref="Rules"/>), what comes next (<see cref="Sequence"/>), what is done (<see cref="Progress"/>). Here remain what is where
/// (Lookups), what is saved of it (SavedStates), the parts in the player's hands (Installing), and how a loaded car gets ready (SetUp).
/// </summary>
public sealed partial class CarAssembler : IDisposable
{
    /// <summary>What <see cref="InstallRules.IsPossibleToInstall(string)"/> answers.</summary>
    public const int POSSIBLE_TO_INSTALL = 0, PARENT_NOT_INSTALLED = 1, ALREADY_INSTALLED = 2;

    public const string PlaceId_MusicMain = "mus_main", PlaceId_MusicAmp = "mus_amp", PlaceId_MusicControls = "mus_controls", PlaceId_Grille = "grille";
    public const string PlaceId_SteeringWheel = "steering wheel", PlaceId_Battery = "battery", PlaceId_Nitro = "nos";
    public const string UID_Default_Main = "mus_main_wood", UID_Default_Amp = "mus_amp_350";
    public const string Id_Socket_MusicMain = "mus_main_root", Id_Socket_MusicAmp = "mus_amp_root", Id_Socket_MusicControls = "mus_controls_root";

    public static readonly string[] WheelsList = [.. GameConstants.WheelsRootIds];

    internal readonly GameWorld world;

    /// <summary>For a car of the player, whose parts are all in its view.</summary>
    public CarAssembler(GameWorld world, ECarID carId, CarView car, bool limitParts)
    {
        (this.world, CarView, LimitActiveDetachedParts) = (world, car, limitParts);
        Container = new CarAssemblingContainer { carId = carId, view = car };
        Container.SetConfig(world.carsDb.configs[carId], world.carsDb.KitsOf(carId));
        // Where an extra comes off, nothing takes its place.
        foreach (MainCarPart part in car.carParts) Container.allCarParts[part.PlaceID] = new UIDsContainer(part.ID, part) { firstIsDefault = IsRequired(part.PlaceID) };
        Container.OnCarPartInstalled += place =>
        {
            world.happenings.Tell(What.PartFitted, place);
            if (place == PlaceId_Nitro && car.trunk?.MakeWay() == true) PlayerMessages.Say("msg_rides_on_seat");
        };
        Container.OnCarPartRemoved += place => world.happenings.Tell(What.PartTakenOff, place);
    }

    /// <summary>An order may have come further: a part is on, its last bolt is tight, or a surface is done.</summary>
    public event Action? RepairOrderCallback;

    /// <summary>Somebody else needs the part that the player holds.</summary>
    public event Action? HeldPartWanted;

    /// <summary>A part came off.</summary>
    public event Action? RepairOrderProgressCallback;

    public CarAssemblingContainer Container { get; }

    // How parts come together.
    public InstallRules Rules => field ??= new InstallRules(this);
    public BuildSequence Sequence => field ??= new BuildSequence(this);
    public CarBolts Bolts => field ??= new CarBolts(this);
    public BuildProgress Progress => field ??= new BuildProgress(this);
    public Readiness Readiness => field ??= new Readiness(this);
    public PartVariants Variants => field ??= new PartVariants(this);
    public Breakage Breakage => field ??= new Breakage(this);
    public WholeCar WholeCar => field ??= new WholeCar(this);

    // What is seen of it, used up and worked on.
    public PartLooks Looks => field ??= new PartLooks(this);
    public CarUpkeep Upkeep => field ??= new CarUpkeep(this);
    public CarSurfaces Surfaces => field ??= new CarSurfaces(this);
    public CarDiagnostics Diagnostics => field ??= new CarDiagnostics(this);

    // What the player buys for it.
    public MusicParts Music => field ??= new MusicParts(this);
    public Speakers Speakers => field ??= new Speakers(this);
    public Plates Plates => field ??= new Plates(this);
    public Strobes Strobes => field ??= new Strobes(this);
    public Toys Toys => field ??= new Toys(this);
    public ProWheels ProWheels => field ??= new ProWheels(this);
    public Kits Kits => field ??= new Kits(this, world);

    /// <summary>None for a customer's car.</summary>
    public CarView? CarView { get; private set; }
    public bool LimitActiveDetachedParts;

    /// <summary>Off while many parts come off at once; whoever does that counts afterward.</summary>
    public bool UpdateStates = true;

    /// <summary>What is not on the car is not to be seen.</summary>
    public bool HideDetached;

    /// <summary>Parts that are laid out beside the car stay where they are.</summary>
    public bool KinematicDetached;

    /// <summary>The saves are bound.</summary>
    public bool didInitData { get; private set; }

    public bool CanPaint => Container.carData.canPaint;
    public bool CanDrive => Container.carData.canDrive;
    public bool IsCarAssembled => Container.carData is { isAssembled: true, isEngineInstalled: true };

    /// <summary>Binds the car to what is saved of it.</summary>
    public void FetchLocalData()
    {
        didInitData = true;
        ECarID id = Container.carId;
        KitsSaves kits = world.kitsDataService.KitsSaves;
        (Container.chosenKits, Container.shopKitsSaves) = (kits.GetOrAddChosenKits(id), kits.GetOrAddSaves(id));
        Container.carData = CarsDataService.GetCarData(world, id)!;
        Container.partsData = CarsDataService.GetCarPartsStates(world, id);
        Container.carUpgradesData = CarsDataService.GetCarUpgradesData(world.ds, id);
    }

    /// <summary>For customers' cars and test scenes: nothing of it is ever saved.</summary>
    public void CreateLocalDataNoSaves()
    {
        didInitData = true;
        ECarID id = Container.carId;
        Container.carData = CarsDataService.GetNewCarData(id)!;
        Container.partsData = CarsDataService.GetCarPartsStatesFresh(world.carsDb, id)!;
        Container.carUpgradesData = CarsDataService.GetCarUpgradesDataFresh(id);
    }

    public void AddViewsContainer(CarPartsViews views, bool setAsMainViews)
    {
        Container.AddDetachedPlaces(views.detachedPlaces);
        if (setAsMainViews) Container.mainViewsContainer = views;
    }

    internal void AskForHeldPart() => HeldPartWanted?.Invoke();
    internal void TellOrder() => RepairOrderCallback?.Invoke();

    public void Dispose()
    {
        Container.Dispose();
        CarView = null;
    }
}
