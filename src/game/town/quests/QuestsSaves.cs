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

    /// <summary>Whose job he was last led to.</summary>
    public string? offeredQuestId;

    /// <summary>What he was asked for and did not take, the latest last.</summary>
    public readonly List<string> putOff = [];

    /// <summary>All quests were done once, and begin again.</summary>
    public bool looping;

    /// <summary>Nobody has told him yet. While it rains for that nobody does, and he may go home before it ends.</summary>
    public bool isAllDoneNews;

    /// <summary>Finished and paid, until he has read of it.</summary>
    [JsonIgnore] public readonly Queue<(QuestNode Quest, float Money)> news = new(2);

    /// <summary>What he is in the middle of, wherever he is.</summary>
    [JsonIgnore] public string? RunningJob => trackedQuestId is { } id && GetSave(id)?.IsRunning == true ? id : null;

    public QuestSave? GetSave(string id) => questSaveMap.GetValueOrDefault(id);
}

/// <summary>How far the player is with a quest.</summary>
public sealed class QuestSave
{
    public string? id;
    public EQuestStatus status;
    public int currentClusterId, timesCompleted;

    /// <summary>So many of its things lie in the car that he last came with.</summary>
    public int inTrunk;
    public ECarID cameWith = ECarID.None;

    /// <summary>And so many in those that stand in the garage.</summary>
    public readonly Dictionary<ECarID, int> inOtherCars = [];

    /// <summary>Where those have got to that somebody has touched, by their names; all others lie where they did at first.</summary>
    public readonly Dictionary<string, ThingSave> things = [];

    /// <summary>What rides there has been shaken so often.</summary>
    public int bumps;

    /// <summary>What he has put together for it already, where he has searched, and who has said a word about it, by name.</summary>
    public readonly List<string> dealtWith = [];
    public bool hasBeenEverCompleted, hasBeenFailed;

    /// <summary>Where he has left what he tows for it.</summary>
    public SavedPlace? leftAt;
    public readonly List<ClusterSave> clusters = [];
    public readonly Dictionary<int, ObjectiveSave> objectives = [];

    [JsonIgnore] public bool IsRunning => status is EQuestStatus.Started or EQuestStatus.ReadyToSubmit;

    /// <summary>What lies in a car stays there when he takes another one, and comes back with it.</summary>
    /// <param name="isHis">What lay in a car that is no longer his lies where it did at first.</param>
    public void ComeWith(ECarID car, Func<ECarID, bool> isHis)
    {
        if (cameWith != car && cameWith != ECarID.None)
        {
            if (inTrunk > 0) inOtherCars[cameWith] = inTrunk;
            inTrunk = inOtherCars.GetValueOrDefault(car);
        }
        cameWith = car;
        foreach (ECarID other in inOtherCars.Keys.ToList())
            if (other == car || !isHis(other))
                inOtherCars.Remove(other);
    }

    public ObjectiveSave GetObjectiveSave(int objectiveId)
    {
        if (!objectives.TryGetValue(objectiveId, out ObjectiveSave? save)) objectives[objectiveId] = save = new ObjectiveSave { id = objectiveId };
        return save;
    }

    public void SetCompleted()
    {
        (status, hasBeenEverCompleted, timesCompleted) = (EQuestStatus.Completed, true, timesCompleted + 1);
        foreach (ObjectiveSave objective in objectives.Values) objective.paid = 0;
    }

    /// <summary>As if it had never been taken.</summary>
    public void Refresh()
    {
        status = EQuestStatus.PossibleToStart;
        BeginAnew();
    }

    /// <summary>From its first step.</summary>
    public void BeginAnew()
    {
        currentClusterId = inTrunk = bumps = 0;
        leftAt = null;
        dealtWith.Clear();
        inOtherCars.Clear();
        things.Clear();
        foreach (ClusterSave cluster in clusters) cluster.completed = false;
        foreach (ObjectiveSave objective in objectives.Values) (objective.objNumCurrent, objective.completed) = (0, false);
    }
}

/// <summary>Where one of a quest's things is: somebody has it, it rides in a car, or it lies somewhere.</summary>
public sealed class ThingSave
{
    /// <summary>With whoever waits for it, or in the place that it was wanted for.</summary>
    public bool hasArrived;
    public ECarID car = ECarID.None;
    public SavedPlace? lies;
}

/// <summary>What is saved of one step of a quest.</summary>
public sealed class ClusterSave
{
    public bool completed;
}

public sealed class ObjectiveSave
{
    public int id, objNumCurrent;
    public bool completed;

    /// <summary>So many of them he has been paid for since the job was last done.</summary>
    public int paid;
}

/// <summary>What he has found of the things that lie about for one quest.</summary>
public sealed class CollectedLootSave
{
    public readonly List<LootPieceSave> items = new(4);
}

/// <summary>Something to collect: he has it or not.</summary>
public sealed class LootPieceSave
{
    public bool collected;
}
