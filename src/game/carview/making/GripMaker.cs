namespace Kestrum;

/// <summary>
/// Finds out how two hands carry each part: flat before the body like a tray, its long side across, so that one sees over
/// it; wheels upright.
/// </summary>
static class GripMaker
{
    // Seen from the eyes, where the hands expect the middle of a thing.
    static readonly Vector3 inBothHands = new(0, -0.3f, 0.54f), onTheRim = new(0, -0.42f, 0.72f), asAtTheWheel = new(0, -0.27f, 0.52f);

    // Degrees: small things are tipped towards the eyes, wide ones away from them. Of a wing one sees the blade.
    const float TowardsEyes = -8, AwayFromEyes = 6, ShowsBlade = -28, Wide = 0.7f;

    /// <summary>Wider things would only be a bar across the picture: smaller in the hands, one sees what they are.</summary>
    const float WidestSeen = 0.95f;
    const float NearestEdge = 0.5f, NearestWideEdge = 0.64f, HighestTop = -0.2f, HighestWideTop = -0.16f;

    // Hands on a wide thing: how far from its middle, and how high from the eyes. Farther down they could not be seen.
    const float Aside = 0.24f, HandBreadth = 0.05f, EdgeInHands = -0.22f, MostLean = 60, LeanStep = 6;
    const int EnoughPoints = 500;

    // Of a tank, round what is in it. How high that stands is all the same.
    const float Wall = 0.015f, High = 1;

    // Of the size of a part with all that hangs on it.
    const float WithoutLeads = 0.85f;

    // From the car's middle: the dashboard is seen from the seats.
    const float InCabin = 1;

    const string Wing = "spoiler";

    static readonly List<Vector3> cut = [];
    static readonly List<Vector3> corners = [];

    public static void Make(CarModel car)
    {
        foreach (Extras tank in car.OfKind("tank"))
            if (tank.Object.GetUpwards<MainCarPart>() is { } part && car.Find(tank.Text("liquid")) is { } liquid && liquid.Get<MeshView>()?.Mesh is { } inside)
                part.heldPart.grip = WallsRound(inside.Bounds.Placed(liquid.Transform.ToWorld * part.Transform.ToLocal));
        foreach (MainCarPart part in car.Parts.Values) Find(part);
    }

    public static void Find(MainCarPart part)
    {
        if (part.Object.GetInTree<MeshView>(includeInactive: true) is not { Mesh: { } mesh } view) return;
        (Matrix4x4 inPart, Vector3 place) = (view.Transform.ToWorld * part.Transform.ToLocal, part.Transform.Position);
        if (part is WheelCarPart) part.heldPart.holdAnimation = "Hold Wheel";
        part.heldPart.FindGripLater(() => Find(part, mesh, inPart, BodyOf(part, view, mesh.Bounds.Placed(inPart)), place));
    }

    /// <summary>Leads and pipes hang down beside it, and do not turn it round.</summary>
    static Bounds BodyOf(MainCarPart part, MeshView view, Bounds all)
    {
        if (part.heldPart.grip is { } grip) return new Bounds(Vector3.Max(all.Min, grip.Min), Vector3.Min(all.Max, grip.Max));
        PartSurface surface = new();
        surface.Read(part.Object, view);
        Bounds body = surface.Body() ?? all;
        Vector3 share = body.Size / all.Size;
        return MathF.Min(share.X, MathF.Min(share.Y, share.Z)) < WithoutLeads ? body : all;
    }

    static Bounds WallsRound(Bounds inside)
    {
        var wall = new Vector3(Wall, High, Wall);
        return new Bounds(inside.Min - wall, inside.Max + wall);
    }

    static void Find(MainCarPart part, Mesh mesh, Matrix4x4 inPart, Bounds bounds, Vector3 place)
    {
        HeldCarPart held = part.heldPart;
        Vector3 size = bounds.Size;
        if (part is WheelCarPart)
        {
            held.heldAngles = new Vector3(0, 90, 0);
            held.heldPosition = onTheRim - Turned(bounds.Center, held.heldAngles);
            return;
        }
        if (part.PlaceID == CarAssembler.PlaceId_SteeringWheel)
        {
            held.heldPosition = asAtTheWheel - bounds.Center;
            return;
        }
        // Laid flat, the feet of a wing would look out behind its blade, and seem to hover.
        bool stands = part.PlaceID == Wing;
        Quaternion turn = held.grip == null && !stands ? LaidFlat(size, place) : Quaternion.Identity;
        Vector3 flat = Vector3.Abs(Vector3.Transform(size, turn));
        if (flat.Z > flat.X)
        {
            turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2) * turn;
            (flat.X, flat.Z) = (flat.Z, flat.X);
        }
        held.heldScale = Math.Min(WidestSeen / flat.X, 1);
        if (flat.X > Wide) HoldAtEdge(held, mesh, inPart * Matrix4x4.CreateTranslation(-bounds.Center) * Matrix4x4.CreateScale(held.heldScale), bounds.Center * held.heldScale, turn, stands);
        else
        {
            held.heldAngles = Angles.Of(AboutX(TowardsEyes) * turn);
            held.heldPosition = new Vector3(0, MathF.Min(inBothHands.Y, HighestTop - flat.Y / 2), MathF.Max(inBothHands.Z, NearestEdge + flat.Z / 2)) - Turned(bounds.Center, held.heldAngles);
        }
    }

    /// <summary>With the side towards him on which hands find an edge soonest: the ends of a bumper and the nose of a hood point away.</summary>
    static void HoldAtEdge(HeldCarPart held, Mesh mesh, Matrix4x4 fromMiddle, Vector3 middle, Quaternion turn, bool stands)
    {
        if (!stands) turn = Flattest(mesh, fromMiddle, turn);
        Quaternion away = AboutX(stands ? ShowsBlade : AwayFromEyes), one = away * turn, other = away * Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) * turn;
        (float Near, float Farther, float Top) edge = EdgeFor(mesh, fromMiddle * Matrix4x4.CreateFromQuaternion(one)), otherEdge = EdgeFor(mesh, fromMiddle * Matrix4x4.CreateFromQuaternion(other));
        if (otherEdge.Top - otherEdge.Farther > edge.Top - edge.Farther) (one, edge) = (other, otherEdge);
        float highest = HeightsOf(mesh, fromMiddle * Matrix4x4.CreateFromQuaternion(one)).Highest;
        held.heldAngles = Angles.Of(one);
        held.heldPosition = new Vector3(0, MathF.Min(EdgeInHands - edge.Top, HighestWideTop - highest), NearestWideEdge - edge.Near) - Turned(middle, held.heldAngles);
    }

    /// <summary>Panes lean on the car; in the hands they lie.</summary>
    static Quaternion Flattest(Mesh mesh, Matrix4x4 fromMiddle, Quaternion turn)
    {
        Quaternion best = turn;
        float thinnest = float.MaxValue;
        for (float degrees = 0; degrees <= MostLean; degrees = degrees > 0 ? -degrees : LeanStep - degrees)
        {
            Quaternion leant = AboutX(degrees) * turn;
            (float lowest, float highest) = HeightsOf(mesh, fromMiddle * Matrix4x4.CreateFromQuaternion(leant));
            if (highest - lowest > thinnest * 0.95f) continue; // not for a trifle
            (best, thinnest) = (leant, highest - lowest);
        }
        return best;
    }

    static (float Lowest, float Highest) HeightsOf(Mesh mesh, Matrix4x4 inHands)
    {
        (float lowest, float highest) = (float.MaxValue, float.MinValue);
        var up = new Vector3(inHands.M12, inHands.M22, inHands.M32);
        for (int i = 0; i < mesh.Vertices.Length; i += 1 + mesh.Vertices.Length / EnoughPoints)
        {
            float height = Vector3.Dot(mesh.Vertices[i].Position, up) + inHands.M42;
            (lowest, highest) = (MathF.Min(lowest, height), MathF.Max(highest, height));
        }
        return (lowest, highest);
    }

    /// <summary>How far ahead of its middle the edge is on which the hands lie, for the nearer and for the other one, and how high.</summary>
    static (float Near, float Farther, float Top) EdgeFor(Mesh mesh, Matrix4x4 inHands)
    {
        cut.Clear();
        corners.Clear();
        // Most belong to six triangles.
        foreach (MeshVertex vertex in mesh.Vertices) corners.Add(Vector3.Transform(vertex.Position, inHands));
        for (int i = 0; i < mesh.Triangles.Length; i++) Cut(corners[mesh.Triangles[i]], corners[mesh.Triangles[i % 3 == 2 ? i - 2 : i + 1]]);
        if (cut.Count == 0) return default;
        (float left, float right, float top) = (float.MaxValue, float.MaxValue, float.MinValue);
        foreach (Vector3 point in cut)
            if (point.X < 0) left = MathF.Min(left, point.Z);
            else right = MathF.Min(right, point.Z);
        float near = MathF.Min(left, right);
        foreach (Vector3 point in cut)
            if (point.Z < near + HandBreadth)
                top = MathF.Max(top, point.Y);
        return (near, MathF.Max(left, right), top);
    }

    /// <summary>As if sawn through where the hands are.</summary>
    static void Cut(Vector3 from, Vector3 to)
    {
        if (from.X < -Aside == to.X < -Aside && from.X < Aside == to.X < Aside) return; // as nearly all
        foreach (float place in (ReadOnlySpan<float>)[-Aside, Aside])
            if (from.X < place != to.X < place)
                cut.Add(Vector3.Lerp(from, to, (place - from.X) / (to.X - from.X)) with { X = place });
    }

    /// <summary>With the side up that shows on the car, or in it.</summary>
    static Quaternion LaidFlat(Vector3 size, Vector3 place)
    {
        if (MathF.Abs(place.Z) < InCabin) place.Z = -place.Z;
        if (size.Y <= size.X && size.Y <= size.Z) return Quaternion.Identity;
        return size.X < size.Z
            ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (place.X < 0 ? -1 : 1) * MathF.PI / 2)
            : Quaternion.CreateFromAxisAngle(Vector3.UnitX, (place.Z < 0 ? 1 : -1) * MathF.PI / 2);
    }

    static Quaternion AboutX(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitX, degrees * MathF.PI / 180);
    static Vector3 Turned(Vector3 point, Vector3 angles) => Vector3.Transform(point, Angles.ToRotation(angles));
}
