namespace Kestrum;

/// <summary>In the garage: a firm of the town adds to the purse, a few times a day.</summary>
public sealed class MoneyForAdsButton : Component
{
    public const int MaxViews = 5;

    [Authored] SponsorLine line = null!;

    [Handed] readonly WorldData records = null!;
    [Handed] readonly IWithPrices prices = null!;
    GlobalPlayerData Player => records.gpd;
    float Pay => prices.economy.moneyForAdsInMenuButton;

    public void UpdateState()
    {
        DateTime counted = Player.rewardBtnDate.GetDateTime().Date, today = Stage.Clock.LocalTime.Date;
        if (counted < today) Player.takenRewardsFromMenuAdBtn = 0;
        // Whoever had a clock that was years ahead would else wait for years.
        if (counted < today || counted > today.AddDays(1)) Player.rewardBtnDate = DateTimeData.FromNow();
        if (Player.takenRewardsFromMenuAdBtn < MaxViews) line.Show($"+{Pay.ToString("N0", RLM.Culture)}");
        else line.Off();
    }

    protected override void OnStarted() => line.AddMainCallback(OnBtn);

    protected override void OnEnabled()
    {
        RLM.OnUpdateAllTexts += Write;
        // Menus wake once before the game is there.
        if (records.gpd != null) UpdateState();
    }

    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= Write;

    void Write(int language) => UpdateState();

    void OnBtn()
    {
        if (WorldState.UIInputBlocked || Player.takenRewardsFromMenuAdBtn >= MaxViews) return;
        // He has listened, wherever he has gone meanwhile.
        Sponsors.Ask("money_for_ads_menu", new Reward { money = Pay }, () =>
        {
            Player.takenRewardsFromMenuAdBtn++;
            if (this.IsAlive() && Object.ActiveInTree) line.ShowGiven();
        });
    }
}
