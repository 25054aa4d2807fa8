namespace Kestrum;

/// <summary>
/// Every car there is, finished and ready to drive, with any kit on it. The player owns none of it: what was chosen here has
/// a save folder of its own.
/// </summary>
public sealed class CarsDriveArenaTest : EntryPoint
{
    const string Folder = "arena";

    public Quorv_Camera quorvCamera = null!;
    public CarSpawner carSpawner = null!;

    /// <summary>Where each car begins.</summary>
    public Transform start = null!;

    DataService saves = null!;
    (KitsDataService Kits, CarStatsService Stats) players;
    CancellationToken left;
    int wishes, granted;

    public event Action<CarView>? NewCarSpawned;

    /// <summary>In the order of the game's own list.</summary>
    public IReadOnlyList<ECarID> Cars { get; private set; } = [];
    [NotAuthored] public ECarID currentCar { get; private set; } = ECarID.None;
    [NotAuthored] public CarView? Car { get; private set; }
    public bool isWaiting => !Arrival.IsCompleted;

    /// <summary>Done when the chosen car can be driven.</summary>
    public Task Arrival { get; private set; } = Task.CompletedTask;

    /// <summary>What the shown car wears.</summary>
    public ChosenKits ChosenKits => world.kitsDataService.KitsSaves.GetOrAddChosenKits(currentCar);

    public void NextCar() => ChooseCar(Cars[(Place + 1) % Cars.Count]);
    public void PrevCar() => ChooseCar(Cars[(Place + Cars.Count - 1) % Cars.Count]);

    public void ChooseCar(ECarID carId)
    {
        currentCar = carId;
        UpdateCar();
    }

    /// <summary>It comes anew, with the kits that are chosen now. Whoever goes on quickly gets only the car at which he stops.</summary>
    public void UpdateCar()
    {
        wishes++;
        if (!isWaiting) Stage.Tasks.Forget(Arrival = ShowChosen());
    }

    protected override async Task Open(CancellationToken token)
    {
        left = token;
        WorldState.Open(EGameMode.FreeDrive);
        WorldState.Arrive();
        BringOwnSaves();
        Cars = [.. world.carsDb.meta.Keys];
        world.carSpawner = carSpawner;
        carSpawner.Init(world);
        carSpawner.SetSpawnPoint(start);
        ChooseCar(Cars[0]);
        await Arrival;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (players.Kits == null) return;
        saves.SaveAll();
        (world.kitsDataService, world.carStatsService) = players;
    }

    int Place => ((List<ECarID>)[.. Cars]).IndexOf(currentCar);

    void BringOwnSaves()
    {
        players = (world.kitsDataService, world.carStatsService);
        saves = new DataService(new SaveFolder(Path.Combine(world.ds.Folder.Path, Folder)));
        world.kitsDataService = new KitsDataService(saves, world.Data.bonusData);
        world.carStatsService = new CarStatsService(Stage.Content.Asset<CarStatsDB>(CarStatsDB.File), world.carsDb, world.kitsDataService);
    }

    async Task ShowChosen()
    {
        while (granted != wishes && !left.IsCancellationRequested)
        {
            granted = wishes;
            saves.SaveAll();
            if (Quorv_SceneManager.Instance.activePlayerVehicle != null) Quorv_SceneManager.Instance.DeRegisterPlayer();
            Car = null;
            carSpawner.DeleteAllPrevious(); // the same car with other kits is a new one, too
            await Stage.Tasks.NextFrame();
            if (await carSpawner.ChangeCar(left, currentCar, SetUp) is { } car) Drive(car);
        }
    }

    /// <summary>As new, and nobody hears that it was finished.</summary>
    async Task SetUp(CarView car)
    {
        CarAssembler assembler = car.Assembler!;
        assembler.CreateLocalDataNoSaves();
        assembler.SetDefaultMusicPartsIfNone();
        CarAssemblingContainer container = assembler.Container;
        KitsSaves kits = world.kitsDataService.KitsSaves;
        (container.chosenKits, container.shopKitsSaves) = (kits.GetOrAddChosenKits(car.carId), kits.GetOrAddSaves(car.carId));
        foreach (CarPartData part in container.PartsDataMap.Values) part.isAssembledFirstTime = true;
        container.carData.assembledFirstTime = true;
        assembler.WholeCar.SetDataAsAssembled();
        await assembler.InitForAssembling(left, updateStateProgress: false, hideDetached: true);
    }

    void Drive(CarView car)
    {
        world.mainCarView = Car = car;
        car.EnterState(ECarViewState.FreeDrive);
        Quorv_SceneManager.Instance.RegisterPlayer(car.Quorv, isControllable: true);
        quorvCamera.SetTarget(car.Quorv);
        car.Engine.StartEngine();
        NewCarSpawned?.Invoke(car);
    }
}
