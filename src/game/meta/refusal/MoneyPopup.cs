namespace Kestrum;

/// <summary>Something is too dear: what is missing, and where it can be earned.</summary>
[Needs<PopupWidget>]
public sealed class MoneyPopup : Component
{
    [Authored] Label text = null!;

    /// <summary>Rounds up when no more is missing than a firm has in its till.</summary>
    [Authored] SceneObject sponsor = null!;

    public void Show(GameWorld world, string thing, float price)
    {
        text.Text = RLM.TranslateInsert2("no_money_missing", thing, (price - world.purse.Money).ToString("N0", RLM.Culture));
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        sponsor.Active = price - world.purse.Money <= world.economy.moneyForAdsInMenuButton;
        PopupWidget popup = Object.Get<PopupWidget>()!;
        popup.Show(popup.icon?.Sprite);
        popup.page.Show();
    }
}
