/*
 * Connects the buttons of DailyRewardsUI with the gifts while the screen is open: Enter unlocks
 * what is due before the screen is drawn, and Exit takes the callbacks off again.
 */
namespace Kestrum;

/// <summary>The player looks at what lies at his door.</summary>
public sealed class StateDailyRewardsMenu(GameWorld world, GameStateMachine sm, DailyRewardsUI screen) : ShopState<DailyRewardsUI>(world, sm, screen)
{
    readonly SponsorCards sponsor = new(world.gameInit);
    /// <summary>
    /// Blocks both buttons' actions while a sponsor is being heard, as a claim would use up the
    /// multiplier too early.
    /// </summary>
    bool isListening;

    public override Task Enter(CancellationToken token)
    {
        world.dailyRewards.CheckIfAnyRewardsUnlocked();
        screen.take.AddMainCallback(Take);
        screen.multiply.AddMainCallback(Multiply);
        return base.Enter(token);
    }

    public override Task Exit(CancellationToken token)
    {
        screen.take.ClearAllCallbacks();
        screen.multiply.ClearAllCallbacks();
        return base.Exit(token);
    }

    void Take()
    {
        if (isListening || world.dailyRewards.NextWaiting is not (>= 0 and var gift) || world.dailyRewards.ClaimReward(gift) is not { } reward) return;
        world.sceneService.SaveGame();
        screen.ShowGained(reward);
        screen.Refresh();
    }

    void Multiply()
    {
        if (isListening) return;
        isListening = true;
        sponsor.Ask("daily_reward_double", hasListened =>
        {
            isListening = false;
            if (hasListened) world.dailyRewards.Multiply();
            // The answer may come after the screen was closed; the multiplier is kept then, but
            // nothing is drawn.
            if (screen.IsAlive() && screen.Object.ActiveInTree) screen.Refresh();
        });
        // Passes the field, not true: if the answer came within Ask, it is false again and the
        // buttons stay usable.
        screen.SetListening(isListening);
    }
}
