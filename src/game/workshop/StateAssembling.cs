namespace Kestrum;

/// <summary>The player walks about the workshop and works with his hands.</summary>
public sealed class StateAssembling(GameWorld world, GameStateMachine sm) : StateOnFoot(sm)
{
    readonly SubstatePourLiquid subStateLiquid = new();

    /// <summary>He stood at a machine with a screen and a view of its own when something else lay over it.</summary>
    bool isAtMachine;

    AssemblingScene Scene => world.assemblingScene!;

    public override Task Enter(CancellationToken token)
    {
        WorldState.Arrive();
        if (WorldState.GameMode == EGameMode.FreeDrive) WorldState.Do(this, EGameMode.Assembling); // only driving makes thirsty
        if (!isAtMachine)
        {
            world.playerCamera!.SetFpsCamera();
            Scene.assemblingUI?.Show();
        }
        world.player!.Activate();
        PlayerMessages.Self?.SetBottomPosition();
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        WorldState.LetGo(this);
        isAtMachine = _sm.IsCovered(this) && Scene.assemblingUI is { Object.Active: false };
        Scene.assemblingUI?.Close();
        return Task.CompletedTask;
    }

    public void EnterLiquidPouring()
    {
        Scene.assemblingUI?.Close();
        try
        {
            Stage.Current.Tasks.Forget(subStateLiquid.Enter(world, ExitedLiquidPouring));
        }
        catch (Exception exception)
        {
            // Whatever is missing at that tank, the player can still walk away from it.
            Clog.LogException(exception);
            world.pouring.pouringContext.isInPouringMode = false;
            ExitedLiquidPouring();
        }
    }

    void ExitedLiquidPouring()
    {
        WorldState.LetGo(subStateLiquid);
        Scene.assemblingUI?.Show();
    }
}
