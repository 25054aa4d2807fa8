namespace Kestrum;

/// <summary>The kits for one car model, and where their parts go.</summary>
public sealed class KitsDB : Asset
{
    [Authored("shop")] public KitsShopDB kitsShopDb = new();

    /// <summary>By the uid of the part.</summary>
    [Authored("parts")] public Dictionary<string, PartInstallConfig> configsMap = [];
}

/// <summary>What the kit shop sells for one car model.</summary>
public sealed class KitsShopDB : Asset
{
    /// <summary>By shop id.</summary>
    [Authored("items")] public Dictionary<string, BodyKitsItemData> shopMeta = [];
}

/// <summary>One thing that the kit shop sells.</summary>
[Authored]
public sealed class BodyKitsItemData
{
    /// <summary>The scene that holds its parts.</summary>
    public string scene = "";
    public float price = 199;
    public EKitCategory category;

    /// <summary>The uids of its parts.</summary>
    [Authored("parts")] public List<string> itemsIds = [];
    public string name = "";

    /// <summary>What it does to the car's stats: an id of the packs there, or nothing.</summary>
    [Authored("pack")] public string modifierContainerID = "";
}
