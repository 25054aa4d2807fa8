namespace Kestrum;

/// <summary>What the kit shop has for cars of one build; see content/cars/kits. Each car gets its own ids and prices of it.</summary>
public sealed class KitShelf : Asset
{
    /// <summary>Another one that this differs from only in its models.</summary>
    [Authored("like")] KitShelf? like;
    [Authored("instead")] Dictionary<string, string> instead = [];
    [Authored("wares")] Dictionary<string, KitWare> wares = [];

    public Dictionary<string, KitWare> Wares => like?.Wares ?? wares;

    public string ModelOf(string model) => instead.GetValueOrDefault(model) ?? like?.ModelOf(model) ?? model;
}

/// <summary>One thing that the kit shop sells, for the cheapest class of cars.</summary>
[Authored]
public sealed class KitWare
{
    public EKitCategory category;
    public EKitTier tier = EKitTier.Street;
    public float price;

    /// <summary>What it does to the car's stats: an id of the packs there, or nothing.</summary>
    public string pack = "";

    /// <summary>The places it fills, each with its model.</summary>
    public Dictionary<string, string> parts = [];
}
