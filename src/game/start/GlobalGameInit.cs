namespace Kestrum;

/// <summary>Starts the game, step by step, and stays as long as it runs. The boot screen shows the name of each step.</summary>
public sealed partial class GlobalGameInit : GameRun
{
    /// <summary>Of the saves that this game writes. Raising it builds all cars anew from their progress.</summary>
    public int gameVersion = 10;
    public SavesSystem savesInit = null!;
    public DBInitializer databasesInit = null!;
    public HighlightConfiguration highlightConfiguration = new();
    public QualityController quality = null!;
    public SceneInitSystem sceneInitSystem = null!;
    public RegionSystem regionSystem = null!;
    public SaveNotice saveNotice = null!;
    public EnergyRestoreManager energyRestore = null!;

    CancellationTokenSource? tokenSource;

    /// <summary>A new day for the gifts and sponsors.</summary>
    bool playedPlayedDaysUpdated;

    /// <summary>There is only ever one.</summary>
    public static bool IsInitialized { get; private set; }

    public GameWorld world { get; private set; } = null!;
    public override string? LogPath => savesInit.LogPath;

    /// <summary>Goes there instead of asking the boot scene; for those who build the game.</summary>
    [NotAuthored] public string? FirstScene { get; set; }

    /// <summary>Goes before what the player has chosen, and is not kept.</summary>
    [NotAuthored] public EQuality? QualityForNow { get; set; }

    /// <summary>When the player likes it so. Demos and pictures keep to the size they were given.</summary>
    [NotAuthored] public bool MayFillScreen { get; set; }

    /// <summary>From now on everything but the first scene is there.</summary>
    public event Action? ServicesReady;

    protected override void OnCreated()
    {
        if (IsInitialized)
        {
            Clog.Log("[GlobalGameInit] Already initialized, destroying duplicate");
            Object.Destroy();
            return;
        }
        IsInitialized = true;
        PlayerMessages.AreCovered = static () => WorldState.IsDialogue;
        PlayerMessages.MustSpeechWait = () => Quorv_UI_Informer.IsTelling || world is { player.state.flags.IsInCar: false, attention: { } attention } && !attention.IsFree(Holds.Mouse);
        LevelNews.WhoAsks = QuestNews.WhoAsksFrom;
        Stage.Scenes.Keep(Object);
        tokenSource = new CancellationTokenSource();
        Stage.Tasks.Forget(Init(tokenSource.Token));
    }

    protected override void OnDestroyed()
    {
        if (tokenSource == null) return;
        IsInitialized = false;
        tokenSource.Cancel();
        tokenSource.Dispose();
    }

    async Task Init(CancellationToken token)
    {
        // Without these there is nothing to play; whatever else fails is only missed.
        try
        {
            await Step("Creating GameWorld ...", CreateWorld, token);
            await Step("Loading local data ...", OpenData, token);
            await Stage.Tasks.NextFrame(token);
            await savesInit.LoadOrInitGameSaves(world.ds, token);
            await Step(null, DataInit, token);
            await Try(null, () => RLM.Init((int)world.Data.gpd.language), token);
            await Try("Initialing WebServices ...", () => InitAdBreakTimers(world.Data.gpd), token);
            await Try("Clearing legacy data ...", () => TryPruneCarSaves(world, fromCloud: false), token);
            await Step("Initializing core services ...", CoreServicesInit, token);
            await Try("Intializing Secondary Services...", InitSecondaryServices, token);
            // The first time takes longest, and nobody drives yet.
            await Try(null, () => Stage.Tasks.Forget(world.ds.SaveBeside()), token);
            await Step("Loading game scene ...", HandOver, token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Clog.LogException(exception);
            if (world?.sceneService == null) savesInit.LetGo(); // nobody will play
            ShowTrouble(Trouble = exception);
        }
    }

    /// <summary>It may have come before the texts did.</summary>
    static void ShowTrouble(Exception trouble)
    {
        if (!LocalizationsDB.IsReady) RLM.Init((int)RLM.GetLanguageFromSystem());
        if (trouble is SaveFolderInUseException) TroublePanel.Show("trouble_in_use", trouble, "trouble_in_use_now");
        else if (trouble is IOException or UnauthorizedAccessException) TroublePanel.Show("trouble_saves_held", trouble, "trouble_saves_held_now");
        else TroublePanel.Show("trouble_start", trouble);
    }

    async Task Try(string? stage, Action work, CancellationToken token)
    {
        try
        {
            await Step(stage, work, token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Clog.LogException(exception);
        }
    }

    // A frame in between lets the screen show the name of the step.
    async Task Step(string? stage, Action work, CancellationToken token)
    {
        if (stage != null) (CurrentInitStage, LoadingStateUpdated) = (stage, true);
        await Stage.Tasks.NextFrame(token);
        work();
    }

    void CreateWorld()
    {
        world = GameWorld.GetOrMake();
        world.gameInit = this;
        WorldState.Open(EGameMode.InitState);
    }

    void OpenData()
    {
        databasesInit.LoadAllDb(world);
        world.ds = new DataService(Saves);
        saveNotice.Watch(world.ds);
    }

    void DataInit()
    {
        GlobalPlayerData player = world.Data.gpd = world.ds.GetData<GlobalPlayerData>()!;
        world.Data.statsData = world.ds.GetData<GlobalStats>()!;
        world.Data.bonusData = world.ds.GetData<PlayerBonuses>()!;
        world.Data.savesTemplate = savesInit.startSaves;
        world.Data.bonusData.RefreshDaily();
        CountDay(player);
        // What he came back to in between jobs is no place to begin an evening.
        player.lastMenuScreen = LastMenuScreen.Menu;
        OfferPictureChoices(player);
        if (!world.carsDb.meta.ContainsKey(player.carId)) player.carId = savesInit.startSaves.playerData.carId;
        // Who has started before may have chosen already, even if he never got any further.
        if (player is { firstLaunchHappened: false, gameVersion: 0 })
        {
            player.language = RLM.GetLanguageFromSystem();
            player.quality = quality.GetQualityFromSystemData();
            WindowSaves.Of(world.ds).triesQuality = true;
            // Steers and gives gas with one finger, and the window tells no more apart.
            if (Stage.Input.HasTouchScreen) player.raceControlsType = Quorv_Settings.MobileController.Joystick;
        }
        Quorv.SetMobileController(player.raceControlsType);
        // It is what the player sees next, wherever he goes.
        Stage.Content.ReadAhead($"scenes/{player.carId}");
        world.highlightConfig = highlightConfiguration;
    }

    /// <summary>A day counts once 24 hours have passed since the last start.</summary>
    void CountDay(GlobalPlayerData player)
    {
        if (player.lastTimeEntered?.IsNull() != false) playedPlayedDaysUpdated = player.daysPlayed == 0 || !player.firstLaunchHappened;
        else if (player.lastTimeEntered.CheckIfTimePassed(TimeSpan.FromDays(1)))
        {
            playedPlayedDaysUpdated = true;
            player.daysPlayed++;
        }
        player.lastTimeEntered = DateTimeData.FromNow();
    }

    /// <summary>New players are left in peace by the sponsors for a while.</summary>
    void InitAdBreakTimers(GlobalPlayerData gpd)
    {
        int days = gpd.daysPlayed;
        AdsManager.AdsDaysMode = days;
        AdsManager.AdBreakDelaySeconds = days switch { 0 => 240, 1 => 180, _ => 150 };
        if (days <= 2 && (gpd.adsFreeTime == 0 || playedPlayedDaysUpdated)) gpd.adsFreeTime = days < 2 ? 300 : 180;
    }

    void CoreServicesInit()
    {
        world.uis = new UIService();
        world.sceneService = new ScenesService(world, world.sceneDb);
        world.sceneService.GameSaved += () => world.cloudSaveSystem.TrySaveIfLoggedIn();
        world.kitsDataService = new KitsDataService(world.ds, world.Data.bonusData);
        world.sceneInitSystem = sceneInitSystem;
        world.regionSystem = regionSystem;
        regionSystem.Init(world);
        world.energyRestore = energyRestore;
        energyRestore.Init(world);
    }

    void InitSecondaryServices()
    {
        InitSoundAndMusic(world.Data.gpd);
        quality.Follow(world.Data.gpd);
        quality.SetQuality(QualityForNow ?? world.Data.gpd.quality);
        if (QualityForNow == null) quality.Watch(WindowSaves.Of(world.ds));
        Stage.Drawing.FillsScreen = MayFillScreen && WindowSaves.Of(world.ds).fillsScreen;
        DrivingSaves.Of(world.ds).Apply();
        Quorv_Lights.LightRoad = () => world.Data.gpd.isRealtimeLight;
        ControlSaves controls = ControlSaves.Of(world.ds);
        controls.Apply(Stage.Input);
        world.ds.Saving += () => controls.Remember(Stage.Input.Layout);
        world.ds.Saving += () => world.cloudSaveSystem.Sign(world.Data.gpd);
        world.cloudSaveSystem.Applied += () => TryPruneCarSaves(world, fromCloud: true);
        Object.Get<AnalyticsManager>()?.Init(new EventFile(Path.Combine(Saves.Path, "events")));
        ServicesReady?.Invoke();
    }

    void HandOver()
    {
        world.sceneService.SceneLoaded += OnSceneLoaded;
        if (FirstScene != null) world.sceneService.Load(FirstScene, skipLoading: true);
        else OnSceneLoaded(Stage.Scenes.Active, additive: false);
        IsDone = true;
    }

    /// <summary>Every scene is taken over by the first entry point on its roots.</summary>
    void OnSceneLoaded(Scene scene, bool additive)
    {
        if (additive) return;
        ChooseMusic();
        foreach (SceneObject root in scene.Roots)
            if (root.Get<EntryPoint>() is { } entry)
            {
                entry.Init(world);
                return;
            }
        world.sceneService.HasArrived();
        LoadingPanel.Instance?.FadeOut(null);
    }
}
