namespace Kestrum;

/// <summary>The first screen: names the steps of the start, then leads a new player in and everybody else to the garage.</summary>
public sealed class BootSceneEntryPoint : EntryPoint, IEveryFrame
{
    [Authored] Canvas _parentCanvas = null!;
    [Authored] FirstLaunchUI _firstLaunchMenu = null!;
    [Authored] InterSceneLoading _loading = null!;
    [Authored] Label _loadingText = null!;

    /// <summary>Not before there are words on it.</summary>
    [Authored] SceneObject _greeting = null!;

    GlobalPlayerData Player => world.Data.gpd;

    public override void Init(GameWorld world)
    {
        world.uis.ParentCanvas = _parentCanvas;
        if (Player.firstLaunchHappened) GoToGarage();
        else
        {
            _loading.LoadedCallback = OnBarLoaded;
            _loading.Load();
            Stage.Tasks.Forget(Stage.Scenes.ReadAhead(world.sceneDb.desert)); // while the player reads and makes up his mind
        }
    }

    public void EveryFrame(float seconds)
    {
        if (LocalizationsDB.IsReady && !_greeting.Active) _greeting.Active = true;
        if (!LocalizationsDB.IsReady || world.gameInit is not { LoadingStateUpdated: true } start) return;
        start.LoadingStateUpdated = false;
        _loadingText.Text = RLM.Translate(start.CurrentInitStage);
    }

    void OnBarLoaded()
    {
        _loading.LoadedCallback = null;
        Stage.Tasks.Forget(ShowFirstLaunch());
    }

    async Task ShowFirstLaunch()
    {
        GameStateMachine machine = world.sm = Object.GetOrAdd<GameStateMachine>();
        machine.RegisterState(new StateSettingsMenu(world, machine));
        machine.RegisterState(new StateFirstLaunch(_firstLaunchMenu, _loading, machine));
        await Open(CancellationToken.None); // whoever has a garage elsewhere need not begin a new one
        machine.EnterOnNewLayer<StateFirstLaunch>();
    }

    // The bar goes on until the garage stands.
    void GoToGarage()
    {
        Stage.Tasks.Forget(_loading.Accompany(world.sceneDb.mainMenu));
        world.sceneService.LoadMainMenuScene(skipLoading: true);
    }
}
