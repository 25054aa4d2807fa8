namespace Kestrum;

/// <summary>
/// Brings a car that was just loaded into the state of its saves. That takes a while, so it rests whenever it has had its
/// share of a frame; a cancelled one ends quietly where it is.
/// </summary>
public sealed partial class CarAssembler
{
    bool didInitAlready;

    /// <summary>For a car that is built on, shown or driven. What is not on it lies about, unless it is to be hidden.</summary>
    public async Task InitForAssembling(CancellationToken token, bool updateStateProgress, bool hideDetached)
    {
        CarView car = CarView!;
        var slice = new Slice(car.Stage);
        (HideDetached, KinematicDetached) = (hideDetached, !hideDetached);
        try
        {
            if (!didInitAlready) await InitParts(car, slice, token);
            if (await Kits.SpawnAllBodyKits()) RemoveNonExistentPartsFromSaves();
            SetDefaultMusicPartsIfNone();
            Try(() => car.Colors.FillColorSections(Container.carData));
            Breakage.HangOnWhatFell(isShown: false);
            await InitSavedStates(slice, token);
            Readiness.SetEngineAttachedState(Container.carData.isEngineInstalled);
            if (updateStateProgress) Progress.UpdateStateAndProgress();
            if (Container.WholeSequenceOfParts.Count == 0) BuildSequence.ConstructFullSequence(Container);

            Action[] steps = [Plates.Restore, Strobes.Restore, Toys.Restore, () => CarUpkeep.InitLiquidSaves(car), () => Readiness.CheckNitroLevel(), Kits.CountInStats, ProWheels.Restore, () => car.Colors.InitColors(Container.carData), car.ShowVinyls];
            foreach (Action step in steps)
            {
                await Rest(slice, token);
                Try(step);
            }
            await Rest(slice, token);
            car.InitCar(Container.carData);
            if (!hideDetached) await DropDetachedParts(slice, token);
            // It stands on its own, in a room that one does not see from here.
            else if (!Container.carData.isEngineInstalled && car.Engine.enginePartsParent is { } engine) engine.Object.Active = false;
        }
        catch (OperationCanceledException) when (token.IsCancellationRequested) { }
        finally
        {
            KinematicDetached = false;
        }
    }

    /// <summary>For a car that is set up already, when the garage shows it again.</summary>
    public async Task InitForMenuShow(CancellationToken token)
    {
        CarView!.Object.Active = true;
        Looks.HideAllDetached();
        try
        {
            await InitSavedStates(new Slice(CarView.Stage), token);
            Try(() => CarView.Colors.FillColorSections(Container.carData));
        }
        catch (OperationCanceledException) when (token.IsCancellationRequested) { }
    }

    async Task InitParts(CarView car, Slice slice, CancellationToken token)
    {
        didInitAlready = true;
        car.carData = Container.carData;
        car.ManageVisibleParent();
        foreach (MainCarPart part in Looks.AllParts().ToArray())
        {
            part.Init();
            await Rest(slice, token);
        }
    }

    async Task InitSavedStates(Slice slice, CancellationToken token)
    {
        Variants.ReplaceCurrentPartsByBodyKits(Container.partsData);
        foreach ((string place, CarPartData state) in Container.PartsDataMap.ToArray())
        {
            await ShowSavedPart(Container.GetOrAddInstalledCont(place), state);
            await Rest(slice, token);
        }
        Try(() => Speakers.Restore(Container.partsData));
        Music.TryUpdateMusicAmpSocket();
        Readiness.CheckCanPlayMusic();
        Readiness.CheckHasDriverSeat();
        Readiness.CheckDriverDoorOpened();
    }

    /// <summary>A place without a chosen part stays empty; one whose part is unknown stays as it is.</summary>
    async Task ShowSavedPart(UIDsContainer place, CarPartData state)
    {
        if (string.IsNullOrEmpty(state.uid))
        {
            place.SetCurrentToNothing();
            return;
        }
        await Kits.SpawnIfSaved(place, state.uid);
        if (place.TrySetCurrent(state.uid, out MainCarPart? part, activate: true)) Looks.UpdateCarPartToState(part!, state, setDetachedPosition: true, animate: false);
    }

    async Task DropDetachedParts(Slice slice, CancellationToken token)
    {
        foreach (UIDsContainer place in Container.allCarParts.Values.ToArray())
        {
            if (place.current is { Flags.IsInstalled: false } part) part.heldPart.SwitchPhysicsDetached();
            await Rest(slice, token);
        }
    }

    static async ValueTask Rest(Slice slice, CancellationToken token)
    {
        await slice.PauseIfLong();
        token.ThrowIfCancellationRequested();
    }

    /// <summary>One step that fails must not leave a car without all the others.</summary>
    internal static void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
    }
}
