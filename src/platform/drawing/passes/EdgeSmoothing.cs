using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// What smooth.glsl does, for machines without a card: there a shader costs as much where no edge is. This looks at 32 pixels at
/// once, and mixes only those at edges.
/// </summary>
sealed unsafe class EdgeSmoothing(Gpu gpu) : IDisposable
{
    const int AtOnce = 32;

    // Pixels there lack a neighbour.
    const int Border = 1;

    uint* picture, smooth;
    byte* brightness;
    int* found;
    int width, height;

    public static bool IsPossible => Avx2.IsSupported;

    /// <summary>From one target into another of the same size, whose first row is then the upper one: so does a window keep it.</summary>
    public void Draw(Target from, Target to)
    {
        if ((from.Width, from.Height) != (width, height)) Resize(from.Width, from.Height);
        from.Begin();
        gpu.Gl.ReadPixels(0, 0, (uint)width, (uint)height, Target.Order, PixelType.UnsignedByte, picture);
        TakeBrightness(0);
        for (int row = 0; row < height; row++)
        {
            // All at once for each row, while it is at hand: the whole picture is larger than what a processor keeps near.
            if (row + 1 < height) TakeBrightness(row + 1);
            NativeMemory.Copy(picture + row * width, RowOf(row), (nuint)width * sizeof(uint));
            if (row >= Border && row < height - Border) Smooth(row);
        }
        gpu.Gl.ActiveTexture(TextureBinder.Spare);
        gpu.Gl.BindTexture(TextureTarget.Texture2D, to.Color);
        gpu.Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, 0, (uint)width, (uint)height, Target.Order, PixelType.UnsignedByte, smooth);
    }

    public void Dispose()
    {
        NativeMemory.AlignedFree(picture);
        NativeMemory.AlignedFree(smooth);
        NativeMemory.AlignedFree(brightness);
        NativeMemory.AlignedFree(found);
    }

    void Resize(int width, int height)
    {
        Dispose();
        (this.width, this.height) = (width, height);
        // Looking at many pixels at once reaches past the last one.
        nuint pixels = (nuint)(width * height + 2 * AtOnce);
        picture = (uint*)NativeMemory.AlignedAlloc(pixels * sizeof(uint), 64);
        smooth = (uint*)NativeMemory.AlignedAlloc(pixels * sizeof(uint), 64);
        brightness = (byte*)NativeMemory.AlignedAlloc(pixels, 64);
        found = (int*)NativeMemory.AlignedAlloc((nuint)(width + 2 * AtOnce) * sizeof(int), 64);
        NativeMemory.Clear(picture, pixels * sizeof(uint));
    }

    uint* RowOf(int row) => smooth + (height - 1 - row) * width;

    /// <summary>It lies in the opacity.</summary>
    void TakeBrightness(int row)
    {
        for (int i = row * width; i < (row + 1) * width; i += AtOnce)
        {
            uint* from = picture + i;
            Vector256<ushort> first = Vector256.Narrow(Vector256.Load(from) >>> 24, Vector256.Load(from + 8) >>> 24);
            Vector256<ushort> second = Vector256.Narrow(Vector256.Load(from + 16) >>> 24, Vector256.Load(from + 24) >>> 24);
            Vector256.Narrow(first, second).Store(brightness + i);
        }
    }

    void Smooth(int row)
    {
        var least = Vector256.Create((byte)8);
        byte* line = brightness + row * width;
        int count = 0;
        for (int column = Border; column < width - Border; column += AtOnce)
        {
            byte* here = line + column, below = here - width, above = here + width;
            Vector256<byte> middle = Vector256.Load(here), left = Vector256.Load(here - 1), right = Vector256.Load(here + 1);
            Vector256<byte> down = Vector256.Load(below), up = Vector256.Load(above);
            Vector256<byte> toLeft = Mean(middle, left), toRight = Mean(middle, right);
            Vector256<byte> a = Mean(toLeft, Mean(down, Vector256.Load(below - 1))), b = Mean(toRight, Mean(down, Vector256.Load(below + 1)));
            Vector256<byte> c = Mean(toLeft, Mean(up, Vector256.Load(above - 1))), d = Mean(toRight, Mean(up, Vector256.Load(above + 1)));
            Vector256<byte> darkest = Vector256.Min(middle, Vector256.Min(Vector256.Min(a, b), Vector256.Min(c, d)));
            Vector256<byte> brightest = Vector256.Max(middle, Vector256.Max(Vector256.Max(a, b), Vector256.Max(c, d)));
            Vector256<byte> step = brightest - darkest;
            // A tenth of the brightness, or nearly.
            Vector256<byte> enough = Vector256.Max(least, (brightest >>> 4) + (brightest >>> 5));
            uint edges = Vector256.Equals(Vector256.Max(step, enough), step).ExtractMostSignificantBits();
            if (width - Border - column < AtOnce) edges &= (1u << width - Border - column) - 1;
            for (; edges != 0; edges &= edges - 1) found[count++] = column + BitOperations.TrailingZeroCount(edges);
        }

        for (int i = 0; i < 8; i++) found[count + i] = Border;
        for (int i = 0; i < count; i += 8)
        {
            Vector256<int> columns = Vector256.Load(found + i);
            Vector256<uint> mixed = Mixed(columns, row);
            for (int k = 0; k < 8 && i + k < count; k++) RowOf(row)[found[i + k]] = mixed[k];
        }
    }

    static Vector256<byte> Mean(Vector256<byte> a, Vector256<byte> b) => (a & b) + ((a ^ b) >>> 1);

    /// <summary>Eight pixels of a row, along their edges: near by, and twice as wide where that stays between the brightnesses round here.</summary>
    Vector256<uint> Mixed(Vector256<int> x, int y)
    {
        Vector256<int> here = x + Vector256.Create(y * width), middle = Brightness(here), left = middle + Brightness(here - Vector256<int>.One), right = middle + Brightness(here + Vector256<int>.One);
        Vector256<int> below = here - Vector256.Create(width), above = here + Vector256.Create(width), down = Brightness(below), up = Brightness(above);
        Vector256<int> a = left + down + Brightness(below - Vector256<int>.One), b = right + down + Brightness(below + Vector256<int>.One);
        Vector256<int> c = left + up + Brightness(above - Vector256<int>.One), d = right + up + Brightness(above + Vector256<int>.One);

        Vector256<float> along = Vector256.ConvertToSingle(c + d - a - b), upwards = Vector256.ConvertToSingle(a + c - b - d);
        Vector256<float> scale = Vector256.Min(Vector256.Abs(along), Vector256.Abs(upwards)) + Vector256.Max(Vector256.ConvertToSingle(a + b + c + d) * 0.03f, Vector256.Create(8f));
        Vector256<float> longest = Vector256.Create(8f);
        along = Vector256.Min(Vector256.Max(along / scale, -longest), longest);
        upwards = Vector256.Min(Vector256.Max(upwards / scale, -longest), longest);
        Vector256<float> isLevel = Vector256.GreaterThan(Vector256.Abs(along), Vector256.Abs(upwards));

        Vector256<float> atX = Vector256.ConvertToSingle(x), atY = Vector256.Create((float)y);
        var near = new Sum();
        near.Add(Across(atX - along / 6, atY - upwards / 6, isLevel));
        near.Add(Across(atX + along / 6, atY + upwards / 6, isLevel));
        Sum wide = near;
        wide.Add(Across(atX - along / 2, atY - upwards / 2, isLevel));
        wide.Add(Across(atX + along / 2, atY + upwards / 2, isLevel));

        Vector256<int> reached = (wide.Odd.AsUInt32() >>> 16).AsInt32(), rounding = Vector256.Create(3);
        Vector256<int> darkest = Vector256.Min(middle * 4, Vector256.Min(Vector256.Min(a, b), Vector256.Min(c, d))) - rounding;
        Vector256<int> brightest = Vector256.Max(middle * 4, Vector256.Max(Vector256.Max(a, b), Vector256.Max(c, d))) + rounding;
        Vector256<uint> isTooFar = (Vector256.LessThan(reached, darkest) | Vector256.GreaterThan(reached, brightest)).AsUInt32();
        return Vector256.ConditionalSelect(isTooFar, Packed(near.Even >>> 1, near.Odd >>> 1), Packed(wide.Even >>> 2, wide.Odd >>> 2));
    }

    /// <summary>Red and blue, and green and opacity, with room to add some up.</summary>
    struct Sum
    {
        public Vector256<ushort> Even, Odd;

        public void Add((Vector256<ushort> Even, Vector256<ushort> Odd) one)
        {
            Even += one.Even;
            Odd += one.Odd;
        }
    }

    static Vector256<uint> Packed(Vector256<ushort> even, Vector256<ushort> odd) => even.AsUInt32() | odd.AsUInt32() << 8;

    Vector256<int> Brightness(Vector256<int> places) => (Avx2.GatherVector256((int*)picture, places, sizeof(uint)).AsUInt32() >>> 24).AsInt32();

    /// <summary>Between two neighbours across the edge.</summary>
    (Vector256<ushort> Even, Vector256<ushort> Odd) Across(Vector256<float> x, Vector256<float> y, Vector256<float> isLevel)
    {
        // What is half of a pixel on lies exactly between two.
        Vector256<float> at = Vector256.Max(Vector256.ConditionalSelect(isLevel, y, x), Vector256<float>.Zero);
        Vector256<float> other = Vector256.ConditionalSelect(isLevel, x, y) + Vector256.Create(0.5f);
        Vector256<int> first = Vector256.ConvertToInt32Native(at), line = Vector256.ConvertToInt32Native(other), level = isLevel.AsInt32();
        Vector256<int> share = Vector256.ConvertToInt32Native((at - Vector256.ConvertToSingle(first)) * 256);
        Vector256<int> column = Vector256.ConditionalSelect(level, line, first), row = Vector256.ConditionalSelect(level, first, line);
        column = Vector256.Min(Vector256.Max(column, Vector256<int>.Zero), Vector256.Create(width - 2));
        row = Vector256.Min(Vector256.Max(row, Vector256<int>.Zero), Vector256.Create(height - 2));

        Vector256<int> from = row * width + column;
        Vector256<uint> one = Avx2.GatherVector256((int*)picture, from, sizeof(uint)).AsUInt32();
        Vector256<uint> two = Avx2.GatherVector256((int*)picture, from + Vector256.ConditionalSelect(level, Vector256.Create(width), Vector256<int>.One), sizeof(uint)).AsUInt32();
        Vector256<ushort> second = (share | share << 16).AsUInt16(), rest = Vector256.Create((ushort)256) - second;
        Vector256<uint> half = Vector256.Create(0x00FF00FFu);
        return ((one & half).AsUInt16() * rest + (two & half).AsUInt16() * second >>> 8, (one >>> 8 & half).AsUInt16() * rest + (two >>> 8 & half).AsUInt16() * second >>> 8);
    }
}
