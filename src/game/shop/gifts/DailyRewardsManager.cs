namespace Kestrum;

/// <summary>One gift for each day on which the player comes by. Those he has not taken yet wait for him; the days on which he did not come are nobody's fault.</summary>
public sealed class DailyRewardsManager(DailyRewardsAllConfig config, GameWorld world)
{
    const int MostTimes = 5;

    readonly string[] gifts = [.. config.dailyRewards.Keys];

    // Asked for anew each time: an old record may be replaced by one that was kept elsewhere.
    DailyRewardsAllSaveData Saves => world.Data.gpd.GetDailyRewardsSaves();
    PlayerBonuses Bonuses => world.Data.bonusData;
    static DateTime Now => Stage.Current.Clock.LocalTime;

    public int Count => gifts.Length;

    /// <summary>How many times as much the next one brings.</summary>
    public int Multiplier => Math.Clamp(Bonuses.dailyRewardBonuses + 1, 1, MostTimes);

    /// <summary>Counted from 0; -1 when none lies there.</summary>
    public int NextWaiting => Array.FindIndex(gifts, gift => Saves.allDailyRewards.TryGetValue(gift, out var save) && save is { unlocked: true, awarded: false });
    public int WaitingCount => gifts.Count(gift => Saves.allDailyRewards.TryGetValue(gift, out var save) && save is { unlocked: true, awarded: false });

    public string KeyOf(int gift) => gifts[gift];
    public Reward RewardOf(int gift) => config.dailyRewards[gifts[gift]];
    public bool IsTaken(int gift) => SaveOf(gift).awarded;

    /// <summary>Whether something new lies at the door. Ask as often as you like.</summary>
    public void CheckIfAnyRewardsUnlocked()
    {
        DailyRewardsAllSaveData saves = Saves;
        // Whoever had set his clock ahead would else wait until then.
        if (saves.lastRewardUnlockDate > Now) saves.lastRewardUnlockDate = Now;
        if (!SaveOf(0).awarded) Unlock(0);
        else if (saves.lastRewardUnlockDate.Date < Now.Date) UnlockNextReward();
        else return;
        saves.lastRewardUnlockDate = Now;
    }

    public void UnlockNextReward()
    {
        int last = gifts.Length - 1;
        while (last >= 0 && !SaveOf(last).unlocked) last--;
        if (last + 1 < gifts.Length) Unlock(last + 1);
    }

    /// <summary>For whoever has listened to a sponsor.</summary>
    public void Multiply() => Bonuses.dailyRewardBonuses = Multiplier;

    /// <returns>What the player got; null when it was not there, or was his already.</returns>
    public Reward? ClaimReward(int gift)
    {
        DailyRewardsIndividualSaveData save = SaveOf(gift);
        if (!save.unlocked || save.awarded) return null;
        save.awarded = true;
        Reward reward = RewardOf(gift).Times(Multiplier).Give(world);
        Bonuses.dailyRewardBonuses = 0;
        world.happenings.Tell(What.GiftTaken, gifts[gift]);
        return reward;
    }

    void Unlock(int gift)
    {
        if (SaveOf(gift).unlocked) return;
        SaveOf(gift).unlocked = true;
        world.happenings.Tell(What.GiftArrived, gifts[gift]);
    }

    DailyRewardsIndividualSaveData SaveOf(int gift)
    {
        Dictionary<string, DailyRewardsIndividualSaveData> all = Saves.allDailyRewards;
        if (all.TryGetValue(gifts[gift], out DailyRewardsIndividualSaveData? save)) return save;
        return all[gifts[gift]] = new DailyRewardsIndividualSaveData();
    }
}
