using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Simpler and simpler versions of one mesh. Models bring their own; for others they are made beside the game when somebody
/// first asks, and until then the mesh itself is shown.
/// </summary>
sealed class MeshLevels(Mesh mesh)
{
    const int FewestTriangles = 60;

    /// <summary>What keeps more triangles than this share of the step before is no step.</summary>
    const float LeastGain = 0.85f;

    // How far each strays from the shape, as a share of its radius.
    static readonly float[] errors = [0.0015f, 0.004f, 0.01f, 0.025f, 0.06f, 0.14f];

    // So many that it shows, so few that dented cars do not fill the memory. Folds show more than curves, so they wait for the next distances.
    static readonly int[] bentLevels = [0, 2, 3];
    static readonly TaskFactory workers = new(new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, 2).ConcurrentScheduler);

    readonly Mesh?[] levels = new Mesh?[errors.Length];
    readonly bool areWorthIt = AreWorthIt(mesh);
    readonly float radius = mesh.Bounds.Size.Length() / 2;
    readonly float most = MathF.Min(MostOf(mesh), mesh.Layers);
    volatile IReadOnlyList<SimplerShape?>? shapes = mesh.Simpler;
    bool isAsked;
    int levelsAsked;

    /// <summary>For a mesh that has been bent, with what <see cref="ToBend"/> has become.</summary>
    public MeshLevels(Mesh mesh, Mesh[] bent) : this(mesh) =>
        (levels, shapes, areWorthIt) = ([bent[0], bent[0], bent[0], bent[1], bent[2], bent[2]], [], true);

    /// <summary>Versions to be bent with the mesh, and how far each strays from it. Who asks has time.</summary>
    public IEnumerable<(Mesh Version, float Error)> ToBend()
    {
        if (areWorthIt && shapes == null) MakeShapes();
        return bentLevels.Select(level => (At(level), errors[level] * radius));
    }

    /// <summary>The simplest one that strays no further than this, in metres.</summary>
    /// <param name="canWait">In play, one that is nearly the same does for the few frames until it is there: whoever walks up to a heap of things needs dozens at once.</param>
    public Mesh For(float error, bool canWait = false)
    {
        error = MathF.Min(error, most);
        if (!areWorthIt || error < errors[0] * radius) return mesh;
        if (shapes == null)
        {
            if (!isAsked) workers.StartNew(MakeShapes);
            isAsked = true;
            return mesh;
        }
        int level = errors.Length - 1;
        while (errors[level] * radius > error) level--;
        if (canWait && levels[level] == null && Neighbour(level) is { } other)
        {
            if ((levelsAsked & 1 << level) == 0) MakeBeside(level);
            return other;
        }
        return At(level);
    }

    /// <summary>Where a step is not worth having, the one before.</summary>
    Mesh At(int level) => areWorthIt && level >= 0 ? levels[level] ??= shapes![level]?.Of(mesh) ?? At(level - 1) : mesh;

    /// <summary>The step before or after, if somebody has seen it.</summary>
    Mesh? Neighbour(int level) => level > 0 && levels[level - 1] is { } finer ? finer : level + 1 < levels.Length ? levels[level + 1] : null;

    void MakeBeside(int level)
    {
        levelsAsked |= 1 << level;
        workers.StartNew(() =>
        {
            Mesh made = shapes![level]?.Of(mesh) ?? At(level - 1);
            made.GetReadyLike(mesh);
            levels[level] = made;
        });
    }

    void MakeShapes() => shapes = Keep(mesh, ShapeStore.Simplify(mesh, ErrorsOf(mesh)));

    /// <summary>Null where it is not worth having one.</summary>
    public static SimplerShape?[] Make(Mesh mesh) => AreWorthIt(mesh) ? Keep(mesh, Simplifier.Simplify(mesh, ErrorsOf(mesh))) : new SimplerShape?[errors.Length];

    public static float[] ErrorsOf(Mesh mesh) => [.. errors.Select(share => share * mesh.Bounds.Size.Length() / 2)];

    static SimplerShape?[] Keep(Mesh mesh, SimplerShape[] made)
    {
        var kept = new SimplerShape?[made.Length];
        int last = mesh.Triangles.Length;
        for (int i = 0; i < made.Length; i++)
        {
            if (made[i].Triangles.Length > last * LeastGain) continue;
            kept[i] = made[i];
            last = made[i].Triangles.Length;
        }
        return kept;
    }

    // Baked light in a picture belongs to each triangle, so these keep theirs.
    public static bool AreWorthIt(Mesh mesh) => mesh.Triangles.Length > FewestTriangles * 3 && mesh.Shade != MeshShade.LightMap && mesh.Slots.All(slot => slot.Material.StrandRadius == 0);

    /// <summary>What lies in layers on something flat, such as the face of a clock, would fall behind its own back.</summary>
    static float MostOf(Mesh mesh)
    {
        Vector3 size = mesh.Bounds.Size;
        float thickness = MathF.Min(size.X, MathF.Min(size.Y, size.Z)), length = MathF.Max(size.X, MathF.Max(size.Y, size.Z));
        float width = size.X + size.Y + size.Z - thickness - length;
        return mesh.Parts.Count > 1 && thickness * 10 < width ? thickness * 0.02f : float.PositiveInfinity;
    }
}
