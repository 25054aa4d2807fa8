/*
 * Compares the places configured for a car with the named nodes of its model, in both directions,
 * and adds a complaint for each mismatch rather than stopping at the first. The index of nodes is
 * filled first because both passes read it. The second pass looks only at nodes whose notes have
 * "screws", so plain scenery passes.
 */
namespace Kestrum;

/// <summary>Proves that a model has what the rules of its car speak of, and nothing that they don't.</summary>
sealed class CarModelCheck(SceneObject model, CarPartsConfig parts, Complaints complaints)
{
    // In metres from the shape.
    const float FurthestPivot = 0.15f;

    readonly Dictionary<string, SceneObject> nodes = [];

    public void Run()
    {
        AddNodes(model);
        var places = new HashSet<string>();
        foreach (CarDetailStateConfig place in parts.partsConfigs)
        {
            places.Add(place.placeId);
            if (!nodes.TryGetValue(place.placeId, out SceneObject? node)) Complain($"the model has no '{place.placeId}', so this car could never be finished");
            else CheckPart(node, place);
        }
        foreach ((string name, SceneObject node) in nodes)
            if (node.Get<Extras>()?.Has("screws") == true && !places.Contains(name))
                Complain($"the model has a part '{name}', which is no place of this car; it would float there for ever");
    }

    void CheckPart(SceneObject node, CarDetailStateConfig place)
    {
        // Only direct children count, so a bolt nested deeper is missed: "hood.screw.1" must hang
        // right below "hood".
        int bolts = node.Children.Count(child => child.Name.StartsWith($"{place.placeId}.screw.", StringComparison.Ordinal));
        if (bolts != place.AmountOfInteractionForAssemble) Complain($"'{place.placeId}' has {bolts} bolts in the model, but {place.AmountOfInteractionForAssemble} by the rules");
        // Clamping the origin into the bounds gives the point of the box nearest to the pivot, and
        // a pivot inside gives distance 0. A box that starts 0.2 m away along X alone gives 0.2,
        // more than 0.15, and is reported.
        if (node.Get<MeshView>()?.Mesh is not { Pieces.Length: > 0 } mesh) Complain($"'{place.placeId}' has no hull in the model, so nobody could touch it");
        else if (Vector3.Distance(Vector3.Clamp(Vector3.Zero, mesh.Bounds.Min, mesh.Bounds.Max), Vector3.Zero) > FurthestPivot) Complain($"'{place.placeId}' has its pivot far outside of its shape, so it would turn and be held in the wrong place");
    }

    void Complain(string message) => complaints.Add("carId", message);

    void AddNodes(SceneObject at)
    {
        foreach (SceneObject child in at.Children)
        {
            // Of several nodes with one name the first met, parents before their children, is
            // kept.
            nodes.TryAdd(child.Name, child);
            AddNodes(child);
        }
    }
}
