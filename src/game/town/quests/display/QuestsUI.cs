namespace Kestrum;

/// <summary>The job in the corner of the screen: what to do now, and on request what it was about. It also tells how jobs ended.</summary>
public sealed class QuestsUI : Component, IEveryFrame
{
    [Authored] SceneObject shortDescriptionBlock = null!, fullDescriptionBlock = null!;
    [Authored] Label textTitle = null!, textObjective = null!;
    [Authored] Image objectiveIcon = null!;
    [Authored] Label textTitleFull = null!, textStep = null!, textDescriptionFull = null!, textReward = null!;
    [Authored] List<QuestStepUI> steps = [];
    [Authored] SceneObject questAbandon = null!;
    [Authored] QuestCompleteWidget completedWidget = null!;
    [Authored] Dictionary<EObjective, Sprite> icons = [];
    [Authored] Key key, padKey;

    int shownVersion = -1, shownLanguage = -1;

    static GameWorld World => GameWorld.Self;
    static QuestNode? Tracked => World.questSystem?.trackedQuest;

    public void OpenFull()
    {
        if (Tracked == null || World.attention is not { } attention || !attention.IsFree(Holds.Mouse)) return;
        attention.Take(this, Holds.Everything);
        fullDescriptionBlock.Active = true;
    }

    public void CloseFull()
    {
        fullDescriptionBlock.Active = false;
        World.attention?.GiveBack(this);
    }

    public void OnAbandonQuest()
    {
        CloseFull();
        World.questSystem?.AbandonCurrentQuest();
    }

    public void EveryFrame(float seconds)
    {
        if (World.questSystem is not { } quests) return;
        if (quests.Version != shownVersion || RLM.LanguageIndex != shownLanguage) Refresh(quests);
        shortDescriptionBlock.Active = Tracked != null && !fullDescriptionBlock.Active && !WorldState.IsDialogue;
        completedWidget.ShowNext(quests);
        if (!Stage.Input.WasPressed(key) && !Stage.Input.WasPressed(padKey)) return;
        if (fullDescriptionBlock.Active) CloseFull();
        else OpenFull();
    }

    // A machine or the settings may take the screen away while it is open.
    protected override void OnDisabled() => CloseFull();

    void Refresh(QuestSystem quests)
    {
        (shownVersion, shownLanguage) = (quests.Version, RLM.LanguageIndex);
        if (quests is not { trackedQuest: { } quest, trackedQuestSave: { } save })
        {
            CloseFull();
            return;
        }
        int now = save.currentClusterId;
        textTitle.Text = textTitleFull.Text = RLM.Translate(quest.questId);
        textObjective.Text = quest.clusters[now].Describe(save);
        objectiveIcon.Sprite = icons[quest.clusters[now].objectives[0].objective];
        textStep.Text = $"{now + 1}/{quest.clusters.Count}";
        textDescriptionFull.Text = RLM.Translate(quest.descriptionId);
        textReward.Text = quest.mainReward.money.ToString("N0", RLM.Culture);
        questAbandon.Active = !quest.isQuestRace;
        for (int i = 0; i < steps.Count; i++)
        {
            steps[i].Object.Active = i < quest.clusters.Count;
            if (i < quest.clusters.Count) steps[i].Show(quest.clusters[i].Describe(save), icons[quest.clusters[i].objectives[0].objective], i.CompareTo(now));
        }
    }
}
