using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Gives a model the colliders that its maker noted on it: boxes of kind "solid" and meshes of kind "solid mesh". A noted
/// "surface" is a file in the folder "surfaces".
/// </summary>
public sealed class SolidParts : Component
{
    const string Surfaces = "surfaces/";

    /// <summary>For those without a note.</summary>
    public Surface? Surface;

    /// <summary>For landmarks without notes: all that shows is solid, as simple as it looks from afar.</summary>
    public bool IsAsItLooks;

    /// <summary>Touched as if it had no hollows: below a ship's side or between its props a car would be stuck for good.</summary>
    public bool IsConvex;

    protected override void OnCreated()
    {
        if (IsAsItLooks) MakeSolidAsItLooks();
        List<Extras> noted = [];
        Object.GetInTree(noted, includeInactive: true);
        foreach (Extras notes in noted)
            if (ColliderFor(notes) is { } collider)
            {
                notes.Object.Layer = Object.Layer;
                collider.Surface = notes.Text("surface") is { Length: > 0 } name ? Stage.Content.Asset<Surface>(Surfaces + name) : Surface;
                notes.Object.Add(collider);
            }
    }

    void MakeSolidAsItLooks()
    {
        List<MeshView> views = [];
        Object.GetInTree(views, includeInactive: true);
        foreach (MeshView view in views)
        {
            if ((view.Mesh?.Far ?? view.Mesh) is not { Parts.Count: > 0 } mesh || mesh.Slots.All(static slot => slot.Material.StrandRadius > 0)) continue;
            view.Object.Layer = Object.Layer;
            view.Object.Add(new MeshCollider { Mesh = mesh.Solid, Surface = Surface, IsConvex = IsConvex });
        }
    }

    static Collider? ColliderFor(Extras notes) => notes.Text("kind") switch
    {
        // One with a use is room that something else needs, such as a raised car.
        "solid" when !notes.Has("use") => new BoxCollider { Size = Vector3.Abs(notes.Direction("size")) },
        "solid mesh" when notes.Object.Get<MeshView>()?.Mesh is { } mesh => new MeshCollider { Mesh = mesh.Solid },
        _ => null,
    };
}
