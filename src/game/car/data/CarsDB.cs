namespace Kestrum;

/// <summary>All cars there are; see content/cars/cars.jsonc.</summary>
public sealed class CarsDB : Asset, IChecked
{
    public const string File = "cars/cars";

    Dictionary<ECarID, KitsShopDB>? shops;

    /// <summary>The folder with a file for each.</summary>
    [Authored("cars")] Dictionary<ECarID, CarMetaData> files = [];

    /// <summary>How many times more kits cost than for the cheapest class.</summary>
    [Authored] Dictionary<ECarSelectionCategory, float> kitPrices = [];

    /// <summary>The cheapest first.</summary>
    public Dictionary<ECarID, CarMetaData> meta => field ??= files.OrderBy(static car => car.Value.purchaseCost).ThenBy(static car => car.Key).ToDictionary();

    /// <summary>The places of each.</summary>
    public Dictionary<ECarID, CarPartsConfig> configs => field ??= meta.Where(static car => car.Value.parts != null).ToDictionary(static car => car.Key, static car => car.Value.parts);

    public readonly Dictionary<ECarID, KitsDB> kits = [];

    public Dictionary<ECarID, KitsShopDB> kitsShops => shops ??= meta.Keys.ToDictionary(id => id, id => KitsOf(id).kitsShopDb);

    public KitsDB KitsOf(ECarID id)
    {
        if (kits.TryGetValue(id, out KitsDB? known)) return known;
        return kits[id] = meta.GetValueOrDefault(id)?.kits is { } shelf ? new KitsDB(id, shelf, configs[id], kitPrices[meta[id].category]) : new KitsDB();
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
            if (configs.ContainsKey(id)) KitsCheck.Run(id, KitsOf(id), complaints);
            string scene = $"scenes/{id}";
            if (!complaints.Content.Has(scene) || complaints.Content.Template(scene).Root.GetInTree<IBringsCar>(includeInactive: true)?.Car != id)
                complaints.Add("cars", $"{id} cannot come anywhere; {scene}.jsonc must hold its model with a CarMaker for {id}");
        }
    }
}
