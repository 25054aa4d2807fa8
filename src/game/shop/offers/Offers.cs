namespace Kestrum;

/// <summary>Chooses what may turn up by itself: only what helps the player now, what he can pay at once, and seldom.</summary>
public sealed class Offers(GameWorld world)
{
    const string Silence = "no_ads", AllCars = "unlock_all_cars", HelpingHands = "auto_assemble";

    /// <summary>Whoever has been building for so long may be glad of help, if it does not take all he has.</summary>
    const float LongWork = 20 * 60, LeastLeft = 0.25f, MoneyForHelp = 2;

    static readonly TimeSpan betweenTwo = TimeSpan.FromMinutes(20), untilAgain = TimeSpan.FromDays(7);

    OfferSaves Saves => world.ds.GetOrLoad<OfferSaves>();
    static DateTime Now => Stage.Current.Clock.LocalTime;

    /// <summary>In the garage, between two jobs.</summary>
    public ShopOffer? OnComingHome() => Find(Silence, "offer_no_ads") ?? (WouldCarsCostMore() ? Find(AllCars, "offer_all_cars") : null);

    /// <param name="progress">Of the car, 0 to 1.</param>
    /// <param name="seconds">He has worked on it today.</param>
    public ShopOffer? WhileBuilding(float progress, float seconds)
    {
        if (seconds < LongWork || progress > 1 - LeastLeft || world.Data.gpd.autoAssemblePoints >= 1 || world.Data.bonusData.HasInfiniteAutoAssemble) return null;
        return Find(HelpingHands, "offer_auto_assemble", MoneyForHelp);
    }

    /// <summary>It does not come again for a while, bought or not.</summary>
    public void HasShown(ShopOffer offer) => Saves.shown[offer.Good.id] = Now;

    ShopOffer? Find(string id, string reason, float timesItsPrice = 1)
    {
        ShopContent good = world.shopService.Goods.GetContent(id)!;
        if (world.shopService.IsOwned(good) || world.purse.Money < good.price * timesItsPrice) return null;
        foreach ((string other, DateTime when) in Saves.shown)
            if (Now - when is var past && past >= TimeSpan.Zero && past < (other == id ? untilAgain : betweenTwo))
                return null;
        return new ShopOffer(good, reason);
    }

    /// <summary>Otherwise all of them would be the worse deal.</summary>
    bool WouldCarsCostMore()
    {
        float missing = 0;
        foreach ((ECarID id, CarMetaData car) in world.carsDb.meta)
            if (car is { visibleInShop: true, selectableInShop: true } && id != GameConstants.DefaultCar && !CarsDataService.GetCarData(world, id)!.isPurchased)
                missing += car.purchaseCost;
        return missing > world.shopService.Goods.GetContent(AllCars)!.price;
    }
}
