namespace Kestrum.Platform;

/// <summary>
/// Rewrites model files so that they take little room and load fast, in ways that other tools still open, and writes down
/// their simpler shapes. What several files of a family have in common, such as the engines of all cars, lies once in a
/// file beside them. Whatever is packed already stays as it is.
/// </summary>
static class ModelPacker
{
    /// <summary>Less is not worth a file of its own.</summary>
    const int LeastShared = 1_000_000;

    public static void Pack(Content content, string folder)
    {
        var pictures = new ModelPictures();
        foreach (IGrouping<string, string> family in Directory.GetFiles(folder, "*" + Model.Ending).Order(StringComparer.Ordinal).GroupBy(ModelFiles.FamilyOf))
        {
            Pack([.. family], family.Key + ".bin");
            SceneObject[] roots = [.. family.Where(Model.IsWhole).Select(file => Model.Open(file, pictures).Finish(content))];
            if (!roots.All(ModelShapes.AreOfToday)) ModelShapes.Write(family.Key, roots);
        }
    }

    static void Pack(string[] files, string beside)
    {
        GlbFile[] all = [.. files.AsParallel().AsOrdered().Select(GlbFile.Read)];
        PackedModel[] models = [.. all.Where(file => !PackedModel.IsPacked(file)).AsParallel().AsOrdered().Select(file => new PackedModel(file))];
        if (models.Length == 0) return;

        PackedBytes[] common = [];
        // Who adds one car must not have to rewrite all others: it has everything of its own until they are built anew together.
        if (all.Except(models.Select(model => model.File)).All(file => file.Buffers.Length == 1))
        {
            common = [.. models.SelectMany(model => model.Pieces.Distinct()).GroupBy(piece => piece).Where(uses => uses.Count() > 1).Select(uses => uses.Key)];
            int saved = models.Sum(model => model.Pieces.Distinct().Intersect(common).Sum(piece => piece.Length)) - common.Sum(piece => piece.Length);
            if (saved < LeastShared) common = [];
            else File.WriteAllBytes(beside, new PackedBuffer(common).Bytes);
        }
        PackedBuffer shared = new(common);
        foreach (PackedModel model in models) model.Write(shared, Path.GetFileName(beside));
    }
}
