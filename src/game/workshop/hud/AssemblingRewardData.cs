namespace Kestrum;

/// <summary>What building a car so far brings. Each comes once for each car, however often the car is taken apart.</summary>
[Authored]
public sealed class AssemblingRewardData
{
    /// <summary>Share of the car that is done, 0 to 1.</summary>
    [KeyField] public float at;
    public Reward reward = new();

    /// <summary>True for one that nobody has had yet; it counts as taken from now on.</summary>
    public bool Claim(CarData car)
    {
        ref bool claimed = ref FlagOf(car);
        return !claimed && (claimed = true);
    }

    ref bool FlagOf(CarData car)
    {
        if (at >= 1) return ref car.claimed100;
        if (at >= 0.75f) return ref car.claimed75;
        if (at >= 0.5f) return ref car.claimed50;
        return ref car.claimed25;
    }
}
