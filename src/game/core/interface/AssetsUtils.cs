/*
 * Spawns templates under a parent one frame after the call; when there is none to spawn it logs an
 * error and returns null, which callers must handle.
 */
namespace Kestrum;

public static class AssetsUtils
{
    /// <summary>Active, as the template is.</summary>
    public static async Task<T?> SpawnTemplate<T>(Template? template, SceneObject? parent) where T : Component
    {
        if (template == null)
        {
            Stage.Current.Log.Error("Cannot spawn null template");
            return null;
        }
        await Stage.Current.Tasks.NextFrame();
        return template.Spawn<T>(parent);
    }

    public static async Task<T?> SpawnTemplateFromPath<T>(string path, SceneObject? parent) where T : Component
    {
        await Stage.Current.Tasks.NextFrame();
        Content content = Stage.Current.Content;
        // Looked up after the wait, so content that appears during that frame still counts.
        if (content.Has(path)) return content.Template(path).Spawn<T>(parent);
        Stage.Current.Log.Error($"Could not load template from path: {path}");
        return null;
    }
}
