namespace Kestrum;

[Cheats("Shop", "shop")]
static class ShopCheats
{
    static GameWorld World => GameWorld.Self;
    static IEnumerable<string> Goals => World.challenges.All.Keys;
    static IEnumerable<string> Goods => World.shopService.Goods.content.Keys;

    [Icon("gift"), Happens]
    public static string NextGift()
    {
        World.dailyRewards.UnlockNextReward();
        return $"{World.dailyRewards.WaitingCount} at the door";
    }

    /// <summary>As if the player had done all that it takes.</summary>
    [Icon("challenges"), Owned] public static void ReachGoal([OneOf(nameof(Goals))] string goal) => ChallengeDataService.GetOrCreateSave(World.ds.GetOrLoad<ChallengesSaves>(), goal).isCompleted = true;

    [Icon("challenges"), Owned]
    public static void ReachAllGoals()
    {
        foreach (string goal in Goals) ReachGoal(goal);
    }

    public static string Buy([OneOf(nameof(Goods))] string good)
    {
        string answer = "waits for the sponsor";
        World.shopService.TryPurchase(good, result => answer = result.ToString());
        return answer;
    }

    public static void OpenShop(EShopPage page = EShopPage.Energy)
    {
        if (!HeroUtils.EnterShopState(World.sm, page)) throw new DemoFailure("there is no shop here");
    }

    /// <summary>He has been at it for an hour.</summary>
    [Icon("clock")] public static void WorkForLong() => Stage.Current.Scenes.FindFirst<OffersAtWork>()!.HasWorked(3600);

    [Icon("gift")] public static void OpenGifts() => Enter<StateDailyRewardsMenu>();
    [Icon("challenges")] public static void OpenGoals() => Enter<StateGlobalChallengesMenu>();

    static void Enter<T>()
    {
        if (World.sm?.HasState(typeof(T).Name) != true) throw new DemoFailure("only in the garage");
        World.sm.EnterOnNewLayer<T>();
    }
}
