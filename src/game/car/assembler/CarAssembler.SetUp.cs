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
        var rest = new Rest(car.Stage, token);
        (HideDetached, KinematicDetached) = (hideDetached, !hideDetached);
        try
        {
            if (!didInitAlready)
            {
                didInitAlready = true;
                car.carData = Container.carData;
                car.ManageVisibleParent();
                foreach (MainCarPart part in Container.allCarParts.Values.SelectMany(place => place.allObjs.Values).ToArray())
                {
                    part.Init();
                    if (await rest.IsOver()) return;
                }
            }
            if (await rest.IsOver()) return;
            if (await SpawnAllBodyKits()) RemoveNonExistentPartsFromSaves();
            SetDefaultMusicPartsIfNone();
            Try(ReparentDoorObjects);
            Try(() => FillColorSections(car, Container.carData));
            if (await rest.IsOver()) return;

            await InitSavedStates(token, Container.partsData, replacePartsByBodyKits: true);
            if (await rest.IsOver()) return;
            SetEngineAttachedState(Container.carData.isEngineInstalled);
            if (await rest.IsOver()) return;
            if (updateStateProgress) UpdateStateAndProgress();
            if (await rest.IsOver()) return;

            Try(InitNumberPlates);
            if (await rest.IsOver()) return;
            Try(InitStrobeLights);
            Try(InitToys);
            if (await rest.IsOver()) return;
            InitLiquidSaves(car);
            if (Container.WholeSequenceOfParts.Count == 0) ConstructFullSequence(Container);
            CheckNitroLevel();
            if (Container.chosenKits != null) Try(CountKitsInStats);
            Try(InitProWheels);
            if (await rest.IsOver()) return;
            Try(() => car.InitColors(Container.carData));
            if (await rest.IsOver()) return;
            car.InitCar(Container.carData);
        }
        finally
        {
            KinematicDetached = false;
        }
        if (!hideDetached) await DropDetachedParts(rest);
    }

    /// <summary>For a car that is set up already, when the garage shows it again.</summary>
    public async Task InitForMenuShow(CancellationToken token)
    {
        CarView!.Object.Active = true;
        HideAllDetached();
        await InitSavedStates(token, Container.partsData, replacePartsByBodyKits: true);
        if (token.IsCancellationRequested) return;
        Try(() => FillColorSections(CarView, Container.carData));
    }

    public async Task InitSavedStates(CancellationToken token, CarPartsStates states, bool replacePartsByBodyKits)
    {
        Container.partsData = states;
        if (replacePartsByBodyKits) ReplaceCurrentPartsByBodyKits(states);
        await SetStatesAsync(token, states.states);
        if (token.IsCancellationRequested) return;
        Try(() => SpawnMultisocketParts(states));
        TryUpdateMusicAmpSocket();
        CheckCanPlayMusic();
        CheckHasDriverSeat();
        CheckDriverDoorOpened();
    }

    /// <summary>A place without a chosen part stays empty; one whose part is unknown stays as it is.</summary>
    public async Task SetStatesAsync(CancellationToken token, Dictionary<string, CarPartData> states)
    {
        var rest = new Rest(CarView!.Stage, token);
        foreach ((string place, CarPartData state) in states.ToArray())
        {
            UIDsContainer parts = Container.GetOrAddInstalledCont(place);
            if (string.IsNullOrEmpty(state.uid)) parts.SetCurrentToNothing();
            else
            {
                await SpawnIfSaved(parts, state.uid);
                if (parts.TrySetCurrent(state.uid, out MainCarPart? part, activate: true)) UpdateCarPartToState(part!, state, setDetachedPosition: true, animate: false);
            }
            if (await rest.IsOver()) return;
        }
    }

    async Task DropDetachedParts(Rest rest)
    {
        foreach (UIDsContainer place in Container.allCarParts.Values.ToArray())
        {
            if (place.current is { Flags.IsInstalled: false } part) part.heldPart.SwitchPhysicsDetached();
            if (await rest.IsOver()) return;
        }
    }

    /// <summary>One step that fails must not leave a car without all the others.</summary>
    static void Try(Action step)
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

    /// <summary>Waits for the next frame when this one has had enough.</summary>
    sealed class Rest(Stage stage, CancellationToken token)
    {
        long start = System.Diagnostics.Stopwatch.GetTimestamp();

        /// <summary>True when the work is no longer wanted.</summary>
        public async ValueTask<bool> IsOver()
        {
            if (System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds > stage.Scenes.MillisecondsAFrame)
            {
                await stage.Tasks.NextFrame(CancellationToken.None);
                start = System.Diagnostics.Stopwatch.GetTimestamp();
            }
            return token.IsCancellationRequested;
        }
    }
}
