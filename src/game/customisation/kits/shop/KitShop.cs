namespace Kestrum;

/// <summary>
/// The kit shop of one car: what things cost, what changes hands, and what the car wears. All of a purchase happens at one
/// moment and asks nothing of what is just to be seen, so that whoever is quick or interrupted has either the money or all parts.
/// </summary>
public sealed class KitShop(GameWorld world, CarAssembler car)
{
    readonly KitsDataService kits = world.kitsDataService;

    public ECarID CarId { get; } = car.Container.carId;
    public bool IsCarComplete => car.IsCarAssembled;
    public Dictionary<string, BodyKitsItemData> Items { get; } = car.Container.kitsDb.kitsShopDb.shopMeta;

    PlayerBonuses Bonuses => world.Data.bonusData;

    public bool IsOwned(string kit) => kits.GetKitData(CarId, kit).isPurchased;

    /// <summary>What the car wears of a kind; none while that is what it came with.</summary>
    public string? ChosenOf(EKitCategory category) => kits.GetAllChosenKits(CarId).GetValueOrDefault(category)?.FirstOrDefault(Items.ContainsKey);

    /// <summary>Every place that something of this kind fills, with this kit's parts or, for none, with what the car came with.</summary>
    public List<(string Place, string Uid)> LookOf(EKitCategory category, string? kit)
    {
        Dictionary<string, string> look = [];
        foreach (string uid in Items.Values.Where(item => item.category == category).SelectMany(item => item.itemsIds)) look[car.GetPlaceId(uid)] = car.Variants.StockPartOf(car.GetPlaceId(uid));
        if (kit != null)
            foreach (string uid in Items[kit].itemsIds) look[car.GetPlaceId(uid)] = uid;
        return [.. look.Select(part => (part.Key, part.Value))];
    }

    public float PriceOf(string kit) => Items[kit].price * (1 - Bonuses.CurrentBodykitsDiscount);

    /// <summary>How many the player has that would pay for it.</summary>
    public int CouponsFor(string kit) => IsOwned(kit) ? 0 : world.Data.gpd.GetCouponsAllSaves().CountOf(CouponFor(kit));

    /// <summary>The kind that would pay for it.</summary>
    public CouponType CouponFor(string kit) => (Items[kit].tier, Items[kit].category) switch
    {
        (EKitTier.Street, EKitCategory.Spoilers) => CouponType.StreetSpoiler,
        (EKitTier.Street, EKitCategory.Wheels) => CouponType.StreetWheels,
        (EKitTier.Street, EKitCategory.Bumpers) => CouponType.StreetBumper,
        (EKitTier.Street, EKitCategory.SteeringWheels) => CouponType.StreetSteeringWheel,
        (EKitTier.Street, EKitCategory.Nitro) => CouponType.StreetNitro,
        (EKitTier.Advanced, EKitCategory.Caliper) => CouponType.AdvancedCaliper,
        (EKitTier.Advanced, EKitCategory.Exhaust) => CouponType.AdvancedExhaust,
        (EKitTier.Advanced, EKitCategory.Turbo) => CouponType.AdvancedTurbo,
        _ => CouponType.None,
    };

    /// <summary>How many sponsors he has listened to for it, and how many want to be heard before it is his.</summary>
    public (int Heard, int Wanted) CardsFor(string kit) => (kits.GetKitData(CarId, kit).adsWatched, (int)Items[kit].tier);

    public EPurchaseResult TryPurchase(string kit)
    {
        if (IsOwned(kit)) return EPurchaseResult.AlreadyPurchased;
        float price = PriceOf(kit);
        // It was for this attempt.
        Bonuses.CurrentBodykitsDiscount = 0;
        if (!world.purse.TryPay(price, RLM.TranslateName(Items[kit].name))) return EPurchaseResult.NotEnoughMoney;
        HandOver(kit, isFull: true);
        return EPurchaseResult.Success;
    }

    public EPurchaseResult TryPurchaseWithCoupon(string kit)
    {
        if (IsOwned(kit)) return EPurchaseResult.AlreadyPurchased;
        CouponType coupon = CouponFor(kit);
        if (coupon == CouponType.None || !world.Data.gpd.GetCouponsAllSaves().TryUse(coupon)) return EPurchaseResult.Locked;
        world.happenings.Tell(What.CouponUsed, coupon.ToString(), kit);
        HandOver(kit, isFull: false);
        return EPurchaseResult.Success;
    }

    /// <summary>One more sponsor was listened to. True when it was the last: the kit is his.</summary>
    public bool CountCard(string kit)
    {
        if (IsOwned(kit)) return false;
        kits.GetKitData(CarId, kit).adsWatched++;
        if (CardsFor(kit) is var (heard, wanted) && heard < wanted) return false;
        HandOver(kit, isFull: true);
        return true;
    }

    /// <summary>Whoever buys it cannot go and race at once.</summary>
    public bool IsNeededToDrive(string kit) => Items[kit].itemsIds.Exists(uid => car.Container.partsConfig.partsToDrive.Contains(car.GetPlaceId(uid)));

    /// <summary>Paid for, but not yet fitted.</summary>
    public bool IsWaiting(EKitCategory category) => ChosenOf(category) is { } kit && !Items[kit].itemsIds.TrueForAll(uid => car.IsInstalledPlaceId(car.GetPlaceId(uid)));

    /// <summary>What belongs there lies in the workshop: new, or lost on the way.</summary>
    public bool IsOff(EKitCategory category) => LookOf(category, ChosenOf(category)).Exists(part => part.Uid != "" && !car.IsInstalledPlaceId(part.Place));

    /// <summary>The car came with something of that kind.</summary>
    public bool HasStock(EKitCategory category) => LookOf(category, kit: null).Exists(static part => part.Uid != "");

    /// <summary>Something that he owns takes the place of whatever was there.</summary>
    public void Wear(string kit)
    {
        BodyKitsItemData item = Items[kit];
        if (ChosenOf(item.category) == kit) return;
        TakeOffChosen(item.category);
        kits.SetKitChosen(CarId, item.category, kit);
        foreach (string uid in item.itemsIds) car.Variants.SetUIDForPlace(uid, car.GetPlaceId(uid));
        Count();
    }

    /// <summary>The car is as it came there. What is paid for and waits to be fitted stays ordered, whatever he looks at meanwhile.</summary>
    public void TakeOff(EKitCategory category)
    {
        if (IsWaiting(category)) return;
        TakeOffChosen(category);
        Count();
    }

    /// <param name="isFull">Bottles that somebody gives away are empty; Ottoline fills them.</param>
    void HandOver(string kit, bool isFull)
    {
        kits.SetPurchased(CarId, kit);
        world.happenings.Tell(What.KitBought, kit);
        // A sponsor may have paid for a car that has left meanwhile: it can be put on when that comes back.
        if (car.CarView == null) return;
        BodyKitsItemData item = Items[kit];
        TakeOffChosen(item.category);
        kits.SetKitChosen(CarId, item.category, kit);
        car.Variants.AssignKitPartsAsCurrent(item.itemsIds);
        // It comes to the workshop's shelf, not to where some other part of that place was left.
        if (world.ds.GetOrLoad<WorkshopSaves>().cars.TryGetValue(CarId, out CarSurroundings? around))
            foreach (string uid in item.itemsIds) around.looseParts.Remove(car.GetPlaceId(uid));
        if (item.category == EKitCategory.Nitro && isFull) CarStatsService.SetFreshNitro((int)item.tier, car.Container.carData);
        Count();
    }

    void TakeOffChosen(EKitCategory category)
    {
        if (ChosenOf(category) is not { } kit) return;
        kits.RemoveKitFromChosen(CarId, kit);
        foreach (string uid in Items[kit].itemsIds) car.Variants.SetUIDForPlace(car.Variants.StockPartOf(car.GetPlaceId(uid)), car.GetPlaceId(uid));
    }

    void Count()
    {
        world.carStatsService.AddModifiersBasedOnKits(CarId, clearBefore: true);
        world.carStatsService.ForceApplyAllModifiers(CarId);
    }
}
