namespace Kestrum;

/// <summary>Whoever comes home is paid for what he has reached meanwhile, one goal after another. He need not look for it.</summary>
public sealed class GoalsReached : Component
{
    const float UntilSeen = 1.5f, BetweenTwo = 3, ToRead = 2.5f;

    [Handed] readonly GameWorld world = null!;
    [Authored] AssemblingRewardNote note = null!;
    [Authored] Sprite done = null!;

    /// <summary>On the way to the goals, until it is his.</summary>
    [Authored] Label waiting = null!;

    (string Goal, float Money, double Until) unread;

    bool IsSeen => world.sm?.GetCurrentState is StateGarageMenu && !WorldState.UIInputBlocked;

    protected override void OnEnabled() => StartRoutine(Pay());

    /// <summary>Where he goes on to, he would else find more money than he had, and no reason.</summary>
    protected override void OnDisabled()
    {
        if (unread.Money > 0 && Stage.Clock.RealSeconds < unread.Until) world.purse.TellLater(unread.Money, RLM.Translate(unread.Goal));
        unread = default;
    }

    IEnumerator<Wait> Pay()
    {
        // The menu wakes once before anybody sees it.
        while (!IsSeen) yield return Wait.Frame;
        ShowWaiting();
        foreach (string uid in world.challenges.All.Keys)
        {
            if (world.challenges.StateOf(uid) != EGoalState.Reached) continue;
            // Whoever goes on at once is paid when he comes back, and reads what for.
            for (float seen = 0; seen < UntilSeen; seen = IsSeen ? seen + Stage.Clock.RealFrameSeconds : 0) yield return Wait.Frame;
            if (world.challenges.Claim(uid) is not { } reward) continue;
            ShowWaiting();
            // A goal is worded as something to do, so the sign and the last line have to say that it is done.
            note.Show(done, $"{RLM.Translate(uid)}\n{RLM.Translate("goals_claimed")} · {reward.Text}");
            unread = (uid, reward.money, Stage.Clock.RealSeconds + ToRead);
            yield return Wait.RealSeconds(BetweenTwo);
        }
    }

    void ShowWaiting()
    {
        float money = world.challenges.All.Sum(goal => world.challenges.StateOf(goal.Key) == EGoalState.Reached ? goal.Value.reward.money : 0);
        waiting.Text = money > 0 ? $"+{money.ToString("N0", RLM.Culture)}" : "";
    }
}
