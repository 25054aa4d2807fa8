namespace Kestrum;

/// <summary>What would stand before a car while one looks at all its sides. It is only not seen: others may lie on it.</summary>
public sealed class ThingsInTheWay(List<SceneObject> things)
{
    readonly List<MeshView> hidden = [];

    public void Hide()
    {
        List<MeshView> views = [];
        foreach (SceneObject thing in things) thing.GetInTree(views);
        foreach (MeshView view in views)
        {
            if (!view.Enabled) continue;
            view.Enabled = false;
            hidden.Add(view);
        }
    }

    public void Show()
    {
        foreach (MeshView view in hidden)
            if (view.IsAlive()) view.Enabled = true;
        hidden.Clear();
    }
}
