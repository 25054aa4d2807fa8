namespace Kestrum;

/// <summary>One charge for each level of the bottle.</summary>
public sealed partial class CarStatsService
{
    /// <summary>How much harder the engine pushes, and for how many seconds a charge lasts.</summary>
    public (float Multiplier, float Seconds) GetNitro(int level) =>
        level <= 0 ? (1, 0) : (db.nosMultiplier[Math.Min(level, db.nosMultiplier.Count) - 1], db.nosDurations[Math.Min(level, db.nosDurations.Count) - 1]);

    /// <summary>Lets the car burn what its bottle holds.</summary>
    public void SetNitroLvl(Quorv_CarController car, bool present, int lvl, CarData data, bool isInstalled)
    {
        FitCharges(lvl, data);
        if (car.OtherAddonsManager?.Nos is not { } bottle) return;
        (bottle.isInstalled, bottle.Data) = (isInstalled, present ? data : null);
        (bottle.torqueMultiplier, bottle.durationTime) = GetNitro(lvl);
        bottle.ReadFromData();
    }

    /// <summary>A smaller bottle holds fewer charges.</summary>
    public static void FitCharges(int level, CarData data)
    {
        data.nitroMaxCharges = Math.Max(level, 0);
        data.nitroCharges = Math.Clamp(data.nitroCharges, 0, data.nitroMaxCharges);
    }

    public static void SetFreshNitro(int level, CarData data)
    {
        data.nitroMaxCharges = data.nitroCharges = Math.Max(level, 0);
        data.nitroAmount = level > 0 ? 1 : 0;
    }
}
