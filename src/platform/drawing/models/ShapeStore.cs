namespace Kestrum.Platform;

/// <summary>
/// Remembers simpler shapes of what no model file brings, such as walls shaped by the game, from one start to the next,
/// beside its program. Making them leaves much to clear away, which would show as uneven frames.
/// </summary>
static class ShapeStore
{
    static readonly string folder = Prepare();

    public static SimplerShape[] Simplify(Mesh mesh, float[] errors)
    {
        string file = FileOf(mesh, errors);
        if (Read(file) is { } known) return known;
        SimplerShape[] made = Simplifier.Simplify(mesh, errors);
        Write(file, made);
        return made;
    }

    public static string FileOf(Mesh mesh, float[] errors) => Path.Combine(folder, Convert.ToHexString(Simplifier.Fingerprint(mesh, errors)));

    /// <summary>Another build may simplify in another way, so each has a folder of its own; those of older ones go.</summary>
    static string Prepare()
    {
        string all = Path.Combine(AppContext.BaseDirectory, "shapes"), own = Path.Combine(all, typeof(ShapeStore).Module.ModuleVersionId.ToString("N"));
        try
        {
            if (!Directory.Exists(own) && Directory.Exists(all)) Directory.Delete(all, recursive: true);
            Directory.CreateDirectory(own);
        }
        catch (Exception problem) when (IsOfDisk(problem)) { }
        return own;
    }

    // A folder that cannot be written or a broken file costs time, no more.
    static bool IsOfDisk(Exception problem) => problem is IOException or UnauthorizedAccessException;

    static SimplerShape[]? Read(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            using var reader = new BinaryReader(File.OpenRead(file));
            var shapes = new SimplerShape[reader.ReadInt32()];
            for (int i = 0; i < shapes.Length; i++) shapes[i] = SimplerShape.Read(reader);
            return shapes;
        }
        catch (Exception problem) when (IsOfDisk(problem))
        {
            return null;
        }
    }

    static void Write(string file, SimplerShape[] shapes)
    {
        // Several games may run at once; each file is there as a whole or not at all.
        string half = $"{file}.{Environment.ProcessId}";
        try
        {
            using (var writer = new BinaryWriter(File.Create(half)))
            {
                writer.Write(shapes.Length);
                foreach (SimplerShape shape in shapes) shape.Write(writer);
            }
            File.Move(half, file, overwrite: true);
        }
        catch (Exception problem) when (IsOfDisk(problem)) { }
    }
}
