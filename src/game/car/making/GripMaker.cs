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
    const float NearestEdge = 0.5f, HighestTop = -0.2f, HighestWideTop = -0.25f;

    public static void Make(CarModel car)
    {
        foreach (MainCarPart part in car.Parts.Values) Find(part);
    }

    public static void Find(MainCarPart part)
    {
        if (part.Object.GetInTree<MeshView>(includeInactive: true) is not { Mesh: { } mesh } view) return;
        Find(part, mesh.Bounds.Placed(view.Transform.ToWorld * part.Transform.ToLocal));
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
        bool isWide = flat.X > Wide;
        // The ends of a bumper reach round the car: its middle belongs to the hands.
        if (part.PlaceID == "bumper front") turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) * turn;
        held.holdAnimation = "Hold Part";
        held.heldAngles = Angles.Of(Quaternion.CreateFromAxisAngle(Vector3.UnitX, (isWide ? AwayFromEyes : TowardsEyes) * MathF.PI / 180) * turn);
        Vector3 middle = inBothHands with { Y = MathF.Min(inBothHands.Y, (isWide ? HighestWideTop : HighestTop) - flat.Y / 2), Z = MathF.Max(inBothHands.Z, NearestEdge + flat.Z / 2) };
        if (isWide) middle.Y -= flat.Z / 2 * MathF.Sin(AwayFromEyes * MathF.PI / 180);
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
