namespace Kestrum;

/// <summary>The customers' jobs the player has done. Orders are counted through all groups.</summary>
[SavedAs("Kestrum.Data.RepairOrderData")]
public sealed class RepairOrderData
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

    /// <summary>What that one has cost. Comes back when it is not finished, whatever was the reason.</summary>
    public int energyPaid;

    /// <summary>What he had before he paid; older saves do not know.</summary>
    public int energyBefore = int.MaxValue;

    /// <summary>At each start: a record without any progress begins anew.</summary>
    public void InitializeDefault()
    {
        bool isFresh = completedOrderIndex < 0 && currentGroupIndex == 0;
        if (completedOrderIndices.Count > 0 || !isFresh && !ordersFirstTimeInit) return;
        completedOrderIndex = -1;
        currentGroupIndex = 0;
        ordersFirstTimeInit = false;
    }

    public bool IsOrderCompleted(int index) => completedOrderIndices.Contains(index);

    /// <summary>The first one, and whatever follows one that is done.</summary>
    public bool IsOrderUnlocked(int index) => index == 0 || IsOrderCompleted(index) || IsOrderCompleted(index - 1);

    public OrderRank RankOf(int index) => (OrderRank)completionRanks.GetValueOrDefault(index);

    public void Begin(int index, int energy) => (currentOrderContainerID, energyPaid) = (index, energy);

    /// <summary>The first rank stays. False when it was done before.</summary>
    public bool Complete(int index, OrderRank rank, RepairOrdersConfig orders)
    {
        (currentOrderContainerID, energyPaid) = (-1, 0);
        completedOrderIndex = index;
        if (IsOrderCompleted(index)) return false;
        completedOrderIndices.Add(index);
        completionRanks.TryAdd(index, (int)rank);
        if (orders.GetOrderByAbsoluteIndex(index)?.trackReward != null) MiscUtils.SafeAdd(unlockedRewardOrderIndices, index);
        while (currentGroupIndex < orders.orderGroups.Count - 1 && IsGroupCompleted(orders)) currentGroupIndex++;
        return true;
    }

    /// <summary>What an order cost that was left before its end; 0 when none was.</summary>
    public int TakeBackEnergy()
    {
        int energy = currentOrderContainerID < 0 ? 0 : energyPaid;
        (currentOrderContainerID, energyPaid) = (-1, 0);
        return energy;
    }

    /// <summary>The next reward on the way that waits to be taken; -1 when there is none.</summary>
    public int NextUnclaimedReward()
    {
        foreach (int index in unlockedRewardOrderIndices)
            if (!claimedRewardOrderIndices.Contains(index))
                return index;
        return -1;
    }

    bool IsGroupCompleted(RepairOrdersConfig orders)
    {
        for (int i = orders.GetEndOfGroup(currentGroupIndex) - 1; i >= 0; i--)
            if (!IsOrderCompleted(i))
                return false;
        return true;
    }
}
