using System.Collections;

namespace Kestrum.Platform;

/// <summary>The simpler shapes of one mesh as they lie in a file, each read when somebody is far enough away to see it.</summary>
sealed class StoredShapes(byte[] madeFrom, byte[][] steps) : IReadOnlyList<SimplerShape?>
{
    /// <summary>The fingerprint of the mesh that they were made for.</summary>
    public byte[] MadeFrom => madeFrom;
    public IReadOnlyList<byte[]> Steps => steps;
    public int Count => steps.Length;
    public SimplerShape? this[int step] => steps[step].Length == 0 ? null : SimplerShape.Read(new BinaryReader(new MemoryStream(steps[step])));

    public static StoredShapes Make(Mesh mesh, byte[] fingerprint) => new(fingerprint, [.. MeshLevels.Make(mesh).Select(Write)]);

    public IEnumerator<SimplerShape?> GetEnumerator() => Enumerable.Range(0, Count).Select(step => this[step]).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static byte[] Write(SimplerShape? shape)
    {
        var bytes = new MemoryStream();
        shape?.Write(new BinaryWriter(bytes));
        return bytes.ToArray();
    }
}
