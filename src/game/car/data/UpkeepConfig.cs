namespace Kestrum;

/// <summary>What a car uses up and how that is filled again. Times are in seconds, from full to empty.</summary>
public sealed class UpkeepConfig : Config
{
    public float batteryChargeTime, batteryTimerSpeedCarOn, batteryTimerSpeedCarOff, batteryTimerSpeedMusic;
    public float fuelTankTime, oilTankTime, antifreeTankTime, washingFluidTankTime;

    /// <summary>Degrees for each pixel of the mouse.</summary>
    public float canisterCapRotSpeed;

    /// <summary>The share of a tank from which pouring on is risky, and from which it is too much.</summary>
    public float liquidFillWarningPercent, liquidFillDangerPercent;
}
