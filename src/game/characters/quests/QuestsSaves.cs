using Newtonsoft.Json;

namespace Kestrum;

/// <summary>How far the player is with what the people of the town have asked of him.</summary>
[SavedAs("Velmora.Quests.QuestsSaves")]
public sealed class QuestsSaves
{
    /// <summary>By quest id, in the order they were taken: the list on the screen follows it.</summary>
    public readonly Dictionary<string, QuestSave> questSaveMap = new(64);
    public readonly Dictionary<string, CollectedLootSave> collectedItemsSaves = new(64);
    public string? trackedQuestId;

    /// <summary>All quests were done once, and begin again.</summary>
    public bool looping;
}

public sealed class QuestSave
{
    public string? id;
    public EQuestStatus status;
    public int currentClusterId;
    public bool hasBeenEverCompleted, hasBeenFailed;
    public readonly List<ClusterSave> clusters = [];
    public readonly Dictionary<int, ObjectiveSave> objectives = [];

    /// <summary>Taken or finished since the game was started.</summary>
    [JsonIgnore] public bool currentSession;
    [JsonIgnore] public bool animatedCompleted, uiDirty;
}

public sealed class ClusterSave
{
    public bool completed;
}

public sealed class ObjectiveSave
{
    public int id, objNumCurrent;
    public bool completed;
}

public sealed class CollectedLootSave
{
    public readonly List<LootPieceSave> items = new(4);
}

public sealed class LootPieceSave
{
    public bool collected;
}
