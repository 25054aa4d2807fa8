namespace Kestrum;

/// <summary>A sponsor pays for being listened to, a few times a day.</summary>
[Needs<MyButton>]
public sealed class MoneyForAdsButton : Component
{
    public const int MaxViews = 5;

    /// <summary>What it pays, how often it still does today, and what it says when that is over.</summary>
    [Authored] Label reward = null!, leftViews = null!;
    [Authored] SceneObject txtPrompt = null!;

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
        int left = Math.Max(MaxViews - Player.takenRewardsFromMenuAdBtn, 0);
        reward.Text = RLM.TranslateInsert("sponsor_pays", Pay.ToString("N0", RLM.Culture));
        leftViews.Text = RLM.TranslateInsert("sponsor_left", $"{left}");
        (leftViews.Object.Active, txtPrompt.Active) = (left > 0, left == 0);
        Object.Get<MyButton>()!.SetInteractable(left > 0);
    }

    protected override void OnStarted() => Object.Get<MyButton>()!.AddMainCallback(OnBtn);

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
            if (this.IsAlive() && Object.ActiveInTree) UpdateState();
        });
    }
}
