namespace Kestrum;

/// <summary>What the garage and the shop say about a car.</summary>
[Authored]
public sealed class CarMetaData
{
    [Authored("name")] string name = "";
    [Authored("price")] float price;
    [Authored("sponsorCards")] int sponsorCards = 5;

    [NotAuthored] public ECarID carId;
    public bool visibleInShop = true, selectableInShop = true;
    [Authored("class")] public ECarSelectionCategory category;

    /// <summary>Shown as it stands: names of cars are the same in all languages.</summary>
    public string viewName => name;

    /// <summary>As its owner calls it, without its maker.</summary>
    public string ShortName => name[(name.IndexOf(' ') + 1)..];
    public float purchaseCost => price;

    /// <summary>Sponsor cards that bring the car instead of money.</summary>
    public int adsToPurchase => sponsorCards;
}
