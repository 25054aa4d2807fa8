namespace Kestrum;

/// <summary>What every drive away from home begins with, whether somebody races there or not.</summary>
public abstract class RoadStep : SceneStep
{
    public CarSpawner carSpawner = null!;
    public Template screen = null!;

    /// <summary>What the map at home calls it, if it lies there.</summary>
    public string place = "";

    GameWorld? home;
    CarView? car;

    /// <summary>Returns what is on the screen.</summary>
    protected async Task<SceneObject> Begin(GameWorld world, EGameMode mode)
    {
        world.ClearNulls();
        world.sm = Object.GetOrAdd<GameStateMachine>();
        WorldState.Open(mode);
        if (place != "") PlacesSeen.Note(world.ds, place);
        world.carSpawner = carSpawner;
        carSpawner.Init(world);
        SceneObject shown = await Stage.Scenes.SpawnAsync(screen) ?? throw new OperationCanceledException();
        world.uis.ParentCanvas = shown.Get<Canvas>();
        return shown;
    }

    /// <summary>His car wears its dents wherever it drives, until somebody at home takes them out.</summary>
    protected void WearDents(GameWorld world, CarView own)
    {
        if (own.carId == ECarID.FirstRaceTutorCar) return;
        (home, car) = (world, own);
        if (world.ds.GetOrLoad<WorkshopSaves>().cars.TryGetValue(own.carId, out CarSurroundings? around)) own.Quorv.Damage?.BendAgain(around.hits);
        world.ds.Saving += KeepDents;
    }

    protected override void OnDisabled()
    {
        if (home != null) home.ds.Saving -= KeepDents;
    }

    void KeepDents()
    {
        if (!car.IsAlive() || car.Quorv.Damage is not { } damage) return;
        Dictionary<ECarID, CarSurroundings> cars = home!.ds.GetOrLoad<WorkshopSaves>().cars;
        if (!cars.TryGetValue(car.carId, out CarSurroundings? around)) cars[car.carId] = around = new CarSurroundings();
        around.hits.Clear();
        around.hits.AddRange(damage.Hits);
    }
}
