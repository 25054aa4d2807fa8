namespace Kestrum;

/// <summary>What a car has had at least once. Only the nitro is asked for so far; the others keep their place in the saves.</summary>
public sealed class CarUpgradesData
{
    public bool hadNitroInstalled;
    public bool hadAllVisualKitsLvl1, hadAllVisualKitsLvl2, hadAllVisualKitsLvl3;
    public bool hadAllPowerKitsLvl1, hadAllPowerKitsLvl2, hadAllPowerKitsLvl3;
}
