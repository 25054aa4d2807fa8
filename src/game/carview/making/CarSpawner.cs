namespace Kestrum;

/// <summary>
/// Brings cars into the running game. Each has a scene named after it, which stays loaded while its car may be wanted again,
/// so that switching back is instant.
/// </summary>
public sealed class CarSpawner : Component
{
    /// <summary>Meters below the ground. Nobody sees a car come together there, and it is not drawn: with all its loose parts it would cost as much as a room.</summary>
    public const float OutOfSight = 500;

    readonly Dictionary<ECarID, CarView> pool = new(3);
    Task<CarView?> lastChange = Task.FromResult<CarView?>(null);
    Transform? spawnPoint;
    GameWorld world = null!;

    public CarView? CurrentCar { get; private set; }
    public ECarID CurrentCarID { get; private set; } = ECarID.None;

    public void Init(GameWorld world) => this.world = world;

    public void SetSpawnPoint(Transform point) => spawnPoint = point;
    public Transform GetSpawnPoint() => spawnPoint ?? Transform;

    /// <summary>Null, with a line in the log, when there is no such car; and when the scene that wanted it is gone.</summary>
    public async Task<CarView?> SpawnCar(ECarID carId, bool limitParts)
    {
        if (TurnTo(carId) is { } known) return known;
        TurnOffCar(CurrentCar);
        CurrentCarID = carId;
        if (await MakeCar(carId, GetSpawnPoint(), limitParts) is not { } car) return null;
        return CurrentCar = pool[carId] = car;
    }

    /// <summary>Shows a car that is there already instead of the one that was seen; null when it is not.</summary>
    public CarView? TurnTo(ECarID carId)
    {
        if (!IsReady(carId)) return null;
        if (carId == CurrentCarID) return CurrentCar;
        TurnOffCar(CurrentCar);
        TurnOnCar(CurrentCar = pool[carId]);
        CurrentCarID = carId;
        return CurrentCar;
    }

    /// <summary>Has a car set up out of sight; <see cref="TurnTo"/> then shows it at once. One that is called off leaves nothing behind.</summary>
    public async Task Prepare(CancellationToken token, ECarID carId, Func<CarView, Task> setUp)
    {
        if (IsReady(carId)) return;
        CarView? car;
        using (token.Register(() => Stage.Scenes.Unload(carId.ToString()))) car = await MakeCar(carId, GetSpawnPoint(), limitParts: true);
        if (car == null) return;
        if (!token.IsCancellationRequested) await SetUpBelow(car, setUp);
        if (!car.IsAlive()) return;
        TurnOffCar(car);
        pool[carId] = car;
        if (token.IsCancellationRequested) Delete(carId);
    }

    public bool IsReady(ECarID carId) => pool.TryGetValue(carId, out CarView? car) && car.IsAlive();

    /// <summary>
    /// A customer's car: complete, and locked until an order opens parts of it. Nothing of it is saved, and the car of the
    /// player stays what it was.
    /// </summary>
    public async Task<CarView?> SpawnOrderCar(ECarID carId, Transform spawnPoint, bool limitParts)
    {
        if (await MakeCar(carId, spawnPoint, limitParts) is not { Assembler: { } assembler } car) return null;
        assembler.WholeCar.PretendFinished();
        await assembler.InitForAssembling(CancellationToken.None, updateStateProgress: true, hideDetached: true);
        assembler.Looks.SetAllInstalledPartsLocked();
        return car;
    }

    /// <summary>
    /// For the garage: the other cars leave, this one comes. While a change is under way the next one waits for it, and of
    /// several that wait only the last is carried out. The place is never empty: the old car is seen until the new one is set up.
    /// A car that is there already comes anew, because what it is to the player has changed.
    /// </summary>
    public Task<CarView?> ChangeCar(CancellationToken token, ECarID carId, Func<CarView, Task>? setUp = null)
    {
        return lastChange = ChangeAfter(lastChange);

        async Task<CarView?> ChangeAfter(Task<CarView?> before)
        {
            await before;
            if (token.IsCancellationRequested) return null;
            SceneObject? old = KeepLook();
            DeleteAllPrevious();
            CurrentCarID = ECarID.None;
            await Stage.Tasks.NextFrame(CancellationToken.None);
            try
            {
                if (token.IsCancellationRequested) return null;
                CarView? car = await SpawnCar(carId, limitParts: true);
                if (car != null && setUp != null) await SetUpBelow(car, setUp);
                return token.IsCancellationRequested ? null : car;
            }
            catch (Exception exception)
            {
                Clog.LogException(exception);
                return null;
            }
            finally
            {
                old?.Destroy();
            }
        }
    }

    public CarView? GetCar(ECarID carId) => carId == CurrentCarID ? CurrentCar : pool.GetValueOrDefault(carId);

    public bool CheckIfCarIsAlreadyActive(ECarID carId, out CarView? carView)
    {
        carView = carId == CurrentCarID && pool.Count == 1 && CurrentCar is { Object.ActiveInTree: true } ? CurrentCar : null;
        return carView != null;
    }

    public void TurnOnCar(CarView carView) => Toggle(carView, true);

    public void TurnOffCar(CarView? carView)
    {
        if (carView.IsAlive()) Toggle(carView, false);
    }

    /// <summary>All other cars go, with everything that belongs to them. They are gone when this returns.</summary>
    public void DeleteAllPrevious(params ReadOnlySpan<ECarID> exceptions)
    {
        foreach (ECarID id in pool.Keys.ToArray())
            if (!exceptions.Contains(id) || !IsReady(id))
                Delete(id);
    }

    public void Delete(ECarID carId)
    {
        if (!pool.Remove(carId, out CarView? car)) return;
        if (car.Assembler is { } assembler)
        {
            foreach (NumberPlateView plate in assembler.Plates.Views)
                if (plate.IsAlive())
                    plate.Object.DestroyNow();
            assembler.Dispose();
        }
        Stage.Scenes.Unload(carId.ToString());
        world.ClearNulls();
    }

    /// <summary>What one sees of the car that goes, as a thing of its own.</summary>
    SceneObject? KeepLook()
    {
        if (CurrentCar is not { visibleRoot: { } look } || !look.IsAlive()) return null;
        look.SetParent(Object);
        return look;
    }

    static async Task SetUpBelow(CarView car, Func<CarView, Task> setUp)
    {
        Transform all = car.Assembler!.Container.mainViewsContainer!.Transform;
        Vector3 place = all.Position;
        all.Position -= Vector3.UnitY * OutOfSight;
        await setUp(car);
        all.Position = place;
    }

    async Task<CarView?> MakeCar(ECarID carId, Transform place, bool limitParts)
    {
        if (await FindOrLoad(carId.ToString()) is not { } scene) return null;
        if (scene.Roots.Select(static root => root.Get<CarPartsViews>()).FirstOrDefault(static views => views != null) is not { carView: { } car } views)
        {
            Clog.LogError($"there is no car in the scene '{carId}'");
            return null;
        }
        car.Assembler = new CarAssembler(world, carId, car, limitParts);
        car.Assembler.AddViewsContainer(views, setAsMainViews: true);
        // With the places of its loose parts.
        views.Transform.CopyPosRot(place);
        return car;
    }

    async Task<Scene?> FindOrLoad(string sceneName)
    {
        if (Stage.Scenes.Find(sceneName) is { } known) return known;
        foreach (string template in CarMaker.Templates) await Stage.Scenes.TemplateAsync(template);
        Scene? scene = await Stage.Scenes.LoadAsync(sceneName, additive: true);
        await Stage.Tasks.NextFrame(CancellationToken.None); // this one has had enough
        return scene is { IsLoaded: true } ? scene : null;
    }

    static void Toggle(CarView car, bool on)
    {
        car.Object.Active = on;
        if (car.Assembler is not { } assembler) return;
        assembler.Container.mainViewsContainer?.Object.Active = on;
        // They lie about on their own.
        if (!on) assembler.Looks.HideAllDetached();
        else if (!assembler.HideDetached) assembler.Looks.ShowDetached();
    }
}
