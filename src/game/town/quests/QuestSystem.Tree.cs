namespace Kestrum;

public sealed partial class QuestSystem
{
    readonly List<QuestTreeNode> frontier = new(16);

    void PrepareSave(QuestNode quest)
    {
        if (!saves.questSaveMap.TryGetValue(quest.questId, out QuestSave? save)) saves.questSaveMap[quest.questId] = save = new QuestSave { id = quest.questId };
        while (save.clusters.Count > quest.clusters.Count) save.clusters.RemoveAt(save.clusters.Count - 1);
        while (save.clusters.Count < quest.clusters.Count) save.clusters.Add(new ClusterSave());
        foreach (ObjectivesCluster cluster in quest.clusters)
            foreach (QuestObjective objective in cluster.objectives)
                save.GetObjectiveSave(objective.id);
        if (save.status is EQuestStatus.Blocked or EQuestStatus.Failed) save.Refresh(); // or nobody would ever ask for it again
    }

    /// <summary>Whatever stands behind a finished quest is next, as soon as its conditions hold. Some begin at once.</summary>
    void OpenQuests()
    {
        frontier.Clear();
        foreach (QuestTreeNode node in tree.nodes)
            if (node.isStartNode)
                frontier.Add(node);
        NextByLevel = null;
        for (int i = 0; i < frontier.Count; i++)
        {
            QuestNode quest = frontier[i].quest;
            QuestSave save = GetQuestSave(quest.questId)!;
            if (save.hasBeenEverCompleted) AddNodesBehind(frontier[i]);
            if (save.status != EQuestStatus.Unavailable) continue;
            if (quest.hasConditions && !quest.conditions.CheckAllConditionsDone(world))
            {
                NoteLevel(quest);
                continue;
            }
            save.status = EQuestStatus.PossibleToStart;
            // Only now: what he gave back waits until he asks for it.
            if (quest.activation == QActivationType.Global) TakeQuestWithLogic(quest);
        }
    }

    void NoteLevel(QuestNode quest)
    {
        int level = 0;
        foreach (PlayerCondition condition in quest.conditions)
            if (condition.type == EPlayerCondition.PlayerLevel) level = condition.targetNum;
            else if (!condition.CheckPlayerCondition(world)) return;
        if (NextByLevel == null || level < NextByLevel.Value.Level) NextByLevel = (quest, level);
    }

    void AddNodesBehind(QuestTreeNode node)
    {
        foreach (TConnection connection in node.connections)
            foreach (QuestTreeNode next in tree.nodes)
                if (next.id == connection.input.nodeId && !frontier.Contains(next))
                    frontier.Add(next);
    }

    /// <summary>Once everybody in town has been helped, finished quests come round again, one at a time; the one that was just done stays done for now.</summary>
    void ComeRound(QuestNode? justDone = null)
    {
        if (!saves.looping)
        {
            foreach (QuestNode quest in quests.Values)
                if (!GetQuestSave(quest.questId)!.hasBeenEverCompleted)
                    return;
            saves.looping = true;
            new Reward { money = world.economy.allquestsCompletedReward }.Give(world);
            showAllCompleted = true;
            world.happenings.Tell(What.AllQuestsDone);
        }
        QuestSave[] finished = [.. quests.Values.Where(quest => quest != justDone).Select(quest => GetQuestSave(quest.questId)!).Where(static save => save.status == EQuestStatus.Completed)];
        if (finished.Length == 0) return;
        // Those that have waited longest go first, so that everybody has his turn.
        int least = finished.Min(static save => save.timesCompleted);
        // Nobody asks for a third time while others wait for their second. Whoever likes none of those has one more to choose.
        if (least > quests.Keys.Min(id => GetQuestSave(id)!.timesCompleted) && quests.Keys.Count(IsQuestAvailable) > 1) return;
        finished = [.. finished.Where(save => save.timesCompleted == least)];
        finished[Random.Shared.Next(finished.Length)].Refresh();
    }
}
