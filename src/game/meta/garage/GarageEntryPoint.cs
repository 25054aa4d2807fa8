/*
 * Opens the garage: car and menu load side by side, the states are registered, and the one for the
 * player's last screen is entered. The states are handed MenuUI and OnShow, so both loads must end
 * first. The state is chosen only after base.Open, since a screen without a registered state falls
 * back to the hub.
 */
namespace Kestrum;

/// <summary>The garage between the jobs: the player's car on show, and the ways to everywhere.</summary>
public sealed class GarageEntryPoint : EntryPoint
{
    public Template uiAssetRef = null!;
    public MenuCameraController menuCamera = null!;
    public CarSpawner carSpawner = null!;

    public Canvas? ParentCanvas { get; private set; }
    public MainMenuUI MenuUI { get; private set; } = null!;
    public CarOnShow OnShow { get; private set; } = null!;

    /// <summary>His own car may be dull, and others in the shop shine.</summary>
    protected override Material[] WornLater => [.. base.WornLater, new Material { ClearCoat = 1, Roughness = 0.2f }];

    protected override async Task Open(CancellationToken token)
    {
        WorldState.Open(EGameMode.Menu);
        await Task.WhenAll(ShowCar(token), LoadUI(token));
        token.ThrowIfCancellationRequested();
        world.uis.ParentCanvas = ParentCanvas;
        MenuUI.HideAll();

        GameStateMachine machine = world.sm = Object.GetOrAdd<GameStateMachine>();
        TutorialData tutorial = world.Data.gpd.tutorialData;
        if (tutorial.firstCarAssembleCompleted) tutorial.SetAfterFirstRaceDialogueFinished();
        machine.RegisterState(new StateGarageMenu(world, machine, MenuUI, OnShow));
        machine.RegisterState(new StateGarageCars(world, machine, OnShow));
        machine.RegisterState(new StateSettingsMenu(world, machine));
        machine.RegisterState(new StateAfterRaceDialogue(world, machine));
        // Whatever else one can do here.
        await base.Open(token);
        // Whoever left during the wait must not have a state entered behind him.
        token.ThrowIfCancellationRequested();

        WorldState.Arrive();
        machine.EnterOnNewLayer(StateFor(machine, world.Data.gpd.lastMenuScreen), exitPreviousLayer: true, delay: 0);
        await Stage.Tasks.NextFrame(token);
    }

    /// <summary>The player's car, as far as it is built.</summary>
    Task ShowCar(CancellationToken token)
    {
        world.menuCamController = menuCamera;
        world.carSpawner = carSpawner;
        // Before OnShow.Show, which may set the spawner to work at once.
        carSpawner.Init(world);
        OnShow = new CarOnShow(world, carSpawner, menuCamera, token);
        OnShow.Show(world.Data.gpd.carId);
        // Read after Show: before it, Changing is a completed task and Open would not wait for the
        // car. A car that fails to load also counts as arrived.
        return OnShow.Changing;
    }

    async Task LoadUI(CancellationToken token)
    {
        await Stage.Tasks.NextFrame(token);
        if (await Stage.Scenes.SpawnAsync(uiAssetRef) is not { } ui) return;
        ParentCanvas = ui.Get<Canvas>();
        ui.GetInTree<CameraUIInput>(includeInactive: true)?.camera = menuCamera;
        MenuUI = ui.GetInTree<MainMenuUI>(includeInactive: true) ?? throw new InvalidOperationException($"'{uiAssetRef.Path}' has no MainMenuUI");
    }

    /// <summary>Where the player left; the hub when that is not to be found.</summary>
    string StateFor(GameStateMachine machine, LastMenuScreen screen)
    {
        // The talk goes before the last screen: with a first car begun but not finished, even
        // Orders leads to it once.
        if (StateAfterRaceDialogue.IsWanted(world)) return nameof(StateAfterRaceDialogue);
        // Career gives "StateCareerMenu"; if no state of that name was registered, the player
        // lands in StateGarageMenu.
        string tag = StateOf(screen);
        return machine.HasState(tag) ? tag : nameof(StateGarageMenu);
    }

    /// <summary>
    /// StateGarageMenu also uses this name to find the button it puts the focus on, so it must
    /// match both the registered state and the state of the GarageWay. Career and Orders are plain
    /// strings, which no compiler checks.
    /// </summary>
    public static string StateOf(LastMenuScreen screen) =>
        screen switch { LastMenuScreen.Cars => nameof(StateGarageCars), LastMenuScreen.Career => "StateCareerMenu", LastMenuScreen.Orders => "StateOrderSelect", _ => nameof(StateGarageMenu) };
}
