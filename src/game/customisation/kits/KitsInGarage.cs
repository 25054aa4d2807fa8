namespace Kestrum;

/// <summary>Brings the kit shop, and how a car stands on its wheels, into the garage.</summary>
[Needs<GarageEntryPoint>]
public sealed class KitsInGarage : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        GameStateMachine machine = world.sm!;
        CarOnShow onShow = Object.Get<GarageEntryPoint>()!.OnShow;
        machine.RegisterState(new StateBodyKitsShop(world, machine, onShow));
        machine.RegisterState(new StateWheelSettings(world, machine, onShow));
        return Task.CompletedTask;
    }
}
