namespace Kestrum;

/// <summary>How far the car has come, and what it can do by now. It is worked out anew after each change, never patched.</summary>
public sealed partial class CarAssembler
{
    public void UpdateStateAndProgress()
    {
        bool isComplete = CountPlaces(optionalOnesBlock: false);
        if (isComplete) CarView?.State.engineCanBeAttached = true;
        else CheckIfEngineCanBeAttached();

        CheckCanPlayMusic();
        CheckHasDriverSeat();
        CheckDriverDoorOpened();
        CheckIfNitroInstalled();
    }

    /// <summary>What is saved, and nothing in the scene.</summary>
    public void UpdateStateAndProgressDataOnly() => CountPlaces(optionalOnesBlock: true);

    /// <summary>Every listed place is finished.</summary>
    public bool CheckAllInstalled(IReadOnlyList<string> placeIds) => FindUnfinished(placeIds) == null;

    /// <summary>The first thing that the car does not drive without, or that has a loose bolt.</summary>
    public string? WhatIsMissingToDrive => FindUnfinished(Container.partsConfig.partsToDrive);

    /// <summary>Down to the last bolt, with all extras the player has.</summary>
    public bool CheckIsAssembledFully()
    {
        if (!Container.carData.isEngineInstalled) return false;
        foreach (CarPartData data in Container.PartsDataMap.Values)
            if (!data.IsAssembled && !string.IsNullOrEmpty(data.uid))
                return false;
        return true;
    }

    /// <summary>Empty when nothing is missing.</summary>
    public string GetFirstUninstalledPlaceId()
    {
        foreach ((string place, UIDsContainer parts) in Container.allCarParts)
            if (parts.current != null && !IsFullInstalledPlaceID(place))
                return place;
        return "";
    }

    public bool AllWheelsInstalled() => Array.TrueForAll(WheelsList, IsInstalledPlaceId);

    public bool HasChildInstalled(string parentPlaceId)
    {
        foreach (CarPartData data in Container.PartsDataMap.Values)
            if (data.installed && !string.IsNullOrEmpty(data.uid) && FindConfig(data.uid)?.ParentsIDs.Contains(parentPlaceId) == true)
                return true;
        return false;
    }

    /// <summary>Whether the car is complete. Its bolts may be loose, and then it does not drive.</summary>
    bool CountPlaces(bool optionalOnesBlock)
    {
        int finished = 0, total = 0;
        bool isComplete = true;
        foreach ((string place, CarPartData data) in Container.PartsDataMap)
        {
            if (string.IsNullOrEmpty(data.uid)) continue;
            if (data.IsAssembled && Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) && parts.firstIsDefault) finished++;
            if (isComplete && !data.installed && (optionalOnesBlock || IsRequired(place))) isComplete = false;
        }
        // Extras are not counted: else a complete car would never be at 100 %.
        foreach (UIDsContainer parts in Container.allCarParts.Values)
            if (parts.firstIsDefault)
                total++;
        (Container.installedCount, Container.totalCount) = (finished, total);
        CarData car = Container.carData;
        Container.progress.Value = car.progress = Container.totalCount == 0 ? 0 : Math.Clamp((float)finished / Container.totalCount, 0, 1);

        if (isComplete) SetCarDataAssembled(car);
        else car.isAssembled = false;
        car.canDrive = CheckAllInstalled(Container.partsConfig.partsToDrive);
        car.canPaint = CheckAllInstalled(Container.partsConfig.shellParts);
        return isComplete;
    }

    string? FindUnfinished(IReadOnlyList<string> placeIds)
    {
        for (int i = 0; i < placeIds.Count; i++)
        {
            if (!Container.PartsDataMap.TryGetValue(placeIds[i], out CarPartData? data)) Clog.LogRed($"Failed to get save for {placeIds[i]}");
            if (data is not { IsAssembled: true }) return placeIds[i];
        }
        return null;
    }

    bool IsRequired(string place) => Container.ConfigsMap.TryGetValue(place, out CarDetailStateConfig? config) && !config.isOptional;
}
