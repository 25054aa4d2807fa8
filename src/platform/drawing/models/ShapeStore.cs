using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Kestrum.Platform;

/// <summary>
/// Remembers simpler shapes from one start of the game to the next, beside its program. Making those of a car takes seconds
/// and leaves much to clear away, which would show as uneven frames.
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

    /// <summary>Equal for equal meshes, whatever file they come from.</summary>
    public static string FileOf(Mesh mesh, float[] errors)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(MemoryMarshal.AsBytes(mesh.Vertices));
        hash.AppendData(MemoryMarshal.AsBytes(mesh.Triangles));
        if (mesh.Skin != null) hash.AppendData(MemoryMarshal.AsBytes<Pull>(mesh.Skin.Pulls));
        hash.AppendData(MemoryMarshal.AsBytes<MeshPart>([.. mesh.Parts]));
        hash.AppendData(MemoryMarshal.AsBytes<float>([.. mesh.Slots.Select(slot => slot.Material.ClearCoat), .. errors]));
        return Path.Combine(folder, Convert.ToHexString(hash.GetHashAndReset().AsSpan(0, 16)));
    }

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
            for (int i = 0; i < shapes.Length; i++) shapes[i] = new SimplerShape(Many<int>(reader), Many<int>(reader), Many<MeshPart>(reader));
            return shapes;
        }
        catch (Exception problem) when (IsOfDisk(problem))
        {
            return null;
        }

        static T[] Many<T>(BinaryReader reader) where T : unmanaged
        {
            var list = new T[reader.ReadInt32()];
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(list.AsSpan()));
            return list;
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
                foreach (SimplerShape shape in shapes)
                {
                    Put<int>(writer, shape.Corners);
                    Put<int>(writer, shape.Triangles);
                    Put<MeshPart>(writer, shape.Parts);
                }
            }
            File.Move(half, file, overwrite: true);
        }
        catch (Exception problem) when (IsOfDisk(problem)) { }

        static void Put<T>(BinaryWriter writer, ReadOnlySpan<T> list) where T : unmanaged
        {
            writer.Write(list.Length);
            writer.Write(MemoryMarshal.AsBytes(list));
        }
    }
}
