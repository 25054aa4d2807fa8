namespace Kestrum;

/// <summary>Brings the customers' jobs into the garage, and back what one had cost that was left.</summary>
public sealed class OrdersInGarage : SceneStep
{
    [Authored] Template map = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        OrderPay.GiveBack(world);
        // Once they waited here until somebody took them.
        while (world.repairOrdersData.NextUnclaimedReward() is >= 0 and var left) OrderPay.TakeFromTheWay(world, left);
        world.sm!.RegisterState(new StateOrderSelect(world, world.sm, await Make<RepairOrdersSelectUI>(map)));
    }
}
