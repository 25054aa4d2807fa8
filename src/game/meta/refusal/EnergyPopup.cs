namespace Kestrum;

/// <summary>Too little energy: a sponsor has some, the shop has some, and it comes back by itself.</summary>
[Needs<PopupWidget>]
public sealed class EnergyPopup : Component, IEveryFrame
{
    [Authored] Label text = null!, given = null!, waitingTime = null!;

    GameWorld world = null!;
    Action? goOn;
    int needed, shownSeconds;

    int Missing => needed - world.Data.gpd.playerEnergyPoints;
    int Given => Math.Max(world.economy.energyForAds, Missing);
    PopupWidget Popup => Object.Get<PopupWidget>()!;

    public void Show(GameWorld world, int needed, Action? goOn)
    {
        (this.world, this.needed, this.goOn, shownSeconds) = (world, needed, goOn, -1);
        text.Text = RLM.TranslateInsert2("no_energy_missing", $"{needed}", $"{world.Data.gpd.playerEnergyPoints}");
        given.Text = $"+{Given}";
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        Popup.Show(Popup.icon?.Sprite);
        Popup.page.Show();
        Popup.watchAdsBtn!.OverrideMainCallback(WatchAd);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (world == null) return;
        int left = Math.Max((int)Math.Ceiling(world.energyRestore.TimeUntil(needed).TotalSeconds), 0);
        if (left == shownSeconds) return;
        shownSeconds = left;
        waitingTime.Text = $"{left / 60}:{left % 60:00}";
        // He has waited for it.
        if (Missing <= 0) Popup.Close();
    }

    void WatchAd()
    {
        (int energy, Action? next) = (Given, goOn);
        // It is his, wherever he has gone meanwhile.
        if (Sponsors.Ask("get_fuel", new Reward { energy = energy }, next)) Popup.Close();
    }
}
