namespace Kestrum;

/// <summary>The customers' jobs the player has done. Orders are counted through all groups.</summary>
[SavedAs("Kestrum.Data.RepairOrderData")]
public sealed partial class RepairOrderData
{
    /// <summary>The last one; -1 before the first.</summary>
    public int completedOrderIndex = -1;
    public int currentGroupIndex;
    public readonly List<int> completedOrderIndices = new(128), unlockedRewardOrderIndices = new(128), claimedRewardOrderIndices = new(128);

    /// <summary>3 is an A, 2 a B, 1 a C, 0 none.</summary>
    public readonly Dictionary<int, int> completionRanks = new(128);
    public bool ordersFirstTimeInit = true;

    /// <summary>The one being played; -1 when there is none.</summary>
    public int currentOrderContainerID = -1;

    /// <summary>At each start: a record without any progress begins anew.</summary>
    public void InitializeDefault()
    {
        bool isFresh = completedOrderIndex < 0 && currentGroupIndex == 0;
        if (completedOrderIndices.Count > 0 || !isFresh && !ordersFirstTimeInit) return;
        completedOrderIndex = -1;
        currentGroupIndex = 0;
        ordersFirstTimeInit = false;
    }
}
