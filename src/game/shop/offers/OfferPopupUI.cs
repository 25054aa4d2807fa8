/*
 * Fills a popup from an offer, holds the player's attention while it is open, and ends in a
 * purchase, a refusal or a timeout. Show stores the offer and resets the clock before it activates
 * the object. All three endings deactivate it, and OnDisabled then drops the handlers and gives
 * the attention back.
 */
namespace Kestrum;

/// <summary>Shows an offer with its price and what the player has. It goes by itself when nobody answers.</summary>
[Needs<Back>]
public sealed class OfferPopupUI : Component, IEveryFrame
{
    /// <summary>Seconds. The key that was on its way when it came is not an answer.</summary>
    const float CloseAllowedAfter = 0.5f, LeavesAfter = 30;

    [Authored] Image photo = null!;
    [Authored] Label title = null!, reason = null!, inside = null!, price = null!;
    [Authored] LocalizedTextPrinter have = null!;
    [Authored] MyButton btnCancel = null!;

    /// <summary>Nobody buys with a tap what he has not asked for.</summary>
    [Authored] HoldButton btnPurchase = null!;

    GameWorld world = null!;
    Attention? player;
    Action? bought;
    ShopOffer offer = null!;
    float elapsed;

    public bool IsOpen => Object.Active;

    public void Show(GameWorld world, ShopOffer offer, Action? bought = null)
    {
        (this.world, this.offer, this.bought, elapsed) = (world, offer, bought, 0);
        // An offer without a photo keeps the picture that is already there.
        photo.Sprite = offer.Photo ?? photo.Sprite;
        (title.Text, reason.Text, inside.Text) = (offer.Title, offer.Reason, offer.Inside);
        price.Text = $"{RLM.Translate("shop_buy")}  {offer.Price.ToString("N0", RLM.Culture)}";
        Object.Active = true;
        have.TranslatePrintWithReplace("shop_have", world.purse.Money.ToString("N0", RLM.Culture));
        player = Stage.Scenes.FindFirst<Attention>();
        player?.Take(this, Holds.Everything);
    }

    protected override void OnEnabled()
    {
        Object.Get<Back>()!.Pressed.Add(Refuse);
        btnCancel.OverrideMainCallback(Refuse);
        btnPurchase.Clicked.Add(Buy);
    }

    protected override void OnDisabled()
    {
        Object.Get<Back>()!.Pressed.Remove(Refuse);
        btnPurchase.Clicked.Remove(Buy);
        if (player.IsAlive()) player.GiveBack(this);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        // Counts the clock's real frame time, not the seconds handed in.
        elapsed += Stage.Clock.RealFrameSeconds;
        if (elapsed > LeavesAfter) Object.Active = false;
    }

    void Refuse()
    {
        // Refusing at 0.3 seconds does nothing; from 0.5 on it closes.
        if (elapsed >= CloseAllowedAfter) Object.Active = false;
    }

    void Buy()
    {
        // Closes first, so the popup is gone whatever the purchase answers; only a success saves,
        // plays the sound and calls back.
        Object.Active = false;
        offer.Buy(result =>
        {
            if (result != EPurchaseResult.Success) return;
            world.sceneService.SaveGame();
            SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
            bought?.Invoke();
        });
    }
}
