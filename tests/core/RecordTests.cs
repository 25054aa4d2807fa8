/*
 * Compares the JSON of records with texts written out in full, so a field that is renamed, moved,
 * added or given another number type shows up at once. The constructor stops the clock first,
 * because some new records write the present time into themselves. The whole-record texts are
 * taken from DataService as it would hand them to the cloud, while the cars go through JsonConvert
 * directly. The last tests leave the files aside and check rules that the records keep themselves:
 * orders, streaks and the lights that follow the quality.
 */
using Kestrum.Platform;
using Newtonsoft.Json;

namespace Kestrum.Tests;

/// <summary>Players have these files on their disks: names, order and form stay.</summary>
public sealed class RecordTests : IDisposable
{
    readonly TestStage test = new();

    /// <summary>
    /// This moment appears in the expected texts, once split into year to milliSecond 7 and once as
    /// 2026-05-04T03:02:01.007Z. The Z comes from the Utc kind. It must be set before a record is
    /// created.
    /// </summary>
    public RecordTests() => test.Stage.Clock.ReadLocalTime = () => new DateTime(2026, 5, 4, 3, 2, 1, 7, DateTimeKind.Utc);

    public void Dispose() => test.Dispose();

    /// <summary>
    /// The second value is the name a record is stored under, which need not be the namespace of
    /// its class today. In the texts 0.0 marks a floating-point field and 0 a whole number or an
    /// enum. PlayerBonuses has both allCarsFree, a number, and AllCarsFree, a bool, so on reading
    /// the exact spelling has to win before case is ignored. Changing a text here means that files
    /// already on players' disks no longer match what the game writes.
    /// </summary>
    [Theory]
    [InlineData(typeof(GlobalStats), "Kestrum.CoreData.GlobalStats", """{"wheelsAssembled":0,"doorsInstalled":0,"screwsInstalled":0,"racesWon":0,"racesLost":0,"nitroUsed":0,"carsPurchased":0,"carsAssembled":0,"carsPainted":0,"vinylsPurchased":0,"vinylsInstalledTotal":0,"bodyKitsPurchased":0,"bodyKitsInstalled":0,"carLiftUsed":0,"nitroKitsInstalledOnCars":0,"adsWatched":0,"jobsDone":0,"jobsBeforeEvening":0,"evenings":0,"jobsToday":0,"light":"day","racesWonInARow":0,"atLeastSecondInARow":0,"atLeastThirdInARow":0,"racesWonWithoutNitro":0,"maxCarRating":0,"basketballPoints":0}""")]
    [InlineData(typeof(PlayerBonuses), "Kestrum.CoreData.PlayerBonuses", """{"CurrentBodykitsDiscount":0.0,"bodykitDiscounts":0,"dailyRewardBonuses":0,"energyInfinite":0,"autoAssembleInfinite":0,"allKitsFree":0,"allVinylsFree":0,"allCarsFree":0,"allKitsUnlockedForever":0,"allVinylsUnlockedForever":0,"globalStatsMultiplier":1.0,"silverPackActive":false,"goldPackActive":false,"vipPackActive":false,"interAdsDisabled":false,"allAdsDisabled":false,"NoAdsPlus":false,"AllCarsFree":false,"AllVinylsFree":false,"AllKitsFree":false,"AllVinylsUnlocked":false,"HasInfiniteAutoAssemble":false,"HasInfiniteEnergy":false}""")]
    [InlineData(typeof(ChallengesSaves), "Kestrum.CoreData.ChallengesSaves", """{"globalChallenges":{}}""")]
    [InlineData(typeof(QuestsSaves), "Velmora.Quests.QuestsSaves", """{"questSaveMap":{},"collectedItemsSaves":{},"trackedQuestId":null,"offeredQuestId":null,"putOff":[],"looping":false,"isAllDoneNews":false}""")]
    [InlineData(typeof(CarMusicSaves), "Kestrum.Gameplay.Car.Music.CarMusicSaves", """{"saves":{},"localLoadedPaths":[],"chosenUid":null,"loop":false,"random":false,"minimized":false,"damageDisabled":false}""")]
    [InlineData(typeof(VinylsSaves), "Kestrum.Vinyls.Data.VinylsSaves", """{"lastCreatedId":0.0,"vinylsPerCar":{},"metaSaves":null,"categorySaves":null}""")]
    [InlineData(typeof(KitsSaves), "Kestrum.Gameplay.Car.KitsSaves", """{"globalSaves":{"states":{},"proWheelsUidsPurchased":[],"proWheelsUidsEquiped":[]},"savesPerCar":{},"chosenKitsPerCar":{},"metaSaves":null}""")]
    [InlineData(typeof(CareerData), "Kestrum.Racing.CareerData", """{"chapters":[],"chapterIndex":0,"levelIndex":0,"raceIndex":0,"rivalsForm":1.0,"rivalsShifts":1.0}""")]
    [InlineData(typeof(SimpleAssembleSaves), "Kestrum.Gameplay.SimpleAssemble.SimpleAssembleSaves", """{"simpleAssembleData":{}}""")]
    [InlineData(typeof(RateUsData), "Nodrix.RateUsData", """{"didShow":false,"didAccept":false,"nextShowTime":null}""")]
    [InlineData(typeof(RepairOrderData), "Kestrum.Data.RepairOrderData", """{"completedOrderIndex":-1,"currentGroupIndex":0,"completedOrderIndices":[],"unlockedRewardOrderIndices":[],"claimedRewardOrderIndices":[],"completionRanks":{},"ordersFirstTimeInit":true,"currentOrderContainerID":-1,"energyPaid":0,"energyBefore":2147483647}""")]
    [InlineData(typeof(GlobalPlayerData), "Kestrum.CoreData.GlobalPlayerData", """{"carId":0,"moneyAmount":0.0,"playerEnergyPoints":0,"playerEnergyBits":0,"moveSpeedMultiplier":1.0,"rotationSpeedMultiplier":1.0,"AuthID":null,"authStatus":0,"playerName":null,"avatarIndex":0,"gameVersion":0,"playerLevel":0,"playerExp":0.0,"hintPoints":0.0,"autoAssemblePoints":0.0,"language":0,"quality":0,"postProcessEnabled":false,"useGearbox":false,"raceControlsType":0,"soundOn":true,"musicOn":true,"voicesOn":true,"soundVolume":1.0,"musicVolume":1.0,"carSoundsVolume":1.0,"carMusicVolume":1.0,"lastMenuScreen":0,"firstLaunchHappened":false,"audioFormConsent":false,"formConsent2":false,"lastTimeEntered":null,"lastTimeCloudSaved":null,"lastTimeEnergyAdded":{"year":2026,"month":5,"day":4,"hour":3,"minute":2,"second":1,"milliSecond":7},"lastTimeSocialsClicked":null,"tutorialData":{"firstLaunchRacePlayed":false,"afterRaceTutorDialogueFinished":false,"firstCarAssembleCompleted":false,"firstCarPartInstalled":false,"firstCarPainted":false,"firstVinylInstalled":false,"knowsBelt":false,"knowsNumbers":false,"knowsNotes":false,"knowsEnergy":false,"knowsNitro":false},"dailyRewardsAllSaveData":{"daysInARow":0,"lastRewardUnlockDate":"2026-05-04T03:02:01.007Z","allDailyRewards":{}},"couponsAllSaveData":null,"musicSaves":{"saves":{},"localLoadedPaths":[],"chosenUid":null,"loop":false,"random":false,"minimized":false,"damageDisabled":false},"playerBasketballPoints":0,"numberPlatesMade":0,"numberPlateInProgress":{"data":null,"timeLeft":0.0,"isInProgress":false},"looseNumberPlates":[],"beginnerPlayTimeElapsed":0.0,"didUseTutorHint":false,"assemblingAutoAimDisabled":false,"didTakePresent2025":false,"isRealtimeLight":false,"disableOutlines":false,"disableLookAtName":false,"rewardBtnDate":{"year":2026,"month":5,"day":4,"hour":3,"minute":2,"second":1,"milliSecond":7},"takenRewardsFromMenuAdBtn":0,"daysPlayed":0,"adsFreeTime":0.0,"npcRenames":{},"ShowRealTimeLights":false,"MoveSpeedModifier":1.0,"RotationSpeedModifier":1.0}""")]
    public void ANewRecordIsWrittenLikeThisAndReadBack(Type type, string name, string text)
    {
        var saves = new DataService(new SaveFolder(""));
        // The static type is object, so the real type has to be passed along for the record to be
        // filed under it.
        saves.PushData(Activator.CreateInstance(type)!, type);
        // Single also makes sure that asking for one type yields exactly one entry, and the pair
        // compares name and text together.
        Assert.Equal(new KeyValuePair<string, string>(name, text), saves.GetSerializedDataForCloud([type]).Single());

        // Replaces the new record with one read from the expected text. A field that is written
        // but not read back would fall to its default, which shows here wherever the default
        // differs from the text.
        saves.PushData(JsonConvert.DeserializeObject(text, type)!, type);
        Assert.Equal(text, saves.GetSerializedDataForCloud([type])[name]);
    }

    [Fact]
    public void CarsAreKeptWithAllTheirParts()
    {
        var cars = new PlayerCarsData();
        // As a key the car is written by its name, "Clerk", but in its id field as the number 10.
        // Both forms are in the expected text, so the name and the number of an ECarID must both
        // stay.
        cars.cars[ECarID.Clerk] = new CarData(ECarID.Clerk) { isPurchased = true, progress = 0.5f };
        cars.carParts[ECarID.Clerk] = new CarPartsStates();
        // AddIfNone returns the part, new or old, so the screw can be added at once. A new part
        // takes the key as its placeId and begins with an empty uid, not installed.
        cars.carParts[ECarID.Clerk].AddIfNone("wheel fl").screwsStates.Add(new ScrewState(0, true));

        string text = JsonConvert.SerializeObject(cars);
        var loaded = JsonConvert.DeserializeObject<PlayerCarsData>(text)!;

        // Checks only the beginning, which fixes the order of the first fields and leaves later
        // ones of CarData free to grow.
        Assert.StartsWith("""{"cars":{"Clerk":{"id":10,"isPurchased":true,""", text);
        Assert.Contains("""carParts":{"Clerk":{"states":{"wheel fl":{"uid":"","placeId":"wheel fl","installed":false,"isAssembledFirstTime":false,"screwsStates":[{""", text);
        // Compares the texts because that takes in the nested parts and screws without an Equals
        // on the records.
        Assert.Equal(text, JsonConvert.SerializeObject(loaded));
    }

    /// <summary>
    /// What decides is the list of finished orders, not the index. With an empty list an index of 0
    /// or 5 becomes -1 and the first-time flag is cleared, while the list [3] leaves both the index
    /// 5 and the flag alone.
    /// </summary>
    [Theory]
    [InlineData(0, "", -1, false)]
    [InlineData(5, "", -1, false)]   // never begun, whatever it says
    [InlineData(5, "3", 5, true)]
    public void OrdersBeginAnewWithoutProgress(int completed, string done, int expected, bool stillFirstTime)
    {
        var orders = new RepairOrderData { completedOrderIndex = completed };
        // Turns each digit of the text into an order index, '3' - '0' being 3. An empty text adds
        // nothing.
        orders.completedOrderIndices.AddRange(done.Select(digit => digit - '0'));

        orders.InitializeDefault();

        Assert.Equal((expected, stillFirstTime), (orders.completedOrderIndex, orders.ordersFirstTimeInit));
    }

    [Fact]
    public void StreaksCountOnlyWhatTheyShould()
    {
        var stats = new GlobalStats();
        // The order matters: the win in the third race starts a streak of one, and the third place
        // after it sets both racesWonInARow and atLeastSecondInARow back to 0.
        foreach (int place in new[] { 2, 2, 1, 3 }) stats.SwitchPlayerPlaceInRace(place);

        // Second and third places count as lost, which makes 3. atLeastThirdInARow also ends at 3
        // and not 4, although no race ended below third place, so it is no plain count of such
        // races.
        Assert.Equal((1, 3, 0, 0, 3), (stats.racesWon, stats.racesLost, stats.racesWonInARow, stats.atLeastSecondInARow, stats.atLeastThirdInARow));
    }

    /// <summary>
    /// The lights are reported only when the quality enters or leaves High and the player wants
    /// them: Medium to High tells True, High to Low tells False. The quality itself is reported
    /// even if it was High before.
    /// </summary>
    [Theory]
    [InlineData(EQuality.Medium, EQuality.High, true, "High lights True")]
    [InlineData(EQuality.High, EQuality.High, true, "High")]
    [InlineData(EQuality.High, EQuality.Low, true, "Low lights False")]
    [InlineData(EQuality.Medium, EQuality.High, false, "High")]
    public void QualityTakesTheLightsAlong(EQuality before, EQuality after, bool wantsLights, string expected)
    {
        var player = new GlobalPlayerData { quality = before, isRealtimeLight = wantsLights };
        List<string> told = [];
        // Both listeners write into one list, so the test also fixes that the quality is told
        // before the lights.
        player.OnQualityUpdated += quality => told.Add($"{quality}");
        player.OnRealtimeLightsUpdated += lights => told.Add($"lights {lights}");

        player.UpdateQuality(after);

        Assert.Equal(expected, string.Join(' ', told));
    }
}
