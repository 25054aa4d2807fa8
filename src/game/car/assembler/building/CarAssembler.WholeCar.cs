namespace Kestrum;

/// <summary>Everything on or off at once: for bought cars, customers' cars, cheats, and a build from scratch.</summary>
public sealed partial class CarAssembler
{
    /// <summary>Saved and shown, engine included.</summary>
    public void SetFullAssembledState()
    {
        SetDataAsAssembled();
        SetEngineAttachedState(true);
        SetEngineAttachedView();
        RefreshBreakoffCarParts();
        ShowAllAssembled(activate: true);
        CheckCanPlayMusic();
        OnFullAssembled?.Invoke();
    }

    /// <summary>For a car that is not the player's: complete, and nothing of it is saved or counts for him.</summary>
    public void PretendFinished()
    {
        CreateLocalDataNoSaves();
        Container.carData.assembledFirstTime = true;
        SetDataAsAssembled();
    }

    /// <summary>For a customer's car.</summary>
    public void SetFullAssembledStateNoSave()
    {
        SetDataAsAssembled();
        ShowAllAssembled(activate: false);
    }

    public void SetDataAsAssembled()
    {
        SetAllPartsAssembled(Container.PartsDataMap);
        CarData car = Container.carData;
        SetFullAssembledData(car);
        (car.isEngineInstalled, car.assembledFirstTime, car.timeTookToFirstAssemble) = (true, true, 1);
        UpdateStateAndProgress();
    }

    /// <summary>The bolts keep their state until parts are shown.</summary>
    public void SetDataDisassembled()
    {
        foreach (CarPartData data in Container.PartsDataMap.Values) data.installed = false;
        CarData car = Container.carData;
        (car.canDrive, car.canPaint, car.assembledFirstTime, car.isAssembled) = (false, false, false, false);
    }

    /// <summary>A car that is begun already stays as the player left it, however often this is asked for.</summary>
    public void SetInstalledAndAssembledExcept(List<string> excludedPlaceIds)
    {
        if (Container.partsData is not { states.Count: > 0 })
        {
            Clog.LogError("Parts state dictionary is empty. Did you forget to initialize?");
            return;
        }
        if (Container.PartsDataMap.Values.Any(data => data.installed || data.isAssembledFirstTime)) return;
        foreach ((string place, CarPartData data) in Container.PartsDataMap)
        {
            data.installed = !excludedPlaceIds.Contains(place);
            for (int i = 0; i < data.screwsStates.Count; i++) data.SetScrewState(i, data.installed);
            if (data.installed && GetCurrentPart(place) is { } part) SetPartInstalled(part, assembled: true);
        }
    }

    public static void SetAllPartsAssembled(Dictionary<string, CarPartData> states)
    {
        foreach (CarPartData data in states.Values)
        {
            data.SetAllScrewsDown();
            CheckAssembledData(data);
        }
    }

    public static void SetFullAssembledData(CarData carData)
    {
        SetCarDataAssembled(carData);
        carData.AddAllTypesOfLiquidData();
        carData.SetFullAllLiquids();
        (carData.batteryCharge, carData.canPaint) = (1, true);
    }

    public static void SetCarDataAssembled(CarData carData)
    {
        (carData.canDrive, carData.isAssembled) = (true, true);
        if (carData.assembledFirstTime) return;
        carData.assembledFirstTime = true;
        if (WorldState.GameMode != EGameMode.RepairOrder) GameWorld.Self.happenings.Tell(What.CarFinished, carData.id.ToString());
    }
}
