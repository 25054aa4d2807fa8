/*
 * Finds a coupon's icon and name key by its type; the check walks the enum, not the dictionary, so
 * a new type without an entry is reported.
 */
namespace Kestrum;

/// <summary>How each coupon looks and what it is called.</summary>
public sealed class CouponsAllConfigs : Asset, IChecked
{
    public Dictionary<CouponType, CouponConfig> allCoupons = [];

    /// <summary>
    /// Throws for a type without an entry; the check demands none for None, so rule that out first.
    /// </summary>
    public CouponConfig this[CouponType type] => allCoupons[type];

    void IChecked.Check(Complaints complaints)
    {
        foreach (CouponType type in Enum.GetValues<CouponType>())
            if (type == CouponType.None) continue;
            else if (!allCoupons.TryGetValue(type, out CouponConfig? coupon)) complaints.Add(nameof(allCoupons), $"the coupon {type} has no icon and name");
            else RLM.CheckText(complaints, nameof(allCoupons), coupon.name);
    }
}

[Authored]
public sealed class CouponConfig
{
    public Sprite sprite = null!;

    /// <summary>The key of its text.</summary>
    public string name = "";
}
