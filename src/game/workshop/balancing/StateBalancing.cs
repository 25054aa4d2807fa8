namespace Kestrum;

/// <summary>
/// The player stands at the balancer and tries to stop the bar in the middle. Whoever stands there anyway does his other
/// loose wheels as well: they come by themselves and lie again where they lay, and the one that he brought is in his hands.
/// Once he has hit the middle he has the feel for it, and the others are done as they come.
/// </summary>
public sealed class StateBalancing(GameWorld world, GameStateMachine sm, WheelBalancerControls machine) : StateBase(sm)
{
    const float CameraSeconds = 0.75f, AfterSuccess = 0.5f, ByHeart = 0.4f, WithinReach = 15;

    Routine? running;
    PlayingSound? _sound;
    (Vector3 Place, Quaternion Turn)? fetched;
    MainCarPart? brought;
    bool isActive, hasFeel;

    BalancingUIComponents Screen => machine.balancingUI;
    WheelBalancerSlot Shaft => machine.wheelBalancerSlot;

    public override Task Enter(CancellationToken token)
    {
        if (isActive) return Task.CompletedTask;
        (isActive, hasFeel) = (true, false);
        world.attention?.Take(this, Holds.Everything);
        PlayerMessages.Self?.SetTopPosition(); // below is the bar
        _sound = world.sounds?.Play(machine.wheelBalancer, loop: true);
        machine.SwitchCam(true);
        Screen.container.Active = true;
        Screen.AskForPress(true);
        Screen.minigame.WinCallback = () => running = machine.StartRoutine(Enjoy());
        Screen.exitBtn.OverrideMainCallback(Leave);
        Screen.tryBtn.OverrideMainCallback(Screen.minigame.OnTryBtnPressed);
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
        _sound?.Stop();
        Screen.minigame.Rest();
        Screen.exitBtn.ClearAllCallbacks();
        Screen.tryBtn.ClearAllCallbacks();
        Screen.container.Active = false;
        machine.OpenWheelCover();
        machine.SwitchCam(false);
        if (hasFeel) DoTheRest();
        if (Shaft.carPart is { Flags.isBalanced: true } || fetched != null) ClearShaft();
        if (brought.IsAlive())
        {
            brought.Object.Active = true;
            world.player?.Hands.PutIntoHand(brought);
        }
        brought = null;
        return Task.CompletedTask;
    }

    // The bar waits until the view has arrived.
    IEnumerator<Wait> Begin()
    {
        machine.CloseWheelCover();
        Screen.title.TranslatePrintWithReplace("marker_balance", RLM.Translate(Shaft.carPart!.nameId));
        Screen.minigame.Prepare(world.Data.statsData.wheelsAssembled);
        yield return Wait.Seconds(CameraSeconds);
        Screen.minigame.ResumeMovement();
    }

    IEnumerator<Wait> Enjoy()
    {
        Shaft.carPart?.Flags.isBalanced = hasFeel = true;
        SmallPraise.Say("promt_balanced");
        machine.OpenWheelCover();
        yield return Wait.Seconds(AfterSuccess);
        if (FindNext() is not { } next)
        {
            Leave();
            yield break;
        }
        yield return Wait.For(Shaft.Slide(on: false));
        ClearShaft();
        fetched = (next.Transform.Position, next.Transform.Rotation);
        Shaft.Attach(next);
        // "Balanced" was said of the one before.
        Screen.minigame.ClearResults();
        Screen.AskForPress(false);
        yield return Wait.For(Shaft.Slide(on: true));
        machine.CloseWheelCover();
        yield return Wait.Seconds(ByHeart);
        Screen.minigame.SetStatus(hit: true);
        yield return Wait.For(Enjoy());
    }

    /// <summary>Nobody has to watch it.</summary>
    void DoTheRest()
    {
        Shaft.carPart?.Flags.isBalanced = true;
        while (FindNext() is { } wheel) wheel.Flags.isBalanced = true;
    }

    MainCarPart? FindNext()
    {
        foreach (string place in GameConstants.WheelsRootIds)
            if (world.mainCarView?.Assembler?.GetCurrentPart(place) is { Flags: { IsInstalled: false, isBalanced: false, broken: false }, Object: { ActiveInTree: true, Parent: null } } wheel
                && Vector3.Distance(wheel.Transform.Position, machine.Transform.Position) < WithinReach)
                return wheel;
        return null;
    }

    /// <summary>What he brought goes into his hands as soon as he leaves: held meanwhile, it would float before the machine.</summary>
    void ClearShaft()
    {
        if (Shaft.carPart is { } wheel && wheel.IsAlive())
        {
            Shaft.RemoveIfPlaced(wheel);
            if (fetched is { } lay) wheel.heldPart.PlaceAsDetached(lay.Place, lay.Turn);
            else (brought = wheel).Object.Active = false;
        }
        fetched = null;
    }

    void Leave()
    {
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateAssembling>();
    }
}
