namespace Kestrum;

/// <summary>
/// How much of a surface is painted, washed or polished, in cells that lie on it. A tool fills the cells around the spot it
/// is aimed at; with the wrong color it empties them.
/// </summary>
public sealed class PaintSurface : Component
{
    /// <summary>In meters: how far a tool reaches.</summary>
    public const float CastDistance = 5;

    /// <summary>In meters from the eyes: how far that is for a tool which has to lie on the surface.</summary>
    public const float ArmLength = 1.8f;

    /// <summary>Stops water, paint and hands. Zones do not.</summary>
    public static readonly HitFilter InTheWay = new(LayerMask.Vinyl, WithTriggers: false);

    /// <summary>Hides a spot that is worked on. What lies about before it, such as the wheel that has just come off, does not.</summary>
    public static readonly HitFilter Hiding = InTheWay with { LeastMass = 60 };

    /// <summary>In seconds of work, until a cell is done.</summary>
    public const float FillTime = 0.06f;

    /// <summary>What one hit counts for, at any frame rate.</summary>
    const float HitTime = 1f / 60;

    /// <summary>In meters: what lies farther before a spot hides it.</summary>
    const float Hides = 0.09f;

    static readonly Brush plain = new();

    /// <summary>The cosine of the angle from which on one looks along it rather than at it.</summary>
    const float Edgewise = 0.25f;

    /// <summary>0 to 1. From here on single cells are left at edges, where nobody likes to search: near ones are done along with what is hit, in cells.</summary>
    const float FewLeft = 0.7f, ReachForFew = 4;

    /// <summary>0 to 1, and in cells on a small surface: a rest as small as that goes wherever he works on it.</summary>
    const float GoodEnough = 0.9f;
    const int FewestLeft = 2;

    public List<Cell> cells = [];

    /// <summary>In meters.</summary>
    public float cellSize = 0.15f;

    public int filledCells { get; private set; }
    public int totalCells { get; private set; }
    public float percent => totalCells == 0 ? 0 : (float)filledCells / totalCells;
    public bool HasFewLeft => percent >= FewLeft;
    bool IsAsGoodAsDone => percent >= GoodEnough || totalCells - filledCells <= FewestLeft;

    /// <summary>A spot in the world, and not from behind or round a corner.</summary>
    public static bool IsSeen(Vector3 spot, Vector3 normal, Vector3 eyes) =>
        Vector3.Dot(normal, Vector3.Normalize(eyes - spot)) > Edgewise && (!Stage.Current.Physics.Ray(eyes, spot - eyes, Vector3.Distance(spot, eyes), Hiding, out Hit hit) || Vector3.Distance(hit.Point, spot) < Hides);

    public void Refresh()
    {
        filledCells = 0;
        foreach (Cell cell in cells) (cell.time, cell.looksFilled) = (0, false);
    }

    public void TurnOnFresh()
    {
        (Enabled, Object.Active) = (true, true);
        Refresh();
    }

    public void CalculateTotal() => totalCells = cells.Count(cell => !cell.ignored);

    /// <summary>One stroke of a tool at this place in the world.</summary>
    public void TryRecordHit(Vector3 position, bool add, Brush? brush = null)
    {
        Vector3 spot = Transform.PointToLocal(position);
        brush ??= plain;
        float reach = brush.reach * cellSize;
        filledCells = 0;
        foreach (Cell cell in cells)
        {
            if (cell.ignored) continue;
            if (Vector3.DistanceSquared(cell.center, spot) < reach * reach) cell.time = !add ? 0 : cell.isDone ? cell.time : cell.time + brush.strength * HitTime;
            if (cell.isDone) filledCells++;
        }
    }

    /// <summary>After a stroke that counted: nobody has to hunt for the last specks.</summary>
    public void HelpToTheEnd(Vector3 position, Brush brush)
    {
        if (!HasFewLeft || filledCells == totalCells) return;
        // One after the other: the dots on them go while he is still at it, and none is left when it counts as done.
        Vector3 spot = Transform.PointToLocal(position);
        (Cell? nearest, float distance) = (null, IsAsGoodAsDone ? float.MaxValue : ReachForFew * cellSize * ReachForFew * cellSize);
        foreach (Cell cell in cells)
            if (!cell.ignored && !cell.isDone && Vector3.DistanceSquared(cell.center, spot) is var away && away < distance)
                (nearest, distance) = (cell, away);
        if (nearest != null) TryRecordHit(Transform.PointToWorld(nearest.center), add: true, brush);
    }

    public sealed class Cell
    {
        /// <summary>Seen from the surface's object. The normal leads out of it.</summary>
        public Vector3 center, normal;

        /// <summary>In seconds of work.</summary>
        public float time;
        public bool isDone => time >= FillTime;

        /// <summary>Never counted, for instance because nobody can get at it.</summary>
        public bool ignored;

        [NotAuthored] public bool looksFilled;
    }
}
