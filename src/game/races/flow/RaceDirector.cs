namespace Kestrum;

/// <summary>What a race needs besides its cars: the player's view, the lights of the start and the displays. It holds one race at a time.</summary>
public sealed class RaceDirector : Component, IPhysicsStep
{
    const float NearEnough = 15, FarAhead = 70, Behind = 6, FarBehind = 30, OutOfReach = 25, OutOfSight = 65; // metres
    const float Spurt = 0.3f, Push = 0.2f;
    const float LostFromSight = 3.5f, LostForGood = 11; // seconds
    const float Dawdles = 0.78f, Slowest = 12; // of the usual pace, and m/s
    const float GoesHome = 0.8f; // of the race; then nobody waits any more
    const float DisplaysCome = 0.25f, StandingStart = 6, InHand = 2; // seconds

    [Handed] readonly GameWorld world = null!;
    readonly HashSet<RivalData> met = [];
    bool isBroken;

    public Quorv_Camera view = null!;
    public DragRaceCamera dragView = null!;
    public SceneObject display = null!;
    public RaceCountdownUI countdown = null!;
    public CarControlsUI gears = null!;
    public RivalVoices voices = null!;
    public RaceCrowd crowd = null!;

    /// <summary>While one may skip the flight over the grid.</summary>
    public SceneObject skipHint = null!;

    [NotAuthored] public RaceDataContainer? Race { get; private set; }
    [NotAuthored] public RaceSetup? Setup { get; private set; }

    /// <summary>The player watches: his car drives itself.</summary>
    [NotAuthored] public bool DrivesForPlayer { get; set; }

    /// <summary>Told once the player has seen how it ended.</summary>
    [NotAuthored] public Action<RaceResult>? Ended { get; set; }

    /// <summary>Told instead when the race cannot go on.</summary>
    [NotAuthored] public Action<Exception>? Broken { get; set; }

    public async Task Prepare(GameWorld world, RaceDataContainer race, CarView car, CancellationToken token)
    {
        (Race, Setup, world.race, isBroken) = (race, new RaceSetup(world, race), race, false);
        met.UnionWith(race.raceMeta.rivals);
        ShowDrive(false);
        await Setup.Prepare(car, token);
        race.challenges = new RaceChallengesContainer(race.tracker, race);
        race.challenges.Init(race.raceMeta);
        voices.Listen(race);
        await crowd.Gather(race, token);
    }

    /// <summary>Displays, and the player's own view of the road.</summary>
    public void ShowDrive(bool on)
    {
        bool isDrag = Race?.raceMeta.raceType == ERaceType.DragRace;
        Show(display, on && !isDrag);
        Show(gears.Object, on && isDrag);
        view.Object.Active = on && !isDrag;
        dragView.Object.Active = on && isDrag;
        // The view from behind the car brings its own.
        if (Setup?.PlayerSeated is { } seated && seated.IsAlive()) seated.Active = !view.Object.Active;
        if (view.Object.Active) view.SetTarget(Race!.playerRaceCar.quorv);
    }

    /// <summary>Everything is as it was before the race.</summary>
    public void Clear()
    {
        ShowDrive(false);
        crowd.Leave();
        Setup?.Clear();
        (Race, Setup) = (null, null);
        world.race = null;
    }

    /// <summary>Does a part of the race. Whatever fails in it, nobody is left on a grid for ever, or pays for a race that was none.</summary>
    public void Try(Action part)
    {
        try
        {
            part();
        }
        catch (Exception exception)
        {
            GiveUp(exception);
        }
    }

    public void GiveUp(Exception exception)
    {
        Clog.LogException(exception);
        if (isBroken || Race is not { result: null } race) return;
        isBroken = true;
        race.tracker.StopTracking();
        RaceRewards.GiveBackFee(world, race);
        Broken?.Invoke(exception);
    }

    public void PhysicsStep(float seconds)
    {
        if (Race == null || isBroken) return;
        try
        {
            Step(seconds);
        }
        catch (Exception exception)
        {
            GiveUp(exception);
        }
    }

    protected override void OnDestroyed()
    {
        if (world.race == Race) world.race = null;
        // The career knows them for ever, but not all their cars at once.
        foreach (RivalData rival in met)
        {
            rival.car?.Forget();
            rival.driver?.Forget();
        }
    }

    /// <summary>What a display has to say comes with the next frame; until then it would be seen empty.</summary>
    static void Show(SceneObject display, bool on)
    {
        if (display.Active == on) return;
        display.Active = on;
        CanvasGroup group = display.Get<CanvasGroup>()!;
        group.Alpha = 0;
        if (on) group.FadeTo(1, DisplaysCome);
    }

    void Step(float seconds)
    {
        Race!.Step(seconds);
        if (Race.IsRunning) RaceUtils.SlowBesideRoad(Race);
        if (Race.raceView == null) return;
        foreach (RaceCarAiView rival in Race.raceView.aiCars)
        {
            Help(rival);
            if (Race is { IsRunning: true, Pace: { } level }) Pace(rival, Race.playerRaceCar, Race.tracker, Race.raceMeta, level.patience);
        }
    }

    /// <summary>Whoever is far ahead takes it easy until the player is back, and whoever lost him from sight tries harder.</summary>
    public static void Pace(RaceCarAiView rival, IRaceCar player, RaceCarsPlaceTracker tracker, RaceMeta race, float patience)
    {
        float way = rival.RaceData.Way;
        // Who waits for others does not beat the clock.
        if (race.raceType == ERaceType.TimeRace && way * (race.timedRaceDuration - StandingStart - InHand) < tracker.GetTimeElapsed() - StandingStart) patience = 0;
        float ahead = (way - player.RaceData.Way) * tracker.TrackLength, effort = EffortOf(patience, ahead);
        if (rival.dragRaceCarController is { } lane)
        {
            lane.Effort = effort;
            return;
        }
        rival.Driver.effort = effort;
        rival.Driver.pace = patience > 0 && way < GoesHome * tracker.TotalLapsCount ? PaceOfWhoWaits(ahead / SpeedSoFar(player, tracker)) : 1;
        // Courage alone brings nobody back on a straight.
        rival.quorv.Engine?.SetTorqueLimiter(1 + Push * Math.Clamp((-ahead - OutOfReach) / (OutOfSight - OutOfReach), 0, 1));
    }

    /// <param name="metresAhead">Of the player.</param>
    static float EffortOf(float patience, float metresAhead) => metresAhead > 0
        ? 1 - patience * Math.Clamp((metresAhead - NearEnough) / FarAhead, 0, 1)
        : 1 + Spurt * Math.Clamp((-metresAhead - Behind) / FarBehind, 0, 1);

    /// <summary>
    /// Out of sight the others take their time, so that a crash leaves nobody alone for the rest of the race. They never stand about:
    /// whoever reads the gaps sees that he comes back by driving.
    /// </summary>
    static float PaceOfWhoWaits(float secondsAhead) => float.Lerp(1, Dawdles, Math.Clamp((secondsAhead - LostFromSight) / (LostForGood - LostFromSight), 0, 1));

    /// <summary>With all that went wrong.</summary>
    static float SpeedSoFar(IRaceCar player, RaceCarsPlaceTracker tracker) =>
        MathF.Max(player.RaceData.Way * tracker.TrackLength / MathF.Max(tracker.GetTimeElapsed(), 1), Slowest);

    /// <summary>Whoever does not get back by himself is put where he left the road.</summary>
    void Help(RaceCarAiView rival)
    {
        if (rival.Driver is not { Enabled: true, IsLost: true } driver) return;
        RaceUtils.ReturnToTrack(Race!, rival, Setup!.Line);
        driver.IsFound();
    }
}
