namespace Kestrum;

/// <summary>Something is too dear: what is missing, and where it can be earned.</summary>
[Needs<PopupWidget>]
public sealed class MoneyPopup : Component
{
    [Authored] Label text = null!;

    /// <summary>For who knows that it pays.</summary>
    [Authored] SceneObject radio = null!;

    public void Show(GameWorld world, string thing, float price)
    {
        text.Text = RLM.TranslateInsert2("no_money_missing", thing, (price - world.purse.Money).ToString("N0", RLM.Culture));
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        radio.Active &= Sponsors.OfferThemselves;
        PopupWidget popup = Object.Get<PopupWidget>()!;
        popup.Show(popup.icon?.Sprite);
        popup.page.Show();
    }
}
