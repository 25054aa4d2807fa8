/*
 * Turns commands, grabs and drops into work with the wheel balancer, drainage cap, battery
 * booster, engine hoist, refill shop and liquid canisters. AddMachineCommands ties commands to
 * handlers, which look at what is held and what is seen before they act. Grabbing a canister fills
 * state.pouringContext, which the pouring methods share: StartPouringSequence opens the list of
 * steps, CheckPouring evaluates it again while it is active, and StopPouringSequence closes it.
 * Guide moves the highlights along with the current step.
 */
namespace Kestrum;

/// <summary>The workshop's machines, as the player works them.</summary>
public sealed partial class PlayerController
{
    /// <summary>
    /// Counted in frames, not seconds: at 60 frames a second the steps are checked 12 times a
    /// second, at 30 only 6 times.
    /// </summary>
    const int FramesBetweenPourSteps = 5;

    /// <summary>
    /// Read afresh at each use and null while there is no such scene, so whatever hangs on it has
    /// to cope with null.
    /// </summary>
    AssemblingScene? Asm => world.assemblingScene;

    /// <summary>The thing in pieces that he stands before.</summary>
    [NotAuthored] public AssembledProp? NearestProp { get; private set; }

    void AddMachineCommands()
    {
        actionsMap[ECommand.AttachWheelToBalancer] = CommandAttachToWheelBalancer;
        actionsMap[ECommand.RemoveDrainageCap] = CommandRemoveDrainageCap;
        actionsMap[ECommand.PourLiquidToTank] = CommandStartPouringLiquid;
        actionsMap[ECommand.BeginCharging] = CommandConnectBooster;
        // Does nothing unless he looks at a booster; the other handlers guard themselves in the
        // same way.
        actionsMap[ECommand.SpeedUpProcess] = () => (state.entLookAt as BatteryBooster)?.SpeedUp();
    }

    /// <summary>True for what needs more than a hand.</summary>
    bool GrabMachine(Entity seen)
    {
        switch (seen)
        {
            case LiquidCanister canister: GrabCanister(canister); return true;
            case BatteryBooster booster: GrabBooster(booster); return true;
            case EngineHoistView hoist: GrabHoist(hoist); return true;
            // A part is only freed from the balancer's slot here; false tells the caller that the
            // grab itself is still to be done.
            case MainCarPart part: Asm?.wheelBalancerControls?.wheelBalancerSlot.RemoveIfPlaced(part); return false;
            default: return false;
        }
    }

    /// <summary>Some refuse to be let go where they are.</summary>
    bool DropMachine(Entity held, out bool isKept)
    {
        isKept = false;
        switch (held)
        {
            case LiquidCanister canister:
                canister.CheckWeightAndThrow();
                car?.Tanks.DisableAllLiquidHighlights();
                // Clears the highlight of the current step and the list, which would otherwise
                // outlast the canister in his hands.
                StopPouringSequence(false);
                return true;
            case BatteryBooster booster:
                booster.Drop();
                car?.Engine.battery?.SwitchOutline(false);
                return true;
            case EngineHoistView:
                // Kept only on a clear false from DropHoist: without a stand system the comparison
                // is null == false, which is false, and the hoist counts as let go.
                isKept = Asm?.standSystem?.DropHoist(car!) == false;
                return true;
            default: return false;
        }
    }

    void Refill(GenericItemSlot slot)
    {
        if (world.refillShop is not { } shop) return;
        // A held part is tried as a bottle and nothing else: this branch returns either way and
        // never reaches the canister below.
        if (state.HeldPart is { } bottle)
        {
            if (!shop.TryPlaceNitroAt(slot, bottle)) return;
            SetHeldPartNull();
            // The hand is empty by now, so the assembler is handed the bottle itself and cannot be
            // left to look it up in the state.
            assembler?.OnResetHeldPart(bottle);
            return;
        }
        if (!state.IsHolding(out LiquidCanister? canister) || !shop.TryPlaceAt(slot, canister)) return;
        StopPouringSequence(false);
        SetHoldNothing();
    }

    /// <summary>Begins to put together what he stands before, unless it is whole.</summary>
    public void TryInteractProp(AssembledProp prop)
    {
        if (prop.IsFullyAssembled() || sm?.GetCurrentState is not StateAssembling) return;
        // Set before the new layer is entered, so that the prop is already known when that state
        // begins.
        NearestProp = prop;
        sm.EnterOnNewLayer<StateInteractiveProp>();
    }

    void CommandAttachToWheelBalancer()
    {
        if (state.entLookAt is not WheelBalancerSlot slot || state.HeldPart is not { } wheel) return;
        if (slot.isWheelAttached)
        {
            Say("prompt_no_wheel_attached", 1);
            return;
        }
        SetHeldPartNull();
        slot.Attach(wheel);
        world.asmSounds?.PlayInstalled3();
        assembler?.OnResetHeldPart(wheel);
        if (Asm?.wheelBalancerControls is not { } machine) return;
        machine.ToggleVisualization(false);
        // A wheel that comes in balanced has its minigame marked as done at once.
        if (wheel.Flags.isBalanced) machine.balancingUI.minigame.SetStatus(true);
    }

    void CommandRemoveDrainageCap()
    {
        if (WorldState.AssembleBlocked || state.entLookAt is not DrainageCap plug) return;
        // Has to come before the check below, which then accepts a wrench from the belt as well as
        // one already in his hands.
        TakeWrenchFromBelt();
        if (!state.IsHolding(out Wrench? wrench))
        {
            Say("prompt_wrench_required", 1);
            return;
        }
        car?.Tanks.DrainLiquid(plug.liquidType);
        // PutWrenchBack is handed over only if the wrench came from the belt; one that he already
        // held stays in his hands.
        wrench.AnimateRotation(null, isFromBelt ? PutWrenchBack : null);
        world.asmSounds?.PlayScrewInstalled();
    }

    // Booster

    void CommandConnectBooster()
    {
        if (!state.IsHolding(out BatteryBooster? booster) || car is not { Engine.battery: { } battery }) return;
        // Asked before the check of what he looks at, so with a running engine he gets this
        // message wherever he looks.
        if (car.State.engineRunning)
        {
            Say("msg_cant_connect_booster");
            return;
        }
        if (state.entLookAt != battery.carPart) return;
        battery.SwitchOutline(false);
        booster.ConnectToCar(car, Transform);
        SetHoldNothing();
    }

    void GrabBooster(BatteryBooster booster)
    {
        booster.Pickup(holdingPoint);
        // The outline shows where the booster belongs; both DropMachine and CommandConnectBooster
        // have to switch it off again.
        car?.Engine.battery?.SwitchOutline(true);
        SetHeldEntityMain(booster);
        animator?.PlayGrabToIdle(booster.prop);
    }

    void GrabHoist(EngineHoistView hoist)
    {
        // Without a car or a stand system nothing is picked up, yet GrabMachine still reports the
        // hoist as dealt with.
        if (car == null || Asm?.standSystem is not { } system) return;
        // SetHoldNothing goes along as a callback, so the stand system can empty his hands itself.
        system.PickupHoist(holdingPointNoLean, car, SetHoldNothing);
        SetHeldEntityMain(hoist);
        if (hoist.hands is { } handle) animator?.PlayHoldHandle(handle);
    }

    // Liquids

    /// <summary>The tank that is meant by what he looks at.</summary>
    internal CarLiquidTank? FindTank(LiquidCanister canister, Entity seen) => seen switch
    {
        CarLiquidTank tank => tank,
        FuelFunnel or CarFuelSlot { connectedEntity: FuelFunnel } => canister.liquidType == ECarLiquidType.Fuel ? car?.Tanks.tankFuel : null,
        MainCarPart part => car != null && car.Tanks.TryGetLiquidTankForPart(part, out CarLiquidTank? tank) ? tank : null,
        _ => null,
    };

    void GrabCanister(LiquidCanister canister)
    {
        // Must be set before the sequence starts, because the first evaluation already reads this
        // canister's cap.
        state.pouringContext.canister = canister;
        canister.PickUp(holdingPoint);
        SetHeldEntityMain(canister);
        animator?.PlayGrabToIdle(canister.prop);
        world.happenings.Tell(What.CanisterTaken, canister.liquidType.ToString());
        if (assembler?.Upkeep.CanStartPouringSequence(canister.liquidType) == true) StartPouringSequence(canister.liquidType);
        else Say("msg_install_ness_part");
    }

    /// <summary>
    /// Starts at step -1, which stands for no step shown yet. If Evaluate then gives 0, that
    /// differs from -1 and the first step is highlighted; starting at 0 would look like no change
    /// and leave it dark.
    /// </summary>
    public void StartPouringSequence(ECarLiquidType type)
    {
        LiquidPourContext pouring = state.pouringContext;
        pouring.SetStepsForType(type);
        (pouring.isActive, pouring.stepIndex) = (true, -1);
        UpdatePourLiquidSteps();
        Asm?.liquidPouringUI?.ShowStepsForSequence(pouring);
    }

    public void StopPouringSequence(bool withDelay)
    {
        LiquidPourContext pouring = state.pouringContext;
        // Runs before the index is reset, while it still names the highlighted step. After a stop
        // the index is 0 but isActive is false, so a second stop leaves the steps alone.
        if (pouring.isActive && pouring.stepIndex >= 0) Guide(pouring.CurrentSteps[pouring.stepIndex].type, false);
        (pouring.isActive, pouring.isInPouringMode, pouring.stepIndex) = (false, false, 0);
        Asm?.liquidPouringUI?.HideAndReset();
    }

    public void UpdatePourLiquidSteps()
    {
        LiquidPourContext pouring = state.pouringContext;
        int before = pouring.stepIndex, now = pouring.Evaluate(CheckPourStepCompleted);
        // Highlights are touched only when the step changes: going from 1 to 2 switches step 1 off
        // and step 2 on, and a negative index on either side is skipped.
        if (now == before) return;
        pouring.stepIndex = now;
        if (before >= 0) Guide(pouring.CurrentSteps[before].type, false);
        if (now >= 0) Guide(pouring.CurrentSteps[now].type, true);
    }

    /// <summary>
    /// What is missing mostly counts as done: a canister or tank without a cap passes as open, and
    /// without a lift both lift steps pass. AddFunnel is stricter and needs a car that has the
    /// funnel. Pour is never done, so it stays until the sequence is stopped.
    /// </summary>
    public bool CheckPourStepCompleted(EPourStepType stepType) => stepType switch
    {
        EPourStepType.BringCanToTank => state.pouringContext.isInPouringMode,
        EPourStepType.Pour => false,
        EPourStepType.OpenCanCap => state.pouringContext.canister?.cap is not { isOpen: false },
        EPourStepType.OpenTankCap => state.pouringContext.tank?.cap is not { isOpen: false },
        EPourStepType.RaiseLift => Asm?.liftView?.IsAtHighPos() != false,
        EPourStepType.LowerLift => Asm?.liftView?.IsAtLowPos() != false,
        EPourStepType.DrainOldLiquid => car?.Tanks.IsOilOld() != true,
        EPourStepType.AddFunnel => car?.Tanks.HasFuelFunnel() == true,
        _ => true,
    };

    /// <summary>
    /// Only these three steps have something to highlight; for the others the call does nothing.
    /// </summary>
    void Guide(EPourStepType step, bool on)
    {
        switch (step)
        {
            case EPourStepType.BringCanToTank: car?.Tanks.HighlightLiquidTank(state.pouringContext.liquidType, on); break;
            case EPourStepType.DrainOldLiquid: car?.Tanks.HighlightDrainage(state.pouringContext.liquidType, on); break;
            case EPourStepType.AddFunnel: world.fuelFunnel?.Highlight(on); break;
        }
    }

    void CommandStartPouringLiquid()
    {
        // Needs both a context that is ready and the assembling state on top; otherwise the press
        // is ignored.
        if (state.pouringContext.CanPourNow() && sm?.GetCurrentState is StateAssembling assembling) assembling.EnterLiquidPouring();
    }

    /// <summary>A few times a second is enough for a list.</summary>
    void CheckPouring()
    {
        if (state.pouringContext.isActive && Stage.Clock.Frame % FramesBetweenPourSteps == 0) UpdatePourLiquidSteps();
    }
}
