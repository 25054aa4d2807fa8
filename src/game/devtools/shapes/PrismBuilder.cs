namespace Kestrum;

/// <summary>
/// Turns a shape into triangles, face by face. Neighboring walls always meet, however they lean. It keeps its lists, so that
/// one who pulls at a slider makes little garbage.
/// </summary>
public sealed class PrismBuilder
{
    const int MostCorners = 16, PointsOfBow = 8;
    const float LeastHeight = 0.01f, BowOfLength = 0.2f;

    readonly List<Vector2> top = [], bottom = [], leaning = [];
    readonly List<int> starts = [], rest = [];
    readonly List<FaceFrame> frames = [];
    readonly TrimProfile profile = new();

    public List<MeshVertex> Vertices { get; } = [];
    public List<int> Triangles { get; } = [];

    /// <summary>The slot of each is the number of its face; those of trim bands follow after all faces.</summary>
    public List<MeshPart> Parts { get; } = [];

    /// <summary>Where things that are put on a face belong.</summary>
    public IReadOnlyList<FaceFrame> Frames => frames;

    /// <summary>What has a fault leaves everything as it was.</summary>
    public EShapeFault Build(MBData data)
    {
        if (FaultOf(data) is var fault && fault != EShapeFault.None) return fault;
        if (!TryLayOut(data, MBData.Top, top) || !TryLayOut(data, MBData.Bottom, bottom)) return EShapeFault.Lean;

        Vertices.Clear();
        Triangles.Clear();
        Parts.Clear();
        frames.Clear();
        AddCap(MBData.Top, top, data.height);
        AddCap(MBData.Bottom, bottom, 0);
        for (int wall = 0; wall < data.corners.Count; wall++) AddWall(wall, data.height);
        AddTrim(data, MBData.Top, top, bottom);
        AddTrim(data, MBData.Bottom, bottom, top);
        return EShapeFault.None;
    }

    /// <summary>The face under a ray, or -1; a trim band counts as the face it surrounds.</summary>
    public int FaceAt(Vector3 from, Vector3 way)
    {
        (int found, float nearest) = (-1, float.PositiveInfinity);
        foreach (MeshPart part in Parts)
            for (int i = part.First; i < part.First + part.Count; i += 3)
                if (DistanceTo(i, from, way) is var distance && distance < nearest)
                    (found, nearest) = (part.Slot, distance);
        return found < frames.Count ? found : found - frames.Count;
    }

    static EShapeFault FaultOf(MBData data) => data.corners.Count switch
    {
        < 3 => EShapeFault.FewCorners,
        > MostCorners => EShapeFault.ManyCorners,
        _ when Outline2D.HasDouble(data.corners) => EShapeFault.DoubleCorner,
        _ when Outline2D.CrossesItself(data.corners) => EShapeFault.Crossing,
        _ when Outline2D.SignedArea(data.corners) <= 0 => EShapeFault.Backwards,
        _ when !(data.height >= LeastHeight) => EShapeFault.Flat,
        _ => EShapeFault.None,
    };

    static MBFace? Find(MBData data, int face) => face < data.faces.Count ? data.faces[face] : null;

    /// <summary>
    /// The rim of top or bottom: the corners where the leaning walls meet at that height, and the points of those that bow.
    /// False when walls would run through each other on the way there.
    /// </summary>
    bool TryLayOut(MBData data, int face, List<Vector2> rim)
    {
        List<Vector2> corners = data.corners;
        int count = corners.Count;
        Vector2 middle = Outline2D.Middle(corners);
        float scale = Find(data, face)?.scale ?? 1, height = face == MBData.Top ? data.height : 0;
        leaning.Clear();
        for (int i = 0; i < count; i++)
        {
            Vector2 before = corners[(i + count - 1) % count], at = corners[i], after = corners[(i + 1) % count];
            (Vector2 a, Vector2 b) = (Outline2D.Outward(before, at), Outline2D.Outward(at, after));
            (float outOfA, float outOfB) = (Lean((i + count - 1) % count), Lean(i));
            float turn = Outline2D.Cross(a, b);
            Vector2 way = MathF.Abs(turn) < 1e-4f ? a * (outOfA + outOfB) / 2 : new Vector2(outOfA * b.Y - outOfB * a.Y, outOfB * a.X - outOfA * b.X) / turn;
            leaning.Add(middle + (at - middle) * scale + way);
        }

        rim.Clear();
        starts.Clear();
        for (int i = 0; i < count; i++)
        {
            (Vector2 from, Vector2 to) = (leaning[i], leaning[(i + 1) % count]);
            // Past the point where its neighbors meet, a wall comes out the other way round.
            if (Vector2.Dot(to - from, corners[(i + 1) % count] - corners[i]) <= 0) return false;
            starts.Add(rim.Count);
            rim.Add(from);
            float bow = Find(data, MBData.FirstWall + i)?.curvature ?? 0;
            if (bow == 0) continue;
            Vector2 way = Outline2D.Outward(from, to) * Vector2.Distance(from, to) * BowOfLength * bow;
            for (int point = 1; point < PointsOfBow; point++)
            {
                float share = (float)point / PointsOfBow;
                rim.Add(Vector2.Lerp(from, to, share) + way * (4 * share * (1 - share)));
            }
        }
        starts.Add(rim.Count);
        return !Outline2D.CrossesItself(rim);

        float Lean(int wall) => height * MathF.Tan((Find(data, MBData.FirstWall + wall)?.tilt ?? 0) * (MathF.PI / 180));
    }

    void AddCap(int face, List<Vector2> rim, float height)
    {
        (int firstVertex, int firstTriangle) = (Vertices.Count, Triangles.Count);
        Vector3 normal = face == MBData.Top ? Vector3.UnitY : -Vector3.UnitY;
        foreach (Vector2 point in rim) Vertices.Add(new MeshVertex(new Vector3(point.X, height, point.Y), normal, new Vector2(point.X, -point.Y)));
        Outline2D.Triangulate(rim, rest, Triangles);
        for (int i = firstTriangle; i < Triangles.Count; i += 3)
        {
            // Seen from below they go round the other way.
            if (face == MBData.Bottom) (Triangles[i + 1], Triangles[i + 2]) = (Triangles[i + 2], Triangles[i + 1]);
            for (int corner = i; corner < i + 3; corner++) Triangles[corner] += firstVertex;
        }
        Parts.Add(new MeshPart(face, firstTriangle, Triangles.Count - firstTriangle));
        // Of the corners alone: what stands there should not move when a wall bows.
        Vector2 middle = default;
        for (int wall = 0; wall < starts.Count - 1; wall++) middle += rim[starts[wall]] / (starts.Count - 1);
        frames.Add(new FaceFrame(new Vector3(middle.X, height, middle.Y), Vector3.UnitX, face == MBData.Top ? Vector3.UnitZ : -Vector3.UnitZ, SizeOf(rim)));
    }

    void AddWall(int wall, float height)
    {
        (int firstVertex, int firstTriangle, int first, int last) = (Vertices.Count, Triangles.Count, starts[wall], starts[wall + 1]);
        float run = 0;
        for (int point = first; point <= last; point++)
        {
            (Vector3 up, Vector3 down) = (At(top, point, height), At(bottom, point, 0));
            Vector3 along = At(top, Math.Min(point + 1, last), height) - At(top, Math.Max(point - 1, first), height) + At(bottom, Math.Min(point + 1, last), 0) - At(bottom, Math.Max(point - 1, first), 0);
            Vector3 normal = Vector3.Normalize(Vector3.Cross(along, up - down));
            if (point > first) run += Vector2.Distance(bottom[point % bottom.Count], bottom[point - 1]);
            Vertices.Add(new MeshVertex(up, normal, new Vector2(-run, -up.Y)));
            Vertices.Add(new MeshVertex(down, normal, new Vector2(-run, -down.Y)));
            if (point > first) AddQuad(Vertices.Count - 2, Vertices.Count - 4, Vertices.Count - 3, Vertices.Count - 1);
        }
        Parts.Add(new MeshPart(MBData.FirstWall + wall, firstTriangle, Triangles.Count - firstTriangle));

        (Vector3 left, Vector3 right) = ((At(top, last, height) + At(bottom, last, 0)) / 2, (At(top, first, height) + At(bottom, first, 0)) / 2);
        int half = (first + last) / 2;
        Vector3 middle = last - first == 1 ? (left + right) / 2 : (At(top, half, height) + At(bottom, half, 0)) / 2;
        Vector3 rise = (At(top, first, height) + At(top, last, height) - At(bottom, first, 0) - At(bottom, last, 0)) / 2;
        frames.Add(new FaceFrame(middle, Vector3.Normalize(right - left), Vector3.Normalize(rise), new Vector2(Vector3.Distance(left, right), rise.Length())));
    }

    /// <summary>The profile, drawn along the rim, edge by edge so that corners stay sharp.</summary>
    void AddTrim(MBData data, int face, List<Vector2> rim, List<Vector2> other)
    {
        if (Find(data, face)?.ribbon is not { } ribbon) return;
        profile.Shape(ribbon);
        int firstTriangle = Triangles.Count;
        (float side, float height) = face == MBData.Top ? (1, data.height) : (-1, 0);
        for (int wall = 0; wall < data.corners.Count; wall++)
        {
            (int first, int last) = (starts[wall], starts[wall + 1]);
            for (int point = first; point <= last; point++)
            {
                Vector3 at = At(rim, point, height), away = (At(other, point, data.height - height) - at) / data.height;
                Vector2 normal = NormalAt(rim, point, first, last), way = point == first || point == last ? Miter(rim, point) : normal;
                foreach (TrimPoint part in profile.Points)
                {
                    Vector3 place = at + new Vector3(way.X, 0, way.Y) * part.Out + away * part.Down;
                    Vertices.Add(new MeshVertex(place, new Vector3(normal.X * part.Normal.X, part.Normal.Y * side, normal.Y * part.Normal.X), new Vector2(point, part.Down + part.Out)));
                }
                if (point == first) continue;
                int here = Vertices.Count - profile.Points.Count, before = here - profile.Points.Count;
                for (int i = 0; i < profile.Points.Count - 1; i++)
                {
                    if (face == MBData.Top) AddQuad(here + i, before + i, before + i + 1, here + i + 1);
                    else AddQuad(here + i, here + i + 1, before + i + 1, before + i);
                }
            }
        }
        Parts.Add(new MeshPart(data.FaceCount + face, firstTriangle, Triangles.Count - firstTriangle));
    }

    /// <summary>Clockwise as seen from outside.</summary>
    void AddQuad(int a, int b, int c, int d)
    {
        Triangles.Add(a);
        Triangles.Add(b);
        Triangles.Add(c);
        Triangles.Add(a);
        Triangles.Add(c);
        Triangles.Add(d);
    }

    static Vector3 At(List<Vector2> rim, int point, float height) => new(rim[point % rim.Count].X, height, rim[point % rim.Count].Y);

    /// <summary>Across the edge that it belongs to.</summary>
    static Vector2 NormalAt(List<Vector2> rim, int point, int first, int last) =>
        Outline2D.Outward(rim[Math.Max(point - 1, first)], rim[Math.Min(point + 1, last) % rim.Count]);

    /// <summary>To where two bands of width 1 meet round a corner; not too far out where it is sharp.</summary>
    static Vector2 Miter(List<Vector2> rim, int point)
    {
        const float Sharpest = 0.25f;
        Vector2 at = rim[point % rim.Count], a = Outline2D.Outward(rim[(point + rim.Count - 1) % rim.Count], at), b = Outline2D.Outward(at, rim[(point + 1) % rim.Count]);
        return (a + b) / MathF.Max(1 + Vector2.Dot(a, b), Sharpest);
    }

    static Vector2 SizeOf(List<Vector2> rim)
    {
        (Vector2 least, Vector2 most) = (rim[0], rim[0]);
        foreach (Vector2 point in rim) (least, most) = (Vector2.Min(least, point), Vector2.Max(most, point));
        return most - least;
    }

    /// <summary>To the triangle that begins at this corner, seen from outside; infinite when the ray passes it.</summary>
    float DistanceTo(int corner, Vector3 from, Vector3 way)
    {
        (Vector3 a, Vector3 b, Vector3 c) = (Vertices[Triangles[corner]].Position, Vertices[Triangles[corner + 1]].Position, Vertices[Triangles[corner + 2]].Position);
        Vector3 normal = Vector3.Cross(b - a, c - a);
        float against = Vector3.Dot(normal, way);
        if (against >= 0) return float.PositiveInfinity;
        float distance = Vector3.Dot(normal, a - from) / against;
        Vector3 hit = from + way * distance;
        bool isInside = Vector3.Dot(Vector3.Cross(b - a, hit - a), normal) >= 0 && Vector3.Dot(Vector3.Cross(c - b, hit - b), normal) >= 0 && Vector3.Dot(Vector3.Cross(a - c, hit - c), normal) >= 0;
        return isInside && distance >= 0 ? distance : float.PositiveInfinity;
    }
}

/// <summary>Where a face is, which way is right and up for who stands before it, and how wide and high it is.</summary>
public readonly record struct FaceFrame(Vector3 Middle, Vector3 Right, Vector3 Up, Vector2 Size)
{
    /// <summary>Out of the shape.</summary>
    public Vector3 Normal => Vector3.Cross(Up, Right);
}
