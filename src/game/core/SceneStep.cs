namespace Kestrum;

/// <summary>One step on the way into a scene, such as "the player's car comes". Scenes choose theirs in the content; a step skips what the scene does not have.</summary>
public abstract class SceneStep : Component
{
    public abstract Task Run(GameWorld world, CancellationToken token);
}
