using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kestrum.Platform;

/// <summary>
/// How far one will see in each block of the picture that is drawn next: as in the last one, but where all of that has come by now.
/// So even single triangles can be left out, such as those inside of a car that is seen from outside.
/// </summary>
sealed unsafe class Cover
{
    const int Columns = Foreground.Columns, Rows = Foreground.Rows, AtOnce = 8;

    // Places past the edge of the picture, so that nobody has to ask whether he is there.
    const int Edge = 8, Row = Columns + 2 * Edge, Size = Row * (Rows + 2 * Edge);

    // Each step holds the farthest of twice as many rows, so that a box as high as any is looked up in two.
    const int Steps = 5;

    // By so much a place may be wrong, in blocks, and a depth, as a share of it.
    const float Margin = 0.5f, Rounding = 1.005f;

    const float Unseen = float.MaxValue;

    readonly float[] all = GC.AllocateArray<float>(Size * Steps + AtOnce, pinned: true);
    readonly float[] depths = new float[Columns + AtOnce + 1];
    readonly int[] places = new int[Columns + AtOnce + 1];
    readonly Companion[] companions = [new(), new(), new(), new(), new(), new()];
    readonly (Transform? At, Matrix4x4 Place)[] before = new (Transform?, Matrix4x4)[6];
    ViewPoint view;
    float farthest;

    public Cover() => (depths[0], places[0]) = (Unseen, -2);

    /// <summary>Null when nothing is known about this picture.</summary>
    /// <param name="moving">As <see cref="Drawing.Companions"/>.</param>
    public Cover? SeenFrom(in ViewPoint now, Foreground? last, List<(Transform At, Bounds Reach)> moving)
    {
        bool isKnown = last != null && ViewPoint.HasFullDepth && now.AroundToClip.M44 == 0; // without perspective the sky is no farther than the rest
        if (isKnown) Follow(last!.Followed, now, moving);
        for (int i = 0; i < before.Length; i++) before[i] = i < moving.Count ? (moving[i].At, moving[i].At.ToWorld) : default;
        view = now;
        return isKnown ? this : null;
    }

    /// <summary>Whether it goes along with a companion that is not too near. Whatever else moves might hide itself where it was.</summary>
    public bool Follows(MeshView thing)
    {
        const float Near = 2, Loose = 0.01f;
        if (thing.Bends || Vector3.Distance(thing.Center, view.Position) - thing.Radius < Near) return false;
        foreach (Companion one in companions)
            if (one.Middle is { } middle && Vector3.Distance(middle, thing.Center) < one.Reach.Size.Length() / 2)
                return Vector3.Distance(Vector3.Transform(Vector3.Transform(thing.Mesh!.Bounds.Center, thing.ToWorldBefore), one.Move), thing.Center) < Loose;
        return false;
    }

    /// <summary>Whether all of a box lies behind what one sees, or beside the picture. Its ends are in blocks, with their depths.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Hides(Vector128<float> low, Vector128<float> high)
    {
        Vector128<float> margin = Vector128.Create(Margin), last = Vector128.Create(Columns - 1f, Rows - 1, 0, 0);
        Vector128<int> first = Vector128.ConvertToInt32(Vector128.MaxNative(low - margin, Vector128<float>.Zero));
        Vector128<int> size = Vector128.ConvertToInt32(Vector128.Floor(Vector128.MinNative(high + margin, last))) - first;
        int width = size[0] + 1, height = size[1] + 1;
        if (width <= 0 || height <= 0) return true;
        Vector256<float> nearest = Vector256.Create(high[2] * Rounding);
        return height < 1 << Steps && Hides(first[0], first[1], width, height, nearest);
    }

    // From the first block of a step.
    float* At(int step) => (float*)Unsafe.AsPointer(ref all[0]) + step * Size + Edge * Row + Edge;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    bool Hides(int left, int bottom, int width, int height, Vector256<float> nearest)
    {
        int step = BitOperations.Log2((uint)height);
        float* low = At(step) + bottom * Row + left, high = low + (height - (1 << step)) * Row;
        uint open = 0;
        for (; width > AtOnce; width -= AtOnce, low += AtOnce, high += AtOnce) open |= OpenIn(low, high, nearest);
        return (open | OpenIn(low, high, nearest) & (1u << width) - 1) == 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint OpenIn(float* low, float* high, Vector256<float> nearest) =>
        Vector256.LessThanOrEqual(Vector256.MinNative(Vector256.Load(low), Vector256.Load(high)), nearest).ExtractMostSignificantBits();

    static Matrix4x4 ToBlock => new(Columns / 2f, 0, 0, 0, 0, Rows / 2f, 0, 0, 0, 0, 1, 0, Columns / 2f, Rows / 2f, 0, 1);

    void Follow(float[] last, in ViewPoint now, List<(Transform At, Bounds Reach)> moving)
    {
        Matrix4x4.Invert(view.AroundToClip, out Matrix4x4 fromClip);
        // From the middle of a block and its depth to what lies there, as seen from the eye.
        Matrix4x4 around = new Matrix4x4(2f / Columns, 0, 0, 0, 0, 2f / Rows, 0, 0, 0, 0, 1, 0, 1f / Columns - 1, 1f / Rows - 1, 0, 1) * fromClip;
        Matrix4x4 way = around * Matrix4x4.CreateTranslation(view.Position - now.Position) * now.AroundToClip * ToBlock;
        for (int i = 0; i < companions.Length; i++)
        {
            (companions[i].Place, companions[i].Middle) = (default, null);
            if (i >= moving.Count) continue;
            foreach ((Transform? at, Matrix4x4 place) in before)
                if (at == moving[i].At) Follow(companions[i], place, moving[i], around, now);
        }
        // So much less than nothing is the depth of what lies beyond all that is drawn.
        farthest = -Vector3.Dot(new Vector3(now.AroundToClip.M13, now.AroundToClip.M23, now.AroundToClip.M33), now.Forward);
        Array.Fill(all, Unseen, 0, Size);
        fixed (float* from = last)
            for (int y = 0; y < Rows; y++)
            {
                Move(way, from, y, 0, Columns);
                foreach (Companion one in companions) Move(one, from, y);
                Put();
            }
        OpenGaps();
        Gather();
    }

    void Follow(Companion one, Matrix4x4 before, (Transform At, Bounds Reach) moving, in Matrix4x4 around, in ViewPoint now)
    {
        (Matrix4x4 here, Bounds reach) = (moving.At.ToWorld, moving.Reach);
        one.Middle = Vector3.Transform(reach.Center, here);
        one.Reach = reach;
        Matrix4x4.Invert(before, out Matrix4x4 back);
        one.Move = back * here;
        Vector3 middle = Vector3.Transform(reach.Center, before), room = new(reach.Size.Length() / 2);
        if (view.ShareOf(new Bounds(middle - room, middle + room)) is not var (from, to)) return;
        one.Place = ((int)((from.X + 1) / 2 * Columns) / AtOnce * AtOnce, Math.Min((int)((to.X + 1) / 2 * Columns) + 1, Columns), (int)((from.Y + 1) / 2 * Rows), (int)((to.Y + 1) / 2 * Rows) + 1);
        before.Translation -= view.Position;
        here.Translation -= now.Position;
        Matrix4x4.Invert(before, out Matrix4x4 toPlace);
        one.FromBlock = around * toPlace;
        one.ToBlock = one.FromBlock * here * now.AroundToClip * ToBlock;
    }

    /// <summary>Where blocks of a row have come, and how near they are there.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Move(in Matrix4x4 way, float* last, int y, int first, int end)
    {
        Matrix4x4 m = way;
        Vector256<float> firstX = Vector256.Create(y * m.M21 + m.M41), firstY = Vector256.Create(y * m.M22 + m.M42), firstW = Vector256.Create(y * m.M24 + m.M44);
        Vector256<float> x = Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7) + Vector256.Create((float)first), half = Vector256.Create(0.5f);
        // Taken from the matrix, the depth of hills far off would be lost in its rounding.
        Vector256<float> shift = Vector256.Create(farthest);
        Vector256<float> least = Vector256.Create(-2f), right = Vector256.Create((float)Columns), top = Vector256.Create((float)Rows);
        fixed (float* to = &depths[1])
        fixed (int* place = &places[1])
            for (int i = first; i < end; i += AtOnce, x += Vector256.Create((float)AtOnce))
            {
                Vector256<float> near = Vector256.Load(last + y * Columns + i), share = Vector256<float>.One / Sum(x, m.M14, near, m.M34, firstW);
                Vector256<float> aside = Vector256.Floor(Vector256.MinNative(Vector256.MaxNative(Sum(x, m.M11, near, m.M31, firstX) * share - half, least), right));
                Vector256<float> up = Vector256.Floor(Vector256.MinNative(Vector256.MaxNative(Sum(x, m.M12, near, m.M32, firstY) * share - half, least), top));
                ((near + shift) * share - shift).Store(to + i);
                Vector256.ConvertToInt32Native(Vector256.MultiplyAddEstimate(up, Vector256.Create((float)Row), aside)).Store(place + i);
            }
    }

    /// <summary>Where a companion is in a row, its own move takes the place of the world's.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Move(Companion one, float* last, int y)
    {
        if (y < one.Place.Bottom || y >= one.Place.Top) return;
        Matrix4x4 m = one.FromBlock;
        Vector3 middle = one.Reach.Center, half = one.Reach.Size / 2;
        Vector256<float> x = Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7) + Vector256.Create((float)one.Place.Left);
        fixed (float* to = &depths[1])
        fixed (int* place = &places[1])
            for (int i = one.Place.Left; i < one.Place.Right; i += AtOnce, x += Vector256.Create((float)AtOnce))
            {
                Vector256<float> near = Vector256.Load(last + y * Columns + i), share = Sum(x, m.M14, near, m.M34, Vector256.Create(y * m.M24 + m.M44));
                Vector256<float> aside = Sum(x, m.M11, near, m.M31, Vector256.Create(y * m.M21 + m.M41)) - share * middle.X;
                Vector256<float> up = Sum(x, m.M12, near, m.M32, Vector256.Create(y * m.M22 + m.M42)) - share * middle.Y;
                Vector256<float> ahead = Sum(x, m.M13, near, m.M33, Vector256.Create(y * m.M23 + m.M43)) - share * middle.Z;
                Vector256<float> isThere = Vector256.LessThan(Vector256.Abs(aside), share * half.X) & Vector256.LessThan(Vector256.Abs(up), share * half.Y) & Vector256.LessThan(Vector256.Abs(ahead), share * half.Z);
                if (isThere.ExtractMostSignificantBits() == 0) continue;
                (Vector256<float> depth, Vector256<int> there) = (Vector256.Load(to + i), Vector256.Load(place + i));
                Move(one.ToBlock, last, y, i, i + AtOnce);
                Vector256.ConditionalSelect(isThere, Vector256.Load(to + i), depth).Store(to + i);
                Vector256.ConditionalSelect(isThere.AsInt32(), Vector256.Load(place + i), there).Store(place + i);
            }
    }

    /// <summary>Each lies across four blocks by now, and in each of them the farthest counts. Most are still neighbours.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Put()
    {
        Vector256<int> order = Vector256.Create(0, 1, 2, 3, 4, 5, 6, 7);
        float* to = At(0);
        fixed (float* depth = &depths[1])
        fixed (int* place = &places[1])
            for (int first = 0; first < Columns; first += AtOnce)
            {
                if (Vector256.Load(place + first) - order == Vector256.Create(place[first]) && place[first - 1] + 1 == place[first])
                {
                    float* at = to + place[first];
                    Vector256<float> both = Vector256.MinNative(Vector256.Load(depth + first), Vector256.Load(depth + first - 1));
                    Vector256.MinNative(both, Vector256.Load(at)).Store(at);
                    Vector256.MinNative(both, Vector256.Load(at + Row)).Store(at + Row);
                    continue;
                }
                for (int i = first; i < first + AtOnce; i++)
                {
                    if (place[i - 1] + 1 != place[i]) PutOne(to + place[i - 1] + 1, depth[i - 1]);
                    PutOne(to + place[i], place[i - 1] + 1 == place[i] ? float.MinNative(depth[i - 1], depth[i]) : depth[i]);
                }
            }

        static void PutOne(float* at, float depth) => (at[0], at[Row]) = (float.MinNative(at[0], depth), float.MinNative(at[Row], depth));
    }

    /// <summary>Where nothing has come, one may see as far as ever. Past the edge of the picture nothing is seen.</summary>
    void OpenGaps()
    {
        Vector256<float> unseen = Vector256.Create(Unseen);
        for (int y = 0; y < Rows; y++)
        {
            float* row = At(0) + y * Row;
            for (int x = 0; x < Columns; x += AtOnce)
            {
                Vector256<float> here = Vector256.Load(row + x);
                (here & Vector256.LessThan(here, unseen)).Store(row + x);
            }
            unseen.Store(row + Columns);
        }
    }

    void Gather()
    {
        for (int step = 1; step < Steps; step++)
            for (int y = 0; y < Rows; y++)
            {
                float* low = At(step - 1) + y * Row, high = low + Math.Min(1 << step - 1, Rows - 1 - y) * Row, to = At(step) + y * Row;
                for (int x = 0; x <= Columns; x += AtOnce) Vector256.MinNative(Vector256.Load(low + x), Vector256.Load(high + x)).Store(to + x);
            }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector256<float> Sum(Vector256<float> x, float perX, Vector256<float> near, float perNear, Vector256<float> first) =>
        Vector256.MultiplyAddEstimate(x, Vector256.Create(perX), Vector256.MultiplyAddEstimate(near, Vector256.Create(perNear), first));

    sealed class Companion
    {
        public Vector3? Middle;
        public Bounds Reach;
        public Matrix4x4 Move, FromBlock, ToBlock;
        public (int Left, int Right, int Bottom, int Top) Place;
    }
}
