namespace Kestrum;

/// <summary>What is saved of all parts of one car.</summary>
public sealed class CarPartsStates
{
    /// <summary>By place.</summary>
    public readonly Dictionary<string, CarPartData> states;

    /// <summary>By the uid of the part.</summary>
    public readonly Dictionary<string, CustomPositionPartData> customPositions = [];
    public readonly List<MultisocketPartData> multisocketParts = [];

    public CarPartsStates() => states = [];
    public CarPartsStates(int capacity) => states = new Dictionary<string, CarPartData>(capacity);

    public CustomPositionPartData GetOrMakeCustomPositionData(string uid)
    {
        if (customPositions.TryGetValue(uid, out CustomPositionPartData? known)) return known;
        return customPositions[uid] = CustomPositionPartData.GetDefault();
    }

    /// <summary>A new one is not installed.</summary>
    public CarPartData AddIfNone(string placeId) => GetOrAdd(placeId, installed: false);

    /// <summary>A new one counts as done: the car has no such place.</summary>
    public CarPartData GetOrAddPartData(string placeId) => GetOrAdd(placeId, installed: true);

    CarPartData GetOrAdd(string placeId, bool installed)
    {
        if (states.TryGetValue(placeId, out CarPartData? known)) return known;
        return states[placeId] = new CarPartData("", placeId, installed, null);
    }
}
