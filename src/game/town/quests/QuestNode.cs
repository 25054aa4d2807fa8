namespace Kestrum;

/// <summary>Something that somebody in town needs done, in a file of its own.</summary>
public sealed class QuestNode : Asset, IChecked
{
    public const string Folder = "config/quests";

    /// <summary>Also the name of its file, and the key of its title.</summary>
    public string questId = "";
    public string descriptionId = "";

    /// <summary>The steps, in their order.</summary>
    public List<ObjectivesCluster> clusters = [];
    public Reward mainReward = new();

    /// <summary>In full for the first time, half for each time that it comes round.</summary>
    public Reward RewardFor(int time) => At(time, mainReward);

    /// <summary>With what is still to be paid on the way.</summary>
    public float MoneyLeft(QuestSave save) => RewardFor(save.timesCompleted + 1).money
        + clusters.SelectMany(static step => step.objectives).Sum(step => step.forEach is { } each ? At(save.timesCompleted + 1, each).money * (step.targetNum - save.GetObjectiveSave(step.id).paid) : 0);

    internal static Reward At(int time, Reward reward) => time <= 1 ? reward : reward.Times(0.5f);

    /// <summary>The quest that opens it when it is done; none for those that come first.</summary>
    public string after = "";

    /// <summary>What its giver says when he asks for it, while it runs, and when it is done; "again" for when everybody was helped and it comes round.</summary>
    public DialogueTree? offer, running, done, again;

    /// <summary>What else is said about it.</summary>
    public List<QuestTalk> talks = [];

    /// <summary>Without this the conditions do not count.</summary>
    public bool hasConditions;
    public List<PlayerCondition> conditions = [];
    public QActivationType activation;

    /// <summary>The thing or place that starts it.</summary>
    public string activationId = "";

    /// <summary>What is in the world only while the quest runs: templates with a <see cref="Logic"/>.</summary>
    public List<Template> customLogic = [];

    /// <summary>It cannot be given back.</summary>
    public bool isQuestRace;

    /// <summary>Who asks for it and hears that it is done.</summary>
    public string Giver => clusters[^1].objectives[0].targetId;

    /// <summary>Some begin where the player finds something or comes to a place.</summary>
    public bool StartsWith(Happening happening) =>
        (activation, happening.What) is (QActivationType.PickupItem, What.PickedUp) or (QActivationType.EnterLocation, What.PlaceReached) && activationId == happening.Subject;

    public void Check(Complaints complaints)
    {
        if (Path != "" && questId != Path.Split('/')[^1]) complaints.Add(nameof(questId), "a quest is called like its file");
        RLM.CheckText(complaints, nameof(questId), questId);
        RLM.CheckText(complaints, nameof(descriptionId), descriptionId);
        if (clusters.Count == 0) complaints.Add(nameof(clusters), "a quest needs a step");
        QuestTalks.Check(this, complaints);
        var ids = new HashSet<int>();
        foreach (ObjectivesCluster cluster in clusters)
        {
            if (cluster.objectives.Count == 0) complaints.Add(nameof(clusters), "a step without objectives is never done");
            foreach (QuestObjective objective in cluster.objectives)
            {
                if (!ids.Add(objective.id)) complaints.Add(nameof(clusters), $"two objectives have the id {objective.id}, and would be done together");
                if (objective.objective == EObjective.Disassemble) complaints.Add(nameof(clusters), "nothing tells when something was taken apart, so nobody could finish this");
                if (objective.objective == EObjective.SubmitToNpc != (cluster == clusters[^1])) complaints.Add(nameof(clusters), "the last step, and only that, is to tell whoever gave the quest (SubmitToNpc)");
                RLM.CheckText(complaints, nameof(clusters), objective.descriptionId);
                foreach (string line in objective.thanks) RLM.CheckText(complaints, nameof(clusters), line);
            }
        }
    }
}
