/*
 * Runs the work at the tank as a small state machine, from Enter until Return. The UI calls back
 * into it: Twist turns the current cap and moves on once it is open, while Update tilts the
 * canister and moves the liquid frame by frame. Canister and tank are read from the pouring
 * context shared with Pouring, so both must be set before Enter. A state is left through
 * ExitCurrent, which takes back its outline, hint, stream and button.
 */
namespace Kestrum;

/// <summary>A canister at a tank: twist off its cap, then the tank's, then pour until one of them is done.</summary>
public sealed class SubstatePourLiquid : AssemblingSubstate
{
    /// <summary>
    /// None means that nothing is running; Return does nothing then, so a second call is harmless.
    /// </summary>
    enum ESubState { None, CapOnCanister, CapOnTank, Pouring }

    /// <summary>
    /// StreamFrom is a share of the greatest tilt, FullStream the pourAnglePercent from which
    /// liquid is really moved.
    /// </summary>
    const float StreamFrom = 0.8f, FullStream = 0.98f, BetweenCapSounds = 0.4f;
    const float PitchWhenEmpty = 0.85f, PitchRises = 0.45f;

    PlayingSound? _pourSound;
    bool hasPoured;
    double lastTimeCapOpenPlayed;
    ESubState _subState;
    LiquidPourContext _state = null!;
    LiquidPouringUI ui = null!;

    CarDoor? Hood => world.player!.car is { Doors.hood: { Flags.IsInstalled: true } hood } ? hood.door : null;
    LiquidCanister canister => _state.canister!;
    CarLiquidTank tank => _state.tank!;

    public override Task<bool> Enter(GameWorld world, Action exitCallback)
    {
        base.Enter(world, exitCallback);
        _state = world.pouring.pouringContext;
        ui = world.assemblingScene!.liquidPouringUI!;
        WorldState.Do(this, EGameMode.Pouring);
        world.attention?.Take(this, Holds.Everything);

        tank.ShowAndReset();
        Hood?.MakeRoom(true);
        canister.ShowAndReset();
        canister.ToggleLiquidMode(true);
        canister.SetPositionInTank(tank);
        world.asmSounds?.PlayCarPartInstalled();
        canister.prop.TurnOffPhysics();
        canister.prop.SetOutline(false);
        // This is what completes the step BringCanToTank in the list.
        _state.isInPouringMode = true;
        hasPoured = false;
        PlayerMessages.Self?.SetTopPosition(); // below is what to do
        ui.ShowPouringMode(tank.liquidType, Return, Twist, Update);
        // Has to come after ShowPouringMode, which hides the pour button: with no caps to open,
        // this call runs straight on to Pouring and shows that button.
        EnterState(ESubState.CapOnCanister);
        return Task.FromResult(true);
    }

    /// <summary>Leaves with the canister in the hands, wherever it was.</summary>
    void Return()
    {
        if (_subState == ESubState.None) return;
        // Needs the old state to know which cap or stream to end, so it comes before the state is
        // set to None.
        ExitCurrent();
        _subState = ESubState.None;
        _state.isInPouringMode = false;
        ui.HidePouringMode();
        PlayerMessages.Self?.SetBottomPosition();
        tank.Hide();
        Hood?.MakeRoom(false);
        canister.ResetViewState();
        world.player!.Head.LookAtOnce(tank.opening.Position);
        canister.PickUp(world.player.holdingPoint);
        world.player.animator?.WatchFromNear(false);
        world.player.animator?.PlayGrabToIdle(canister.prop);
        world.asmSounds?.PlayCarPartDetached();
        tank.ResetState();
        world.attention?.GiveBack(this);
        // Told only if a stream has started since Enter, not when he merely opened caps and left.
        if (hasPoured) world.happenings.Tell(What.LiquidPoured, canister.liquidType.ToString());
        returnCallback();
    }

    /// <summary>
    /// May call itself through GoOn: for oil with no cap on either side, one call passes through
    /// both cap states and ends in Pouring. The state is therefore set first, as GoOn and
    /// CapToTwist read it.
    /// </summary>
    void EnterState(ESubState next)
    {
        _subState = next;
        switch (next)
        {
            case ESubState.CapOnCanister:
                tank.cameras?.ShowCanisterCap(canister.cap?.Transform.Position ?? canister.spout.Position);
                canister.BringHere();
                ui.capHintTarget = Offer(canister.cap);
                break;
            case ESubState.CapOnTank:
                canister.HoldAside(tank.cameras?.ShowTankCap(tank.Transform.Position));
                ui.capHintTarget = Offer(tank.cap);
                break;
            case ESubState.Pouring:
                tank.cameras?.ShowPour(tank.opening.Position);
                canister.HoldAside(null);
                world.player!.animator?.PlayGrabToIdle(canister.prop);
                world.player!.animator?.PourFromNear(canister.prop);
                ui.ShowPourButton(true);
                ui.UpdateFillAmount(canister.LeftAmount01(), tank.amount01);
                break;
        }
        // One without a cap is open.
        if (next == ESubState.CapOnCanister && canister.cap == null || next == ESubState.CapOnTank && tank.cap == null) GoOn();
    }

    /// <summary>
    /// Must run while _subState still names the state being left, or the wrong cap would lose its
    /// outline and a running stream would go on.
    /// </summary>
    void ExitCurrent()
    {
        CapToTwist?.SetOutline(false);
        ui.capHintTarget = null;
        if (_subState != ESubState.Pouring) return;
        StopStream();
        ui.ShowPourButton(false);
    }

    CanisterCap? CapToTwist => _subState switch { ESubState.CapOnCanister => canister.cap, ESubState.CapOnTank => tank.cap, _ => null };

    Transform? Offer(CanisterCap? cap)
    {
        if (cap == null) return null;
        cap.TurnOn();
        cap.SetOutline(true);
        world.player!.animator?.TwistOff(cap, canister.prop);
        return cap.Transform;
    }

    /// <summary>A drag, in pixels. Whichever way it began to turn, nobody screws it on again.</summary>
    void Twist(float pixels)
    {
        if (CapToTwist is not { } cap) return;
        // The first drag picks the direction, and later ones take the sign of the angle: at -30, a
        // drag of 8 counts as -8.
        cap.Turn((cap.angle == 0 ? pixels : MathF.CopySign(pixels, cap.angle)) * world.upkeep.canisterCapRotSpeed);
        OpenCapSound();
        if (!cap.isOpen) return;
        cap.Object.Active = false;
        world.happenings.Tell(_subState == ESubState.CapOnTank ? What.TankOpened : What.CanisterOpened, canister.liquidType.ToString());
        GoOn();
    }

    /// <summary>
    /// Only a canister cap on something other than fuel leads to the tank's cap; all else leads to
    /// Pouring.
    /// </summary>
    void GoOn()
    {
        ExitCurrent();
        // Fuel goes through the funnel, whose filler has been opened before.
        EnterState(_subState == ESubState.CapOnCanister && canister.liquidType != ECarLiquidType.Fuel ? ESubState.CapOnTank : ESubState.Pouring);
    }

    void Update(bool pours)
    {
        if (_subState != ESubState.Pouring) return;
        (float rest, float greatest) = (tank.canisterAngleMinMax.X, tank.canisterAngleMinMax.Y);
        canister.targetAngle = pours ? greatest : rest;
        // Compared without signs, since a tank may have the canister tilt either way: with a
        // greatest angle of -100 the stream starts at 80 degrees of tilt, whichever the sign.
        bool runs = pours && MathF.Abs(canister.currentAngle) >= StreamFrom * MathF.Abs(greatest);
        if (!runs)
        {
            StopStream();
            return;
        }
        // Runs once for each stream; letting go ends it, and the next press starts the sound anew.
        if (!canister.isPouring)
        {
            canister.StartPouring();
            canister.pourTargetPercent = 1;
            _pourSound = world.asmSounds?.PlayLiquidPour();
            hasPoured = true;
        }
        // The stream is already seen and heard here, but no liters move until it is nearly full.
        if (canister.pourAnglePercent < FullStream) return;

        bool isDone = PourLiquid();
        // Rises from 0.85 in an empty tank through 1.075 at half to 1.3 in a full one.
        _pourSound?.source.Pitch = PitchWhenEmpty + PitchRises * tank.amount01; // the air above it gets shorter
        ui.UpdateFillAmount(canister.LeftAmount01(), tank.amount01);
        ui.ShowWarning(tank.amount01 >= world.upkeep.liquidFillDangerPercent ? 2 : tank.amount01 >= world.upkeep.liquidFillWarningPercent ? 1 : 0);
        if (!isDone) return;
        // Only a finished pour also ends the sequence here; the exit button calls Return alone.
        // StopPouringSequence leaves the tank in the context, so its amount can still be read for
        // the message.
        Return();
        world.pouring.StopPouringSequence();
        if (tank.amount01 >= 1) SmallPraise.Say("praise_full");
        else PlayerMessages.Say("msg_canister_empty");
    }

    void StopStream()
    {
        // Update comes here in each frame without a stream, so a repeated call must do nothing.
        if (!canister.isPouring) return;
        canister.StopPouring();
        _pourSound?.Stop();
        _pourSound = null;
    }

    // A thread squeaks once in a while.
    void OpenCapSound()
    {
        double now = canister.Stage.Clock.RealSeconds;
        // Twist may come every frame, so squeaks are kept at least 0.4 real seconds apart.
        if (now - lastTimeCapOpenPlayed < BetweenCapSounds) return;
        lastTimeCapOpenPlayed = now;
        world.asmSounds?.PlayOpenCanisterCap();
    }

    /// <summary>True when there is nothing left to do.</summary>
    bool PourLiquid()
    {
        // The smallest of what flows in this frame, what is left and what still fits. With 0.01
        // liters due but 0.004 left, 0.004 is added and exactly 0 remains, which ends the pouring.
        float left = canister.GetLeftLiters(), added = Math.Min(canister.pourSpeed * canister.Stage.Clock.RealFrameSeconds, Math.Min(left, tank.GetSpaceLeft()));
        canister.SetLeftLiters(left - added);
        // The tank is filled in the first half of the condition, so swapping the halves would lose
        // the last drop of an emptied canister.
        return tank.AddAmountLiters(added) >= 1 || left - added <= 0;
    }
}
