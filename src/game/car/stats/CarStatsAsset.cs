namespace Kestrum;

/// <summary>How good the car of a rival is. He drives the player's model, so that every race is close.</summary>
public sealed class CarStatsAsset : Asset
{
    /// <summary>Shares of the player's stats: one for the whole field, one for this rival.</summary>
    public float globalModifier = 1, individualModifier = 1;

    /// <param name="tuning">What it makes of each figure; the same as of the player's when there is none.</param>
    public CarStats BasedOn(CarStats player, IReadOnlyList<float>? tuning = null)
    {
        var stats = new CarStats(player);
        foreach ((Stat stat, float better) in stats.stats.Values.Zip(tuning ?? [])) stat.cachedValue = stat.baseValue * better;
        foreach (Stat stat in stats.stats.Values) stat.cachedValue *= globalModifier * individualModifier;
        return stats;
    }
}
