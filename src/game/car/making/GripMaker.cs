namespace Kestrum;

/// <summary>
/// Finds out how two hands carry each part: flat before the body like a tray, its long side across, so that one sees over
/// it; wheels upright, small things in one hand.
/// </summary>
static class GripMaker
{
    // Seen from the eyes, where the hands expect the middle of a thing.
    static readonly Vector3 inBothHands = new(0, -0.33f, 0.52f), onTheRim = new(0, -0.33f, 0.56f), inOneHand = new(0.2f, -0.235f, 0.44f);

    const float SmallestForTwo = 0.26f, NearestEdge = 0.44f, HighestTop = -0.22f, TipsForward = -8;

    public static void Make(CarModel car)
    {
        foreach (MainCarPart part in car.Parts.Values) Find(part);
    }

    public static void Find(MainCarPart part)
    {
        if (part.Object.GetInTree<MeshView>(includeInactive: true)?.Mesh is { } mesh) Find(part, mesh.Bounds);
    }

    static void Find(MainCarPart part, Bounds bounds)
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
        bool isSmall = flat.X < SmallestForTwo;
        held.holdAnimation = isSmall ? "Hold Tool" : "Hold Part";
        held.heldAngles = Angles.Of(Quaternion.CreateFromAxisAngle(Vector3.UnitX, TipsForward * MathF.PI / 180) * turn);
        Vector3 middle = isSmall ? inOneHand : inBothHands;
        if (!isSmall) middle = middle with { Y = MathF.Min(middle.Y, HighestTop - flat.Y / 2), Z = MathF.Max(middle.Z, NearestEdge + flat.Z / 2) };
        held.heldPosition = middle - Turned(bounds.Center, held.heldAngles);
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
