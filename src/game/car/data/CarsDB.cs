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
    [Authored("kits")] Dictionary<ECarID, KitShelf> shelves = [];

    /// <summary>How many times more kits cost than for the cheapest class.</summary>
    [Authored] Dictionary<ECarSelectionCategory, float> kitPrices = [];

    public readonly Dictionary<ECarID, KitsDB> kits = [];

    public Dictionary<ECarID, KitsShopDB> kitsShops => shops ??= meta.Keys.ToDictionary(id => id, id => KitsOf(id).kitsShopDb);

    public KitsDB KitsOf(ECarID id)
    {
        if (kits.TryGetValue(id, out KitsDB? known)) return known;
        return kits[id] = shelves.TryGetValue(id, out KitShelf? shelf) ? new KitsDB(id, shelf, configs[id], kitPrices[meta[id].category]) : new KitsDB();
    }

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
            else KitsCheck.Run(id, KitsOf(id), complaints);
            if (meta[id].visibleInShop) RLM.CheckText(complaints, "cars", $"car_{id}_about".ToLowerInvariant());
            string scene = $"scenes/{id}";
            if (!complaints.Content.Has(scene) || complaints.Content.Template(scene).Root.GetInTree<IBringsCar>(includeInactive: true)?.Car != id)
                complaints.Add("cars", $"{id} cannot come anywhere; {scene}.jsonc must hold its model with a CarMaker for {id}");
        }
    }
}
