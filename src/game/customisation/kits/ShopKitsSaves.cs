namespace Kestrum;

/// <summary>The kits of one car, by shop id.</summary>
public sealed class ShopKitsSaves
{
    public readonly Dictionary<string, ShopKitStateSave> states = new(4);

    /// <summary>Wheel kits whose professional dressing was bought, and those that wear it.</summary>
    public readonly List<string> proWheelsUidsPurchased = new(2), proWheelsUidsEquiped = new(2);

    public ShopKitStateSave GetOrAdd(string kitShopId)
    {
        if (states.TryGetValue(kitShopId, out ShopKitStateSave? known)) return known;
        return states[kitShopId] = new ShopKitStateSave();
    }
}

public sealed class ShopKitStateSave
{
    public bool isPurchased, hasBeenInstalled;

    /// <summary>Sponsor cards spent on it.</summary>
    public int adsWatched;
}
