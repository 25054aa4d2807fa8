/*
 * Sets up a workshop with a complete car, a player and the guide, then checks which step and which
 * object the guide's marker points to. The constructor leaves nothing for the guide to ask, and
 * each test takes away or empties just what it is about. Hold sets what the player carries, and
 * Expect runs two frames before it reads the marker. The GameWorld is shared with other tests, so
 * Dispose clears the references that would otherwise lead into a dead stage. Two further tests
 * cover the camera that looks at bolts, and the last one the cost of the guide per frame.
 */
using System.Numerics;
using Kestrum.Platform;
using Xunit.Abstractions;

namespace Kestrum.Tests;

/// <summary>What a newcomer is told, from the battery on the floor to the full tank.</summary>
[Collection(TheWorld.Name)]
public sealed class GuideTests : IDisposable
{
    readonly ITestOutputHelper output;
    readonly TestStage test = new(GameContent.Open());
    readonly GameWorld world = GameWorld.GetOrMake();
    readonly AssemblingHelpSystem guide;
    readonly CarAssembler assembler;
    readonly CarView car;
    readonly PlayerController player;

    public GuideTests(ITestOutputHelper output)
    {
        this.output = output;
        world.gameConfig = test.Stage.Content.Asset<GameConfig>("config/game");
        world.highlightConfig = test.Stage.Content.Asset<HighlightConfiguration>("config/highlights");
        (world.Data.gpd, world.Data.statsData) = (new GlobalPlayerData(), new GlobalStats());
        world.ds = new DataService(new SaveFolder(""));
        test.Stage.Content.Template("workshop/room").Spawn();
        // Find searches the stage, so the room must have been spawned by now.
        world.assemblingScene = new AssemblingScene { wheelBalancerControls = Find<WheelBalancerControls>(), standSystem = Find<EngineStandSystem>() };
        // The list belongs to the shared world and may still hold canisters of an earlier test.
        world.canisters.Clear();
        test.Stage.Scenes.FindAll(world.canisters);
        foreach (LiquidCanister canister in world.canisters) canister.InitData(new CarLiquidData(canister.liquidType, 1));
        world.fuelFunnel = Find<FuelFunnel>();

        car = test.AddClerk();
        car.Assembler = assembler = new CarAssembler(world, ECarID.Clerk, car, limitParts: false);
        assembler.CreateLocalDataNoSaves();
        // The car and the assembler share one record, so what a test changes in car.carData holds
        // for both.
        car.carData = assembler.Container.carData;
        foreach (MainCarPart part in car.carParts) part.Init();
        BuildSequence.ConstructFullSequence(assembler.Container);
        // The parts and the build sequence have to be ready before the whole car is marked as
        // assembled.
        assembler.WholeCar.SetFullAssembledStateNoSave();
        assembler.Readiness.SetEngineAttachedState(true);
        foreach (CarLiquidTank? tank in (ReadOnlySpan<CarLiquidTank?>)[car.Tanks.tankFuel, car.Tanks.tankOil, car.Tanks.tankAntiFreeze, car.Tanks.tankWashing]) tank!.InitData(null, 1);

        player = test.Stage.Content.Template("player/player").Spawn<PlayerController>()!;
        world.pouring = new Pouring(world, player);
        player.Init(world, null, player.Object.Get<CombinedPlayerCamera>()!);
        player.SetAssemblerAndCar(assembler);
        // The guide comes last because its Init takes the world and a player who already knows his
        // assembler and car.
        guide = test.Stage.Content.Template("workshop/guide").Spawn<AssemblingHelpSystem>()!;
        guide.Init(world, player);
    }

    /// <summary>
    /// xUnit calls this after each test. The world itself lives on, so only its links into this
    /// stage are cut, before the stage goes.
    /// </summary>
    public void Dispose()
    {
        (world.assemblingScene, world.workplace, world.player) = (null, null, null);
        test.Dispose();
    }

    [Fact]
    public void AWheelGoesOverTheBalancerToItsPlaceAndWantsItsBolts()
    {
        MainCarPart wheel = assembler.GetCurrentPart("wheel fl")!;
        Wrench wrench = Find<Wrench>();
        Assert.True(assembler.TryUninstall(wheel));
        Expect(EStepHint.Grab, wheel);

        // It goes to the belt by itself.
        Hold(wrench);
        Expect(EStepHint.Grab, wheel);

        Hold(wheel);
        Expect(EStepHint.Balance, world.assemblingScene!.wheelBalancerControls!.wheelBalancerSlot);

        Hold(null);
        world.assemblingScene.wheelBalancerControls.wheelBalancerSlot.Attach(wheel);
        // Lying on the balancer is not enough: until isBalanced is set, the marker stays on the
        // slot.
        Expect(EStepHint.Balance, world.assemblingScene.wheelBalancerControls.wheelBalancerSlot);

        wheel.Flags.isBalanced = true;
        Expect(EStepHint.Grab, wheel);

        // The wheel has to leave the slot first, as Hold only changes what the player is said to
        // carry.
        world.assemblingScene.wheelBalancerControls.wheelBalancerSlot.RemoveIfPlaced(wheel);
        Hold(wheel);
        Expect(EStepHint.Install, null);

        // The assembler keeps its own held part, which TryInstallHeldPart uses, so Hold alone
        // would not do.
        assembler.SetHeldPart(wheel);
        Assert.True(assembler.TryInstallHeldPart(wheel));
        Hold(null);
        // Nobody is sent for the wrench.
        Expect(EStepHint.ScrewDown, wheel);
    }

    [Fact]
    public void WhatWasLeftWithLooseBoltsComesBeforeTheNextPart()
    {
        (MainCarPart next, MainCarPart left) = (assembler.GetCurrentPart("wheel fl")!, assembler.GetCurrentPart("lights back l")!);
        Assert.True(assembler.TryUninstall(left));
        assembler.SetHeldPart(left);
        // Installing leaves the bolts loose, which is the state this test needs.
        Assert.True(assembler.TryInstallHeldPart(left));
        Assert.True(assembler.TryUninstall(next));
        Expect(EStepHint.ScrewDown, left);
        assembler.Bolts.SetAllScrewsInstalled(left);
        Expect(EStepHint.Grab, next);
    }

    [Fact]
    public void TheHoodComesLastAndAfterWhatIsPouredUnderIt()
    {
        (MainCarPart hood, MainCarPart far) = (assembler.GetCurrentPart("hood")!, assembler.GetCurrentPart("fuel cap")!);
        assembler.Sequence.GoOnFrom(assembler.GetCurrentPart("grille")!);
        Assert.True(assembler.TryUninstall(hood));
        Assert.True(assembler.TryUninstall(far));
        // The hood lies at the player's feet and the fuel cap 8 m away, so a guide that went by
        // distance would choose the hood.
        hood.WarpTo(player.Transform.Position, Quaternion.Identity);
        far.WarpTo(player.Transform.Position + 8 * Vector3.UnitX, Quaternion.Identity);
        car.Tanks.tankAntiFreeze!.SetAmount01(0);
        Expect(EStepHint.Grab, far);
        // The last of the two in the sequence is the hood, so the fuel cap comes before it there
        // as well.
        Assert.Equal("hood", assembler.Sequence.FromHere().Last(place => place is "hood" or "fuel cap"));

        Assert.True(Fit(far));
        LiquidCanister coolant = world.canisters.Find(static canister => canister.liquidType == ECarLiquidType.AntiFreeze)!;
        // The hood is the only part still missing, yet the empty coolant tank goes first.
        Expect(EStepHint.Grab, coolant);
        Hold(coolant);
        Expect(EStepHint.PourLiquid, null);

        car.Tanks.tankAntiFreeze.SetAmount01(1);
        Hold(null);
        Expect(EStepHint.Grab, hood);

        // The bolts are tightened too, or the guide would next ask for them instead of the
        // coolant.
        bool Fit(MainCarPart part)
        {
            assembler.SetHeldPart(part);
            if (!assembler.TryInstallHeldPart(part)) return false;
            assembler.Bolts.SetAllScrewsInstalled(part);
            return true;
        }
    }

    [Fact]
    public void AWholeCarIsOnlyAskedForWhatItLacks()
    {
        Run();
        Assert.False(guide.nextCarPartMarker.active);

        test.Stage.Content.Template("workshop/props/refill_stand").Spawn();
        world.refillShop = Find<CanisterRefillShop>();
        // An empty canister in the hand is sent to be refilled though the car itself needs
        // nothing.
        LiquidCanister empty = world.canisters[0];
        empty.SetAmount01(0);
        Hold(empty);
        Expect(EStepHint.Refill, null);
        empty.SetAmount01(1);
        Hold(null);

        car.carData!.batteryCharge = 0;
        // Two things are lacking at once, and the flat battery is named before the oil.
        car.Tanks.tankOil!.SetAmount01(0);
        Expect(EStepHint.Grab, Find<BatteryBooster>());

        car.carData.batteryCharge = 1;
        Expect(EStepHint.Grab, world.canisters.Find(static canister => canister.liquidType == ECarLiquidType.Oil));
    }

    [Fact]
    public void WhoeverTakesTheFuelIsLedToAFullTankAndAFreeFiller()
    {
        LiquidCanister fuel = world.canisters.Find(canister => canister.liquidType == ECarLiquidType.Fuel)!;
        (FuelFunnel funnel, CarFuelSlot filler, MainCarPart light) = (world.fuelFunnel!, car.Tanks.fuelSlot!, assembler.GetCurrentPart("lights back l")!);
        Assert.True(assembler.TryUninstall(light));
        // At 0.3 the tank is low but does not outrank the missing light. Only taking up the fuel
        // canister turns the guide to filling.
        car.Tanks.tankFuel!.SetAmount01(0.3f);
        Expect(EStepHint.Grab, light);

        Hold(fuel);
        Expect(EStepHint.Open, car.Doors.FuelCap);
        car.Doors.FuelCap!.SetOpenAngle(true);
        // His hands are full, so the hint says to drop what he holds, while the marker already
        // sits on what he should fetch next.
        Expect(EStepHint.Drop, funnel);
        Hold(null);
        Expect(EStepHint.Grab, funnel);
        Hold(funnel);
        Expect(EStepHint.Install, filler);

        funnel.PutIntoSlot(filler);
        Hold(null);
        Expect(EStepHint.Grab, fuel);
        Hold(fuel);
        // The funnel sits in the filler and the cap is open, so now the canister can be emptied
        // there.
        Expect(EStepHint.PourLiquid, filler);

        car.Tanks.tankFuel.SetAmount01(1);
        // The full tank ends the pouring, but the funnel has to come out before the guide returns
        // to the light.
        Expect(EStepHint.Drop, funnel);
        Hold(null);
        Expect(EStepHint.Grab, funnel);
        // PickUp really takes the funnel out of the filler; Hold alone would leave it there.
        funnel.PickUp(player.holdingPoint);
        Hold(funnel);
        Expect(EStepHint.Drop, light);
    }

    [Fact]
    public void OutInTheTownOnlyWhatLiesThereIsPointedAt()
    {
        world.assemblingScene!.liftView = Find<CarLiftView>();
        world.workplace = world.assemblingScene;
        MainCarPart light = assembler.GetCurrentPart("lights back l")!;
        Assert.True(assembler.TryUninstall(light));
        Run();
        Assert.False(guide.IsOutOfMind);

        player.Transform.Position = new Vector3(200, 0, 0);
        // No frame is run between the move and this check, so the property must work out its
        // answer when it is read.
        Assert.True(guide.IsOutOfMind);
        // The light now lies 10 m from the player, near enough to be worth pointing at although
        // the workshop is 200 m off.
        light.WarpTo(new Vector3(210, 0, 0), Quaternion.Identity);
        Assert.False(guide.IsOutOfMind);
    }

    [Fact]
    public void NobodyOpensHisTankOnTheRoadForACanisterAtHome()
    {
        car.Tanks.tankFuel!.SetAmount01(0);
        Expect(EStepHint.Open, car.Doors.FuelCap);

        var away = new Vector3(200, 0, 0);
        // Car and player both move while the canisters stay behind, so the tank is as empty as
        // before but there is nothing at hand to fill it.
        car.WarpNow(away, Quaternion.Identity);
        player.Transform.Position = away;
        Run();
        Assert.False(guide.nextCarPartMarker.active);
    }

    [Fact]
    public void WhoeverStopsShortOfTheLiftParksOnItBeforeItRises()
    {
        CarLiftView lift = world.assemblingScene!.liftView = Find<CarLiftView>();
        world.workplace = world.assemblingScene;
        MainCarPart muffler = assembler.GetCurrentPart("suppressor")!;
        Assert.True(assembler.TryUninstall(muffler));
        // Four metres short of the lift, the car has to be driven on before the muffler can be
        // dealt with.
        car.WarpNow(lift.Transform.Position + Vector3.UnitZ * 4, Quaternion.Identity);
        Expect(EStepHint.GetIn, car.Doors.DriverDoor);
        Hold(muffler);
        Expect(EStepHint.Drop, car.Doors.DriverDoor);

        car.WarpNow(lift.Transform.Position, Quaternion.Identity);
        // With the car in place the hint changes to the lift, though he still holds the muffler.
        Expect(EStepHint.MoveLift, null);
    }

    [Fact]
    public void NobodyLooksAtBoltsFromBelowTheFloor()
    {
        ScrewCamera eyes = test.Stage.Content.Template("workshop/bolt_view").Spawn<ScrewCamera>()!;
        foreach (CarPartWithScrews part in car.carParts.OfType<CarPartWithScrews>().Where(static part => part.ScrewsCount > 0))
        {
            eyes.ShowAt(part);
            // The floor of the room is taken to be at height 0.
            Assert.True(eyes.Transform.Position.Y > 0, $"{part.PlaceID} is seen from {eyes.Transform.Position.Y:0.00} m");
            eyes.Hide();
        }
    }

    [Fact]
    public void WhoTightensAPartOfAWholeCarHasItsBoltsInThePicture()
    {
        ScrewCamera eyes = test.Stage.Content.Template("workshop/bolt_view").Spawn<ScrewCamera>()!;
        // Only installed parts count here, since their bolts have a place on the car.
        foreach (CarPartWithScrews part in car.carParts.OfType<CarPartWithScrews>().Where(static part => part.Flags.IsInstalled && part.ScrewsCount > 0))
        {
            part.SetAllScrewsUninstalled();
            eyes.ShowAt(part);
            // In the camera's axes Z points ahead. A bolt 1 m away may be 0.8 m to the side and
            // 0.45 m up or down, about the shape of a wide screen, and must be at least 0.1 m in
            // front.
            int seen = part.Screws.Count(screw => eyes.Transform.PointToLocal(screw.Transform.Position) is var at && MathF.Abs(at.X) < at.Z * 0.8f && MathF.Abs(at.Y) < at.Z * 0.45f && at.Z > 0.1f);
            Assert.True(seen == part.ScrewsCount, $"{part.PlaceID}: {seen} of {part.ScrewsCount}");
            eyes.Hide();
            // The bolts are put back so that the next part is looked at on a whole car again.
            part.SetAllScrewsInstalled();
        }
    }

    [Fact]
    public void ItCostsNextToNothing()
    {
        MainCarPart last = assembler.GetCurrentPart("hood")!;
        Assert.True(assembler.TryUninstall(last));
        // The guide has found its answer before the clock starts, so work done only the first time
        // is not measured.
        Run();

        double cost = Cost.Of(() => guide.EveryFrame(0), limit: 0.1);

        output.WriteLine($"the guide: {cost:0.0000} ms a frame");
        Assert.InRange(cost, 0, 0.1);
        Assert.Equal(0, Allocated.By(() => guide.EveryFrame(0)));
    }

    /// <summary>
    /// A null target means that only the kind of step is compared. The marker may sit on a child of
    /// the thing, so the nearest Entity upwards is what must match.
    /// </summary>
    void Expect(EStepHint hint, Entity? target)
    {
        Run();
        Assert.Equal(hint, guide.nextCarPartMarker.hint);
        if (target != null) Assert.Same(target, guide.nextCarPartMarker.worldTransform!.Object.GetUpwards<Entity>());
    }

    /// <summary>
    /// This sets the player's state and nothing else: the thing is neither moved nor taken out of a
    /// slot.
    /// </summary>
    void Hold(Entity? thing) => player.state.entHeldMain = thing;
    void Run() => test.Run(2, 1f / 60);
    /// <summary>
    /// Inactive objects are searched too. A missing one comes back as null despite the sign that
    /// says otherwise, and shows only where it is used.
    /// </summary>
    T Find<T>() where T : Component => test.Stage.Scenes.FindFirst<T>(includeInactive: true)!;
}
