using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// What smooth.glsl does, for machines without a card: there a shader costs as much where no edge is. This looks at 32 pixels at
/// once, and mixes only those at edges.
/// </summary>
sealed unsafe class EdgeSmoothing(Gpu gpu, OutlineTracer outlines) : IDisposable
{
    const int AtOnce = 32;

    // Pixels there lack a neighbour.
    const int Border = 1;

    // Rows that stay at hand from the first look at them to the last: the whole picture is larger than what a processor keeps near.
    const int Strip = 32;

    // So many rows away lies what is mixed into a pixel.
    const int Reach = 5;

    // Only a strip of each is kept, yet they begin where the first row of the picture would lie.
    uint* picture, smooth;
    byte* brightness;
    uint* pixels;
    byte* shades;
    int* found;
    int width, height, end;

    public static bool IsPossible => Avx2.IsSupported;

    /// <summary>What shines over its edges, for films in finished colours that have a glow.</summary>
    public HaloLayer Halo { get; } = new(gpu);

    /// <summary>From the finished picture of a film into what it shows, whose first row is then the upper one: so does a window keep it.</summary>
    public void Draw(Film film, TopLayer? over)
    {
        (Target from, Target to) = (film.Finished, film.Whole);
        if ((to.Width, to.Height) != (width, height)) Resize(to.Width, to.Height);
        GL gl = gpu.Gl;
        from.Begin();
        gl.ActiveTexture(TextureBinder.Spare);
        gl.BindTexture(TextureTarget.Texture2D, to.Color);
        picture = pixels;
        brightness = shades;
        bool glows = film.Quality.IsPlain && film.Glow.Length > 0;
        for (int first = 0, read = 0; first < height; first = end)
        {
            end = Math.Min(first + Strip, height);
            int last = Math.Min(end + Reach, height);
            if (first > 0) MoveTo(first - Reach, read);
            if (film.Weaver is { } weaver) weaver.Read(read, last, picture + read * width);
            else gl.ReadPixels(0, read, (uint)width, (uint)(last - read), Target.Order, PixelType.UnsignedByte, picture + read * width);
            outlines.Paint(picture, read, last);
            for (; read < last; read++) TakeBrightness(read);
            for (int row = first; row < end; row++)
            {
                NativeMemory.Copy(picture + row * width, RowOf(row), (nuint)width * sizeof(uint));
                if (row >= Border && row < height - Border) Smooth(row);
                if (glows) Halo.Lay(RowOf(row), width, row);
            }
            over?.Mix(smooth, height - end, end - first);
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, height - end, (uint)width, (uint)(end - first), Target.Order, PixelType.UnsignedByte, smooth);
        }
    }

    public void Dispose()
    {
        Halo.Dispose();
        FreeRows();
    }

    void FreeRows()
    {
        NativeMemory.AlignedFree(pixels);
        NativeMemory.AlignedFree(smooth);
        NativeMemory.AlignedFree(shades);
        NativeMemory.AlignedFree(found);
    }

    void Resize(int width, int height)
    {
        FreeRows();
        (this.width, this.height) = (width, height);
        // Looking at many pixels at once reaches past the last one.
        nuint room = (nuint)(width * (Strip + 2 * Reach) + 2 * AtOnce);
        pixels = (uint*)NativeMemory.AlignedAlloc(room * sizeof(uint), 64);
        smooth = (uint*)NativeMemory.AlignedAlloc(room * sizeof(uint), 64);
        shades = (byte*)NativeMemory.AlignedAlloc(room, 64);
        found = (int*)NativeMemory.AlignedAlloc((nuint)(width + 2 * AtOnce) * sizeof(int), 64);
        NativeMemory.Clear(pixels, room * sizeof(uint));
    }

    /// <summary>Lets go of the rows before this one.</summary>
    void MoveTo(int row, int read)
    {
        nuint kept = (nuint)((read - row) * width);
        NativeMemory.Copy(picture + row * width, pixels, kept * sizeof(uint));
        NativeMemory.Copy(brightness + row * width, shades, kept);
        picture = pixels - row * width;
        brightness = shades - row * width;
    }

    uint* RowOf(int row) => smooth + (end - 1 - row) * width;

    /// <summary>Kept in the opacity as well, so that it is mixed with the colours.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void TakeBrightness(int row)
    {
        for (int i = row * width; i < (row + 1) * width; i += AtOnce)
        {
            uint* from = picture + i;
            Vector256<ushort> first = Vector256.Narrow(Shaded(from), Shaded(from + 8)), second = Vector256.Narrow(Shaded(from + 16), Shaded(from + 24));
            Vector256.Narrow(first, second).Store(brightness + i);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<uint> Shaded(uint* pixels)
    {
        // Shares of blue, green and red, of 128.
        Vector256<uint> colors = Vector256.Load(pixels);
        Vector256<short> sums = Avx2.MultiplyAddAdjacent(colors.AsByte(), Vector256.Create(15 | 75 << 8 | 38 << 16).AsSByte());
        Vector256<uint> shade = Avx2.MultiplyAddAdjacent(sums, Vector256<short>.One).AsUInt32() >>> 7;
        (colors & Vector256.Create(0x00FFFFFFu) | shade << 24).Store(pixels);
        return shade;
    }

    // Such code cannot be translated ahead. Left to itself it would be three times as slow in the first second of play.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Smooth(int row)
    {
        // Fainter steps than these, such as those in the grain of a road, nobody sees.
        Vector256<byte> least = Vector256.Create((byte)12), leastBend = Vector256.Create((byte)7);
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
            Vector256<byte> enough = Vector256.Max(least, brightest >>> 3);
            // Where brightness rises evenly, mixing changes next to nothing: that is so in a third of all that is uneven enough.
            Vector256<byte> across = Mean(left, right), along = Mean(down, up);
            Vector256<byte> bend = Vector256.Max(Vector256.Max(across, middle) - Vector256.Min(across, middle), Vector256.Max(along, middle) - Vector256.Min(along, middle));
            uint edges = (Vector256.Equals(Vector256.Max(step, enough), step) & Vector256.Equals(Vector256.Max(bend, leastBend), bend)).ExtractMostSignificantBits();
            if (width - Border - column < AtOnce) edges &= (1u << width - Border - column) - 1;
            for (; edges != 0; edges &= edges - 1) found[count++] = column + BitOperations.TrailingZeroCount(edges);
        }

        for (int i = 0; i < 8; i++) found[count + i] = Border;
        uint* to = RowOf(row), mixed = stackalloc uint[8];
        for (int i = 0; i < count; i += 8)
        {
            Mixed(Vector256.Load(found + i), row).Store(mixed);
            for (int k = 0, last = Math.Min(count - i, 8); k < last; k++) to[found[i + k]] = mixed[k];
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<byte> Mean(Vector256<byte> a, Vector256<byte> b) => (a & b) + ((a ^ b) >>> 1);

    /// <summary>Eight pixels of a row, along their edges: near by, and twice as wide where that stays between the brightnesses round here. Thin gaps also spread to their sides.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<uint> Mixed(Vector256<int> x, int y)
    {
        // Three neighbours lie in one number.
        Vector256<int> here = x + Vector256.Create(y * width - 1), line = Vector256.Create(width);
        Vector256<int> level = Avx2.GatherVector256((int*)brightness, here, 1), below = Avx2.GatherVector256((int*)brightness, here - line, 1), above = Avx2.GatherVector256((int*)brightness, here + line, 1);
        Vector256<int> middle = Second(level), left = middle + First(level), right = middle + Third(level), down = Second(below), up = Second(above);
        Vector256<int> a = left + down + First(below), b = right + down + Third(below);
        Vector256<int> c = left + up + First(above), d = right + up + Third(above);

        Vector256<float> along = Vector256.ConvertToSingle(c + d - a - b), upwards = Vector256.ConvertToSingle(a + c - b - d);
        Vector256<float> scale = Vector256.Min(Vector256.Abs(along), Vector256.Abs(upwards)) + Vector256.Max(Vector256.ConvertToSingle(a + b + c + d) * 0.03f, Vector256.Create(8f));
        Vector256<float> longest = Vector256.Create(8f);
        along = Vector256.Min(Vector256.Max(along / scale, -longest), longest);
        upwards = Vector256.Min(Vector256.Max(upwards / scale, -longest), longest);

        // A gap between two panels is often narrower than a pixel, and would be a row of black dots.
        Vector256<int> lying = Gap(First(level) + middle + Third(level), First(below) + down + Third(below), First(above) + up + Third(above));
        Vector256<int> upright = Gap(down + middle + up, First(below) + First(level) + First(above), Third(below) + Third(level) + Third(above));
        Vector256<float> isThin = Vector256.GreaterThan(Vector256.Max(lying, upright), Vector256.Create(30)).AsSingle(), isUpright = Vector256.GreaterThan(upright, lying).AsSingle();
        along = Vector256.ConditionalSelect(isThin, Vector256.ConditionalSelect(isUpright, Vector256<float>.One, longest), along);
        upwards = Vector256.ConditionalSelect(isThin, Vector256.ConditionalSelect(isUpright, longest, Vector256<float>.One), upwards);
        Vector256<float> isLevel = Vector256.GreaterThan(Vector256.Abs(along), Vector256.Abs(upwards)), half = Vector256.Create(0.5f);
        Vector256<float> aside = Vector256.ConditionalSelect(isThin, half & isUpright, along / 6), upOrDown = Vector256.ConditionalSelect(isThin, Vector256.AndNot(half, isUpright), upwards / 6);

        Vector256<float> atX = Vector256.ConvertToSingle(x), atY = Vector256.Create((float)y);
        var near = new Sum();
        near.Add(Across(atX - aside, atY - upOrDown, isLevel));
        near.Add(Across(atX + aside, atY + upOrDown, isLevel));
        Sum wide = near;
        wide.Add(Across(atX - along / 2, atY - upwards / 2, isLevel));
        wide.Add(Across(atX + along / 2, atY + upwards / 2, isLevel));

        Vector256<int> reached = (wide.Odd.AsUInt32() >>> 16).AsInt32(), rounding = Vector256.Create(3);
        Vector256<int> darkest = Vector256.Min(middle * 4, Vector256.Min(Vector256.Min(a, b), Vector256.Min(c, d))) - rounding;
        Vector256<int> brightest = Vector256.Max(middle * 4, Vector256.Max(Vector256.Max(a, b), Vector256.Max(c, d))) + rounding;
        Vector256<uint> isTooFar = (Vector256.LessThan(reached, darkest) | Vector256.GreaterThan(reached, brightest)).AsUInt32();
        return Vector256.ConditionalSelect(isTooFar, Packed(near.Even >>> 1, near.Odd >>> 1), Packed(wide.Even >>> 2, wide.Odd >>> 2));
    }

    /// <summary>How much darker it is than both beside it, and those must be alike.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Gap(Vector256<int> line, Vector256<int> before, Vector256<int> after) => 2 * Vector256.Min(before, after) - Vector256.Max(before, after) - line;

    /// <summary>Red and blue, and green and opacity, with room to add some up.</summary>
    struct Sum
    {
        public Vector256<ushort> Even, Odd;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public void Add((Vector256<ushort> Even, Vector256<ushort> Odd) one)
        {
            Even += one.Even;
            Odd += one.Odd;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<uint> Packed(Vector256<ushort> even, Vector256<ushort> odd) => even.AsUInt32() | odd.AsUInt32() << 8;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> First(Vector256<int> three) => three & Vector256.Create(255);
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Second(Vector256<int> three) => three >>> 8 & Vector256.Create(255);
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Third(Vector256<int> three) => three >>> 16 & Vector256.Create(255);

    /// <summary>Between two neighbours across the edge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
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
