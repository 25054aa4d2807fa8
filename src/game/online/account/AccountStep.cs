namespace Kestrum;

/// <summary>Lets the player sign in here, and asks him when another computer has gone on with his garage.</summary>
public sealed class AccountStep : SceneStep
{
    [Authored] Template account = null!, twoGarages = null!;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        GameStateMachine machine = world.sm!;
        machine.RegisterState(new StateAccount(world, machine, await Make<UserSignInUI>(account), await Make<CloudSaveDisplayUI>(twoGarages)));
        if (world.cloudSaveSystem.CurrentSignInMode != ESignInStatus.Not) Stage.Tasks.Forget(Look(world, machine));
    }

    /// <summary>Nobody waits for it. By the time it knows, the player may be elsewhere; then it asks when he comes home.</summary>
    async Task Look(GameWorld world, GameStateMachine machine)
    {
        if (!await world.cloudSaveSystem.HasMovedOn(CancellationToken.None)) return;
        while (this.IsAlive() && (WorldState.UIInputBlocked || machine.GetCurrentState == null)) await Stage.Tasks.NextFrame();
        if (this.IsAlive() && machine.GetCurrentState is StateGarageMenu) machine.EnterOnNewLayer<StateAccount>();
    }
}
