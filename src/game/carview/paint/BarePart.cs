namespace Kestrum;

/// <summary>Bumpers of plastic come without paint, and get dirty all the same.</summary>
static class BarePart
{
    /// <summary>In pixels, for what is hardly ever larger than a bumper.</summary>
    public const int PictureSize = 512;

    static readonly string[] wearable = ["plastic_black", "rubber", "gloss_black"];

    /// <summary>Lets it wear paint over its plastic. False when it has none.</summary>
    public static bool MakePaintable(SceneObject part)
    {
        if (part.Get<MeshView>() is not { Mesh: { } mesh } view) return false;
        string bare = mesh.Slots[mesh.Parts.MaxBy(piece => piece.Count).Slot].Name;
        if (!wearable.Contains(bare)) return false;
        view.Mesh = SpreadMesh.Make(mesh, bare, MeshPainter.Outside);
        // Its grain was made for another picture.
        view.Change(MeshPainter.Outside).Relief = 0;
        part.Add(new MeshPainter { data = [new MeshPainter.Data { renderer = view, slots = [MeshPainter.Outside] }] });
        return true;
    }
}
