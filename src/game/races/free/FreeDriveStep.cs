namespace Kestrum;

/// <summary>The places of the races without a race: his own car, who else is on the road, and as long as he likes.</summary>
public sealed class FreeDriveStep : RoadStep
{
    const float Drop = 0.2f; // metres; springs settle while nobody looks

    /// <summary>Below it lies what a driver sees.</summary>
    public SceneObject drive = null!;
    public Quorv_Camera view = null!;
    public Transform start = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        SceneObject shown = await Begin(world, EGameMode.FreeDrive);
        GameStateMachine machine = world.sm!;
        StatsUIUpdater pocket = shown.GetInTree<StatsUIUpdater>()!;
        pocket.Init(world);
        if (world.driveForNow is { } chosen) BeginAt(chosen);
        world.driveForNow = null;
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Menu; // he is done with the races

        CarView car = await PlayersCar.Take(world, token);
        if (token.IsCancellationRequested) return;
        car.EnterState(ECarViewState.Racing);
        PlayersCar.Tune(world, car);
        car.FillBottles(forRace: true);
        WearDents(world, car);
        car.WarpNow(start.Position + Vector3.UnitY * Drop, start.Rotation);
        machine.RegisterState(new StateFreeDriving(machine, car, drive, pocket.Object, view));
        if (shown.GetInTree<SettingsUI>(includeInactive: true) is { } settings) machine.RegisterState(new StateExtendedSettings(machine, settings, pauseGame: true), nameof(StateSettingsMenu));
        machine.EnterOnNewLayer<StateFreeDriving>();
    }

    void BeginAt(RaceMeta race)
    {
        RaceSetup.SetLight(race);
        var road = new DrivingLine(race.splineData);
        start.SetPose(road.Place(0, 0), road.Forward(0).LookRotation());
    }
}
