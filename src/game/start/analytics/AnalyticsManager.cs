/*
 * Turns happenings, the time spent in each kind of play and the course of races into named events
 * for an IEventLog. Until Init sets Events, nothing is sent and the frame's work is skipped. After
 * that the happenings come by way of Told, while each frame compares the game mode and the world's
 * race with those last seen. Pausing sends the totals; quitting also closes the log.
 */
namespace Kestrum;

/// <summary>
/// Writes down what happened and how long each kind of play took, once the player has accepted the terms. As these say: it
/// stays on this computer.
/// </summary>
public sealed class AnalyticsManager : Component, IEveryFrame, IApplicationPause, IApplicationQuit
{
    /// <summary>
    /// The first holds the entry time of states still open, the second the sum of ended stays since
    /// the totals were last sent. Stays of 60 and 30 seconds give an event each, then one total of
    /// 90.
    /// </summary>
    readonly Dictionary<string, double> stateEnterTimes = [], stateTotalTimes = [];

    RaceDataContainer? race;
    bool hasFinished;
    string? state;

    public static AnalyticsManager? Instance { get; private set; }

    /// <summary>Null until everything is there to listen to.</summary>
    [NotAuthored] public IEventLog? Events { get; set; }

    [Handed] readonly GameWorld world = null!;

    public void Init(IEventLog events)
    {
        Events = events;
        world.happenings.Heard += OnHappening;
        world.happenings.Noted += SendEvent;
    }

    public void SendEvent(string id, Dictionary<string, object>? arguments = null)
    {
        // Consent is looked up anew at each event, and what comes without it is dropped, not kept
        // for later.
        if (Events == null || world.Data.gpd is not { formConsent2: true }) return;
        Stage.Tasks.Forget(Events.Report(id, arguments ?? []));
    }

    public void OnStateEntered(string stateName) => stateEnterTimes[stateName] = Stage.Clock.RealSeconds;

    public void OnStateExited(string stateName)
    {
        // An exit without an entry sends nothing, and taking the entry out keeps a second exit
        // from counting the same stay twice.
        if (!stateEnterTimes.Remove(stateName, out double entered)) return;
        double stayed = Stage.Clock.RealSeconds - entered;
        stateTotalTimes.TryGetValue(stateName, out double before);
        stateTotalTimes[stateName] = before + stayed;
        SendEvent(stateName, new() { ["duration_seconds"] = (float)stayed });
    }

    public void SendAndResetTotals()
    {
        // A stay still open is not in these sums; it goes whole into the next totals once it has
        // ended.
        foreach ((string name, double seconds) in stateTotalTimes) SendEvent($"total_{name}", new() { ["total_duration_seconds"] = (float)seconds });
        stateTotalTimes.Clear();
    }

    public void ApplicationPaused(bool paused)
    {
        if (paused) SendAndResetTotals();
    }

    public void ApplicationQuits()
    {
        // The open stay must end before the totals are sent, and both must come before Events is
        // null, or SendEvent would drop them.
        Follow(null);
        SendAndResetTotals();
        Events?.Dispose();
        Events = null;
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (Events == null) return;
        string? now = WorldState.GameMode switch
        {
            EGameMode.Assembling or EGameMode.AssemblingSubMode or EGameMode.Pouring => "assembling_play_time",
            EGameMode.Racing => "racing_play_time",
            EGameMode.FreeDrive => "desert_play_time",
            EGameMode.Settings => state, // he looks something up, and goes on
            EGameMode.Menu when world.sm?.GetCurrentState is StateBodyKitsShop => "bodykits_play_time",
            _ => null,
        };
        if (now != state) Follow(now);
        WatchRace();
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        world.happenings.Heard -= OnHappening;
        world.happenings.Noted -= SendEvent;
    }

    void OnHappening(Happening happening) => Told.Tell(happening, world, SendEvent);

    void Follow(string? now)
    {
        if (state != null) OnStateExited(state);
        if ((state = now) != null) OnStateEntered(now!);
    }

    void WatchRace()
    {
        if (world.race is { levelMeta: not null, careerData: not null } begun && begun != race)
        {
            (race, hasFinished) = (begun, false);
            SendEvent("race_started", Numbers(begun.careerData));
        }
        // Asks the kept race, not the world's, so a result is still seen in the frame in which the
        // world has let go of it. The flag holds it to one event for each race.
        if (!hasFinished && race is { careerData: { } career, result: { } result })
        {
            hasFinished = true;
            Dictionary<string, object> details = Numbers(career);
            (details["time"], details["place"], details["attempts"]) = (result.Time, result.Place, career.GetCurrentRaceData().attemptedCount);
            foreach (IRaceChallenge challenge in race.challenges?.ChallengeList ?? []) details[challenge.GetId()] = challenge.IsCompleted();
            SendEvent("race_finished", details);
        }
        if (world.race == null) race = null; // or all its cars would stay in memory
    }

    /// <summary>
    /// Indexes 0, 2 and 1 are told as chapter 1, level 3 and race 2.
    /// </summary>
    static Dictionary<string, object> Numbers(CareerData career) => new() { ["chapter"] = career.chapterIndex + 1, ["level"] = career.levelIndex + 1, ["race"] = career.raceIndex + 1 };
}
