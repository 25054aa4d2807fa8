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
    [Authored] Sprite? music;

    public MyButton btn = null!;

    [NotAuthored] public ShopContent content { get; private set; } = null!;

    public void Show(ShopContent good, ShopService shop)
    {
        content = good;
        btn.Object.Get<HoldButton>()!.IsHeavy = good.IsDear;
        ShowWhatIsOn();
        about?.Text = RLM.Translate($"{good.id}_about");
        Refresh(shop);
    }

    /// <summary>Between two words from the town the radio plays music, and there is nothing to press.</summary>
    public void EveryFrame(float seconds)
    {
        if (content?.ForAds == true && Sponsors.AreAtLunch == btn.Object.Active) ShowWhatIsOn();
    }

    public void Refresh(ShopService shop)
    {
        if (content.ForAds) ShowWhatIsOn(); // another firm is next
        bool isOwned = shop.IsOwned(content), isEnough = content.ForAds || isOwned || shop.CanAfford(content);
        payment.Sprite = isOwned ? yours : content.ForAds ? sponsor : money;
        price.Text = isOwned ? RLM.Translate("shop_owned") : content.ForAds ? RLM.Translate("shop_watch") : PriceOf(content, isEnough);
        btn.SetColorInteractable(isEnough);
        btn.SetInteractable(!isOwned && !shop.IsWaitingFor(content));
    }

    void ShowWhatIsOn()
    {
        bool isToBeHad = !content.ForAds || !Sponsors.AreAtLunch;
        btn.Object.Active = isToBeHad;
        icon.Sprite = isToBeHad ? content.icon : music;
        title.Text = !isToBeHad ? RLM.Translate("shop_money") : content.ForAds && Sponsors.NextName is { Length: > 0 } firm ? firm : RLM.Translate(content.id);
        inside.Text = isToBeHad ? content.Inside : RLM.Translate("prompt_failed_ads");
    }

    /// <summary>What is dear wants to be held, and says so.</summary>
    static string PriceOf(ShopContent good, bool isEnough)
    {
        string price = good.price.ToString("N0", RLM.Culture);
        return good.IsDear && isEnough ? $"{RLM.Translate("shop_hold")}  {price}" : price;
    }
}
