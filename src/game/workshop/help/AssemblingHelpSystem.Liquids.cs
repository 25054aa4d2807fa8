namespace Kestrum;

/// <summary>What a finished car still needs before it drives: charge, fuel, oil, and the rest.</summary>
public sealed partial class AssemblingHelpSystem
{
    const float EnoughToStart = 0.1f, LampIsOn = 0.2f, EmptyCanister = 0.02f, HalfFull = 0.5f;

    /// <summary>While something else is next: where what he carries could be poured in as well.</summary>
    public readonly AssemblingHelpMarker liquidFuelMarker = new(), liquidOilMarker = new(), liquidAntifreezeMarker = new(), liquidWashingFluidMarker = new();

    /// <summary>In seconds: what he was sent for is left to him that long.</summary>
    const double StaysHis = 240;

    double sentToFill = double.NegativeInfinity;
    bool isSending;

    /// <summary>He was told a moment ago to fill something in himself.</summary>
    public bool LeavesFillingToHim => Stage.Clock.Seconds - sentToFill < StaysHis;

    /// <summary>Fitted by his own hands: nobody is sent for what others have left empty.</summary>
    readonly HashSet<MainCarPart> freshTanks = [];

    /// <summary>The one that he was sent to fill, and what he had fitted last by then.</summary>
    (MainCarPart Tank, MainCarPart? Fitted)? askedToFill;

    (ECarLiquidType Type, AssemblingHelpMarker Marker, string Text)[] Liquids => field ??=
    [
        (ECarLiquidType.Fuel, liquidFuelMarker, "marker_low_fuel"), (ECarLiquidType.Oil, liquidOilMarker, "marker_low_oil"),
        (ECarLiquidType.AntiFreeze, liquidAntifreezeMarker, "marker_low_antifreeze"), (ECarLiquidType.WashingFluid, liquidWashingFluidMarker, "marker_low_washer"),
    ];

    /// <summary>False when nothing is missing.</summary>
    bool PointAtNeeds(CarView car)
    {
        bool hasNext = PointAtBattery(car) || player.state.entHeldMain is LiquidCanister held && held.LeftAmount01() < EmptyCanister && PointAtRefill(held.liquidType);
        foreach ((ECarLiquidType type, AssemblingHelpMarker marker, string text) in Liquids)
        {
            bool isLow = NeedsPour(car, type, out CarLiquidTank? tank, out LiquidCanister? canister);
            if (isLow && hasNext && player.state.entHeldMain == canister) marker.Set(EStepHint.PourLiquid, tank!.Transform, text);
            else marker.Off();
            if (isLow && !hasNext) hasNext = PointAtCanister(car, tank!, canister!);
        }
        return hasNext;
    }

    /// <summary>Who has fitted a tank fills it, as long as he is there. If he builds on instead, it can wait until she is to run. Fuel wants a flap, and an engine gets its oil in its car.</summary>
    bool PointAtFreshTank(CarView car)
    {
        foreach ((ECarLiquidType type, _, _) in Liquids)
        {
            if (type == ECarLiquidType.Fuel || !NeedsPour(car, type, out CarLiquidTank? tank, out LiquidCanister? canister) || tank.carPart is not { } part) continue;
            if (part == player.Building.LastFitted) freshTanks.Add(part);
            else if (canister.LeftAmount01() < EmptyCanister) continue;
            if (!freshTanks.Contains(part) || type == ECarLiquidType.Oil && !car.State.engineAttached) continue;
            if (askedToFill?.Tank != part) askedToFill = (part, player.Building.LastFitted);
            if (askedToFill?.Fitted == player.Building.LastFitted) return PointAtCanister(car, tank, canister);
            freshTanks.Remove(part);
        }
        return false;
    }

    /// <summary>An engine that never ran does not start dry, nor by a flat battery, which is charged meanwhile. A clean windshield can wait.</summary>
    bool PointAtNeedsToRun(CarView car)
    {
        if (player.state.entHeldMain is null or BatteryBooster && (PointAtBattery(car) || PointAtCharger(car))) return true;
        foreach ((ECarLiquidType type, _, _) in Liquids)
            if (type != ECarLiquidType.WashingFluid && NeedsPour(car, type, out CarLiquidTank? tank, out LiquidCanister? canister))
                return PointAtCanister(car, tank, canister);
        return false;
    }

    /// <summary>She has run, and has next to no oil left.</summary>
    bool PointAtDryEngine(CarView car) =>
        car.carData!.liquidOil.amount01 <= CarUpkeep.Low && (car.Tanks.IsOilOld() || FirstRun?.HasBeen(car) == true) && player.state.HeldPart == null && (player.Building.LooseOne ?? player.Building.LeftLoose) == null
        && NeedsPour(car, ECarLiquidType.Oil, out CarLiquidTank? tank, out LiquidCanister? canister) && PointAtCanister(car, tank, canister);

    /// <summary>What is poured in under the hood, while that is still off.</summary>
    bool PointAtNeedsBelow(CarView car)
    {
        foreach ((ECarLiquidType type, _, _) in Liquids)
            if (type != ECarLiquidType.Fuel && NeedsPour(car, type, out CarLiquidTank? tank, out LiquidCanister? canister) && canister.LeftAmount01() >= EmptyCanister)
                return PointAtCanister(car, tank, canister);
        return false;
    }

    /// <summary>Whoever stops there with little in his tank is led nowhere else, and to nothing that waits at home, before it is full.</summary>
    bool PointAtPump(CarView car) => PointAtFlapForPump(car) || PointAtFillerForPump(car);

    bool PointAtFlapForPump(CarView car) => car.Tanks is { fuelSlot.WantsFlapOpen: true, tankFuel.amount01: < HalfFull } && PointAtFlap(car);

    bool PointAtFillerForPump(CarView car)
    {
        if (car.Tanks.fuelSlot is not { WaitingNozzle: { } nozzle } filler || player.state.entHeldMain is { } held && held != nozzle) return false;
        nextCarPartMarker.Set(EStepHint.Install, lineTarget = filler.Transform, "station_putgunintoslot");
        return true;
    }

    bool PointAtBattery(CarView car)
    {
        if (car.Engine.battery is not { carPart.Flags.IsInstalled: true } battery || car.carData!.batteryCharge > EnoughToStart) return false;
        if (PointAtHoistInTheWay(car)) return true;
        if (player.state.entHeldMain is BatteryBooster && PointAtHood(car)) return true;
        if (player.state.entHeldMain is BatteryBooster) nextCarPartMarker.Set(EStepHint.ChargeBattery, lineTarget = CenterOf(battery.carPart), "marker_booster");
        else if (Booster is not { } booster || booster.isCharging) return false;
        else PointAtThing(booster, "marker_grab_booster", "");
        return true;
    }

    /// <summary>It has done its work, and the car does not start with it.</summary>
    bool PointAtCharger(CarView car)
    {
        if (!car.State.boosterConnected || Booster is not { isConnected: true, isCharging: false } charger) return false;
        PointAtThing(charger, "marker_unhook_booster", "");
        return true;
    }

    bool PointAtCanister(CarView car, CarLiquidTank tank, LiquidCanister canister)
    {
        bool isInHand = player.state.entHeldMain == canister;
        isSending = true;
        if (canister.LeftAmount01() < EmptyCanister)
        {
            if (!isInHand) PointAtThing(canister, "marker_grab_canister", canister.nameId);
            else return PointAtRefill(canister.liquidType);
            return true;
        }
        if (PointAtOldOil(car, tank)) return true;
        if (canister.liquidType != ECarLiquidType.Fuel && PointAtLowering("", FillerOf(car, tank).Position, car.Assembler!)) return true;
        if (canister.liquidType == ECarLiquidType.Fuel ? PointAtFiller(car) : PointAtHoistInTheWay(car) || isInHand && PointAtHood(car)) return true;
        if (isInHand) nextCarPartMarker.Set(EStepHint.PourLiquid, lineTarget = FillerOf(car, tank), "marker_pour");
        else PointAtThing(canister, "marker_grab_canister", canister.nameId);
        return true;
    }

    /// <summary>What is empty in the hands goes to the counter, whatever the car has left.</summary>
    bool PointAtRefill(ECarLiquidType type)
    {
        if (world.refillShop?.FindSlotForCanister(type) is not { } slot) return false;
        nextCarPartMarker.Set(EStepHint.Refill, lineTarget = slot.slotPos, "marker_pour_refill");
        return true;
    }

    bool IsEmptyBottle(MainCarPart part) => part.PlaceID == CarAssembler.PlaceId_Nitro && player.car?.carData is { nitroMaxCharges: > 0, nitroCharges: 0, nitroAmount: <= 0 };

    /// <summary>What one sees of a tank is mostly the part that it is in.</summary>
    static Transform FillerOf(CarView car, CarLiquidTank tank) =>
        tank.liquidType == ECarLiquidType.Fuel && car.Tanks.fuelSlot is { } filler ? filler.Transform : tank.carPart is { } part ? CenterOf(part) : tank.Transform;

    /// <summary>The flap and the funnel come before the fuel.</summary>
    bool PointAtFiller(CarView car)
    {
        if (PointAtFlap(car)) return true;
        if (car.Tanks.HasFuelFunnel() || world.pouring.HasFunnelAlong || car.Tanks.fuelSlot is not { } filler || !world.fuelFunnel.IsAlive()) return false;
        if (player.state.entHeldMain == world.fuelFunnel) nextCarPartMarker.Set(EStepHint.Install, lineTarget = filler.Transform, "marker_fuel_funnel");
        else PointAtThing(world.fuelFunnel, "marker_grab_funnel", "", withFullHands: "marker_funnel_first");
        return true;
    }

    bool PointAtFlap(CarView car)
    {
        if (car.Doors.FuelCap is not { Flags: { IsInstalled: true, isOpen: false } } flap) return false;
        nextCarPartMarker.Set(EStepHint.Open, CenterOf(flap), "marker_fuel_cap");
        return true;
    }

    /// <summary>Who drives off with the lamp on stands before he is at the pump.</summary>
    bool NeedsPour(CarView car, ECarLiquidType type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out CarLiquidTank? tank, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out LiquidCanister? canister)
    {
        (tank, canister) = (car.Tanks.GetTank(type), null);
        if (tank == null || (tank.data?.amount01 ?? tank.amount01) > LampIsOn || tank.carPart is { Flags.IsInstalled: false }) return false;
        canister = FindCanister(type);
        return canister != null;
    }

    /// <summary>Out on the road nobody opens his tank for a canister that stands at home.</summary>
    LiquidCanister? FindCanister(ECarLiquidType type)
    {
        foreach (LiquidCanister one in world.canisters)
            if (one.IsAlive() && one.liquidType == type && !IsFar(one.Transform.Position))
                return one;
        return null;
    }

    void ForgetNeeds()
    {
        foreach ((_, AssemblingHelpMarker marker, _) in Liquids) marker.Off();
    }

    BatteryBooster? booster;

    BatteryBooster? Booster => booster.IsAlive() ? booster : booster = Stage.Scenes.FindFirst<BatteryBooster>();
}
