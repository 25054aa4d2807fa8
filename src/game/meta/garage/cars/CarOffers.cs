namespace Kestrum;

/// <summary>What a car is to the player.</summary>
public enum ECarOffer
{
    Yours, ForSale,
    /// <summary>The Pip waits under its tarp until its owner has finished his first car.</summary>
    Later,
}

/// <summary>How a car changes hands: for money, with a coupon, or for sponsor cards.</summary>
public static class CarOffers
{
    public static readonly CouponType[] Coupons = [CouponType.CarDiscountMinor, CouponType.CarDiscountMajor];

    public static ECarOffer StateOf(GameWorld world, ECarID carId) => StateOf(carId, world.Data.gpd, CarsDataService.GetCarData(world, carId));

    /// <summary>How many there are, and how many of them are the player's; also in a garage that is not the open one.</summary>
    public static (int Owned, int All) Count(CarsDB cars, GlobalPlayerData player, PlayerCarsData? garage)
    {
        ECarID[] all = [.. cars.meta.Where(static car => car.Value is { visibleInShop: true, selectableInShop: true }).Select(static car => car.Key)];
        return (all.Count(car => StateOf(car, player, garage?.cars.GetValueOrDefault(car)) == ECarOffer.Yours), all.Length);
    }

    /// <summary>The one to save for: the cheapest that he has not. None when he has them all.</summary>
    /// <param name="alsoGifts">With those that he will be given anyway.</param>
    public static ECarID FindNext(GameWorld world, bool alsoGifts)
    {
        ECarID next = ECarID.None;
        foreach ((ECarID id, CarMetaData car) in world.carsDb.meta)
            if (car is { visibleInShop: true, selectableInShop: true } && StateOf(world, id) == ECarOffer.ForSale && (alsoGifts || world.unlockableCarsDb.cars.TrueForAll(gift => gift.carID != id))
                && (next == ECarID.None || car.purchaseCost < world.carsDb.meta[next].purchaseCost)) next = id;
        return next;
    }

    static ECarOffer StateOf(ECarID carId, GlobalPlayerData player, CarData? car)
    {
        if (carId == GameConstants.DefaultCar) return player.tutorialData.firstCarAssembleCompleted ? ECarOffer.Yours : ECarOffer.Later;
        return car is { isPurchased: true } ? ECarOffer.Yours : ECarOffer.ForSale;
    }

    /// <summary>The share it takes off.</summary>
    public static float Discount(CouponType coupon) => coupon switch { CouponType.CarDiscountMinor => 0.25f, CouponType.CarDiscountMajor => 0.5f, _ => 0 };

    public static float PriceOf(GameWorld world, ECarID carId, CouponType coupon) => world.carsDb.meta[carId].purchaseCost * (1 - Discount(coupon));

    /// <summary>The coupon goes only with the money, and only one he has counts.</summary>
    public static EPurchaseResult Buy(GameWorld world, ECarID carId, CouponType coupon)
    {
        CouponSaveData? used = coupon == CouponType.None ? null : world.Data.gpd.GetCouponsAllSaves().GetOrMakeCouponTypeSave(coupon);
        if (StateOf(world, carId) == ECarOffer.Later || used?.count <= 0) return EPurchaseResult.Locked;
        EPurchaseResult result = CarsDataService.TryPurchaseCar(carId, Discount(coupon)).result;
        if (result != EPurchaseResult.Success || used == null) return result;
        used.count--;
        world.happenings.Tell(What.CouponUsed, coupon.ToString(), carId.ToString());
        return result;
    }

    /// <summary>One more sponsor was listened to for this car. True when it was the last: the car is his.</summary>
    public static bool CountCard(GameWorld world, ECarID carId)
    {
        CarData car = CarsDataService.GetCarData(world, carId)!;
        if (car.isPurchased || ++car.adsWatched < world.carsDb.meta[carId].adsToPurchase) return false;
        car.isPurchased = true;
        world.happenings.Tell(What.CarBought, carId.ToString());
        return true;
    }
}
