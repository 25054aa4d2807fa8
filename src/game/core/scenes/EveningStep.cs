namespace Kestrum;

/// <summary>After a finished order or errand it has become late: the next time the player comes, the town lies in the evening.</summary>
public sealed class EveningStep : SceneStep
{
    const int EveningsUntilNight = 3;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        Stage.Scenes.FindFirst<DayTimes>()?.Become(LightAfterWork(world.Data.statsData));
        return Task.CompletedTask;
    }

    /// <summary>Each piece of work brings one evening, and every third of them is a night.</summary>
    public static string LightAfterWork(GlobalStats stats)
    {
        if (stats.jobsDone <= stats.jobsBeforeEvening) return "day";
        stats.jobsBeforeEvening = stats.jobsDone;
        return ++stats.evenings % EveningsUntilNight == 0 ? "night" : "dusk";
    }
}
