using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Kestrum.Platform;

/// <summary>
/// What smooth.glsl does, for machines without a card: there a shader costs as much where no edge is. This looks at 32 pixels at
/// once, and mixes only those at edges.
/// </summary>
sealed unsafe class EdgeSmoothing : IDisposable
{
    const int AtOnce = 32;

    // Pixels there lack a neighbour.
    const int Border = 1;

    /// <summary>Rows that stay at hand from the first look at them to the last: the whole picture is larger than what a processor keeps near.</summary>
    public const int Strip = 32;

    /// <summary>So many rows away lies what is mixed into a pixel.</summary>
    public const int Reach = 5;

    // Of a pixel: so finely places between two are told apart.
    const int Parts = 64;

    // Along an edge, in pixels of which half are gone to each side.
    const float Longest = 8;

    // Only a strip of each is kept, yet they begin where the first row of the picture would lie.
    uint* picture, smooth;
    byte* brightness;
    uint* pixels;
    byte* shades;
    int* found;
    int width, height, kept, top;

    public static bool IsPossible => Avx2.IsSupported;

    /// <param name="kept">So many finished rows.</param>
    public void Fit(int width, int height, int kept)
    {
        if ((width, height, kept) == (this.width, this.height, this.kept)) return;
        FreeRows();
        (this.width, this.height, this.kept) = (width, height, kept);
        // Looking at many pixels at once reaches past the last one.
        nuint room = (nuint)(width * (Strip + 2 * Reach) + 2 * AtOnce);
        pixels = (uint*)NativeMemory.AlignedAlloc(room * sizeof(uint), 64);
        smooth = (uint*)NativeMemory.AlignedAlloc((nuint)(width * kept) * sizeof(uint), 64);
        shades = (byte*)NativeMemory.AlignedAlloc(room, 64);
        found = (int*)NativeMemory.AlignedAlloc((nuint)(width + 2 * AtOnce) * sizeof(int), 64);
        NativeMemory.Clear(pixels, room * sizeof(uint));
        picture = pixels;
        brightness = shades;
    }

    /// <summary>Lets go of the rows before this one. Returns where the first of the picture would lie; those from the next one on are to be put there.</summary>
    public uint* MoveTo(int row, int next)
    {
        nuint known = (nuint)((next - row) * width);
        NativeMemory.Copy(picture + row * width, pixels, known * sizeof(uint));
        NativeMemory.Copy(brightness + row * width, shades, known);
        brightness = shades - row * width;
        return picture = pixels - row * width;
    }

    /// <summary>Takes rows that have just been put there, and smooths all that have enough neighbours by now.</summary>
    /// <param name="top">The upper one of all that are kept, which comes first: so does a window keep them.</param>
    public void Draw((int First, int End) taken, (int First, int End) rows, int top)
    {
        this.top = top;
        for (int row = taken.First; row < taken.End; row++) TakeBrightness(row);
        for (int row = rows.First; row < rows.End; row++)
        {
            NativeMemory.Copy(picture + row * width, RowOf(row), (nuint)width * sizeof(uint));
            if (row >= Border && row < height - Border) Smooth(row);
        }
    }

    /// <summary>A finished one.</summary>
    public uint* RowOf(int row) => smooth + (top - row) * width;

    public void Dispose() => FreeRows();

    void FreeRows()
    {
        NativeMemory.AlignedFree(pixels);
        NativeMemory.AlignedFree(smooth);
        NativeMemory.AlignedFree(shades);
        NativeMemory.AlignedFree(found);
    }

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
            Vector256<byte> toLeft = Avx2.Average(middle, left), toRight = Avx2.Average(middle, right);
            Vector256<byte> a = Avx2.Average(toLeft, Avx2.Average(down, Vector256.Load(below - 1))), b = Avx2.Average(toRight, Avx2.Average(down, Vector256.Load(below + 1)));
            Vector256<byte> c = Avx2.Average(toLeft, Avx2.Average(up, Vector256.Load(above - 1))), d = Avx2.Average(toRight, Avx2.Average(up, Vector256.Load(above + 1)));
            Vector256<byte> darkest = Vector256.Min(middle, Vector256.Min(Vector256.Min(a, b), Vector256.Min(c, d)));
            Vector256<byte> brightest = Vector256.Max(middle, Vector256.Max(Vector256.Max(a, b), Vector256.Max(c, d)));
            Vector256<byte> step = brightest - darkest;
            Vector256<byte> enough = Vector256.Max(least, brightest >>> 3);
            // Where brightness rises evenly, mixing changes next to nothing: that is so in a third of all that is uneven enough.
            Vector256<byte> across = Avx2.Average(left, right), along = Avx2.Average(down, up);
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

    /// <summary>Eight pixels of a row, along their edges: near by, and twice as wide where that stays between the brightnesses round here. Thin gaps also spread to their sides.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<uint> Mixed(Vector256<int> x, int y)
    {
        // Three neighbours lie in one number.
        Vector256<int> at = x + Vector256.Create(y * width), here = at - Vector256<int>.One, line = Vector256.Create(width);
        Vector256<byte> level = Neighbours(here), below = Neighbours(here - line), above = Neighbours(here + line);

        // Sums over four pixels to the left and to the right, below and above. Both of a pair lie in one number.
        Vector256<short> beside = Pairs(level), lower = beside + Pairs(below), upper = beside + Pairs(above), all = lower + upper;
        Vector256<float> along = Vector256.ConvertToSingle(Total(upper - lower)), upwards = Vector256.ConvertToSingle(Avx2.MultiplyAddAdjacent(all, Vector256.Create(0xFFFF0001u).AsInt16()));
        Vector256<float> isLevel = Vector256.GreaterThan(Vector256.Abs(along), Vector256.Abs(upwards));
        (Vector256<float> across, Vector256<float> ahead) = (Vector256.ConditionalSelect(isLevel, upwards, along), Vector256.ConditionalSelect(isLevel, along, upwards));
        Vector256<float> scale = Vector256<float>.One / (Vector256.Abs(across) + Avx.Max(Vector256.ConvertToSingle(Total(all)) * 0.03f, Vector256.Create(8f)));
        across *= scale;
        ahead = Avx.Min(Avx.Max(ahead * scale, Vector256.Create(-Longest)), Vector256.Create(Longest));

        // A gap between two panels is often narrower than a pixel, and would be a row of black dots.
        Vector256<int> lying = Gap(Three(level), Three(below), Three(above)), upright = GapBeside(level.AsInt32(), below.AsInt32(), above.AsInt32());
        Vector256<int> isThin = Vector256.GreaterThan(Vector256.Max(lying, upright), Vector256.Create(30));
        Vector256<int> levels = Vector256.ConditionalSelect(isThin, ~Vector256.GreaterThan(upright, lying), isLevel.AsInt32());
        Vector256<short> near = Vector256.ConditionalSelect(isThin, Vector256.Create(Parts / 2), Way(across, ahead, Parts / 6f).AsInt32()).AsInt16();
        Vector256<short> far = Vector256.ConditionalSelect(isThin, Vector256.Create(Parts / 2 | (int)(Longest * Parts / 2) << 16), Way(across, ahead, Parts / 2f).AsInt32()).AsInt16();

        // First across the edge, then along it: so far a step leads, and so far it may go.
        Vector256<int> turned = Vector256.Create(width | 1 << 16), straight = Vector256.Create(1 | width << 16);
        Vector256<int> row = Vector256.Create(y), place = Vector256.ConditionalSelect(levels, x << 16 | row, row << 16 | x);
        Vector256<int> last = Vector256.ConditionalSelect(levels, Vector256.Create(height - 2 | width - 2 << 16), Vector256.Create(width - 2 | height - 2 << 16));
        var steps = new Steps(at, Vector256.ConditionalSelect(levels, turned, straight).AsInt16(), -place.AsInt16(), last.AsInt16() - place.AsInt16());
        var sum = new Sum();
        Add(ref sum, steps, near);
        Add(ref sum, steps, -near);
        Vector256<uint> narrow = Avx2.PackUnsignedSaturate((sum.First + Vector256.Create((ushort)Parts) >>> 7).AsInt16(), (sum.Second + Vector256.Create((ushort)Parts) >>> 7).AsInt16()).AsUInt32();
        Add(ref sum, steps, far);
        Add(ref sum, steps, -far);
        Vector256<uint> wide = Avx2.PackUnsignedSaturate((sum.First + Vector256.Create((ushort)(2 * Parts)) >>> 8).AsInt16(), (sum.Second + Vector256.Create((ushort)(2 * Parts)) >>> 8).AsInt16()).AsUInt32();

        Vector256<int> reached = (wide >>> 24 << 2).AsInt32(), middle = Second(level.AsInt32()) << 2, rounding = Vector256.Create(3);
        Vector256<int> darkest = Vector256.Min(middle, Lesser(Vector256.Min(lower, upper))) - rounding, brightest = Vector256.Max(middle, Greater(Vector256.Max(lower, upper))) + rounding;
        Vector256<uint> isTooFar = (Vector256.LessThan(reached, darkest) | Vector256.GreaterThan(reached, brightest)).AsUInt32();
        return Vector256.ConditionalSelect(isTooFar, narrow, wide);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<byte> Neighbours(Vector256<int> from) => Avx2.GatherVector256((int*)brightness, from, 1).AsByte();

    /// <summary>The first and the second of three, and the second and the third.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<short> Pairs(Vector256<byte> three) =>
        Avx2.MultiplyAddAdjacent(Avx2.Shuffle(three, Vector256.Create((byte)0, 1, 1, 2, 4, 5, 5, 6, 8, 9, 9, 10, 12, 13, 13, 14, 0, 1, 1, 2, 4, 5, 5, 6, 8, 9, 9, 10, 12, 13, 13, 14)), Vector256<sbyte>.One);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Total(Vector256<short> pairs) => Avx2.MultiplyAddAdjacent(pairs, Vector256<short>.One);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Three(Vector256<byte> three) => Total(Avx2.MultiplyAddAdjacent(three, Vector256.Create(0x00010101).AsSByte()));

    /// <summary>How much darker it is than both beside it, and those must be alike.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Gap(Vector256<int> line, Vector256<int> before, Vector256<int> after) => 2 * Vector256.Min(before, after) - Vector256.Max(before, after) - line;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> GapBeside(Vector256<int> level, Vector256<int> below, Vector256<int> above)
    {
        Vector256<int> half = Vector256.Create(0x00FF00FF), sides = (level & half) + (below & half) + (above & half);
        return Gap(Second(level) + Second(below) + Second(above), sides & Vector256.Create(0xFFFF), sides >>> 16);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Second(Vector256<int> three) => three >>> 8 & Vector256.Create(255);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Lesser(Vector256<short> pairs) => Vector256.Min(pairs.AsInt32() & Vector256.Create(0xFFFF), pairs.AsInt32() >>> 16);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<int> Greater(Vector256<short> pairs) => Vector256.Max(pairs.AsInt32() & Vector256.Create(0xFFFF), pairs.AsInt32() >>> 16);

    /// <summary>Both numbers in one, in parts of a pixel.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<short> Way(Vector256<float> across, Vector256<float> ahead, float parts) =>
        Avx2.Blend(Avx.ConvertToVector256Int32(across * parts).AsInt16(), (Avx.ConvertToVector256Int32(ahead * parts) << 16).AsInt16(), 0b10101010);

    /// <summary>How to walk from eight pixels, across their edges and along them.</summary>
    readonly record struct Steps(Vector256<int> From, Vector256<short> Size, Vector256<short> Least, Vector256<short> Most);

    /// <summary>The colours of the first two pixels of each four, and of the others, with room to add up four times as much.</summary>
    struct Sum
    {
        public Vector256<ushort> First, Second;
    }

    /// <summary>Adds what lies at the end of a way, between two neighbours across the edge.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void Add(ref Sum sum, in Steps steps, Vector256<short> way)
    {
        Vector256<short> whole = Vector256.Min(Vector256.Max(way + Vector256.Create(Parts / 2 << 16).AsInt16() >> 6, steps.Least), steps.Most);
        Vector256<int> from = steps.From + Avx2.MultiplyAddAdjacent(whole, steps.Size), next = from + (steps.Size.AsInt32() & Vector256.Create(0xFFFF));
        Vector256<byte> one = Avx2.GatherVector256((int*)picture, from, sizeof(uint)).AsByte(), two = Avx2.GatherVector256((int*)picture, next, sizeof(uint)).AsByte();
        Vector256<int> share = way.AsInt32() & Vector256.Create(Parts - 1);
        Vector256<byte> shares = ((share << 8) - share + Vector256.Create(Parts)).AsByte();
        sum.First += Avx2.MultiplyAddAdjacent(Avx2.UnpackLow(one, two), Avx2.Shuffle(shares, Vector256.Create((byte)0, 1, 0, 1, 0, 1, 0, 1, 4, 5, 4, 5, 4, 5, 4, 5, 0, 1, 0, 1, 0, 1, 0, 1, 4, 5, 4, 5, 4, 5, 4, 5)).AsSByte()).AsUInt16();
        sum.Second += Avx2.MultiplyAddAdjacent(Avx2.UnpackHigh(one, two), Avx2.Shuffle(shares, Vector256.Create((byte)8, 9, 8, 9, 8, 9, 8, 9, 12, 13, 12, 13, 12, 13, 12, 13, 8, 9, 8, 9, 8, 9, 8, 9, 12, 13, 12, 13, 12, 13, 12, 13)).AsSByte()).AsUInt16();
    }
}
