namespace Kestrum;

/// <summary>The places of the races without a race: his own car, who else is about, and as long as he likes.</summary>
public sealed class FreeDriveStep : RoadStep
{
    const float Drop = 0.2f; // metres; springs settle while nobody looks

    /// <summary>In meters. The fastest line begins at a slant, and he would drift off the road with it.</summary>
    const float LooksAhead = 30;

    /// <summary>Nothing runs down here, and whoever stops his engine gets it started again.</summary>
    const float LeastCharge = 0.05f;

    [Handed] readonly GameWorld world = null!;

    public Transform start = null!;

    AssemblingScene? here;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        SceneObject shown = await Begin(world, EGameMode.FreeDrive);
        if (world.driveForNow is { } chosen) BeginAt(chosen);
        world.driveForNow = null;
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Menu; // he is done with the races
        world.assemblingScene = here = new AssemblingScene
        {
            playerSpawnPoint = start,
            parentCanvas = world.uis.ParentCanvas,
            assemblingUI = shown.GetInTree<AssemblingUI>(includeInactive: true),
            settingsUI = shown.GetInTree<SettingsUI>(includeInactive: true),
        };
        here.assemblingUI?.Close();

        CarView car = await PlayersCar.Take(world, token);
        if (token.IsCancellationRequested) return;
        PlayersCar.ComesHome(world, car);
        car.State.engineRunning = true;
        car.carData?.batteryCharge = MathF.Max(car.carData.batteryCharge, LeastCharge);
        car.EnterState(ECarViewState.FreeDrive);
        car.FillBottles(forRace: true);
        WearDents(world, car);
        car.WarpNow(start.Position + Vector3.UnitY * Drop, start.Rotation);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (here != null && world.assemblingScene == here) world.assemblingScene = null;
    }

    void BeginAt(RaceMeta race)
    {
        RaceSetup.SetLight(world, race);
        var road = new DrivingLine(race.splineData);
        start.SetPose(road.Place(0, 0), (road.Place(LooksAhead, 0) - road.Place(0, 0)).LookRotation());
    }
}
