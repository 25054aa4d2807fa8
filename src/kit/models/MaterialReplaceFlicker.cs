namespace Kestrum;

/// <summary>Lets models wear another material for a moment, such as one that glows.</summary>
public sealed class MaterialReplaceFlicker : ModelFlicker
{
    /// <summary>The name of the slots that change; the others stay as they are.</summary>
    [Authored] string slot = "";
    [Authored] Material flickMaterial = null!;

    readonly List<(MeshView View, List<Material> Normal, List<Material> Flick)> worn = [];

    protected override void Remember(MeshView view) =>
        worn.Add((view, view.Materials, [.. view.Mesh!.Slots.Select((one, index) => one.Name == slot ? flickMaterial : view.MaterialOf(index))]));

    protected override void ShowFlick()
    {
        foreach ((MeshView view, _, List<Material> flick) in worn) view.Materials = flick;
    }

    protected override void ShowNormal()
    {
        foreach ((MeshView view, List<Material> normal, _) in worn) view.Materials = normal;
    }

    protected override void Forget() => worn.Clear();
}
