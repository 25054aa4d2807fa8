namespace Kestrum;

/// <summary>One step of a quest.</summary>
[Authored]
public sealed class ObjectivesCluster
{
    public List<QuestObjective> objectives = new(2);
    public EQuestObjectiveClusterType type;

    public bool IsCompleted(QuestSave save)
    {
        bool wantsAll = type == EQuestObjectiveClusterType.CompleteAll;
        foreach (QuestObjective objective in objectives)
            if (save.GetObjectiveSave(objective.id).completed != wantsAll)
                return !wantsAll;
        return wantsAll;
    }
}

public enum EQuestObjectiveClusterType { CompleteAnyOne, CompleteAll, CompleteStrictlyOne }
