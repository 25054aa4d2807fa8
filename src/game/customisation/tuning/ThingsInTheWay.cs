namespace Kestrum;

/// <summary>What would stand before a car while one looks at all its sides. It is only not seen, with the shade below it: others may lie on it.</summary>
public sealed class ThingsInTheWay(List<SceneObject> things)
{
    readonly List<Component> hidden = [];

    public void Hide()
    {
        List<MeshView> views = [];
        List<SoftShade> shades = [];
        foreach (SceneObject thing in things)
        {
            thing.GetInTree(views);
            thing.GetInTree(shades);
        }
        foreach (Component seen in views.Concat<Component>(shades))
        {
            if (!seen.Enabled) continue;
            seen.Enabled = false;
            hidden.Add(seen);
        }
    }

    public void Show()
    {
        foreach (Component seen in hidden)
            if (seen.IsAlive()) seen.Enabled = true;
        hidden.Clear();
    }
}
