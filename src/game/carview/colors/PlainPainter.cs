namespace Kestrum;

/// <summary>For what does not wear the paint of the car, such as rims and plastic bumpers: it has a color of its own, or none.</summary>
public sealed class PlainPainter : MeshPainter
{
    const string Name = "own color";

    protected override string Varnished => data.Count > 0 ? data[0].slots[0] : Outside;

    /// <summary>Null when the part wears none of these materials.</summary>
    public static PlainPainter? Of(SceneObject part, IReadOnlyList<string> materials)
    {
        if (part.FindBelow(Name)?.Get<PlainPainter>() is { } known) return known;
        var views = new List<MeshView>();
        part.GetInTree(views, includeInactive: true);
        var data = new List<Data>();
        foreach (MeshView view in views)
            if (view.Mesh?.Slots.Select(static slot => slot.Name).Where(materials.Contains).Distinct().ToList() is { Count: > 0 } slots)
                data.Add(new Data { renderer = view, slots = slots });
        return data.Count == 0 ? null : part.AddChild(Name).Add(new PlainPainter { data = data });
    }
}
