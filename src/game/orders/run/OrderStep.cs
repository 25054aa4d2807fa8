namespace Kestrum;

/// <summary>Everything stands ready: the clock starts.</summary>
[Needs<RepairOrderController>]
[Needs<OrderCarStep>]
public sealed class OrderStep : SceneStep
{
    [Authored] WaitingCustomer customer = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        RepairOrdersUI screen = world.assemblingScene!.parentCanvas!.Object.GetInTree<RepairOrdersUI>(includeInactive: true)!;
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Orders;
        OrderWork work = Object.Get<OrderCarStep>()!.Work!;
        await customer.Bring(work.Order);
        if (token.IsCancellationRequested) return;
        Object.Get<RepairOrderController>()!.InitCurrentOrder(world, work, Math.Max(world.repairOrdersData.currentOrderContainerID, 0), screen, customer);
        WorldState.GameMode = EGameMode.RepairOrder;
    }
}
