namespace Kestrum;

[Cheats("Car", "bolt-on")]
sealed class KitCheats(GameWorld world)
{
    ECarID Car => world.Data.gpd.carId;

    IEnumerable<string> Kits => world.carsDb.KitsOf(Car).kitsShopDb.shopMeta.Keys;

    /// <summary>Bought for the player's car; it wears it as soon as it is seen anew.</summary>
    [Owned]
    public void WearKit([OneOf(nameof(Kits))] string kit)
    {
        world.kitsDataService.SetPurchased(Car, kit);
        world.kitsDataService.SetKitChosen(Car, world.carsDb.KitsOf(Car).kitsShopDb.shopMeta[kit].category, kit);
    }
}
