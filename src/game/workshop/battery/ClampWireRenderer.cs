namespace Kestrum;

/// <summary>A cable that hangs between two ends: short pieces, laid along a curve after everything has moved.</summary>
public sealed class ClampWireRenderer : Component, ILateFrame
{
    const float MidYOffset = 0.55f, Level = 0.15f, Sag = 0.7f, Outside = 0.2f, Inside = 0.8f;

    readonly List<Transform> pieces = [];

    public Transform p1 = null!, p2 = null!;
    public Template piece = null!;
    public int pieceCount = 14;

    /// <summary>Rises over the edge of the engine bay.</summary>
    public bool doAddOffset = true;

    /// <summary>A heavy hose, which sags to the ground between its ends.</summary>
    public bool hangs;

    /// <summary>Of something between its ends, such as a fender, on which it lies.</summary>
    [NotAuthored] public Vector3? Edge { get; set; }

    public override int FrameOrder => 100;

    public void LateFrame(float seconds)
    {
        Vector3 from = p1.Position, to = p2.Position, middle = hangs ? Sagging(from, to) : Middle(from, to, doAddOffset), last = from;
        for (int i = 0; i < pieces.Count; i++)
        {
            float share = (i + 1f) / pieces.Count;
            Vector3 next = Edge is { } edge ? OverEdge(from, edge, to, share) : Bezier.GetPosition(from, middle, to, share), way = next - last;
            float length = way.Length();
            if (length > 1e-5f) pieces[i].SetPose(last, Angles.LookAlong(way));
            pieces[i].LocalScale = new Vector3(1, 1, length);
            last = next;
        }
    }

    protected override void OnCreated()
    {
        for (int i = 0; i < pieceCount; i++) pieces.Add(piece.Spawn(Object).Transform);
    }

    /// <summary>Falls down on one side of it, and lies level on top.</summary>
    static Vector3 OverEdge(Vector3 from, Vector3 edge, Vector3 to, float share) => share < 0.5f
        ? Bezier.GetPosition(from, Vector3.Lerp(edge, from, Outside) with { Y = edge.Y }, edge, share * 2)
        : Bezier.GetPosition(edge, Vector3.Lerp(edge, to, Inside) with { Y = edge.Y }, to, share * 2 - 1);

    static Vector3 Sagging(Vector3 from, Vector3 to) => Vector3.Lerp(from, to, 0.6f) with { Y = MathF.Min(from.Y, to.Y) - Sag };

    internal static Vector3 Middle(Vector3 from, Vector3 to, bool rises)
    {
        bool isLevel = MathF.Abs(from.Y - to.Y) <= Level;
        float share = isLevel ? 0.5f : from.Y > to.Y ? 1.25f : -0.25f;
        return Vector3.Lerp(from, to, share) with { Y = MathF.Max(from.Y, to.Y) + (isLevel || !rises ? 0 : MidYOffset) };
    }
}
