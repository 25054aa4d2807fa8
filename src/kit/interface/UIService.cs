namespace Kestrum;

/// <summary>Brings screens and popups when they are needed: "ui_shop" is the file content/ui/ui_shop.jsonc.</summary>
public sealed class UIService
{
    /// <summary>Of the loaded scene; what is spawned comes below it.</summary>
    public Canvas? ParentCanvas { get; set; }

    public static string GetPath(string id) => "ui/" + id;

    /// <summary>Not yet active: its owner shows it. Null when there is no such screen, which the log explains.</summary>
    public async Task<T?> Spawn<T>(string id) where T : Component
    {
        if (string.IsNullOrEmpty(id)) return Fail<T>("[UIService] Spawn() called with null or empty id");
        Stage stage = Stage.Current;
        if (!stage.Content.Has(GetPath(id))) return Fail<T>($"[UIService] Could not find UI template for id '{id}'. Expected at {GetPath(id)}");

        Template screen = stage.Content.Template(GetPath(id));
        SceneObject? made = ParentCanvas.IsAlive() ? await stage.Scenes.SpawnAsync(screen, ParentCanvas.Object) : screen.Spawn();
        if (made == null) return null; // he has gone elsewhere meanwhile
        made.Active = false;
        if (made.Get<T>() is { } component)
        {
            // To fill it for the first time takes as long as to make it, and both together would be seen.
            await stage.Tasks.NextFrame();
            return component;
        }
        made.Destroy();
        return Fail<T>($"[UIService] Template '{id}' missing component of type {typeof(T).Name}");
    }

    static T? Fail<T>(string message) where T : Component
    {
        Stage.Current.Log.Error(message);
        return null;
    }
}
