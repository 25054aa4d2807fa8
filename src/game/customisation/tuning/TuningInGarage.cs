namespace Kestrum;

/// <summary>Lets the player change the looks of his car in the garage.</summary>
public sealed class TuningInGarage : SceneStep
{
    [Authored, MainField] List<SceneObject> inTheWay = [];

    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.sm!.RegisterState(new StatePaintMode(world, world.sm, new ThingsInTheWay(inTheWay)));
        return Task.CompletedTask;
    }
}
