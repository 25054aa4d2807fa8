namespace Kestrum;

/// <summary>What a race needs besides its cars: the player's view, the lights of the start and the displays. It holds one race at a time.</summary>
public sealed class RaceDirector : Component, IPhysicsStep
{
    const float Fresh = 0.05f; // of their skill
    const float DisplaysCome = 0.25f, UntilLostUnseen = 3; // seconds
    const float Behind = 40; // metres: small in a mirror

    [Handed] readonly GameWorld world = null!;
    readonly HashSet<RivalData> met = [];
    bool isBroken;

    DrivingSaves Chosen => DrivingSaves.Of(world.ds);

    public Quorv_Camera view = null!;
    public DragRaceCamera dragView = null!;
    public SceneObject display = null!;
    public RaceCountdownUI countdown = null!;
    public CarControlsUI gears = null!;
    public RivalVoices voices = null!;
    public RaceCrowd crowd = null!;

    /// <summary>Comes to the line when the last race of all is won.</summary>
    public Template wholeTown = null!;

    /// <summary>How it ended, in the moment in which he arrives.</summary>
    public RaceMoment verdict = null!;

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
        // What one sees at the wheel is made here, and not while the lights change.
        ShowDrive(true);
        ShowDrive(false);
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
        if (!view.Object.Active) return;
        view.TakeUpZoom(Chosen.zoom);
        view.Begin(Race!.playerRaceCar.quorv, Chosen.viewInRaces);
    }

    /// <summary>Where one only shifts, the start is made with the revs: the dial is there as long as the lights are.</summary>
    public void ShowDial()
    {
        if (Race?.playerRaceCar.dragRaceCarController is not { } own || gears.Object.Active) return;
        Show(gears.Object, true);
        gears.Wait(own, dragView);
    }

    public void ShowVerdict(RaceResult result, float stays)
    {
        string time = result.HasArrived ? UIUtils.GetTimeAsStr(result.Time) : "";
        verdict.Show(RLM.Translate(result.Verdict), result.IsBestTime ? $"{time}   {RLM.Translate("race_new_best")}" : time, stays);
    }

    /// <summary>Everything is as it was before the race.</summary>
    public void Clear()
    {
        ShowDrive(false);
        verdict.Object.Active = false;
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

    protected override void OnEnabled()
    {
        view.OnCameraModeUpdated += KeepView;
        view.OnZoomed += KeepZoom;
    }

    protected override void OnDisabled()
    {
        view.OnCameraModeUpdated -= KeepView;
        view.OnZoomed -= KeepZoom;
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

    void KeepView(Quorv_Camera.CameraMode chosen) => Chosen.viewInRaces = chosen;
    void KeepZoom(float chosen) => Chosen.zoom = chosen;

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
        if (Race.IsRunning)
        {
            RaceUtils.SlowBesideRoad(Race, seconds);
            Race.playerRaceCar.quorv.wayOn = RaceUtils.WayOn(Race);
        }
        if (Race.raceView == null) return;
        foreach (RaceCarAiView rival in Race.raceView.aiCars)
        {
            Help(rival);
            if (Race.IsRunning) Settle(rival, Race.tracker);
        }
    }

    /// <summary>
    /// All set off keenly and tire on the way: who is quicker than they are still has to fight for it, and who is slower sees them again.
    /// Where the player is does not matter to them: what he does costs or wins him what it does.
    /// </summary>
    public static void Settle(RaceCarAiView rival, RaceCarsPlaceTracker tracker) =>
        rival.Driver.effort = 1 + Fresh * (1 - 2 * MathF.Max(rival.RaceData.Way, 0) / tracker.TotalLapsCount);

    /// <summary>Whoever does not get back by himself is put where he left the road, and sooner when nobody looks.</summary>
    void Help(RaceCarAiView rival)
    {
        if (rival.Driver is not { Enabled: true } driver || driver.LostFor < (IsSeen(rival) ? Quorv_AI.UntilLost : UntilLostUnseen)) return;
        RaceUtils.ReturnToTrack(Race!, rival, Setup!.Line);
        driver.IsFound();
    }

    bool IsSeen(RaceCarAiView rival)
    {
        Vector3 to = rival.position - Race!.playerRaceCar.position;
        return to.XZDistance2() < Behind * Behind || Stage.Drawing.Camera is { } camera && Vector3.Dot(to, camera.Transform.Forward) > 0;
    }
}
