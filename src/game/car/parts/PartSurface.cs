using System.Runtime.InteropServices;

namespace Kestrum;

/// <summary>A part's skin as points spread evenly over it, seen from the eyes of whoever carries it. Cables and hooks hardly count.</summary>
sealed class PartSurface
{
    const int Points = 4000;

    // Steps that fill a square evenly, however many there are.
    const float StepA = 0.7548777f, StepB = 0.5698403f;

    readonly List<MeshView> views = [];
    readonly List<Vector3> points = new(Points + 100);
    readonly List<float> found = new(Points);

    /// <summary>Held like that. Perhaps only a piece of it counts.</summary>
    public void Read(SceneObject part, Matrix4x4 held, Bounds? within)
    {
        int number = 0;
        points.Clear();
        views.Clear();
        part.GetInTree(views);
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
