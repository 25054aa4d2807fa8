namespace Kestrum;

/// <summary>
/// Where a thing sits that the player stuck onto a car: a point of the surface, the way out of it, and how far out. All of
/// it is seen from the part that carries the thing, so that it moves along.
/// </summary>
public sealed class CustomRaycastPosition
{
    // Small bumps of the surface must not make the thing tremble while it is dragged along.
    const float SameNormal = 0.01f;

    public SVector3 normal, position, pivotPosition;

    /// <summary>On top of facing outward, in degrees.</summary>
    public SVector3 rotation;
    public float normalOffset;

    /// <summary>The uid of the part; empty for the car itself.</summary>
    public string? parentId;
    public uint flags;

    public bool HasBeenSet { get => flags != 0; set => flags = value ? 1u : 0; }

    public void Copy(CustomRaycastPosition other) =>
        (normal, position, pivotPosition, rotation, normalOffset, parentId, flags) =
        (other.normal, other.position, other.pivotPosition, other.rotation, other.normalOffset, other.parentId, other.flags);

    public void Reset() =>
        (normal, position, pivotPosition, rotation, normalOffset, parentId, flags) = (default, default, default, default, 0, "", 0);

    /// <summary>Onto the surface that a ray met.</summary>
    public static void Write(CustomRaycastPosition data, Transform target, Transform parent, Hit hit)
    {
        data.pivotPosition = parent.PointToLocal(hit.Point);
        Vector3 local = parent.DirectionToLocal(hit.Normal);
        Vector3 normal = local.Length() > 1e-5f ? Vector3.Normalize(local) : default;
        if (Vector3.DistanceSquared(data.normal, normal) < SameNormal)
        {
            WritePositionOnly(data, target);
            return;
        }
        data.normal = normal;
        Write(data, target);
    }

    public static void WritePositionOnly(CustomRaycastPosition data, Transform target)
    {
        data.UpdatePosition();
        target.LocalPosition = data.position;
    }

    /// <summary>The target hangs below the part that carries it.</summary>
    public static void Write(CustomRaycastPosition data, Transform target)
    {
        WritePositionOnly(data, target);
        target.LocalRotation = data.Turn;
    }

    /// <summary>The target need not hang below the part.</summary>
    public static void SetWorldPosition(CustomRaycastPosition data, Transform target, Transform parent)
    {
        data.UpdatePosition();
        target.SetPose(parent.PointToWorld(data.position), parent.Rotation * data.Turn);
    }

    Quaternion Turn => Facing(normal) * Angles.ToRotation(rotation);

    void UpdatePosition() => position = (Vector3)pivotPosition + (Vector3)normal * normalOffset;

    /// <summary>Looks along the way, with its head up.</summary>
    static Quaternion Facing(Vector3 way)
    {
        if (way.LengthSquared() < 1e-10f) return Quaternion.Identity;
        float yaw = MathF.Atan2(way.X, way.Z), pitch = -MathF.Atan2(way.Y, MathF.Sqrt(way.X * way.X + way.Z * way.Z));
        return Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }
}
