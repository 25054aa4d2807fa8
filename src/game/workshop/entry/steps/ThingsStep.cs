namespace Kestrum;

/// <summary>From now on everybody finds what lies about.</summary>
public sealed class ThingsStep : SceneStep
{
    public SceneContainer? things;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        if (things != null) await world.sceneInitSystem.InitSceneContainer(world, things);
    }
}
