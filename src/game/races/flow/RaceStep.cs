namespace Kestrum;

/// <summary>The race that the player has chosen in the career: his car and everybody else on the grid, ready to go.</summary>
public sealed class RaceStep : RoadStep
{
    [Handed] readonly IWithScenes world = null!;
    public RaceDirector director = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        SceneObject shown = Begin(world, EGameMode.Racing, out GameStateMachine machine);
        if (world.music is { } music) (music.musicType, music.isFinale) = (EMusicType.Racing, false);

        CareerData career = world.ds.GetData<CareerData>()!;
        CareerDb races = world.careerDb;
        if (world.raceForNow is { } asked)
        {
            (career.chapterIndex, career.levelIndex, career.raceIndex) = (asked.Chapter, asked.Level, asked.Race);
            director.DrivesForPlayer = asked.DrivesItself;
            world.raceForNow = null;
        }
        List<LevelMeta> levels = races.chapters[career.chapterIndex].levels;
        career.CorrectLevelsAndRaces(levels.Count, levels[career.levelIndex].raceMetas.Count);
        var race = new RaceDataContainer { careerData = career, careerMeta = races, levelMeta = levels[career.levelIndex], raceMeta = races.GetCurrentRaceMeta(career) };
        RaceData record = career.GetCurrentRaceData();
        (race.calm, race.tuning) = (RivalsForm.Before(career, race.raceMeta), record.rivalsTuning);
        race.day = record.attemptedCount++;
        race.isKnown = race.day > 0;

        Task others = RaceSetup.ReadAhead(race.raceMeta);
        CarView car = await PlayersCar.Take(world, token);
        await others;
        if (token.IsCancellationRequested) return;
        await director.Prepare(world, race, car, token);
        WearDents(world, car);
        director.Ended = _ => GoOn(world, race);
        director.Broken = static trouble => TroublePanel.Show("trouble_race", trouble, "trouble_race_now");
        machine.RegisterState(new StateRaceInit(machine, () => director));
        machine.RegisterState(new StateRaceActive(world, machine, () => director));
        machine.RegisterState(new StateRaceFinish(world, machine, () => director));
        machine.RegisterState(new StateExtendedSettings(machine, shown.GetInTree<SettingsUI>(includeInactive: true)!, pauseGame: true), nameof(StateSettingsMenu));
        RacePause pause = shown.Get<RaceScreen>()!.pause;
        (pause.Leave, pause.BeginAnew) = (() => GiveUp(race, GoHome), () => GiveUp(race, () => Begin(world, race.raceMeta)));
        machine.EnterOnNewLayer<StateRaceInit>();
    }

    static void GiveUp(RaceDataContainer race, Action then)
    {
        if (race.IsRunning) RivalsForm.LearnFromGivingUp(race.careerData!, race.raceMeta, race.tracker.Gap(race.playerRaceCar, race.tracker.Participants[0]), race.tracker.GetTimeElapsed());
        then();
    }

    void GoHome()
    {
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }

    static void Begin(GameWorld world, RaceMeta race)
    {
        world.sceneService.SaveGame();
        world.sceneService.LoadRace(CareerRaces.SceneOf(race));
    }

    static void GoOn(GameWorld world, RaceDataContainer race)
    {
        if (race.then == EAfterRace.Next || race is { result.IsFirstWin: true, then: EAfterRace.Home }) race.careerData!.ChooseNext();
        if (race.then != EAfterRace.Home)
        {
            Begin(world, race.careerMeta!.GetCurrentRaceMeta(race.careerData!));
            return;
        }
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }
}
