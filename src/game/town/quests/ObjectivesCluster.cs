/*
 * Decides from a QuestSave whether a quest step is done, and words it with its count. The cluster
 * holds only the definition; progress is looked up in the save by objective id.
 */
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
        // The first objective that settles it ends the loop: an open one under CompleteAll gives
        // false, a completed one otherwise gives true, so CompleteStrictlyOne counts like
        // CompleteAnyOne. Without objectives, only CompleteAll is done.
        foreach (QuestObjective objective in objectives)
            if (save.GetObjectiveSave(objective.id).completed != wantsAll)
                return !wantsAll;
        return wantsAll;
    }

    /// <summary>What is to be done, how much of it is, and how much of the rest is on its way.</summary>
    public string Describe(QuestSave save)
    {
        QuestObjective first = objectives[0];
        (int done, int wanted) = (save.GetObjectiveSave(first.id).objNumCurrent, first.targetNum);
        if (type == EQuestObjectiveClusterType.CompleteAll && objectives.Count > 1)
            (done, wanted) = (objectives.Count(objective => save.GetObjectiveSave(objective.id).completed), objectives.Count);
        string what = RLM.TranslateInsert(first.descriptionId, $"{Math.Min(done, wanted)}/{wanted}");
        // With 2 of 5 given and 3 in the trunk, the added line counts 3/3.
        return first.objective == EObjective.GiveItemToNpc && done < wanted && save.inTrunk > 0 ? $"{what}\n{RLM.TranslateInsert("quest_in_trunk", $"{save.inTrunk}/{wanted - done}")}" : what;
    }
}

public enum EQuestObjectiveClusterType { CompleteAnyOne, CompleteAll, CompleteStrictlyOne }
