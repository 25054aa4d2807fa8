namespace Kestrum;

/// <summary>Machines are touched as boxes and people as capsules, but whoever looks between their bars or past their legs means what lies behind.</summary>
sealed class OpenFrames
{
    const float Big = 1.15f;

    // Half as wide as somebody who stands there, in meters.
    const float Shoulders = 0.27f, Legs = 0.17f, Hips = 0.95f;

    static readonly Comparison<Hit> nearestFirst = static (a, b) => a.Distance.CompareTo(b.Distance);

    readonly List<MeshView> views = new(64);

    /// <summary>Keeps of the boxes only those whose machine is really there, as far away as one sees it. Tells how many are left.</summary>
    public int Sift(Span<Hit> hits, Vector3 from, Vector3 way)
    {
        way = Vector3.Normalize(way);
        (int count, bool hasMoved) = (0, false);
        foreach (Hit hit in hits)
        {
            float distance = hit.Distance;
            if (hit.Collider is { IsTrigger: false } && hit.Object.GetUpwards<Entity>() is NpcController person && PassesBeside(person.Transform.Position, from, way)) continue;
            if (hit.Collider is BoxCollider && hit.Collider.Bounds.Size.Length() > Big && hit.Object.GetUpwards<Entity>() is { } machine && (machine is Usable or ICarried || IsName(machine)))
            {
                if (FindDistance(machine, from, way, distance) is not { } real) continue;
                hasMoved |= real != distance;
                distance = real;
            }
            hits[count++] = hit with { Distance = distance, Point = from + way * distance };
        }
        if (hasMoved) hits[..count].Sort(nearestFirst);
        return count;
    }

    static bool PassesBeside(Vector3 feet, Vector3 from, Vector3 way)
    {
        Vector3 ahead = way with { Y = 0 };
        if (ahead == default) return false;
        Vector3 nearest = from + way * (Vector3.Dot(feet - from, ahead) / ahead.LengthSquared());
        float wide = nearest.Y - feet.Y < Hips ? Legs : Shoulders;
        return (nearest - feet).XZDistance2() > wide * wide;
    }

    /// <summary>It only names a part of something larger, such as a post, and shows itself with that.</summary>
    public static bool IsName(Entity? thing) => thing?.GetType() == typeof(Entity);

    /// <summary>Null where he looks past it. Not every thing shows something of its own.</summary>
    float? FindDistance(Entity machine, Vector3 from, Vector3 way, float box)
    {
        if (IsName(machine) && machine.Object.Parent?.Get<MeshView>() is { } whole) return whole.IsOn(from, way, out float there) ? there : null;
        views.Clear();
        machine.Object.GetInTree(views);
        float? nearest = null;
        bool shows = false;
        foreach (MeshView view in views)
        {
            // What hangs on it or lies in it is found for itself.
            if (view.Object.GetUpwards<Entity>() != machine) continue;
            if (view.Bends) return box;
            shows = true;
            if (view.IsOn(from, way, out float distance) && !(distance >= nearest)) nearest = distance;
        }
        return shows ? nearest : box;
    }
}
