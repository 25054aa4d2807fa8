namespace Kestrum;

/// <summary>What a car can do, as bars that are as long for every car, beside the one that the player drives now.</summary>
public sealed class CarStatsWidget : Component
{
    [Authored] Dictionary<EStatType, CarStatsUIBar> bars = [];
    [Authored] Label totalPowerText = null!;

    /// <summary>Says what green and red stand for.</summary>
    [Authored] LocalizedTextPrinter comparedWith = null!;

    public void Show(GameWorld world, ECarID carId)
    {
        ECarID own = world.Data.gpd.carId;
        Dictionary<EStatType, Stat> stats = StatsOf(world, carId), others = StatsOf(world, own);
        CarStatsConfig config = world.carStatsService.GetStatsConfig(carId);
        foreach ((EStatType type, CarStatsUIBar bar) in bars)
        {
            float max = type switch { EStatType.Speed => config.speedMax, EStatType.Acceleration => config.accelerationMax, _ => config.controlMax };
            bar.Show(stats[type].cachedValue / max, others[type].cachedValue / max, stats[type].cachedValue * CarStatsService.StatsDisplayMultipliers[type]);
        }
        totalPowerText.Text = CarStatsService.CalculateTotalScore(stats).ToString(RLM.Culture);
        comparedWith.Object.Active = carId != own;
        if (carId != own) comparedWith.TranslatePrintWithReplace("cars_compared", world.carsDb.meta[own].ShortName);
    }

    /// <summary>With the kits that are on it.</summary>
    static Dictionary<EStatType, Stat> StatsOf(GameWorld world, ECarID carId)
    {
        world.carStatsService.AddModifiersBasedOnKits(carId, clearBefore: true);
        return world.carStatsService.ForceApplyAllModifiers(carId).stats;
    }
}
