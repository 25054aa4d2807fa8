namespace Kestrum;

/// <summary>What a view draws with: lines in the world and names at their places. It begins anew in every frame.</summary>
public sealed class Sketch(Wires wires)
{
    const int Corners = 32;
    const float Mark = 0.08f;

    internal readonly List<(Vector3 Place, string Text, Color Color)> names = [];

    public Wires Wires => wires;

    /// <summary>Of who looks.</summary>
    public Vector3 Eye { get; private set; }

    /// <summary>What is further away only confuses.</summary>
    public bool IsNear(Vector3 place, float metres) => Vector3.DistanceSquared(place, Eye) < metres * metres;

    public void Line(Vector3 from, Vector3 to, Color color) => wires.Line(from, to, color);

    public void Path(IReadOnlyList<Vector3> points, Color color)
    {
        for (int i = 1; i < points.Count; i++) wires.Line(points[i - 1], points[i], color);
    }

    /// <summary>On the ground.</summary>
    public void Circle(Vector3 center, float radius, Color color)
    {
        Vector3 last = center + new Vector3(radius, 0, 0);
        for (int i = 1; i <= Corners; i++)
        {
            (float sine, float cosine) = MathF.SinCos(MathF.Tau * i / Corners);
            Vector3 next = center + new Vector3(cosine, 0, sine) * radius;
            wires.Line(last, next, color);
            last = next;
        }
    }

    /// <summary>A point with its ways: red to the right, green up, blue ahead.</summary>
    public void Pose(Transform at, float size = Mark)
    {
        wires.Line(at.Position, at.Position + at.Right * size, new Color(1, 0.2f, 0.15f));
        wires.Line(at.Position, at.Position + at.Up * size, new Color(0.3f, 1, 0.3f));
        wires.Line(at.Position, at.Position + at.Forward * size, new Color(0.3f, 0.5f, 1));
    }

    public void Name(Vector3 place, string text, Color color) => names.Add((place, text, color));

    internal void Begin(Vector3 eye)
    {
        Eye = eye;
        wires.Clear();
        names.Clear();
    }
}
