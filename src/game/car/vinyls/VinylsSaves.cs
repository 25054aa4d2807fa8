namespace Kestrum;

/// <summary>The vinyls the player owns, and where they stick on his cars.</summary>
[SavedAs("Kestrum.Vinyls.Data.VinylsSaves")]
public sealed class VinylsSaves
{
    public double lastCreatedId;
    public readonly Dictionary<ECarID, CarVinylSave> vinylsPerCar = new(3);
    public Dictionary<string, VinylMetaSave>? metaSaves;
    public Dictionary<EVinylCategory, VinylCategorySave>? categorySaves;

    public CarVinylSave GetOrAdd(ECarID carId)
    {
        if (vinylsPerCar.TryGetValue(carId, out CarVinylSave? save)) return save;
        return vinylsPerCar[carId] = new CarVinylSave();
    }
}

/// <summary>A vinyl of the shop: whether it is his.</summary>
public sealed class VinylMetaSave
{
    public string? id;
    public bool isPurchased;

    public VinylMetaSave() { }
    public VinylMetaSave(string id, bool isPurchased) => (this.id, this.isPurchased) = (id, isPurchased);
}

/// <summary>A shelf of the shop's vinyls.</summary>
[Authored]
public sealed class VinylCategorySave
{
    public bool isUnlocked;
}
