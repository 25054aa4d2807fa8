namespace Kestrum;

/// <summary>The player looks at what lies at his door.</summary>
public sealed class StateDailyRewardsMenu(GameWorld world, GameStateMachine sm, DailyRewardsUI screen) : ShopState<DailyRewardsUI>(world, sm, screen)
{
    readonly SponsorCards sponsor = new(world.gameInit);
    bool isListening;

    public override Task Enter(CancellationToken token)
    {
        world.dailyRewards.CheckIfAnyRewardsUnlocked();
        screen.take.AddMainCallback(Take);
        screen.multiply.AddMainCallback(Multiply);
        return base.Enter(token);
    }

    /// <summary>Whoever has looked at something does not leave it out in the rain.</summary>
    public override Task Exit(CancellationToken token)
    {
        if (!isListening && world.dailyRewards.NextWaiting >= 0)
        {
            while (world.dailyRewards.NextWaiting is >= 0 and var left) world.dailyRewards.ClaimReward(left);
            world.sceneService.SaveGame();
        }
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
            if (screen.IsAlive() && screen.Object.ActiveInTree) screen.Refresh();
        });
        screen.SetListening(isListening);
    }
}
