namespace Kestrum;

/// <summary>How good the car of a rival is. He drives the player's model, so that every race is close.</summary>
public sealed class CarStatsAsset : Asset
{
    const float Follows = 0.8f; // of what the player's car has gained since then

    /// <summary>Shares of the player's stats: one for the whole field, one for this rival.</summary>
    public float globalModifier = 1, individualModifier = 1;

    /// <param name="tuning">What it made of each figure when he won here first: his car has become a little better than theirs since. None where he has not.</param>
    public CarStats BasedOn(CarStats player, IReadOnlyList<float>? tuning = null)
    {
        var stats = new CarStats(player);
        foreach ((Stat stat, float then) in stats.stats.Values.Zip(tuning ?? [])) stat.cachedValue = float.Lerp(stat.baseValue * then, stat.cachedValue, Follows);
        foreach (Stat stat in stats.stats.Values) stat.cachedValue *= globalModifier * individualModifier;
        return stats;
    }
}
