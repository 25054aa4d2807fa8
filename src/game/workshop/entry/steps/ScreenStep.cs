/*
 * Spawns the screen from the scene's template and stores its canvas and panels for the later
 * steps, with the assembling panel closed. world.assemblingScene must be set before. If the spawn
 * gives nothing or the token is cancelled, these fields stay as they were.
 */
namespace Kestrum;

/// <summary>The screen that is played on, still closed.</summary>
public sealed class ScreenStep : SceneStep
{
    public override async Task Run(GameWorld world, CancellationToken token)
    {
        AssemblingScene scene = world.assemblingScene!;
        await Stage.Scenes.TemplateAsync(scene.uiAssetRef.Path);
        if (await Stage.Scenes.SpawnAsync(scene.uiAssetRef) is not { } screen || token.IsCancellationRequested) return;
        world.uis.ParentCanvas = scene.parentCanvas = screen.Get<Canvas>();
        scene.assemblingUI = screen.GetInTree<AssemblingUI>(includeInactive: true);
        scene.settingsUI = screen.GetInTree<SettingsUI>(includeInactive: true);
        scene.assemblingUI?.Close();
    }
}
