namespace Kestrum;

/// <summary>What the car as a whole allows: engine, music, trunk, nitro, plates.</summary>
public sealed partial class CarAssembler
{
    // What a plate is screwed to is there long before the last mirror.
    const float ProgressForNumberPlate = 0.99f;

    public bool CheckCanPlayMusic()
    {
        bool can = IsFullInstalledPlaceID(PlaceId_MusicMain) && IsFullInstalledPlaceID(PlaceId_MusicControls) && IsFullInstalledPlaceID(PlaceId_MusicAmp);
        CarView?.State.canPlayMusic = can;
        return can;
    }

    public bool CheckHasDriverSeat()
    {
        bool has = IsFullInstalledPlaceID(Container.partsConfig.driverSeatId);
        CarView?.State.hasDriverSeat = has;
        return has;
    }

    /// <summary>A missing door is an open one.</summary>
    public void CheckDriverDoorOpened()
    {
        if (CarView?.Doors.DriverDoor is { } door) CarView.State.driverDoorOpen = door.Flags.isOpen || !IsFullInstalledPlaceID(door.PlaceID);
    }

    public void CheckIfNitroInstalled()
    {
        CarView?.State.nitroInstalled = IsInstalledPlaceId(PlaceId_Nitro);
    }

    /// <summary>The level stands at the end of the bottle's uid, such as "clerk_nos_2".</summary>
    public bool CheckNitroLevel()
    {
        if (CarView == null) return false;
        (CarView.State.nitroPresent, CarView.State.nitroLevel) = (false, 0);
        if (GetCurrentPart(PlaceId_Nitro) is not { } bottle) return false;
        if (!int.TryParse(bottle.ID.AsSpan(bottle.ID.LastIndexOf('_') + 1), out int level))
        {
            Clog.LogError($"Failed to parse id '{bottle.ID}' into ID_LVL");
            return false;
        }
        (CarView.State.nitroPresent, CarView.State.nitroLevel) = (true, level);
        return true;
    }

    /// <summary>The engine is complete, and so is what it needs in the car.</summary>
    public bool CheckIfEngineCanBeAttached()
    {
        if (CarView == null) return false;
        return CarView.State.engineCanBeAttached = AreInstalled(CarView.Engine.enginePartsRequired) && AreInstalled(CarView.Engine.engineParts);

        // What came with the car may have made room for something better.
        bool AreInstalled(List<MainCarPart> parts)
        {
            foreach (MainCarPart part in parts)
                if (!IsInstalledPlaceId(part.PlaceID))
                    return false;
            return true;
        }
    }

    /// <summary>Names the first part that is not finished.</summary>
    public static bool CheckIfEngineReady(CarView car, out string neededID)
    {
        neededID = "";
        foreach (MainCarPart part in car.Engine.engineParts)
        {
            if (car.Assembler!.IsFullInstalledPlaceID(part.PlaceID)) continue;
            neededID = car.Assembler.GetCurrentPart(part.PlaceID)?.ID ?? part.ID;
            return false;
        }
        return true;
    }

    public void SetEngineAttachedState(bool state)
    {
        CarView?.State.engineAttached = state;
        Container.carData.isEngineInstalled = state;
    }

    /// <summary>Lowers the engine into the car at once.</summary>
    public void SetEngineAttachedView()
    {
        if (CarView is not { Engine.enginePartsParent: { } engine, Engine.enginePlaceHolder: { } place }) return;
        engine.Object.SetParent(place.Object);
        engine.LocalPosition = default;
        SetEngineAttachedState(true);
    }

    public bool IsHoodInstalled() => CarView?.Doors.hood is { } hood && IsFullInstalledPlaceID(hood.PlaceID);

    public bool CanAddNumberPlate() => Container.carData is { progress: >= ProgressForNumberPlate } or { assembledFirstTime: true } or { isAssembled: true };
}
