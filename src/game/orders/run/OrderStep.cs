/*
 * Waits until the customer has been brought for the order that OrderCarStep prepared, then hands
 * work, screen and customer to the RepairOrderController, which starts the clock.
 */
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
        // Cancelled during the wait, the order is not begun and the controller stays disabled.
        if (token.IsCancellationRequested) return;
        RepairOrderController order = Object.Get<RepairOrderController>()!;
        // A negative ID becomes 0: the controller looks up completion and pay by it.
        order.InitCurrentOrder(world, work, Math.Max(world.repairOrdersData.currentOrderContainerID, 0), screen, customer);
        // As at the door: his work on the car would be gone.
        if (world.sm!.GetState(nameof(StateSettingsMenu)) is StateExtendedSettings settings) settings.WayHome = order.AskToLeave;
    }
}
