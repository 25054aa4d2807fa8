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

    /// <summary>Whoever looks through the window of the driver's closed door wants to get in, whatever lies behind it.</summary>
    DoorCarPart? DoorBeforeSeat =>
        !state.flags.IsInCar && !state.HoldsSomething() && state.entLookAt is MainCarPart { Flags.IsInstalled: true } and not DoorCarPart
            && car is { State.driverDoorOpen: false, Doors.DriverDoor: { Flags.IsInstalled: true } door } && LooksThrough(door) ? door : null;

    bool LooksThrough(DoorCarPart door)
    {
        if (door.Object.Get<MeshView>()?.Mesh is not { } shape) return false;
        (Vector3 from, Vector3 way) = state.lastRay;
        (from, way) = (door.Transform.PointToLocal(from), door.Transform.DirectionToLocal(way));
        Vector3 one = (shape.Bounds.Min - from) / way, other = (shape.Bounds.Max - from) / way, enters = Vector3.Min(one, other), leaves = Vector3.Max(one, other);
        float distance = MathF.Max(enters.X, MathF.Max(enters.Y, enters.Z));
        return distance > 0 && distance < state.DistanceToCastedObject && distance <= MathF.Min(leaves.X, MathF.Min(leaves.Y, leaves.Z));
    }

    void CommandOpenClose()
    {
        if (WorldState.InteractionBlocked || (state.entLookAt as DoorCarPart ?? DoorBeforeSeat) is not { } door) return;
        state.didOpenClose = true;
        door.OpenOrClose();
        if (!door.Flags.isOpen) car?.springs.Push(door.Transform.Position, door.weight);
        assembler?.Readiness.CheckDriverDoorOpened();
        car?.Doors.CheckIfAllSideDoorsClosed();
        car?.Doors.CheckTrunkClosed();
    }

    /// <summary>A flap with a funnel in it, or a hood with the hoist below, stays as it is.</summary>
    Need? NeededToMoveDoor() => (state.entLookAt as DoorCarPart ?? DoorBeforeSeat)?.doorType switch
    {
        EDoorType.FuelCap when car?.Tanks.HasAnythingInFuelSlot() == true => new Need("msg_empty_fuel_slot"),
        EDoorType.Hood when car != null && world.workplace?.BlocksHood(car) == true => new Need("msg_hoist_hood_obstruct"),
        _ => null,
    };
}
