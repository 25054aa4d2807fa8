/*
 * Sets up a shared GameWorld around a test stage, spawns one car there and readies it for
 * assembling, so that tests can handle its parts by the names of their places. The constructor
 * keeps an order: saves and services enter the world before the spawner is initialised with it,
 * and the rules can be taken from the view only once the spawn has finished. Run and Await make
 * time pass by stepping the stage in frames of a sixtieth of a second.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>A car in the game, in the state of its saves, with everything loose beside it.</summary>
sealed class CarInPieces : IDisposable
{
    const float Frame = 1f / 60;

    readonly TestStage test = new(GameContent.Shared);

    public CarInPieces(ECarID id, PlayerCarsData? saves = null, KitsSaves? kits = null)
    {
        World = GameWorld.GetOrMake();
        World.ds = new DataService(new SaveFolder(""));
        if (saves != null) World.ds.PushData(saves);
        if (kits != null) World.ds.PushData(kits);
        (World.Data.gpd, World.Data.statsData, World.Data.bonusData, World.Data.savesTemplate) = (new GlobalPlayerData(), new GlobalStats(), new PlayerBonuses(), new SavesTemplate());
        World.gameConfig = new GameConfig();
        World.carsDb = GameContent.Shared.Asset<CarsDB>(CarsDB.File);
        World.kitsDataService = new KitsDataService(World.ds, World.Data.bonusData);
        World.carStatsService = new CarStatsService(GameContent.Shared.Asset<CarStatsDB>(CarStatsDB.File), World.carsDb, World.kitsDataService);
        WorldState.Open(EGameMode.Assembling);

        test.AddFloor();
        Spawner = World.carSpawner = test.Add("spawner").Add<CarSpawner>();
        Spawner.Init(World);
        View = Await(Spawner.SpawnCar(id, limitParts: false))!;
        Rules = View.Assembler!;
        Rules.FetchLocalData();
        // A constructor cannot await, so the stage is stepped here until the preparation is done.
        Await(SetUp());
    }

    public GameWorld World { get; }
    public CarSpawner Spawner { get; }
    public CarView View { get; }
    public CarAssembler Rules { get; }
    public Stage Stage => test.Stage;
    public List<string> Log => test.Log;
    public PlayerCarsData Saves => World.ds.GetData<PlayerCarsData>()!;

    public MainCarPart Part(string place) => Rules.GetCurrentPart(place)!;

    /// <summary>Like a player who knows what he does: onto the car, and every bolt.</summary>
    public CarInPieces Build(params ReadOnlySpan<string> places)
    {
        foreach (string place in places)
        {
            Assert.True(Rules.TryInstallHeldPart(Part(place)), $"{place} does not fit");
            TurnBolts(place, int.MaxValue);
        }
        return this;
    }

    public void TurnBolts(string place, int most)
    {
        var loose = new List<int>();
        // Bolts that are tight already do not count towards the limit: with five loose and a limit
        // of two, the first two listed are turned. The cast below happens per loose bolt, so a
        // part without bolts passes through untouched.
        Rules.Bolts.GetUnscrewedBolts(Part(place).ID, loose);
        foreach (int bolt in loose.Take(most)) Rules.Bolts.ScrewBolt(Part(place), ((CarPartWithScrews)Part(place)).Screws[bolt], true);
    }

    /// <summary>As the next start of the game would, from what is saved by now.</summary>
    public void SetUpAgain() => Await(SetUp());

    /// <summary>
    /// The cast drops a begun frame: 0.04 seconds are 2.4 frames and run as two.
    /// </summary>
    public void Run(float seconds) => test.Run((int)(seconds / Frame), Frame);

    public T Await<T>(Task<T> task)
    {
        // The short sleep gives work on other threads real time to finish between frames.
        for (int i = 0; !task.IsCompleted && i < 20_000; i++)
        {
            test.Run(1, Frame);
            Thread.Sleep(1);
        }
        return task.GetAwaiter().GetResult();
    }

    public void Dispose() => test.Dispose();

    /// <summary>
    /// Returns a value nobody reads, because Await takes a Task&lt;T&gt;.
    /// </summary>
    async Task<bool> SetUp()
    {
        await Rules.InitForAssembling(CancellationToken.None, updateStateProgress: true, hideDetached: false);
        return true;
    }
}
