namespace Kestrum;

/// <summary>Something that somebody in town needs done, in a file of its own.</summary>
public sealed class QuestNode : Asset
{
    /// <summary>Also the name of its file, and the key of its title.</summary>
    public string questId = "";
    public string descriptionId = "";

    /// <summary>The steps, in their order.</summary>
    public List<ObjectivesCluster> clusters = [];
    public Reward mainReward = new();

    /// <summary>Without this the conditions do not count.</summary>
    public bool hasConditions;
    public List<PlayerCondition> conditions = [];
    public QActivationType activation;

    /// <summary>The thing or place that starts it.</summary>
    public string activationId = "";

    /// <summary>What is in the world only while the quest runs.</summary>
    public List<ScriptedLogic> customLogic = [];

    /// <summary>It cannot be given back.</summary>
    public bool isQuestRace;
}
