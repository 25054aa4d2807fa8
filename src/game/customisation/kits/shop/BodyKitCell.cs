namespace Kestrum;

/// <summary>A kit in the shop; a mark tells that the player has a coupon for it.</summary>
public sealed class BodyKitCell : PictureCell
{
    [Authored] SceneObject coupon = null!;

    /// <summary>In place of the sign of its kind; none for what the car came with.</summary>
    [Authored] Image photo = null!;

    public void ShowPhoto(Sprite? picture)
    {
        photo.Sprite = picture;
        photo.Object.Active = picture != null;
        image.Object.Active = picture == null;
    }

    public void ShowCoupon(bool hasCoupon) => coupon.Active = hasCoupon;
}
