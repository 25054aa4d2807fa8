namespace Kestrum;

/// <summary>Whoever comes home is paid for what he has reached meanwhile, one goal after another. He need not look for it.</summary>
public sealed class GoalsReached : Component
{
    const float UntilSeen = 1.5f, BetweenTwo = 3;

    [Handed] readonly GameWorld world = null!;
    [Authored] AssemblingRewardNote note = null!;

    protected override void OnEnabled() => StartRoutine(Pay());

    IEnumerator<Wait> Pay()
    {
        // The menu wakes once before anybody sees it.
        while (world.sm?.GetCurrentState is not StateGarageMenu || WorldState.UIInputBlocked) yield return Wait.Frame;
        yield return Wait.RealSeconds(UntilSeen);
        foreach ((string uid, GlobalChallengeConfig goal) in world.challenges.All)
        {
            if (world.challenges.Claim(uid) is not { } reward) continue;
            note.Show(goal.icon, $"{RLM.Translate(uid)}\n{reward.Text}");
            yield return Wait.RealSeconds(BetweenTwo);
        }
    }
}
