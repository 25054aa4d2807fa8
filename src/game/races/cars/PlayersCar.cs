namespace Kestrum;

/// <summary>What the player drives where there is no workshop.</summary>
public static class PlayersCar
{
    /// <summary>Whoever has none that drives gets the school's.</summary>
    public static async Task<CarView> Take(GameWorld world, CancellationToken token)
    {
        CarSpawner spawner = world.carSpawner!;
        if (await spawner.SpawnCar(world.Data.gpd.carId, limitParts: false) is { Assembler: { } assembler } own)
        {
            assembler.FetchLocalData();
            await assembler.InitForAssembling(token, updateStateProgress: true, hideDetached: true);
            if (assembler.CanDrive) return world.mainCarView = own;
            spawner.TurnOffCar(own);
        }
        return world.mainCarView = await spawner.SpawnOrderCar(ECarID.FirstRaceTutorCar, spawner.Transform, limitParts: false)
            ?? throw new InvalidOperationException("there is no car to drive");
    }

    /// <summary>As good as its parts, its kits and his luck make it.</summary>
    public static void Tune(GameWorld world, CarView car)
    {
        CarStatsService stats = world.carStatsService;
        stats.AddModifiersBasedOnKits(car.carId, clearBefore: true);
        float luck = MathF.Max(world.Data.bonusData.globalStatsMultiplier, 1);
        stats.SetupCarControllerWithStats(car.Quorv, stats.ForceApplyAllModifiers(car.carId), car.carId, luck);
    }
}
