/*
 * Takes an item id through the checks in TryPurchase to one of three ends: a refusal, a paid
 * hand-over, or a talk with a sponsor that ends in a hand-over or a failure. HandOver gives the
 * countable part as a reward and writes the lasting part into the player's bonus data, which
 * IsOwned reads back through Has. The set of waiting ids is the state kept here, and it ties a
 * sponsor's answer to the request that began it.
 */
namespace Kestrum;

/// <summary>Sells: takes the money, or sends the player to a sponsor, and hands over what is in it.</summary>
public sealed class ShopService(ShopItemsDB goods, GameWorld world, ISponsor sponsor)
{
    readonly HashSet<string> waiting = [];

    PlayerBonuses Bonuses => world.Data.bonusData;

    public ShopItemsDB Goods => goods;

    /// <summary>Answers exactly once; when a sponsor pays, only after his card has been read.</summary>
    public void TryPurchase(string itemId, Action<EPurchaseResult> purchaseResult)
    {
        // The order matters: TryPay takes the money, so it comes after the ownership test and
        // directly before the hand-over.
        if (goods.GetContent(itemId) is not { } good) purchaseResult(EPurchaseResult.Failed);
        else if (IsOwned(good)) purchaseResult(EPurchaseResult.AlreadyPurchased);
        else if (good.ForAds) AskSponsor(good, purchaseResult);
        else if (!world.purse.TryPay(good.price, RLM.Translate(good.id))) purchaseResult(EPurchaseResult.NotEnoughMoney);
        else HandOver(good, purchaseResult);
    }

    /// <summary>A sponsor is just being listened to for it.</summary>
    public bool IsWaitingFor(ShopContent good) => waiting.Contains(good.id);

    public bool CanAfford(ShopContent good) => world.purse.Money >= good.price;

    /// <summary>Buying it again would bring nothing.</summary>
    public bool IsOwned(ShopContent good) => good.IsForGood && good.rewards.All(item => item.Key < EShopItemType.NoAdsPlus || Has(item.Key, item.Value));

    void AskSponsor(ShopContent good, Action<EPurchaseResult> purchaseResult)
    {
        // A second request while the first is open ends here without calling back; the first one's
        // callback still brings the answer.
        if (!waiting.Add(good.id)) return;
        sponsor.Ask($"shop_{good.id}", hasListened =>
        {
            // Removing the id admits one answer per request, so a repeated callback hands out
            // nothing more.
            if (!waiting.Remove(good.id)) return;
            if (hasListened) HandOver(good, purchaseResult);
            else purchaseResult(EPurchaseResult.Failed);
        });
    }

    void HandOver(ShopContent good, Action<EPurchaseResult> purchaseResult)
    {
        good.Countable.Give(world, RLM.Translate(good.id));
        foreach ((EShopItemType type, float amount) in good.rewards) GiveForGood(type, amount);
        // Reported last, so that a caller who saves the game on success saves the new bonuses too.
        purchaseResult(EPurchaseResult.Success);
    }

    void GiveForGood(EShopItemType type, float amount)
    {
        switch (type)
        {
            case EShopItemType.NoAdsPlus: Bonuses.allAdsDisabled = true; break;
            case EShopItemType.PermanentStatsBoost: (Bonuses.globalStatsMultiplier, Bonuses.silverPackActive) = (amount, true); break;
            case EShopItemType.AllVinylsUnlocked: (Bonuses.allVinylsUnlockedForever, Bonuses.goldPackActive) = (1, true); break;
            case EShopItemType.InfiniteAutoAssemble: (Bonuses.autoAssembleInfinite, Bonuses.vipPackActive) = (1, true); break;
            case EShopItemType.AllKitsFree: Bonuses.allKitsFree = 1; break;
            case EShopItemType.AllCarsFree:
                Bonuses.allCarsFree = 1;
                // That is where they become the player's.
                CarsDataService.GetCarsSaves(world.ds, world.Data.savesTemplate, world.carsDb);
                break;
        }
    }

    bool Has(EShopItemType type, float amount) => type switch
    {
        EShopItemType.NoAdsPlus => Bonuses.allAdsDisabled,
        EShopItemType.PermanentStatsBoost => Bonuses.globalStatsMultiplier >= amount,
        EShopItemType.AllVinylsUnlocked => Bonuses.AllVinylsUnlocked,
        EShopItemType.InfiniteAutoAssemble => Bonuses.HasInfiniteAutoAssemble,
        EShopItemType.AllKitsFree => Bonuses.AllKitsFree,
        EShopItemType.AllCarsFree => Bonuses.AllCarsFree,
        _ => false,
    };
}
