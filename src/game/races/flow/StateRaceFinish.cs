namespace Kestrum;

/// <summary>Somebody has arrived: what he gets is his at once, then a camera flies round his car, then he reads how it went.</summary>
public sealed class StateRaceFinish(GameWorld world, GameStateMachine sm, Func<RaceDirector> whoHolds) : StateBase(sm)
{
    RaceDirector director => whoHolds();

    // With the flight's first seconds three in all: whoever lost wants to try again, and whoever won to read it.
    const float Arrives = 1.6f; // seconds
    const string Page = "ui_race_finish", Told = "Event_Finish_2";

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
        try
        {
            director.voices.SayGoodbye();
            if (race.result.HasArrived) SoundManager.Inst?.Play(clips?.applause, loop: false);
            director.ShowDrive(false);
            bool isHurried = false;
            if (race.result.HasArrived)
            {
                director.crowd.Film(withConfetti: race.result.IsWon);
                for (float watched = 0; watched < Arrives && !isHurried && !director.crowd.HasPassed; watched += stage.Clock.FrameSeconds)
                {
                    await stage.Tasks.NextFrame(token);
                    isHurried = WantsOn(stage.Input);
                }
            }
            if (stage.Content.Has(UIService.GetPath(Page))) page = await world.uis.Spawn<RaceFinishPage>(Page);
            director.crowd.view.Object.Active = false;
            flight = race.raceView!.cameraAnimationFinish.Spawn<RaceCameraAnimation>()!;
            flight.SyncPoint(race.carView!.Transform);
            flight.Around = race.carView.Object;
            bool isSeen = false;
            flight.PlayFinish(what => isSeen |= what == (page == null ? "Event_Finish_End" : Told));
            while (!isSeen)
            {
                if (page != null && (isHurried || WantsOn(stage.Input)))
                {
                    flight.SkipsTo = Told;
                    flight.Skip();
                }
                await Follow();
            }
            Task read = page?.Show(race, token) ?? Task.CompletedTask;
            while (!read.IsCompleted) await Follow();
            await read;

            async Task Follow()
            {
                flight.SyncPoint(race.carView.Transform); // it may still roll
                await stage.Tasks.NextFrame(token);
            }
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Clog.LogException(exception); // without a page he still gets home
        }
        if (token.IsCancellationRequested) return;
        if (flight.IsAlive()) flight.Object.Destroy();
        if (page.IsAlive()) page.Object.Destroy();
        director.Ended?.Invoke(race.result);
    }

    /// <summary>Whoever still steers does not mean it.</summary>
    static bool WantsOn(Input input)
    {
        foreach (Key key in (ReadOnlySpan<Key>)[Key.Enter, Key.Escape, Key.LeftButton, Key.South])
            if (input.WasPressed(key))
                return true;
        return false;
    }

    public override Task Exit(CancellationToken token) => Task.CompletedTask;
}
