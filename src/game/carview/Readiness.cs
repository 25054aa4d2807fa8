namespace Kestrum;

/// <summary>What the car as a whole allows: engine, music, trunk, nitro, plates.</summary>
public sealed class Readiness(CarAssembler assembler)
{
    // What a plate is screwed to is there long before the last mirror.
    public const float ProgressForNumberPlate = 0.99f;

    public bool CheckCanPlayMusic()
    {
        bool can = assembler.IsFullInstalledPlaceID(CarAssembler.PlaceId_MusicMain) && assembler.IsFullInstalledPlaceID(CarAssembler.PlaceId_MusicControls) && assembler.IsFullInstalledPlaceID(CarAssembler.PlaceId_MusicAmp);
        assembler.CarView?.State.canPlayMusic = can;
        return can;
    }

    public bool CheckHasDriverSeat()
    {
        bool has = assembler.IsFullInstalledPlaceID(assembler.Container.partsConfig.driverSeatId);
        assembler.CarView?.State.hasDriverSeat = has;
        return has;
    }

    /// <summary>A missing door is an open one.</summary>
    public void CheckDriverDoorOpened()
    {
        if (assembler.CarView?.Doors.DriverDoor is { } door) assembler.CarView.State.driverDoorOpen = door.Flags.isOpen || !assembler.IsFullInstalledPlaceID(door.PlaceID);
    }

    public void CheckIfNitroInstalled()
    {
        assembler.CarView?.State.nitroInstalled = assembler.IsInstalledPlaceId(CarAssembler.PlaceId_Nitro);
    }

    /// <summary>The level stands at the end of the bottle's uid, such as "clerk_nos_2".</summary>
    public bool CheckNitroLevel()
    {
        if (assembler.CarView == null) return false;
        (assembler.CarView.State.nitroPresent, assembler.CarView.State.nitroLevel) = (false, 0);
        if (assembler.GetCurrentPart(CarAssembler.PlaceId_Nitro) is not { } bottle) return false;
        if (!int.TryParse(bottle.ID.AsSpan(bottle.ID.LastIndexOf('_') + 1), out int level))
        {
            Clog.LogError($"Failed to parse id '{bottle.ID}' into ID_LVL");
            return false;
        }
        (assembler.CarView.State.nitroPresent, assembler.CarView.State.nitroLevel) = (true, level);
        return true;
    }

    /// <summary>The engine is complete, and so is what it needs in the car.</summary>
    public bool CheckIfEngineCanBeAttached()
    {
        if (assembler.CarView == null) return false;
        return assembler.CarView.State.engineCanBeAttached = AreInstalled(assembler.CarView.Engine.enginePartsRequired) && AreInstalled(assembler.CarView.Engine.engineParts);

        // What came with the car may have made room for something better.
        bool AreInstalled(List<MainCarPart> parts)
        {
            foreach (MainCarPart part in parts)
                if (!assembler.IsInstalledPlaceId(part.PlaceID))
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
        assembler.CarView?.State.engineAttached = state;
        assembler.Container.carData.isEngineInstalled = state;
    }

    /// <summary>Lowers the engine into the car at once.</summary>
    public void SetEngineAttachedView()
    {
        if (assembler.CarView is not { Engine.enginePartsParent: { } engine, Engine.enginePlaceHolder: { } place }) return;
        engine.Object.SetParent(place.Object);
        engine.LocalPosition = default;
        SetEngineAttachedState(true);
    }

    public bool IsHoodInstalled() => assembler.CarView?.Doors.hood is { } hood && assembler.IsFullInstalledPlaceID(hood.PlaceID);

    public bool CanAddNumberPlate() => assembler.Container.carData is { progress: >= ProgressForNumberPlate } or { assembledFirstTime: true } or { isAssembled: true };
}
