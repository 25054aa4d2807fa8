namespace Kestrum;

/// <summary>Plates that were made and are on no car lie where the player finds them.</summary>
public sealed class PlatesStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        Stage.Scenes.FindFirst<NumberPlateMaker>()?.Init();
        return Task.CompletedTask;
    }
}
