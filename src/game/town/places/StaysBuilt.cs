namespace Kestrum;

/// <summary>What somebody has put together for a job is still whole the next day, until the job comes round.</summary>
public sealed class StaysBuilt : Component
{
    /// <summary>The job.</summary>
    public string questId = "";

    [Handed] readonly IWithQuests quests = null!;

    protected override void OnStarted()
    {
        if (quests.questSystem?.GetQuestSave(questId) is { status: EQuestStatus.ReadyToSubmit or EQuestStatus.Completed }) Object.Get<AssembledProp>()!.StandWhole();
    }
}
