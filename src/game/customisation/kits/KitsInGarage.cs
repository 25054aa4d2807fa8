namespace Kestrum;

/// <summary>Brings the kit shop, and how a car stands on its wheels, into the garage.</summary>
[Needs<GarageEntryPoint>]
public sealed class KitsInGarage : SceneStep
{
    const int QuietMilliseconds = 1500;

    [Authored, MainField] List<SceneObject> inTheWay = [];

    public override Task Run(GameWorld world, CancellationToken token)
    {
        GameStateMachine machine = world.sm!;
        CarOnShow onShow = Object.Get<GarageEntryPoint>()!.OnShow;
        machine.RegisterState(new StateBodyKitsShop(world, machine, onShow, new ThingsInTheWay(inTheWay)));
        machine.RegisterState(new StateWheelSettings(world, machine, onShow, new ThingsInTheWay(inTheWay)));
        Stage.Tasks.Forget(LoadAhead(world, onShow, token));
        return Task.CompletedTask;
    }

    /// <summary>While the player looks round, so that the first part he tries on is there at once.</summary>
    async Task LoadAhead(GameWorld world, CarOnShow onShow, CancellationToken token)
    {
        await Stage.Tasks.Delay(QuietMilliseconds, token);
        await onShow.Changing;
        if (!token.IsCancellationRequested && world.mainCarView is { Assembler: { } assembler }) await assembler.Kits.LoadModels();
    }
}
