namespace Kestrum;

/// <summary>
/// What the people of the town have asked the player for, how far he is with it, and what he gets in the end. It hears
/// what he does from the world's happenings.
/// </summary>
public sealed partial class QuestSystem : IErrands, IDisposable
{
    readonly GameWorld world;
    readonly QuestsSaves saves;
    readonly QuestsTree tree;
    readonly Dictionary<string, QuestNode> quests = [];

    int knownLevel;
    bool knownFinished;

    /// <summary>In the order in which they were taken.</summary>
    readonly List<QuestNode> activeQuests = new(4);

    public QuestSystem(GameWorld world, QuestsSaves saves, QuestsTree tree)
    {
        (this.world, this.saves, this.tree, targets) = (world, saves, tree, new QuestTargets(world));
        foreach (QuestTreeNode node in tree.nodes) quests[node.quest.questId] = node.quest;
        foreach (QuestNode quest in quests.Values) PrepareSave(quest);
        foreach (string id in saves.questSaveMap.Keys)
            if (GetQuestConfig(id) is { } quest && IsQuestStarted(id))
                activeQuests.Add(quest);
    }

    public IReadOnlyList<QuestNode> ActiveQuests => activeQuests;

    /// <summary>Finished and paid; the screen still tells of them, one after another.</summary>
    public Queue<(QuestNode Quest, float Money)> showRewardsQueue => saves.news;

    /// <summary>Everybody has been helped once; whoever shows it takes it back.</summary>
    public bool showAllCompleted
    {
        get => saves.isAllDoneNews;
        set => saves.isAllDoneNews = value;
    }

    /// <summary>Grows with everything that a screen would show differently.</summary>
    public int Version { get; private set; }

    /// <summary>Every quest there is.</summary>
    public IReadOnlyCollection<QuestNode> All => quests.Values;

    /// <summary>Null for one that this version does not know, or not any more.</summary>
    public QuestNode? GetQuestConfig(string? id) => id == null ? null : quests.GetValueOrDefault(id);

    public QuestSave? GetQuestSave(string? id) => id == null ? null : saves.GetSave(id);

    public bool IsQuestAvailable(string id) => GetQuestSave(id) is { status: EQuestStatus.PossibleToStart };

    /// <summary>Whoever has several jobs to give asks for the one that has waited longest.</summary>
    public bool IsQuestOffered(string id)
    {
        if (GetQuestConfig(id) is not { } quest || !IsQuestAvailable(id)) return false;
        int times = GetQuestSave(id)!.timesCompleted;
        foreach (QuestNode other in quests.Values)
            if (other.Giver == quest.Giver && IsQuestAvailable(other.questId) && GetQuestSave(other.questId)!.timesCompleted < times)
                return false;
        return true;
    }
    public bool IsQuestStarted(string id) => GetQuestSave(id) is { IsRunning: true };
    public bool IsQuestSubmittable(string id) => GetQuestSave(id) is { status: EQuestStatus.ReadyToSubmit };
    public bool IsQuestCompleted(string id) => GetQuestSave(id) is { status: EQuestStatus.Completed };

    public bool IsWaitingFor(string thing, string person) => FindWaiting(thing, person) != null;

    public string ThanksFor(string thing, string person, int brought) =>
        FindWaiting(thing, person)?.thanks.ElementAtOrDefault(brought - 1) is { } line ? RLM.Translate(line) : RLM.TranslateInsert("quest_thanks", $"{brought}");

    QuestObjective? FindWaiting(string thing, string person)
    {
        foreach (QuestNode quest in activeQuests)
        {
            QuestSave save = GetQuestSave(quest.questId)!;
            foreach (QuestObjective objective in quest.clusters[save.currentClusterId].objectives)
                if (objective.objective == EObjective.GiveItemToNpc && objective.targetId == person && objective.target2Id == thing && !save.GetObjectiveSave(objective.id).completed)
                    return objective;
        }
        return null;
    }

    /// <summary>From now on the player's deeds count.</summary>
    public void Begin()
    {
        foreach (QuestNode quest in activeQuests.ToArray()) UpdateProgress(quest); // a newer version may ask for less
        foreach (QuestNode quest in activeQuests) SpawnLogic(quest);
        ComeRound();
        world.happenings.Heard += Hear;
        UpdateNpcAndQuests();
    }

    public void Dispose() => world.happenings.Heard -= Hear;

    /// <returns>False when its time has not come, or it is done.</returns>
    public bool TakeQuestWithLogic(QuestNode quest)
    {
        QuestSave save = GetQuestSave(quest.questId)!;
        if (save.status is EQuestStatus.Unavailable or EQuestStatus.Completed)
        {
            Clog.Log($"Cant take quest {quest.questId}. status: {save.status}");
            return false;
        }
        if (save.IsRunning) return true;

        save.status = EQuestStatus.Started;
        saves.putOff.Remove(quest.questId);
        activeQuests.Add(quest);
        IsThereAlready(quest, save); // Agnes asks for the chapel in front of it
        // Nor hitch up what hangs behind his car.
        foreach (Quorv_TruckTrailer trailer in world.trailers)
            if (trailer.IsAlive() && trailer.attached)
                Count(new Happening(What.TrailerAttached, trailer.NameId(), "", 1), quest, save);
        UpdateProgress(quest);
        SpawnLogic(quest);
        FollowSomething();
        return true;
    }

    /// <summary>He tells that it is done, and is paid.</summary>
    public void SubmitQuest(QuestNode quest)
    {
        QuestSave save = GetQuestSave(quest.questId)!;
        if (!save.IsRunning) return;
        foreach (ObjectivesCluster cluster in quest.clusters)
            foreach (QuestObjective objective in cluster.objectives)
                if (objective.objective == EObjective.SubmitToNpc)
                    save.GetObjectiveSave(objective.id).completed = true;
        Complete(quest);
    }

    /// <summary>The player gives the tracked quest back.</summary>
    public void AbandonCurrentQuest()
    {
        if (trackedQuest is not { } quest) return;
        if (quest.isQuestRace)
        {
            Say("msg_quest_race_stays");
            return;
        }
        PutBack(quest);
        Say("msg_quest_abandoned");
    }

    /// <summary>It went wrong; he can ask for it again.</summary>
    /// <param name="why">What he reads.</param>
    public void FailQuest(string questId, string why = "quest_failed")
    {
        if (GetQuestConfig(questId) is not { } quest || !IsQuestStarted(questId)) return;
        GetQuestSave(questId)!.hasBeenFailed = true;
        PutBack(quest);
        Say(why);
        world.happenings.Tell(What.QuestFailed, questId);
    }

    /// <summary>As if nobody had ever asked for it.</summary>
    public void Forget(QuestNode quest)
    {
        QuestSave save = GetQuestSave(quest.questId)!;
        save.hasBeenEverCompleted = save.hasBeenFailed = saves.looping = false;
        PutBack(quest, EQuestStatus.Unavailable);
    }

    /// <summary>What changed may open a quest, and gives people something else to say.</summary>
    public void UpdateNpcAndQuests()
    {
        OpenQuests();
        FollowSomething();
        (knownLevel, knownFinished) = (world.Data.gpd.playerLevel, HasFinishedCar);
        foreach (NpcController npc in world.npcs)
            if (npc.IsAlive() && npc.IsRunning)
                npc.ChooseDialogue();
        Version++;
    }

    /// <summary>Something to read has changed, and nothing else.</summary>
    public void ShowAnew() => Version++;

    void PutBack(QuestNode quest, EQuestStatus status = EQuestStatus.PossibleToStart)
    {
        QuestSave save = GetQuestSave(quest.questId)!;
        save.Refresh();
        save.status = status;
        activeQuests.Remove(quest);
        UnloadLogic(quest);
        UpdateNpcAndQuests();
    }

    /// <summary>The only place that pays, so nobody is paid twice.</summary>
    void Complete(QuestNode quest)
    {
        QuestSave save = GetQuestSave(quest.questId)!;
        if (save.status == EQuestStatus.Completed) return;
        save.SetCompleted();
        activeQuests.Remove(quest);
        Reward reward = quest.RewardFor(save.timesCompleted);
        reward.Give(world);
        showRewardsQueue.Enqueue((quest, reward.money));
        ComeRound(justDone: quest);
        UpdateNpcAndQuests();
        world.happenings.Tell(What.QuestDone, quest.questId, amount: save.timesCompleted);
    }

    static void Say(string key) => PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(key, 2, 1));
}
