namespace Kestrum;

/// <summary>What is in a tank or canister. The car's record, its tank and whoever pours share one, so that all see the same level.</summary>
[Authored]
public sealed class CarLiquidData
{
    public ECarLiquidType type;

    /// <summary>How full, 0 to 1.</summary>
    public float amount01;

    /// <summary>Used up: it must be drained before fresh liquid goes in.</summary>
    public bool isOld;

    public CarLiquidData() { }
    public CarLiquidData(ECarLiquidType type, float amount01) => (this.type, this.amount01) = (type, amount01);

    /// <summary>An empty tank holds nothing old.</summary>
    public bool CheckIsOld() => isOld &= amount01 > 0;
}
