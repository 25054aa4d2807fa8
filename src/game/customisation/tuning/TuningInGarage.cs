namespace Kestrum;

/// <summary>Lets the player change the looks of his car in the garage.</summary>
public sealed class TuningInGarage : SceneStep
{
    /// <summary>Would stand before the car while one looks at all its sides.</summary>
    [Authored, MainField] List<SceneObject> inTheWay = [];

    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.sm!.RegisterState(new StatePaintMode(world, world.sm, inTheWay));
        return Task.CompletedTask;
    }
}
