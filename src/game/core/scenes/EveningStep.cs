namespace Kestrum;

/// <summary>Each order or race that was finished elsewhere takes some hours of the day, and after a few of them the player comes home in the evening. It stays so until he has done something else away from home; what he does here he sees the same light after, however often he leaves.</summary>
public sealed class EveningStep : SceneStep
{
    const int EveningsUntilNight = 3, JobsInADay = 3;
    const float HoursOfAJob = 3.1f;

    GameWorld? here;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        GlobalStats stats = world.Data.statsData;
        Stage.Scenes.FindFirst<DayTimes>()?.Become(LightAfterWork(stats), stats.jobsToday * HoursOfAJob);
        here = world;
        world.ds.Saving += KeepLight;
        return Task.CompletedTask;
    }

    protected override void OnDestroyed() => here?.ds.Saving -= KeepLight;

    void KeepLight() => Note(here!.Data.statsData);

    /// <summary>Each evening is followed by a day, and every third of them is a night.</summary>
    public static string LightAfterWork(GlobalStats stats)
    {
        if (DeedsOf(stats) == stats.deedsBeforeLight) return stats.light;
        int away = DoneAway(stats) - stats.jobsBeforeEvening;
        Note(stats);
        if (stats.light == "day" && (stats.jobsToday += away) < JobsInADay) return stats.light;
        stats.jobsToday = 0;
        return stats.light = stats.light != "day" ? "day" : ++stats.evenings % EveningsUntilNight == 0 ? "night" : "dusk";
    }

    static int DoneAway(GlobalStats stats) => stats.jobsDone + stats.racesWon + stats.racesLost;
    static int DeedsOf(GlobalStats stats) => DoneAway(stats) + stats.carsAssembled;
    static void Note(GlobalStats stats) => (stats.deedsBeforeLight, stats.jobsBeforeEvening) = (DeedsOf(stats), DoneAway(stats));
}
