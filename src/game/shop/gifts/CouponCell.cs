namespace Kestrum;

public sealed class CouponCell : Component
{
    [Authored] Image icon = null!;
    [Authored] Label count = null!;
    [Authored] Color owned, missing;

    public void Show(CouponConfig coupon, int howMany)
    {
        icon.Sprite = coupon.sprite;
        icon.Color = howMany > 0 ? owned : missing;
        count.Text = howMany > 0 ? $"{howMany}" : "";
    }
}
