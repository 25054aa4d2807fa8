namespace Kestrum;

/// <summary>A kit in the shop; a mark tells that the player has a coupon for it.</summary>
public sealed class BodyKitCell : PictureCell
{
    [Authored] SceneObject coupon = null!;

    public void ShowCoupon(bool hasCoupon) => coupon.Active = hasCoupon;
}
