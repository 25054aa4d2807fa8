namespace Kestrum;

/// <summary>Which vinyls the player owns, and how he comes by others. What he owns he may stick on as often as he likes.</summary>
public sealed class VinylsPurchaseService(GameWorld world)
{
    Dictionary<string, VinylMetaSave> Known => world.ds.GetData<VinylsSaves>()!.metaSaves ??= [];

    public bool IsOwned(string id) => world.Data.bonusData is { AllVinylsFree: true } or { AllVinylsUnlocked: true } || Known.GetValueOrDefault(id) is { isPurchased: true };

    public int PriceOf(string id) => world.vinylsDb.GetMeta(id) is { } meta ? VinylsDB.GetCost(meta.category) : 0;

    /// <summary>None when there is no such coupon, or the player has none.</summary>
    public CouponType CouponFor(string id)
    {
        CouponType type = world.vinylsDb.GetMeta(id)?.category switch
        {
            EVinylCategory.BWSimple => CouponType.SimpleVinyls,
            EVinylCategory.BWPremium or EVinylCategory.Premium => CouponType.PremiumVinyls,
            _ => CouponType.None,
        };
        return type != CouponType.None && world.Data.gpd.GetCouponsAllSaves().CountOf(type) > 0 ? type : CouponType.None;
    }

    /// <summary>A coupon for simple ones is good for all of them at once.</summary>
    public EPurchaseResult TryPurchase(string id, bool isUsingCoupon = false)
    {
        if (world.vinylsDb.GetMeta(id) is not { } meta) return EPurchaseResult.FailedToFindID;
        if (IsOwned(id)) return EPurchaseResult.AlreadyPurchased;
        if (isUsingCoupon)
        {
            CouponType coupon = CouponFor(id);
            if (coupon == CouponType.None || !world.Data.gpd.GetCouponsAllSaves().TryUse(coupon)) return EPurchaseResult.Failed;
            world.happenings.Tell(What.CouponUsed, coupon.ToString(), id);
            foreach ((string other, VinylMetaData its) in world.vinylsDb.vinylsData)
                if (other == id || coupon == CouponType.SimpleVinyls && its.category == meta.category)
                    Own(other, coupon);
            return EPurchaseResult.Success;
        }
        int price = VinylsDB.GetCost(meta.category);
        if (price == 0) return EPurchaseResult.Failed;
        if (!world.purse.TryPay(price, RLM.Translate("tuning_vinyls"))) return EPurchaseResult.NotEnoughMoney;
        Own(id, CouponType.None);
        return EPurchaseResult.Success;
    }

    void Own(string id, CouponType coupon)
    {
        if (IsOwned(id)) return;
        Known[id] = new VinylMetaSave(id, true);
        world.happenings.Tell(What.VinylBought, id, coupon.ToString());
    }
}
