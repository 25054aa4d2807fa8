namespace Kestrum;

/// <summary>Brings the customers' jobs into the garage, and back what one had cost that was left.</summary>
public sealed class OrdersInGarage : SceneStep
{
    [Authored] Template map = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        OrderPay.GiveBack(world);
        if ((await Stage.Scenes.SpawnAsync(map))?.Get<RepairOrdersSelectUI>() is not { } screen) return;
        screen.Object.Active = false;
        world.sm!.RegisterState(new StateOrderSelect(world, world.sm, screen));
    }
}
