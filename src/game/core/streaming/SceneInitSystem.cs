namespace Kestrum;

/// <summary>Brings parts of the world and takes them away. For each, the last wish counts, however often the player turns back.</summary>
public sealed class SceneInitSystem : Component
{
    public async Task LoadScene(GameWorld world, string sceneName)
    {
        try
        {
            Scene? scene = Stage.Scenes.Find(sceneName) ?? await Stage.Scenes.LoadAsync(sceneName, additive: true);
            if (scene is { IsLoaded: true } && FindContainer(scene) is { } container) await InitSceneContainer(world, container);
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
    }

    /// <summary>One that is there already is not entered again.</summary>
    public Task InitSceneContainer(GameWorld world, SceneContainer container)
    {
        if (!world.scenes.Contains(container))
        {
            world.scenes.Add(container);
            container.Register(world);
        }
        return Task.CompletedTask;
    }

    public Task UnloadScene(GameWorld world, string sceneName)
    {
        Stage.Scenes.Unload(sceneName);
        world.ClearNulls();
        return Task.CompletedTask;
    }

    /// <summary>The others go first, a frame ahead.</summary>
    public async Task UnloadScenesWithPriority(GameWorld world, string sceneName, List<string> priorUnloadScenes)
    {
        foreach (string prior in priorUnloadScenes)
        {
            await UnloadScene(world, prior);
            await Stage.Tasks.NextFrame();
        }
        await UnloadScene(world, sceneName);
    }

    static SceneContainer? FindContainer(Scene scene) =>
        scene.Roots.Select(root => root.Get<SceneContainer>()).FirstOrDefault(container => container != null);
}
