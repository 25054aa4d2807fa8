using System.Numerics;
using System.Runtime.CompilerServices;

namespace Kestrum.Platform;

/// <summary>
/// Makes triangles finer in one region. Only the length and the place of an edge decide, so both sides of a seam are split
/// alike and no gap opens.
/// </summary>
sealed class EdgeSplitter(MeshVertex[] straight, MeshVertex[] bent, Bounds reach, float longestEdge)
{
    const int Passes = 3; // each halves what is too long

    readonly Dictionary<(int, int), int> middles = [];
    readonly List<int> triangles = [];

    public List<MeshVertex> Straight { get; } = [.. straight];
    public List<MeshVertex> Bent { get; } = [.. bent];
    public int[] Triangles { get; private set; } = [];
    public MeshPart[] Parts { get; private set; } = [];

    /// <summary>False when all are fine enough.</summary>
    public bool Split(int[] coarse, IReadOnlyList<MeshPart> parts)
    {
        (Triangles, Parts) = (coarse, [.. parts]);
        int before = Straight.Count;
        for (int pass = 0, count = -1; pass < Passes && Straight.Count != count; pass++)
        {
            count = Straight.Count;
            SplitOnce();
        }
        return Straight.Count > before;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void SplitOnce()
    {
        middles.Clear();
        triangles.Clear();
        for (int i = 0; i < Parts.Length; i++)
        {
            MeshPart part = Parts[i];
            int first = triangles.Count;
            for (int corner = part.First; corner < part.First + part.Count; corner += 3) Add(Triangles[corner], Triangles[corner + 1], Triangles[corner + 2]);
            Parts[i] = part with { First = first, Count = triangles.Count - first };
        }
        Triangles = [.. triangles];
    }

    void Add(int a, int b, int c)
    {
        int ab = MiddleOf(a, b), bc = MiddleOf(b, c), ca = MiddleOf(c, a);
        int split = (ab < 0 ? 0 : 1) + (bc < 0 ? 0 : 1) + (ca < 0 ? 0 : 1);
        // Turned until the first edges are the split ones.
        while (split is 1 or 2 && (ab < 0 || split == 2 && bc < 0)) (a, b, c, ab, bc, ca) = (b, c, a, bc, ca, ab);
        triangles.AddRange(split switch
        {
            0 => [a, b, c],
            1 => [a, ab, c, ab, b, c],
            2 => [ab, b, bc, a, ab, bc, a, bc, c],
            _ => (ReadOnlySpan<int>)[a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca],
        });
    }

    /// <summary>-1 for an edge that stays whole.</summary>
    int MiddleOf(int a, int b)
    {
        (int, int) edge = a < b ? (a, b) : (b, a);
        if (middles.TryGetValue(edge, out int known)) return known;
        Vector3 from = Straight[a].Position, to = Straight[b].Position;
        if (Vector3.DistanceSquared(from, to) <= longestEdge * longestEdge || !reach.Contains((from + to) / 2)) return -1;
        Straight.Add(MeshVertex.Between(Straight[a], Straight[b]));
        Bent.Add(MeshVertex.Between(Bent[a], Bent[b]));
        return middles[edge] = Straight.Count - 1;
    }
}
