namespace Kestrum;

[Cheats("Car", "bolt-on")]
static class KitCheats
{
    static GameWorld World => GameWorld.Self;
    static ECarID Car => World.Data.gpd.carId;

    static IEnumerable<string> Kits => World.carsDb.KitsOf(Car).kitsShopDb.shopMeta.Keys;

    /// <summary>Bought for the player's car; it wears it as soon as it is seen anew.</summary>
    [Owned]
    public static void WearKit([OneOf(nameof(Kits))] string kit)
    {
        World.kitsDataService.SetPurchased(Car, kit);
        World.kitsDataService.SetKitChosen(Car, World.carsDb.KitsOf(Car).kitsShopDb.shopMeta[kit].category, kit);
    }
}
