namespace Kestrum;

/// <summary>Whoever takes a canister or the funnel means to use it, whatever would be next: he is led until the tank is full and the filler free again.</summary>
public sealed partial class AssemblingHelpSystem
{
    /// <summary>Who stops here is done, and not sent back for the rest.</summary>
    const float FullEnough = 0.9f;

    LiquidCanister? begun;
    Entity? heldBefore;
    bool hungFunnel;

    /// <summary>False when he is at nothing of that kind.</summary>
    bool PointAtBegun(CarView car)
    {
        Entity? held = player.state.entHeldMain;
        if (held != heldBefore) begun = WhatIsMeantBy(held, car);
        (heldBefore, hungFunnel) = (held, car.Tanks.HasFuelFunnel());
        if (begun.IsAlive() && car.Tanks.GetTank(begun.liquidType) is { amount01: < FullEnough } tank && car.Assembler!.Upkeep.CanStartPouringSequence(begun.liquidType) && (held == begun || begun.LeftAmount01() >= EmptyCanister))
            return PointAtCanister(car, tank, begun);
        begun = null;
        return PointAtFunnelLeft(car);
    }

    /// <summary>Only what he put down because he was asked to is not given up.</summary>
    LiquidCanister? WhatIsMeantBy(Entity? held, CarView car) => held switch
    {
        LiquidCanister canister => canister,
        FuelFunnel => hungFunnel ? null : begun ?? FindCanister(ECarLiquidType.Fuel),
        null => nextCarPartMarker.hint == EStepHint.Drop || car.Tanks.HasFuelFunnel() ? begun : null,
        _ => null,
    };

    /// <summary>No fresh oil goes on top of it.</summary>
    bool PointAtOldOil(CarView car, CarLiquidTank tank)
    {
        if (tank.liquidType != ECarLiquidType.Oil || tank.drainCap is not { } plug || !car.Tanks.IsOilOld()) return false;
        if (PointAtParking(car)) return true;
        if (player.state.HoldsSomething()) nextCarPartMarker.Set(EStepHint.Drop, plug.Transform, "marker_free_hands");
        else nextCarPartMarker.Set(EStepHint.Open, plug.Transform, world.assemblingScene?.liftView?.IsAtHighPos() == false ? "step_raise_lift" : "step_drain_old_oil");
        return true;
    }

    /// <summary>The flap does not shut over it.</summary>
    bool PointAtFunnelLeft(CarView car)
    {
        if (car.Tanks.fuelSlot?.connectedEntity is not FuelFunnel funnel) return false;
        if (player.state.HeldPart is { } part ? part != car.Doors.FuelCap : NeedsPour(car, ECarLiquidType.Fuel, out _, out _)) return false;
        PointAtThing(funnel, "marker_take_funnel", "", withFullHands: "msg_empty_fuel_slot");
        return true;
    }
}
