namespace Kestrum;

/// <summary>All cars there are; see content/cars/cars.jsonc.</summary>
public sealed class CarsDB : Asset, IChecked
{
    Dictionary<ECarID, KitsShopDB>? shops;

    [Authored("cars")] public Dictionary<ECarID, CarMetaData> meta = [];

    /// <summary>The places of each. Cars with the same body share them.</summary>
    [Authored("parts")] public Dictionary<ECarID, CarPartsConfig> configs = [];
    public Dictionary<ECarID, KitsDB> kits = [];

    public Dictionary<ECarID, KitsShopDB> kitsShops => shops ??= kits.ToDictionary(entry => entry.Key, entry => entry.Value.kitsShopDb);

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
        {
            if (!configs.ContainsKey(id)) complaints.Add("parts", $"{id} has no parts; name the file with its places");
            if (!kits.ContainsKey(id)) complaints.Add("kits", $"{id} has no kits; name their file");
        }
    }
}
