/*
 * Draws the state of DailyRewardsManager: the next waiting gift large, and the taken ones as cells
 * in a grid. Open spawns the missing cells and calls Refresh, which reads everything anew and is
 * to be called again after a claim or a sponsor's answer. The buttons get their callbacks from
 * StateDailyRewardsMenu.
 */
namespace Kestrum;

/// <summary>What lies at the door large, and below it what lay there before. What is to come is nobody's business yet.</summary>
public sealed class DailyRewardsUI : ShopScreen
{
    [Authored] Template cell = null!;
    [Authored] SceneObject gridParent = null!;
    [Authored] Image icon = null!, mark = null!;
    [Authored] Sprite taken = null!;
    [Authored] Color waitingColor, takenColor;
    [Authored] Label title = null!, about = null!;
    [Authored] SceneObject sender = null!, takeHint = null!;

    public MyButton take = null!;

    /// <summary>As much again, from a firm of the town.</summary>
    public SponsorLine multiply = null!;

    /// <summary>
    /// Index i is gift i in the manager's order, which Refresh relies on.
    /// </summary>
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
        for (int i = 0; i < rewardItems.Count; i++)
        {
            rewardItems[i].Object.Active = Gifts.IsTaken(i);
            rewardItems[i].Show(Gifts.KeyOf(i), Gifts.RewardOf(i));
        }
        bool isThere = today >= 0;
        // NextWaiting is -1 when nothing waits; gift 0 then stands in to keep the index valid, and
        // its reward is not shown.
        Reward reward = Gifts.RewardOf(Math.Max(today, 0));
        (icon.Sprite, mark.Color) = isThere ? (reward.Icon, waitingColor) : (taken, takenColor);
        title.Text = RLM.Translate(isThere ? Gifts.KeyOf(today) : Gifts.IsTaken(last) ? "gifts_all_taken" : "gifts_next");
        about.Text = isThere ? reward.Times(Gifts.Multiplier).Text : "";
        sender.Active = about.Object.Active = take.Object.Active = takeHint.Active = isThere;
        // The sponsor's line is offered while the multiplier is still 1, so one gift is not
        // multiplied twice from here.
        if (isThere && Gifts.Multiplier == 1) multiply.Show(reward.Text);
        else multiply.Off();
        SetListening(false);
        // Focus goes to the close button when take has just been hidden.
        Stage.Interface.Focus.Take((isThere ? take : btnClose).Object.Get<Button>());
    }

    /// <summary>Whoever took it now would have listened for nothing.</summary>
    public void SetListening(bool isListening)
    {
        take.SetInteractable(!isListening);
        multiply.SetInteractable(!isListening);
    }
}
