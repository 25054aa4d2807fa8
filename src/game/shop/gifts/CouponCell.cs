namespace Kestrum;

/// <summary>A coupon by its icon, which says its name to whoever points at it.</summary>
public sealed class CouponCell : Component, IPointerHover
{
    [Authored] Image icon = null!;
    [Authored] Label count = null!;

    /// <summary>The key of its name; null when the pointer has left.</summary>
    public event Action<string?>? Pointed;

    string name = "";

    public void Show(CouponConfig coupon, int howMany)
    {
        (icon.Sprite, name) = (coupon.sprite, coupon.name);
        count.Text = $"{howMany}";
    }

    void IPointerHover.PointerHovers(Pointer pointer, bool isOver) => Pointed?.Invoke(isOver ? name : null);
}
