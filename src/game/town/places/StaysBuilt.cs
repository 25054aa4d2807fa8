namespace Kestrum;

/// <summary>What somebody has put together for a job is still whole the next day, until the job comes round.</summary>
public sealed class StaysBuilt : Component, IEveryFrame
{
    /// <summary>The job.</summary>
    public string questId = "";

    [Handed] readonly IWithQuests quests = null!;

    /// <summary>Jobs are known a moment later than places.</summary>
    public void EveryFrame(float seconds)
    {
        if (quests.questSystem?.GetQuestSave(questId) is not { } job) return;
        if (job.status is EQuestStatus.ReadyToSubmit or EQuestStatus.Completed) Object.Get<AssembledProp>()!.StandWhole();
        Enabled = false;
    }
}
