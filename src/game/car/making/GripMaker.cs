namespace Kestrum;

/// <summary>
/// Finds out how two hands carry each part: flat before the body like a tray, its long side across, so that one sees over
/// it; wheels upright.
/// </summary>
static class GripMaker
{
    // Seen from the eyes, where the hands expect the middle of a thing.
    static readonly Vector3 inBothHands = new(0, -0.3f, 0.54f), onTheRim = new(0, -0.45f, 0.62f);

    // Degrees: small things are tipped towards the eyes, wide ones away from them.
    const float TowardsEyes = -8, AwayFromEyes = 5, Wide = 0.7f;
    const float NearestEdge = 0.5f, HighestTop = -0.2f, HighestWideTop = -0.22f;

    // Where the hands take hold of a wide thing, from its middle and from the eyes; farther down they could not be seen.
    const float InnerHand = 0.14f, OuterHand = 0.34f, HandBreadth = 0.05f, EdgeInHands = -0.27f;

    public static void Make(CarModel car)
    {
        foreach (MainCarPart part in car.Parts.Values) Find(part);
    }

    public static void Find(MainCarPart part)
    {
        if (part.Object.GetInTree<MeshView>(includeInactive: true) is not { Mesh: { } mesh } view) return;
        Matrix4x4 inPart = view.Transform.ToWorld * part.Transform.ToLocal;
        Find(part, mesh, inPart, mesh.Bounds.Placed(inPart));
    }

    static void Find(MainCarPart part, Mesh mesh, Matrix4x4 inPart, Bounds bounds)
    {
        HeldCarPart held = part.heldPart;
        Vector3 size = bounds.Size;
        if (part is WheelCarPart)
        {
            (held.holdAnimation, held.heldAngles) = ("Hold Wheel", new Vector3(0, 90, 0));
            held.heldPosition = onTheRim - Turned(bounds.Center, held.heldAngles);
            return;
        }
        Quaternion turn = LaidFlat(size, part.Transform.Position);
        Vector3 flat = Vector3.Abs(Vector3.Transform(size, turn));
        if (flat.Z > flat.X)
        {
            turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2) * turn;
            (flat.X, flat.Z) = (flat.Z, flat.X);
        }
        held.holdAnimation = "Hold Part";
        if (flat.X > Wide) HoldAtEdge(held, mesh, inPart, bounds.Center, turn, flat);
        else
        {
            held.heldAngles = Angles.Of(Quaternion.CreateFromAxisAngle(Vector3.UnitX, TowardsEyes * MathF.PI / 180) * turn);
            held.heldPosition = new Vector3(0, MathF.Min(inBothHands.Y, HighestTop - flat.Y / 2), MathF.Max(inBothHands.Z, NearestEdge + flat.Z / 2)) - Turned(bounds.Center, held.heldAngles);
        }
    }

    /// <summary>With the side towards him on which hands find an edge soonest: the ends of a bumper and the nose of a hood point away.</summary>
    static void HoldAtEdge(HeldCarPart held, Mesh mesh, Matrix4x4 inPart, Vector3 middle, Quaternion turn, Vector3 flat)
    {
        Quaternion away = Quaternion.CreateFromAxisAngle(Vector3.UnitX, AwayFromEyes * MathF.PI / 180);
        Quaternion one = away * turn, other = away * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) * turn;
        Vector2 edge = EdgeFor(mesh, inPart, middle, one), otherEdge = EdgeFor(mesh, inPart, middle, other);
        if (otherEdge.Y - otherEdge.X > edge.Y - edge.X) (one, edge) = (other, otherEdge);
        held.heldAngles = Angles.Of(one);
        held.heldPosition = new Vector3(0, MathF.Min(EdgeInHands - edge.Y, HighestWideTop - flat.Y / 2), NearestEdge - edge.X) - Turned(middle, held.heldAngles);
    }

    /// <summary>How far ahead of its middle the edge is on which the hands lie, and how high.</summary>
    static Vector2 EdgeFor(Mesh mesh, Matrix4x4 inPart, Vector3 middle, Quaternion turn)
    {
        var edge = new Vector2(float.MaxValue, 0);
        foreach (MeshVertex vertex in mesh.Vertices)
        {
            Vector3 point = Vector3.Transform(Vector3.Transform(vertex.Position, inPart) - middle, turn);
            if (MathF.Abs(point.X) is < InnerHand or > OuterHand || point.Z > edge.X + HandBreadth) continue;
            edge = new Vector2(MathF.Min(edge.X, point.Z), point.Z < edge.X - HandBreadth ? point.Y : MathF.Max(edge.Y, point.Y));
        }
        return edge.X == float.MaxValue ? Vector2.Zero : edge;
    }

    /// <summary>With the side up that shows on the car.</summary>
    static Quaternion LaidFlat(Vector3 size, Vector3 place)
    {
        if (size.Y <= size.X && size.Y <= size.Z) return Quaternion.Identity;
        return size.X < size.Z
            ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (place.X < 0 ? -1 : 1) * MathF.PI / 2)
            : Quaternion.CreateFromAxisAngle(Vector3.UnitX, (place.Z < 0 ? 1 : -1) * MathF.PI / 2);
    }

    static Vector3 Turned(Vector3 point, Vector3 angles) => Vector3.Transform(point, Angles.ToRotation(angles));
}
