namespace Kestrum;

/// <summary>From now on he can drive his car.</summary>
public sealed class WheelStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.sm!.RegisterState(new StateDesert(world, world.sm));
        // Made when somebody first asks for them, they would hold up the picture while he sits down.
        _ = Quorv_InputManager.Instance;
        _ = Quorv_SkidmarksManager.Instance;
        return Task.CompletedTask;
    }
}
