/*
 * Sets a prepared race going and hands it on when it is over. Enter shows the drive each time, but
 * Start runs only once for a race: it takes the fee, closes the clutches, wakes the drivers or
 * drag controllers and begins the tracker. The tracker's OnRaceOver then leads through Finish to
 * StateRaceFinish.
 */
namespace Kestrum;

/// <summary>The race is on. The settings may cover it; it goes on where it was.</summary>
public sealed class StateRaceActive(GameWorld world, GameStateMachine sm, Func<RaceDirector> whoHolds) : StateBase(sm)
{
    RaceDirector director => whoHolds();

    /// <summary>
    /// Compared with the current race rather than kept as a flag, since this state outlives one
    /// race: a new race differs from it and is started.
    /// </summary>
    RaceDataContainer? started;

    RaceDataContainer Race => director.Race!;

    public override Task Enter(CancellationToken token)
    {
        director.Try(Show);
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token) => Task.CompletedTask;

    void Show()
    {
        director.ShowDrive(true);
        if (started != Race) Start();
    }

    /// <summary>
    /// The race is noted first, so if a later step throws, the next Enter does not take the fee
    /// again.
    /// </summary>
    void Start()
    {
        (started, Race.signal) = (Race, ERaceSignal.Go);
        RaceMeta meta = Race.raceMeta;
        RaceRewards.TakeFee(world, Race);
        Race.SetClutchAll(true);
        if (meta.raceType == ERaceType.DragRace) StartDrag();
        else StartDrivers();
        Race.tracker.OnRaceOver += Finish;
        // A drag race has no case of its own and is tracked as a sprint.
        switch (meta.raceType)
        {
            case ERaceType.LapRace: Race.tracker.BeginLapRace(Race.participants); break;
            // The last argument is what the career's limit adds to the duration: a limit of 70
            // over a duration of 60 passes 10, and without a career record it is 0.
            case ERaceType.TimeRace: Race.tracker.BeginTimedRace(meta.timedRaceDuration, Race.participants, Race.careerData?.GetCurrentRaceData() is { } record ? RivalsForm.LimitOf(record, meta) - meta.timedRaceDuration : 0); break;
            default: Race.tracker.BeginSprintRace(Race.participants); break;
        }
    }

    void StartDrag()
    {
        foreach (IRaceCar racer in Race.participants) racer.dragRaceCarController!.SetActive(true);
        var own = Race.playerRaceCar.dragRaceCarController!;
        own.AutoSwitchGears = director.DrivesForPlayer;
        director.gears.SetReceiver(own, director.dragView);
        director.gears.ActivateGearInput(true);
    }

    void StartDrivers()
    {
        var road = new CarsOnLine(director.Setup!.Line);
        var player = (PlayerRaceCar)Race.playerRaceCar;
        player.Road = road;
        road.Add(player.quorv);
        foreach ((int place, RaceCarAiView rival) in Race.raceView!.aiCars.Index())
        {
            rival.AIOn();
            // The day shifts the luck by one: Luck 3 on day 5 gives 8, on day 6 it gives 9.
            int luck = rival.Rival!.Luck + Race.day;
            rival.Driver.Begin(rival.quorv, road, rival.Rival.habits, luck, RivalsForm.SkillOf(Race.Pace, Race.raceMeta, place, Race.calm, luck));
        }
        if (director.DrivesForPlayer) player.DriveWell();
    }

    void Finish()
    {
        Race.tracker.OnRaceOver -= Finish;
        _sm.EnterOnNewLayer<StateRaceFinish>();
    }
}
