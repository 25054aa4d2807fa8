namespace Kestrum;

/// <summary>One step on the way into a scene, such as "the player's car comes". Scenes choose theirs in the content; a step skips what the scene does not have.</summary>
public abstract class SceneStep : Component
{
    public abstract Task Run(GameWorld world, CancellationToken token);

    /// <summary>A screen that sleeps until somebody opens it. Whoever has gone elsewhere meanwhile gets none, and goes no further.</summary>
    protected async Task<T> Make<T>(Template screen) where T : Component
    {
        SceneObject made = await Stage.Scenes.SpawnAsync(screen) ?? throw new OperationCanceledException();
        made.Active = false;
        return made.Get<T>()!;
    }
}
