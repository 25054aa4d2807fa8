namespace Kestrum;

/// <summary>The places of a car model: what depends on what, how many bolts hold it, and in which order one builds.</summary>
public sealed class CarPartsConfig : Asset, IChecked
{
    Dictionary<string, CarDetailStateConfig>? known;

    [Authored("places")] public List<CarDetailStateConfig> partsConfigs = [];

    /// <summary>The order in which a person builds the car.</summary>
    public List<string> sequence = [];

    /// <summary>Hidden inside the closed car.</summary>
    public List<string> internalHiddenParts = [];

    /// <summary>The body can be painted once these are on.</summary>
    public List<string> shellParts = [];

    /// <summary>It drives once these are on.</summary>
    public List<string> partsToDrive = [];
    public string driverSeatId = "seat l";

    /// <summary>In liters.</summary>
    public float oilVolume = 2, fuelTankVolume = 40;

    /// <summary>Degrees a second, up while the engine runs and down afterward.</summary>
    public float engineTemperatureChangeSpeed = 5;

    /// <summary>All places by id.</summary>
    public Dictionary<string, CarDetailStateConfig> configs => CacheToDict();

    public Dictionary<string, CarDetailStateConfig> CacheToDict()
    {
        if (known != null) return known;
        known = partsConfigs.ToDictionary(place => place.ID.ToLowerInvariant());
        foreach (CarDetailStateConfig place in partsConfigs)
            foreach (string parent in place.ParentsIDs)
                if (known.TryGetValue(parent, out CarDetailStateConfig? above) && !above.childIds.Contains(place.placeId))
                    above.childIds.Add(place.placeId);
        return known;
    }

    /// <summary>Everything off and loose.</summary>
    public CarPartsStates FillCarPartsStates(ref CarPartsStates partsData)
    {
        foreach (CarDetailStateConfig place in partsConfigs) partsData.states.Add(place.placeId, CarsDataService.GetStateFromConfig(place));
        return partsData;
    }

    /// <summary>With a share of the sequence done, for scenes that want a car half built.</summary>
    public CarPartsStates FillCarPartsStatesAssembleUpTo(ref CarPartsStates partsData, float targetPercent)
    {
        FillCarPartsStates(ref partsData);
        float last = sequence.Count - 1;
        for (int i = 0; i <= last && !(targetPercent < i / last); i++) partsData.states[sequence[i]].SetAllScrewsDown();
        return partsData;
    }

    public void Check(Complaints complaints) => new CarPartsCheck(this, complaints).Run();
}
