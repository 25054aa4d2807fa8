namespace Kestrum.Platform;

/// <summary>
/// Lets everything that shows a mesh of a changed model show the new one. Parts of cars are long gone from the tree
/// they came in, so they are found by what they show.
/// </summary>
static class MeshExchange
{
    public static void Run(SceneObject before, SceneObject after, IEnumerable<SceneObject> roots)
    {
        Dictionary<Mesh, Mesh> renewed = [];
        Pair(before, after, renewed);
        HashSet<Mesh> arrived = [.. renewed.Values];
        List<MeshView> views = [];
        foreach (SceneObject root in roots) root.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
        {
            if (view.Mesh == null) continue;
            if (renewed.TryGetValue(view.Mesh, out Mesh? mesh)) view.Mesh = mesh;
            else if (!arrived.Contains(view.Mesh)) continue;
            view.Object.Get<MeshCollider>()?.FollowMesh();
        }
    }

    static void Pair(SceneObject before, SceneObject after, Dictionary<Mesh, Mesh> renewed)
    {
        if (before.Get<MeshView>()?.Mesh is { } old && after.Get<MeshView>()?.Mesh is { } mesh) renewed.TryAdd(old, mesh);
        foreach (SceneObject child in before.Children)
            if (after.Children.FirstOrDefault(other => other.Name == child.Name) is { } twin)
                Pair(child, twin, renewed);
    }
}
