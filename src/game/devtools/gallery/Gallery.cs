namespace Kestrum;

/// <summary>Shows every model with its name, group by group, so that a mistake in one is seen at once. What is too large for the hall stands there as a small copy.</summary>
public sealed class Gallery : Component, IEveryFrame
{
    const string Folder = "models";
    const float HighestPlate = 2.4f, ReadableFrom = 10;

    /// <summary>A file belongs to the first group with one of whose words its name begins.</summary>
    public List<GalleryGroup> groups = [];
    public Template plate = null!;

    /// <summary>In metres.</summary>
    public float rowLength = 60, gap = 1.4f, largest = 14;

    readonly List<Transform> plates = [];
    float row, edge, depth;

    protected override void OnCreated()
    {
        foreach (GalleryGroup group in groups)
        {
            NextRow();
            foreach (string model in Stage.Content.ListModels(Folder).Where(path => GroupOf(path) == group)) Show(model, group);
        }
    }

    /// <summary>From afar, hundreds of names would hide what they name.</summary>
    public void EveryFrame(float seconds)
    {
        Vector3 eye = Stage.Drawing.Camera?.Transform.Position ?? default;
        foreach (Transform one in plates) one.Object.Active = Vector3.Distance(one.Position, eye) < ReadableFrom * one.LocalScale.X;
    }

    GalleryGroup? GroupOf(string path) => groups.Find(group => group.begins.Exists(word => path.StartsWith($"{Folder}/{word}", StringComparison.Ordinal)));

    void Show(string path, GalleryGroup group)
    {
        SceneObject shown = Stage.Content.Template(path).Spawn(Object);
        string name = path[(Folder.Length + 1)..];
        if (!group.apart)
        {
            Place(shown, name);
            if (group.explodes) shown.Add(new ExplodingModel());
            return;
        }
        foreach (SceneObject thing in shown.Children.ToArray())
            if (BoundsOf(thing) != null)
            {
                thing.SetParent(Object, keepWorldPose: false);
                Place(thing, $"{name}/{thing.Name}");
            }
    }

    void Place(SceneObject thing, string name)
    {
        thing.Transform.LocalPosition = Vector3.Zero;
        if (BoundsOf(thing) is not { } own) return;
        float scale = MathF.Min(1, largest / MathF.Max(own.Size.X, own.Size.Z));
        thing.Transform.LocalScale *= scale;
        Vector3 size = own.Size * scale, from = (own.Min - Transform.Position) * scale;
        if (edge > 0 && edge + size.X > rowLength) NextRow();
        thing.Transform.LocalPosition = new Vector3(edge - from.X, MathF.Max(0, -from.Y), row - from.Z);

        SceneObject label = plate.Spawn(Object);
        label.Transform.LocalPosition = new Vector3(edge + size.X / 2, MathF.Min(size.Y, HighestPlate) + 0.3f, row - 0.5f);
        // What is large is looked at from further away.
        label.Transform.LocalScale = new Vector3(Math.Clamp(MathF.Max(size.X, size.Y) * 0.8f, 0.8f, 3));
        plates.Add(label.Transform);
        label.GetInTree<Label>()!.Text = scale < 1 ? $"{name}  1:{1 / scale:0.#}" : name;
        edge += size.X + gap;
        depth = MathF.Max(depth, size.Z);
    }

    void NextRow()
    {
        row += depth + (depth > 0 ? gap * 2 : 0);
        (edge, depth) = (0, 0);
    }

    static Bounds? BoundsOf(SceneObject thing)
    {
        List<MeshView> views = [];
        thing.GetInTree(views, includeInactive: true);
        Bounds? all = null;
        foreach (MeshView view in views)
            if (view.Mesh is { Vertices.Length: > 0 } mesh)
            {
                Bounds box = mesh.Bounds.Placed(view.Transform.ToWorld);
                all = all?.With(box) ?? box;
            }
        return all;
    }
}

[Authored]
public sealed class GalleryGroup
{
    [KeyField] public string name = "";
    public List<string> begins = [];

    /// <summary>Each file holds many things that have nothing to do with each other.</summary>
    public bool apart;
    public bool explodes;
}
