namespace Kestrum;

/// <summary>The customer's car comes into the workshop, with all its troubles.</summary>
public sealed class OrderCarStep : SceneStep
{
    [NotAuthored] public OrderWork? Work { get; private set; }

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        // From here on: what is on his car already is not the player's work, and counts for no goal.
        WorldState.Open(EGameMode.RepairOrder);
        int index = Math.Max(world.repairOrdersData.currentOrderContainerID, 0);
        RepairOrder order = world.repairOrdersCfg.GetOrderByAbsoluteIndex(index) ?? throw new InvalidOperationException($"there is no order {index}");
        if (await world.carSpawner!.SpawnOrderCar(order.carID, world.assemblingScene!.carSpawnPoint, limitParts: false) is not { Assembler: { } car } view) throw new InvalidOperationException($"the car of {order.id} did not come");
        if (token.IsCancellationRequested) return;
        world.mainCarView = view;
        // What comes off lies about.
        car.HideDetached = false;
        view.EnterState(ECarViewState.Assembling);
        // Parts are aimed at where they are; bodies arrive with the next step.
        await Stage.Tasks.NextFrame(token);
        var work = new OrderWork(order, world.repairOrdersCfg, car);
        var slice = new Slice(Stage);
        foreach (string _ in work.Begin())
        {
            await slice.PauseIfLong();
            if (token.IsCancellationRequested) return;
        }
        Work = work;
    }
}
