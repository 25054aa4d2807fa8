namespace Kestrum;

/// <summary>Chooses what may turn up by itself: only what helps the player now, what he can pay at once, and seldom.</summary>
public sealed class Offers(GameWorld world)
{
    public const string Silence = "no_ads";
    const string AllCars = "unlock_all_cars", AllKits = "unlock_all_kits", HelpingHands = "auto_assemble", Car = "car";

    /// <summary>Whoever has been building for so long may be glad of help, if it does not take all he has.</summary>
    const float LongWork = 2 * 3600, LeastLeft = 0.25f, MoneyForHelp = 2;

    static readonly TimeSpan betweenTwo = TimeSpan.FromHours(3), untilAgain = TimeSpan.FromDays(30);

    OfferSaves Saves => world.ds.GetOrLoad<OfferSaves>();
    static DateTime Now => Stage.Current.Clock.LocalTime;

    /// <summary>In the garage, between two jobs.</summary>
    public ShopOffer? OnComingHome() => (Sponsors.AreKnown ? Find(Silence, "offer_no_ads") : null) ?? (WouldCarsCostMore() ? Find(AllCars, "offer_all_cars") : null) ?? (WouldKitsCostMore() ? Find(AllKits, "offer_all_kits") : null) ?? FindCar();

    /// <param name="progress">Of the car, 0 to 1.</param>
    /// <param name="seconds">He has worked on it today.</param>
    public ShopOffer? WhileBuilding(float progress, float seconds)
    {
        if (seconds < LongWork || progress > 1 - LeastLeft || world.Data.gpd.autoAssemblePoints >= 1 || world.Data.bonusData.HasInfiniteAutoAssemble) return null;
        return Find(HelpingHands, "offer_auto_assemble", MoneyForHelp);
    }

    /// <summary>It does not come again for a while, bought or not.</summary>
    public void HasShown(ShopOffer offer) => Saves.shown[offer.Id] = Now;

    ShopOffer? Find(string id, string reason, float timesItsPrice = 1)
    {
        ShopContent good = world.shopService.Goods.GetContent(id)!;
        if (world.shopService.IsOwned(good) || world.purse.Money < good.price * timesItsPrice || !IsTimeFor(id)) return null;
        return new ShopOffer(id, RLM.Translate(id), RLM.Translate(reason), good.Inside, good.photo, good.price, answer => world.shopService.TryPurchase(id, answer));
    }

    /// <summary>The next one, for somebody whose own all run.</summary>
    ShopOffer? FindCar()
    {
        bool hasOne = false;
        foreach ((ECarID id, CarMetaData car) in world.carsDb.meta)
        {
            if (car is not { visibleInShop: true, selectableInShop: true }) continue;
            ECarOffer offer = CarOffers.StateOf(world, id);
            if (offer == ECarOffer.Yours && CarsDataService.GetCarData(world, id)!.progress < 1) return null;
            hasOne |= offer == ECarOffer.Yours;
        }
        ECarID next = CarOffers.FindNext(world, alsoGifts: false);
        if (!hasOne || next == ECarID.None || world.carsDb.meta[next] is not { } found || world.purse.Money < found.purchaseCost || !IsTimeFor(Car)) return null;
        return new ShopOffer(Car, found.viewName, RLM.Translate("offer_car"), RLM.Translate($"car_{next}_about".ToLowerInvariant()), Stage.Current.Content.Asset<Sprite>($"ui/cars/{next}"), found.purchaseCost,
            answer => answer(CarOffers.Buy(world, next, CouponType.None)));
    }

    bool IsTimeFor(string id)
    {
        foreach ((string other, DateTime when) in Saves.shown)
            if (Now - when is var past && past >= TimeSpan.Zero && past < (other == id ? untilAgain : betweenTwo))
                return false;
        return true;
    }

    /// <summary>For those cars that he has.</summary>
    bool WouldKitsCostMore() =>
        world.kitsDataService.CostOfMissing(world.carsDb, world.carsDb.meta.Keys.Where(id => CarOffers.StateOf(world, id) == ECarOffer.Yours)) > world.shopService.Goods.GetContent(AllKits)!.price;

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
