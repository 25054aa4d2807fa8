namespace Kestrum;

/// <summary>The places of a car model: what depends on what, how many bolts hold it, and in which order one builds.</summary>
public sealed class CarPartsConfig : Asset, IChecked
{
    Dictionary<string, CarDetailStateConfig>? known;

    /// <summary>Another car that this one differs from only in what is written here.</summary>
    [Authored("like")] CarPartsConfig? like;
    [Authored("without")] List<string> without = [];
    [Authored("places")] List<CarDetailStateConfig> places = [];
    [Authored("internalHiddenParts")] List<string> hidden = [];
    [Authored("belowHood")] List<string> bay = [];
    [Authored("belowFloor")] List<string> underside = [];
    [Authored("inTrunk")] List<string> stowed = [];
    [Authored("inCabin")] List<string> cabin = [];
    [Authored("shellParts")] List<string> shell = [];
    [Authored("partsToDrive")] List<string> toDrive = [];
    [Authored("corners")] List<List<string>> around = [];

    /// <summary>Places that are called something else here: the flap behind an open bed is no trunk lid.</summary>
    public Dictionary<string, string> names = [];

    /// <summary>Instead of a trunk with a lid.</summary>
    public bool hasOpenBed;

    public string NameOf(string place) => names.GetValueOrDefault(place, place);

    public List<CarDetailStateConfig> partsConfigs => field ??= [.. Kept(like?.partsConfigs).Select(place => new CarDetailStateConfig(place)), .. places];

    /// <summary>The order in which a person builds the car: that of its places, without the extras.</summary>
    public List<string> sequence => field ??= [.. partsConfigs.Where(place => !place.isOptional).Select(place => place.placeId)];

    /// <summary>Hidden inside the closed car.</summary>
    public List<string> internalHiddenParts => field ??= Own(hidden, like?.internalHiddenParts);

    /// <summary>Covered by a closed hood, by a closed lid, and by dark panes.</summary>
    public List<string> belowHood => field ??= Own(bay, like?.belowHood);
    public List<string> inTrunk => field ??= Own(stowed, like?.inTrunk);
    public List<string> inCabin => field ??= Own(cabin, like?.inCabin);

    /// <summary>Easier to get at while the lift is up.</summary>
    public List<string> belowFloor => field ??= Own(underside, like?.belowFloor);

    /// <summary>The body can be painted once these are on.</summary>
    public List<string> shellParts => field ??= Own(shell, like?.shellParts);

    /// <summary>It drives once these are on.</summary>
    public List<string> partsToDrive => field ??= Own(toDrive, like?.partsToDrive);

    /// <summary>What sits together and is built together, one corner after the other, by place. Those that it drives with come first.</summary>
    public Dictionary<string, int> corners => field ??= like != null && around.Count == 0 ? like.corners
        : around.SelectMany(static (places, corner) => places.Select(place => (place, corner))).ToDictionary(static at => at.place, static at => at.corner);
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
        CarDetailStateConfig.FindChildren(partsConfigs);
        return known = partsConfigs.ToDictionary(place => place.ID.ToLowerInvariant());
    }

    /// <summary>Everything off and loose.</summary>
    public CarPartsStates FillCarPartsStates(CarPartsStates partsData)
    {
        foreach (CarDetailStateConfig place in partsConfigs) partsData.states.Add(place.placeId, CarsDataService.GetStateFromConfig(place));
        return partsData;
    }

    /// <summary>With a share of the sequence done, for scenes that want a car half built.</summary>
    public CarPartsStates FillCarPartsStatesAssembleUpTo(CarPartsStates partsData, float targetPercent)
    {
        FillCarPartsStates(partsData);
        float last = sequence.Count - 1;
        for (int i = 0; i <= last && !(targetPercent < i / last); i++) partsData.states[sequence[i]].SetAllScrewsDown();
        return partsData;
    }

    public void Check(Complaints complaints) => new CarPartsCheck(this, complaints).Run();

    IEnumerable<CarDetailStateConfig> Kept(List<CarDetailStateConfig>? theirs) => theirs?.Where(place => !without.Contains(place.placeId)) ?? [];

    List<string> Own(List<string> own, List<string>? theirs) => own.Count > 0 || theirs == null ? own : [.. theirs.Except(without)];
}
