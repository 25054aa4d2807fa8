namespace Kestrum;

/// <summary>The player goes through his long aims and collects what he has reached.</summary>
public sealed class StateGlobalChallengesMenu(GameWorld world, GameStateMachine sm, GlobalChallengesUI screen) : ShopState<GlobalChallengesUI>(world, sm, screen)
{
    public override Task Enter(CancellationToken token)
    {
        screen.Claimed = Claim;
        return base.Enter(token);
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
