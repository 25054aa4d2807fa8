namespace Kestrum;

/// <summary>What the player drives where there is no workshop.</summary>
public static class PlayersCar
{
    /// <summary>The one he works on, or else another of his that drives; None when there is no such car.</summary>
    public static ECarID FindReady(GameWorld world)
    {
        Dictionary<ECarID, CarData> cars = CarsDataService.GetCarsSaves(world.ds, world.Data.savesTemplate, world.carsDb).cars;
        ECarID current = world.Data.gpd.carId;
        return IsReady(cars.GetValueOrDefault(current)) ? current : cars.LastOrDefault(static car => car.Value.isPurchased && car.Key != ECarID.FirstRaceTutorCar && IsReady(car.Value), new(ECarID.None, null!)).Key;
    }

    /// <summary>Whoever has none that drives gets the school's.</summary>
    public static async Task<CarView> Take(GameWorld world, CancellationToken token)
    {
        CarSpawner spawner = world.carSpawner!;
        if (FindReady(world) is var ready and not ECarID.None && await spawner.SpawnCar(ready, limitParts: false) is { Assembler: { } assembler } own)
        {
            assembler.FetchLocalData();
            await assembler.InitForAssembling(token, updateStateProgress: true, hideDetached: true);
            if (assembler.CanDrive) return world.mainCarView = own;
            spawner.TurnOffCar(own);
        }
        return world.mainCarView = await spawner.SpawnOrderCar(ECarID.FirstRaceTutorCar, spawner.Transform, limitParts: false)
            ?? throw new InvalidOperationException("there is no car to drive");
    }

    /// <summary>Whoever comes home in a car has that one there, whatever he was working on.</summary>
    public static void ComesHome(GameWorld world, CarView car)
    {
        if (car.carId != ECarID.FirstRaceTutorCar) world.Data.gpd.carId = car.carId;
    }

    static bool IsReady(CarData? car) => car is { canDrive: true, isEngineInstalled: true };

    /// <summary>As good as its parts, its kits and his luck make it.</summary>
    public static void Tune(GameWorld world, CarView car, float luckHere = 1)
    {
        CarStatsService stats = world.carStatsService;
        stats.AddModifiersBasedOnKits(car.carId, clearBefore: true);
        float luck = MathF.Max(world.Data.bonusData.globalStatsMultiplier, 1) * luckHere;
        stats.SetupCarControllerWithStats(car.Quorv, stats.ForceApplyAllModifiers(car.carId), car.carId, luck);
    }
}
