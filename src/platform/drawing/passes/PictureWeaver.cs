using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// For machines without a card: there only every other column of a picture is drawn, the even ones in one frame and the odd ones in the
/// next; where even that takes too long, only every other row of them. What lies between comes from the last picture, from where
/// it was in that. Whoever stands still sees all of it.
/// </summary>
sealed unsafe partial class PictureWeaver(Gpu gpu) : IDisposable
{
    /// <summary>So many may be asked for at once.</summary>
    public const int MostRows = 48;

    const int AtOnce = 8, Margin = 2 * AtOnce;

    // In metres. After a jump the last picture tells nothing.
    const float FarthestStep = 6;

    // Sums over what lies round a pixel, in steps of its colours: from the first on, something else is there now.
    const int Changed = 90, Unlike = 240;

    // The same, for what looks as it did: there the last picture need not be searched.
    const int Alike = 6;

    // So much brighter or darker than both neighbours may be what has moved. What one never sees anew would stay for good.
    const int MostBeyond = 12;

    int width, height, columns, rows, turn, odd, oddRow, firstRead, endRead;
    uint* picture, before, read, lifted, moved, between, changes, strays;
    int* places, shares;
    float* depths, liftedDepths;
    ViewPoint view;
    Camera? camera;
    Matrix4x4 toBefore;
    bool skipsRows, isNew, isStill;

    public static bool IsPossible(GL gl) => EdgeSmoothing.IsPossible && Fma.IsSupported && gl.IsExtensionPresent("GL_ARB_viewport_array");

    /// <summary>Only a quarter of the picture is seen anew each time.</summary>
    public bool IsCoarse => skipsRows;

    /// <summary>Chooses what the next picture shows.</summary>
    /// <param name="companions">As <see cref="Drawing.Companions"/>.</param>
    public void Begin(Camera camera, in ViewPoint view, Film film, List<(Transform At, Bounds Reach)> companions)
    {
        if ((film.Whole.Width, film.Whole.Height) != (width, height)) Resize(film);
        turn = (turn + 1) % 4;
        odd = turn % 2;
        oddRow = skipsRows && turn is 1 or 2 ? 1 : 0;
        film.Scene.View = film.Open.View = film.Shapes.View = new TargetView(0.25f - odd * 0.5f, skipsRows ? 0.25f - oddRow * 0.5f : 0, width * 0.5f, skipsRows ? height * 0.5f : height);
        isNew = this.camera != camera || Vector3.Distance(view.Position, this.view.Position) > FarthestStep;
        isStill = view == this.view;
        Matrix4x4 around = isStill ? default : FromPixel(view);
        if (!isStill) toBefore = around * Matrix4x4.CreateTranslation(view.Position - this.view.Position) * this.view.AroundToClip * ToPixel;
        Follow(companions, view, around);
        (this.camera, this.view) = (camera, view);
        uint* last = picture;
        picture = before;
        before = last;
    }

    /// <summary>Puts these rows together, from the target that is bound and the last picture. They follow each other from below.</summary>
    public void Read(int first, int end, uint* into)
    {
        ReadRows(first, end, withDepths: !isStill && !isNew);
        for (int y = first; y < end; y++)
        {
            (int below, int above) = RowsAt(y);
            uint* seen = read + below * Row;
            float* depth = depths + below * Row;
            if (above != below)
            {
                Lift(seen, read + above * Row, depth, depths + above * Row, y);
                seen = lifted;
                depth = liftedDepths;
            }
            (seen[-1], seen[columns], depth[-1], depth[columns]) = (seen[0], seen[columns - 1], depth[0], depth[columns - 1]);
            Weave(seen, depth, y, isSeen: above == below, into + (y - first) * width);
        }
    }

    /// <summary>The same for shapes of which each has a bit of its own. Only at their edges does the last picture tell more than both neighbours.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void ReadShapes(int first, int end, uint* into, int row)
    {
        ReadRows(first, end, withDepths: false);
        for (int y = first; y < end; y++)
        {
            (int below, int above) = RowsAt(y);
            uint* seen = read + below * Row, next = read + above * Row, to = into + y * row;
            if (above != below)
            {
                for (int i = 0; i < columns; i += AtOnce) Common(seen + i, next + i, EveryOther(to + 2 * i + odd)).Store(lifted + i);
                seen = lifted;
            }
            seen[-1] = seen[columns] = 0;
            for (int i = 0; i < columns; i += AtOnce)
            {
                (Vector256<uint> one, Vector256<uint> other) = Joined(Vector256.Load(seen + i), Common(seen + i - odd, seen + i + 1 - odd, EveryOther(to + 2 * i + 1 - odd)));
                one.Store(to + 2 * i);
                other.Store(to + 2 * i + AtOnce);
            }
        }

        static Vector256<uint> Common(uint* one, uint* other, Vector256<uint> last) => Vector256.Load(one) & Vector256.Load(other) | (Vector256.Load(one) | Vector256.Load(other)) & last;
    }

    public void Dispose()
    {
        foreach (nint room in (ReadOnlySpan<nint>)[(nint)picture, (nint)before, (nint)read, (nint)lifted, (nint)moved, (nint)between, (nint)changes, (nint)strays, (nint)places, (nint)shares, (nint)inside, (nint)own, (nint)expected, (nint)expectedAbove, (nint)depths, (nint)liftedDepths])
            if (room != 0) NativeMemory.Free((uint*)room - Margin);
    }

    // In numbers, with room for neighbours.
    int Row => columns + 2 * Margin;

    void Resize(Film film)
    {
        Dispose();
        (width, height, columns, rows, camera) = (film.Whole.Width, film.Whole.Height, film.Scene.Width, film.Scene.Height, null);
        skipsRows = rows < height;
        picture = Room(width * height);
        before = Room(width * height);
        read = Room(Row * MostRows);
        depths = (float*)Room(Row * MostRows);
        lifted = Room(columns);
        liftedDepths = (float*)Room(columns);
        moved = Room(columns);
        between = Room(columns);
        changes = Room(columns);
        strays = Room(columns);
        places = (int*)Room(columns);
        shares = (int*)Room(columns);
        inside = Room(columns);
        own = Room(columns);
        expected = Room(columns);
        expectedAbove = Room(columns);

        // Many pixels at once reach past the last one, and neighbours before the first.
        static uint* Room(int pixels) => (uint*)NativeMemory.AllocZeroed((nuint)(pixels + 2 * Margin), sizeof(uint)) + Margin;
    }

    Matrix4x4 ToPixel => new(width / 2f, 0, 0, 0, 0, height / 2f, 0, 0, 0, 0, 1, 0, (width - 1) / 2f, (height - 1) / 2f, 0, 1);

    /// <summary>From a pixel and its depth to what lies there, as seen from the eye, before its perspective.</summary>
    Matrix4x4 FromPixel(in ViewPoint now)
    {
        Matrix4x4.Invert(now.AroundToClip, out Matrix4x4 fromClip);
        return new Matrix4x4(2f / width, 0, 0, 0, 0, 2f / height, 0, 0, 0, 0, 1, 0, 1f / width - 1, 1f / height - 1, 0, 1) * fromClip;
    }

    /// <summary>All that these rows of the picture need.</summary>
    void ReadRows(int first, int end, bool withDepths)
    {
        (firstRead, endRead) = skipsRows ? (Math.Max(first - oddRow >> 1, 0), Math.Min((end - 1 - oddRow >> 1) + 2, rows)) : (first, end);
        GL gl = gpu.Gl;
        gl.PixelStore(PixelStoreParameter.PackRowLength, Row);
        gl.ReadPixels(0, firstRead, (uint)columns, (uint)(endRead - firstRead), Target.Order, PixelType.UnsignedByte, read);
        if (withDepths) gl.ReadPixels(0, firstRead, (uint)columns, (uint)(endRead - firstRead), PixelFormat.DepthComponent, PixelType.Float, depths);
        gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
    }

    /// <summary>Which of those that were read show a row of the picture, or lie round it.</summary>
    (int Below, int Above) RowsAt(int y)
    {
        if (!skipsRows) return (y - firstRead, y - firstRead);
        int below = y - oddRow >> 1, above = y - oddRow + 1 >> 1;
        return (Math.Clamp(below, firstRead, endRead - 1) - firstRead, Math.Clamp(above, firstRead, endRead - 1) - firstRead);
    }

    /// <summary>Finds a row between two that were drawn, as far as its columns are.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Lift(uint* below, uint* above, float* depthBelow, float* depthAbove, int y)
    {
        if (!isStill && !isNew)
        {
            for (int i = 0; i < columns; i += AtOnce) Vector256.Max(Vector256.Load(depthBelow + i), Vector256.Load(depthAbove + i)).Store(liftedDepths + i);
            Fetch(toBefore, liftedDepths, liftedDepths, odd, y, 0, columns, moved);
        }
        Settle(below, above, 0, before + y * width + odd, lifted);
        foreach (Companion one in companions)
        {
            if (Find(one, liftedDepths, liftedDepths, odd, y).Some is not (var from, > 0 and var to)) continue;
            Fetch(one.ToPixelBefore, depthBelow, depthBelow, odd, y - 1, from, to, expected);
            Fetch(one.ToPixelBefore, depthAbove, depthAbove, odd, y + 1, from, to, expectedAbove);
            Fetch(one.ToPixelBefore, liftedDepths, liftedDepths, odd, y, from, to, own);
            SettleCompanion(below, above, expected, expectedAbove, from, to, lifted);
        }
    }

    // Such code cannot be translated ahead. Left to itself it would be three times as slow in the first second of play.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Weave(uint* seen, float* depth, int y, bool isSeen, uint* into)
    {
        uint* last = before + y * width, row = picture + y * width;
        ((int From, int To) some, (int From, int To) all) = Find(companions[0], depth - odd, depth + 1 - odd, 1 - odd, y);
        if (isSeen)
        {
            for (int i = 0; i < columns; i += AtOnce) Difference(Vector256.Load(seen + i).AsByte(), EveryOther(last + 2 * i + odd).AsByte()).Store(changes + i);
            (changes[-2], changes[-1], changes[columns], changes[columns + 1]) = (0, 0, 0, 0);
        }
        if (!isStill && !isNew)
        {
            FetchWorld(seen, depth, y, isSeen, 0, all.From);
            FetchWorld(seen, depth, y, isSeen, all.To, columns);
        }
        Settle(seen - odd, seen + 1 - odd, odd, last + 1 - odd, between);
        for (int i = 0; i < companions.Length; i++)
        {
            Companion one = companions[i];
            (int from, int to) = i == 0 ? some : Find(one, depth - odd, depth + 1 - odd, 1 - odd, y).Some;
            if (to == 0) continue;
            Fetch(one.ToPixelBefore, depth, depth, odd, y, from, to, expected);
            (expected[from - 1], expected[to]) = (seen[from - 1], seen[to]);
            Fetch(one.ToPixelBefore, depth - odd, depth + 1 - odd, 1 - odd, y, from, to, own);
            SettleCompanion(seen - odd, seen + 1 - odd, expected - odd, expected + 1 - odd, from, to, between);
        }
        for (int i = 0; i < columns; i += AtOnce)
        {
            (Vector256<uint> first, Vector256<uint> second) = Joined(Vector256.Load(seen + i), Vector256.Load(between + i));
            first.Store(row + 2 * i);
            second.Store(row + 2 * i + AtOnce);
            first.Store(into + 2 * i);
            second.Store(into + 2 * i + AtOnce);
        }
    }

    /// <summary>Looks up what rests. Where nothing changes and nothing sticks out, as in the sky, it is what was there.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void FetchWorld(uint* seen, float* depth, int y, bool isSeen, int from, int to)
    {
        uint* last = before + y * width + 1 - odd;
        for (int i = from; isSeen && i < to; i += AtOnce)
        {
            Vector256<uint> change = Vector256.Max(Vector256.Load(changes + i), Vector256.Max(Vector256.Load(changes + i - 1), Vector256.Load(changes + i + 1)));
            if (Vector256.GreaterThanAny(change.AsInt32(), Vector256.Create(Alike))) continue;
            Vector256<byte> was = EveryOther(last + 2 * i).AsByte();
            if (Within(was, Vector256.Load(seen + i - odd).AsByte(), Vector256.Load(seen + i + 1 - odd).AsByte(), Vector256.Create(Alike / 2)) != was) continue;
            if (from < i) Fetch(toBefore, depth - odd, depth + 1 - odd, 1 - odd, y, from, i, moved);
            was.AsUInt32().Store(moved + i);
            from = i + AtOnce;
        }
        if (from < to) Fetch(toBefore, depth - odd, depth + 1 - odd, 1 - odd, y, from, to, moved);
    }

    /// <summary>Decides what lies between two neighbours, in each of a row's columns.</summary>
    /// <param name="back">So many columns before it lies the first neighbour.</param>
    /// <param name="last">What was there in the last picture, in every other of its pixels.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Settle(uint* one, uint* other, int back, uint* last, uint* into)
    {
        if (isNew)
        {
            for (int i = 0; i < columns; i += AtOnce) Avx2.Average(Vector256.Load(one + i).AsByte(), Vector256.Load(other + i).AsByte()).AsUInt32().Store(into + i);
            return;
        }
        if (!isStill)
        {
            for (int i = 0; i < columns; i += AtOnce)
            {
                Vector256<byte> was = Vector256.Load(moved + i).AsByte(), left = Vector256.Load(one + i).AsByte(), right = Vector256.Load(other + i).AsByte();
                Difference(was, Vector256.Min(Vector256.Max(was, Vector256.Min(left, right)), Vector256.Max(left, right))).Store(strays + i);
            }
            (strays[-1], strays[columns]) = (0, 0);
        }
        for (int i = 0; i < columns; i += AtOnce)
        {
            Vector256<byte> left = Vector256.Load(one + i).AsByte(), right = Vector256.Load(other + i).AsByte(), found = EveryOther(last + 2 * i).AsByte();
            uint* near = changes + i - back;
            Vector256<int> change = (Vector256.Load(near - 1) + Vector256.Load(near) + Vector256.Load(near + 1) + Vector256.Load(near + 2)).AsInt32();
            Vector256<int> beyond = Vector256.Min(Vector256.Max(Vector256.Create(Changed) - change, Vector256<int>.Zero) * 2, Vector256.Create(255));
            if (!isStill)
            {
                // Most of the world stays where it is, but what goes along with the eye stays where it was in the picture.
                Vector256<int> stray = (Vector256.Load(strays + i - 1) + 2 * Vector256.Load(strays + i) + Vector256.Load(strays + i + 1)).AsInt32();
                Vector256<int> goesAlong = Vector256.GreaterThan(2 * stray, change);
                // A share of it is seen anew each time, or an old light would never go.
                Vector256<byte> was = Vector256.Load(moved + i).AsByte(), renewed = Avx2.Average(Avx2.Average(was, Avx2.Average(left, right)), was);
                if (skipsRows) renewed = Avx2.Average(renewed, was);
                found = Vector256.ConditionalSelect(goesAlong.AsByte(), found, renewed);
                beyond = Vector256.ConditionalSelect(goesAlong, beyond, Vector256.Min(Vector256.Max(Vector256.Create(Unlike) - stray, Vector256<int>.Zero) >> 3, Vector256.Create(MostBeyond)));
            }
            Within(found, left, right, beyond).AsUInt32().Store(into + i);
        }
    }

    /// <summary>Colours that lie between those of both neighbours, or so much beyond.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<byte> Within(Vector256<byte> found, Vector256<byte> one, Vector256<byte> other, Vector256<int> beyond)
    {
        Vector256<byte> room = Avx2.Shuffle(beyond.AsByte(), Vector256.Create((byte)0, 0, 0, 0, 4, 4, 4, 4, 8, 8, 8, 8, 12, 12, 12, 12, 0, 0, 0, 0, 4, 4, 4, 4, 8, 8, 8, 8, 12, 12, 12, 12));
        return Vector256.Min(Vector256.Max(found, Avx2.SubtractSaturate(Vector256.Min(one, other), room)), Avx2.AddSaturate(Vector256.Max(one, other), room));
    }

    /// <summary>Looks up where every other pixel of a row was in the last picture, for some of its columns.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Fetch(in Matrix4x4 way, float* depth, float* otherDepth, int first, int y, int from, int to, uint* into)
    {
        Matrix4x4 m = way;
        Vector256<float> firstX = Vector256.Create(y * m.M21 + m.M41), firstY = Vector256.Create(y * m.M22 + m.M42), firstW = Vector256.Create(y * m.M24 + m.M44);
        Vector256<float> lastX = Vector256.Create(width - 1.02f), lastY = Vector256.Create(height - 1.02f), parts = Vector256.Create(64f);
        // All of them would be one more than the instruction that mixes rows can take, and turn into less than none.
        Vector256<float> partsUp = Vector256.Create(63.49f);
        Vector256<float> x = Vector256.Create(0f, 2, 4, 6, 8, 10, 12, 14) + Vector256.Create((float)(first + 2 * from));
        Vector256<int> line = Vector256.Create(width);
        // In two turns: a processor that looks ahead sees more of each.
        for (int i = from; i < to; i += AtOnce, x += Vector256.Create(2f * AtOnce))
        {
            // Of both neighbours the nearer one, so that what is narrow stays whole.
            Vector256<float> near = Avx.Max(Vector256.Load(depth + i), Vector256.Load(otherDepth + i));
            Vector256<float> share = Vector256<float>.One / Sum(x, m.M14, near, m.M34, firstW);
            // Also where there is no such place, which is no number.
            Vector256<float> atX = Avx.Min(Avx.Max(Sum(x, m.M11, near, m.M31, firstX) * share, Vector256<float>.Zero), lastX);
            Vector256<float> atY = Avx.Min(Avx.Max(Sum(x, m.M12, near, m.M32, firstY) * share, Vector256<float>.Zero), lastY);
            Vector256<int> column = Avx.ConvertToVector256Int32WithTruncation(atX), row = Avx.ConvertToVector256Int32WithTruncation(atY);
            Vector256<int> right = Avx.ConvertToVector256Int32((atX - Vector256.ConvertToSingle(column)) * parts), up = Avx.ConvertToVector256Int32((atY - Vector256.ConvertToSingle(row)) * partsUp) << 9;
            (row * line + column).Store(places + i);
            // The shares of both neighbours stand side by side.
            (Vector256.Create(64) - right | right << 8 | up << 16).Store(shares + i);
        }
        for (int i = from; i < to; i += AtOnce)
        {
            // Once for each colour.
            Vector256<int> both = Vector256.Load(shares + i);
            Vector256<short> four = Mixed(places + i, Avx2.Permute4x64(both.AsInt64(), 0b01_01_00_00).AsByte()), more = Mixed(places + i + 4, Avx2.Permute4x64(both.AsInt64(), 0b11_11_10_10).AsByte());
            Avx2.Permute4x64(Avx2.PackUnsignedSaturate(four, more).AsInt64(), 0b11_01_10_00).AsUInt32().Store(into + i);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<float> Sum(Vector256<float> x, float ofX, Vector256<float> depth, float ofDepth, Vector256<float> rest) =>
        Fma.MultiplyAdd(x, Vector256.Create(ofX), Fma.MultiplyAdd(depth, Vector256.Create(ofDepth), rest));

    /// <summary>Four places of the last picture, each between four pixels. To collect them one by one is quicker than to let the processor do it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<short> Mixed(int* places, Vector256<byte> shares)
    {
        Vector256<byte> sides = Avx2.Shuffle(shares, Vector256.Create((byte)0, 1, 0, 1, 0, 1, 0, 1, 4, 5, 4, 5, 4, 5, 4, 5, 0, 1, 0, 1, 0, 1, 0, 1, 4, 5, 4, 5, 4, 5, 4, 5));
        Vector256<byte> up = Avx2.Shuffle(shares, Vector256.Create((byte)2, 3, 2, 3, 2, 3, 2, 3, 6, 7, 6, 7, 6, 7, 6, 7, 2, 3, 2, 3, 2, 3, 2, 3, 6, 7, 6, 7, 6, 7, 6, 7));
        Vector256<short> lower = MixedRow(before, places, sides), upper = MixedRow(before + width, places, sides);
        return lower + Avx2.MultiplyHighRoundScale(upper - lower, up.AsInt16()) + Vector256.Create((short)32) >> 6;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<short> MixedRow(uint* from, int* places, Vector256<byte> sides)
    {
        Vector128<ulong> first = Vector128.Create(*(ulong*)(from + places[0]), *(ulong*)(from + places[1])), second = Vector128.Create(*(ulong*)(from + places[2]), *(ulong*)(from + places[3]));
        Vector256<byte> pairs = Avx2.Shuffle(Vector256.Create(first, second).AsByte(), Vector256.Create((byte)0, 4, 1, 5, 2, 6, 3, 7, 8, 12, 9, 13, 10, 14, 11, 15, 0, 4, 1, 5, 2, 6, 3, 7, 8, 12, 9, 13, 10, 14, 11, 15));
        return Avx2.MultiplyAddAdjacent(pairs, sides.AsSByte());
    }

    /// <summary>Of all three colours together.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<uint> Difference(Vector256<byte> one, Vector256<byte> other)
    {
        Vector256<short> sums = Avx2.MultiplyAddAdjacent(Vector256.Max(one, other) - Vector256.Min(one, other), Vector256.Create(0x00010101).AsSByte());
        return Avx2.MultiplyAddAdjacent(sums, Vector256<short>.One).AsUInt32();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<uint> EveryOther(uint* from) =>
        Avx2.Permute4x64(Avx.Shuffle(Vector256.Load((float*)from), Vector256.Load((float*)from + AtOnce), 0b10_00_10_00).AsUInt64(), 0b11_01_10_00).AsUInt32();

    /// <summary>Puts the columns that are seen and those between into one row.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    (Vector256<uint> First, Vector256<uint> Second) Joined(Vector256<uint> seen, Vector256<uint> between)
    {
        Vector256<uint> even = odd == 0 ? seen : between, uneven = odd == 0 ? between : seen;
        Vector256<uint> low = Avx2.UnpackLow(even, uneven), high = Avx2.UnpackHigh(even, uneven);
        return (Avx2.Permute2x128(low, high, 0x20), Avx2.Permute2x128(low, high, 0x31));
    }
}
