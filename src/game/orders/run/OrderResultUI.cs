/*
 * Shows how an order ended. Show fills the page from an OrderResult whose money has already been
 * given, then starts Reveal, which drops the rank letter, counts up the pay and at last offers to
 * double it. Leaving goes through Once, which disconnects both buttons first.
 */
namespace Kestrum;

/// <summary>The verdict: the rank large on the left, what was done and what it brings on the right.</summary>
public sealed class OrderResultUI : Component
{
    [Handed] readonly IWithAttention world = null!;
    [Authored] Label rankLetter = null!, time = null!, title = null!, says = null!, agreed = null!, bonus = null!, giftText = null!;
    [Authored] List<OrderStepUI> steps = [];
    [Authored] CountingLabel earned = null!;
    [Authored] Image rankPlate = null!, portrait = null!, giftIcon = null!;
    [Authored] StarsUI stars = null!;
    [Authored] SceneObject sums = null!, gift = null!, aboutNotes = null!, doneBefore = null!;
    [Authored] MyButton btnEndOrder = null!;

    /// <summary>Speaks up when he has seen his own.</summary>
    [Authored] SponsorLine watchAdButton = null!;
    [Authored] SoundID stamped = null!, paid = null!;

    public void Show(RepairOrder order, OrderResult how, Color ofRank, OrderClock clock, Action toGarage)
    {
        (OrderRank rank, float pay, float sure, bool isFirstTime, OnceMore onceMore, Reward? onTop) = how;
        Object.Active = true;
        world.attention?.Take(this, Holds.Everything);
        (rankLetter.Text, rankPlate.Color, portrait.Sprite) = (rank.ToString(), ofRank, order.portrait);
        time.Text = RLM.TranslateInsert2("order_time_of", Clock(clock.SecondsSpent), Clock(clock.SecondsAllowed));
        title.Text = RLM.Translate($"{order.id}_car");
        // The key is the order's id and its rank in lower case, so rank B ends in _b.
        says.Text = RLM.Translate($"{order.id}_{rank}".ToLowerInvariant());
        for (int i = 0; i < steps.Count; i++)
        {
            steps[i].Object.Active = i < order.steps.Count;
            if (steps[i].Object.Active) steps[i].Show(order, i, isDone: true, isNow: false, found: 0);
        }
        stars.Show(order.difficulty);

        sums.Active = isFirstTime;
        doneBefore.Active = !isFirstTime;
        agreed.Text = Money(sure);
        // The bonus is what the rank brings above the agreed sum: 1200 with 1000 agreed shows
        // +200, and equal sums hide the line.
        bonus.Object.Parent!.Active = pay > sure;
        bonus.Text = $"+{Money(pay - sure)}";
        gift.Active = onTop != null;
        aboutNotes.Active = onTop is { hints: > 0 };
        if (onTop != null) (giftIcon.Sprite, giftText.Text) = (onTop.Icon, onTop.Text.Replace("\n", ", "));
        earned.SetNow(0);
        StartRoutine(Reveal(pay));

        btnEndOrder.OverrideMainCallback(Once(toGarage));
        // Stays hidden until Reveal has finished counting, so a job that pays nothing never gets
        // the offer.
        watchAdButton.Off();
        watchAdButton.OverrideMainCallback(() => onceMore.Ask("double_order_reward", () =>
        {
            // The answer can come after the page is gone, and then there is nothing left to
            // update. The count below only shows the doubled sum.
            if (!this.IsAlive()) return;
            watchAdButton.ShowGiven();
            earned.CountTo(2 * pay);
        }));
    }

    /// <summary>First the verdict comes down like a stamp, then the money is counted.</summary>
    IEnumerator<Wait> Reveal(float pay)
    {
        const float Fall = 0.2f, From = 2.6f, Pause = 0.25f, Counting = 0.8f;
        Transform letter = rankLetter.Transform;
        yield return Wait.For(AnimationCoroutines.Over(Stage.Clock, Fall, share =>
        {
            // Squaring makes the fall speed up: halfway through, the scale is still 2.6 - 1.6 *
            // 0.25 = 2.2.
            letter.LocalScale = new Vector3(float.Lerp(From, 1, share * share));
            MiscUtils.SetAlpha(rankLetter, share);
        }, isRealTime: true));
        SoundManager.Inst?.Play(stamped, loop: false);
        yield return Wait.RealSeconds(Pause);
        earned.CountTo(pay);
        // A repeated job pays 0 and ends here, without the sound and the offer.
        if (pay <= 0) yield break;
        yield return Wait.RealSeconds(Counting);
        SoundManager.Inst?.Play(paid, loop: false);
        watchAdButton.Show($"+{Money(pay)}");
    }

    /// <summary>
    /// Clearing comes before the action, so a second press cannot run it again, nor can a doubling
    /// be asked for on the way out.
    /// </summary>
    Action Once(Action action) => () =>
    {
        btnEndOrder.ClearAllCallbacks();
        watchAdButton.ClearAllCallbacks();
        action();
    };

    static string Money(float amount) => amount.ToString("N0", RLM.Culture);
    /// <summary>
    /// The cast drops the fraction before dividing: 125.7 seconds become 125, shown as 02:05.
    /// </summary>
    static string Clock(float seconds) => $"{(int)seconds / 60:00}:{(int)seconds % 60:00}";
}
