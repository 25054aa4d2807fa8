namespace Kestrum;

/// <summary>What is where. A place is a slot of the car, a uid the very part that fills it.</summary>
public sealed partial class CarAssembler
{
    /// <summary>Broken parts of a customer's car, each with the one that replaces it.</summary>
    public readonly Dictionary<MainCarPart, MainCarPart> BrokenFixedPartsMap = new(16);

    public static bool CompareIds(CarPart part1, CarPart part2) => part1.ID == part2.ID && part1.PlaceID == part2.PlaceID;

    /// <summary>Of the car, or of a kit.</summary>
    public CarDetailStateConfig? GetConfigForId(string uid)
    {
        if (FindConfig(uid) is { } known) return known;
        Clog.LogError($"! ! ! Failed to find Config for UID '{uid}'. Configs count: {world.kitsMetaDb.kitMetaData.Count}");
        return null;
    }

    /// <summary>What is saved of the part's place, or how it would be for a part that was never there.</summary>
    public (CarPartData State, CarDetailStateConfig Config) GetStateAndConfig(string carPartUID)
    {
        if (GetConfigForId(carPartUID) is not { } config) throw new NotImplementedException($"nothing is known of the part '{carPartUID}'");
        return (Container.PartsDataMap.GetValueOrDefault(config.placeId) ?? CarsDataService.GetStateFromConfig(config), config);
    }

    public CarPartData GetOrMakeCarPartData(string placeId, string uid)
    {
        if (Container.PartsDataMap.TryGetValue(placeId, out CarPartData? known)) return known;
        if (FindConfig(uid) is not { } config) throw new InvalidOperationException($"Failed to find kits meta and car part config for {uid}");
        CarPartData made = CarsDataService.GetStateFromConfig(config);
        made.uid = uid;
        return Container.PartsDataMap[placeId] = made;
    }

    public CarPartData? GetCarPartState(string placeId)
    {
        if (Container.PartsDataMap.TryGetValue(placeId, out CarPartData? known)) return known;
        Clog.LogRed($"Failed to find car part state for place id: {placeId}");
        return null;
    }

    public string GetPlaceId(string uid) => GetConfigForId(uid)?.placeId ?? uid;
    public MainCarPart? GetCurrentPart(string placeId) => Container.TryGetCurrentCarPart(placeId);

    /// <summary>The radio that every car comes with is one of several.</summary>
    public static string StockIdOf(string placeId) => placeId switch
    {
        PlaceId_MusicMain => UID_Default_Main,
        PlaceId_MusicAmp => UID_Default_Amp,
        _ => placeId,
    };

    /// <summary>By its place, or by the uid of a part that is in any place.</summary>
    public MainCarPart? TryGetCurrentPart(string? placeId)
    {
        if (string.IsNullOrEmpty(placeId)) return null;
        if (GetCurrentPart(placeId) is { } part) return part;
        foreach (UIDsContainer place in Container.allCarParts.Values)
            if (place.current is { } other && (other.PlaceID == placeId || other.ID == placeId))
                return other;
        return null;
    }

    /// <summary>The one to install where a broken one sits.</summary>
    public MainCarPart? GetNotBroken(string placeId)
    {
        MainCarPart? part = GetCurrentPart(placeId);
        if (part is not { Flags.broken: true }) return part;
        if (BrokenFixedPartsMap.TryGetValue(part, out MainCarPart? whole)) return whole;
        Clog.LogError($"FAILED TO FIND NORMAL CAR PART: {placeId}");
        return part;
    }

    /// <summary>It sits there; bolts may be loose.</summary>
    public bool IsInstalledPlaceId(string placeId) =>
        // Whoever builds everything at once also ticks off the places of extras that nobody has.
        Container.PartsDataMap.GetValueOrDefault(placeId) is { installed: true, uid: not (null or "") };

    /// <summary>It sits there, and all its bolts are tight.</summary>
    public bool IsFullInstalledPlaceID(string placeId) => Container.PartsDataMap.GetValueOrDefault(placeId)?.IsAssembled == true;
    public bool IsAssembledPlaceID(string placeID) => GetCarPartState(placeID)?.IsAssembled == true;

    internal CarDetailStateConfig? FindConfig(string uid) =>
        Container.ConfigsMap.GetValueOrDefault(uid) ?? Container.kitsDb.configsMap.GetValueOrDefault(uid)?.Place ?? world.kitsMetaDb.kitMetaData.GetValueOrDefault(uid);

    /// <summary>The car came with something there.</summary>
    /// <summary>What a car still lacks, in its own order; null for a whole one.</summary>
    public string? NameOfFirstLeft =>
        Container.partsConfig.sequence.Find(place => IsRequired(place) && !IsFullInstalledPlaceID(place)) is { } left ? RLM.Translate(GetCurrentPart(left)?.nameId ?? left) : null;

    internal bool IsRequired(string place) => Container.ConfigsMap.TryGetValue(place, out CarDetailStateConfig? config) && !config.isOptional;
}
