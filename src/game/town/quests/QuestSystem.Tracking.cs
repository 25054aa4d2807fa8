namespace Kestrum;

public sealed partial class QuestSystem
{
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
