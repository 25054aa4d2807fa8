namespace Kestrum;

/// <summary>A speaker moves within its mount: over a door's card, or about the floor of the trunk.</summary>
public sealed class PartInMount(MainCarPart part, CustomPositionPartData data, bool isInDoor) : PlacedThing(part.Transform)
{
    static readonly Vector2 doorSizes = new(0.5f, 1.5f), trunkSizes = new(0.65f, 1.4f), doorDepths = new(-0.05f, 0.08f), trunkDepths = new(-0.1f, 0.3f);
    const float RoomInDoor = 0.2f, RoomInTrunk = 0.4f;

    /// <summary>Where it sits until somebody moves it.</summary>
    readonly Vector3 home = part.heldPart.installedPosition, homeAngles = Angles.Of(part.heldPart.installedRotation);

    Vector3 Place => data.HasBeenSet ? data.position : home;
    Vector3 Turned => data.HasBeenSet ? data.rotation : homeAngles;

    public override EPlacingTools Tools => EPlacingTools.Turn | EPlacingTools.Depth | EPlacingTools.Size;

    /// <summary>A subwoofer's own place lies below the trunk, where the bumper hides it.</summary>
    public override Vector3 Middle => part.Object.Get<MeshView>()?.Mesh is { } mesh ? Transform.PointToWorld(mesh.Bounds.Center) : base.Middle;

    /// <summary>From outside, a closed door or the rest of the car would hide it.</summary>
    public override bool IsInCabin => isInDoor;

    /// <summary>Before the door's card, or behind the trunk and below its lid.</summary>
    public override Vector3? SeenFrom => Transform.Object.Parent?.Transform.DirectionToWorld(isInDoor ? new Vector3(0, 0.4f, 0.65f) : new Vector3(0, 0.85f, -1.6f));

    /// <summary>Out of the door's card, or up from the floor.</summary>
    Vector3 Outward => isInDoor ? Vector3.UnitZ : Vector3.UnitY;

    public override void MoveAlong(Vector3 from, Vector3 way)
    {
        if (Transform.Object.Parent?.Transform is not { } mount) return;
        Vector3 start = mount.PointToLocal(from), ray = mount.DirectionToLocal(way), place = Place;
        float slope = Vector3.Dot(ray, Outward), distance = Vector3.Dot(place - start, Outward) / slope;
        if (MathF.Abs(slope) < 0.05f || distance < 0) return;
        float room = isInDoor ? RoomInDoor : RoomInTrunk;
        Vector3 wanted = Vector3.Clamp(start + ray * distance, home - new Vector3(room), home + new Vector3(room));
        Set(wanted + Outward * Vector3.Dot(place - wanted, Outward), Turned, data.scale);
    }

    public override void Turn(Vector3 degrees) => Set(Place, Turned + Outward * degrees.Z, data.scale);

    public override void Push(float meters)
    {
        (Vector3 place, Vector2 depths) = (Place, isInDoor ? doorDepths : trunkDepths);
        float depth = Vector3.Dot(place - home, Outward);
        Set(place + Outward * (Math.Clamp(depth + meters, depths.X, depths.Y) - depth), Turned, data.scale);
    }

    public override void Grow(float share)
    {
        Vector2 sizes = isInDoor ? doorSizes : trunkSizes;
        Set(Place, Turned, Math.Clamp(data.scale + share, sizes.X, sizes.Y));
    }

    public override void Reset() => Set(home, homeAngles, 1);

    void Set(Vector3 position, Vector3 rotation, float scale)
    {
        (data.position, data.rotation, data.scale, data.HasBeenSet) = (position, rotation, scale, true);
        part.heldPart.ApplyLocalOffset(data);
    }
}
