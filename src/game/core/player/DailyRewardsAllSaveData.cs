namespace Kestrum;

/// <summary>The daily gifts the player has seen and taken.</summary>
public sealed class DailyRewardsAllSaveData
{
    public int daysInARow;
    public DateTime lastRewardUnlockDate = Stage.Current.Clock.LocalTime;

    /// <summary>By the name of the gift's file.</summary>
    public Dictionary<string, DailyRewardsIndividualSaveData> allDailyRewards = [];
}

public sealed class DailyRewardsIndividualSaveData
{
    public bool unlocked, awarded;
}
