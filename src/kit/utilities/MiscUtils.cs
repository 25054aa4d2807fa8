using System.Diagnostics.CodeAnalysis;

namespace Kestrum;

/// <summary>Small sums and look-ups that all subsystems share. What belongs to one type is in <see cref="Extensions"/>.</summary>
public static class MiscUtils
{
    /// <summary>True when the point lies in the box, blown up about its centre.</summary>
    public static bool IsInsideBox(BoxCollider box, Vector3 worldPoint, float sizeMult = 1)
    {
        Vector3 fromCenter = Vector3.Abs(box.Transform.PointToLocal(worldPoint) - box.Center);
        Vector3 reach = box.Size * (sizeMult / 2);
        return fromCenter.X <= reach.X && fromCenter.Y <= reach.Y && fromCenter.Z <= reach.Z;
    }

    public static Vector3 ClampPointInsideBox(BoxCollider box, Vector3 localPoint) =>
        Vector3.Clamp(localPoint, box.Center - box.Size / 2, box.Center + box.Size / 2);

    /// <summary>Takes off one full turn at most, then keeps the angle between the two others.</summary>
    public static float ClampAngle(float currentAngle, float minAngle, float maxAngle)
    {
        if (currentAngle < -360) currentAngle += 360;
        if (currentAngle > 360) currentAngle -= 360;
        return currentAngle < minAngle ? minAngle : currentAngle > maxAngle ? maxAngle : currentAngle;
    }

    public static float LerpVec(Vector2 limits, float t) => limits.X + (limits.Y - limits.X) * Math.Clamp(t, 0, 1);

    public static float Square(float value) => value * value;

    /// <summary>1.5K, 2M, 1.23B.</summary>
    public static string ShortenMoney(double amount) => amount switch
    {
        >= 1e9 => $"{amount / 1e9:0.##}B",
        >= 1e6 => $"{amount / 1e6:0.##}M",
        >= 1e3 => $"{amount / 1e3:0.##}K",
        _ => $"{amount:0.##}",
    };

    /// <summary>Of two equally near ones, the later.</summary>
    public static Transform? FindClosestTo(IEnumerable<Transform> transforms, Vector3 center)
    {
        Transform? closest = null;
        float least = float.PositiveInfinity;
        foreach (Transform transform in transforms)
        {
            float distance = Vector3.DistanceSquared(transform.Position, center);
            if (distance > least) continue;
            (closest, least) = (transform, distance);
        }
        return closest;
    }

    public static Graphic SetAlpha(Graphic image, float alpha)
    {
        image.Color = image.Color with { A = alpha };
        return image;
    }

    public static T GetOrAdd<T>(SceneObject sceneObject) where T : Component, new() => sceneObject.GetOrAdd<T>();

    public static bool TryGetComponentInParent<T>(SceneObject from, [NotNullWhen(true)] out T? found) where T : class =>
        (found = from.GetUpwards<T>()) != null;

    public static bool TryGetComponentInParent<T>(Component from, [NotNullWhen(true)] out T? found) where T : class =>
        TryGetComponentInParent(from.Object, out found);

    /// <summary>Adds the parent's own components, then those of all below it, depth first; inactive ones too.</summary>
    public static List<T> GetFromAllChildrenInPlace<T>(ref List<T> list, Transform parent, Predicate<T>? condition = null) where T : class
    {
        int before = list.Count;
        parent.Object.GetInTree(list, includeInactive: true);
        for (int i = list.Count - 1; condition != null && i >= before; i--)
            if (!condition(list[i]))
                list.RemoveAt(i);
        return list;
    }

    public static List<T> RemoveNulls<T>(List<T> list) where T : class?
    {
        list.RemoveAll(static item => item is null);
        return list;
    }

    /// <summary>Takes out what is empty or destroyed.</summary>
    public static List<T> RemoveNullsComp<T>(List<T> list) where T : Component?
    {
        list.RemoveAll(static component => !component.IsAlive());
        return list;
    }

    /// <summary>Puts it at the end, and takes it out of its old place.</summary>
    public static List<T> SafeAdd<T>(List<T> list, T item)
    {
        list.Remove(item);
        list.Add(item);
        return list;
    }

    public static bool IsValidIndex<T>(IReadOnlyCollection<T> list, int index) => index >= 0 && index < list.Count;
}
