/*
 * Turns the raw bytes of a model file's number lists into vectors or plain numbers. Read chooses
 * the stored number type by the list's kind and hands over to Fill, which walks the bytes and
 * converts each number to a float; All does this for a whole list into a new array. Corners goes
 * its own way, as indices must stay whole numbers.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>Reads lists of numbers from where they lie in a model file.</summary>
static class ModelNumbers
{
    /// <summary>Fills as many vectors as there is room for. Colours without an opacity are opaque.</summary>
    public static void Read<T>(GltfNumbers list, int first, Span<T> into) where T : unmanaged
    {
        Span<float> numbers = MemoryMarshal.Cast<T, float>(into);
        if (into.IsEmpty) return;
        // Floats in one T, such as 3 for a Vector3. An empty target has to leave before this
        // division.
        int width = numbers.Length / into.Length;
        // Must come before Fill, which leaves parts that the list lacks untouched: three numbers
        // read into a Vector4 end as (x, y, z, 1).
        if (list.Width < width) numbers.Fill(1);
        switch (list.Kind)
        {
            case GltfKind.SmallWhole: Fill<sbyte>(list, first, numbers, width, sbyte.MaxValue); break;
            case GltfKind.SmallPositive: Fill<byte>(list, first, numbers, width, byte.MaxValue); break;
            case GltfKind.Short: Fill<short>(list, first, numbers, width, short.MaxValue); break;
            case GltfKind.ShortPositive: Fill<ushort>(list, first, numbers, width, ushort.MaxValue); break;
            default: Fill<float>(list, first, numbers, width, 1); break;
        }
    }

    public static T[] All<T>(GltfNumbers list) where T : unmanaged
    {
        var made = new T[list.Count];
        Read(list, 0, made.AsSpan());
        return made;
    }

    /// <summary>The corners of triangles, in the order of the file.</summary>
    public static void Corners(GltfNumbers list, Span<int> into)
    {
        ReadOnlySpan<byte> bytes = list.Bytes.Span;
        switch (list.Kind)
        {
            case GltfKind.SmallPositive: for (int i = 0; i < into.Length; i++) into[i] = bytes[i]; break;
            case GltfKind.ShortPositive: for (int i = 0; i < into.Length; i++) into[i] = MemoryMarshal.Read<ushort>(bytes[(i * 2)..]); break;
            default: MemoryMarshal.Cast<byte, int>(bytes)[..into.Length].CopyTo(into); break;
        }
    }

    static void Fill<T>(GltfNumbers list, int first, Span<float> numbers, int width, float most) where T : unmanaged, INumber<T>
    {
        // Without a step of its own the list is packed tightly: three ushorts take 6 bytes, so
        // first = 2 starts at byte 12.
        int size = Marshal.SizeOf<T>(), step = list.Step > 0 ? list.Step : list.Width * size;
        // Shares are divided by the type's largest value, so a byte of 255 becomes 1.
        float unit = list.AreShares ? 1 / most : 1;
        ReadOnlySpan<byte> bytes = list.Bytes.Span[(first * step)..];
        for (int i = 0, to = 0; to < numbers.Length; i += step, to += width)
        {
            ReadOnlySpan<T> one = MemoryMarshal.Cast<byte, T>(bytes.Slice(i, list.Width * size));
            for (int part = 0; part < one.Length && part < width; part++) numbers[to + part] = float.CreateTruncating(one[part]) * unit;
        }
    }
}
