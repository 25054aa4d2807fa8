namespace Kestrum.Platform;

/// <summary>
/// Things so wide that one end is near while the other is far, such as the ground, come in tiles. Each tile lies in a file
/// several times, as "hill lod 0", "hill lod 1" and so on, with the "distance" from which it takes over from the one before.
/// </summary>
static class DetailLevels
{
    const string Mark = " lod ";

    public static void Join(SceneObject model)
    {
        var levels = new Dictionary<string, MeshView>();
        foreach (SceneObject node in model.Children)
            if (node.Name.Contains(Mark) && node.Get<MeshView>() is { } view)
                levels[node.Name] = view;

        foreach ((string name, MeshView view) in levels)
        {
            int at = name.LastIndexOf(Mark, StringComparison.Ordinal) + Mark.Length;
            view.ShownFrom = DistanceOf(view);
            if (levels.TryGetValue($"{name[..at]}{int.Parse(name[at..]) + 1}", out MeshView? next)) view.ShownUntil = DistanceOf(next);
        }
    }

    static float DistanceOf(MeshView view) => view.Object.Get<Extras>()?.Number("distance") ?? 0;
}
