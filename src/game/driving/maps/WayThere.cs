namespace Kestrum;

/// <summary>The road from where somebody is to where he wants to be. It is looked for anew only when he, or who waits for him, has moved.</summary>
public sealed class WayThere
{
    const float Moved = 6; // meters

    readonly List<Vector3> places = new(256);
    Vector3 from, to;

    static RoadMap Roads => Stage.Current.Content.Asset<RoadMap>(RoadMap.File);

    /// <summary>Empty when the shortest way is straight ahead.</summary>
    public List<Vector3> Places => places;

    /// <summary>True when it leads elsewhere than before.</summary>
    public bool Look(Vector3 now, Vector3 goal)
    {
        if ((goal - to).XZDistance2() < Moved * Moved && (now - from).XZDistance2() < Moved * Moved) return false;
        (from, to) = (now, goal);
        Roads.Find(from, to, places);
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

    /// <summary>The place on it so many meters on, and how long all of it is; null when the goal is nearer.</summary>
    public (Vector3 Place, float Length)? Ahead(Vector3 now, float meters)
    {
        float driven = (now - from).XZDistance(), length = -driven;
        Vector3? ahead = null;
        for (int i = 1; i < places.Count; i++)
        {
            float piece = Vector3.Distance(places[i - 1], places[i]);
            if (ahead == null && length + piece >= meters) ahead = Vector3.Lerp(places[i - 1], places[i], (meters - length) / piece);
            length += piece;
        }
        return ahead is { } place ? (place, length) : null;
    }
}
