using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>What the numbers of a picture are: colours as they show, how far a surface tilts, or anything else.</summary>
enum PictureUse { Color, Tilt, Numbers }

/// <summary>
/// A picture as graphics cards keep it in a quarter of the space: blocks of 4 x 4 pixels, each with two colours and sixteen
/// steps between them. Holds what is seen from afar too, half as large each time.
/// </summary>
sealed record PackedPicture(int Width, int Height, PictureUse Use, byte[] Blocks)
{
    const int Side = 4, BlockSize = 16, Steps = 15, TiltSteps = 7;
    const int LightSteps = 4096;

    // Squared, for one number of a pixel in the mean of the whole picture. More than that shows.
    const double MostError = 12;

    // How far each step lies between the two colours, in 64ths.
    static readonly byte[] weights = [0, 4, 9, 13, 17, 21, 26, 30, 34, 38, 43, 47, 51, 55, 60, 64];
    static readonly float[] lights = [.. Enumerable.Range(0, 256).Select(shown => Light.OfShown(shown / 255f))];
    static readonly byte[] shown = [.. Enumerable.Range(0, LightSteps + 1).Select(light => (byte)MathF.Round(Light.ToShown((float)light / LightSteps) * 255))];

    public static int SizeOf(int width, int height) => (width + Side - 1) / Side * ((height + Side - 1) / Side) * BlockSize;

    public static int SizeOfAll(int width, int height) => SizeOf(width, height) + (width * height == 1 ? 0 : SizeOfAll(Math.Max(width / 2, 1), Math.Max(height / 2, 1)));

    /// <summary>Null for a picture that would suffer: small dots in many colours do not lie between two.</summary>
    public static PackedPicture? Of(SKBitmap bitmap, PictureUse use)
    {
        var blocks = new byte[SizeOfAll(bitmap.Width, bitmap.Height)];
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        Span<byte> rest = blocks;
        for (int width = bitmap.Width, height = bitmap.Height; ; (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1)))
        {
            double error = Pack(pixels, width, height, use, rest);
            if (width == bitmap.Width && height == bitmap.Height && error > MostError) return null;
            rest = rest[SizeOf(width, height)..];
            if (rest.IsEmpty) return new PackedPicture(bitmap.Width, bitmap.Height, use, blocks);
            uint[] half = GC.AllocateUninitializedArray<uint>(Math.Max(width / 2, 1) * Math.Max(height / 2, 1));
            Halve(pixels, width, height, use == PictureUse.Color, half);
            pixels = half;
        }
    }

    static double Pack(ReadOnlySpan<uint> pixels, int width, int height, PictureUse use, Span<byte> blocks)
    {
        Span<Vector4> colors = stackalloc Vector4[Side * Side];
        int next = 0;
        double error = 0;
        for (int top = 0; top < height; top += Side)
            for (int left = 0; left < width; left += Side, next += BlockSize)
            {
                for (int i = 0; i < colors.Length; i++)
                {
                    uint pixel = pixels[Math.Min(top + i / Side, height - 1) * width + Math.Min(left + i % Side, width - 1)];
                    colors[i] = new Vector4(pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255, pixel >> 24);
                }
                UInt128 block = use == PictureUse.Tilt ? new UInt128(PackTilt(colors, 1), PackTilt(colors, 0)) : PackColors(colors, ref error);
                Unsafe.WriteUnaligned(ref blocks[next], block);
            }
        return error / ((double)next / BlockSize * colors.Length * 4);
    }

    /// <summary>One direction by itself, between its least and its most.</summary>
    static ulong PackTilt(ReadOnlySpan<Vector4> colors, int channel)
    {
        float least = 255, most = 0;
        foreach (Vector4 color in colors) (least, most) = (MathF.Min(least, color[channel]), MathF.Max(most, color[channel]));
        ulong block = (ulong)most | (ulong)least << 8;
        if (least == most) return block;
        for (int i = 0; i < colors.Length; i++)
        {
            int step = (int)((most - colors[i][channel]) * TiltSteps / (most - least) + 0.5f);
            // Both ends come first, then what lies between them.
            ulong code = step == 0 ? 0 : step == TiltSteps ? 1 : (ulong)step + 1;
            block |= code << (16 + i * 3);
        }
        return block;
    }

    static UInt128 PackColors(ReadOnlySpan<Vector4> colors, ref double error)
    {
        Span<int> steps = stackalloc int[colors.Length];
        (Vector4 from, Vector4 to) = Ends(colors);
        Choose(colors, from, to, steps);
        (from, to) = Refine(colors, steps, from, to);
        (Vector4 first, uint firstOdd) = Storable(from);
        (Vector4 last, uint lastOdd) = Storable(to);
        Choose(colors, first, last, steps);
        for (int i = 0; i < colors.Length; i++) error += Vector4.DistanceSquared(colors[i], Vector4.Lerp(first, last, weights[steps[i]] / 64f));
        // The first pixel has one bit less than the others: it must lie in the first half.
        if (steps[0] > Steps / 2)
        {
            (first, firstOdd, last, lastOdd) = (last, lastOdd, first, firstOdd);
            foreach (ref int step in steps) step = Steps - step;
        }

        UInt128 block = 1 << 6; // says which of the eight kinds of block this is
        int at = 7;
        for (int channel = 0; channel < 4; channel++)
        {
            Put((uint)first[channel] >> 1, 7, ref block);
            Put((uint)last[channel] >> 1, 7, ref block);
        }
        Put(firstOdd, 1, ref block);
        Put(lastOdd, 1, ref block);
        Put((uint)steps[0], 3, ref block);
        for (int i = 1; i < steps.Length; i++) Put((uint)steps[i], 4, ref block);
        return block;

        void Put(uint value, int bits, ref UInt128 into)
        {
            into |= (UInt128)value << at;
            at += bits;
        }
    }

    /// <summary>Along the direction in which the colours differ most.</summary>
    static (Vector4 From, Vector4 To) Ends(ReadOnlySpan<Vector4> colors)
    {
        const int Rounds = 6;
        Vector4 mean = default, x = default, y = default, z = default, w = default;
        foreach (Vector4 color in colors) mean += color;
        mean /= colors.Length;
        foreach (Vector4 color in colors)
        {
            Vector4 off = color - mean;
            x += off * off.X;
            y += off * off.Y;
            z += off * off.Z;
            w += off * off.W;
        }
        float most = MathF.Max(MathF.Max(x.X, y.Y), MathF.Max(z.Z, w.W));
        if (most < 0.5f) return (mean, mean);
        Vector4 way = most == x.X ? x : most == y.Y ? y : most == z.Z ? z : w;
        for (int i = 0; i < Rounds; i++) way = Vector4.Normalize(x * way.X + y * way.Y + z * way.Z + w * way.W);

        float least = 0, furthest = 0;
        foreach (Vector4 color in colors)
        {
            float along = Vector4.Dot(color - mean, way);
            (least, furthest) = (MathF.Min(least, along), MathF.Max(furthest, along));
        }
        return (mean + way * least, mean + way * furthest);
    }

    static void Choose(ReadOnlySpan<Vector4> colors, Vector4 from, Vector4 to, Span<int> steps)
    {
        Vector4 way = to - from;
        float length = way.LengthSquared();
        way = length > 0 ? way * (Steps / length) : default;
        for (int i = 0; i < colors.Length; i++) steps[i] = (int)Math.Clamp(Vector4.Dot(colors[i] - from, way) + 0.5f, 0, Steps);
    }

    /// <summary>The two colours that fit best to the steps that were chosen: least squares.</summary>
    static (Vector4 From, Vector4 To) Refine(ReadOnlySpan<Vector4> colors, ReadOnlySpan<int> steps, Vector4 from, Vector4 to)
    {
        float near = 0, both = 0, far = 0;
        Vector4 first = default, last = default;
        for (int i = 0; i < colors.Length; i++)
        {
            float share = weights[steps[i]] / 64f, rest = 1 - share;
            near += rest * rest;
            both += rest * share;
            far += share * share;
            first += colors[i] * rest;
            last += colors[i] * share;
        }
        float scale = near * far - both * both;
        return scale < 0.001f ? (from, to) : ((first * far - last * both) / scale, (last * near - first * both) / scale);
    }

    /// <summary>The numbers of a colour are all even or all odd.</summary>
    static (Vector4 Color, uint Odd) Storable(Vector4 color)
    {
        color = Vector4.Clamp(color, Vector4.Zero, new Vector4(255));
        Vector4 even = Vector4.Min(Vector4.Round(color / 2) * 2, new Vector4(254)), odd = Vector4.Max(Vector4.Round((color - Vector4.One) / 2) * 2, Vector4.Zero) + Vector4.One;
        // What is solid must not let anything through.
        return color.W < 254.5f && Vector4.DistanceSquared(even, color) < Vector4.DistanceSquared(odd, color) ? (even, 0u) : (odd, 1u);
    }

    public static void Halve(ReadOnlySpan<uint> pixels, int width, int height, bool isColor, Span<uint> half)
    {
        int halfWidth = Math.Max(width / 2, 1), halfHeight = Math.Max(height / 2, 1);
        for (int y = 0; y < halfHeight; y++)
        {
            ReadOnlySpan<uint> upper = pixels.Slice(y * 2 * width, width), lower = pixels.Slice(Math.Min(y * 2 + 1, height - 1) * width, width);
            Span<uint> row = half.Slice(y * halfWidth, halfWidth);
            for (int x = 0; x < row.Length; x++)
            {
                int left = x * 2, right = Math.Min(left + 1, width - 1);
                row[x] = isColor ? MeanColor(upper[left], upper[right], lower[left], lower[right]) : Mean(upper[left], upper[right], lower[left], lower[right]);
            }
        }
    }

    /// <summary>Bright dots among dark ones shine further than their numbers tell.</summary>
    static uint MeanColor(uint a, uint b, uint c, uint d)
    {
        // What is alike, such as plain paint, need not be turned into light.
        if (a == b && a == c && a == d) return a;
        ReadOnlySpan<float> light = lights;
        ReadOnlySpan<byte> seen = shown;
        const float Steps = LightSteps / 4;
        uint red = seen[(int)((light[(byte)a] + light[(byte)b] + light[(byte)c] + light[(byte)d]) * Steps + 0.5f)];
        uint green = seen[(int)((light[(byte)(a >> 8)] + light[(byte)(b >> 8)] + light[(byte)(c >> 8)] + light[(byte)(d >> 8)]) * Steps + 0.5f)];
        uint blue = seen[(int)((light[(byte)(a >> 16)] + light[(byte)(b >> 16)] + light[(byte)(c >> 16)] + light[(byte)(d >> 16)]) * Steps + 0.5f)];
        return red | green << 8 | blue << 16 | (a >> 24) + (b >> 24) + (c >> 24) + (d >> 24) + 2 >> 2 << 24;
    }

    /// <summary>Of two numbers at once, which have room between them.</summary>
    static uint Mean(uint a, uint b, uint c, uint d)
    {
        const uint Even = 0x00ff00ff, Half = 0x00020002;
        uint even = (a & Even) + (b & Even) + (c & Even) + (d & Even) + Half >> 2 & Even;
        uint odd = (a >> 8 & Even) + (b >> 8 & Even) + (c >> 8 & Even) + (d >> 8 & Even) + Half >> 2 & Even;
        return even | odd << 8;
    }
}
