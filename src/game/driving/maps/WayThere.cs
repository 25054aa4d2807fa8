namespace Kestrum;

/// <summary>The road from where somebody is to where he wants to be. It is looked for anew only when he, or who waits for him, has moved.</summary>
/// <param name="leadsBackToRoad">For whoever has lost it. Without, he is led straight over open land.</param>
public sealed class WayThere(bool leadsBackToRoad = false)
{
    const float Moved = 6; // meters

    /// <summary>In meters: so much higher within so few is a cliff or a quay, and not a bank or a house that one drives round.</summary>
    const float Climb = 5.5f;
    const int Within = 9, Step = 3;

    /// <summary>To whoever drives there anyway a meter of it is as long as so many on a road.</summary>
    const float OpenLand = 1.25f;

    /// <summary>On a map nobody wants a line through a meadow with a road beside it.</summary>
    const float OffMap = 5;

    const float OverHills = 100, BelowLake = 30;

    /// <summary>In looks: whoever only crosses a road does not want to follow it.</summary>
    const int Settled = 5;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    readonly List<Vector3> places = new(256);
    Vector3 from, to;
    int onRoad = Settled;
    bool followsRoads = true;

    static RoadMap Roads => Stage.Current.Content.Asset<RoadMap>(RoadMap.File);

    /// <summary>Empty when the shortest way is straight ahead, unless it leads back to roads: then it is that line.</summary>
    public List<Vector3> Places => places;

    /// <summary>True when it leads elsewhere than before.</summary>
    public bool Look(Vector3 now, Vector3 goal)
    {
        if ((goal - to).XZDistance2() < Moved * Moved && (now - from).XZDistance2() < Moved * Moved) return false;
        (from, to) = (now, goal);
        if (leadsBackToRoad)
        {
            Roads.Find(from, to, places, OffMap);
            if (places.Count == 0) places.AddRange([from, to]);
            return true;
        }
        onRoad = Math.Clamp(onRoad + (Roads.IsOn(now) ? 1 : -1), 0, Settled);
        followsRoads = onRoad == Settled || onRoad > 0 && followsRoads;
        Roads.Find(from, to, places, openLand: !IsOpen(from, to) ? null : followsRoads ? RoadMap.OffRoad : OpenLand);
        return true;
    }

    /// <summary>Whether a car gets there straight over the land.</summary>
    static bool IsOpen(Vector3 from, Vector3 to)
    {
        Span<float> heights = stackalloc float[Within / Step];
        float length = (to - from).XZDistance();
        for (int i = 0; i * Step < length; i++)
        {
            Vector3 above = Vector3.Lerp(from, to, i * Step / length) with { Y = OverHills };
            if (!Stage.Current.Physics.Ray(above, -Vector3.UnitY, OverHills + BelowLake, ground, out Hit hit)) return false;
            ref float before = ref heights[i % heights.Length];
            if (i >= heights.Length && MathF.Abs(hit.Point.Y - before) > Climb) return false;
            before = hit.Point.Y;
        }
        return true;
    }

    /// <summary>True when there was one.</summary>
    public bool Forget()
    {
        to = default;
        if (places.Count == 0) return false;
        places.Clear();
        return true;
    }

    /// <summary>The place on it so many meters on; null when the goal is nearer.</summary>
    public Vector3? Ahead(Vector3 now, float meters)
    {
        float length = -(now - from).XZDistance();
        for (int i = 1; i < places.Count; i++)
        {
            float piece = Vector3.Distance(places[i - 1], places[i]);
            if (length + piece >= meters) return Vector3.Lerp(places[i - 1], places[i], (meters - length) / piece);
            length += piece;
        }
        return null;
    }
}
