/*
 * Builds the quest system from the saves and the quest tree when the step runs, then updates its
 * targets each frame until disabling disposes of it.
 */
namespace Kestrum;

/// <summary>From now on people have something to ask for.</summary>
public sealed class QuestsStep : SceneStep, IEveryFrame
{
    [Handed] readonly GameWorld world = null!;
    QuestSystem? quests;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.questSystem = quests = new QuestSystem(world, world.ds.GetOrLoad<QuestsSaves>(), QuestsTree.Read(Stage.Content));
        quests.Begin();
        return Task.CompletedTask;
    }

    public void EveryFrame(float seconds) => quests?.UpdateQuestTargets(seconds);

    protected override void OnDisabled()
    {
        quests?.Dispose();
        // A system that somebody else has put there since stays.
        if (world.questSystem == quests) world.questSystem = null;
        quests = null;
    }
}
