namespace Kestrum;

/// <summary>What can be bought for one car, and where its parts go.</summary>
public sealed class KitsDB
{
    public readonly KitsShopDB kitsShopDb = new();

    /// <summary>By the uid of the part.</summary>
    public readonly Dictionary<string, PartInstallConfig> configsMap = [];

    public KitsDB() { }

    public KitsDB(ECarID car, KitShelf shelf, CarPartsConfig places, float priceShare)
    {
        foreach ((string name, KitWare ware) in shelf.Wares)
        {
            var item = new BodyKitsItemData { category = ware.category, tier = ware.tier, price = ware.price * priceShare, name = $"kit_{name}", modifierContainerID = ware.pack };
            string id = kitsShopDb.Add(car, name, item);
            foreach ((string placeId, string model) in ware.parts)
            {
                if (!places.configs.TryGetValue(placeId, out CarDetailStateConfig? place)) continue;
                string uid = ware.parts.Count == 1 ? id : $"{id}_{placeId.Replace(' ', '_')}";
                // Of a set, each part is called by its place. So are bottles: the shop's name for them tells their size.
                string called = ware.parts.Count == 1 && ware.category != EKitCategory.Nitro ? item.name : placeId;
                configsMap[uid] = new PartInstallConfig(shelf.ModelOf(model), new CarDetailStateConfig(uid, place), called);
                item.itemsIds.Add(uid);
            }
        }
    }
}

/// <summary>What the kit shop sells for one car.</summary>
public sealed class KitsShopDB
{
    /// <summary>By shop id, such as "magpie_street_spoiler".</summary>
    public readonly Dictionary<string, BodyKitsItemData> shopMeta = [];

    public string Add(ECarID car, string name, BodyKitsItemData item)
    {
        string id = $"{car.ToString().ToLowerInvariant()}_{name}";
        shopMeta.Add(id, item);
        return id;
    }
}

/// <summary>One thing that the kit shop sells.</summary>
public sealed class BodyKitsItemData
{
    public float price;
    public EKitCategory category;
    public EKitTier tier;

    /// <summary>The uids of its parts.</summary>
    public readonly List<string> itemsIds = [];

    /// <summary>The key of its text.</summary>
    public string name = "";

    /// <summary>What it does to the car's stats: an id of the packs there, or nothing.</summary>
    public string modifierContainerID = "";
}
