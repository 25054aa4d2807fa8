namespace Kestrum;

/// <summary>What the assembler of a car works with: the parts in the scene, the tree of places, and what is saved.</summary>
public sealed class CarAssemblingContainer : IDisposable
{
    const int DefaultContainersCount = 128;

    /// <summary>Something about the car's parts changed by the player's hand.</summary>
    public event Action? OnStateUpdated;

    /// <summary>By the player's hand, with the place. What is built by itself is not told.</summary>
    public event Action<string>? OnCarPartInstalled, OnCarPartRemoved;

    public ECarID carId;

    /// <summary>None for a customer's car.</summary>
    public CarView? view;
    public CarPartsViews? mainViewsContainer;

    public KitsDB kitsDb = null!;
    public CarPartsConfig partsConfig = null!;
    public CarPartsStates partsData = null!;
    public CarData carData = null!;
    public ShopKitsSaves? shopKitsSaves;
    public ChosenKits? chosenKits;
    public CarUpgradesData? carUpgradesData;

    /// <summary>The order of building, kits and music included.</summary>
    public readonly List<string> WholeSequenceOfParts = new(DefaultContainersCount);

    /// <summary>0 to 1.</summary>
    public readonly ReactiveProperty<float> progress = new();

    /// <summary>Finished places, out of all that have a part.</summary>
    public int installedCount, totalCount;
    public bool IsLastLeft => totalCount - installedCount == 1;

    /// <summary>Every place has its part, and nothing that he has bought for it lies about.</summary>
    public bool IsDone => progress.Value >= 1 && FindNewKit() == null;

    /// <summary>What must come on before the held part, and what must come off before the one the player tried to remove.</summary>
    public readonly List<string> MustInstallList = new(4), MustRemoveList = new(4);
    public MainCarPart? PlayerHeldHeldPart, LastUninstallAttemp;

    /// <summary>One of the assembler's install codes.</summary>
    public int LastInstallAttemptResult;
    public bool CanUninstall;
    public MainCarPart? nextPartToAssemble;

    /// <summary>By place.</summary>
    public readonly Dictionary<string, UIDsContainer> allCarParts = new(DefaultContainersCount);
    public readonly Dictionary<EKitCategory, List<MainCarPart>> bodyKits = new(10);

    /// <summary>By the uid of the part.</summary>
    public readonly Dictionary<string, DetachedCarPartPlace> detachedPlaces = new(DefaultContainersCount);

    public Dictionary<string, CarDetailStateConfig> ConfigsMap => partsConfig.configs;
    public Dictionary<string, CarPartData> PartsDataMap => partsData.states;

    public void SetConfig(CarPartsConfig config, KitsDB kits) => (partsConfig, kitsDb) = (config, kits);

    public UIDsContainer GetOrAddInstalledCont(string placeId)
    {
        if (allCarParts.TryGetValue(placeId, out UIDsContainer? known)) return known;
        return allCarParts[placeId] = new UIDsContainer();
    }

    public MainCarPart? TryGetCurrentCarPart(string placeId) => allCarParts.GetValueOrDefault(placeId)?.current;

    /// <summary>He has paid for it, and it waits to be fitted.</summary>
    public MainCarPart? FindNewKit()
    {
        foreach (List<MainCarPart> parts in bodyKits.Values)
            foreach (MainCarPart part in parts)
                if (!part.Flags.IsInstalled && TryGetCurrentCarPart(part.PlaceID) == part)
                    return part;
        return null;
    }

    public List<MainCarPart> GetOrAddKitsList(EKitCategory category)
    {
        if (bodyKits.TryGetValue(category, out List<MainCarPart>? known)) return known;
        return bodyKits[category] = new List<MainCarPart>(12);
    }

    /// <summary>Of two for the same part, the first counts.</summary>
    public void AddDetachedPlaces(List<DetachedCarPartPlace> places)
    {
        foreach (DetachedCarPartPlace place in places) detachedPlaces.TryAdd(place.id, place);
    }

    public DetachedCarPartPlace? GetDetachedPlace(string uid) => detachedPlaces.GetValueOrDefault(uid);

    public void RaiseStateUpdated() => OnStateUpdated?.Invoke();
    public void RaisePartInstalled(string placeId) => OnCarPartInstalled?.Invoke(placeId);
    public void RaisePartRemoved(string placeId) => OnCarPartRemoved?.Invoke(placeId);

    public void Dispose()
    {
        (partsConfig, kitsDb, carUpgradesData, carData, partsData, mainViewsContainer) = (null!, null!, null, null!, null!, null);
        allCarParts.Clear();
        detachedPlaces.Clear();
    }
}
