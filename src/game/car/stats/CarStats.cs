namespace Kestrum;

/// <summary>What the player sees of a car as bars. All three decide how it drives.</summary>
public enum EStatType { Speed, Acceleration, Control }

/// <summary>One figure of a car, such as its top speed.</summary>
public sealed class Stat(float baseValue)
{
    /// <summary>As the car was made.</summary>
    public float baseValue = baseValue;

    /// <summary>With its kits.</summary>
    public float cachedValue = baseValue;

    public Stat(Stat other) : this(other.baseValue) => cachedValue = other.cachedValue;

    public void Set(float value) => baseValue = cachedValue = value;
}

/// <summary>The stats of a car, and the packs that raise them.</summary>
public sealed class CarStats
{
    public readonly Dictionary<EStatType, Stat> stats;
    public readonly HashSet<ModifiersPack> modPacks = new(4);

    public CarStats() => stats = Enum.GetValues<EStatType>().ToDictionary(type => type, _ => new Stat(1));
    public CarStats(CarStats other) => stats = other.stats.ToDictionary(entry => entry.Key, entry => new Stat(entry.Value));
}

/// <summary>Three versions of a car, side by side in the kit shop.</summary>
public sealed class StatChangeData
{
    public readonly CarStats baseValues = new(), purchasedKits = new(), addedKits = new();

    public static StatChangeData CopyBaseValues(Dictionary<EStatType, Stat> copy, StatChangeData data)
    {
        foreach ((EStatType type, Stat stat) in copy)
        {
            data.baseValues.stats[type].Set(stat.baseValue);
            data.purchasedKits.stats[type].Set(stat.baseValue);
            data.addedKits.stats[type].Set(stat.baseValue);
        }
        return data;
    }
}
