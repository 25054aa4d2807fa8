namespace Kestrum;

/// <summary>Two weeks of gifts, and the one of today large below them.</summary>
public sealed class DailyRewardsUI : ShopScreen
{
    [Authored] Template cell = null!;
    [Authored] SceneObject gridParent = null!;
    [Authored] Image icon = null!, mark = null!;
    [Authored] Sprite taken = null!;
    [Authored] Color waitingColor, takenColor;
    [Authored] Label title = null!, about = null!, next = null!;
    [Authored] LocalizedTextPrinter times = null!;
    [Authored] SceneObject takeHint = null!, multiplyHint = null!;

    public MyButton take = null!, multiply = null!;

    readonly List<DailyRewardCell> rewardItems = [];

    DailyRewardsManager Gifts => World.dailyRewards;

    public override void Open(GameWorld world)
    {
        base.Open(world);
        while (rewardItems.Count < Gifts.Count) rewardItems.Add(cell.Spawn<DailyRewardCell>(gridParent)!);
        Refresh();
    }

    public void Refresh()
    {
        int today = Gifts.NextWaiting, last = Gifts.Count - 1;
        for (int i = 0; i < rewardItems.Count; i++) rewardItems[i].Show(i + 1, Gifts.RewardOf(i), Gifts.IsTaken(i), i == today);
        // With nothing at the door, the last one that was there is remembered.
        int shown = today;
        if (today < 0) for (shown = last; shown > 0 && !Gifts.IsTaken(shown);) shown--;
        Reward reward = Gifts.RewardOf(shown);
        (icon.Sprite, mark.Color) = today >= 0 ? (reward.Icon, waitingColor) : (taken, takenColor);
        title.Text = RLM.TranslateInsert2("day_brings", $"{shown + 1}", (today < 0 ? reward : reward.Times(Gifts.Multiplier)).Text);
        about.Text = RLM.Translate(Gifts.KeyOf(shown));
        next.Text = RLM.Translate(Gifts.IsTaken(last) ? "gifts_all_taken" : "gifts_next");
        take.Object.Active = takeHint.Active = today >= 0;
        multiply.Object.Active = multiplyHint.Active = Gifts.CanMultiply;
        times.TranslatePrintWithReplace("gifts_times", $"{Gifts.Multiplier + 1}");
        SetListening(false);
        Stage.Interface.Focus.Take((today >= 0 ? take : btnClose).Object.Get<Button>());
    }

    /// <summary>Whoever took it now would have listened for nothing.</summary>
    public void SetListening(bool isListening)
    {
        take.SetInteractable(!isListening);
        multiply.SetInteractable(!isListening);
    }
}
