/*
 * Goes through a car's places and files a complaint for each mistake instead of stopping at the
 * first. Run gathers the places by id before it checks any, because a parent may be written after
 * the place that hangs on it. Then come ids, parents and loops, the building order, and last the
 * lists that name places.
 */
namespace Kestrum;

/// <summary>Proves that a car can be finished: one wrong id would lock it for good.</summary>
sealed class CarPartsCheck(CarPartsConfig car, Complaints complaints)
{
    /// <summary>
    /// Ignores case, as CarPartsConfig.configs keys its places in lower case and two equal keys
    /// would throw there. Of two equal ids the first is kept.
    /// </summary>
    readonly Dictionary<string, CarDetailStateConfig> places = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Places from which no way up through the parents leads into a loop; they are not walked
    /// again.
    /// </summary>
    readonly HashSet<string> sound = [];

    public void Run()
    {
        foreach (CarDetailStateConfig place in car.partsConfigs)
            if (!places.TryAdd(place.ID, place))
                complaints.Add("places", $"there are two places '{place.ID}'");
        foreach (CarDetailStateConfig place in car.partsConfigs) CheckPlace(place);
        CheckOrder();

        CheckList("internalHiddenParts", car.internalHiddenParts);
        CheckList("belowHood", car.belowHood);
        CheckList("belowFloor", car.belowFloor);
        CheckList("inTrunk", car.inTrunk);
        CheckList("inCabin", car.inCabin);
        CheckList("shellParts", car.shellParts);
        CheckList("partsToDrive", car.partsToDrive);
        foreach (string place in car.sequence)
            if (!car.corners.ContainsKey(place))
                complaints.Add("corners", $"'{place}' is in no corner, so nobody knows what it is built with");
        if (!places.ContainsKey(car.driverSeatId)) complaints.Add("driverSeatId", $"the driver sits on '{car.driverSeatId}', which is no place of this car");
    }

    void CheckPlace(CarDetailStateConfig place)
    {
        if (place.ID != place.ID.ToLowerInvariant()) complaints.Add("places", $"write '{place.ID}' in lower case; saves and code look it up that way");
        if (place.placeId != place.ID) complaints.Add("places", $"the part a car comes with is called like its place: '{place.ID}' and '{place.placeId}' differ");
        foreach (string parent in place.ParentsIDs)
            if (!places.ContainsKey(parent))
                complaints.Add("places", $"'{place.ID}' hangs on '{parent}', which is no place of this car");
        if (FindCycle(place, []) is { } cycle) complaints.Add("places", $"these wait for each other, so none can ever be fitted: {string.Join(" → ", cycle)}");
    }

    /// <summary>
    /// Walks up the parents, with the places passed so far in way. If a hangs on b, b on c and c on
    /// b, way is a, b, c when b turns up again at index 1, and the answer is b, c, b. Unknown
    /// parents are passed over here, as CheckPlace reports them.
    /// </summary>
    List<string>? FindCycle(CarDetailStateConfig place, List<string> way)
    {
        if (sound.Contains(place.ID)) return null;
        if (way.IndexOf(place.ID) is >= 0 and var start) return [.. way[start..], place.ID];
        way.Add(place.ID);
        foreach (string parent in place.ParentsIDs)
            if (places.TryGetValue(parent, out CarDetailStateConfig? above) && FindCycle(above, way) is { } cycle)
                return cycle;
        // Without this, a side branch that ended well would show up in a loop found later.
        way.RemoveAt(way.Count - 1);
        sound.Add(place.ID);
        return null;
    }

    void CheckOrder()
    {
        var fitted = new HashSet<string>();
        foreach (string id in car.sequence)
        {
            // Added before its parents are looked at, so a place that hangs on itself passes here;
            // FindCycle reports it.
            fitted.Add(id);
            if (places[id].ParentsIDs.FirstOrDefault(parent => !fitted.Contains(parent)) is { } missing)
                complaints.Add("places", $"'{id}' cannot be fitted yet: '{missing}' comes later; people build in the order that is written here");
        }
    }

    // An empty list would count as done at once.
    void CheckList(string field, List<string> ids)
    {
        if (ids.Count == 0) complaints.Add(field, $"{field} must name at least one place; an empty list counts as complete");
        foreach (string id in ids)
            if (!places.ContainsKey(id))
                complaints.Add(field, $"'{id}' is no place of this car");
    }
}
