namespace Kestrum;

/// <summary>The player stands at the balancer and tries to stop the bar in the middle.</summary>
public sealed class StateBalancing(GameWorld world, GameStateMachine sm, WheelBalancerControls machine) : StateBase(sm)
{
    const float CameraSeconds = 0.75f, AfterSuccess = 0.7f;

    Routine? beginning;
    PlayingSound? _sound;
    bool isActive;

    BalancingUIComponents Screen => machine.balancingUI;

    public override Task Enter(CancellationToken token)
    {
        if (isActive) return Task.CompletedTask;
        isActive = true;
        world.attention?.Take(this, Holds.Everything);
        _sound = world.sounds?.Play(machine.wheelBalancer, loop: true);
        machine.SwitchCam(true);
        machine.CloseWheelCover();
        Screen.container.Active = true;
        Screen.minigame.Prepare(world.Data.statsData.wheelsAssembled);
        Screen.minigame.WinCallback = () => beginning = machine.StartRoutine(Enjoy());
        Screen.exitBtn.OverrideMainCallback(Leave);
        Screen.tryBtn.OverrideMainCallback(Screen.minigame.OnTryBtnPressed);
        beginning = machine.StartRoutine(Begin());
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        if (!isActive) return Task.CompletedTask;
        isActive = false;
        world.attention?.GiveBack(this);
        beginning?.Stop();
        _sound?.Stop();
        Screen.minigame.Rest();
        Screen.exitBtn.ClearAllCallbacks();
        Screen.tryBtn.ClearAllCallbacks();
        Screen.container.Active = false;
        machine.OpenWheelCover();
        machine.SwitchCam(false);
        if (Screen.minigame.isWon) machine.wheelBalancerSlot.carPart?.Flags.isBalanced = true;
        return Task.CompletedTask;
    }

    // The bar waits until the view has arrived.
    IEnumerator<Wait> Begin()
    {
        yield return Wait.Seconds(CameraSeconds);
        Screen.minigame.ResumeMovement();
    }

    IEnumerator<Wait> Enjoy()
    {
        SmallPraise.Say("promt_balanced");
        yield return Wait.Seconds(AfterSuccess);
        Leave();
    }

    void Leave()
    {
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateAssembling>();
    }
}
