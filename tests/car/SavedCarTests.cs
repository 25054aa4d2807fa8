/*
 * Checks what a car keeps in its save data and what the chosen kits do to it. The tests build a
 * car from a PlayerCarsData and a KitsSaves, work on it through CarInPieces, and then look at its
 * parts, its driving stats or the save data itself. Two tests near the end call the spawner's
 * ChangeCar instead, where it matters in which order changes are started, cancelled and awaited.
 * Wearing builds kit saves with one choice for the Clerk.
 */
using Kestrum.Platform;
using Newtonsoft.Json;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class SavedCarTests
{
    [Fact]
    public void EveryBoltIsWhereThePlayerLeftIt()
    {
        // Declared outside the using block because the text has to outlive the first car, which is
        // disposed before the second one is built from it.
        string saved;
        using (var car = new CarInPieces(ECarID.Clerk))
        {
            car.Build("battery").Rules.TryInstallHeldPart(car.Part("wheel fl"));
            // Two of the wheel's five bolts are turned, so the save holds a half-fastened part,
            // and the array of five flags below expects just the first two.
            car.TurnBolts("wheel fl", most: 2);
            saved = JsonConvert.SerializeObject(car.Saves);
        }

        using var again = new CarInPieces(ECarID.Clerk, JsonConvert.DeserializeObject<PlayerCarsData>(saved));

        // Comparing the whole text catches a value that loading drops, adds or changes, also one
        // that no assertion below asks for.
        Assert.Equal(saved, JsonConvert.SerializeObject(again.Saves));
        var wheel = (CarPartWithScrews)again.Part("wheel fl");
        Assert.Equal([true, true, false, false, false], wheel.Screws.Select(bolt => bolt.isInstalled));
        Assert.True(wheel.Flags.IsInstalled && wheel.Object.IsWithin(again.View.visibleRoot));
        Assert.False(again.Part("wheel fr").Flags.IsInstalled);
    }

    [Fact]
    public void AKitFromTheShopTakesThePlaceOfWhatWasThere()
    {
        using var car = new CarInPieces(ECarID.Clerk, kits: Wearing(EKitCategory.SteeringWheels, "clerk_street_steering_wheel"));

        Assert.Equal("clerk_street_steering_wheel", car.Part("steering wheel").ID);
        car.Build("dashboard", "steering wheel").Run(0.5f);
        Assert.Equal(0.828f, car.Part("steering wheel").Transform.Position.Y, 0.005f);
        // The saved state is found by its place and carries the ID of the kit's part as uid.
        Assert.Equal("clerk_street_steering_wheel", car.Saves.carParts[ECarID.Clerk].states["steering wheel"].uid);
    }

    [Fact]
    public void WhatWasBoughtIsFeltOnTheRoad()
    {
        var kits = new KitsSaves();
        ChosenKits chosen = kits.GetOrAddChosenKits(ECarID.Parson);
        chosen.SetChosenExclusive(EKitCategory.Exhaust, "parson_advanced_exhaust");
        chosen.SetChosenExclusive(EKitCategory.Turbo, "parson_advanced_turbo");
        chosen.SetChosenExclusive(EKitCategory.Nitro, "parson_nos_2");
        chosen.SetChosenExclusive(EKitCategory.Wheels, "parson_pro_wheels");
        var saves = new PlayerCarsData();
        // Three charges are saved but two are expected below, so the saved number does not simply
        // pass through once parson_nos_2 is fitted.
        saves.cars.Add(ECarID.Parson, new CarData(ECarID.Parson) { nitroAmount = 1, nitroCharges = 3 });

        using var car = new CarInPieces(ECarID.Parson, saves, kits);
        // The car is completed first, then its progress is worked out, and driving mode comes
        // last, so that the extras and stats read below belong to a complete car.
        car.Rules.WholeCar.SetFullAssembledState();
        car.Rules.Progress.UpdateStateAndProgress();
        car.View.SetDrivingMode();

        Quorv_OtherAddons extras = car.View.Quorv.OtherAddonsManager!;
        Assert.Equal((true, 2), (extras.Nos!.isInstalled, extras.Nos.nitroCharges));
        Assert.True(extras.Exhausts!.flameOnCutOff && car.View.Quorv.Engine!.turboCharged);
        Dictionary<EStatType, Stat> stats = car.World.carStatsService.GetCarStats(ECarID.Parson).stats;
        // The test asks for a gain of cachedValue over baseValue and not for a certain number, so
        // kits may be rebalanced without touching it.
        Assert.True(stats[EStatType.Speed].cachedValue > stats[EStatType.Speed].baseValue);
        Assert.True(stats[EStatType.Control].cachedValue > stats[EStatType.Control].baseValue);
    }

    // One kit that failed to load once cost players their nitro, their spoiler and their radio.
    [Fact]
    public void AKitThatCannotBeLoadedCostsNothingElse()
    {
        var saves = new PlayerCarsData();
        saves.cars.Add(ECarID.Clerk, new CarData(ECarID.Clerk));
        var parts = saves.carParts[ECarID.Clerk] = new CarPartsStates();
        parts.states["roof rack"] = new CarPartData("clerk_roof_rack", "roof rack", true, null);
        // One category gets an ID that cannot be loaded and the other a good one, so that a lost
        // kit can be told from lost neighbours.
        KitsSaves kits = Wearing(EKitCategory.Other, "withdrawn");
        kits.GetOrAddChosenKits(ECarID.Clerk).SetChosenExclusive(EKitCategory.Nitro, "clerk_nos_2");

        using var car = new CarInPieces(ECarID.Clerk, saves, kits);

        Assert.Equal("clerk_nos_2", car.Part("nos").ID);
        Assert.Equal((true, 2), (car.View.State.nitroPresent, car.View.State.nitroLevel));
        Assert.True(parts.states["roof rack"].installed);
    }

    [Fact]
    public void WhatCannotBeMadeThisTimeStaysSaved()
    {
        var saves = new PlayerCarsData();
        CarData data = saves.cars[ECarID.Clerk] = new CarData(ECarID.Clerk);
        // The two strobes share a type and differ in isInstalled: building the car keeps "on" in
        // the dictionary and drops "off".
        data.SaveStrobeData(new StrobeData { UID = "on", type = EStrobeType.Strobe9, isInstalled = true });
        data.SaveStrobeData(new StrobeData { UID = "off", type = EStrobeType.Strobe9 });
        var parts = saves.carParts[ECarID.Clerk] = new CarPartsStates();
        // Neither of the two can be made from this kind. The installed one has to stay in the
        // list, and the loose one is dropped.
        parts.multisocketParts.Add(new MultisocketPartData("speaker", "no such kind") { installed = true, socketUid = "no such socket" });
        parts.multisocketParts.Add(new MultisocketPartData("loose", "no such kind"));

        using var car = new CarInPieces(ECarID.Clerk, saves);

        Assert.Equal(["on"], data.strobeDataDict.Keys);
        Assert.Equal(["speaker"], parts.multisocketParts.Select(part => part.uid));
    }

    [Fact]
    public void OfTwoQuickPicksInTheGarageTheLastOneComes()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        var changedHisMind = new CancellationTokenSource();
        Task<CarView?> first = car.Spawner.ChangeCar(changedHisMind.Token, ECarID.Magpie);
        changedHisMind.Cancel();
        // The second change starts before the first has been awaited, so the two overlap, and the
        // first finds its token cancelled.
        Task<CarView?> second = car.Spawner.ChangeCar(CancellationToken.None, ECarID.Pip);

        Assert.Equal(ECarID.Pip, car.Await(second)?.carId);
        // A cancelled change ends with null and does not throw.
        Assert.Null(car.Await(first));
        Assert.Equal(ECarID.Pip, car.Spawner.CurrentCarID);
        Assert.Null(car.Stage.Scenes.Find("Clerk"));
        Assert.False(car.View.IsAlive());
    }

    [Fact]
    public void TheOldCarIsSeenInTheGarageUntilTheNewOneIsReady()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        int seen = 0;
        // The callback runs before the change is complete, which lets the test look into the
        // garage in between: one child of the spawner still has a mesh, while the next car waits
        // below -10.
        car.Await(car.Spawner.ChangeCar(CancellationToken.None, ECarID.Pip, next =>
        {
            seen = car.Spawner.Object.Children.Count(child => child.GetInTree<MeshView>() != null);
            Assert.True(next.Transform.Position.Y < -10);
            return Task.CompletedTask;
        }));

        Assert.Equal(1, seen);
        car.Run(0.05f);
        Assert.Empty(car.Spawner.Object.Children);
        Assert.Equal(0, car.Spawner.CurrentCar!.Transform.Position.Y, 0.001f);
    }

    static KitsSaves Wearing(EKitCategory category, string kit)
    {
        var saves = new KitsSaves();
        // GetOrAddChosenKits makes the entry if there is none, so a caller can ask for it again
        // and add a second category, as the test with the nitro does.
        saves.GetOrAddChosenKits(ECarID.Clerk).SetChosenExclusive(category, kit);
        return saves;
    }
}
