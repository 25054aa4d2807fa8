using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kestrum.Platform;

/// <summary>
/// How high houses stand all round an eye: what stays below them is hidden. It is kept for rings of distance, since a
/// house hides only what lies behind it.
/// </summary>
sealed class Skyline
{
    const int Directions = 720, Rings = 18;
    const float FirstRing = 8, Growth = 1.3f;

    // As metres up for each metre ahead.
    readonly float[] heights = new float[Rings * Directions];
    Vector3 eye;

    /// <summary>Null when nothing blocks the sight.</summary>
    public Skyline? SeenFrom(Vector3 place, Vector3 forward, List<SightBlocker> blockers)
    {
        if (blockers.Count == 0) return null;
        eye = place;
        Array.Fill(heights, float.NegativeInfinity);
        foreach (SightBlocker blocker in blockers)
            if (IsAhead(blocker.Top, forward)) Add(blocker.Top);
        RaiseRings();
        return this;
    }

    /// <summary>What a ring hides, all farther ones do as well.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void RaiseRings()
    {
        ref float first = ref heights[0];
        for (int i = Directions; i < heights.Length; i += Vector256<float>.Count)
            Vector256.MaxNative(Vector256.LoadUnsafe(ref first, (nuint)i), Vector256.LoadUnsafe(ref first, (nuint)(i - Directions))).StoreUnsafe(ref first, (nuint)i);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Hides(Vector3 center, float radius, float top)
    {
        float x = center.X - eye.X, z = center.Z - eye.Z, distance = MathF.Sqrt(x * x + z * z), near = distance - radius;
        if (near < FirstRing) return false;
        float rise = (top - eye.Y) / (top > eye.Y ? near : distance + radius);
        float middle = Direction(x, z), half = MathF.Asin(radius / distance) * (Directions / MathF.Tau);
        int ring = Math.Min((int)MathF.Floor(RingOf(near)), Rings - 1) * Directions;
        for (int i = (int)MathF.Floor(middle - half); i <= (int)MathF.Floor(middle + half); i++)
            if (heights[ring + Wrapped(i)] < rise) return false;
        return true;
    }

    /// <summary>What stands behind the eye hides nothing that it sees.</summary>
    bool IsAhead(Vector3[] corners, Vector3 forward)
    {
        foreach (Vector3 corner in corners)
            if (Vector3.Dot(corner - eye, forward) > 0) return true;
        return false;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Add(Vector3[] corners)
    {
        float up = corners[0].Y - eye.Y, first = float.MaxValue, last = float.MinValue, farthest = 0, start = Direction(corners[0].X - eye.X, corners[0].Z - eye.Z);
        foreach (Vector3 corner in corners)
        {
            float x = corner.X - eye.X, z = corner.Z - eye.Z, turn = Direction(x, z) - start;
            if (turn > Directions / 2) turn -= Directions;
            if (turn < -Directions / 2) turn += Directions;
            (first, last, farthest) = (MathF.Min(first, turn), MathF.Max(last, turn), MathF.Max(farthest, MathF.Sqrt(x * x + z * z)));
        }
        int ring = Math.Max((int)MathF.Ceiling(RingOf(farthest)), 0) * Directions;
        if (last - first >= Directions / 2 || ring >= heights.Length) return; // the eye is in the house, or the house too far to matter

        float before = float.NaN;
        for (int i = (int)MathF.Ceiling(start + first); i <= (int)MathF.Floor(start + last); i++)
        {
            float here = Slope(corners, i * (MathF.Tau / Directions), up);
            // Only directions that are blocked from edge to edge count.
            ref float height = ref heights[ring + Wrapped(i - 1)];
            if (MathF.Min(before, here) is var blocked && !float.IsNaN(blocked)) height = MathF.Max(height, blocked);
            before = here;
        }
    }

    /// <summary>The steepest look in this direction that still meets the house: at its front from below, at its back from above.</summary>
    float Slope(Vector3[] corners, float direction, float up)
    {
        (float x, float z) = MathF.SinCos(direction);
        float nearest = float.MaxValue, farthest = 0;
        for (int i = 0; i < corners.Length; i++)
        {
            Vector3 a = corners[i] - eye, b = corners[(i + 1) % corners.Length] - eye;
            float sideA = a.X * z - a.Z * x, sideB = b.X * z - b.Z * x;
            if (sideA * sideB > 0 || sideA == sideB) continue;
            float share = sideA / (sideA - sideB), ahead = float.Lerp(a.X * x + a.Z * z, b.X * x + b.Z * z, share);
            if (ahead > 0) (nearest, farthest) = (MathF.Min(nearest, ahead), MathF.Max(farthest, ahead));
        }
        return farthest == 0 ? float.NegativeInfinity : up / (up > 0 ? nearest : farthest);
    }

    static float Direction(float x, float z) => MathF.Atan2(x, z) * (Directions / MathF.Tau);
    static float RingOf(float distance) => MathF.Log(distance / FirstRing) / MathF.Log(Growth);
    static int Wrapped(int direction) => (direction % Directions + Directions) % Directions;
}
