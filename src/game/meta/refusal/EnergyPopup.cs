/*
 * Holds back an action until the player has enough energy for it. Show stores the demand and the
 * action, and EveryFrame compares the demand with the player's energy; once nothing is missing,
 * GoOn closes the popup and runs the action. An accepted ad goes another way: WatchAd hands the
 * action to Sponsors and closes at once. A demand of zero means that nobody is waiting.
 */
namespace Kestrum;

/// <summary>Too little energy: a cup is bought on the spot, or the kettle is ready in a moment. Either way what the player wanted then goes on.</summary>
[Needs<PopupWidget>]
public sealed class EnergyPopup : Component, IEveryFrame
{
    [Authored] Label text = null!, price = null!, given = null!;
    [Authored] MyButton buy = null!;

    GameWorld world = null!;
    Action? goOn;
    int needed, shownSeconds;

    int Missing => needed - world.Data.gpd.playerEnergyPoints;
    /// <summary>
    /// Never less than what is missing: with 7 missing and 5 set for an ad, it is 7.
    /// </summary>
    int Given => Math.Max(world.economy.energyForAds, Missing);
    int Price => Missing * world.economy.cupCost;
    PopupWidget Popup => Object.Get<PopupWidget>()!;

    /// <summary>
    /// Counts from the last time energy was added: 4 missing points at 30 seconds each make 120,
    /// and 50 seconds later 70 are left. Needs a total of at least 1, because Math.Clamp throws
    /// when its upper bound is below its lower one.
    /// </summary>
    double UntilReady
    {
        get
        {
            double all = Missing * world.economy.energyPointRestoreTimeSec, since = (Stage.Clock.LocalTime - world.Data.gpd.lastTimeEnergyAdded.GetDateTime()).TotalSeconds;
            return Math.Clamp(all - since, 1, all);
        }
    }

    public void Show(GameWorld world, int needed, Action? goOn)
    {
        (this.world, this.needed, this.goOn, shownSeconds) = (world, needed, goOn, 0);
        ShowWait();
        price.Text = $"{Price}";
        given.Text = $"+{Given}";
        buy.Object.Active = world.purse.Money >= Price;
        Popup.watchAdsBtn!.Object.Active = Sponsors.OfferThemselves;
        Popup.Show(Popup.icon?.Sprite);
        Popup.page.Show();
        buy.OverrideMainCallback(Buy);
        Popup.watchAdsBtn.OverrideMainCallback(WatchAd);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (needed == 0) return;
        if (Missing > 0) ShowWait();
        else GoOn();
    }

    /// <summary>
    /// However the popup goes away, the demand goes with it, so energy that comes later does not
    /// start the action.
    /// </summary>
    protected override void OnDisabled() => needed = 0;

    void ShowWait()
    {
        int seconds = (int)Math.Ceiling(UntilReady);
        // The text is written only when the whole second changes. Show resets shownSeconds to 0,
        // which the wait never reaches, so the first text is always written.
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        text.Text = RLM.TranslateInsert("no_energy", $"{seconds}");
    }

    void Buy()
    {
        // Neither closes nor goes on by itself: EveryFrame does both once enough energy is there.
        int cups = Missing;
        if (cups > 0 && world.purse.TryPay(Price, RLM.Translate("dailyrewarditemenergy"))) new Reward { energy = cups }.Give(world);
    }

    void GoOn()
    {
        // Cleared before the action runs, since the action may call Show again, and its new demand
        // must not be wiped out.
        needed = 0;
        Popup.Close();
        goOn?.Invoke();
    }

    void WatchAd()
    {
        (int energy, Action? next) = (Given, goOn);
        // It is his, wherever he has gone meanwhile.
        if (!Sponsors.Ask("get_fuel", new Reward { energy = energy }, next)) return;
        needed = 0;
        Popup.Close();
    }
}
