namespace Kestrum;

/// <summary>Leads the player from a canister in his hands to a full tank. What happens at the tank is <see cref="SubstatePourLiquid"/>.</summary>
public sealed class Pouring(GameWorld world, PlayerController player) : ILiving
{
    const int FramesBetweenPourSteps = 5;

    /// <summary>In meters: from a car that stands farther off nobody goes back for the funnel, and it has come along with the canister.</summary>
    const float AcrossRoom = 15;

    /// <summary>In meters, from him to the filler.</summary>
    const float Reach = 3;

    public readonly LiquidPourContext pouringContext = new();
    Routine? leading;

    /// <summary>Or the world would hold on to the workshop by its player.</summary>
    public bool IsDestroyed => player.IsDestroyed;

    AssemblingScene? Workshop => world.assemblingScene;
    CarTanks? Tanks => player.car?.Tanks;

    public bool HasFunnelAlong => player.car is { } car && world.fuelFunnel is { slot: null, prop.isHeld: false } funnel && funnel.IsAlive() && (funnel.Transform.Position - car.Transform.Position).XZDistance2() > AcrossRoom * AcrossRoom;

    /// <summary>The tank that is meant by what he looks at.</summary>
    public CarLiquidTank? FindTank(LiquidCanister canister, Entity seen) => seen switch
    {
        CarLiquidTank tank => tank,
        FuelFunnel or CarFuelSlot { connectedEntity: FuelFunnel } => canister.liquidType == ECarLiquidType.Fuel ? Tanks?.tankFuel : null,
        MainCarPart part => Tanks is { } tanks && tanks.TryGetLiquidTankForPart(part, out CarLiquidTank? tank) ? tank : null,
        _ => null,
    };

    /// <summary>What he goes to with it: a shut lid, the funnel that is missing, the tank, or the counter that fills it again.</summary>
    public Entity? FindNext(LiquidCanister canister)
    {
        ECarLiquidType type = canister.liquidType;
        if (canister.LeftAmount01() <= 0) return world.refillShop?.FindSlotForCanister(type);
        if (Tanks is not { } tanks || tanks.GetTank(type) is not { IsFull: false, carPart: null or { Flags.IsInstalled: true } } tank || type == ECarLiquidType.Oil && tanks.IsOilOld()) return null;
        if (type != ECarLiquidType.Fuel) return tanks.ShutLidOver(tank) ?? tank.carPart ?? (Entity)tank;
        return tanks.fuelSlot is { door: { Flags: { IsInstalled: true, isOpen: false } } flap } ? flap : tanks.HasFuelFunnel() || HasFunnelAlong ? tanks.fuelSlot : world.fuelFunnel;
    }

    public void StartPouringSequence(ECarLiquidType type)
    {
        pouringContext.SetStepsForType(type);
        (pouringContext.isActive, pouringContext.stepIndex) = (true, -1);
        UpdatePourLiquidSteps();
        Workshop?.liquidPouringUI?.ShowStepsForSequence(pouringContext);
        leading?.Stop();
        leading = player.StartRoutine(Lead());
    }

    public void StopPouringSequence()
    {
        leading?.Stop();
        if (pouringContext.isActive && pouringContext.stepIndex >= 0) Guide(pouringContext.CurrentSteps[pouringContext.stepIndex].type, false);
        (pouringContext.isActive, pouringContext.isInPouringMode, pouringContext.stepIndex) = (false, false, 0);
        Workshop?.liquidPouringUI?.HideAndReset();
    }

    /// <summary>A few times a second is enough for a list.</summary>
    IEnumerator<Wait> Lead()
    {
        while (true)
        {
            yield return Wait.Frame;
            if (player.Stage.Clock.Frame % FramesBetweenPourSteps == 0) UpdatePourLiquidSteps();
        }
    }

    void UpdatePourLiquidSteps()
    {
        if (pouringContext.liquidType == ECarLiquidType.Fuel && HasFunnelAlong) HangFunnel(world.fuelFunnel!);
        int before = pouringContext.stepIndex, now = pouringContext.Evaluate(CheckPourStepCompleted);
        if (now == before) return;
        pouringContext.stepIndex = now;
        if (before >= 0) Guide(pouringContext.CurrentSteps[before].type, false);
        if (now >= 0) Guide(pouringContext.CurrentSteps[now].type, true);
    }

    void HangFunnel(FuelFunnel funnel)
    {
        if (Tanks?.fuelSlot is not { door: null or { Flags: { IsInstalled: false } or { isOpen: true } } } filler || !filler.IsEmpty() || Vector3.Distance(filler.Transform.Position, player.Transform.Position) > Reach) return;
        funnel.prop.WarpTo(player.holdingPoint.Position);
        funnel.PutIntoSlot(filler);
        player.world.asmSounds?.PlayNozzleInserted();
    }

    bool CheckPourStepCompleted(EPourStepType stepType) => stepType switch
    {
        EPourStepType.BringCanToTank => pouringContext.isInPouringMode,
        EPourStepType.Pour => false,
        EPourStepType.OpenCanCap => pouringContext.canister?.cap is not { isOpen: false },
        EPourStepType.OpenTankCap => pouringContext.tank?.cap is not { isOpen: false },
        EPourStepType.RaiseLift => Workshop?.liftView?.IsAtHighPos() != false,
        EPourStepType.LowerLift => Workshop?.liftView?.IsAtLowPos() != false,
        EPourStepType.DrainOldLiquid => Tanks?.IsOilOld() != true,
        EPourStepType.AddFunnel => Tanks?.HasFuelFunnel() == true || HasFunnelAlong,
        _ => true,
    };

    void Guide(EPourStepType step, bool on)
    {
        switch (step)
        {
            case EPourStepType.BringCanToTank: Tanks?.HighlightLiquidTank(pouringContext.liquidType, on); break;
            case EPourStepType.DrainOldLiquid: Tanks?.HighlightDrainage(pouringContext.liquidType, on); break;
            case EPourStepType.AddFunnel: world.fuelFunnel?.Highlight(on); break;
        }
    }
}
