using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Schema2;

namespace Kestrum.Platform;

/// <summary>Reads lists of numbers as a whole: asking a model file for them one by one takes many times as long.</summary>
static class ModelNumbers
{
    /// <summary>Vectors of two, three or four numbers. Colours without an opacity are opaque.</summary>
    public static T[]? Vectors<T>(Accessor? list) where T : unmanaged
    {
        if (list == null) return null;
        var made = new T[list.Count];
        Span<float> numbers = MemoryMarshal.Cast<T, float>(made.AsSpan());
        if (list.Count == 0) return made;
        int width = numbers.Length / made.Length, given = list.Dimensions switch { DimensionType.VEC2 => 2, DimensionType.VEC3 => 3, _ => 4 };
        if (given < width) numbers.Fill(1);
        switch (list.Encoding)
        {
            case EncodingType.BYTE: Fill<sbyte>(list, numbers, width, given, sbyte.MaxValue); break;
            case EncodingType.UNSIGNED_BYTE: Fill<byte>(list, numbers, width, given, byte.MaxValue); break;
            case EncodingType.SHORT: Fill<short>(list, numbers, width, given, short.MaxValue); break;
            case EncodingType.UNSIGNED_SHORT: Fill<ushort>(list, numbers, width, given, ushort.MaxValue); break;
            default: Fill<float>(list, numbers, width, given, 1); break;
        }
        return made;
    }

    /// <summary>The corners of triangles, in the order of the file.</summary>
    public static int[] Corners(MeshPrimitive part)
    {
        if (part.IndexAccessor is not { } list) return [.. Enumerable.Range(0, part.GetVertexAccessor("POSITION").Count)];
        ReadOnlySpan<byte> bytes = BytesOf(list);
        var corners = new int[list.Count];
        switch (list.Encoding)
        {
            case EncodingType.UNSIGNED_BYTE: for (int i = 0; i < corners.Length; i++) corners[i] = bytes[i]; break;
            case EncodingType.UNSIGNED_SHORT: for (int i = 0; i < corners.Length; i++) corners[i] = MemoryMarshal.Read<ushort>(bytes[(i * 2)..]); break;
            default: MemoryMarshal.Cast<byte, int>(bytes)[..corners.Length].CopyTo(corners); break;
        }
        return corners;
    }

    static void Fill<T>(Accessor list, Span<float> numbers, int width, int given, float most) where T : unmanaged, INumber<T>
    {
        ReadOnlySpan<byte> bytes = BytesOf(list);
        int step = list.SourceBufferView.ByteStride, size = Marshal.SizeOf<T>();
        if (step == 0) step = given * size;
        float unit = list.Normalized ? 1 / most : 1;
        for (int i = 0, to = 0; to < numbers.Length; i += step, to += width)
        {
            ReadOnlySpan<T> one = MemoryMarshal.Cast<byte, T>(bytes.Slice(i, given * size));
            for (int part = 0; part < one.Length && part < width; part++) numbers[to + part] = float.CreateTruncating(one[part]) * unit;
        }
    }

    static ReadOnlySpan<byte> BytesOf(Accessor list) => list.SourceBufferView.Content.AsSpan(list.ByteOffset);
}
