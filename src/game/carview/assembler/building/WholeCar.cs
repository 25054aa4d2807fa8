namespace Kestrum;

/// <summary>Everything on or off at once: for bought cars, customers' cars, cheats, and a build from scratch.</summary>
public sealed class WholeCar(CarAssembler assembler)
{
    /// <summary>At once.</summary>
    public void AssembleNextPart() => AssembleNext(1, animate: false);

    /// <summary>What hangs loose is tightened first, as nobody reaches its bolts below the next part. Nobody is told of them one by one. Returns what was finished.</summary>
    public List<MainCarPart> AssembleNextNParts(int count) => AssembleNext(Math.Max(count, 1), animate: true);

    /// <summary>
    /// Everything counts as built from the first moment; then one part after the other flies to its place. Times are in
    /// seconds: between two starts, and of each flight.
    /// </summary>
    public IEnumerator<Wait> AnimatedAssembleFull(float partDelay, float partMoveTime)
    {
        yield return Wait.Frame;
        SetDataAsAssembled();
        assembler.Readiness.SetEngineAttachedView();
        OnFullAssembled?.Invoke();
        yield return Wait.Frame;

        int flying = 0;
        foreach (string place in assembler.Container.WholeSequenceOfParts.Union(assembler.Container.allCarParts.Keys).ToArray())
        {
            if (assembler.GetCurrentPart(place) is not { Flags: { IsInstalled: false, IsAnimatingAssemble: false } } part) continue;
            part.Object.Active = true;
            part.StartRoutine(FlyIn(part, partDelay * flying++, partMoveTime));
            if (flying % 8 == 0) yield return Wait.Frame;
        }
        yield return Wait.Seconds(partMoveTime + partDelay * flying);
        if (flying > 0) SoundManager.Inst?.Play(assembler.world.audioClipsDb.unveiled, loop: false);
        yield return Wait.Frame;

        assembler.Breakage.RefreshBreakoffCarParts();
        assembler.Progress.UpdateStateAndProgress();
    }

    IEnumerator<Wait> FlyIn(MainCarPart part, float delay, float seconds)
    {
        part.Flags.IsAnimatingAssemble = true;
        yield return Wait.Seconds(delay);
        part.PrepareInstalledState();
        (Vector3 position, Quaternion rotation) = (part.Transform.Position, part.Transform.Rotation);
        for (float t = 0; t < 1; t += part.Stage.Clock.FrameSeconds / seconds)
        {
            // What it hangs on may still be flying itself.
            float share = Ease.InOutSine.At(t);
            part.Transform.SetPose(Vector3.Lerp(position, part.heldPart.GetWorldInstalledPosition(), share), Quaternion.Slerp(rotation, part.heldPart.GetWorldInstalledRotation(), share));
            yield return Wait.Frame;
        }
        PartLooks.SetPartInstalled(part, assembled: true);
        assembler.world.asmSounds?.PlayFlownIn(part.Transform.Position);
    }

    List<MainCarPart> AssembleNext(int count, bool animate)
    {
        List<MainCarPart> fitted = [];
        foreach (string place in assembler.Container.partsConfig.sequence.OrderByDescending(assembler.IsInstalledPlaceId))
        {
            if (count == 0) break;
            if (assembler.IsFullInstalledPlaceID(place) || assembler.GetCurrentPart(place) is not { } part) continue;
            if (part == assembler.Container.PlayerHeldHeldPart)
            {
                assembler.Container.PlayerHeldHeldPart = null;
                assembler.AskForHeldPart();
            }
            part.Object.Active = true;
            bool hungLoose = assembler.IsInstalledPlaceId(place);
            CarPartData data = assembler.SetInstalled(place, part.ID);
            data.SetAllScrewsDown();
            CarAssembler.CheckAssembledData(data);
            assembler.Looks.UpdateCarPartToState(part, data, setDetachedPosition: false, animate && !hungLoose);
            fitted.Add(part);
            count--;
        }
        assembler.Progress.UpdateStateAndProgress();
        assembler.Container.RaiseStateUpdated();
        return fitted;
    }

    /// <summary>Raised when the whole car was built at once.</summary>
    public event Action? OnFullAssembled;

    /// <summary>Saved and shown, engine included.</summary>
    public void SetFullAssembledState()
    {
        SetDataAsAssembled();
        assembler.Readiness.SetEngineAttachedState(true);
        assembler.Readiness.SetEngineAttachedView();
        assembler.Breakage.RefreshBreakoffCarParts();
        assembler.Looks.ShowAllAssembled(activate: true);
        assembler.Readiness.CheckCanPlayMusic();
        OnFullAssembled?.Invoke();
    }

    /// <summary>For a car that is not the player's: complete, and nothing of it is saved or counts for him.</summary>
    public void PretendFinished()
    {
        assembler.CreateLocalDataNoSaves();
        assembler.Container.carData.assembledFirstTime = true;
        foreach (CarPartData data in assembler.Container.PartsDataMap.Values) data.isAssembledFirstTime = true;
        SetDataAsAssembled();
    }

    /// <summary>For a customer's car.</summary>
    public void SetFullAssembledStateNoSave()
    {
        SetDataAsAssembled();
        assembler.Looks.ShowAllAssembled(activate: false);
    }

    public void SetDataAsAssembled()
    {
        SetAllPartsAssembled(assembler.Container.PartsDataMap);
        CarData car = assembler.Container.carData;
        SetFullAssembledData(car);
        (car.isEngineInstalled, car.assembledFirstTime, car.timeTookToFirstAssemble) = (true, true, 1);
        assembler.Progress.UpdateStateAndProgress();
    }

    /// <summary>Full and charged, too. Nobody earned it, so no prizes come in between.</summary>
    internal void MakeReady()
    {
        CarView car = assembler.CarView!;
        CarData data = car.carData!;
        data.claimed25 = data.claimed50 = data.claimed75 = data.claimed100 = true;
        SetFullAssembledState();
        foreach (CarLiquidTank? tank in (ReadOnlySpan<CarLiquidTank?>)[car.Tanks.tankFuel, car.Tanks.tankOil, car.Tanks.tankAntiFreeze, car.Tanks.tankWashing]) tank?.SetAmount01(1);
        data.batteryCharge = 1;
    }

    /// <summary>The bolts keep their state until parts are shown.</summary>
    public void SetDataDisassembled()
    {
        foreach (CarPartData data in assembler.Container.PartsDataMap.Values) data.installed = false;
        CarData car = assembler.Container.carData;
        (car.canDrive, car.canPaint, car.assembledFirstTime, car.isAssembled) = (false, false, false, false);
    }

    /// <summary>A car that is begun already stays as the player left it, however often this is asked for.</summary>
    public void SetInstalledAndAssembledExcept(List<string> excludedPlaceIds)
    {
        if (assembler.Container.partsData is not { states.Count: > 0 })
        {
            Clog.LogError("Parts state dictionary is empty. Did you forget to initialize?");
            return;
        }
        if (assembler.Container.PartsDataMap.Values.Any(data => data.installed || data.isAssembledFirstTime)) return;
        foreach ((string place, CarPartData data) in assembler.Container.PartsDataMap)
        {
            data.installed = !excludedPlaceIds.Contains(place);
            for (int i = 0; i < data.screwsStates.Count; i++) data.SetScrewState(i, data.installed);
            if (data.installed && assembler.GetCurrentPart(place) is { } part) PartLooks.SetPartInstalled(part, assembled: true);
        }
    }

    public static void SetAllPartsAssembled(Dictionary<string, CarPartData> states)
    {
        foreach (CarPartData data in states.Values)
        {
            data.SetAllScrewsDown();
            CarAssembler.CheckAssembledData(data);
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
        if (!WorldState.WorksForCustomer) GameWorld.Self.happenings.Tell(What.CarFinished, carData.id.ToString());
    }
}
