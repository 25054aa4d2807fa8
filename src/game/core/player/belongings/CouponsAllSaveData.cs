/*
 * Keeps one count for each kind of coupon, in an entry that is made when GetOrMakeCouponTypeSave
 * first needs it; asking with CountOf makes none.
 */
namespace Kestrum;

/// <summary>The coupons in the player's pocket.</summary>
public sealed class CouponsAllSaveData
{
    public Dictionary<CouponType, CouponSaveData> allCoupons = new(15);

    public CouponSaveData GetOrMakeCouponTypeSave(CouponType type)
    {
        if (allCoupons.TryGetValue(type, out CouponSaveData? save)) return save;
        return allCoupons[type] = new CouponSaveData();
    }

    public void AddCoupons(CouponType type, int count) => GetOrMakeCouponTypeSave(type).count += count;

    public int CountOf(CouponType type) => allCoupons.GetValueOrDefault(type)?.count ?? 0;

    /// <summary>False, and nothing is taken, when there is none.</summary>
    public bool TryUse(CouponType type)
    {
        if (CountOf(type) <= 0) return false;
        // The entry exists here, since CountOf gives 0 for a missing one; a count of 1 goes to 0,
        // not below.
        allCoupons[type].count--;
        return true;
    }
}

public sealed class CouponSaveData
{
    public int count;
}
