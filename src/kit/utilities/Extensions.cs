namespace Kestrum;

public static class Extensions
{
    const float Nothing = 1e-5f;

    public static Transform CopyPosRot(this Transform me, Transform other)
    {
        me.SetPose(other.Position, other.Rotation);
        return me;
    }

    /// <summary>Hangs it on a parent and lays it exactly upon that.</summary>
    public static Transform SetParentAndCopy(this Transform me, Transform parent)
    {
        me.Object.SetParent(parent.Object);
        return me.CopyPosRot(parent);
    }

    /// <summary>Hangs it on a parent and moves it there, without turning it.</summary>
    public static Transform SetParentAndPos(this Transform me, Transform parent)
    {
        me.Object.SetParent(parent.Object);
        me.Position = parent.Position;
        return me;
    }

    public static Transform? FindFirstActiveParent(this Transform me)
    {
        SceneObject? at = me.Object.Parent;
        while (at is { ActiveInTree: false }) at = at.Parent;
        return at?.Transform;
    }

    /// <summary>The nearest object above this one that carries a T.</summary>
    public static SceneObject? GetFirstParentWithComponent<T>(this SceneObject from) where T : class
    {
        SceneObject? at = from.Parent;
        while (at != null && at.Get<T>() == null) at = at.Parent;
        return at;
    }

    /// <summary>A number between the two.</summary>
    public static float Random(this Vector2 limits) => limits.X + (limits.Y - limits.X) * System.Random.Shared.NextSingle();

    /// <summary>Any of them; nothing out of an empty list.</summary>
    public static T? Random<T>(this IReadOnlyList<T> list) => list.Count == 0 ? default : list[System.Random.Shared.Next(list.Count)];

    public static float XYDistance2(this Vector3 vector) => vector.X * vector.X + vector.Y * vector.Y;
    public static float XZDistance2(this Vector3 vector) => vector.X * vector.X + vector.Z * vector.Z;
    public static float XZDistance(this Vector3 vector) => MathF.Sqrt(vector.XZDistance2());
    public static Vector3 XYPlane(this Vector3 position) => position with { Z = 0 };
    public static Vector3 XZPlane(this Vector3 position) => position with { Y = 0 };

    /// <summary>Looks along a direction, upright; straight up or down, north is on top.</summary>
    public static Quaternion LookRotation(this Vector3 direction)
    {
        float level = direction.XZDistance();
        if (level < Nothing && MathF.Abs(direction.Y) < Nothing) return Quaternion.Identity;
        float yaw = level < Nothing ? 0 : MathF.Atan2(direction.X, direction.Z), pitch = -MathF.Atan2(direction.Y, level);
        return Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }

    public static Vector3 XZPlaneNormalized(this Vector3 position)
    {
        float length = position.XZDistance();
        return length > Nothing ? position.XZPlane() / length : Vector3.Zero;
    }
}
