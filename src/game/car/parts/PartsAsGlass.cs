/*
 * Hides the meshes of chosen parts while their ghosts show as glass. Add remembers which meshes it
 * switched off, and Clear switches just those on again and turns the ghosts off.
 */
namespace Kestrum;

/// <summary>Parts that somebody looks through, at what lies behind them.</summary>
public sealed class PartsAsGlass
{
    readonly List<MainCarPart> parts = [];
    readonly List<MeshView> views = [], hidden = [];

    public void Add(MainCarPart part, bool isWorkedAt = false)
    {
        part.ghost.ShowAsGlass(isWorkedAt);
        parts.Add(part);
        part.Object.GetInTree(views);
        foreach (MeshView view in views)
        {
            // A mesh that was off already stays out of the list, or Clear would turn it on. Bolts
            // and parts mounted on this one are left as they are.
            if (!view.Enabled || view.Object.Get<ScrewView>() != null || view.Object.GetUpwards<MainCarPart>() != part) continue;
            view.Enabled = false;
            hidden.Add(view);
        }
        views.Clear();
    }

    public bool Has(MainCarPart part) => parts.Contains(part);

    public void Clear()
    {
        foreach (MeshView view in hidden) view.Enabled = true;
        foreach (MainCarPart part in parts) part.ghost.TurnOff(toggleOriginal: false);
        hidden.Clear();
        parts.Clear();
    }
}
