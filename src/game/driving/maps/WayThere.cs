namespace Kestrum;

/// <summary>The road from where somebody is to where he wants to be. It is looked for anew only when he, or who waits for him, has moved.</summary>
public sealed class WayThere
{
    const float Moved = 6; // meters

    /// <summary>In meters: so much higher within so few is a cliff or a quay, and not a bank or a house that one drives round.</summary>
    const float Climb = 5.5f;
    const int Within = 9, Step = 3;

    const float OverHills = 100, BelowLake = 30;

    /// <summary>In meters: who is so far from any road and so near the goal drives over the land and sees it before him.</summary>
    const float Astray = 25, InSight = 250;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    readonly List<Vector3> places = new(256);
    Vector3 from, to;

    static RoadMap Roads => Stage.Current.Content.Asset<RoadMap>(RoadMap.File);

    /// <summary>From one to the other; only these two when the shortest way is straight ahead.</summary>
    public List<Vector3> Places => places;

    /// <summary>True when it leads elsewhere than before.</summary>
    public bool Look(Vector3 now, Vector3 goal)
    {
        if ((goal - to).XZDistance2() < Moved * Moved && (now - from).XZDistance2() < Moved * Moved) return false;
        (from, to) = (now, goal);
        Roads.Find(from, to, places, StraightOver(from, to));
        if (places.Count == 0) places.AddRange([from, to]);
        return true;
    }

    /// <summary>In meters of road; null where a car does not get there.</summary>
    static float? StraightOver(Vector3 from, Vector3 to)
    {
        Span<float> heights = stackalloc float[Within / Step];
        // Who stands on a pier is above the ground.
        heights.Fill(from.Y);
        (float length, float cost, float last) = ((to - from).XZDistance(), 0, from.Y);
        for (int i = 0; i * Step < length; i++)
        {
            Vector3 above = Vector3.Lerp(from, to, i * Step / length) with { Y = OverHills };
            if (!Stage.Current.Physics.Ray(above, -Vector3.UnitY, OverHills + BelowLake, ground, out Hit hit)) return null;
            ref float before = ref heights[i % heights.Length];
            if (MathF.Abs(hit.Point.Y - before) > Climb) return null;
            before = last = hit.Point.Y;
            cost += MathF.Min(Step, length - i * Step) * RoadMap.OffRoad(hit.Point.Y);
        }
        return MathF.Abs(last - to.Y) > Climb ? null : length < InSight && !Roads.IsOn(from, Astray) ? length : cost;
    }

    /// <summary>True when there was one.</summary>
    public bool Forget()
    {
        to = default;
        if (places.Count == 0) return false;
        places.Clear();
        return true;
    }

    /// <summary>The place on it so many meters on; null when the goal is nearer or straight ahead.</summary>
    public Vector3? Ahead(Vector3 now, float meters)
    {
        if (places.Count == 2) return null;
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
