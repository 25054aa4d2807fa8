namespace Kestrum;

/// <summary>A sponsor pays for being listened to, a few times a day.</summary>
[Needs<MyButton>]
public sealed class MoneyForAdsButton : Component
{
    public const int MaxViews = 5;

    /// <summary>What it pays, how often it still does today, and what it says when that is over.</summary>
    [Authored] Label reward = null!, leftViews = null!;
    [Authored] SceneObject txtPrompt = null!;

    static GameWorld World => GameWorld.Self;
    static GlobalPlayerData Player => World.Data.gpd;
    static float Pay => World.economy.moneyForAdsInMenuButton;

    public void UpdateState()
    {
        if (Player.rewardBtnDate.GetDateTime().Date < Stage.Clock.LocalTime.Date)
            (Player.takenRewardsFromMenuAdBtn, Player.rewardBtnDate) = (0, DateTimeData.FromNow());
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
        if (World?.Data.gpd != null) UpdateState();
    }

    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= Write;

    void Write(int language) => UpdateState();

    void OnBtn()
    {
        if (WorldState.UIInputBlocked || Player.takenRewardsFromMenuAdBtn >= MaxViews) return;
        // He has listened, wherever he has gone meanwhile.
        Sponsors.Ask("money_for_ads_menu", World.gameInit, () =>
        {
            Player.takenRewardsFromMenuAdBtn++;
            World.purse.Earn(Pay);
            if (this.IsAlive() && Object.ActiveInTree) UpdateState();
        });
    }
}
