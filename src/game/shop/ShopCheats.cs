/*
 * Offers the shop's gifts, goals and purchases as cheats that work on the services of the running
 * world. Goals and Goods supply the names to choose from, and screens open only where their states
 * are registered.
 */
namespace Kestrum;

[Cheats("Shop", "shop")]
sealed class ShopCheats(GameWorld world)
{
    IEnumerable<string> Goals => world.challenges.All.Keys;
    IEnumerable<string> Goods => world.shopService.Goods.content.Keys;

    [Icon("gift"), Happens]
    public string NextGift()
    {
        world.dailyRewards.UnlockNextReward();
        return $"{world.dailyRewards.WaitingCount} at the door";
    }

    /// <summary>As if the player had done all that it takes.</summary>
    [Icon("challenges"), Owned] public void ReachGoal([OneOf(nameof(Goals))] string goal) => ChallengeDataService.GetOrCreateSave(world.ds.GetOrLoad<ChallengesSaves>(), goal).isCompleted = true;

    [Icon("challenges"), Owned]
    public void ReachAllGoals()
    {
        // Goals already reached just stay completed, so this can be repeated.
        foreach (string goal in Goals) ReachGoal(goal);
    }

    public string Buy([OneOf(nameof(Goods))] string good)
    {
        // Stands if TryPurchase returns before its callback has run; a result that comes later no
        // longer reaches the caller.
        string answer = "waits for the sponsor";
        world.shopService.TryPurchase(good, result => answer = result.ToString());
        return answer;
    }

    public void OpenShop(EShopPage page = EShopPage.Energy)
    {
        if (!HeroUtils.EnterShopState(world.sm, page)) throw new DemoFailure("there is no shop here");
    }

    /// <summary>He has been at it for two hours.</summary>
    [Icon("clock")] public void WorkForLong() => Stage.Current.Scenes.FindFirst<OffersAtWork>()!.HasWorked(7200);

    [Icon("gift")] public void OpenGifts() => Enter<StateDailyRewardsMenu>();
    [Icon("challenges")] public void OpenGoals() => Enter<StateGlobalChallengesMenu>();

    void Enter<T>()
    {
        // States are looked up by the name of their type. Without a state machine the comparison
        // with true fails as well, so that case ends in the same message.
        if (world.sm?.HasState(typeof(T).Name) != true) throw new DemoFailure("only in the garage");
        world.sm.EnterOnNewLayer<T>();
    }
}
