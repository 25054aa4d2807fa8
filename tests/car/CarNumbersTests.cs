/*
 * Checks the numbers behind a car: its score, the stats of rivals and of kits on show, the heat of
 * the engine, the liquids it needs and the power it has left. It ends with the mistakes that a
 * content check reports for cars whose places cannot be built up. Rules that work on plain data
 * get plain objects, while those that read a view or a container get a CarInPieces. Such tests
 * write the amounts and temperatures straight into the car's data and then call the rule once.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class CarNumbersTests
{
    [Theory]
    [InlineData(ECarID.Clerk, 475)]
    [InlineData(ECarID.Magpie, 695)]
    [InlineData(ECarID.Shrike, 975)]
    public void TheScoreOfACarAsItLeavesTheWorks(ECarID car, int expected)
    {
        using var test = new TestStage(GameContent.Shared);
        // No kits service is handed over, so the score has to come from the two databases alone.
        var service = new CarStatsService(GameContent.Shared.Asset<CarStatsDB>(CarStatsDB.File), GameContent.Shared.Asset<CarsDB>(CarsDB.File), null!);

        Assert.Equal(expected, CarStatsService.CalculateTotalScore(service.ForceApplyAllModifiers(car).stats));
    }

    [Fact]
    public void ARivalsCarIsMeasuredByThePlayers()
    {
        var player = new CarStats();
        player.stats[EStatType.Speed].cachedValue = 1.5f;

        // 1.5 × 0.8 × 1.1 = 1.32. The player's own 1.5 is compared as well, because BasedOn must
        // not write into the stats it is given.
        CarStats rival = new CarStatsAsset { globalModifier = 0.8f, individualModifier = 1.1f }.BasedOn(player);

        Assert.Equal((1.32f, 1.5f), (rival.stats[EStatType.Speed].cachedValue, player.stats[EStatType.Speed].cachedValue));
    }

    [Fact]
    public void TheShopShowsOneKitInPlaceOfAnother()
    {
        var kits = new KitsSaves();
        // The choice has to be in the saves before the car is made, since the constructor of
        // CarInPieces pushes them into the world and builds the kits service on top.
        kits.GetOrAddChosenKits(ECarID.Clerk).SetChosenExclusive(EKitCategory.Spoilers, "clerk_street_spoiler");
        using var car = new CarInPieces(ECarID.Clerk, kits: kits);
        var service = new CarStatsService(GameContent.Shared.Asset<CarStatsDB>(CarStatsDB.File), car.World.carsDb, car.World.kitsDataService);
        var shown = new StatChangeData();

        service.AddKitsModifiersForPurchaseKitDisplay(ECarID.Clerk, shown, ["clerk_street_steering_wheel"], EKitCategory.Spoilers);

        // Each gives 3 % of 1.4, and the wheel is shown in place of the spoiler, which still waits to be fitted.
        float Control(CarStats stats) => stats.stats[EStatType.Control].cachedValue;
        // 0.7 + 0.042 = 0.742. Were spoiler and wheel counted side by side, 0.784 would come out.
        Assert.Equal((0.7f, 0.742f, 0.742f), (Control(shown.baseValues), Control(shown.purchasedKits), Control(shown.addedKits)), Within(0.0001f));
    }

    /// <summary>
    /// The rows fit half a degree per second in both directions: 40 + 80 × 0.5 = 80 and 80 − 60 ×
    /// 0.5 = 50. Without oil, 41 seconds would lead to 120.5, but the heat stops at 120. The engine
    /// switched off at 135 drops to 120 at once, as a thousandth of a second cools next to nothing.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1, 40, 80, 80)]       // warm after eighty seconds, and no warmer
    [InlineData(1, 0, 1, 40, 200, 140)]      // without antifreeze
    [InlineData(1, 1, 0, 100, 41, 120)]      // without oil
    [InlineData(0, 1, 1, 135, 0.001f, 120)] // switched off while it boiled
    [InlineData(0, 1, 1, 80, 60, 50)]
    public void HowHotTheEngineGets(int runs, float antifreeze, float oil, float from, float seconds, float expected)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        CarData data = car.Rules.Container.carData;
        (data.liquidAntifreeze.amount01, data.liquidOil.amount01) = (antifreeze, oil);
        (car.View.State.engineRunning, car.View.State.engineTemperature) = (runs == 1, from);

        // One single frame as long as the whole time under test. The update below is given no time
        // of its own, so it has to take it from the stage.
        car.Stage.RunFrame(seconds);
        CarUpkeep.UpdateLiquidsAndTemperature(car.View, car.Rules.Container.partsConfig, data);

        Assert.Equal(expected, car.View.State.engineTemperature, 0.01f);
    }

    /// <summary>
    /// Read together, the rows give a ranking: antifreeze comes first once the engine is hot (at
    /// 95, not yet at 85), then fuel, then oil.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0, 85, ECarLiquidType.None)]       // it is still cool enough to get somewhere
    [InlineData(0.05f, 0.05f, 0, 95, ECarLiquidType.AntiFreeze)]
    [InlineData(0.05f, 0.05f, 1, 80, ECarLiquidType.Fuel)]
    [InlineData(1, 0.05f, 1, 80, ECarLiquidType.Oil)]
    public void WhatADriverIsLedToFirst(float fuel, float oil, float antifreeze, float temperature, ECarLiquidType expected)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        CarData data = car.View.carData!;
        (data.liquidFuel.amount01, data.liquidOil.amount01, data.liquidAntifreeze.amount01) = (fuel, oil, antifreeze);
        // The car is still in pieces, so the tank is marked as fitted by hand. A car without such
        // a tank skips the assignment.
        car.View.Tanks.tankAntiFreeze?.carPart?.Flags.IsInstalled = true;
        (car.View.State.isInsideGarage, car.View.State.engineTemperature) = (false, temperature);

        Assert.Equal(expected, CarUpkeep.MostNeeded(car.View));
    }

    /// <summary>
    /// Fuel of 0.1 leaves 0.1 of the power, but 0.01 leaves 0.04, the lowest limit in these rows.
    /// Steam comes with missing oil or with heat, not with an empty tank or battery.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1, 80, 1, false)]
    [InlineData(0.1f, 1, 1, 80, 0.1f, false)]
    [InlineData(0.01f, 1, 1, 80, 0.04f, false)]
    [InlineData(1, 0, 1, 80, 0.04f, true)]
    [InlineData(1, 1, 0.01f, 80, 0.04f, false)]
    [InlineData(1, 1, 1, 110, 0.1f, true)]
    [InlineData(1, 1, 1, 140, 0.04f, true)]
    public void WhatIsLeftOfTheEnginesPower(float fuel, float oil, float battery, float temperature, float expected, bool steams)
    {
        var data = new CarData { batteryCharge = battery };
        (data.liquidFuel.amount01, data.liquidOil.amount01) = (fuel, oil);

        CarUpkeep.CheckTorqueAndOverheat(data, temperature, out float limit, out bool overheat);

        Assert.Equal((expected, steams), (limit, overheat));
    }

    [Theory]
    [InlineData("""{ "hub": { "parents": ["axle"] } }""", "'hub' hangs on 'axle', which is no place of this car")]
    [InlineData("""{ "a": { "parents": ["b"] }, "b": { "parents": ["a"] } }""", "these wait for each other, so none can ever be fitted: a → b → a")]
    [InlineData("""{ "mirror": { "parents": ["door"] }, "door": {} }""", "'mirror' cannot be fitted yet: 'door' comes later; people build in the order that is written here")]
    [InlineData("""{ "Hood": {} }""", "write 'Hood' in lower case; saves and code look it up that way")]
    public void ACarThatCouldNeverBeFinishedIsNoticed(string places, string expected)
    {
        using var folder = new ContentFolder(("car.jsonc", $$"""{ "CarPartsConfig": { "places": {{places}}, "driverSeatId": "a" } }"""));

        var content = new Content(folder.Folder, Kestrum.ContentFolder.Code);

        // Three of the rows have no place "a" for the driver's seat, so other mistakes may be
        // listed too; the test looks just for its own.
        Assert.Contains(content.Check(), mistake => mistake.Message == expected);
    }

    /// <summary>
    /// The three differences are added up, so one value may be off by nearly three times the
    /// tolerance if the others match. No hash function is given, so the comparer cannot serve a set
    /// or dictionary.
    /// </summary>
    static IEqualityComparer<(float, float, float)> Within(float tolerance) => EqualityComparer<(float, float, float)>.Create(
        (a, b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) + MathF.Abs(a.Item3 - b.Item3) < tolerance * 3);
}
