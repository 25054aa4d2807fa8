/*
 * Gathers once, on creation, the material changes for the named slots of all meshes in its tree,
 * inactive ones too, so that Paint only has to set their color.
 */
namespace Kestrum;

/// <summary>What of a car wears the owner's color.</summary>
public sealed class TrafficColorView : Component
{
    public List<string> slots = ["paint_color", "paint_inner"];

    readonly List<MaterialChange> looks = new(40);

    public void Paint(Color color)
    {
        foreach (MaterialChange look in looks) look.Color = color;
    }

    protected override void OnCreated()
    {
        List<MeshView> views = [];
        Object.GetInTree(views, includeInactive: true);
        // A slot found only in the mesh's Far version counts as well.
        foreach (MeshView view in views)
            foreach (string slot in slots)
                if (view.Mesh?.Slots.Any(known => known.Name == slot) == true || view.Mesh?.Far?.Slots.Any(known => known.Name == slot) == true)
                    looks.Add(view.Change(slot));
    }
}
