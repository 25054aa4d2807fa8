/*
 * Registers the states of shop, gifts and goals with the garage's state machine, each with a
 * screen made from its template. Rewards are checked first, and the goals' screen gets ready last,
 * once all three states are registered.
 */
namespace Kestrum;

/// <summary>Brings shop, gifts and goals into the garage.</summary>
public sealed class ShopInGarage : SceneStep
{
    [Authored] Template shop = null!, gifts = null!, goals = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        world.dailyRewards.CheckIfAnyRewardsUnlocked();
        // Taking the handler off first keeps it subscribed just once when this step runs again;
        // removing one that is not there does nothing.
        world.ds.Saving -= world.challenges.Remember;
        world.ds.Saving += world.challenges.Remember;
        GameStateMachine machine = world.sm!;
        machine.RegisterState(new StateShop(world, machine, await Make<ShopUI>(shop)));
        machine.RegisterState(new StateDailyRewardsMenu(world, machine, await Make<DailyRewardsUI>(gifts)));
        GlobalChallengesUI aims = await Make<GlobalChallengesUI>(goals);
        machine.RegisterState(new StateGlobalChallengesMenu(world, machine, aims));
        await aims.GetReady(world);
    }
}
