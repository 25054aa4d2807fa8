namespace Kestrum;

/// <summary>After an order or a race that was finished elsewhere it has become late: the player comes home in the evening. It stays so until he has done something else away from home; what he does here he sees the same light after, however often he leaves.</summary>
public sealed class EveningStep : SceneStep
{
    const int EveningsUntilNight = 3;

    GameWorld? here;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        Stage.Scenes.FindFirst<DayTimes>()?.Become(LightAfterWork(world.Data.statsData));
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
        bool wasAway = DoneAway(stats) > stats.jobsBeforeEvening;
        Note(stats);
        return stats.light = stats.light != "day" || !wasAway ? "day" : ++stats.evenings % EveningsUntilNight == 0 ? "night" : "dusk";
    }

    static int DoneAway(GlobalStats stats) => stats.jobsDone + stats.racesWon + stats.racesLost;
    static int DeedsOf(GlobalStats stats) => DoneAway(stats) + stats.carsAssembled;
    static void Note(GlobalStats stats) => (stats.deedsBeforeLight, stats.jobsBeforeEvening) = (DeedsOf(stats), DoneAway(stats));
}
