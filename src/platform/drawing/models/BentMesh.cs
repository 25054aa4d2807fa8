using System.Buffers;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Kestrum.Platform;

/// <summary>Something that pushes the corners of a mesh about.</summary>
public interface IBend
{
    Vector3 Move(Vector3 corner);

    /// <summary>Whether paint comes off where it bends.</summary>
    bool Scratches { get; }
}

/// <summary>Meshes are shared by all that show them; what gets dented needs one of its own, and the true shape to go back to.</summary>
public sealed class BentMesh
{
    const float FullyScratched = 0.12f; // metres out of its place
    const float EdgePerError = 7; // a round dent strays from its edges with their square

    readonly Mesh whole;
    readonly BentMesh? far;
    readonly bool hasLevels;
    (BentMesh Bent, float LongestEdge)[]? levels;

    // As they were before anything hit them, in the triangles of today.
    MeshVertex[] straight, before = [];

    // What is near enough to be seen in all detail needs no simpler versions.
    public BentMesh(Mesh whole) : this(whole, hasLevels: whole.Far == null) { }

    BentMesh(Mesh whole, bool hasLevels)
    {
        Mesh = this.whole = whole;
        straight = whole.Corners;
        far = whole.Far == null ? null : new BentMesh(whole.Far, hasLevels: true);
        this.hasLevels = hasLevels;
    }

    /// <summary>The corners of today where they belong, and where they were before the last bending.</summary>
    public ReadOnlySpan<MeshVertex> Straight => straight;
    public ReadOnlySpan<MeshVertex> Before => before;

    /// <summary>To be shown. Each bending makes another one, so that it may run beside the game.</summary>
    public Mesh Mesh { get; private set; }

    /// <summary>
    /// Moves the corners within reach, each at most so far from where it belongs. In the middle of it long edges are split
    /// before, or a fold would have nowhere to run. No limit is 0. False when no corner has moved.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // seldom called, but never at leisure
    public bool Bend<T>(in T bend, in Bounds reach, in Bounds middle, float most, float longestEdge) where T : struct, IBend
    {
        bool isFarBent = far?.Bend(bend, reach, middle, most, float.PositiveInfinity) == true;
        MeshVertex[] coarse = straight;
        (MeshVertex[] bent, int[] triangles, IReadOnlyList<MeshPart> parts) = Split(middle, longestEdge);
        MeshVertex[] old = [.. bent];
        bool isBent = isFarBent;
        bool[] hasMoved = ArrayPool<bool>.Shared.Rent(bent.Length);
        for (int i = 0; i < bent.Length; i++)
        {
            Vector3 place = bent[i].Position, moved = reach.Contains(place) ? bend.Move(place) : place, way = moved - straight[i].Position;
            if (most > 0 && way.LengthSquared() > most * most) moved = straight[i].Position + Vector3.Normalize(way) * most;
            if (!(hasMoved[i] = moved != place)) continue;
            bent[i] = bent[i].MovedTo(moved, bent[i].Normal);
            if (bend.Scratches) bent[i] = bent[i].Scratched(Vector3.Distance(moved, straight[i].Position) / FullyScratched);
            isBent = true;
        }
        if (isBent) TurnNormals(bent, triangles, hasMoved);
        ArrayPool<bool>.Shared.Return(hasMoved);
        if (!isBent)
        {
            straight = coarse;
            return false;
        }

        before = old;
        Mesh = whole.With(bent, triangles, parts, far?.Mesh);
        if (hasLevels) BendLevels(bend, reach, middle, most);
        else Mesh.Reshape(bent); // so that nobody takes a simpler version of it, which would be straight again
        return true;
    }

    void BendLevels<T>(in T bend, in Bounds reach, in Bounds middle, float most) where T : struct, IBend
    {
        // Only what mirrors shows from afar that its folds are missing.
        levels ??= [.. whole.Levels.ToBend().Select(one => (new BentMesh(one.Version, hasLevels: false), whole.IsVarnished ? MathF.Sqrt(one.Error) * EdgePerError : float.PositiveInfinity))];
        foreach ((BentMesh level, float longestEdge) in levels) level.Bend(bend, reach, middle, most, longestEdge);
        Mesh.Levels = new MeshLevels(Mesh, [.. levels.Select(static level => level.Bent.Mesh)]);
    }

    (MeshVertex[] Bent, int[] Triangles, IReadOnlyList<MeshPart> Parts) Split(in Bounds region, float longestEdge)
    {
        if (longestEdge < float.PositiveInfinity)
        {
            using var splitter = new EdgeSplitter(straight, Mesh.Corners, region, longestEdge);
            if (splitter.Split(Mesh.Triangles, Mesh.Parts))
            {
                straight = splitter.Straight;
                return (splitter.Bent, splitter.Triangles.ToArray(), splitter.Parts);
            }
        }
        return (Mesh.Vertices.ToArray(), Mesh.Triangles.ToArray(), Mesh.Parts);
    }

    /// <summary>By as much as the faces round a corner have turned, so that what was smooth or sharp stays so.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void TurnNormals(MeshVertex[] bent, int[] triangles, bool[] hasMoved)
    {
        (Vector3 Before, Vector3 Now)[] faces = ArrayPool<(Vector3, Vector3)>.Shared.Rent(bent.Length);
        Array.Clear(faces, 0, bent.Length);
        for (int i = 0; i < triangles.Length; i += 3)
        {
            (int a, int b, int c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
            if (!hasMoved[a] && !hasMoved[b] && !hasMoved[c]) continue;
            Vector3 before = FaceOf(straight, a, b, c), now = FaceOf(bent, a, b, c);
            Add(a);
            Add(b);
            Add(c);

            void Add(int corner) => faces[corner] = (faces[corner].Before + before, faces[corner].Now + now);
        }
        for (int i = 0; i < bent.Length; i++)
        {
            if (!hasMoved[i] || faces[i].Now == Vector3.Zero || faces[i].Before == Vector3.Zero) continue;
            Vector3 turned = straight[i].Normal + Vector3.Normalize(faces[i].Now) - Vector3.Normalize(faces[i].Before);
            if (turned.LengthSquared() > 1e-6f) bent[i] = bent[i].MovedTo(bent[i].Position, Vector3.Normalize(turned));
        }
        ArrayPool<(Vector3, Vector3)>.Shared.Return(faces);
    }

    static Vector3 FaceOf(MeshVertex[] corners, int a, int b, int c) =>
        Vector3.Cross(corners[b].Position - corners[a].Position, corners[c].Position - corners[a].Position);
}
