namespace Kestrum;

/// <summary>Watches its quest, and arranges the world anew whenever that gets a step further.</summary>
public abstract class QuestLogic : Logic, IEveryFrame
{
    QuestSave? save;
    int clusterInd = -1;

    /// <summary>The step that the quest is at.</summary>
    protected int Cluster => save?.currentClusterId ?? 0;

    protected QuestSave? Save => save;

    public override void StartLogic()
    {
        base.StartLogic();
        save = world.questSystem?.GetQuestSave(questId);
        if (!IsOver) Begin();
        Look();
    }

    public void EveryFrame(float seconds)
    {
        if (!logicStarted || WorldState.IsDialogue) return; // nobody walks off in the middle of a sentence
        Look();
        if (!IsOver) Watch();
    }

    /// <summary>Once, while the quest still runs.</summary>
    protected virtual void Begin() { }

    /// <summary>At the start, and whenever a new step begins.</summary>
    protected virtual void OnStep() { }

    /// <summary>All the time, while it runs.</summary>
    protected virtual void Watch() { }

    /// <summary>The quest is done.</summary>
    protected virtual void Finish() => Object.Destroy();

    bool IsOver => save is { status: EQuestStatus.Completed };

    void Look()
    {
        if (IsOver)
        {
            Finish();
            return;
        }
        if (clusterInd == Cluster) return;
        clusterInd = Cluster;
        OnStep();
    }
}
