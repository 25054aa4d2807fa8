namespace Kestrum;

/// <summary>From now on he can drive his car.</summary>
public sealed class WheelStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.sm!.RegisterState(new StateDesert(world, world.sm));
        return Task.CompletedTask;
    }
}
