namespace Kestrum;

/// <summary>All cars there are; see content/cars/cars.jsonc.</summary>
public sealed class CarsDB : Asset, IChecked
{
    public const string File = "cars/cars";

    Dictionary<ECarID, KitsShopDB>? shops;

    [Authored("cars")] public Dictionary<ECarID, CarMetaData> meta = [];

    /// <summary>The places of each. Cars with the same body share them.</summary>
    [Authored("parts")] public Dictionary<ECarID, CarPartsConfig> configs = [];

    /// <summary>What the kit shop has for them. A car without an entry has nothing there.</summary>
    public Dictionary<ECarID, KitsDB> kits = [];

    public Dictionary<ECarID, KitsShopDB> kitsShops => shops ??= meta.Keys.ToDictionary(id => id, id => KitsOf(id).kitsShopDb);

    public KitsDB KitsOf(ECarID id) => kits.TryGetValue(id, out KitsDB? known) ? known : kits[id] = new KitsDB();

    /// <summary>What would otherwise be done at the first question, in the middle of play.</summary>
    public void CacheToDict()
    {
        foreach ((ECarID id, CarMetaData car) in meta) car.carId = id;
        foreach (CarPartsConfig parts in configs.Values) parts.CacheToDict();
        _ = kitsShops;
    }

    public void Check(Complaints complaints)
    {
        foreach (ECarID id in meta.Keys)
            if (!configs.ContainsKey(id)) complaints.Add("parts", $"{id} has no parts; name the file with its places");
    }
}
