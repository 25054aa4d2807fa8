namespace Kestrum;

/// <summary>Somebody has named the places where a thing may lie. Which one it is shows once he has looked round there.</summary>
/// <param name="searched">Keeps the names of those where he knows by now that it is not there.</param>
public sealed class Hideouts(Transform thing, IEnumerable<Transform> places, List<string> searched)
{
    /// <summary>In meters.</summary>
    const float Around = 45, AtPlace = 12, BeforeHim = 9;

    const float SecondsToLook = 0.5f, SecondsToSearch = 45;

    readonly List<Transform> left = [.. places.Where(place => !searched.Contains(place.Object.Name))];
    Transform? looksAt;
    float searches;

    /// <summary>Where he has not looked yet.</summary>
    public IReadOnlyList<Transform> Left => left;

    /// <summary>He stands before it, or has searched for long enough.</summary>
    public bool IsFound { get; private set; }

    /// <returns>The place when he knows by now that it is not there.</returns>
    public Transform? LookRound(Vector3 eyes, float seconds)
    {
        Transform? here = Nearest(eyes);
        bool isHere = here != null && here == Nearest(thing.Position);
        // Where there is nothing he has to go right up to it, or he would be told so from the road.
        if (here == null || Vector3.Distance(here.Position, eyes) > (isHere ? Around : AtPlace)) (here, isHere) = (null, false);
        searches = here == looksAt ? searches + seconds : 0;
        looksAt = here;
        IsFound |= Vector3.Distance(thing.Position, eyes) < BeforeHim || isHere && searches > SecondsToSearch;
        if (here == null || isHere || searches <= SecondsToLook || !left.Remove(here)) return null;
        searched.Add(here.Object.Name);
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
