namespace Kestrum;

/// <summary>
/// The car in the middle of the garage. The player's own stand there as far as they are built; one that is for sale shows
/// what can become of it. Those he may look at next wait out of sight, so that turning to them takes no time.
/// </summary>
/// <param name="closing">When the garage does.</param>
public sealed class CarOnShow(GameWorld world, CarSpawner spawner, MenuCameraController camera, CancellationToken closing)
{
    /// <summary>What loading takes of a frame while the player waits, and while he looks at a car.</summary>
    const float MillisecondsWhenWanted = 24, MillisecondsBeside = 3;

    /// <summary>Of those that are set up: whether as the player's own. And those that would not come.</summary>
    readonly Dictionary<ECarID, bool> isOwn = [];
    readonly HashSet<ECarID> missing = [];

    /// <summary>What those he has looked at were read from.</summary>
    readonly HashSet<string> looked = [];

    ECarID wanted = ECarID.None, inWork = ECarID.None, admired = ECarID.None;
    ECarID[] next = [];
    CancellationTokenSource? work;
    TaskCompletionSource? arrival;

    /// <summary>Done as soon as the chosen car stands there. Whoever leaves before would leave without it.</summary>
    public Task Changing => arrival?.Task ?? Task.CompletedTask;

    /// <summary>Whoever turns on quickly sees only where he stops.</summary>
    public void Show(ECarID carId)
    {
        (wanted, admired) = (carId, ECarID.None);
        if (IsDone(carId)) BringForward();
        else arrival ??= new TaskCompletionSource();
        GoToWork();
    }

    /// <summary>From now on he drives it. False when it is not his.</summary>
    public bool TryTake()
    {
        if (!IsOwn(wanted)) return false;
        world.Data.gpd.carId = wanted;
        return true;
    }

    /// <summary>He has just bought it, and sees it whole until another one is shown, or this one again.</summary>
    public void Admire() => admired = wanted;

    /// <summary>These may be wanted next; all others go.</summary>
    public void Expect(params ECarID[] cars)
    {
        next = cars;
        GoToWork();
    }

    void GoToWork()
    {
        if (work == null) Stage.Current.Tasks.Forget(SetUpAll());
        else if (inWork != wanted && (!IsDone(wanted) || !next.Contains(inWork))) work.Cancel();
    }

    /// <summary>One car after the other, first the one that is waited for.</summary>
    async Task SetUpAll()
    {
        Scenes scenes = Stage.Current.Scenes;
        while (!closing.IsCancellationRequested)
        {
            if (IsDone(wanted)) spawner.DeleteAllPrevious([spawner.CurrentCarID, .. next]);
            inWork = next.Prepend(wanted).FirstOrDefault(carId => !IsDone(carId), ECarID.None);
            if (inWork == ECarID.None) break;
            // Behind the loading screen it may take more.
            if (!WorldState.IsSceneLoading) scenes.MillisecondsAFrame = inWork == wanted ? MillisecondsWhenWanted : MillisecondsBeside;
            using (work = CancellationTokenSource.CreateLinkedTokenSource(closing))
            {
                await SetUp(inWork, work.Token);
                if (!work.IsCancellationRequested && !spawner.IsReady(inWork)) missing.Add(inWork);
                if (inWork == wanted && IsDone(wanted)) BringForward();
            }
        }
        (work, inWork) = (null, ECarID.None);
        if (!closing.IsCancellationRequested) ForgetLooked();
        if (!WorldState.IsSceneLoading) scenes.MillisecondsAFrame = ScenesService.MillisecondsInPlay;
    }

    /// <summary>Each takes 20 MB. Who compares some goes back and forth between them, until he has seen too many or does something else.</summary>
    void ForgetLooked()
    {
        const int Most = 5;
        if (next.Length > 0 && looked.Count <= Most) return;
        string[] gone = [.. looked.Except(next.Prepend(spawner.CurrentCarID).SelectMany(PatternsOf))];
        if (gone.Length == 0) return;
        looked.ExceptWith(gone);
        Stage.Current.Tasks.Forget(Free(gone));
    }

    /// <summary>The last pictures still hold the car that went with them.</summary>
    static async Task Free(string[] gone)
    {
        const int Pictures = 3;
        for (int i = 0; i < Pictures; i++) await Stage.Current.Tasks.NextFrame();
        await Stage.Current.Content.FreeBeside(gone);
    }

    static IEnumerable<string> PatternsOf(ECarID carId) => Stage.Current.Scenes.Find(carId.ToString())?.Patterns ?? [];

    async Task SetUp(ECarID carId, CancellationToken token)
    {
        try
        {
            // What it is to the player has changed, and the place must not be empty meanwhile.
            if (carId == spawner.CurrentCarID) await spawner.ChangeCar(token = closing, carId, SetUp);
            else
            {
                spawner.Delete(carId);
                await spawner.Prepare(token, carId, SetUp);
            }
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }

        async Task SetUp(CarView car)
        {
            if (isOwn[carId] = IsOwn(carId)) car.Assembler!.FetchLocalData();
            else car.Assembler!.WholeCar.PretendFinished();
            await car.Assembler.InitForAssembling(token, updateStateProgress: true, hideDetached: true);
            if (!token.IsCancellationRequested) car.EnterState(ECarViewState.Menu);
            looked.UnionWith(PatternsOf(carId));
        }
    }

    void BringForward()
    {
        if (spawner.TurnTo(wanted) is { } car) (world.mainCarView, camera.target) = (car, car.Transform);
        TaskCompletionSource? arrived = arrival;
        arrival = null;
        arrived?.SetResult();
    }

    bool IsDone(ECarID carId) => missing.Contains(carId) || spawner.IsReady(carId) && isOwn[carId] == IsOwn(carId);
    bool IsOwn(ECarID carId) => carId != admired && CarOffers.StateOf(world, carId) == ECarOffer.Yours;
}
