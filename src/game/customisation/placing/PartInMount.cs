namespace Kestrum;

/// <summary>A speaker moves within its mount: over a door's card, or about the floor of the trunk.</summary>
public sealed class PartInMount(MainCarPart part, CustomPositionPartData data, bool isInDoor) : PlacedThing(part.Transform)
{
    static readonly Vector2 doorSizes = new(0.5f, 1.5f), trunkSizes = new(0.65f, 1.4f), doorDepths = new(-0.05f, 0.08f), trunkDepths = new(-0.1f, 0.3f);
    const float RoomInDoor = 0.2f, RoomInTrunk = 0.4f;

    public override EPlacingTools Tools => EPlacingTools.Turn | EPlacingTools.Depth | EPlacingTools.Size;

    /// <summary>Before the door's card, or behind the trunk and below its lid.</summary>
    public override Vector3? SeenFrom => Transform.Object.Parent?.Transform.DirectionToWorld(isInDoor ? new Vector3(0, 0.3f, 1) : new Vector3(0, 0.5f, -1.7f));

    /// <summary>Out of the door's card, or up from the floor.</summary>
    Vector3 Outward => isInDoor ? Vector3.UnitZ : Vector3.UnitY;

    public override void MoveAlong(Vector3 from, Vector3 way)
    {
        if (Transform.Object.Parent?.Transform is not { } mount) return;
        Vector3 start = mount.PointToLocal(from), ray = mount.DirectionToLocal(way), place = data.position;
        float slope = Vector3.Dot(ray, Outward), distance = Vector3.Dot(place - start, Outward) / slope;
        if (MathF.Abs(slope) < 0.05f || distance < 0) return;
        float room = isInDoor ? RoomInDoor : RoomInTrunk;
        Vector3 wanted = Vector3.Clamp(start + ray * distance, new Vector3(-room), new Vector3(room));
        Set(wanted + Outward * Vector3.Dot(place - wanted, Outward), data.rotation, data.scale);
    }

    public override void Turn(Vector3 degrees) => Set(data.position, (Vector3)data.rotation + Outward * degrees.Z, data.scale);

    public override void Push(float meters)
    {
        (Vector3 place, Vector2 depths) = (data.position, isInDoor ? doorDepths : trunkDepths);
        float depth = Vector3.Dot(place, Outward);
        Set(place + Outward * (Math.Clamp(depth + meters, depths.X, depths.Y) - depth), data.rotation, data.scale);
    }

    public override void Grow(float share)
    {
        Vector2 sizes = isInDoor ? doorSizes : trunkSizes;
        Set(data.position, data.rotation, Math.Clamp(data.scale + share, sizes.X, sizes.Y));
    }

    public override void Reset() => Set(default, default, 1);

    void Set(Vector3 position, Vector3 rotation, float scale)
    {
        (data.position, data.rotation, data.scale, data.HasBeenSet) = (position, rotation, scale, true);
        part.heldPart.ApplyLocalOffset(data);
    }
}
