namespace Kestrum;

/// <summary>What a car can do, as bars that are as long for every car, beside the one that the player drives.</summary>
public sealed class CarStatsWidget : Component
{
    [Authored] Dictionary<EStatType, CarStatsUIBar> bars = [];
    [Authored] Label totalPowerText = null!;

    /// <summary>Says what green and red stand for.</summary>
    [Authored] LocalizedTextPrinter? comparedWith;

    public void Show(GameWorld world, ECarID carId)
    {
        ECarID own = KnownFromDriving(world);
        Show(world.carStatsService.GetStatsConfig(carId), StatsOf(world, carId), StatsOf(world, own));
        // What stands below keeps its place.
        if (carId == own) comparedWith?.textView.Text = " ";
        else comparedWith?.TranslatePrintWithReplace("cars_compared", world.carsDb.meta[own].ShortName);
    }

    public void Show(CarStatsConfig config, Dictionary<EStatType, Stat> stats, Dictionary<EStatType, Stat> others)
    {
        foreach ((EStatType type, CarStatsUIBar bar) in bars)
        {
            float max = type switch { EStatType.Speed => config.speedMax, EStatType.Acceleration => config.accelerationMax, _ => config.controlMax };
            bar.Show(stats[type].cachedValue / max, others[type].cachedValue / max, max * CarStatsService.StatsDisplayMultipliers[type]);
        }
        totalPowerText.Text = CarStatsService.CalculateTotalScore(stats).ToString(RLM.Culture);
    }

    /// <summary>Whoever works on a car that never ran knows how the best of his others drives.</summary>
    static ECarID KnownFromDriving(GameWorld world)
    {
        ECarID chosen = world.Data.gpd.carId;
        if (HasRun(chosen)) return chosen;
        return world.carsDb.meta.Keys.Where(HasRun).DefaultIfEmpty(chosen).MaxBy(car => CarStatsService.CalculateTotalScore(StatsOf(world, car)));

        bool HasRun(ECarID car) => CarsDataService.GetCarData(world, car)!.assembledFirstTime;
    }

    /// <summary>With the kits that are on it.</summary>
    static Dictionary<EStatType, Stat> StatsOf(GameWorld world, ECarID carId)
    {
        world.carStatsService.AddModifiersBasedOnKits(carId, clearBefore: true);
        return world.carStatsService.ForceApplyAllModifiers(carId).stats;
    }
}
