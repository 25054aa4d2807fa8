namespace Kestrum;

/// <summary>Doors, hood and trunk as a whole. Each door moves itself; here it is kept known what is open.</summary>
public sealed partial class CarView
{
    public DoorCarPart? GetLeftDoor() => FindDoor("door left", "door fl");
    public DoorCarPart? GetRightDoor() => FindDoor("door right", "door fr");

    public bool CheckIfAllSideDoorsClosed() =>
        State.allSideDoorsClosed = allDoors.TrueForAll(static door => door.doorType != EDoorType.Door || !Counts(door) || door.Flags is { IsInstalled: true, isOpen: false });

    /// <summary>A missing lid is an open one.</summary>
    public void CheckTrunkClosed()
    {
        State.trunkDoorOpen = TrunkDoor is not { Flags.IsInstalled: true, Object.Active: true } lid || lid.Flags.isOpen;
        trunk?.SetActiveState(State.trunkDoorOpen);
    }

    /// <summary>True without a hood, too.</summary>
    public bool IsHoodOpen() => hood is not { Flags: { IsInstalled: true, isOpen: false } };

    public bool AnyDoorOpen() => allDoors.Exists(static door => door.Object.ActiveInTree && door.Flags.isOpen);

    public void OpenDriverDoor()
    {
        DriverDoor?.ForceOpen();
        UpdateDoorStates();
    }

    public void CloseAllDoors()
    {
        foreach (DoorCarPart door in allDoors)
            if (door.Object.ActiveInTree)
                door.ForceClose();
        UpdateDoorStates();
        fuelSlot?.RemoveConnectedFunnel();
    }

    public void CloseAllSideDoors()
    {
        foreach (DoorCarPart door in allDoors)
            if (door is { doorType: EDoorType.Door, Object.ActiveInTree: true })
                door.ForceClose();
        UpdateDoorStates();
    }

    public void OpenAllDoors() => Open(static _ => true);
    public void OpenAllDoorExceptHood() => Open(static door => door.doorType != EDoorType.Hood);

    public void CloseHood()
    {
        foreach (DoorCarPart door in allDoors)
            if (door is { doorType: EDoorType.Hood, Flags.IsInstalled: true })
                door.ForceClose();
    }

    public void ToggleTrunkOpen()
    {
        if (TrunkDoor is not { Object.Active: true } lid) return;
        lid.OpenOrClose();
        CheckTrunkClosed();
    }

    public void ToggleHoodOpen()
    {
        if (hood is { Object.Active: true }) hood.OpenOrClose();
    }

    public void UpdateDoorStates()
    {
        Assembler?.CheckDriverDoorOpened();
        CheckIfAllSideDoorsClosed();
        CheckTrunkClosed();
    }

    void Open(Func<DoorCarPart, bool> isMeant)
    {
        foreach (DoorCarPart door in allDoors)
            if (isMeant(door) && door is { Object.ActiveInTree: true, Flags.IsInstalled: true })
                door.ForceOpen();
        UpdateDoorStates();
    }

    // Of several doors for one place only the one in use can be open; else a car with two kinds of doors would never be shut.
    static bool Counts(DoorCarPart door) => GameWorld.Self.mainCarView?.Assembler?.GetCurrentPart(door.PlaceID) is not { } current || current == door;

    DoorCarPart? FindDoor(string place, string shortPlace) => allDoors.Find(door => door.PlaceID == place || door.PlaceID == shortPlace);
}
