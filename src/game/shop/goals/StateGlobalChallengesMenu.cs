namespace Kestrum;

/// <summary>The player goes through his long aims and collects what he has reached.</summary>
public sealed class StateGlobalChallengesMenu(GameWorld world, GameStateMachine sm, GlobalChallengesUI screen) : ShopState<GlobalChallengesUI>(world, sm, screen)
{
    public override Task Enter(CancellationToken token)
    {
        screen.Claimed = Claim;
        return base.Enter(token);
    }

    /// <summary>Nobody need come back for what he has read.</summary>
    public override Task Exit(CancellationToken token)
    {
        if (world.challenges.All.Keys.Count(uid => world.challenges.Claim(uid) != null) > 0) world.sceneService.SaveGame();
        return base.Exit(token);
    }

    void Claim(string uid)
    {
        if (world.challenges.Claim(uid) is not { } reward) return;
        world.sceneService.SaveGame();
        screen.ShowGained(reward);
        screen.Refresh();
        screen.FocusOnNext();
    }
}
