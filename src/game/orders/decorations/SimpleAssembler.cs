/*
 * Keeps two views of the same fact in step: each saved place names the part on it, and each saved
 * part names its place. AddPlace and AddPart tell what exists in this run, then Fit clears what no
 * longer matches, and only then do the questions and changes make sense. Whatever changes the
 * record ends in UpdateProgress, which tells the listeners.
 */
namespace Kestrum;

/// <summary>What hangs where on a decorated thing. It changes the saved record in place and knows nothing of the scene.</summary>
public sealed class SimpleAssembler(SimpleAssembleData data)
{
    readonly Dictionary<string, ESimpleAssemblePartType> places = new(24), parts = new(24);

    public float progress => data.progress;
    public event Action? OnProgressUpdated;

    public void AddPlace(string id, ESimpleAssemblePartType takes)
    {
        places[id] = takes;
        // TryAdd leaves a saved entry as it is, so what hung there before still does.
        data.allPlaces.TryAdd(id, new SimpleAssemblePlaceData { placeId = id, uidInstalled = "" });
    }

    public void AddPart(string uid, ESimpleAssemblePartType type)
    {
        parts[uid] = type;
        data.allParts.TryAdd(uid, new SimpleAssemblePartData { uid = uid, placeId = "", available = true });
    }

    /// <summary>Of what it once had, only what it still has counts.</summary>
    public void Fit()
    {
        // Places are cleaned before parts, because the parts are checked against them: if a place
        // is gone, its uid is emptied here, and the part that hung there is set loose by the next
        // loop.
        foreach (SimpleAssemblePlaceData place in data.allPlaces.Values)
            if (!string.IsNullOrEmpty(place.uidInstalled) && (!places.ContainsKey(place.placeId!) || !parts.ContainsKey(place.uidInstalled))) place.uidInstalled = "";
        foreach (SimpleAssemblePartData part in data.allParts.Values)
            if (part.installed && (!data.allPlaces.TryGetValue(part.placeId ?? "", out SimpleAssemblePlaceData? place) || place.uidInstalled != part.uid)) (part.installed, part.placeId) = (false, "");
        UpdateProgress();
    }

    /// <summary>Null for one that lies about.</summary>
    public string? PlaceOf(string uid) => data.allParts[uid] is { installed: true } part ? part.placeId : null;

    /// <summary>
    /// Both ids must have been added before; an unknown one throws.
    /// </summary>
    public bool CanInstall(string uid, string place) => places[place] == parts[uid] && string.IsNullOrEmpty(data.allPlaces[place].uidInstalled);

    public bool TryInstall(string uid, string place)
    {
        if (!CanInstall(uid, place)) return false;
        data.allPlaces[place].uidInstalled = uid;
        (data.allParts[uid].placeId, data.allParts[uid].installed) = (place, true);
        UpdateProgress();
        return true;
    }

    public void Remove(string uid)
    {
        if (PlaceOf(uid) is not { } place) return;
        data.allPlaces[place].uidInstalled = "";
        (data.allParts[uid].placeId, data.allParts[uid].installed) = ("", false);
        UpdateProgress();
    }

    void UpdateProgress()
    {
        // Only places added in this run count, not old ones in the record: 3 of 4 filled give
        // 0.75. The cast keeps the division from dropping the fraction.
        data.progress = places.Count == 0 ? 0 : places.Keys.Count(place => !string.IsNullOrEmpty(data.allPlaces[place].uidInstalled)) / (float)places.Count;
        OnProgressUpdated?.Invoke();
    }
}
