namespace Kestrum;

/// <summary>Here it is as late as it has become in town, and stays so: what he does here takes no time.</summary>
public sealed class EveningStep : SceneStep
{
    GameWorld? here;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        GlobalStats stats = world.Data.statsData;
        Stage.Scenes.FindFirst<DayTimes>()?.Become(stats.light, TownClock.HoursGone(stats, stats.light));
        here = world;
        world.ds.Saving += KeepLight;
        return Task.CompletedTask;
    }

    protected override void OnDestroyed() => here?.ds.Saving -= KeepLight;

    void KeepLight() => TownClock.TakeDone(here!.Data.statsData);
}
