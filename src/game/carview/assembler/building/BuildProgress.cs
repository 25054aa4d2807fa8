namespace Kestrum;

/// <summary>How far the car has come, and what it can do by now. It is worked out anew after each change, never patched.</summary>
public sealed class BuildProgress(CarAssembler assembler)
{
    public void UpdateStateAndProgress()
    {
        bool isComplete = CountPlaces(optionalOnesBlock: false);
        if (isComplete) assembler.CarView?.State.engineCanBeAttached = true;
        else assembler.Readiness.CheckIfEngineCanBeAttached();

        assembler.Readiness.CheckCanPlayMusic();
        assembler.Readiness.CheckHasDriverSeat();
        assembler.Readiness.CheckDriverDoorOpened();
        assembler.Readiness.CheckIfNitroInstalled();
    }

    /// <summary>What is saved, and nothing in the scene.</summary>
    public void UpdateStateAndProgressDataOnly() => CountPlaces(optionalOnesBlock: true);

    /// <summary>Every listed place is finished.</summary>
    public bool CheckAllInstalled(IReadOnlyList<string> placeIds) => FindUnfinished(placeIds) == null;

    /// <summary>The first thing that the car does not drive without, or that has a loose bolt.</summary>
    public string? WhatIsMissingToDrive => FindUnfinished(assembler.Container.partsConfig.partsToDrive);

    /// <summary>Down to the last bolt, with all extras the player has.</summary>
    public bool CheckIsAssembledFully()
    {
        if (!assembler.Container.carData.isEngineInstalled) return false;
        foreach (CarPartData data in assembler.Container.PartsDataMap.Values)
            if (!data.IsAssembled && !string.IsNullOrEmpty(data.uid))
                return false;
        return true;
    }

    /// <summary>Empty when nothing is missing.</summary>
    public string GetFirstUninstalledPlaceId()
    {
        foreach ((string place, UIDsContainer parts) in assembler.Container.allCarParts)
            if (parts.current != null && !assembler.IsFullInstalledPlaceID(place))
                return place;
        return "";
    }

    public bool AllWheelsInstalled() => Array.TrueForAll(CarAssembler.WheelsList, assembler.IsInstalledPlaceId);

    /// <summary>Whether the car is complete. Its bolts may be loose, and then it does not drive.</summary>
    bool CountPlaces(bool optionalOnesBlock)
    {
        int finished = 0, total = 0;
        bool isComplete = true;
        foreach ((string place, CarPartData data) in assembler.Container.PartsDataMap)
        {
            if (string.IsNullOrEmpty(data.uid)) continue;
            if (data.IsAssembled && assembler.Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) && parts.firstIsDefault) finished++;
            if (isComplete && !data.installed && (optionalOnesBlock || assembler.IsRequired(place))) isComplete = false;
        }
        // Extras are not counted: else a complete car would never be at 100 %.
        foreach (UIDsContainer parts in assembler.Container.allCarParts.Values)
            if (parts.firstIsDefault)
                total++;
        (assembler.Container.installedCount, assembler.Container.totalCount) = (finished, total);
        CarData car = assembler.Container.carData;
        assembler.Container.progress.Value = car.progress = assembler.Container.totalCount == 0 ? 0 : Math.Clamp((float)finished / assembler.Container.totalCount, 0, 1);

        if (isComplete) WholeCar.SetCarDataAssembled(car);
        else car.isAssembled = false;
        car.canDrive = CheckAllInstalled(assembler.Container.partsConfig.partsToDrive);
        car.canPaint = CheckAllInstalled(assembler.Container.partsConfig.shellParts);
        return isComplete;
    }

    string? FindUnfinished(IReadOnlyList<string> placeIds)
    {
        for (int i = 0; i < placeIds.Count; i++)
        {
            if (!assembler.Container.PartsDataMap.TryGetValue(placeIds[i], out CarPartData? data)) Clog.LogRed($"Failed to get save for {placeIds[i]}");
            if (data is not { IsAssembled: true }) return placeIds[i];
        }
        return null;
    }
}
