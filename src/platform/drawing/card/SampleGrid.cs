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

    readonly Vector128<float> eye, x, y, z, middle, forward;
    readonly float nearest;

    /// <param name="at">Where this view lies in its target, in pixels.</param>
    public SampleGrid(in ViewPoint view, in TargetView at)
    {
        Matrix4x4 toClip = view.AroundToClip;
        // Samples then lie at whole numbers.
        var toPixel = new Matrix4x4(at.Width / 2, 0, 0, 0, 0, at.Height / 2, 0, 0, 0, 0, 1, 0, at.Left + (at.Width - 1) / 2, at.Bottom + (at.Height - 1) / 2, 0, 1);
        Matrix4x4 m = toClip * toPixel;
        (x, y, z, middle) = (m.X.AsVector128(), m.Y.AsVector128(), m.Z.AsVector128(), m.W.AsVector128());
        (eye, forward) = (view.Position.AsVector128(), view.Forward.AsVector128());
        nearest = toClip.M44 == 0 ? Nearest : float.NegativeInfinity; // without perspective nothing is behind
    }

    /// <summary>Whether all of it lies before the eye; only then is it anywhere in the picture.</summary>
    public bool IsAhead(Vector3 center, float radius) => Vector128.Dot(center.AsVector128() - eye, forward) - radius > nearest;

    /// <summary>Leaves out triangles that lie between all samples, and tells how many numbers are left.</summary>
    /// <param name="triangles">Three numbers of corners for each.</param>
    /// <param name="points">Room for where each corner is in the picture.</param>
    public unsafe int Keep(Span<int> triangles, ReadOnlySpan<MeshVertex> corners, in Matrix4x4 toWorld, Span<double> points)
    {
        fixed (int* first = triangles)
        fixed (MeshVertex* corner = corners)
        fixed (double* point = points)
        {
            Find((byte*)corner + MeshVertex.PlaceAt, sizeof(MeshVertex), corners.Length, toWorld, point);
            return Keep(first, triangles.Length, point);
        }
    }

    /// <summary>The same for corners that are in the world already.</summary>
    /// <param name="places">Of the first one; the others follow so many bytes apart.</param>
    public unsafe int Keep(Span<int> triangles, byte* places, int apart, int count, Span<double> points)
    {
        fixed (int* first = triangles)
        fixed (double* point = points)
        {
            Find(places, apart, count, Matrix4x4.Identity, point);
            return Keep(first, triangles.Length, point);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    unsafe void Find(byte* places, int apart, int count, in Matrix4x4 toWorld, double* points)
    {
        Vector128<float> right = Along(toWorld.X), up = Along(toWorld.Y), ahead = Along(toWorld.Z), from = Along((toWorld.W.AsVector128() - eye).AsVector4()) + middle;
        for (int i = 0; i < count; i++, places += apart)
        {
            Vector3 place = *(Vector3*)places;
            Vector128<float> at = Vector128.MultiplyAddEstimate(Vector128.Create(place.X), right, Vector128.MultiplyAddEstimate(Vector128.Create(place.Y), up, Vector128.MultiplyAddEstimate(Vector128.Create(place.Z), ahead, from)));
            points[i] = (at / Vector128.Shuffle(at, Vector128.Create(3, 3, 3, 3))).AsDouble().ToScalar();
        }
    }

    Vector128<float> Along(Vector4 way) => way.X * x + way.Y * y + way.Z * z;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static unsafe int Keep(int* triangles, int count, double* points)
    {
        Vector128<float> doubt = Vector128.Create(Doubt);
        int* to = triangles;
        for (int* from = triangles, end = triangles + count; from < end; from += 3)
        {
            (int one, int two, int three) = (from[0], from[1], from[2]);
            Vector128<float> a = Vector128.CreateScalarUnsafe(points[one]).AsSingle(), b = Vector128.CreateScalarUnsafe(points[two]).AsSingle(), c = Vector128.CreateScalarUnsafe(points[three]).AsSingle();
            Vector128<float> least = Vector128.Ceiling(Vector128.MinNative(a, Vector128.MinNative(b, c)) - doubt), most = Vector128.Floor(Vector128.MaxNative(a, Vector128.MaxNative(b, c)) + doubt);
            bool isBetween = IsAny(Vector128.GreaterThan(least, most)), isWide = IsAny(Vector128.GreaterThan(most - least, Vector128<float>.One));
            // The next one takes the place of one that is left out: no processor could guess which these are.
            (to[0], to[1], to[2]) = (one, two, three);
            to += (isBetween | isWide ? isBetween : Misses(a, b, c, least, most)) ? 0 : 3;
        }
        return (int)(to - triangles);
    }

    /// <summary>Of the two numbers that a point has.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool IsAny(Vector128<float> which) => (which.ExtractMostSignificantBits() & 3) != 0;

    /// <summary>Whether it covers none of the samples in the box round it, which are four at most.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool Misses(Vector128<float> a, Vector128<float> b, Vector128<float> c, Vector128<float> least, Vector128<float> most)
    {
        Vector128<float> x = Vector128.Create(least[0], most[0], least[0], most[0]), y = Vector128.Create(least[1], least[1], most[1], most[1]);
        (Vector128<float> right, Vector128<float> left) first = SidesOf(a, b, x, y), second = SidesOf(b, c, x, y), third = SidesOf(c, a, x, y);
        return (first.right & second.right & third.right | first.left & second.left & third.left).ExtractMostSignificantBits() == 0;
    }

    /// <summary>Which samples may lie on the one side of an edge, and which on the other.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static (Vector128<float> Right, Vector128<float> Left) SidesOf(Vector128<float> from, Vector128<float> to, Vector128<float> x, Vector128<float> y)
    {
        Vector128<float> way = to - from, right = Vector128.Create(way[0]), up = Vector128.Create(way[1]);
        Vector128<float> side = right * (y - Vector128.Create(from[1])) - up * (x - Vector128.Create(from[0])), doubt = (Vector128.Abs(right) + Vector128.Abs(up)) * Doubt;
        return (Vector128.GreaterThanOrEqual(side, -doubt), Vector128.LessThanOrEqual(side, doubt));
    }
}
