/*
 * Fills one cell of CouponsUI; cells are reused, so Show sets all three fields, and a single
 * coupon gets an empty count.
 */
namespace Kestrum;

/// <summary>A coupon and what it is good for.</summary>
public sealed class CouponCell : Component
{
    [Authored] Image icon = null!;
    [Authored] LocalizedTextPrinter good = null!;
    [Authored] Label count = null!;

    public void Show(CouponConfig coupon, int howMany)
    {
        icon.Sprite = coupon.sprite;
        good.TranslatePrintNow(coupon.name);
        count.Text = howMany > 1 ? $"\u00d7{howMany}" : "";
    }
}
