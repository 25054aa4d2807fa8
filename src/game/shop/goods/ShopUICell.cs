namespace Kestrum;

/// <summary>Something on a shelf, with its price on the button.</summary>
public sealed class ShopUICell : Component
{
    [Authored] Image icon = null!, payment = null!;
    [Authored] Label title = null!, price = null!;

    /// <summary>How many there are in it, or all that is in it.</summary>
    [Authored] Label? amount, inside, about;
    [Authored] Sprite money = null!, sponsor = null!, yours = null!;
    [Authored] Color enough, tooLittle;

    public MyButton btn = null!;

    [NotAuthored] public ShopContent content { get; private set; } = null!;

    public void Show(ShopContent good, ShopService shop)
    {
        content = good;
        icon.Sprite = good.icon;
        title.Text = RLM.Translate(good.id);
        amount?.Text = good.rewards.Values.First().ToString("N0", RLM.Culture);
        inside?.Text = good.Inside;
        about?.Text = RLM.Translate($"{good.id}_about");
        Refresh(shop);
    }

    public void Refresh(ShopService shop)
    {
        bool isOwned = shop.IsOwned(content), isEnough = content.ForAds || isOwned || shop.CanAfford(content);
        payment.Sprite = isOwned ? yours : content.ForAds ? sponsor : money;
        price.Text = isOwned ? RLM.Translate("shop_owned") : content.ForAds ? RLM.Translate("shop_watch") : PriceOf(content, isEnough);
        price.Color = isEnough ? enough : tooLittle;
        btn.SetInteractable(!isOwned && !shop.IsWaitingFor(content));
    }

    /// <summary>What is dear wants to be held, and says so.</summary>
    static string PriceOf(ShopContent good, bool isEnough)
    {
        string price = good.price.ToString("N0", RLM.Culture);
        return good.IsForGood && isEnough ? $"{RLM.Translate("shop_hold")}  {price}" : price;
    }
}
