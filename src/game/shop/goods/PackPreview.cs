/*
 * Picks the cheapest pack the player does not own and fills the preview from it, or hides the
 * whole object when none is left.
 */
namespace Kestrum;

/// <summary>Shows the smallest pack that the player does not have yet.</summary>
public sealed class PackPreview : Component
{
    [Authored] Image photo = null!;
    [Authored] Label title = null!, about = null!, inside = null!;

    public MyButton look = null!;

    public void Show(ShopService shop)
    {
        // MinBy gives null when every pack is owned.
        ShopContent? next = shop.Goods.On(EShopPage.Packs).Where(pack => !shop.IsOwned(pack)).MinBy(static pack => pack.price);
        Object.Active = next != null;
        if (next == null) return;
        photo.Sprite = next.photo;
        title.Text = RLM.Translate(next.id);
        about.Text = RLM.Translate($"{next.id}_about");
        inside.Text = next.Inside;
    }
}
