/*
 * Runs the order map while the player picks a job. Enter opens the screen at the order NextOrder
 * finds and connects its buttons; Exit disconnects them and closes it. The start button and
 * Confirmed both end in StartOrder, which takes the energy before it leaves for the order's scene.
 */
namespace Kestrum;

/// <summary>The player looks through the customers' jobs and takes one.</summary>
public sealed class StateOrderSelect(GameWorld world, GameStateMachine sm, RepairOrdersSelectUI screen) : StateBase(sm)
{
    RepairOrderData Done => world.repairOrdersData;

    public override Task Enter(CancellationToken token)
    {
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Orders;
        screen.Open(world, NextOrder());
        // The screen outlives this state's turn, so whatever is connected here must be taken off
        // in Exit, or the next Enter would add a second handler.
        screen.Confirmed += StartIfOpen;
        screen.btnClose.AddMainCallback(OnReturnBtn);
        screen.details.btnStart.AddMainCallback(StartOrder);
        WorldState.Arrive();
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        screen.Confirmed -= StartIfOpen;
        screen.btnClose.ClearAllCallbacks();
        screen.details.btnStart.ClearAllCallbacks();
        screen.Close();
        return Task.CompletedTask;
    }

    /// <summary>The first that is open and not done; the last one when all are.</summary>
    int NextOrder()
    {
        int count = world.repairOrdersCfg.GetTotalOrdersCount();
        for (int i = 0; i < count; i++)
            if (!Done.IsOrderCompleted(i))
                return i;
        return count - 1;
    }

    void StartIfOpen(int index)
    {
        if (Done.IsOrderUnlocked(index)) StartOrder();
    }

    void StartOrder()
    {
        int index = screen.ChosenIndex;
        // Checked before TryBegin, because that already takes the energy and notes the order as
        // begun.
        if (WorldState.UIInputBlocked || !Done.IsOrderUnlocked(index)) return;
        // On failure nothing was taken. The callback runs the whole of StartOrder again, so block,
        // lock and energy are all checked anew.
        if (!OrderPay.TryBegin(world, index))
        {
            // He may have gone elsewhere while he listened to the sponsor.
            Refusal.Energy(world, OrderPay.Energy, () => { if (screen.IsAlive() && screen.Object.ActiveInTree && screen.ChosenIndex == index) StartOrder(); });
            return;
        }
        WorldState.TryLeave();
        RepairOrder order = world.repairOrdersCfg.GetOrderByAbsoluteIndex(index)!;
        world.happenings.Note("repair_order_selected", new() { ["id"] = order.id, ["difficulty"] = $"{order.difficulty}", ["amount_of_details"] = $"{order.steps.Count}" });
        world.sceneService.LoadRepairOrder(skipLoading: false);
    }

    void OnReturnBtn()
    {
        if (WorldState.UIInputBlocked) return;
        // Only when there is no earlier state to return to does the garage menu open on a new
        // layer.
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }
}
