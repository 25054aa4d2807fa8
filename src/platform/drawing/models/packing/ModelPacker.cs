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

        // Who adds one car must not have to rewrite all others: it takes what they have in common, and has the rest of its own.
        GlbFile[] users = [.. all.Except(models.Select(model => model.File)).Where(file => file.Buffers.Length > 1)];
        PackedBuffer shared = users.Length > 0 ? new(users[0].Buffers[1], users.SelectMany(PackedModel.SharedBy)) : Share(models, beside);
        foreach (PackedModel model in models) model.Write(shared, Path.GetFileName(beside));
    }

    static PackedBuffer Share(PackedModel[] models, string beside)
    {
        PackedBytes[] common = [.. models.SelectMany(model => model.Pieces.Distinct()).GroupBy(piece => piece).Where(uses => uses.Count() > 1).Select(uses => uses.Key)];
        int saved = models.Sum(model => model.Pieces.Distinct().Intersect(common).Sum(piece => piece.Length)) - common.Sum(piece => piece.Length);
        if (saved < LeastShared) return new([]);
        PackedBuffer shared = new(common);
        File.WriteAllBytes(beside, shared.Bytes);
        return shared;
    }
}
