namespace Kestrum;

/// <summary>Every way from one place of the game to another: saves, covers the screen, loads, and tells who waits for the new scene.</summary>
public sealed class ScenesService
{
    readonly GameWorld world;
    readonly SceneDB _db;
    readonly Stage stage = Stage.Current;
    string? _nextScene;
    string here = "";
    bool isAway;
    bool forgets;

    /// <summary>What loading may take of a frame.</summary>
    public const float MillisecondsWhenCovered = 20, MillisecondsInPlay = 2.5f;

    public ScenesService(GameWorld world, SceneDB db)
    {
        (this.world, _db) = (world, db);
        stage.Scenes.Loaded += OnSceneLoaded;
        stage.Scenes.Unloaded += OnSceneUnloaded;
    }

    /// <summary>Not for the loading screen. Tells whether the scene was added to others.</summary>
    public event Action<Scene, bool>? SceneLoaded;
    public Action<Scene>? SceneUnloaded;

    /// <summary>All of it lies on disk.</summary>
    public event Action? GameSaved;

    /// <summary>Saves nothing: whoever leads back to the garage knows whether there is something to save.</summary>
    public void LoadMainMenuScene(bool skipLoading)
    {
        if (IsActive(_db.mainMenu)) ReloadScene();
        else Go(_db.mainMenu, EGameMode.Menu, skipLoading);
    }

    /// <param name="first">What has to end here before this place goes. The player is on his way meanwhile.</param>
    public void LoadAssembleScene(bool skipLoading, Task? first = null) => Load(_db.desert, EGameMode.Assembling, skipLoading, first: first);

    /// <summary>The same place, for who comes there by car and not into his workshop.</summary>
    public void LoadYard(string goal) => Load(_db.desert, EGameMode.Assembling, skipLoading: false, goal);

    public void LoadCityDriveScene(EGameMode gameMode, bool skipLoading) => Load(_db.cityScene, gameMode, skipLoading);
    public void LoadRace(string scene, string light) => Load(scene, EGameMode.Racing, skipLoading: false, light: light);
    public void LoadFreeDrive(string scene, string light = "") => Load(scene, EGameMode.FreeDrive, skipLoading: false, light: light);
    public void LoadRaceTrack(bool skipLoading) => Load(_db.racing, EGameMode.Racing, skipLoading);

    /// <summary>The scene itself says when it has become an order.</summary>
    public void LoadRepairOrder(bool skipLoading) => Load(_db.repairOrder, EGameMode.Assembling, skipLoading, light: "day");
    public void LoadPainting(bool skipLoading) => Load(_db.painting, skipLoading);
    public void LoadDriveArenaDev() => Load(_db.driveArena, skipLoading: true);

    public void Load(string scene, bool skipLoading) => Load(scene, WorldState.GameMode, skipLoading);

    /// <summary>The same scene from its beginning.</summary>
    public void ReloadScene()
    {
        WorldState.SetOut(WorldState.GameMode);
        stage.Scenes.Load(stage.Scenes.Active.Name);
    }

    /// <summary>While the new place was read, some of the last one was still in use.</summary>
    public Task CollectGarbage() => forgets ? stage.Content.FreeTemplatesBeside([.. stage.Scenes.Parts, OwnCar]) : SpareMemory.CollectGarbageBeside();

    /// <summary>What building the new place has left behind goes while the screen is still covered.</summary>
    /// <param name="collected">Garbage, which goes while other things are made ready.</param>
    public async Task ClearUp(Task collected)
    {
        await collected;
        SpareMemory.CloseHoles();
        do await stage.Tasks.NextFrame(); // until then the graphics card holds its part
        while (stage.Interface.IsBehind || stage.Drawing.KeepsGone);
        await Task.Run(SpareMemory.GiveBack);
        stage.Tasks.Forget(Task.Run(static () => SpareMemory.ForgetCode()));
    }

    /// <summary>The new scene is ready to be seen, and its buttons answer: those of the last one went deaf when he left.</summary>
    public void HasArrived()
    {
        WorldState.GetThere();
        stage.Scenes.MillisecondsAFrame = MillisecondsInPlay;
        stage.Drawing.IsHidden = false;
        SpareMemory.Share();
        world.ds.RehearseSaving();
        Rehearsals.Begin();
        stage.Tasks.Forget(ForgetFirstLook());
    }

    /// <summary>
    /// Whoever looks round for the first time needs much code that nobody needs afterwards. Freed memory stays until the next loading
    /// screen: the driver is about to fill it again, and new pages would take the next picture 50 ms.
    /// </summary>
    async Task ForgetFirstLook()
    {
        // What is seen for the first time later on wakes the driver's code for shaders again.
        const int FirstLook = 400, Longest = 30000;
        Scene place = stage.Scenes.Active;
        for (int wait = FirstLook; _nextScene == null && stage.Scenes.Active == place; wait = Math.Min(wait * 5, Longest))
        {
            await stage.Tasks.Delay(wait);
            await Task.Run(static () => SpareMemory.ForgetCode(whilePlaying: true));
        }
    }

    public void SaveGame()
    {
        stage.Tasks.Forget(Save());

        async Task Save()
        {
            await world.ds.SaveBeside();
            GameSaved?.Invoke();
        }
    }

    /// <param name="goal">What the loading screen says that he goes to; his scene when nothing else is said.</param>
    /// <param name="light">When he gets there, if that does not depend on when he sets out.</param>
    void Load(string scene, EGameMode mode, bool skipLoading, string? goal = null, string light = "", Task? first = null)
    {
        SaveGame();
        Go(scene, mode, skipLoading, goal, TownClock.GoOn(world.Data.statsData, light), first);
    }

    void Go(string scene, EGameMode mode, bool skipLoading, string? goal = null, bool isNextDay = false, Task? first = null)
    {
        if (!stage.Content.Has($"scenes/{scene}"))
        {
            Clog.LogError($"Scene '{scene}' is not in the scene list! Please add it there.");
            return;
        }
        // The last wish wins.
        if (_nextScene != null) stage.Scenes.Unload(_nextScene);
        _nextScene = scene;
        stage.Tasks.Forget(Travel(scene, mode, skipLoading, goal ?? scene, isNextDay, first ?? Task.CompletedTask));
    }

    async Task Travel(string scene, EGameMode mode, bool skipLoading, string goal, bool isNextDay, Task first)
    {
        (EGameMode modeBefore, bool hadRegions) = (WorldState.GameMode, world.regionSystem.Enabled);
        bool wasAway = isAway;
        isAway = mode is EGameMode.Racing or EGameMode.FreeDrive;
        // Garage, workshop and yard share most of what they need, and one often goes from one to the other.
        forgets = !skipLoading && (isAway || wasAway) && scene != here;
        here = scene;
        stage.Drawing.KeepsLooks = !forgets;
        WorldState.SetOut(mode);
        stage.Scenes.MillisecondsAFrame = MillisecondsWhenCovered;
        world.regionSystem.Stop();
        stage.Tweens.KillAll();
        world.sounds?.SuppressSound(false);
        world.sounds?.SuppressMusic(false);
        try
        {
            if (!skipLoading)
            {
                stage.Content.ReadAhead($"scenes/{scene}");
                await ShowLoadingScene(scene, goal, isNextDay, first);
            }
            if (_nextScene != scene) return;
            SpareMemory.Separate(); // not before, or the last pictures of the old place would wait for new memory
            stage.Interface.ForgetLastPlace();
            string[]? keeps = skipLoading ? null : [OwnCar, .. forgets ? [] : stage.Scenes.Parts];
            if (await stage.Scenes.LoadAsync(scene, additive: false, InterSceneLoading.Current, keeps) != null) _nextScene = null;
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
            if (_nextScene != scene) return;
            _nextScene = null;
            WorldState.Open(modeBefore);
            HasArrived();
            if (hadRegions) world.regionSystem.Activate();
            TroublePanel.Show("trouble_scene", exception);
        }
    }

    /// <summary>It is seen before the last place goes, as that takes a moment in which nothing moves.</summary>
    async Task ShowLoadingScene(string scene, string goal, bool isNextDay, Task first)
    {
        // At once: each picture of the last place until then would make the way longer.
        Scene way = stage.Scenes.Load(_db.loading, additive: true);
        if (way.Roots.Select(static root => root.GetInTree<InterSceneLoading>(includeInactive: true)).FirstOrDefault(static found => found != null) is { } loading) await loading.Accompany(goal, isNextDay);
        else Clog.Log("Failed to find inter scene loading");
        LoadingPanel.Instance?.Off();
        await stage.Tasks.NextFrame();
        await first;
        if (_nextScene == scene) await stage.Scenes.UnloadAllAsync();
    }

    void OnSceneLoaded(Scene scene, bool additive)
    {
        world.ClearNulls();
        if (!scene.Name.Equals(_db.loading, StringComparison.OrdinalIgnoreCase)) SceneLoaded?.Invoke(scene, additive);
    }

    // What comes next arrives piece by piece, which nobody should see.
    void OnSceneUnloaded(Scene scene)
    {
        if (WorldState.IsSceneLoading && scene == stage.Scenes.Active)
        {
            LoadingPanel.Instance?.ShowLoadingPanel();
            stage.Drawing.IsHidden = true;
        }
        SceneUnloaded?.Invoke(scene);
    }

    string OwnCar => $"scenes/{world.Data.gpd.carId}";

    bool IsActive(string scene) => stage.Scenes.Active.Name.Equals(scene, StringComparison.OrdinalIgnoreCase);
}
