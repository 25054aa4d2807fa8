namespace Kestrum;

/// <summary>The job in the corner of the screen: what to do now, and on request what it was about. It also tells how jobs ended.</summary>
public sealed class QuestsUI : Component, IEveryFrame
{
    [Authored] SceneObject shortDescriptionBlock = null!, fullDescriptionBlock = null!;

    /// <summary>While he sees that only because he asked, the back key closes it.</summary>
    [Authored] SceneObject answer = null!;
    [Authored] Label textTitle = null!, textObjective = null!;
    [Authored] Image objectiveIcon = null!;

    /// <summary>Whoever drives knows what his job is called, and needs the road and the mirror below.</summary>
    [Authored] SceneObject head = null!;
    [Authored] Label textTitleFull = null!, textStep = null!, textDescriptionFull = null!, textReward = null!;
    [Authored] List<QuestStepUI> steps = [];

    /// <summary>What else he has promised, to go on with instead.</summary>
    [Authored] SceneObject others = null!;
    [Authored] List<MyButton> otherButtons = [];
    [Authored] List<Label> otherNames = [];
    [Authored] SceneObject questAbandon = null!, more = null!;
    [Authored] MilestoneCard milestones = null!;
    [Authored] Dictionary<EObjective, Sprite> icons = [];

    /// <summary>For who has a job to give.</summary>
    [Authored] Sprite calls = null!;

    /// <summary>For what lies in the workshop.</summary>
    [Authored] Sprite home = null!;
    [Authored] Key key, padKey;

    const float AnswerSeconds = 4;

    /// <summary>What is no job of his is told once, and then only when he asks: on the map and the road he finds it anyway.</summary>
    const float TellingSeconds = 6;

    /// <summary>So long it takes him to have read of it.</summary>
    const float SecondsToRead = 1;

    /// <summary>In km/h.</summary>
    const float Drives = 10;

    int shownVersion = -1, shownLanguage = -1;
    double askedAt = double.NegativeInfinity;
    string? told, known;
    string news = "";
    float toldFor;

    [Handed] readonly GameWorld world = null!;
    QuestNode? Tracked => world.questSystem?.trackedQuest;

    /// <summary>At the wheel a pad has no button left for it.</summary>
    bool CanOpen => world is { attention: { } attention, player: { } player } && attention.IsFree(Holds.Mouse) && !(player.state.flags.IsInCar && Stage.Input.Device == InputDevice.Gamepad);

    /// <summary>What his car wants before he drives off is said by the marker there, and nobody reads it twice.</summary>
    bool IsCarFirst =>
        world is { player.state.flags.IsInCar: false, assemblingScene: { isLedElsewhere: false, help: not ({ IsOutOfMind: true } or { IsQuiet: true }), nextMarker: { active: true, message: not "", hint: not EStepHint.GetIn } } };

    public Sprite IconOf(QuestObjective objective) => icons[objective.objective];

    /// <summary>For what waits at the place where he is led.</summary>
    public Sprite SignOf(QuestSystem quests) =>
        world.uiDb.GetLiquidIcon(quests.CarNeeds) ?? (quests.trackedObjective is { } objective ? IconOf(objective) : quests.IsCarWaitedFor ? home : calls);

    public void OpenFull()
    {
        if (Tracked == null || !CanOpen) return;
        world.attention!.Take(this, Holds.Everything);
        if (world.player!.state.flags.IsInCar) Stage.Clock.Pause(this); // nobody reads and steers
        fullDescriptionBlock.Active = true;
    }

    public void CloseFull()
    {
        fullDescriptionBlock.Active = false;
        Stage.Clock.GoOn(this);
        world.attention?.GiveBack(this);
    }

    public void CloseAnswer() => askedAt = double.NegativeInfinity;

    public void OnAbandonQuest()
    {
        CloseFull();
        world.questSystem?.AbandonCurrentQuest();
    }

    public void EveryFrame(float seconds)
    {
        if (world.questSystem is not { } quests)
        {
            AnswerElsewhere();
            return;
        }
        if (quests.Version != shownVersion || RLM.LanguageIndex != shownLanguage) Refresh(quests);
        bool isToldAnyway = IsWorthSaying(quests) && (!IsOnTheWay || IsNews());
        // Panels open over its corner, and one can see through them.
        shortDescriptionBlock.Active = !fullDescriptionBlock.Active && !milestones.Object.Active && world.attention?.IsFree(Holds.Mouse) != false && !WorldState.IsDialogue && !WorldState.HasSomethingToSee && world.player?.state.HeldPart == null && (isToldAnyway || Stage.Clock.RealSeconds - askedAt < AnswerSeconds);
        answer.Active = shortDescriptionBlock.Active && !isToldAnyway;
        if (shortDescriptionBlock.Active) toldFor += seconds;
        if (toldFor > SecondsToRead && !quests.IsWithoutCar) known = Tracked?.questId;
        head.Active = Tracked == null || world is not { player.state.flags.IsInCar: true };
        more.Active = Tracked != null && CanOpen && Stage.Input.Device != InputDevice.Touch;
        milestones.ShowNext(quests);
        if (!Stage.Input.WasPressed(key) && !Stage.Input.WasPressed(padKey)) return;
        if (fullDescriptionBlock.Active)
        {
            CloseFull();
            SoundManager.Inst?.Slide();
        }
        else if (Tracked != null) OpenFull();
        else if (CanOpen) askedAt = Stage.Clock.RealSeconds;
    }

    /// <summary>Where nobody has a job to give, he may ask all the same which one waits at home.</summary>
    void AnswerElsewhere()
    {
        if (CanOpen && (Stage.Input.WasPressed(key) || Stage.Input.WasPressed(padKey)))
        {
            askedAt = Stage.Clock.RealSeconds;
            if (world.ds.GetOrLoad<QuestsSaves>().RunningJob is { } job) Say(RLM.Translate(job), RLM.Translate("map_go_home"), home);
            else Say(RLM.Translate("map_job"), RLM.Translate("quest_none"), calls);
            more.Active = false;
        }
        shortDescriptionBlock.Active = answer.Active = Stage.Clock.RealSeconds - askedAt < AnswerSeconds && world.attention?.IsFree(Holds.Mouse) != false;
    }

    protected override void OnStarted()
    {
        for (int i = 0; i < otherButtons.Count; i++)
        {
            int place = i;
            otherButtons[i].AddMainCallback(() =>
            {
                if (world.questSystem is not { } quests || OtherAt(quests, place) is not { } quest) return;
                quests.TrackQuest(quest);
                CloseFull();
            });
        }
    }

    // A machine or the settings may take the screen away while it is open.
    protected override void OnDisabled() => CloseFull();

    /// <summary>At home he knows after a moment what he has promised, and what has to wait for a car is no news to who has never heard of it.</summary>
    bool IsPromiseWorthSaying(QuestSystem quests, QuestNode promised)
    {
        if (IsCarFirst) return false;
        bool isAtHome = world.player is { state.flags.IsInCar: false } player && world.assistantAI?.IsAtHome(player.Transform.Position) == true;
        return !isAtHome || world.assemblingScene?.help is not { AsksToDrive: true } && (!quests.IsWithoutCar || known == promised.questId) && IsNews();
    }

    /// <summary>Who builds a car is not called away from it.</summary>
    bool IsWorthSaying(QuestSystem quests) =>
        quests.trackedQuest is { } promised ? IsPromiseWorthSaying(quests, promised) : quests.CarNeeds != ECarLiquidType.None || (quests.NearestOffer != null ? !quests.IsPlayerBuilding && IsNews() : !IsOnFirstDrives && (quests.IsCarWaitedFor || quests.NextByLevel != null && world.mainCarView is { State.isInsideGarage: false }) && IsNews());

    /// <summary>Whoever drives a car that was never whole knows best what it lacks, and wants to see the road.</summary>
    bool IsOnFirstDrives => world is { player.state.flags.IsInCar: true, mainCarView.carData.assembledFirstTime: false };

    /// <summary>The marker leads him there, and the picture is for the road.</summary>
    bool IsOnTheWay => world is { player.state.flags.IsInCar: true, mainCarView: { } car } && MathF.Abs(car.Quorv.speed) > Drives;

    bool IsNews()
    {
        if (told != news) (told, toldFor) = (news, 0);
        return toldFor < TellingSeconds;
    }

    void Refresh(QuestSystem quests)
    {
        (shownVersion, shownLanguage) = (quests.Version, RLM.LanguageIndex);
        if (quests is { trackedQuest: { } quest, trackedQuestSave: { } save })
        {
            ShowQuest(quest, save);
            ShowOthers(quests);
            if (quests.IsWithoutCar) (textObjective.Text, objectiveIcon.Sprite) = (RLM.Translate("quest_needs_car"), home);
            else if (quests.IsCarLeftBehind) textObjective.Text = RLM.Translate("quest_fetch_car");
            else if (quests.HowHere is { } how) textObjective.Text = RLM.Translate(how);
        }
        else
        {
            CloseFull();
            ShowWhoWaits(quests);
        }
        if (quests.CarNeeds != ECarLiquidType.None) Say(RLM.Translate(quests.CarNeeds == ECarLiquidType.Fuel ? "place_pump" : "place_boathouse"), quests.IsToPark ? RLM.Translate("step_park_on_lift") : CarUpkeep.InWords(quests.CarNeeds, world.mainCarView!), SignOf(quests));
        news = textObjective.Text;
    }

    void ShowWhoWaits(QuestSystem quests)
    {
        if (quests.NearestOffer is { } offer) Say(RLM.Translate(offer.Giver), RLM.Translate(quests.HasHeardOf(offer) ? offer.questId : "quest_offer"), calls);
        else if (quests.IsCarWaitedFor) Say(RLM.Translate("assistant"), quests.MissingOnCar.Count > 0 ? RLM.TranslateInsert("race_parts_missing", MissingParts.Name(quests.MissingOnCar, world.mainCarView!.Assembler!.Container.partsConfig, most: 2)) : RLM.Translate("unfinished_waits"), home);
        else if (quests.NextByLevel is var (later, level)) Say(RLM.Translate("quest_none"), RLM.TranslateInsert2("quest_level", RLM.Translate(later.Giver), $"{level}"), icons[EObjective.WinRace]);
        else Say(RLM.Translate("map_job"), RLM.Translate("quest_none"), calls);
    }

    /// <summary>Counted from the one that is followed, so that all come round, however many there are.</summary>
    static QuestNode? OtherAt(QuestSystem quests, int place)
    {
        IReadOnlyList<QuestNode> running = quests.ActiveQuests;
        if (place >= running.Count - 1) return null;
        int tracked = 0;
        while (tracked < running.Count && running[tracked] != quests.trackedQuest) tracked++;
        return running[(tracked + 1 + place) % running.Count];
    }

    void ShowOthers(QuestSystem quests)
    {
        others.Active = quests.ActiveQuests.Count > 1;
        for (int i = 0; i < otherButtons.Count; i++)
        {
            QuestNode? other = OtherAt(quests, i);
            otherButtons[i].Object.Active = other != null;
            if (other != null) otherNames[i].Text = RLM.Translate(other.questId);
        }
    }

    void Say(string title, string what, Sprite how) => (textTitle.Text, textObjective.Text, objectiveIcon.Sprite) = (title, what, how);

    void ShowQuest(QuestNode quest, QuestSave save)
    {
        int now = save.currentClusterId;
        string title = RLM.Translate(quest.questId), step = quest.clusters[now].Describe(save);
        foreach ((ECarID car, int things) in save.inOtherCars) step += $"\n{RLM.TranslateInsert2("quest_in_other_car", world.carsDb.meta[car].ShortName, $"{things}")}";
        Say(title, step, IconOf(quest.clusters[now].objectives[0]));
        (textTitleFull.Text, textStep.Text) = (title, $"{now + 1}/{quest.clusters.Count}");
        textDescriptionFull.Text = RLM.Translate(quest.descriptionId);
        textReward.Text = quest.MoneyLeft(save).ToString("N0", RLM.Culture);
        questAbandon.Active = !quest.isQuestRace;
        for (int i = 0; i < steps.Count; i++)
        {
            steps[i].Object.Active = i < quest.clusters.Count;
            if (i < quest.clusters.Count) steps[i].Show(i == now ? step : quest.clusters[i].Describe(save), IconOf(quest.clusters[i].objectives[0]), i.CompareTo(now));
        }
    }
}
