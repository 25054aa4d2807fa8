namespace Kestrum;

/// <summary>Everything is put where the player left it.</summary>
public sealed class MemoryStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        Object.GetOrAdd<WorkshopMemory>().Restore(world, world.assemblingScene!.carSpawnPoint);
        world.mainCarView?.EnterState(ECarViewState.Assembling);
        return Task.CompletedTask;
    }
}
