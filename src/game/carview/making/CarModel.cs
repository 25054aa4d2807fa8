namespace Kestrum;

/// <summary>The model of a car while it is being made into one, with everything its maker noted on it.</summary>
public sealed class CarModel
{
    readonly Dictionary<string, SceneObject> nodes = [];
    readonly List<Extras> notes = [];

    /// <summary>
    /// The scene's object gets one child, the car itself, which carries everything visible below it: once a car drives,
    /// what one sees follows the body smoothly instead of hanging on it.
    /// </summary>
    public CarModel(SceneObject root, ECarID carId, CarPartsConfig config)
    {
        (Root, CarId, Config) = (root, carId, config);
        root.GetInTree(notes, includeInactive: true);
        AddNodes(root);

        SceneObject[] model = [.. root.Children];
        SceneObject car = root.AddChild("body"), visible = car.AddChild("visible");
        foreach (SceneObject node in model) node.SetParent(visible, keepWorldPose: false);
        Views = root.GetOrAdd<CarPartsViews>();
        View = car.Add(new CarView { carId = carId, visibleRoot = visible });
        (Views.carId, Views.carView) = (carId, View);
    }

    public SceneObject Root { get; }
    public ECarID CarId { get; }
    public CarPartsConfig Config { get; }
    public CarPartsViews Views { get; }
    public CarView View { get; }
    public SceneObject Visible => View.visibleRoot;

    public Color? Paint { get; init; }
    public float Metallic { get; init; }

    /// <summary>By place.</summary>
    public Dictionary<string, MainCarPart> Parts { get; } = [];

    /// <summary>By the name it has in the model.</summary>
    public SceneObject? Find(string name) => nodes.GetValueOrDefault(name);

    /// <summary>All that have such a "kind", such as "seat".</summary>
    public IEnumerable<Extras> OfKind(string kind) => notes.Where(note => note.Text("kind") == kind);

    void AddNodes(SceneObject at)
    {
        foreach (SceneObject child in at.Children)
        {
            nodes.TryAdd(child.Name, child);
            AddNodes(child);
        }
    }
}
