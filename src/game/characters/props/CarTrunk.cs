namespace Kestrum;

/// <summary>The space behind a trunk lid. What is put there rides along, and is still there the next day.</summary>
public sealed class CarTrunk : Entity
{
    const float PutSeconds = 0.25f;

    // Soft things give way a little, and no part is quite a box.
    const float Squeeze = 0.85f;

    /// <summary>Upright, on its side, on its back, and across.</summary>
    static readonly Vector3[] layings = [Vector3.Zero, new(0, 0, 90), new(90, 0, 0), new(0, 90, 0)];

    public BoxCollider room = null!;

    public void SetActiveState(bool state) => room.Enabled = state;

    /// <summary>Where a part lies best, near to the point.</summary>
    public bool HasRoomFor(MainCarPart part, Vector3 near, out Vector3 place, out Vector3 angles)
    {
        (place, angles) = (default, default);
        if (part.Object.GetInTree<MeshView>(includeInactive: true)?.Mesh is not { } mesh) return false;
        foreach (Vector3 laying in layings)
        {
            Quaternion turn = Angles.ToRotation(laying);
            Vector3 size = Vector3.Abs(Vector3.Transform(mesh.Bounds.Size, turn)), free = (room.Size - size * Squeeze) / 2;
            if (free.X < 0 || free.Y < 0 || free.Z < 0) continue;
            Vector3 middle = Vector3.Clamp(Transform.PointToLocal(near) - room.Center, -free, free) with { Y = (size.Y - room.Size.Y) / 2 };
            (place, angles) = (room.Center + middle - Vector3.Transform(mesh.Bounds.Center, turn), laying);
            return true;
        }
        return false;
    }

    public void Put(MainCarPart part, Vector3 place, Vector3 angles)
    {
        part.Flags.IsHeld = false;
        part.heldPart.PlaceAt(Transform);
        part.Transform.SetLocalPose(place, Angles.ToRotation(angles));
    }

    /// <summary>On its floor, as near to the point as there is room.</summary>
    public void Put(PlaceableProp item, Vector3 near)
    {
        Vector3 place = MiscUtils.ClampPointInsideBox(room, Transform.PointToLocal(near)) with { Y = room.Center.Y - room.Size.Y / 2 };
        item.PlaceAnimated(Transform, place, Vector3.Zero, PutSeconds);
    }
}
