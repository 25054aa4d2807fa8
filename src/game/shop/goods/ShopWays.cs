namespace Kestrum;

/// <summary>What is to be had on the other shelves of the town, by name and price: nobody opens a door to see whether there is anything behind it.</summary>
public sealed class ShopWays : Component
{
    const int Named = 3;

    [Authored] Label parts = null!, partsPrice = null!, paint = null!, paintPrice = null!, cars = null!, carsPrice = null!;

    /// <summary>Leads to the cars.</summary>
    [Authored] GarageWay look = null!;

    public void Show(GameWorld world)
    {
        ECarID own = world.Data.gpd.carId;
        BodyKitsItemData[] wares = [.. world.carsDb.KitsOf(own).kitsShopDb.shopMeta.Where(kit => !world.kitsDataService.GetKitData(own, kit.Key).isPurchased).Select(static kit => kit.Value).OrderBy(static kit => kit.price)];
        parts.Text = string.Join(" · ", wares.Take(Named).Select(static kit => RLM.TranslateName(kit.name)));
        partsPrice.Text = wares is [var cheapest, ..] ? From(cheapest.price) : "";
        paint.Text = world.carsDb.meta[own].viewName;
        paintPrice.Text = From(world.economy.carPaintCost);
        ECarID next = CarOffers.FindNext(world, alsoGifts: true);
        look.Leaving = () => world.carToSee = next;
        (cars.Text, carsPrice.Text) = next == ECarID.None ? ("", "") : (world.carsDb.meta[next].viewName, Money(world.carsDb.meta[next].purchaseCost));
    }

    static string From(float price) => RLM.TranslateInsert("shop_from", Money(price));
    static string Money(float price) => price.ToString("N0", RLM.Culture);
}
