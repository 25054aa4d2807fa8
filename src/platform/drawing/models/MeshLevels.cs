using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Simpler and simpler versions of one mesh, made beside the game when somebody first asks. Until then the mesh itself is
/// shown.
/// </summary>
sealed class MeshLevels(Mesh mesh)
{
    const int FewestTriangles = 60;

    // How far each strays from the shape, as a share of its radius.
    static readonly float[] errors = [0.0015f, 0.004f, 0.01f, 0.025f, 0.06f];
    static readonly TaskFactory workers = new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, 2).ConcurrentScheduler);

    // Baked light in a picture belongs to each triangle, so these keep theirs.
    readonly bool isWorthIt = mesh.Triangles.Length > FewestTriangles * 3 && mesh.Shade != MeshShade.LightMap && mesh.Slots.All(slot => slot.Material.StrandRadius == 0);
    readonly float radius = mesh.Bounds.Size.Length() / 2;

    readonly float most = MostOf(mesh);
    volatile Mesh[]? made;
    bool isAsked;

    /// <summary>The simplest one that strays no further than this, in metres.</summary>
    public Mesh For(float error)
    {
        error = MathF.Min(error, most);
        if (!isWorthIt || error < errors[0] * radius) return mesh;
        if (made is not { } levels)
        {
            if (!isAsked) workers.StartNew(() => made = [.. ShapeStore.Simplify(mesh, [.. errors.Select(share => share * radius)]).Select(shape => shape.Of(mesh))]);
            isAsked = true;
            return mesh;
        }
        int level = errors.Length - 1;
        while (errors[level] * radius > error) level--;
        return levels[level];
    }

    /// <summary>What lies in layers on something flat, such as the face of a clock, would fall behind its own back.</summary>
    static float MostOf(Mesh mesh)
    {
        Vector3 size = mesh.Bounds.Size;
        float thickness = MathF.Min(size.X, MathF.Min(size.Y, size.Z)), length = MathF.Max(size.X, MathF.Max(size.Y, size.Z));
        float width = size.X + size.Y + size.Z - thickness - length;
        return mesh.Parts.Count > 1 && thickness * 10 < width ? thickness * 0.02f : float.PositiveInfinity;
    }
}
