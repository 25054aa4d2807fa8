/*
 * Sets up a world in which shop, gifts, goals and offers run on real content but with new player
 * data. Tests move time by setting Now, which the stage's clock reads through a delegate. Buy
 * hands the shop a callback; for a sponsored good the answer waits in ScriptedSponsor's queue
 * until the test calls Answer.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>A player with money, a clock that is set by hand, and a sponsor who does as he is told.</summary>
sealed class ShopTown : IDisposable
{
    readonly TestStage test = new(GameContent.Shared);

    public ShopTown(float money = 0)
    {
        World = GameWorld.GetOrMake();
        // The data service and the player data come first because the services made below are
        // given them, directly or through the world.
        World.ds = new DataService(new SaveFolder(""));
        (World.Data.gpd, World.Data.statsData, World.Data.bonusData, World.Data.savesTemplate) = (new GlobalPlayerData { moneyAmount = money }, new GlobalStats(), new PlayerBonuses(), new SavesTemplate());
        World.ds.PushData(World.Data.bonusData);
        World.carsDb = GameContent.Shared.Asset<CarsDB>(CarsDB.File);
        World.kitsDataService = new KitsDataService(World.ds, World.Data.bonusData);
        Now = new DateTime(2026, 12, 24, 9, 0, 0);
        test.Stage.Clock.ReadLocalTime = () => Now;
        Shop = World.shopService = new ShopService(GameContent.Shared.Asset<ShopItemsDB>(ShopItemsDB.File), World, Sponsor);
        Gifts = new DailyRewardsManager(GameContent.Shared.Asset<DailyRewardsAllConfig>(DailyRewardsAllConfig.File), World);
        Goals = new GlobalChallenges(GameContent.Shared.Asset<GlobalChallengesDB>(GlobalChallengesDB.File), World);
    }

    public GameWorld World { get; }
    public GlobalPlayerData Player => World.Data.gpd;
    public GlobalStats Stats => World.Data.statsData;
    public ScriptedSponsor Sponsor { get; } = new();
    public ShopService Shop { get; }
    public DailyRewardsManager Gifts { get; }
    public GlobalChallenges Goals { get; }
    public DateTime Now { get; set; }

    public EPurchaseResult? Buy(string id)
    {
        EPurchaseResult? answer = null;
        // Null is returned while no answer has come. A second answer throws, even one that arrives
        // after Buy has returned, since the callback still holds the same variable.
        Shop.TryPurchase(id, result => answer = answer == null ? result : throw new InvalidOperationException("answered twice"));
        return answer;
    }

    public void Dispose() => test.Dispose();
}

/// <summary>Keeps whoever asks waiting until the test answers.</summary>
sealed class ScriptedSponsor : ISponsor
{
    readonly Queue<Action<bool>> waiting = new();

    public int Waiting => waiting.Count;
    public void Ask(string placement, Action<bool> answer) => waiting.Enqueue(answer);
    /// <summary>
    /// Takes the oldest request off the queue before running it, and throws if nobody is waiting.
    /// </summary>
    public void Answer(bool hasListened) => waiting.Dequeue()(hasListened);
}
