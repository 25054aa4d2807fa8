namespace Kestrum;

[Cheats("Orders", "orders")]
static class OrderCheats
{
    static GameWorld World => GameWorld.Self;
    static RepairOrderController Run => Stage.Current.Scenes.FindFirst<RepairOrderController>() is { IsRunning: true } run ? run : throw new DemoFailure("no order is running");

    /// <summary>Takes the job with this number, open or not.</summary>
    public static void Order(int number = 1)
    {
        if (World.repairOrdersCfg.GetOrderByAbsoluteIndex(number - 1) == null) throw new DemoFailure($"there is no order {number}");
        World.repairOrdersData.Begin(number - 1, 0);
        World.sceneService.LoadRepairOrder(skipLoading: true);
    }

    /// <summary>One whose car never comes: what it cost must come back.</summary>
    public static void OrderThatFails()
    {
        World.Data.gpd.AddEnergy(-OrderPay.Energy);
        World.repairOrdersData.Begin(int.MaxValue, OrderPay.Energy);
        World.sceneService.LoadRepairOrder(skipLoading: false);
    }

    [Icon("unlock"), Owned]
    public static void UnlockOrders(int upTo = 12)
    {
        for (int i = 0; i < Math.Min(upTo, World.repairOrdersCfg.GetTotalOrdersCount()) - 1; i++) World.repairOrdersData.Complete(i, OrderRank.B, World.repairOrdersCfg);
        // Whoever did not work for them gets no presents.
        World.repairOrdersData.claimedRewardOrderIndices.AddRange(World.repairOrdersData.unlockedRewardOrderIndices.Except(World.repairOrdersData.claimedRewardOrderIndices).ToList());
    }

    [Icon("check")] public static void FinishOrderStep() => Run.FinishStep();
    [Icon("quit")] public static void LeaveOrder() => Run.AskToLeave();
    [Icon("clock")] public static void OrderClock(float minutesLeft = 1) => Run.clock.Set(minutesLeft * 60);
}
