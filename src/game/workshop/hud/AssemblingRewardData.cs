namespace Kestrum;

public enum EAssemblingRewardType { Cash, Hint, Fuel, Car }

/// <summary>What building a car so far brings.</summary>
[Authored]
public sealed class AssemblingRewardData
{
    /// <summary>Share of the car that is done, 0 to 1.</summary>
    [KeyField] public float at;
    public EAssemblingRewardType rewardType;
    public int rewardAmount;
    public Sprite rewardSprite = null!;
}
