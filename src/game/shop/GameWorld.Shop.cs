/*
 * Builds the shop's services when they are first read and keeps them, so later reads share one
 * object and its state; only shopService can also be set from outside.
 */
namespace Kestrum;

public sealed partial class GameWorld
{
    public ShopService shopService { get => field ??= new ShopService(Read<ShopItemsDB>(ShopItemsDB.File), this, new SponsorCards(gameInit)); set; }
    public DailyRewardsManager dailyRewards => field ??= new DailyRewardsManager(Read<DailyRewardsAllConfig>(DailyRewardsAllConfig.File), this);
    public GlobalChallenges challenges => field ??= new GlobalChallenges(Read<GlobalChallengesDB>(GlobalChallengesDB.File), this);
    public Offers offers => field ??= new Offers(this);
}
