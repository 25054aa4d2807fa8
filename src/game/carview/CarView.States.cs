namespace Kestrum;

/// <summary>One car for very different uses: built on, shown, driven, painted. A state does all it needs, whatever was before.</summary>
public sealed partial class CarView
{
    readonly List<Collider> softened = [];
    ECarViewState _viewState;
    Quorv_CarController? quorv;
    Body? body;

    /// <summary>Wheels, engine and so on, below this car.</summary>
    [NotAuthored] public SceneObject? DrivingParts { get; set; }

    public Quorv_CarController Quorv => quorv ??= Object.Get<Quorv_CarController>()!;
    public Body Rb => body ??= Object.Get<Body>()!;
    public ECarViewState ViewState => _viewState;
    public bool IsDriving => _viewState is ECarViewState.Racing or ECarViewState.FreeDrive;

    public void EnterState(ECarViewState state)
    {
        if (state == _viewState) return;
        bool drove = IsDriving, wasOnShow = _viewState == ECarViewState.Menu;
        _viewState = state;
        if (IsDriving && !drove) SetDrivingMode();
        if (!IsDriving && drove) Park();
        protectCollider?.Enabled = state == ECarViewState.Assembling;
        Engine.ignition?.Active = state == ECarViewState.FreeDrive;
        if (state is ECarViewState.Menu or ECarViewState.WheelSettings) State.isInsideGarage = true;
        if (state == ECarViewState.Painting)
        {
            Doors.CloseAllDoors();
            Quorv.Damage?.Repair(); // what is stuck on a bent window would be gone with the dent
        }
        Wheels.AdjustWheelColliders();
        springs.Enabled = !IsDriving;
        springs.Weigh();
        if (state == ECarViewState.Menu) springs.Settle();
        Quorv.Lights?.Init(Quorv, IsDriving); // its parts may have changed
        if (carData is { lightsHaveBeenPainted: true }) Colors.ApplyLightsColor(Colors.GetLightsColor());
        if (state == ECarViewState.Menu || wasOnShow) Lights.SwitchLights(state == ECarViewState.Menu);
    }

    /// <summary>Nobody loses a race by what he burnt in the last one, or drives home with less. Around the workshop a bottle holds what is left of it.</summary>
    public void FillBottles(bool forRace)
    {
        if (this is not { State: { nitroInstalled: true, nitroPresent: true, nitroLevel: var level }, carData: { } data }) return;
        CarStatsService.SetFreshNitro(level, data);
        world.carStatsService.SetNitroLvl(Quorv, present: true, level, data, isInstalled: true);
        if (forRace) Quorv.OtherAddonsManager?.Nos?.Data = null;
    }

    public void SetDrivingMode()
    {
        softened.Clear();
        Soften(visibleRoot);

        Wheels.LetWheelsCarry();
        DrivingParts!.Active = true;
        Quorv.SetAllComponentsActive(true, aiActive: false);
        Wheels.TakeWheels();
        Quorv.SetEngine(State.engineRunning);
        Assembler?.Kits.CountInStats(); // he may have fitted some since
        CarStatsService stats = world.carStatsService;
        stats.SetupCarControllerWithStats(Quorv, stats.GetCarStats(carId), carId, 1);
        if (carData != null) stats.SetNitroLvl(Quorv, State.nitroPresent, State.nitroLevel, carData, State.nitroInstalled);
        // A car without all its wheels keeps to its stands.
        if (Assembler?.Progress.AllWheelsInstalled() == false) Quorv.AxleManager?.TurnOn(false);
        else EnablePhysics();
        Lights.UpdateLightsState();
        Rb.Wake();
    }

    /// <summary>Parts are there to be aimed at; on the road the shell alone is solid, or wheels would roll on their own fenders. Where a part still goes it is fitted while the engine runs, too.</summary>
    internal void Soften(SceneObject things)
    {
        List<Collider> found = [];
        things.GetInTree(found);
        found.RemoveAll(static collider => !collider.Enabled || collider.Object.Get<CarIgnition>() != null || collider.Object.Get<TrunkItem>() != null || collider.Object.GetUpwards<Entity>() is CarPartGhost);
        foreach (Collider collider in found) collider.Enabled = false;
        softened.AddRange(found);
    }

    /// <summary>Whoever loads a car that runs must not put things into them either.</summary>
    internal void HardenLoudspeakers(bool areHard)
    {
        foreach (Collider collider in softened)
            if (collider.IsAlive() && collider.Object.GetUpwards<MainCarPart>() is { Flags: { IsMusic: true, IsInstalled: true } })
                collider.Enabled = areHard;
    }

    public void EnablePhysics() => SetPhysics(Motion.Dynamic);
    public void DisablePhysics() => SetPhysics(Motion.Kinematic);

    /// <summary>Lets the tail swing out.</summary>
    public void SetDriftMode(bool isON)
    {
        State.driftMode = isON;
        Quorv.SetDriftMode(isON);
    }

    /// <summary>Whoever has left his engine running may still fill his car. It is there for his eyes, and no wheel or wall feels it.</summary>
    void OfferFuelFlap(bool on)
    {
        if (Doors.FuelCap is not { Flags.IsInstalled: true } flap) return;
        foreach (Collider collider in flap._colliders)
            if (collider.Enabled != on)
                (collider.IsTrigger, collider.Enabled) = (on, on);
    }

    void Park()
    {
        Wheels.LetSpringsCarry();
        Quorv.SetAllComponentsActive(false, aiActive: false);
        DrivingParts!.Active = false;
        if (State.isInsideGarage) Quorv.Damage?.MakeFit();
        DisablePhysics();
        OfferFuelFlap(false);
        foreach (Collider collider in softened)
            if (collider.IsAlive())
                collider.Enabled = true;
        softened.Clear();
    }

    void SetPhysics(Motion motion) => (Rb.Motion, Rb.Interpolates) = (motion, motion == Motion.Dynamic);
}
