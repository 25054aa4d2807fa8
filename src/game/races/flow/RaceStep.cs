/*
 * Brings the player from the race chosen in the career to its start, and decides where he goes
 * afterwards. Run settles which race is meant, loads place, car and rivals, lets LineUp hand a new
 * RaceDataContainer to the director, registers the states and enters StateRaceInit. Control then
 * comes back through callbacks: director.Ended leads to GoOn, the pause to GiveUp. Both go on to
 * GoHome or BeginChosen, which builds a new grid in the same scene or loads another. These steps
 * share the director and the indices in the career, so the indices must point at the wanted race
 * before BeginChosen is called.
 */
namespace Kestrum;

/// <summary>The race that the player has chosen in the career: his car and everybody else on the grid, ready to go.</summary>
public sealed class RaceStep : RoadStep
{
    /// <summary>
    /// Run has a parameter of the same name that hides this one; the other methods use the field.
    /// </summary>
    [Handed] readonly GameWorld world = null!;
    public RaceDirector director = null!;

    /// <summary>
    /// Kept from Run, because BeginHere and LineUp still need it long after Run has returned.
    /// </summary>
    CancellationToken closed;

    /// <summary>Also when he drives the same one again after it, or gives up then.</summary>
    bool hasWonNew;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        closed = token;
        CareerData career = world.ds.GetData<CareerData>()!;
        if (world.raceForNow is { } asked)
        {
            (career.chapterIndex, career.levelIndex, career.raceIndex) = (asked.Chapter, asked.Level, asked.Race);
            director.DrivesForPlayer = asked.DrivesItself;
            world.raceForNow = null;
        }

        // Reads the indices in the career, so a race asked for from elsewhere must have been
        // written there first.
        RaceMeta chosen = world.careerDb.GetCurrentRaceMeta(career);
        RaceSetup.SetLight(world, chosen); // or what is made ready meanwhile is for another weather, and stays in memory
        SceneObject shown = await Begin(world, EGameMode.Racing);
        GameStateMachine machine = world.sm!;
        Task collected = SpareMemory.CollectGarbageBeside(); // or what reading the place has left would still be there when the rivals come
        // Runs while the car is being fetched, and is awaited before LineUp, which spawns the
        // rivals from these templates.
        Task others = RaceSetup.ReadAhead(chosen);
        CarView car = await PlayersCar.Take(world, token);
        await others;
        await collected;
        if (token.IsCancellationRequested) return;
        await LineUp(car);
        WearDents(world, car);
        director.Broken = static trouble => TroublePanel.Show("trouble_race", trouble, "trouble_race_now");
        machine.RegisterState(new StateRaceInit(machine, () => director));
        machine.RegisterState(new StateRaceActive(world, machine, () => director));
        machine.RegisterState(new StateRaceFinish(world, machine, () => director));
        // Registered under the name of StateSettingsMenu, so that whoever asks for that state gets
        // this one.
        machine.RegisterState(new StateExtendedSettings(machine, shown.GetInTree<SettingsUI>(includeInactive: true)!, pauseGame: true), nameof(StateSettingsMenu));
        RacePause pause = shown.Get<RaceScreen>()!.pause;
        (pause.Leave, pause.BeginAnew) = (() => GiveUp(GoHome), () => GiveUp(BeginChosen));
        machine.EnterOnNewLayer<StateRaceInit>();
    }

    /// <summary>For the race that is chosen now.</summary>
    async Task LineUp(CarView car)
    {
        if (world.music is { } music) (music.musicType, music.isFinale) = (EMusicType.Racing, false);
        CareerData career = world.ds.GetData<CareerData>()!;
        CareerDb races = world.careerDb;
        List<LevelMeta> levels = races.chapters[career.chapterIndex].levels;
        career.CorrectLevelsAndRaces(levels.Count, levels[career.levelIndex].raceMetas.Count);
        // Made anew for each start, also for a repetition, so nothing of the last race's result or
        // standing is carried over. The indices were corrected just before, as the meta is looked
        // up by them.
        var race = new RaceDataContainer { careerData = career, careerMeta = races, levelMeta = levels[career.levelIndex], raceMeta = races.GetCurrentRaceMeta(career) };
        RaceData record = career.GetCurrentRaceData();
        (race.calm, race.luck, race.tuning) = (RivalsForm.Before(career, race.raceMeta), RivalsForm.LuckAfter(record, race.raceMeta), record.rivalsTuning);
        // The attempt counts from the grid on, whether he finishes or not. The old value is taken:
        // the first time day is 0 and isKnown false, the second time 1 and true.
        race.day = record.attemptedCount++;
        race.isKnown = race.day > 0;
        // Replaces the callback of the race before, so GoOn gets the race that belongs to this
        // grid.
        director.Ended = _ => GoOn(race);
        await director.Prepare(world, race, car, closed);
    }

    void GiveUp(Action then)
    {
        // Before the start there is nothing to learn from. Way counts in laps, so dividing gives
        // the share he has driven: 1.5 of 3 laps is 0.5.
        if (director.Race is { IsRunning: true } race) RivalsForm.LearnFromGivingUp(race.careerData!, race.raceMeta, race.tracker.Gap(race.playerRaceCar, race.tracker.Participants[0]), race.tracker.GetTimeElapsed(), race.playerRaceCar.RaceData.Way / race.tracker.TotalLapsCount, race.carView?.carId ?? ECarID.None);
        director.Race?.IsCalledOff = true;
        director.countdown.Hide();
        // Comes last, since BeginChosen may clear the director, and its Race is null from then on.
        then();
    }

    void GoHome()
    {
        // Before the save below, so that the save already points at the next race.
        if (hasWonNew) world.ds.GetData<CareerData>()!.ChooseNext();
        if (world.metByTheRoad is { } met)
        {
            if (world.mainCarView is { } car) PlayersCar.ComesHome(world, car);
            world.comesByCar = (met.Place, met.Heading);
            world.sceneService.LoadYard("road");
            return;
        }
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }

    void GoOn(RaceDataContainer race)
    {
        hasWonNew |= race.result is { IsFirstWin: true };
        // Unlike hasWonNew this tells of the last race alone: a win followed by a lost repetition
        // leaves it false.
        world.metByTheRoad?.HasWon = race.result is { IsWon: true };
        if (race.then == EAfterRace.Next) race.careerData!.ChooseNext();
        // Without metByTheRoad, GoHome takes the way to the main menu and not to the yard.
        if (race.then == EAfterRace.Garage) (world.Data.gpd.lastMenuScreen, world.metByTheRoad) = (LastMenuScreen.Menu, null);
        if (race.then is EAfterRace.Home or EAfterRace.Garage) GoHome();
        else BeginChosen();
    }

    /// <summary>Whoever is there already needs nothing but a new grid. Only the loading screen says that a night lies between.</summary>
    void BeginChosen()
    {
        RaceMeta next = world.careerDb.GetCurrentRaceMeta(world.ds.GetData<CareerData>()!);
        // Needs the director's last race for comparison, so it must not have been cleared yet.
        // BeginHere is not awaited; it handles its own failure by loading the scene.
        if (next.scene == director.Race!.raceMeta.scene && !TownClock.IsNextDay(world.Data.statsData, next.light)) Stage.Tasks.Forget(BeginHere(next));
        else Load(next);
    }

    void Load(RaceMeta race)
    {
        world.sceneService.SaveGame();
        world.sceneService.LoadRace(CareerRaces.SceneOf(race), race.light);
    }

    async Task BeginHere(RaceMeta race)
    {
        LoadingPanel.Instance?.ShowLoadingPanel();
        WorldState.Block(this, EBlocked.Buttons);
        (Stage.Drawing.IsHidden, Stage.Scenes.MillisecondsAFrame) = (true, ScenesService.MillisecondsWhenCovered);
        world.sceneService.SaveGame();
        // Before LineUp, because the light set there depends on the hours gone by.
        TownClock.GoOn(world.Data.statsData, race.light);
        try
        {
            // Taken out first: Clear sets the director's Race to null, but leaves the car itself
            // in the scene.
            CarView car = director.Race!.carView!;
            director.Clear();
            car.Assembler?.Breakage.HangOnWhatFell(isShown: true);
            car.Assembler?.Looks.HideAllDetached();
            car.Lights.SwitchLights(false); // it may be day now
            await Stage.Tasks.NextFrame(closed); // until then the car still has what the last race gave it
            await LineUp(car);
        }
        catch (Exception exception) when (!closed.IsCancellationRequested)
        {
            // A grid that cannot be built here gets a second try with a freshly loaded scene. Once
            // closed is cancelled, the exception passes on and nothing is loaded.
            Clog.LogException(exception);
            Load(race);
            return;
        }
        if (closed.IsCancellationRequested) return;
        WorldState.LetGo(this);
        (Stage.Drawing.IsHidden, Stage.Scenes.MillisecondsAFrame) = (false, ScenesService.MillisecondsInPlay);
        LoadingPanel.Instance?.FadeOut(null);
        // The states registered in Run are still there and ask for the same director, which now
        // holds the new race.
        world.sm!.EnterOnNewLayer<StateRaceInit>();
    }
}
