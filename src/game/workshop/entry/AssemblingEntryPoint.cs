/*
 * Runs a fixed list of steps that lean on each other through world and asmWorld: the state machine
 * comes first, then screen, car and player, then machines, saved places, help and game states, and
 * play begins last. Init starts the list without waiting for it. Disabling the component cancels
 * the token, which is looked at after each step, and takes the scene out of the world. A step that
 * throws ends the run, as later ones would miss its results.
 */
namespace Kestrum;

/// <summary>
/// Opens the workshop, one step a frame. Each subsystem adds the step that sets up what is its own; a step skips what the
/// scene does not have.
/// </summary>
public sealed partial class AssemblingEntryPoint : EntryPoint
{
    /// <summary>
    /// Null until Init and again after OnDisabled, which is how a second OnDisabled, or one without
    /// Init, knows there is nothing to stop.
    /// </summary>
    CancellationTokenSource? _stopToken;

    public AssemblingScene asmWorld = new();
    public CarSpawner carSpawner = null!;
    public Template playerTemplate = null!;

    /// <summary>Controls for fingers; they come only where there is a touch screen.</summary>
    public Template? touchInputTemplate;
    public SceneContainer? sceneContainer;

    /// <summary>Parts of the world that are there from the start.</summary>
    public List<string> scenesToLoad = [];

    public override void Init(GameWorld world)
    {
        // Needed before Open is called: it runs up to its first real wait inside this call, so
        // Register already reads world.
        this.world = world;
        _stopToken = new CancellationTokenSource();
        Stage.Tasks.Forget(Open(_stopToken.Token));
    }

    protected override void OnDisabled()
    {
        if (_stopToken == null) return;
        world.assemblingScene = null;
        // Cancelled before it is disposed of, since a disposed source throws on Cancel. The token
        // that Open holds can still be asked afterwards.
        _stopToken.Cancel();
        _stopToken.Dispose();
        _stopToken = null;
    }

    async Task Open(CancellationToken token)
    {
        // The order matters: SpawnPlayer hands the car to the player, SetUpMachines needs both,
        // AddStates asks for the balancer that SetUpMachines found, and Begin enters a state that
        // AddStates registered.
        Func<CancellationToken, Task>[] steps = [Register, LoadSurroundings, LoadUI, SpawnCar, SpawnPlayer, RegisterThings, SetUpMachines, RestoreThings, SetUpHelp, AddStates, Begin];
        foreach (Func<CancellationToken, Task> step in steps)
        {
            try
            {
                await step(token);
                // The wait takes no token, so closing the workshop does not make it throw; the
                // check below the catch ends the run quietly.
                await Stage.Tasks.NextFrame(CancellationToken.None);
            }
            catch (Exception exception) when (!token.IsCancellationRequested)
            {
                // Only a failure while the workshop is still open gets here. Once cancelled, the
                // filter lets the exception pass into the task given to Forget, and no panel is
                // shown.
                Clog.LogError($"[Workshop] the step {step.Method.Name} failed");
                Clog.LogException(exception);
                TroublePanel.Show("trouble_scene", exception);
                return;
            }
            if (token.IsCancellationRequested) return;
        }
    }

    Task Register(CancellationToken token)
    {
        world.ClearNulls();
        world.sm = Object.GetOrAdd<GameStateMachine>();
        (world.assemblingScene, world.carSpawner) = (asmWorld, carSpawner);
        carSpawner.Init(world);
        carSpawner.SetSpawnPoint(asmWorld.carSpawnPoint);
        asmWorld.garageDoors?.SetClosed();
        (WorldState.IgnoreCarLiquidsForStats, WorldState.AssembleBlocked, WorldState.InteractionBlocked) = (false, false, false);
        return Task.CompletedTask;
    }

    async Task LoadSurroundings(CancellationToken token)
    {
        foreach (string scene in scenesToLoad) await world.sceneInitSystem.LoadScene(world, scene);
    }

    Task LoadUI(CancellationToken token)
    {
        SceneObject screen = asmWorld.uiAssetRef.Spawn();
        world.uis.ParentCanvas = asmWorld.parentCanvas = screen.Get<Canvas>();
        asmWorld.assemblingUI = screen.GetInTree<AssemblingUI>(includeInactive: true);
        asmWorld.settingsUI = screen.GetInTree<SettingsUI>(includeInactive: true);
        asmWorld.assemblingUI?.Close();
        return Task.CompletedTask;
    }

    async Task SpawnCar(CancellationToken token)
    {
        ECarID carId = world.Data.gpd.carId;
        // No car, or one without an assembler, is no failure: mainCarView is not set here, and the
        // later steps test it for null.
        if (await carSpawner.SpawnCar(carId, limitParts: false) is not { Assembler: { } assembler } car || token.IsCancellationRequested) return;
        world.mainCarView = car;
        assembler.FetchLocalData();
        await assembler.InitForAssembling(token, updateStateProgress: true, hideDetached: false);
        // The tutor's car is set up as built except for the listed parts. This follows
        // InitForAssembling, so that it works on the initialised assembler.
        if (carId == GameConfig.ID_Tutor_Car_Assemble) assembler.SetInstalledAndAssembledExcept(world.carPartList.Car10PartsToSetUnistalled);
    }

    Task SpawnPlayer(CancellationToken token)
    {
        PlayerController player = playerTemplate.Spawn<PlayerController>()!;
        // Towards the car: it is what he came for.
        Vector3 place = asmWorld.playerSpawnPoint.Position, toCar = asmWorld.carSpawnPoint.Position - place;
        // Height is left out so that he looks level: from (0, 0, 0) to a car at (3, 1, 4) the
        // direction is (3, 0, 4).
        player.SetPoint(place, (toCar with { Y = 0 }).LookRotation());
        world.playerCamera = player.Object.Get<CombinedPlayerCamera>()!;
        TouchPlayerInput? fingers = Stage.Input.HasTouchScreen ? touchInputTemplate?.Spawn<TouchPlayerInput>() : null;
        world.input = new InputSystem(player.Object.Get<KeyboardMouseGameInput>()!, player.Object.Get<TouchScrewInput>()!, fingers);
        world.input.SetPointerInput();
        player.Init(world, world.sm, world.playerCamera);
        fingers?.Init(player);
        if (world.mainCarView?.Assembler is { } assembler) player.SetAssemblerAndCar(assembler);
        return Task.CompletedTask;
    }

    Task RegisterThings(CancellationToken token) =>
        sceneContainer == null ? Task.CompletedTask : world.sceneInitSystem.InitSceneContainer(world, sceneContainer);

    /// <summary>As the player left them.</summary>
    Task RestoreThings(CancellationToken token)
    {
        Object.GetOrAdd<WorkshopMemory>().Restore(world, asmWorld.carSpawnPoint);
        world.mainCarView?.EnterState(ECarViewState.Assembling);
        return Task.CompletedTask;
    }

    Task AddStates(CancellationToken token)
    {
        GameStateMachine machine = world.sm!;
        machine.RegisterState(new StateAssembling(world, machine));
        machine.RegisterState(new StateDesert(world, machine));
        machine.RegisterState(new StateScrewingCarPart(world, machine, world.player!, world.input!, asmWorld.screwCamera, Stage.Scenes.FindFirst<ScrewingBoltsUI>(includeInactive: true)!));
        machine.RegisterState(new StateInteractiveProp(machine, world.input!, world.player!));
        if (asmWorld.wheelBalancerControls is { } balancer) machine.RegisterState(new StateBalancing(world, machine, balancer));
        // Stored under the name of StateSettingsMenu, so whoever asks for that name gets these
        // settings.
        if (asmWorld.settingsUI is { } settings) machine.RegisterState(new StateExtendedSettings(machine, settings, pauseGame: true), nameof(StateSettingsMenu));
        return Task.CompletedTask;
    }

    Task Begin(CancellationToken token)
    {
        WorldState.GameMode = EGameMode.Assembling;
        world.sceneService.HasArrived();
        world.Data.gpd.lastTimeEnergyAdded = DateTimeData.FromNow();
        world.sm!.EnterOnNewLayer<StateAssembling>();
        world.regionSystem.Activate();
        asmWorld.garageDoors?.Open();
        // Last, so that the loading panel stays until the state is entered and the doors are told
        // to open.
        LoadingPanel.Instance?.FadeOut(null);
        return Task.CompletedTask;
    }
}
