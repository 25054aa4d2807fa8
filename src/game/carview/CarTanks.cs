/*
 * Maps a liquid type to one of the car's tanks, and outlines or drains that tank; it also looks
 * after the funnel in the fuel slot. Lookups by type go through GetTank, whose null for an absent
 * tank makes the highlight and drain calls do nothing. Draining runs from DrainLiquid through the
 * plug's opening to Drain, which empties the tank and tells the player. CarUpkeep.InitLiquidSaves
 * hands each tank its saved data.
 */
namespace Kestrum;

/// <summary>The car's four tanks, as far as one can see and reach them.</summary>
public sealed class CarTanks(CarView car)
{
    public CarLiquidTank? tankFuel, tankOil, tankAntiFreeze, tankWashing;
    public CarFuelSlot? fuelSlot;

    public CarLiquidTank? GetTank(ECarLiquidType tankType) => tankType switch
    {
        ECarLiquidType.Fuel => tankFuel,
        ECarLiquidType.Oil => tankOil,
        ECarLiquidType.AntiFreeze => tankAntiFreeze,
        ECarLiquidType.WashingFluid => tankWashing,
        _ => null,
    };

    /// <summary>The part that would hold it, while it is not on the car.</summary>
    public MainCarPart? LostForAntifreeze => tankAntiFreeze?.carPart is { Flags.IsInstalled: false } tank ? tank : null;

    /// <summary>
    /// Needs car.Assembler to be set; without one this throws.
    /// </summary>
    public bool IsOilOld() => car.Assembler!.Container.carData.GetOrMakeLiquidData(ECarLiquidType.Oil)!.CheckIsOld();
    public bool HasFuelFunnel() => fuelSlot?.connectedEntity is FuelFunnel;
    public bool HasAnythingInFuelSlot() => fuelSlot?.HasAnything() == true;

    /// <summary>Nobody pours through a hood.</summary>
    public DoorCarPart? ShutLidOver(CarLiquidTank tank) => tank.liquidType == ECarLiquidType.Fuel || car.Doors.IsHoodOpen() ? null : car.Doors.hood;

    /// <summary>Whoever else fits the flap has no eye for the funnel.</summary>
    public void DropFunnelFromShutFiller()
    {
        // A missing flap leaves the funnel in place; only one that is fitted and closed pushes it
        // out.
        if (fuelSlot is { connectedEntity: FuelFunnel, door.Flags: { IsInstalled: true, isOpen: false } }) fuelSlot.RemoveConnectedFunnel();
    }

    /// <summary>Unscrews the plug; what comes then is up to gravity.</summary>
    public void DrainLiquid(ECarLiquidType type)
    {
        // Drain is the callback of the plug's animation, so a tank without a plug is never emptied
        // here.
        if (GetTank(type) is { drainCap: { } plug } tank) plug.AnimateOpen(_ => Drain(tank));
    }

    public void HighlightDrainage(ECarLiquidType liquidType, bool active)
    {
        if (GetTank(liquidType) is not { } tank) return;
        if (tank.drainCap == null) Clog.LogError("Tank does not have a drainage cap");
        else tank.drainCap.SetOutline(active);
    }

    public void HighlightLiquidTank(ECarLiquidType liquidType, bool active)
    {
        if (GetTank(liquidType) is not { } tank) return;
        // The tank's reach is enabled only along with the highlight, so every highlight needs its
        // matching call with false.
        tank.reach?.Enabled = active;
        if (active) tank.carPart?.OutlineAs(car.world.highlightConfig.Outline);
        else tank.carPart?.ForceOutlineOff();
    }

    /// <summary>In each frame: shows where the funnel goes that somebody holds.</summary>
    public void TryUpdateFuelSlotOutline(bool doOutline)
    {
        // Acts only on a change. Without a slot the flag stays as it was, so a slot set later
        // still gets its outline.
        if (doOutline == car.State.fuelSlotHighlighted || fuelSlot == null) return;
        car.State.fuelSlotHighlighted = doOutline;
        if (doOutline) fuelSlot.SetOutlineDoor();
        else fuelSlot.DisableOutline();
    }

    public void DisableAllLiquidHighlights()
    {
        // Counts through the enum, so a new liquid must lie between Fuel and WashingFluid to be
        // covered.
        for (ECarLiquidType type = ECarLiquidType.Fuel; type <= ECarLiquidType.WashingFluid; type++) HighlightLiquidTank(type, false);
    }

    public bool TryGetLiquidTankForPart(CarPart part, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out CarLiquidTank? tank)
    {
        for (ECarLiquidType type = ECarLiquidType.WashingFluid; type > ECarLiquidType.None; type--)
            if (GetTank(type) is { } one && one.carPart == part)
            {
                tank = one;
                return true;
            }
        tank = null;
        return false;
    }

    void Drain(CarLiquidTank tank)
    {
        // Read before the tank is emptied, or the message would always say that nothing was in it.
        bool hadLiquid = tank.amount01 > 0;
        car.world.happenings.Tell(What.LiquidDrained, tank.liquidType.ToString());
        tank.SetAmount01(0);
        // Takes back the mark that SetLiquidsOldAfterEngineStart sets on the oil, even if the tank
        // was already empty.
        tank.data?.isOld = false;
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(hadLiquid ? "msg_oil_was_drained" : "msg_nothing_in_tank", 3, 1));
        if (hadLiquid) LiquidDrainFX.Play(tank);
    }
}
