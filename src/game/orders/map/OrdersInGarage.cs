namespace Kestrum;

/// <summary>Brings the customers' jobs into the garage. Whoever left one before its end gets back what it had cost, whatever was the reason.</summary>
public sealed class OrdersInGarage : SceneStep
{
    [Authored] Template map = null!;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.Data.gpd.AddEnergy(world.repairOrdersData.TakeBackEnergy());
        RepairOrdersSelectUI screen = map.Spawn<RepairOrdersSelectUI>()!;
        screen.Object.Active = false;
        world.sm!.RegisterState(new StateOrderSelect(world, world.sm, screen));
        return Task.CompletedTask;
    }
}
