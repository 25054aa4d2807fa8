namespace Kestrum;

/// <summary>Too little energy: a sponsor has some, the shop has some, and it comes back by itself.</summary>
[Needs<PopupWidget>]
public sealed class EnergyPopup : Component, IEveryFrame
{
    [Authored] Label text = null!, given = null!;

    GameWorld world = null!;
    Action? goOn;
    int needed;

    int Missing => needed - world.Data.gpd.playerEnergyPoints;
    int Given => Math.Max(world.economy.energyForAds, Missing);
    PopupWidget Popup => Object.Get<PopupWidget>()!;

    public void Show(GameWorld world, int needed, Action? goOn)
    {
        (this.world, this.needed, this.goOn) = (world, needed, goOn);
        text.Text = $"{RLM.TranslateInsert2("no_energy_missing", $"{needed}", $"{world.Data.gpd.playerEnergyPoints}")} {RLM.Translate("no_energy")}";
        given.Text = $"+{Given}";
        GarageWay.ShowThoseThatLeadSomewhere(Object);
        Popup.Show(Popup.icon?.Sprite);
        Popup.page.Show();
        Popup.watchAdsBtn!.OverrideMainCallback(WatchAd);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (needed == 0 || Missing > 0) return;
        needed = 0; // he has waited for it
        Popup.Close();
    }

    void WatchAd()
    {
        (int energy, Action? next) = (Given, goOn);
        // It is his, wherever he has gone meanwhile.
        if (Sponsors.Ask("get_fuel", new Reward { energy = energy }, next)) Popup.Close();
    }
}
