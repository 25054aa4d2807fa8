namespace Kestrum;

/// <summary>What the player need not pay for, or pays less.</summary>
[Authored, SavedAs("Kestrum.CoreData.PlayerBonuses")]
public sealed class PlayerBonuses
{
    /// <summary>The share that a tuning part is cheaper, 0 to 1.</summary>
    public float CurrentBodykitsDiscount;

    /// <summary>These two begin anew with each start.</summary>
    public int bodykitDiscounts, dailyRewardBonuses;

    /// <summary>Each holds while it is above 0.</summary>
    public int energyInfinite, autoAssembleInfinite, allKitsFree, allVinylsFree, allCarsFree, allKitsUnlockedForever, allVinylsUnlockedForever;

    /// <summary>How much better the player's car drives than its parts allow.</summary>
    public float globalStatsMultiplier = 1;
    public bool silverPackActive, goldPackActive, vipPackActive;

    /// <summary>Sponsor cards between scenes; all sponsor cards.</summary>
    public bool interAdsDisabled, allAdsDisabled;

    public bool NoAdsPlus => allAdsDisabled || interAdsDisabled;
    public bool AllCarsFree => allCarsFree > 0;
    public bool AllVinylsFree => allVinylsFree > 0;
    public bool AllKitsFree => allKitsFree > 0;
    public bool AllVinylsUnlocked => allVinylsUnlockedForever > 0;
    public bool HasInfiniteAutoAssemble => autoAssembleInfinite > 0;
    public bool HasInfiniteEnergy => energyInfinite > 0;

    public void RefreshDaily() => bodykitDiscounts = dailyRewardBonuses = 0;

    public bool AnyPackPurchased() => silverPackActive || goldPackActive || vipPackActive || interAdsDisabled || allAdsDisabled;
}
