/*
 * Starts, unlocks and steers repair orders by command. A start first records the order in the
 * player's order data, then loads the scene. Commands for an order under way go through Run, which
 * throws a DemoFailure when none is running.
 */
namespace Kestrum;

[Cheats("Orders", "orders")]
sealed class OrderCheats(GameWorld world)
{
    static RepairOrderController Run => Stage.Current.Scenes.FindFirst<RepairOrderController>() is { IsRunning: true } run ? run : throw new DemoFailure("no order is running");

    /// <summary>Takes the job with this number, open or not.</summary>
    public void Order(int number = 1)
    {
        if (world.repairOrdersCfg.GetOrderByAbsoluteIndex(number - 1) == null) throw new DemoFailure($"there is no order {number}");
        // Number 1 is index 0; no energy was taken here, so 0 is passed.
        world.repairOrdersData.Begin(number - 1, 0);
        world.sceneService.LoadRepairOrder(skipLoading: true);
    }

    /// <summary>One whose car never comes: what it cost must come back.</summary>
    public void OrderThatFails()
    {
        world.Data.gpd.AddEnergy(-OrderPay.Energy);
        // The index lies beyond any order, and the energy just taken is passed along.
        world.repairOrdersData.Begin(int.MaxValue, OrderPay.Energy);
        world.sceneService.LoadRepairOrder(skipLoading: false);
    }

    [Icon("unlock"), Owned]
    public void UnlockOrders(int upTo = 12)
    {
        // With 12, indices 0 to 10 are completed and order 12 is left to do; a shorter list lowers
        // the limit.
        for (int i = 0; i < Math.Min(upTo, world.repairOrdersCfg.GetTotalOrdersCount()) - 1; i++) world.repairOrdersData.Complete(i, OrderRank.B, world.repairOrdersCfg);
        // Whoever did not work for them gets no presents.
        world.repairOrdersData.claimedRewardOrderIndices.AddRange(world.repairOrdersData.unlockedRewardOrderIndices.Except(world.repairOrdersData.claimedRewardOrderIndices).ToList());
    }

    [Icon("check")] public void FinishOrderStep() => Run.FinishStep();
    [Icon("quit")] public void LeaveOrder() => Run.AskToLeave();
    [Icon("clock")] public void OrderClock(float minutesLeft = 1) => Run.clock.Set(minutesLeft * 60);
}
