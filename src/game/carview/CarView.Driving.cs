namespace Kestrum;

/// <summary>Changes a car one builds into one that drives, and back.</summary>
public sealed partial class CarView : IEveryFrame
{
    const float TooFastToGetOut = 10; // km/h

    readonly List<Collider> softened = [];
    ECarViewState _viewState;
    Quorv_CarController? quorv;

    /// <summary>Wheels, engine and so on, below this car.</summary>
    [NotAuthored] public SceneObject? DrivingParts { get; set; }

    public Quorv_CarController Quorv => quorv ??= Object.Get<Quorv_CarController>()!;
    public bool IsDriving => _viewState is ECarViewState.Racing or ECarViewState.FreeDrive;

    public void EnterState(ECarViewState state)
    {
        if (state == _viewState) return;
        bool drove = IsDriving;
        _viewState = state;
        if (IsDriving && !drove) SetDrivingMode();
        if (!IsDriving && drove) Park();
    }

    public void EveryFrame(float seconds)
    {
        if (!IsDriving || carData is not { } data) return;
        (State.speed, State.engineRunning) = (Quorv.speed, Quorv.engineRunning);
        State.isAccelerating = Quorv.throttleInput_V > 0.1f;
        State.highSpeedToExit = MathF.Abs(Quorv.speed) > TooFastToGetOut;
        if (GameWorld.Self.carsDb.configs.TryGetValue(carId, out CarPartsConfig? config) && !WorldState.IgnoreCarLiquidsForStats)
            CarAssembler.UpdateLiquidsAndTemperature(this, config, data);
        CarAssembler.UpdateBatteryCharge(this);
        CarAssembler.CheckTorqueAndOverheat(data, State.engineTemperature, out float power, out _);
        Quorv.Engine?.SetTorqueLimiter(WorldState.IgnoreCarLiquidsForStats ? 1 : power);
    }

    public void SetDrivingMode()
    {
        // Parts are there to be aimed at; on the road the shell alone is solid, or wheels would roll on their own fenders.
        softened.Clear();
        visibleRoot.GetInTree(softened);
        softened.RemoveAll(static collider => !collider.Enabled);
        foreach (Collider collider in softened) collider.Enabled = false;

        DrivingParts!.Active = true;
        Quorv.SetAllComponentsActive(true, aiActive: false);
        CarStatsService stats = GameWorld.Self.carStatsService;
        stats.SetupCarControllerWithStats(Quorv, stats.GetCarStats(carId), carId, 1);
        EnablePhysics();
        Object.Get<Body>()!.Wake();
    }

    void Park()
    {
        Quorv.SetAllComponentsActive(false, aiActive: false);
        DrivingParts!.Active = false;
        DisablePhysics();
        foreach (Collider collider in softened)
            if (collider.IsAlive())
                collider.Enabled = true;
        softened.Clear();
    }
}
