namespace Kestrum;

/// <summary>Lays soft darkness onto the floor below each solid piece of a loose thing. Without it, bumpers and canisters hover wherever there is no sun.</summary>
public sealed class FloorShade : Component, ILateFrame
{
    const float Above = 0.004f, Fades = 0.25f, Darkness = 0.75f, DarknessOfPane = 0.15f; // the first two in metres
    const float Margin = 0.05f, MarginOfSize = 0.15f;
    const float Rounded = 1.3f; // of half its size, squared: 2 is in a corner
    const float Small = 0.02f; // a quarter of the floor that it covers, in square metres: the edge of its shade would be wider than itself

    /// <summary>Along how many directions it may lie, and what its own edges count.</summary>
    const int Ways = 8;
    const float AlongEdge = 0.9f;

    static readonly LayerMask ground = LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain);

    readonly List<SoftShade> shades = [];
    Vector3[][] pieces = [];
    bool isPane, lies;

    /// <summary>It has just been put down, or something else has.</summary>
    public void Begin() => (Enabled, lies) = (true, false);

    void ILateFrame.LateFrame(float seconds)
    {
        if (Object.Get<Body>() is not { Motion: Motion.Dynamic } body)
        {
            foreach (SoftShade shade in shades) shade.Enabled = false;
            Enabled = false;
            return;
        }
        if (lies && !body.IsAwake) return;
        lies = !body.IsAwake;
        if (pieces.Length == 0) FindPieces();
        while (shades.Count < pieces.Length) shades.Add(Object.Add(new SoftShade { Darkness = isPane ? DarknessOfPane : Darkness, Bumps = Above, Height = 0 }));
        for (int i = 0; i < shades.Count; i++) Lay(shades[i], i < pieces.Length ? pieces[i] : []);
    }

    void FindPieces()
    {
        if (Object.Get<MeshView>()?.Mesh is { Pieces.Length: > 0 } mesh) (pieces, isPane) = (mesh.Pieces, IsPane(mesh));
        else if (Object.Get<BoxCollider>() is { Size: var size, Center: var center }) pieces = [[.. Enumerable.Range(0, 8).Select(corner => center + size * (new Vector3(corner & 1, corner >> 1 & 1, corner >> 2) - new Vector3(0.5f)))]];
    }

    static bool IsPane(Mesh mesh) => 2 * mesh.Parts.Where(part => mesh.Slots[part.Slot].Material.Kind == MaterialKind.Glass).Sum(static part => part.Count) > mesh.Triangles.Length;

    void Lay(SoftShade shade, Vector3[] piece)
    {
        shade.Enabled = piece.Length > 0;
        if (!shade.Enabled) return;
        // Seen from above, along its own edges; but what is bent, such as the ends of a bumper, lies aslant.
        Vector3 edge = MathF.Abs(Transform.Forward.Y) < MathF.Abs(Transform.Right.Y) ? Transform.Forward : Transform.Right;
        edge = Vector3.Normalize(edge with { Y = 0 });
        (Vector3 ahead, Vector3 least, Vector3 most, float smallest) = (edge, default, default, float.MaxValue);
        for (int i = 0; i < Ways; i++)
        {
            Vector3 way = Vector3.Transform(edge, Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * MathF.PI / 2 / Ways));
            (Vector3 from, Vector3 to) = Measure(piece, way);
            float area = (to.X - from.X) * (to.Z - from.Z) * (i == 0 ? AlongEdge : 1);
            if (area < smallest) (ahead, least, most, smallest) = (way, from, to, area);
        }
        Vector3 right = Vector3.Cross(Vector3.UnitY, ahead);
        Vector3 middle = (least + most) / 2, size = (most - least) / 2;
        shade.IsRound = size.X * size.Z < Small || !ReachesIntoCorners(piece, middle, size, right, ahead);
        float strength = 0, floor = 0;
        if (Stage.Physics.Ray(right * middle.X + ahead * middle.Z + most.Y * Vector3.UnitY, -Vector3.UnitY, most.Y - least.Y + Fades, new HitFilter(ground, WithTriggers: false, Except: Object), out Hit hit))
            (floor, strength) = (hit.Point.Y + Above, 1 - Math.Clamp((least.Y - hit.Point.Y) / Fades, 0, 1));
        Vector3 side = right * (size.X + Margin + MarginOfSize * size.X), end = ahead * (size.Z + Margin + MarginOfSize * size.Z);
        Vector3 center = right * middle.X + ahead * middle.Z + floor * Vector3.UnitY;
        shade.Lie(Transform, In(center - side + end), In(center + side + end), In(center - side - end), In(center + side - end), strength);

        Vector3 In(Vector3 place) => Transform.PointToLocal(place);
    }

    /// <summary>To the right, up and ahead, in the world.</summary>
    (Vector3 Least, Vector3 Most) Measure(Vector3[] piece, Vector3 ahead)
    {
        Vector3 right = Vector3.Cross(Vector3.UnitY, ahead);
        (Vector3 least, Vector3 most) = (new(float.MaxValue), new(float.MinValue));
        foreach (Vector3 corner in piece)
        {
            Vector3 at = Transform.PointToWorld(corner), seen = new(Vector3.Dot(at, right), at.Y, Vector3.Dot(at, ahead));
            (least, most) = (Vector3.Min(least, seen), Vector3.Max(most, seen));
        }
        return (least, most);
    }

    /// <summary>Wheels do not: on a square shade they would lie as on a mat.</summary>
    bool ReachesIntoCorners(Vector3[] piece, Vector3 middle, Vector3 size, Vector3 right, Vector3 ahead)
    {
        foreach (Vector3 corner in piece)
        {
            Vector3 at = Transform.PointToWorld(corner);
            float across = (Vector3.Dot(at, right) - middle.X) / size.X, along = (Vector3.Dot(at, ahead) - middle.Z) / size.Z;
            if (across * across + along * along > Rounded) return true;
        }
        return false;
    }
}
