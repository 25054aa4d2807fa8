/*
 * Hands the work that OrderCarStep has prepared on the same object to the RepairOrderController,
 * together with the orders screen, and only then switches the game mode to RepairOrder.
 */
namespace Kestrum;

/// <summary>Everything stands ready: the clock starts.</summary>
[Needs<RepairOrderController>]
[Needs<OrderCarStep>]
public sealed class OrderStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        RepairOrdersUI screen = world.assemblingScene!.parentCanvas!.Object.GetInTree<RepairOrdersUI>(includeInactive: true)!;
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Orders;
        // A negative container ID goes in as 0.
        Object.Get<RepairOrderController>()!.InitCurrentOrder(world, Object.Get<OrderCarStep>()!.Work!, Math.Max(world.repairOrdersData.currentOrderContainerID, 0), screen);
        WorldState.GameMode = EGameMode.RepairOrder;
        return Task.CompletedTask;
    }
}
