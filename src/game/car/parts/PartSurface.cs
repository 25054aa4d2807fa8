using System.Runtime.InteropServices;

namespace Kestrum;

/// <summary>A part's skin as points spread evenly over it, seen from the eyes of whoever carries it. Nobody holds anything by its cables.</summary>
sealed class PartSurface
{
    const int Points = 4000;

    // Steps that fill a square evenly, however many there are.
    const float StepA = 0.7548777f, StepB = 0.5698403f;

    /// <summary>Round a point on a cable there is less skin than so many square meters, and more on everything else.</summary>
    const float Thin = 0.0034f, Round = 0.04f;
    const int Witnesses = 8, Enough = 5;

    /// <summary>What lies against a palm, and how far that gives, in meters.</summary>
    const float Palm = 0.003f, Gives = 0.02f;

    readonly List<MeshView> views = [];
    readonly List<Vector3> points = new(Points + 100);
    readonly List<float> found = new(Points);
    readonly List<Vector3> witnesses = new(Points / Witnesses + 100);

    /// <summary>Of them on each square meter.</summary>
    float density;

    /// <summary>Held like that. Perhaps only a piece of it counts.</summary>
    public void Read(SceneObject part, Matrix4x4 held, Bounds? within)
    {
        views.Clear();
        part.GetInTree(views);
        views.RemoveAll(static view => view.Object.Get<Extras>()?.Text("kind") == "pipe");
        ReadViews(part, held, within);
    }

    /// <summary>Without what hangs on it.</summary>
    public void Read(SceneObject part, MeshView only)
    {
        views.Clear();
        views.Add(only);
        ReadViews(part, Matrix4x4.Identity, within: null);
    }

    void ReadViews(SceneObject part, Matrix4x4 held, Bounds? within)
    {
        int number = 0;
        points.Clear();
        float area = 0, due = 0;
        foreach (MeshView view in views)
            for (int i = 0; i < view.Mesh?.Triangles.Length; i += 3) area += AreaOf(view.Mesh, i);
        if (area <= 0) return;
        foreach (MeshView view in views)
        {
            Matrix4x4 inPart = view.Transform.ToWorld * part.Transform.ToLocal;
            for (int i = 0; i < view.Mesh?.Triangles.Length; i += 3)
                for (due += AreaOf(view.Mesh, i) / area * Points; due >= 1; due--)
                {
                    Vector3 point = Vector3.Transform(PointIn(view.Mesh, i, number++), inPart);
                    if (within?.Contains(point) != false) points.Add(Vector3.Transform(point, held));
                }
        }
        density = Points / area / new Vector3(held.M11, held.M12, held.M13).LengthSquared();
        LeaveOutCables();
    }

    /// <summary>Large things have none that matter.</summary>
    void LeaveOutCables()
    {
        float least = Thin * density / Witnesses;
        if (least < Enough) return;
        witnesses.Clear();
        for (int i = 0; i < points.Count; i += Witnesses) witnesses.Add(points[i]);
        int thick = 0;
        ReadOnlySpan<Vector3> others = CollectionsMarshal.AsSpan(witnesses);
        for (int i = 0; i < points.Count; i++)
        {
            int near = 0;
            foreach (Vector3 other in others)
                if (Vector3.DistanceSquared(points[i], other) < Round * Round)
                    near++;
            if (near >= least) (points[thick], points[i], thick) = (points[i], points[thick], thick + 1);
        }
        // A bundle of them is held all the same.
        if (thick > points.Count / 2) points.RemoveRange(thick, points.Count - thick);
    }

    /// <summary>Null where there is nothing.</summary>
    public Bounds? Body()
    {
        var all = new Vector3(float.MaxValue);
        if (points.Count < 4) return null;
        (Vector3 from, Vector3 to) = (default, default);
        for (int axis = 0; axis < 3; axis++) (from[axis], to[axis]) = (Edge(-all, all, axis, 0.005f)!.Value, Edge(-all, all, axis, 0.995f)!.Value);
        return new Bounds(from, to);
    }

    /// <summary>Where a palm that comes from the side finds enough to lie against. In square meters: how much that is, and how much would go right through it.</summary>
    public (float Place, float Touched, float Beyond)? Side(Vector3 from, Vector3 to, int side)
    {
        found.Clear();
        foreach (Vector3 point in points)
            if (Vector3.Clamp(point, from, to) == point)
                found.Add(-side * point.X);
        if (found.Count < Enough) return null;
        int needed = Math.Clamp((int)(Palm * density), 2, found.Count / 2);
        Span<float> inwards = CollectionsMarshal.AsSpan(found);
        inwards.Sort();
        for (int i = 0; i + needed <= inwards.Length; i++)
        {
            if (inwards[i + needed - 1] - inwards[i] >= Gives) continue;
            int last = i + needed;
            while (last < inwards.Length && inwards[last] - inwards[i] < Gives) last++;
            return (-side * inwards[i], (last - i) / density, i / density);
        }
        return null;
    }

    /// <summary>How far it goes along an axis within a box, leaving out a share of the outermost points. Null where there is nothing.</summary>
    public float? Edge(Vector3 from, Vector3 to, int axis, float share)
    {
        found.Clear();
        foreach (Vector3 point in points)
            if (Vector3.Clamp(point, from, to) == point)
                found.Add(point[axis]);
        if (found.Count < 4) return null;
        return Ranked(CollectionsMarshal.AsSpan(found), (int)(share * (found.Count - 1)));
    }

    /// <summary>What would stand at this place if all were sorted, which takes ten times as long: a hand asks a dozen times.</summary>
    static float Ranked(Span<float> values, int place)
    {
        (int from, int to) = (0, values.Length - 1);
        while (from < to)
        {
            float middle = values[(from + to) / 2];
            (int low, int high) = (from, to);
            while (low <= high)
            {
                while (values[low] < middle) low++;
                while (values[high] > middle) high--;
                if (low > high) break;
                (values[low], values[high]) = (values[high], values[low]);
                (low, high) = (low + 1, high - 1);
            }
            if (place <= high) to = high;
            else if (place >= low) from = low;
            else break;
        }
        return values[place];
    }

    static float AreaOf(Mesh mesh, int triangle)
    {
        (Vector3 a, Vector3 b, Vector3 c) = Corners(mesh, triangle);
        return Vector3.Cross(b - a, c - a).Length() / 2;
    }

    static Vector3 PointIn(Mesh mesh, int triangle, int number)
    {
        (Vector3 a, Vector3 b, Vector3 c) = Corners(mesh, triangle);
        float toB = number * StepA % 1, toC = number * StepB % 1;
        if (toB + toC > 1) (toB, toC) = (1 - toB, 1 - toC);
        return a + (b - a) * toB + (c - a) * toC;
    }

    static (Vector3, Vector3, Vector3) Corners(Mesh mesh, int triangle) =>
        (mesh.Vertices[mesh.Triangles[triangle]].Position, mesh.Vertices[mesh.Triangles[triangle + 1]].Position, mesh.Vertices[mesh.Triangles[triangle + 2]].Position);
}
