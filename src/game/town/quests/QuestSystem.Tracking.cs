namespace Kestrum;

public sealed partial class QuestSystem
{
    /// <summary>Things are carried about all the time.</summary>
    const float SecondsBetweenLooks = 0.25f;

    float untilLook;

    /// <summary>The one that the screen and the map lead through.</summary>
    public QuestNode? trackedQuest { get; private set; }

    public QuestSave? trackedQuestSave => GetQuestSave(trackedQuest?.questId);

    /// <summary>Only what he is at can be followed.</summary>
    public void TrackQuest(QuestNode quest)
    {
        if (!IsQuestStarted(quest.questId)) return;
        trackedQuest = quest;
        saves.trackedQuestId = quest.questId;
    }

    /// <summary>Where the current step leads; null while there is nothing to go to.</summary>
    public Transform? pathTargetPoint1 { get; private set; }

    /// <summary>What is to be done there.</summary>
    public QuestObjective? trackedObjective { get; private set; }

    /// <summary>There is somebody to talk to.</summary>
    public bool iconAboveHead => trackedObjective?.objective is EObjective.TalkToNpc or EObjective.SubmitToNpc;

    public void UpdateQuestTargets(float seconds)
    {
        if ((untilLook -= seconds) > 0) return;
        untilLook = SecondsBetweenLooks;
        (trackedObjective, pathTargetPoint1) = (null, null);
        if (trackedQuest == null) return;
        QuestSave save = trackedQuestSave!;
        foreach (QuestObjective objective in trackedQuest.clusters[save.currentClusterId].objectives)
            if (!save.GetObjectiveSave(objective.id).completed && QuestTargets.Find(world, objective) is { } target)
            {
                (trackedObjective, pathTargetPoint1) = (objective, target);
                return;
            }
    }

    void FollowSomething()
    {
        if (GetQuestConfig(saves.trackedQuestId) is { } quest && IsQuestStarted(quest.questId)) trackedQuest = quest;
        else
        {
            trackedQuest = activeQuests.FirstOrDefault();
            saves.trackedQuestId = trackedQuest?.questId;
        }
    }
}
