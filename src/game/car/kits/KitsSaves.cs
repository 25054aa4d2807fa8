namespace Kestrum;

/// <summary>Tuning parts: what the player has bought for each car, and what he has chosen to fit.</summary>
[SavedAs("Kestrum.Gameplay.Car.KitsSaves")]
public sealed class KitsSaves
{
    public ShopKitsSaves globalSaves = new();
    public readonly Dictionary<ECarID, ShopKitsSaves> savesPerCar = new(30);
    public Dictionary<ECarID, ChosenKits> chosenKitsPerCar = new(30);

    /// <summary>Only old saves have them.</summary>
    public Dictionary<string, KitMetaSave>? metaSaves;

    public ShopKitsSaves GetOrAddSaves(ECarID carId)
    {
        if (savesPerCar.TryGetValue(carId, out ShopKitsSaves? saves)) return saves;
        return savesPerCar[carId] = new ShopKitsSaves();
    }

    public ChosenKits GetOrAddChosenKits(ECarID carId)
    {
        if (chosenKitsPerCar.TryGetValue(carId, out ChosenKits? kits)) return kits;
        return chosenKitsPerCar[carId] = new ChosenKits(new Dictionary<EKitCategory, List<string>>(12));
    }

    public string AsString() => $"KitsSaves: {savesPerCar.Count} cars with bought kits, {chosenKitsPerCar.Count} with chosen ones";
}

/// <summary>Of one car: which tuning parts are his, and which are on it.</summary>
public sealed class ShopKitsSaves
{
    public readonly Dictionary<string, ShopKitStateSave> states = new(4);
    public readonly List<string> proWheelsUidsPurchased = new(2), proWheelsUidsEquiped = new(2);

    public ShopKitStateSave GetOrAdd(string kitShopId)
    {
        if (states.TryGetValue(kitShopId, out ShopKitStateSave? state)) return state;
        return states[kitShopId] = new ShopKitStateSave();
    }
}

/// <summary>What the player has done with a kit in the shop.</summary>
public sealed class ShopKitStateSave
{
    public bool isPurchased, hasBeenInstalled;
    public int adsWatched;
}

/// <summary>At most one kit of each kind.</summary>
public sealed class ChosenKits
{
    public Dictionary<EKitCategory, List<string>> chosenKits;

    public ChosenKits() => chosenKits = new(4)
    {
        [EKitCategory.Spoilers] = [], [EKitCategory.Wheels] = [], [EKitCategory.Nitro] = [], [EKitCategory.Bumpers] = [],
    };

    public ChosenKits(Dictionary<EKitCategory, List<string>> chosenKits) => this.chosenKits = chosenKits;

    public void SetChosenExclusive(EKitCategory category, string id)
    {
        if (!chosenKits.TryGetValue(category, out List<string>? kits)) chosenKits[category] = kits = [];
        kits.Clear();
        kits.Add(id);
    }

    public bool IsChosen(EKitCategory category, string id) => chosenKits.GetValueOrDefault(category)?.Contains(id) == true;
}

public sealed class KitMetaSave;
