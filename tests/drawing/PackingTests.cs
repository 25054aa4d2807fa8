/*
 * Packs the models of a small content folder on disk and compares them with what was there before.
 * One model is fresh and the other already packed, so both ways through Drawing.PackModels are
 * taken. Content is opened anew for each look, because the files change in between.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public class PackingTests
{
    [Fact]
    public void PackingKeepsAModelAsItIsAndAddsItsSimplerShapes()
    {
        string real = Path.Combine(Kestrum.ContentFolder.Find(), "models", "festive.glb");
        using var folder = new ContentFolder(("scenes/yard.jsonc", """{ "+car": { "use": "models/car" }, "+tree": { "use": "models/festive" } }"""));
        folder.Write("models/car.glb", ModelFile.Write());
        folder.Copy(real, "models/festive.glb");
        MeshVertex[] before = MeshOf("models/car", 0).Vertices.ToArray();
        // Single, since only the car still needs packing.
        Assert.Contains("--pack-models", Assert.Single(Open().Check()).Message);

        Drawing.PackModels(Open(), folder.Folder);

        Assert.Empty(Open().Check());
        Assert.Equal(File.ReadAllBytes(real), File.ReadAllBytes(Path.Combine(folder.Folder, "models", "festive.glb"))); // it was packed before
        Assert.Equal(before, MeshOf("models/car", 0).Vertices.ToArray());
        Mesh tree = MeshOf("models/festive", 0);
        // Asked for a fiftieth of the model's diagonal, it must give at most half the indices, but
        // at least 12, which are four triangles.
        Assert.InRange(tree.Levels.For(tree.Bounds.Size.Length() / 50).Triangles.Length, 12, tree.Triangles.Length / 2);

        Content Open()
        {
            Content content = folder.Open();
            Drawing.Register(content);
            return content;
        }

        Mesh MeshOf(string model, int number)
        {
            using var test = new TestStage(Open());
            List<MeshView> views = [];
            test.Stage.Content.Template(model).Root.GetInTree(views, includeInactive: true);
            return views[number].Mesh!;
        }
    }
}
