namespace Kestrum;

/// <summary>A race for a quest. Whoever left in the middle of it finds himself before the start again.</summary>
public sealed class Quest5Logic : QuestLogic
{
    const int Starts = 1, Races = 2;

    public QuestRaceLauncher raceLauncher = null!;

    protected override void Begin()
    {
        if (Cluster == Races && Save is { } save)
        {
            save.currentClusterId = Starts;
            foreach (int id in (ReadOnlySpan<int>)[1, 2])
                if (save.objectives.TryGetValue(id, out ObjectiveSave? objective))
                    objective.completed = false;
        }
        MiscUtils.SafeAdd(world.raceLaunchers, raceLauncher);
    }

    protected override void OnStep() => raceLauncher.Show(Cluster == Starts);
}
