namespace Kestrum;

/// <summary>What can be in a good. The second half stays with the player for good. The text of each is named after it: "good_hints".</summary>
public enum EShopItemType
{
    Hints, Money, Fuel, AutoAssemble,
    NoAdsPlus, PermanentStatsBoost, AllVinylsUnlocked, InfiniteAutoAssemble, AllKitsFree, AllCarsFree,
}
