namespace Kestrum;

/// <summary>
/// The player stands at the balancer and tries to stop the weight at the top. Once he has hit it he has the feel for it:
/// the other wheels that lie about are balanced as well, and the one that he brought is in his hands as soon as he sees them again.
/// </summary>
public sealed class StateBalancing(GameWorld world, GameStateMachine sm, WheelBalancerControls machine) : StateBase(sm)
{
    const float CameraSeconds = 0.75f, AfterSuccess = 1.05f, WithinReach = 15;

    Routine? running;
    bool isActive;

    BalancingUIComponents Screen => machine.balancingUI;
    WheelBalancerSlot Shaft => machine.wheelBalancerSlot;

    public override Task Enter(CancellationToken token)
    {
        if (isActive) return Task.CompletedTask;
        isActive = true;
        world.attention?.Take(this, Holds.Everything);
        PlayerMessages.Self?.SetTopPosition(); // below is what it weighs
        machine.SwitchCam(true);
        Screen.container.Active = true;
        Screen.key.Refresh(); // a finger sees no key
        Screen.minigame.Stopped += Stop;
        Screen.exitBtn.OverrideMainCallback(Leave);
        Screen.tryBtn.OverrideMainCallback(Screen.minigame.OnTryBtnPressed);
        Screen.touch.Down.Add(OnTouch);
        running = machine.StartRoutine(Begin());
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        if (!isActive) return Task.CompletedTask;
        isActive = false;
        world.attention?.GiveBack(this);
        PlayerMessages.Self?.SetBottomPosition();
        running?.Stop();
        Screen.minigame.Stopped -= Stop;
        Screen.minigame.Rest();
        machine.rollingWheel.End();
        world.player?.animator?.StopWorkingFromNear();
        Screen.exitBtn.ClearAllCallbacks();
        Screen.tryBtn.ClearAllCallbacks();
        Screen.touch.Down.Remove(OnTouch);
        Screen.container.Active = false;
        machine.OpenWheelCover();
        machine.SwitchCam(false);
        if (Screen.minigame.isWon && Shaft.carPart is { } wheel)
        {
            wheel.Flags.isBalanced = true;
            if (world.player is { } player) player.StartRoutine(HandOver(player, wheel));
            if (BalanceTheRest()) SmallPraise.Say("balance_by_heart");
        }
        return Task.CompletedTask;
    }

    // The wheel waits until the view has arrived.
    IEnumerator<Wait> Begin()
    {
        machine.CloseWheelCover();
        Screen.title.TranslatePrintWithReplace("marker_balance", RLM.Translate(Shaft.carPart!.nameId));
        Screen.minigame.Prepare(world.Data.statsData.wheelsAssembled);
        machine.rollingWheel.Begin(Screen.minigame, RimOfWheel.Of(Shaft.carPart.Object, machine.shaft));
        world.player?.animator?.WorkFromNear(machine.rollingWheel.hand);
        yield return Wait.Seconds(CameraSeconds);
        Screen.minigame.ResumeMovement();
    }

    void OnTouch(Pointer finger) => Screen.minigame.OnTryBtnPressed();

    void Stop(bool inGreen)
    {
        if (inGreen) running = machine.StartRoutine(Enjoy());
    }

    IEnumerator<Wait> Enjoy()
    {
        machine.OpenWheelCover();
        yield return Wait.Seconds(AfterSuccess);
        Leave();
    }

    /// <summary>Nobody has to watch it. True when there were others.</summary>
    bool BalanceTheRest()
    {
        bool wereOthers = false;
        foreach (string place in GameConstants.WheelsRootIds)
            if (world.mainCarView?.Assembler?.GetCurrentPart(place) is { Flags: { IsInstalled: false, isBalanced: false, broken: false }, Object: { ActiveInTree: true, Parent: null } } wheel
                && Vector3.Distance(wheel.Transform.Position, machine.Transform.Position) < WithinReach)
                wheel.Flags.isBalanced = wereOthers = true;
        return wereOthers;
    }

    /// <summary>Once he sees through his own eyes: on its way there the view would fly through it. Whoever turns to something else finds it on the machine.</summary>
    IEnumerator<Wait> HandOver(PlayerController player, MainCarPart wheel)
    {
        while (!player.camera.IsAtEyes && player.DoMove && !player.state.HoldsSomething()) yield return Wait.Frame;
        if (Shaft.carPart == wheel && player.DoMove && !player.state.HoldsSomething()) player.Hands.PutIntoHand(wheel);
    }

    void Leave()
    {
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateAssembling>();
    }
}
