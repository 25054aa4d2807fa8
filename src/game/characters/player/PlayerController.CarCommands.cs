namespace Kestrum;

public sealed partial class PlayerController
{
    public void SetAssemblerAndCar(CarAssembler newAssembler)
    {
        if (newAssembler.CarView is not { } view) return;
        (car, assembler, Building.fitHelp) = (view, newAssembler, new FitHelp(newAssembler));
        assembler.HeldPartWanted -= GivePartAway;
        assembler.HeldPartWanted += GivePartAway;
        view.Engine.KeyTurned = Seat.CommandToggleEngine;
        assembler.Progress.UpdateStateAndProgress();
        view.State.isInsideGarage = true;
    }

    void GivePartAway() => Hands.ForceDropCarPart();

    void AddCarCommands()
    {
        actionsMap[ECommand.OpenClose] = CommandOpenClose;
        actionsMap[ECommand.CloseFuelCap] = CommandOpenClose;
    }

    /// <summary>Whoever looks through the window at the driver's seat wants to get in.</summary>
    DoorCarPart? DoorBeforeSeat =>
        !state.flags.IsInCar && !state.HoldsSomething() && state.entLookAt is MainCarPart seat && seat.PlaceID == assembler?.Container.partsConfig.driverSeatId
            && car is { State.driverDoorOpen: false, Doors.DriverDoor: { Flags.IsInstalled: true } door } ? door : null;

    void CommandOpenClose()
    {
        if (WorldState.InteractionBlocked || (state.entLookAt as DoorCarPart ?? DoorBeforeSeat) is not { } door || IsInTheWay(door)) return;
        state.didOpenClose = true;
        door.OpenOrClose();
        if (!door.Flags.isOpen) car?.springs.Push(door.Transform.Position, door.weight);
        assembler?.Readiness.CheckDriverDoorOpened();
        car?.Doors.CheckIfAllSideDoorsClosed();
        car?.Doors.CheckTrunkClosed();
    }

    /// <summary>A flap with a funnel in it, or a hood with the hoist below, stays as it is.</summary>
    bool IsInTheWay(DoorCarPart door)
    {
        if (car == null) return false;
        if (door.doorType == EDoorType.FuelCap && car.Tanks.HasAnythingInFuelSlot()) PlayerMessages.Say("msg_empty_fuel_slot");
        else if (door.doorType == EDoorType.Hood && world.workplace?.BlocksHood(car) == true) PlayerMessages.Say("msg_hoist_hood_obstruct");
        else return false;
        return true;
    }
}
