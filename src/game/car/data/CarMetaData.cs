namespace Kestrum;

/// <summary>A car, in a file called like it: what the garage and the shop say about it, what it is made of, and how it drives.</summary>
public sealed class CarMetaData : Asset, IChecked
{
    [Authored("name")] string name = "";
    [Authored("price")] float price;
    [Authored("sponsorCards")] int sponsorCards = 5;

    [NotAuthored] public ECarID carId;
    /// <summary>Its places. Cars with the same body share them.</summary>
    public CarPartsConfig parts = null!;

    /// <summary>What the kit shop has for it; none when there is nothing.</summary>
    public KitShelf? kits;
    public CarStatsConfig stats = new();

    public bool visibleInShop = true, selectableInShop = true;
    [Authored("class")] public ECarSelectionCategory category;

    /// <summary>Shown as it stands: names of cars are the same in all languages.</summary>
    public string viewName => name;

    /// <summary>As its owner calls it, without its maker.</summary>
    public string ShortName => name[(name.IndexOf(' ') + 1)..];
    public float purchaseCost => price;

    /// <summary>Sponsor cards that bring the car instead of money.</summary>
    public int adsToPurchase => sponsorCards;

    void IChecked.Check(Complaints complaints)
    {
        if (parts == null) complaints.Add(nameof(parts), "a car needs parts; name the file with its places");
        if (stats.speed == 0) complaints.Add(nameof(stats), "nobody knows how it drives");
        if (stats.minGearRatios.Length != stats.maxGearRatios.Length) complaints.Add(nameof(stats), $"it has {stats.minGearRatios.Length} gears at its worst and {stats.maxGearRatios.Length} at its best");
        if (visibleInShop) RLM.CheckText(complaints, nameof(name), $"car_{Path.Split('/')[^1]}_about".ToLowerInvariant());
    }
}
