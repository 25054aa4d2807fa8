namespace Kestrum;

/// <summary>Somebody has named the places where a thing may lie. Whoever gets to one sees whether it is there.</summary>
/// <param name="searched">Keeps the names of those where he knows by now that it is not there.</param>
public sealed class Hideouts(Transform thing, IEnumerable<Transform> places, List<string> searched)
{
    /// <summary>In meters.</summary>
    const float AtPlace = 12, BeforeHim = 9;

    const float SecondsToLook = 0.5f;

    readonly List<Transform> left = [.. places.Where(place => !searched.Contains(place.Object.Name))];
    Transform? looksAt;
    float looks;

    /// <summary>Where he has not looked yet.</summary>
    public IReadOnlyList<Transform> Left => left;

    /// <summary>He stands before it, or has looked round at its place.</summary>
    public bool IsFound { get; private set; }

    /// <returns>The place when he knows by now that it is not there.</returns>
    public Transform? LookRound(Vector3 eyes, float seconds)
    {
        Transform? here = Nearest(eyes);
        // He has to go right up to it, or he would be told from the road.
        if (here != null && Vector3.Distance(here.Position, eyes) > AtPlace) here = null;
        looks = here == looksAt ? looks + seconds : 0;
        looksAt = here;
        bool hasLooked = here != null && looks > SecondsToLook, isHere = hasLooked && here == Nearest(thing.Position);
        IsFound |= isHere || Vector3.Distance(thing.Position, eyes) < BeforeHim;
        if (!hasLooked || isHere || !left.Remove(here!)) return null;
        searched.Add(here!.Object.Name);
        return here;
    }

    /// <summary>Of those that are left.</summary>
    public Transform? Nearest(Vector3 to)
    {
        Transform? nearest = null;
        foreach (Transform place in left)
            if (nearest == null || Vector3.DistanceSquared(place.Position, to) < Vector3.DistanceSquared(nearest.Position, to))
                nearest = place;
        return nearest;
    }
}
