/*
 * Cuts the triangles of a mesh into smaller ones where an edge is too long and its middle lies in
 * a given region, in two shapes of the mesh at once, the straight and the bent. Split walks the
 * parts and hands each triangle to Add, which asks MiddleOf about its edges and calls itself on
 * the pieces. New corners go behind the old ones in both shapes at the same index, so one list of
 * triangles fits both. Results are read after Split and before Dispose, which gives the triangles
 * back to the pool.
 */
using System.Buffers;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>
/// Makes triangles finer in one region. Only the length and the place of an edge decide, so both sides of a seam are split
/// alike and no gap opens. Its triangles are good until it is disposed of.
/// </summary>
sealed class EdgeSplitter : IDisposable
{
    /// <summary>
    /// Bounds how deep Add calls itself: three rounds make at most 4 * 4 * 4 = 64 triangles of one.
    /// </summary>
    const int MostHalvings = 3;

    readonly Bounds reach;
    readonly float longestEdge;
    readonly Dictionary<long, int> middles = [];
    readonly MeshVertex[] straight, bent;

    // Behind those that were there.
    readonly List<MeshVertex> newStraight = [], newBent = [];
    int[] triangles = [];
    int count;

    public EdgeSplitter(MeshVertex[] straight, MeshVertex[] bent, Bounds reach, float longestEdge) =>
        (this.straight, this.bent, this.reach, this.longestEdge) = (straight, bent, reach, longestEdge);

    /// <summary>
    /// Put together anew at each reading, so callers do better to read it once.
    /// </summary>
    public MeshVertex[] Straight => [.. straight, .. newStraight];
    public MeshVertex[] Bent => [.. bent, .. newBent];
    public ReadOnlySpan<int> Triangles => triangles.AsSpan(0, count);
    public MeshPart[] Parts { get; private set; } = [];

    /// <summary>False when all are fine enough.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Split(ReadOnlySpan<int> coarse, IReadOnlyList<MeshPart> parts)
    {
        triangles = ArrayPool<int>.Shared.Rent(coarse.Length);
        Parts = [.. parts];
        for (int i = 0; i < Parts.Length; i++)
        {
            MeshPart part = Parts[i];
            int first = count;
            for (int corner = part.First; corner < part.First + part.Count; corner += 3) Add(coarse[corner], coarse[corner + 1], coarse[corner + 2], MostHalvings);
            // Parts move as those before them grow: if the first of two single triangles is cut in
            // two, it gets First 0 and Count 6, and the second starts at 6.
            Parts[i] = part with { First = first, Count = count - first };
        }
        return newBent.Count > 0;
    }

    public void Dispose() => ArrayPool<int>.Shared.Return(triangles);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Add(int a, int b, int c, int halvings)
    {
        int ab = -1, bc = -1, ca = -1;
        if (halvings > 0) (ab, bc, ca) = (MiddleOf(a, b), MiddleOf(b, c), MiddleOf(c, a));
        int split = (ab < 0 ? 0 : 1) + (bc < 0 ? 0 : 1) + (ca < 0 ? 0 : 1);
        if (split == 0)
        {
            if (count + 3 > triangles.Length) Grow();
            (triangles[count], triangles[count + 1], triangles[count + 2]) = (a, b, c);
            count += 3;
            return;
        }
        // Turned until the first edges are the split ones.
        while (ab < 0 || split == 2 && bc < 0) (a, b, c, ab, bc, ca) = (b, c, a, bc, ca, ab);
        // Turning (a, b, c) to (b, c, a) keeps the side a triangle faces. With one split edge it
        // is now ab, with two they are ab and bc.
        halvings--;
        if (split == 1)
        {
            Add(a, ab, c, halvings);
            Add(ab, b, c, halvings);
            return;
        }
        Add(ab, b, bc, halvings);
        if (split == 2)
        {
            // What is left beside corner b has four corners, a, ab, bc and c, and is cut from a to
            // bc.
            Add(a, ab, bc, halvings);
            Add(a, bc, c, halvings);
            return;
        }
        Add(a, ab, ca, halvings);
        Add(ca, bc, c, halvings);
        Add(ab, bc, ca, halvings);
    }

    /// <summary>-1 for an edge that stays whole.</summary>
    int MiddleOf(int a, int b)
    {
        // Measured in the straight shape only, so a dent does not change which edges are split.
        ref readonly MeshVertex first = ref At(a, straight, newStraight), second = ref At(b, straight, newStraight);
        Vector3 from = first.Position, to = second.Position;
        if (Vector3.DistanceSquared(from, to) <= longestEdge * longestEdge || !reach.Contains((from + to) / 2)) return -1;
        // The smaller index goes in the upper half, so 3 to 5 and 5 to 3 are one edge and
        // neighbours share its middle.
        long edge = a < b ? (long)a << 32 | (uint)b : (long)b << 32 | (uint)a;
        if (middles.TryGetValue(edge, out int known)) return known;
        newStraight.Add(MeshVertex.Between(first, second));
        newBent.Add(MeshVertex.Between(At(a, bent, newBent), At(b, bent, newBent)));
        return middles[edge] = straight.Length + newBent.Count - 1;
    }

    /// <summary>
    /// The reference may point into the list's own array, so it must not be used after something
    /// was added to that list.
    /// </summary>
    static ref readonly MeshVertex At(int corner, MeshVertex[] old, List<MeshVertex> added) =>
        ref corner < old.Length ? ref old[corner] : ref CollectionsMarshal.AsSpan(added)[corner - old.Length];

    void Grow()
    {
        int[] small = triangles;
        // A quarter more and 16, so that even an empty one has room for the next three: 300
        // becomes at least 391.
        triangles = ArrayPool<int>.Shared.Rent(count + count / 4 + 16);
        small.AsSpan(0, count).CopyTo(triangles);
        ArrayPool<int>.Shared.Return(small);
    }
}
