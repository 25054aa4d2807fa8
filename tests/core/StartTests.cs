/*
 * Spawns the game's start template on a test stage, runs frames until it says it is done, and
 * hands the world to the test to look at or change. The runs of one test share a temporary save
 * folder and a clock that moves only when the test moves it, so what is changed in one Play is
 * expected back in the next. One theory does without Play and prunes a save made by hand.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Starts the real game without a window, day after day in the same save folder.</summary>
[Collection(TheWorld.Name)]
public sealed class StartTests : IDisposable
{
    /// <summary>
    /// xunit makes a new instance for each case, so no case finds the saves of another.
    /// </summary>
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));
    DateTime now = new(2026, 5, 4, 12, 0, 0);

    public void Dispose()
    {
        // Delete throws when the folder is missing, and a test may end before anything was
        // written.
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void ANewPlayerBeginsWithAHalfBuiltCar() => Play(world =>
    {
        GlobalPlayerData player = world.Data.gpd;
        Assert.Equal((ECarID.Clerk, 1000, 10, 20, 300), (player.carId, player.moneyAmount, player.playerEnergyPoints, player.hintPoints, player.adsFreeTime));
        Assert.True(world.ds.GetData<PlayerCarsData>()!.cars[ECarID.Clerk].isPurchased);
        Assert.Equal(16, world.ds.GetAllData.Count);
    });

    /// <summary>
    /// The clock starts at noon, so 23 hours later it is 11 on the next morning: a new date alone
    /// does not make a day.
    /// </summary>
    [Theory]
    [InlineData(23, 0)]
    [InlineData(24, 1)]
    [InlineData(49, 1)] // one for each start
    public void ADayCountsAfterTwentyFourHours(int hours, int days)
    {
        Play(_ => { });
        now = now.AddHours(hours);
        Play(world => Assert.Equal(days, world.Data.gpd.daysPlayed));
    }

    [Fact]
    public void ALanguageChosenBeforeTheFirstDayIsKept()
    {
        var chosen = ELanguage.English;
        // Takes a language that the first start did not come up with; otherwise a kept choice
        // could not be told from a default.
        Play(world => chosen = world.Data.gpd.language = world.Data.gpd.language == ELanguage.German ? ELanguage.English : ELanguage.German);
        Play(world => Assert.Equal(chosen, world.Data.gpd.language));
    }

    [Fact]
    public void TheWayOfDrivingOnceChosenIsKept()
    {
        // Chosen through the component of the settings window, not by writing the index, so that
        // its own way of keeping the choice is what gets tested.
        Play(_ => Stage.Current.Content.Template("ui/vehicle/settings").Spawn().GetInTree<Quorv_UI_SetBehaviorType>(includeInactive: true)!.SetBehaviorType(2));
        Play(_ => Assert.Equal(2, Quorv_Settings.Instance.behaviorSelectedIndex));
    }

    [Fact]
    public void HeadlightsLightUpTheRoadUnlessThePlayerSaysNo()
    {
        Play(world => (world.Data.gpd.isRealtimeLight, WindowSaves.Of(world.ds).hasRoadLightsChoice) = (false, false)); // as older games left it
        // No choice is on record yet, so this start turns the lights on. The false set here must
        // outlast the third start, which can then no longer take it for an old save.
        Play(world =>
        {
            Assert.True(world.Data.gpd.isRealtimeLight);
            world.Data.gpd.isRealtimeLight = false;
        });
        Play(world => Assert.False(world.Data.gpd.isRealtimeLight));
    }

    /// <summary>
    /// In the last row the old object moves under an unknown name, so the text stays valid JSON and
    /// only the value becomes null.
    /// </summary>
    [Theory]
    [InlineData("\"month\":5", "\"month\":92")] // in every date; a failing disk needs one bit to make it of 12
    [InlineData("\"carId\":10", "\"carId\":9999")]
    [InlineData("\"tutorialData\":{", "\"tutorialData\":null,\"gone\":{")]
    public void ImpossibleValuesLockNobodyOut(string written, string damaged)
    {
        const string file = "Kestrum.CoreData.GlobalPlayerData.json";
        Play(_ => { });
        // If the saves were written differently, Replace would find nothing and the test would
        // pass on an undamaged file.
        Assert.Contains(written, folder.Read(file));
        folder.Write(file, folder.Read(file)!.Replace(written, damaged));

        Play(world => Assert.Equal((1000, ECarID.Clerk, false), (world.Data.gpd.moneyAmount, world.Data.gpd.carId, world.Data.gpd.tutorialData.firstCarPainted)));
    }

    [Fact]
    public void SavesOfEarlierVersionsAreBroughtUpToDate()
    {
        Play(world =>
        {
            PlayerCarsData cars = world.ds.GetData<PlayerCarsData>()!;
            (world.Data.gpd.firstLaunchHappened, world.Data.gpd.gameVersion) = (true, 9);
            // Only the share is set, not the state of any part; the next start has to work out the
            // parts from it.
            cars.cars[ECarID.Magpie].progress = 0.5f;
            cars.cars[ECarID.Magpie].liquidOil = null!;
        });
        Play(world =>
        {
            PlayerCarsData cars = world.ds.GetData<PlayerCarsData>()!;
            List<string> order = world.carsDb.configs[ECarID.Magpie].sequence;
            // Half of the places, rounded up: 5 of 9, and 5 of 10 as well.
            Assert.Equal((order.Count + 1) / 2, order.Count(place => cars.carParts[ECarID.Magpie].states[place].IsAssembled));
            Assert.Equal(ECarLiquidType.Oil, cars.cars[ECarID.Magpie].liquidOil.type);
            Assert.True(cars.cars[GameConstants.DefaultCar].isPurchased);
        });
    }

    /// <summary>
    /// A retired part gives way to the one named like its place. When a place is renamed, the uid
    /// follows only if it was the old place's name, and the new name holds for the Clerk alone, so
    /// the Pip keeps its back lamp.
    /// </summary>
    [Theory]
    [InlineData(ECarID.Clerk, "wheel fr", "wooden wheel", "wheel fr wheel fr")] // not made any more
    [InlineData(ECarID.Clerk, "wheel fr", "clerk_street_wheel", "wheel fr clerk_street_wheel")]
    [InlineData(ECarID.Clerk, "back lamp", "back lamp", "tail light l tail light l")]
    [InlineData(ECarID.Clerk, "back lamp", "red lamp", "tail light l red lamp")] // what the player chose stays
    [InlineData(ECarID.Pip, "back lamp", "back lamp", "back lamp back lamp")]
    [InlineData(ECarID.Clerk, "ashtray", "ashtray", "")]
    public void WhatIsCalledOtherwiseNowIsFoundAgainAndWhatIsNoMoreMakesWay(ECarID car, string place, string uid, string expected)
    {
        using var test = new TestStage();
        var saves = new PlayerCarsData();
        var parts = saves.carParts[car] = new CarPartsStates();
        parts.states[place] = new CarPartData(uid, place, true, null);
        GameWorld world = GameWorld.GetOrMake();
        world.ds = new DataService(folder);
        world.ds.PushData(saves);

        var names = new OldNames { retiredParts = ["wooden wheel"], retiredPlaces = ["ashtray"], places = { [ECarID.Clerk] = new RenamedPlaces { now = { ["back lamp"] = "tail light l" } } } };
        new SavePruneManager(names).MandatoryPrune(world);
        // The second pass must find nothing left to change.
        new SavePruneManager(names).MandatoryPrune(world);

        Assert.Equal(expected, string.Join(' ', parts.states.Select(part => $"{part.Key} {part.Value.uid}")));
    }

    void Play(Action<GameWorld> look)
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        using var test = new TestStage(content);
        // Reads the field at each call, so the test can move the time between two runs.
        test.Stage.Clock.ReadLocalTime = () => now;
        GlobalGameInit start = content.Template("start/game").Spawn<GlobalGameInit>()!;
        // Has to be set before the first frame, or the start would not use the folder of this
        // test.
        start.Saves = folder;
        // At most 100 frames of 0.02, two seconds of game time; a start that hangs then fails with
        // the log instead of running on.
        for (int i = 0; i < 100 && !start.IsDone; i++) test.Stage.RunFrame(0.02f);
        Assert.True(start.IsDone, string.Join('\n', test.Log));
        look(start.world);
    }
}
