namespace Kestrum;

/// <summary>Doors, hood and trunk as a whole. Each door moves itself; here it is kept known what is open.</summary>
public sealed class CarDoors(CarView car)
{
    const float HighestLimit = 85;

    /// <summary>In meters, before and behind the middle of a door: so far beside it hands still reach through.</summary>
    const float BesideDoor = 1.8f;

    /// <summary>The same of a seat: from farther off one sees what rides there, and reaches nothing of it.</summary>
    const float BesideSeat = 1.1f;

    public List<DoorCarPart> allDoors = [];
    public DoorCarPart? DriverDoor, TrunkDoor, hood, FuelCap;

    /// <summary>The lid lies flat on the trunk, which has no window.</summary>
    public bool limitTrunkAngleBasedOnMusicSub;

    public DoorCarPart? GetLeftDoor() => FindDoor("door left", "door fl");
    public DoorCarPart? GetRightDoor(bool isRear = false) => (isRear ? FindDoor("door rr", "door rr") : null) ?? FindDoor("door right", "door fr");

    public bool CheckIfAllSideDoorsClosed()
    {
        bool areClosed = true;
        foreach (DoorCarPart door in allDoors)
            if (door.doorType == EDoorType.Door && Counts(door))
                areClosed &= door.Flags is { IsInstalled: true, isOpen: false };
        return car.State.allSideDoorsClosed = areClosed;
    }

    /// <summary>A missing lid is an open one.</summary>
    public void CheckTrunkClosed()
    {
        car.State.trunkDoorOpen = TrunkDoor is not { Flags.IsInstalled: true, Object.Active: true } lid || lid.Flags.isOpen;
        car.trunk?.SetActiveState(car.State.trunkDoorOpen);
    }

    /// <summary>True without a hood, too.</summary>
    public bool IsHoodOpen() => hood is not { Flags: { IsInstalled: true, isOpen: false } };

    /// <summary>What has to be opened before something goes onto that place.</summary>
    public DoorCarPart? ShutLidOver(string place) => LidOver(place) is { Flags: { IsInstalled: true, isOpen: false } } lid ? lid : null;

    public DoorCarPart? LidOver(string place) =>
        car.Assembler?.Container.partsConfig is not { } parts ? null : parts.belowHood.Contains(place) ? hood : parts.inTrunk.Contains(place) && !parts.hasOpenBed ? TrunkDoor : null;

    /// <summary>The way into the cabin for whoever brings something for that place: of the doors on his side the one beside it. Null for all other places.</summary>
    /// <param name="isThere">He stands before it, or where a pane is missing.</param>
    public DoorCarPart? DoorTo(string place, Vector3 from, out bool isThere)
    {
        isThere = true;
        if (car.Assembler is not { } assembler || !assembler.Container.partsConfig.inCabin.Contains(place) || assembler.GetCurrentPart(place) is not { } part) return null;
        Vector3 goal = PlaceOf(part), stands = car.Transform.PointToLocal(from);
        DoorCarPart? nearest = NearestTo(goal, stands, out Vector3 middle);
        isThere = nearest == null || MathF.Abs(stands.Z - middle.Z) <= BesideDoor || !assembler.IsInstalledPlaceId(stands.Z > middle.Z ? CoveredParts.Windshield : CoveredParts.RearWindow);
        return nearest;
    }

    /// <summary>The way to that seat for whoever brings something for it, on its own side.</summary>
    public DoorCarPart? DoorTo(CarSeat seat)
    {
        Vector3 goal = car.Transform.PointToLocal(seat.seat.Position);
        return allDoors.Where(door => door is { doorType: EDoorType.Door, Flags.IsInstalled: true } && Counts(door) && PlaceOf(door).X * goal.X >= 0).MinBy(door => MathF.Abs(PlaceOf(door).Z - goal.Z));
    }

    /// <summary>Somebody stands beside what rides on a seat, and the door between is open or missing.</summary>
    public bool IsOpenBetween(Vector3 from, Vector3 luggage)
    {
        Vector3 goal = car.Transform.PointToLocal(luggage), stands = car.Transform.PointToLocal(from);
        return MathF.Abs(goal.Z - stands.Z) < BesideSeat && NearestTo(goal, stands, out _) is not { Flags: { IsInstalled: true, isOpen: false } };
    }

    /// <summary>Of the doors on his side.</summary>
    DoorCarPart? NearestTo(Vector3 goal, Vector3 stands, out Vector3 middle)
    {
        (DoorCarPart? nearest, middle) = (null, default);
        foreach (DoorCarPart door in allDoors)
            if (door.doorType == EDoorType.Door && Counts(door) && PlaceOf(door) is var there && there.X * stands.X > 0 && (nearest == null || MathF.Abs(there.Z - goal.Z) < MathF.Abs(middle.Z - goal.Z)))
                (nearest, middle) = (door, there);
        return nearest;
    }

    /// <summary>Somebody stands before one that is open, or missing, and reaches into the cabin.</summary>
    public bool IsOpenTo(Vector3 from)
    {
        Vector3 stands = car.Transform.PointToLocal(from);
        foreach (DoorCarPart door in allDoors)
            if (door.doorType == EDoorType.Door && Counts(door) && door.Flags is not { IsInstalled: true, isOpen: false } && PlaceOf(door) is var there && there.X * stands.X > 0 && MathF.Abs(stands.Z - there.Z) <= BesideDoor)
                return true;
        return false;
    }

    Vector3 PlaceOf(MainCarPart part) => car.Transform.PointToLocal(part.heldPart.GetWorldInstalledAimPosition());

    /// <summary>The new one opens and shuts where the old one did.</summary>
    public void Replace(DoorCarPart old, DoorCarPart part)
    {
        allDoors.Remove(old);
        MiscUtils.SafeAdd(allDoors, part);
        if (DriverDoor == old) DriverDoor = part;
        if (TrunkDoor == old) TrunkDoor = part;
        if (hood == old) hood = part;
        if (FuelCap == old) FuelCap = part;
        UpdateDoorStates();
    }

    public bool AnyDoorOpen() => allDoors.Exists(static door => door.Object.ActiveInTree && door.Flags.isOpen);

    /// <summary>While somebody drives. The pull of an open one would slowly move a car that nobody sits in.</summary>
    public void HangLoose(bool on)
    {
        foreach (DoorCarPart door in allDoors)
            if (on) door.door?.ActivatePhysics();
            else door.door?.DeactivatePhysics();
    }

    public void OpenDriverDoor()
    {
        if (DriverDoor is { Flags.IsInstalled: true } door) door.ForceOpen();
        UpdateDoorStates();
    }

    public void CloseAllDoors(DoorCarPart? except = null)
    {
        foreach (DoorCarPart door in allDoors)
            if (door.Object.ActiveInTree && door != except)
                door.ForceClose();
        UpdateDoorStates();
        car.Tanks.fuelSlot?.RemoveConnectedFunnel();
    }

    /// <summary>While nobody looks.</summary>
    public void ShutAtOnce()
    {
        foreach (DoorCarPart door in allDoors)
            if (door is { Object.ActiveInTree: true, Flags.isOpen: true })
                door.SetOpenAngle(open: false);
        UpdateDoorStates();
        car.Tanks.fuelSlot?.RemoveConnectedFunnel();
    }

    public void CloseAllSideDoors()
    {
        foreach (DoorCarPart door in allDoors)
            if (door is { doorType: EDoorType.Door, Object.ActiveInTree: true })
                door.ForceClose();
        UpdateDoorStates();
    }

    public void OpenHood() => Open(static door => door.doorType == EDoorType.Hood);
    public void OpenAllDoors() => Open(static _ => true);
    internal void OpenAgain(DoorCarPart[] doors) => Open(door => Array.IndexOf(doors, door) >= 0);
    public void OpenAllDoorExceptHood() => Open(static door => door.doorType != EDoorType.Hood);

    /// <summary>All that one gets in by, and the trunk.</summary>
    public void ToggleAllDoors()
    {
        if (AnyDoorOpen()) CloseAllDoors();
        else OpenAllDoorExceptHood();
    }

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
        car.Assembler?.Readiness.CheckDriverDoorOpened();
        CheckIfAllSideDoorsClosed();
        CheckTrunkClosed();
    }

    /// <summary>A box of speakers may stand so high that the lid rests on it.</summary>
    public void UpdateTrunkLimitAngle()
    {
        if (!car.Doors.limitTrunkAngleBasedOnMusicSub || TrunkDoor?.door is not { } hinge) return;
        float limit = car.Assembler?.GetCurrentPart(CarAssembler.PlaceId_MusicMain) is { Flags.IsInstalled: true } speakers ? AngleAbove(speakers, hinge) : 0;
        if (limit == hinge.minAngle) return;
        hinge.minAngle = limit;
        hinge.SetOpenAngle(hinge.isOpen);
    }

    /// <summary>In degrees: how far the lid must stay open for what is below it.</summary>
    static float AngleAbove(MainCarPart part, CarDoor hinge)
    {
        if (part.Object.Get<MeshView>()?.Mesh?.Bounds is not { } box || hinge.Object.Parent is not { } frame) return 0;
        // Where it belongs: it may still be on its way.
        (Vector3 place, Quaternion turn) = (part.heldPart.GetWorldInstalledPosition(), part.heldPart.GetWorldInstalledRotation());
        float highest = 0;
        for (int corner = 0; corner < 8; corner++)
        {
            Vector3 share = new(corner & 1, corner >> 1 & 1, corner >> 2);
            Vector3 from = frame.Transform.PointToLocal(place + Vector3.Transform(box.Min + box.Size * share, turn)) - hinge.Transform.LocalPosition;
            if (from.Z < 0) highest = MathF.Max(highest, MathF.Atan2(from.Y, -from.Z) * (180 / MathF.PI));
        }
        return MathF.Min(highest, HighestLimit);
    }

    void Open(Func<DoorCarPart, bool> isMeant)
    {
        foreach (DoorCarPart door in allDoors)
            if (isMeant(door) && door is { Object.ActiveInTree: true, Flags.IsInstalled: true })
                door.ForceOpen();
        UpdateDoorStates();
    }

    // Of several doors for one place only the one in use can be open; else a car with two kinds of doors would never be shut.
    bool Counts(DoorCarPart door) => car.Assembler?.GetCurrentPart(door.PlaceID) is not { } current || current == door;

    DoorCarPart? FindDoor(string place, string shortPlace) => allDoors.Find(door => door.PlaceID == place || door.PlaceID == shortPlace);
}
