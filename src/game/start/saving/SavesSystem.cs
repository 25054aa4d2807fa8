namespace Kestrum;

/// <summary>
/// Knows which records there are: loads each, or makes it for a new player, and writes them all whenever the player may be
/// about to leave. The account is brought up to date by <see cref="ScenesService.SaveGame"/>.
/// </summary>
public sealed class SavesSystem : Component, IEveryFrame, IApplicationPause, IApplicationQuit
{
    [Handed] readonly GameWorld world = null!;

    /// <summary>In real seconds. When the power goes, no more than this is lost.</summary>
    public float secondsBetweenSaves = 60;

    /// <summary>The same for what nobody likes to do again: money that changed hands, a part on the car, a job.</summary>
    public float secondsAfterDeed = 2.5f;

    /// <summary>Tells the log what was found.</summary>
    public bool logLoaded;

    /// <summary>Begins as on the first day; the next save writes over what is there.</summary>
    public bool ignoreSaves;
    public SavesTemplate startSaves = new();
    public DBInitializer dataBases = null!;

    /// <summary>Nobody minds doing these again.</summary>
    static readonly What[] trifles = [What.PickedUp, What.TalkedTo, What.BasketScored, What.LiftUsed, What.PlaceReached, What.TunePlayed, What.CanisterOpened, What.TankOpened];

    DataService? _dataService;
    LogFile? log;
    double nextSave;
    float money;

    /// <summary>Over some frames, so that the first screen moves. Throws when the saves cannot be had now: another game uses them, or another program keeps them to itself.</summary>
    public async Task LoadOrInitGameSaves(DataService ds, CancellationToken token)
    {
        ds.Folder.Claim();
        log = new LogFile(ds.Folder.Path);
        _dataService = ds;
        nextSave = Stage.Clock.RealSeconds + secondsBetweenSaves;
        money = LoadOrMake(() => RecordText.Copy(startSaves.playerData)).moneyAmount;
        var slice = new Slice(Stage);
        foreach (Action load in (Action[])
        [
            () => LoadOrMake(() => new SimpleAssembleSaves()),
            () => LoadOrMake(() => RecordText.Copy(startSaves.stats)),
            () => LoadOrMake(() => new ChallengesSaves(startSaves.globalChallenges)),
            () => LoadOrMake(() => new QuestsSaves()),
            () => LoadOrMake(() => new CarMusicSaves()),
            LoadCars,
            () => LoadOrMake(() => GetVinylsSaves(startSaves)),
            () => LoadOrMake(() => RecordText.Copy(startSaves.career)),
            () => LoadOrMake(() => GetKitsSaves(startSaves)),
            () => LoadOrMake(() => RecordText.Copy(startSaves.bonuses)),
            () => LoadOrMake(() => new RateUsData()),
            () => LoadOrMake(() => new RepairOrderData()).InitializeDefault(),
        ])
        {
            await slice.PauseIfLong();
            token.ThrowIfCancellationRequested();
            load();
        }
        world.happenings.Heard -= SaveSoon;
        world.happenings.Heard += SaveSoon;
        if (logLoaded) LogRecords(ds);
    }

    void LoadCars()
    {
        if (LoadOrMake(() => GetCarsSaves(startSaves, dataBases.cars)).IsInvalid()) PushCarsData();
    }

    void SaveSoon(Happening told)
    {
        if (!trifles.Contains(told.What)) SaveSoon();
    }

    void SaveSoon() => nextSave = Math.Min(nextSave, Stage.Clock.RealSeconds + secondsAfterDeed);

    /// <summary>For a player who wants to tell what went wrong; null when there is none.</summary>
    public string? LogPath => log?.Path;

    public void PushCarsData() => _dataService!.PushData(GetCarsSaves(startSaves, dataBases.cars));

    public static PlayerCarsData GetCarsSaves(SavesTemplate template, CarsDB carsDb) => CarsDataService.MakeSaves(template, carsDb);

    public static VinylsSaves GetVinylsSaves(SavesTemplate template) => new()
    {
        categorySaves = template.vinylCategorySaves.pairs.ToDictionary(pair => pair.key, pair => new VinylCategorySave { isUnlocked = pair.value.isUnlocked }),
        metaSaves = [],
    };

    public static KitsSaves GetKitsSaves(SavesTemplate template) => new()
    {
        chosenKitsPerCar = template.kitsChosen.pairs.ToDictionary(
            car => car.key,
            car => new ChosenKits(car.value.pairs.ToDictionary(kits => kits.key, kits => kits.value.ToList()))),
    };

    public void EveryFrame(float seconds)
    {
        if (_dataService?.GetData<GlobalPlayerData>() is not { } player) return;
        if (player.moneyAmount != money) SaveSoon();
        money = player.moneyAmount;
        if (Stage.Clock.RealSeconds < nextSave) return;
        nextSave = Stage.Clock.RealSeconds + secondsBetweenSaves;
        Stage.Tasks.Forget(_dataService.SaveBeside());
    }

    public void ApplicationPaused(bool paused)
    {
        if (paused) Save();
    }

    public void ApplicationQuits()
    {
        Save();
        world.SaveOnlineBeforeLeaving();
    }

    /// <summary>After a start that failed half-way: what lies on disk is worth more than what is here.</summary>
    public void LetGo()
    {
        _dataService?.Folder.Dispose();
        _dataService = null;
    }

    protected override void OnDestroyed()
    {
        Save();
        LetGo();
        log?.Dispose();
    }

    void Save()
    {
        nextSave = Stage.Clock.RealSeconds + secondsBetweenSaves;
        _dataService?.SaveAll();
    }

    T LoadOrMake<T>(Func<T> make) where T : class
    {
        if (ignoreSaves) _dataService!.PushData(make());
        return _dataService!.GetOrLoad(make);
    }

    static void LogRecords(DataService ds)
    {
        Clog.Log(ds.GetData<GlobalPlayerData>()!.AsString());
        Clog.Log(ds.GetData<CareerData>()!.AsString());
        Clog.Log(ds.GetData<PlayerCarsData>()!.AsString());
        Clog.Log(ds.GetData<KitsSaves>()!.AsString());
    }
}
