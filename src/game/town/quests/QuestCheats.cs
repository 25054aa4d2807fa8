/*
 * Lets a tester start, finish, follow and reset quests by id. Nearly all commands go through the
 * running QuestSystem and fail with a DemoFailure where there is none; HelpedWith writes to the
 * saves instead, so it also works there. Finishing skips the steps and goes straight to the
 * submission.
 */
namespace Kestrum;

[Cheats("Town", "quest-list")]
sealed class QuestCheats(GameWorld world)
{
    QuestSystem System => world.questSystem ?? throw new DemoFailure("nobody here has a quest to give");
    static IEnumerable<string> Known => QuestsTree.Read(Stage.Current.Content).nodes.Select(static node => node.quest.questId);
    IEnumerable<string> Quests => System.All.Select(quest => quest.questId);

    /// <summary>Whether its time has come or not.</summary>
    [Icon("quest-available")]
    public void StartQuest([OneOf(nameof(Quests))] string quest)
    {
        // Progress is dropped first, then the status is forced, so neither an earlier run nor
        // unmet conditions decide. Tracking comes last because TrackQuest does nothing for a quest
        // that is not started.
        System.Forget(Find(quest));
        System.GetQuestSave(quest)!.status = EQuestStatus.PossibleToStart;
        System.TakeQuestWithLogic(Find(quest));
        TrackQuest(quest);
    }

    [Icon("quest-submit")] public void FinishQuest([OneOf(nameof(Quests))] string quest) => Finish(Find(quest));
    [Icon("quest-active")] public void TrackQuest([OneOf(nameof(Quests))] string quest) => System.TrackQuest(Find(quest));

    /// <summary>On an earlier evening, so that people ask for what comes behind it.</summary>
    [Icon("quest-submit"), Owned]
    public void HelpedWith([OneOf(nameof(Known))] string quest)
    {
        QuestsSaves saves = world.ds.GetOrLoad<QuestsSaves>();
        // A quest that was never touched has no save yet, so one is made under its id.
        if (!saves.questSaveMap.TryGetValue(quest, out QuestSave? save)) saves.questSaveMap[quest] = save = new QuestSave { id = quest };
        save.SetCompleted();
    }

    /// <summary>All that it asks for now.</summary>
    [Icon("next")]
    public void NextQuestStep()
    {
        if (System is not { trackedQuest: { } quest, trackedQuestSave: { } save }) throw new DemoFailure("no quest is running");
        // The list is fetched once, so the loop stays with this step even when completing an
        // objective moves currentClusterId on. SetObjectiveCompleted does not refresh the people,
        // hence the single call after the loop.
        foreach (QuestObjective objective in quest.clusters[save.currentClusterId].objectives) System.SetObjectiveCompleted(quest, objective.id);
        System.UpdateNpcAndQuests();
    }

    [Icon("undo")] public void ResetQuest([OneOf(nameof(Quests))] string quest) => System.Forget(Find(quest));

    [Icon("trophy")]
    public void FinishAllQuests()
    {
        foreach (QuestNode quest in System.All)
            if (!System.GetQuestSave(quest.questId)!.hasBeenEverCompleted)
                Finish(quest);
    }

    [Icon("undo")]
    public void ResetAllQuests()
    {
        foreach (QuestNode quest in System.All) System.Forget(quest);
    }

    void Finish(QuestNode quest)
    {
        // Set by hand, since the steps before it may still be open.
        System.GetQuestSave(quest.questId)!.status = EQuestStatus.ReadyToSubmit;
        System.SubmitQuest(quest);
    }

    QuestNode Find(string quest) => System.GetQuestConfig(quest) ?? throw new DemoFailure($"there is no quest '{quest}'; use one of: {string.Join(", ", Quests)}");
}
