namespace Kestrum;

/// <summary>Somebody has arrived: what he gets is his at once. He reads his place in large words while the town claps, and right after that how it went.</summary>
public sealed class StateRaceFinish(GameWorld world, GameStateMachine sm, Func<RaceDirector> whoHolds) : StateBase(sm)
{
    RaceDirector director => whoHolds();

    // Long enough to feel it: whoever lost wants to try again, and whoever won to enjoy it.
    const float Arrives = 1.8f, Wins = 2.8f; // seconds
    const string Page = "ui_race_finish";

    public override async Task Enter(CancellationToken token)
    {
        RaceDataContainer race = director.Race!;
        director.Try(() => race.result ??= RaceRewards.Settle(world, race));
        if (race.result == null) return;
        AudioClipsDB? clips = SoundManager.Inst?.Clips;
        SoundManager.Inst?.Play(race.result.IsWon ? clips?.raceWon : clips?.raceLost, loop: false);
        Stage stage = Stage.Current;
        RaceCameraAnimation? flight = null;
        RaceFinishPage? page = null;
        bool isSeen = false;
        try
        {
            director.voices.SayGoodbye();
            if (race.result.HasArrived) SoundManager.Inst?.Play(clips?.applause, loop: false);
            director.ShowDrive(false);
            float stays = race.result.IsWon ? Wins : Arrives;
            director.ShowVerdict(race.result, stays);
            Task<Template>? town = race.result.HasWonCareer ? stage.Scenes.TemplateAsync(director.wholeTown.Path) : null;
            Task<RaceFinishPage?> coming = stage.Content.Has(UIService.GetPath(Page)) ? world.uis.Spawn<RaceFinishPage>(Page) : Task.FromResult<RaceFinishPage?>(null);
            stage.Drawing.IsFilm = true;
            flight = race.raceView!.cameraAnimationFinish.Spawn<RaceCameraAnimation>()!;
            (flight.Around, flight.Road, flight.Others) = (race.carView!.Object, race.line, race.raceView.aiCars);
            flight.PlayFinish(what => isSeen |= what == "Event_Finish_End");
            if (race.result.IsWon) director.crowd.confetti.Play();
            for (float watched = 0; watched < stays && !RaceMoment.IsSkipped; watched += stage.Clock.FrameSeconds) await stage.Tasks.NextFrame(token);
            page = await coming;
            director.verdict.Object.Active = false;
            director.voices.BeQuiet();
            if (town != null) await Celebrate(race, (await town).Spawn<WholeTown>(race.raceView!.Object)!, token);
            while (page == null && !isSeen) await stage.Tasks.NextFrame(token);
            if (page != null) await page.Show(race, token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Clog.LogException(exception); // without a page he still gets home
        }
        stage.Drawing.IsFilm = false;
        if (token.IsCancellationRequested) return;
        if (flight.IsAlive()) flight.Object.Destroy();
        if (page.IsAlive()) page.Object.Destroy();
        director.Ended?.Invoke(race.result);
    }

    /// <summary>Nothing else of it is left to win, so what it paid can wait.</summary>
    async Task Celebrate(RaceDataContainer race, WholeTown town, CancellationToken token)
    {
        await town.Celebrate(race, director.crowd.confetti, HostTalks.TakeLast(race.levelMeta!, race.careerData!.GetCurrentLevelData()), token);
        town.camera.Object.Active = false;
    }

    public override Task Exit(CancellationToken token) => Task.CompletedTask;
}
