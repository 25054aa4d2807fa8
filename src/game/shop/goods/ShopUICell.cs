namespace Kestrum;

/// <summary>Something on a shelf, with its price on the button.</summary>
public sealed class ShopUICell : Component, IEveryFrame
{
    [Authored] Image icon = null!, payment = null!;
    [Authored] Label title = null!, price = null!;

    /// <summary>All that is in it, and of what is dear also what it is good for.</summary>
    [Authored] Label inside = null!;
    [Authored] Label? about;
    [Authored] Sprite money = null!, sponsor = null!, yours = null!;

    public MyButton btn = null!;

    bool hasTime = true;

    [NotAuthored] public ShopContent content { get; private set; } = null!;

    public void Show(ShopContent good, ShopService shop)
    {
        (content, hasTime) = (good, true);
        icon.Sprite = good.icon;
        title.Text = RLM.Translate(good.id);
        inside.Text = good.Inside;
        about?.Text = RLM.Translate($"{good.id}_about");
        Refresh(shop);
    }

    /// <summary>Sponsors come back from lunch while he looks round.</summary>
    public void EveryFrame(float seconds)
    {
        if (content?.ForAds != true || Sponsors.AreAtLunch != hasTime) return;
        hasTime = !hasTime;
        btn.SetColorInteractable(hasTime);
        inside.Text = hasTime ? content.Inside : RLM.Translate("prompt_failed_ads");
        price.Text = Favor;
    }

    public void Refresh(ShopService shop)
    {
        bool isOwned = shop.IsOwned(content), isEnough = content.ForAds || isOwned || shop.CanAfford(content);
        payment.Sprite = isOwned ? yours : content.ForAds ? sponsor : money;
        price.Text = isOwned ? RLM.Translate("shop_owned") : content.ForAds ? Favor : PriceOf(content, isEnough);
        btn.SetColorInteractable(isEnough && hasTime);
        btn.SetInteractable(!isOwned && !shop.IsWaitingFor(content));
    }

    string Favor => RLM.Translate(hasTime ? "shop_watch" : "shop_lunch");

    /// <summary>What is dear wants to be held, and says so.</summary>
    static string PriceOf(ShopContent good, bool isEnough)
    {
        string price = good.price.ToString("N0", RLM.Culture);
        return good.IsForGood && isEnough ? $"{RLM.Translate("shop_hold")}  {price}" : price;
    }
}
