namespace Kestrum;

/// <summary>Brings the shop into the workshop and to the wheel. Nobody builds or drives there, so the game waits.</summary>
public sealed class ShopAtWork : SceneStep
{
    [Authored] Template shop = null!;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        world.sm!.RegisterState(new Visit(world, world.sm, shop), HeroUtils.Shop);
        return Task.CompletedTask;
    }

    sealed class Visit(GameWorld world, GameStateMachine sm, Template shop) : StateBase(sm)
    {
        StateShop? inside;

        public override Task Enter(CancellationToken token)
        {
            world.attention?.Take(this, Holds.Everything);
            Stage.Current.Clock.Pause(this);
            return (inside ??= new StateShop(world, _sm, shop.Spawn<ShopUI>()!)).Enter(token);
        }

        public override Task Exit(CancellationToken token)
        {
            Stage.Current.Clock.GoOn(this);
            world.attention?.GiveBack(this);
            return inside!.Exit(token);
        }
    }
}
