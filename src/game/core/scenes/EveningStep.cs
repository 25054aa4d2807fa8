namespace Kestrum;

/// <summary>After a finished order or errand it has become late: the next time the player comes, the town lies in the evening. It stays so until he has done something else, however often he leaves.</summary>
public sealed class EveningStep : SceneStep
{
    const int EveningsUntilNight = 3;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        Stage.Scenes.FindFirst<DayTimes>()?.Become(LightAfterWork(world.Data.statsData));
        return Task.CompletedTask;
    }

    /// <summary>Each evening is followed by a day, and every third of them is a night.</summary>
    public static string LightAfterWork(GlobalStats stats)
    {
        int deeds = stats.jobsDone + stats.racesWon + stats.racesLost + stats.carsAssembled;
        if (deeds == stats.deedsBeforeLight) return stats.light;
        bool hasWorked = stats.jobsDone > stats.jobsBeforeEvening;
        (stats.deedsBeforeLight, stats.jobsBeforeEvening) = (deeds, stats.jobsDone);
        return stats.light = stats.light != "day" || !hasWorked ? "day" : ++stats.evenings % EveningsUntilNight == 0 ? "night" : "dusk";
    }
}
