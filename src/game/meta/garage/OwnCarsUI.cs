namespace Kestrum;

/// <summary>Turns through the cars that the player owns. The one on show is the one he finds in the workshop.</summary>
public sealed class OwnCarsUI : Component
{
    [Authored] Label carName = null!;

    /// <summary>How much of it is built.</summary>
    [Authored] LocalizedTextPrinter built = null!;
    [Authored] MyButton previous = null!, next = null!;

    /// <summary>What stands beside the name as long as there is a choice.</summary>
    [Authored] SceneObject before = null!, after = null!;

    readonly List<ECarID> cars = [];
    GameWorld world = null!;
    Func<ECarID, Task> show = null!;

    /// <summary>Done as soon as the chosen car stands there.</summary>
    public Task Changing { get; private set; } = Task.CompletedTask;

    public void Init(GameWorld world, Func<ECarID, Task> show)
    {
        (this.world, this.show) = (world, show);
        foreach ((ECarID id, CarMetaData car) in world.carsDb.meta)
            if (id == world.Data.gpd.carId || car.selectableInShop && IsOwn(id))
                cars.Add(id);
        before.Active = after.Active = cars.Count > 1;
        previous.AddMainCallback(() => Turn(-1));
        next.AddMainCallback(() => Turn(1));
        PrintCar();
    }

    /// <summary>The Pip waits under its tarp until its owner has finished his first car.</summary>
    bool IsOwn(ECarID id) => id == GameConstants.DefaultCar ? world.Data.gpd.tutorialData.firstCarAssembleCompleted : CarsDataService.GetCarData(world, id)!.isPurchased;

    void Turn(int by)
    {
        if (WorldState.UIInputBlocked) return;
        world.Data.gpd.carId = cars[(cars.IndexOf(world.Data.gpd.carId) + by + cars.Count) % cars.Count];
        PrintCar();
        if (Changing.IsCompleted) Changing = ShowChosen();
    }

    void PrintCar()
    {
        ECarID id = world.Data.gpd.carId;
        carName.Text = world.carsDb.meta[id].viewName;
        float progress = CarsDataService.GetCarData(world, id)!.progress;
        built.TranslatePrintWithReplace(progress >= 1 ? "car_ready" : "car_built", $"{(int)(progress * 100)}");
    }

    /// <summary>Whoever turns on quickly sees only where he stops.</summary>
    async Task ShowChosen()
    {
        try
        {
            for (ECarID shown = ECarID.None; shown != world.Data.gpd.carId;)
            {
                shown = world.Data.gpd.carId;
                world.sceneService.SaveGame();
                await show(shown);
            }
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
    }
}
