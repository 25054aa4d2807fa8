using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kestrum.Platform;

/// <summary>
/// The points of a picture that get a colour: the middles of its pixels. A third of all triangles is so small that it lies between
/// them, and without a card it is cheaper to leave these out here than to let the driver find out.
/// </summary>
readonly struct SampleGrid
{
    // In pixels: the driver rounds places, and nothing may be missing.
    const float Doubt = 1 / 32f;

    // In metres. What comes nearer may reach past the eye.
    const float Nearest = 0.2f;

    // So many samples are compared at once.
    const int AtOnce = 8;

    readonly Vector128<float> eye, x, y, z, middle, toBlocks, firstBlock, least, most;
    readonly float nearest, mirroring;
    readonly Cover? cover;

    /// <param name="at">Where this view lies in its target, in pixels.</param>
    /// <param name="cover">What hides some of them, if that is known.</param>
    public SampleGrid(in ViewPoint view, in TargetView at, Cover? cover = null)
    {
        Matrix4x4 toClip = view.AroundToClip;
        // Samples then lie at whole numbers.
        var toPixel = new Matrix4x4(at.Width / 2, 0, 0, 0, 0, at.Height / 2, 0, 0, 0, 0, 1, 0, at.Left + (at.Width - 1) / 2, at.Bottom + (at.Height - 1) / 2, 0, 1);
        Matrix4x4 m = toClip * toPixel;
        (x, y, z, middle) = (m.X.AsVector128(), m.Y.AsVector128(), m.Z.AsVector128(), m.W.AsVector128());
        eye = view.Position.AsVector128();
        // With a pixel to spare, since views may lie between pixels.
        least = Vector128.Create(at.Left - 1, at.Bottom - 1, float.MinValue, float.MinValue);
        most = Vector128.Create(at.Left + at.Width, at.Bottom + at.Height, float.MaxValue, float.MaxValue);
        mirroring = view.IsMirrored ? -1 : 1;
        nearest = toClip.M44 == 0 ? Nearest : float.NegativeInfinity; // without perspective nothing is behind
        this.cover = cover;
        (float right, float up) = (Foreground.Columns / at.Width, Foreground.Rows / at.Height);
        (toBlocks, firstBlock) = (Vector128.Create(right, up, 1, 1), Vector128.Create((0.5f - at.Left) * right, (0.5f - at.Bottom) * up, 0, 0));
    }

    /// <summary>What hides some of them, if that is known.</summary>
    public Cover? Cover => cover;

    /// <summary>Leaves out triangles that lie between all samples or beside the picture, and tells how many numbers are left.</summary>
    /// <param name="triangles">Three numbers of corners for each.</param>
    /// <param name="points">Room for where each corner is in the picture.</param>
    /// <param name="mayBeHidden">Leaves out also what others hide.</param>
    public unsafe int Keep(Span<int> triangles, ReadOnlySpan<MeshVertex> corners, in Matrix4x4 toWorld, Span<Vector128<float>> points, bool mayBeHidden = false)
    {
        fixed (int* first = triangles)
        fixed (MeshVertex* corner = corners)
        fixed (Vector128<float>* point = points)
        {
            Find((byte*)corner + MeshVertex.PlaceAt, sizeof(MeshVertex), corners.Length, toWorld, point);
            return Keep(first, triangles.Length, point, mayBeHidden ? cover : null, seesOneSide: false);
        }
    }

    /// <summary>The same for corners that are in the world already.</summary>
    /// <param name="places">Of the first one; the others follow so many bytes apart.</param>
    /// <param name="seesOneSide">Leaves out also what turns its back to the eye.</param>
    public unsafe int Keep(Span<int> triangles, byte* places, int apart, int count, Span<Vector128<float>> points, bool mayBeHidden, bool seesOneSide)
    {
        fixed (int* first = triangles)
        fixed (Vector128<float>* point = points)
        {
            Find(places, apart, count, Matrix4x4.Identity, point);
            return Keep(first, triangles.Length, point, mayBeHidden ? cover : null, seesOneSide);
        }
    }

    /// <summary>Each with its depth and how far ahead it is.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    unsafe void Find(byte* places, int apart, int count, in Matrix4x4 toWorld, Vector128<float>* points)
    {
        Vector128<float> right = Along(toWorld.X), up = Along(toWorld.Y), ahead = Along(toWorld.Z), from = Along((toWorld.W.AsVector128() - eye).AsVector4()) + middle;
        for (int i = 0; i < count; i++, places += apart)
        {
            Vector3 place = *(Vector3*)places;
            Vector128<float> at = Vector128.MultiplyAddEstimate(Vector128.Create(place.X), right, Vector128.MultiplyAddEstimate(Vector128.Create(place.Y), up, Vector128.MultiplyAddEstimate(Vector128.Create(place.Z), ahead, from)));
            points[i] = (at / Vector128.Shuffle(at, Vector128.Create(3, 3, 3, 3))).WithElement(3, at[3]);
        }
    }

    Vector128<float> Along(Vector4 way) => way.X * x + way.Y * y + way.Z * z;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    unsafe int Keep(int* triangles, int count, Vector128<float>* points, Cover? cover, bool seesOneSide)
    {
        Vector128<float> doubt = Vector128.Create(Doubt), toBlocks = this.toBlocks, firstBlock = this.firstBlock, least = this.least, most = this.most;
        int* to = triangles;
        for (int* from = triangles, end = triangles + count; from < end; from += 3)
        {
            (int one, int two, int three) = (from[0], from[1], from[2]);
            Vector128<float> a = points[one], b = points[two], c = points[three], low = Vector128.MinNative(a, Vector128.MinNative(b, c)), high = Vector128.MaxNative(a, Vector128.MaxNative(b, c));
            // The next one takes the place of one that is left out: no processor could guess which these are.
            (to[0], to[1], to[2]) = (one, two, three);
            bool isSeen = low[3] < nearest;
            if (!isSeen)
            {
                Vector128<float> first = Vector128.Ceiling(Vector128.MaxNative(low - doubt, least));
                Vector128<int> size = Vector128.ConvertToInt32(Vector128.Floor(Vector128.MinNative(high + doubt, most)) - first);
                int columns = size[0] + 1, rows = size[1] + 1;
                isSeen = columns > 0 && rows > 0 && (columns > AtOnce || rows > AtOnce || columns * rows > AtOnce || Covers(a, b, c, first, columns));
                if (isSeen && seesOneSide) isSeen = !IsTurnedAway(a, b, c);
                if (isSeen && cover != null) isSeen = !cover.Hides(low * toBlocks + firstBlock, high * toBlocks + firstBlock);
            }
            to += isSeen ? 3 : 0;
        }
        return (int)(to - triangles);
    }

    /// <summary>Ours run clockwise.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    bool IsTurnedAway(Vector128<float> a, Vector128<float> b, Vector128<float> c)
    {
        Vector128<float> one = b - a, other = c - a;
        return (one[0] * other[1] - one[1] * other[0]) * mirroring > Doubt;
    }

    /// <summary>Whether it may cover one of the samples in the box round it. Any after the last of these lie outside.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool Covers(Vector128<float> a, Vector128<float> b, Vector128<float> c, Vector128<float> first, int columns)
    {
        Vector256<float> number = Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7), row = Vector256.Floor((number + Vector256.Create(0.5f)) * (1f / columns));
        Vector256<float> x = number - row * columns + Vector256.Create(first[0]), y = row + Vector256.Create(first[1]);
        (Vector256<float> right, Vector256<float> left) one = SidesOf(a, b, x, y), two = SidesOf(b, c, x, y), three = SidesOf(c, a, x, y);
        return (one.right & two.right & three.right | one.left & two.left & three.left).ExtractMostSignificantBits() != 0;
    }

    /// <summary>Which samples may lie on the one side of an edge, and which on the other.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static (Vector256<float> Right, Vector256<float> Left) SidesOf(Vector128<float> from, Vector128<float> to, Vector256<float> x, Vector256<float> y)
    {
        Vector128<float> way = to - from;
        Vector256<float> right = Vector256.Create(way[0]), up = Vector256.Create(way[1]);
        Vector256<float> side = right * (y - Vector256.Create(from[1])) - up * (x - Vector256.Create(from[0])), doubt = (Vector256.Abs(right) + Vector256.Abs(up)) * Doubt;
        return (Vector256.GreaterThanOrEqual(side, -doubt), Vector256.LessThanOrEqual(side, doubt));
    }
}
