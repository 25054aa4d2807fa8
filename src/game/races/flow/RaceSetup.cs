namespace Kestrum;

/// <summary>Puts everybody on the grid of a race, and takes all of it away again.</summary>
public sealed class RaceSetup(GameWorld world, RaceDataContainer race)
{
    const float Drop = 0.2f, FreeRoad = 14; // metres; springs settle while nobody looks

    readonly Stage stage = Stage.Current;
    readonly List<SceneObject> made = [];
    readonly List<ParkedCar> elsewhere = [];
    PlayerRaceCar? player;

    /// <summary>Who is seen at the player's wheel while nobody looks out of his car.</summary>
    public SceneObject? PlayerSeated { get; private set; }
    public DrivingLine Line { get; private set; } = null!;

    /// <summary>Most of it is read beside the game, so begin while there is other work to do.</summary>
    public static Task ReadAhead(RaceMeta race) =>
        Stage.Current.Scenes.TemplatesAsync([$"scenes/{race.racePathSceneName}", .. race.rivals.Select(static rival => rival.car.Path), .. race.rivals.Select(static rival => rival.driver?.Path).OfType<string>()]);

    public static void SetLight(GameWorld world, RaceMeta race)
    {
        if (race.light != "") Stage.Current.Scenes.FindFirst<DayTimes>()?.Become(race.light, TownClock.HoursGone(world.Data.statsData, race.light));
    }

    /// <summary>One thing a frame, so that nothing that moves stands still for it.</summary>
    public async Task Prepare(CarView car, CancellationToken token)
    {
        RaceMeta meta = race.raceMeta;
        PutUpWhatFell();
        SceneObject course = (await stage.Scenes.TemplateAsync($"scenes/{meta.racePathSceneName}")).Spawn();
        made.Add(course);
        race.raceView = course.GetInTree<RaceView>(includeInactive: true) ?? throw new InvalidOperationException($"'{meta.racePathSceneName}' has no grid");
        race.racePath = course.GetInTree<RacePathView>(includeInactive: true) ?? throw new InvalidOperationException($"'{meta.racePathSceneName}' has no finish");
        race.racePath.finishGate?.Spawn(race.racePath.finishPoint.Object);
        SetLight(world, meta);
        // The film of the grid is time enough for so large a picture.
        stage.Interface.ShowAhead(stage.Content.Asset<MapDataDB>(MapDataDB.File)[meta.scene].sprite);
        race.line = Line = new DrivingLine(meta.splineData);
        AskOwnersToPark();
        course.GetInTree(race.turns, includeInactive: true);
        foreach (RaceTurn turn in race.turns) turn.FindOn(Line);
        race.tracker.SetData(meta.splineData, meta.lapsCount, meta.raceType == ERaceType.LapRace || meta.trackIsLapBased);
        race.tracker.KeepsToStreets = meta.scene == ERaceSceneType.City;

        race.participants.Clear();
        TakePlayer(car);
        for (int i = 0; i < meta.rivals.Count; i++)
        {
            await stage.Tasks.NextFrame(token);
            await AddRival(meta.rivals[i], i);
        }
        race.tracker.LineUp(race.participants);
        if (meta.raceType == ERaceType.DragRace) TakeLanes();
    }

    /// <summary>The player keeps his car, where it is.</summary>
    public void Clear()
    {
        foreach (SceneObject thing in made)
            if (thing.IsAlive())
                thing.Destroy();
        made.Clear();
        foreach (ParkedCar parked in elsewhere)
            if (parked.IsAlive())
                parked.Object.Active = true;
        elsewhere.Clear();
        if (!player.IsAlive()) return;
        player.quorv.Inputs?.DisableOverrideInputs();
        player.quorv.wayOn = default;
        player.Object.Get<Quorv_AI>()?.Destroy();
        player.dragRaceCarController?.Destroy();
        player.Destroy();
    }

    /// <summary>Whoever was here before has left his marks.</summary>
    void PutUpWhatFell()
    {
        List<IPutUpAgain> things = [];
        stage.Scenes.FindAll(things, includeInactive: true);
        foreach (IPutUpAgain thing in things) thing.PutUpAgain();
    }

    /// <summary>Whoever learns to drive runs wide, and a row of parked cars would end his race. Behind the grid their roofs would fill the picture.</summary>
    void AskOwnersToPark()
    {
        Vector3 grid = race.raceView!.playerSpawnPoint.Position;
        stage.Scenes.FindAll(elsewhere);
        elsewhere.RemoveAll(parked => (grid - parked.Transform.Position).XZDistance() > FreeRoad && (Line.Place(Line.Find(parked.Transform.Position), 0) - parked.Transform.Position).XZDistance() > FreeRoad);
        foreach (ParkedCar parked in elsewhere) parked.Object.Active = false;
    }

    void TakePlayer(CarView car)
    {
        race.carView = car;
        race.missingParts = car.Assembler is { } parts ? MissingParts.Of(parts.Container.PartsDataMap) : [];
        car.EnterState(ECarViewState.Racing);
        Quorv_CarController quorv = car.Quorv;
        PlayersCar.Tune(world, car, race.luck);
        car.FillBottles(forRace: true);
        quorv.SetCanControl(false);
        quorv.SetEngine(false);

        player = car.Object.Get<PlayerRaceCar>() ?? car.Object.Add<PlayerRaceCar>();
        player.racerName = world.Data.gpd.playerName is { Length: > 0 } name ? name : RLM.Translate("race_you");
        player.avatar = world.avatarsDb.LoadSprite(world.Data.gpd.avatarIndex);
        player.RaceData.Refresh();
        race.playerRaceCar = player;
        race.participants.Add(player);
        if (car.Seats.seats is [var first, ..])
        {
            PlayerSeated = world.seatedPlayer.Spawn(car.visibleRoot);
            PlayerSeated.Transform.LocalPosition += car.visibleRoot.Transform.PointToLocal(first.seat.Position) - Vector3.UnitY * SeenDriver.SlidesDown(car.visibleRoot, first.seat, car.roof != null); // what one sees of a moving car is a frame behind it
            made.Add(PlayerSeated);
        }
        Transform place = race.raceView!.playerSpawnPoint;
        player.WarpTo(place.Position + Vector3.UnitY * Drop, place.Rotation);
        // He may come straight from another race.
        quorv.Engine?.Init(quorv, active: true);
        quorv.Gearbox?.ShiftToGear(0);
        Quorv_SceneManager.Instance.RegisterPlayer(quorv);
    }

    async Task AddRival(RivalData rival, int place)
    {
        SceneObject thing = (await stage.Scenes.TemplateAsync(rival.car.Path)).Spawn();
        made.Add(thing);
        Transform start = race.raceView!.rivalPlaces[place];
        thing.Transform.SetPose(start.Position + Vector3.UnitY * Drop, start.Rotation);
        RaceCarAiView car = thing.Get<RaceCarAiView>()!;
        car.Take(rival);
        ECarID model = race.carView!.carId;
        float individual = race.raceView.stats[place].individualModifier, global = race.Pace?.globalModifier ?? 1;
        CarStats own = new CarStatsAsset { globalModifier = global, individualModifier = individual }.BasedOn(world.carStatsService.GetCarStats(model), race.tuning);
        world.carStatsService.SetupCarControllerWithStats(car.quorv, own, model, 1);
        if (race.careerData?.GetCurrentRaceData() is { } record) car.Due = RivalsForm.TimeOf(record, race.raceMeta, place, model);
        car.AIOff();
        car.EngineOff();
        race.raceView.aiCars.Add(car);
        race.participants.Add(car);
    }

    /// <summary>In a drag race the cars keep their lanes by themselves; what is left to do is shifting.</summary>
    void TakeLanes()
    {
        foreach ((int place, IRaceCar racer) in race.participants.Index())
        {
            var driver = racer.quorv.Object.Add<DragRaceCarController>();
            driver.Init(racer, Line);
            if (racer is RaceCarAiView { Rival: { } rival, Due: var due })
            {
                driver.ShiftAs(rival.habits, RivalsForm.SkillOf(race.Pace, race.raceMeta, place - 1, race.calm), rival.Luck + race.day);
                driver.Due = due;
            }
            racer.dragRaceCarController = driver;
        }
    }
}
