/*
 * Builds the workshop on a test stage with a fully assembled car, then works its machines frame by
 * frame and checks what they do: hoist and engine stand, lift, wheel balancer, charger, canisters
 * and the steps of pouring. The constructor makes the room, the car and its data before each test,
 * and Dispose takes the scene out of the shared GameWorld again. Tests reach a machine through
 * scene or Find, give it an order, let time pass with Run and then measure. Orders such as Raise,
 * Lower and Move are given anew for each frame.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>The workshop as it stands in the game, with a whole Clerk on the lift.</summary>
[Collection(TheWorld.Name)]
public sealed class MachineTests : IDisposable
{
    readonly TestStage test = new(GameContent.Open());
    readonly GameWorld world = GameWorld.GetOrMake();
    readonly CarView car;
    readonly AssemblingScene scene = new();

    /// <summary>
    /// The order matters: the room and the refill stand are spawned before Find looks for the lift
    /// and the engine stand, and the car gets its assembler and data before its parts are
    /// initialised and the whole car is set as assembled.
    /// </summary>
    public MachineTests()
    {
        world.gameConfig = test.Stage.Content.Asset<GameConfig>("config/game");
        world.highlightConfig = test.Stage.Content.Asset<HighlightConfiguration>("config/highlights");
        (world.Data.gpd, world.Data.statsData, world.assemblingScene) = (new GlobalPlayerData(), new GlobalStats(), scene);
        test.Stage.Content.Template("workshop/room").Spawn();
        test.Stage.Content.Template("workshop/props/refill_stand").Spawn();
        car = test.AddClerk();
        var assembler = new CarAssembler(world, ECarID.Clerk, car, limitParts: false);
        car.Assembler = assembler;
        assembler.CreateLocalDataNoSaves();
        car.carData = assembler.Container.carData;
        foreach (MainCarPart part in car.carParts) part.Init();
        assembler.WholeCar.SetFullAssembledStateNoSave();
        assembler.Readiness.SetEngineAttachedState(true);
        scene.liftView = Find<CarLiftView>();
        scene.standSystem = Find<EngineStandSystem>();
        scene.standSystem.Init(world);
        Run(1);
    }

    public void Dispose()
    {
        // The world comes from a static getter and is not made by this class, so the scene of a
        // finished test is taken out of it here.
        world.assemblingScene = null;
        test.Dispose();
    }

    /// <summary>
    /// Takes the engine on a full round trip. The two refusals come first, each with a single
    /// obstacle: a closed hood with the lift untouched, then an open hood with the lift at its
    /// upper limit.
    /// </summary>
    [Fact]
    public void TheEngineGoesFromTheCarToItsStandAndBack()
    {
        EngineStandSystem system = scene.standSystem!;
        Assert.False(system.DropHoistAt(car, EHoistPointType.Car)); // the hood is closed

        car.Doors.hood!.Flags.isOpen = true;
        scene.liftView!.SetY(scene.liftView.moveLimits.Y);
        Assert.False(system.DropHoistAt(car, EHoistPointType.Car)); // the car hangs in the air

        scene.liftView.SetY(scene.liftView.moveLimits.X);
        PlaceHoist(EHoistPointType.Car);
        Assert.True(system.TryHoistEngine(car));
        // The car counts as without an engine as soon as the hoist has accepted it; the 240 frames
        // after that are four seconds for the movement to end.
        Assert.False(car.carData!.isEngineInstalled);
        Run(240);

        PlaceHoist(EHoistPointType.Stand);
        // The call names no place, so where the engine goes depends on where the hoist was last
        // put: here onto the stand, further down back into the car.
        Assert.True(system.UnHoistEngine(car));
        Run(240);
        Assert.True(system.engineAtStand);
        Assert.False(system.UnHoistEngine(car)); // the hook is empty

        Assert.True(system.TryHoistEngine(car));
        Run(240);
        PlaceHoist(EHoistPointType.Car);
        Assert.True(system.UnHoistEngine(car));
        Run(240);
        Assert.True(car.carData.isEngineInstalled);
        // The flag alone would not show an engine that hangs beside its place, so its position is
        // measured too.
        Assert.True(Vector3.Distance(car.Engine.enginePartsParent!.Position, car.Engine.enginePlaceHolder!.Position) < 0.001f);
    }

    [Theory]
    [InlineData("wheel fl")]
    [InlineData("wheel fr")]
    public void AWheelTurnsOnTheBalancerAboutItsAxle(string place)
    {
        var machine = Find<WheelBalancerControls>();
        MainCarPart wheel = car.Assembler!.GetCurrentPart(place)!;
        // The wheel has to be on the slot before its rim is measured against the shaft, and the
        // game is prepared before the rolling wheel is given it and set going last.
        machine.wheelBalancerSlot.Attach(wheel);
        WeightMinigame game = machine.balancingUI.minigame;
        game.Prepare(wheelsBefore: 0);
        machine.rollingWheel.Begin(game, RimOfWheel.Of(wheel.Object, machine.shaft));
        machine.balancingUI.container.Active = true;
        game.ResumeMovement();
        Run(20);
        // This is a quaternion component, the sine of half the angle, so 0.1 means a turn of about
        // 11.5 degrees. Either direction will do.
        Assert.True(MathF.Abs(machine.shaft.LocalRotation.X) > 0.1f);
        // A product of 1 means that both axes point the same way. The tolerance lets them differ
        // by about 2.5 degrees, and it holds for wheels from both sides of the car.
        Assert.Equal(1, Vector3.Dot(wheel.Transform.Right, machine.shaft.Right), 0.001f);
    }

    [Fact]
    public void WhoeverTakesTheHoistFindsTheCarOnTheGround()
    {
        scene.liftController = new CarLiftController(scene.liftView!, car, scene.standSystem!.hoist);
        car.State.isInsideGarage = true;
        scene.liftView!.SetY(0.5f);
        // Nothing here lowers the lift by hand, so its descent from 0.5 has to follow from picking
        // up the hoist.
        scene.standSystem.PickupHoist(test.Add("hands").Transform, car, () => { });
        Run(240);
        Assert.True(scene.liftView.isLoweredAllTheWay);
    }

    [Fact]
    public void TheHoistRollsOutOfTheWayOfACarThatDrivesOff()
    {
        // With the hood closed the hoist would be refused at the car, and PlaceHoist would fail
        // before the test proper began.
        car.Doors.hood!.Flags.isOpen = true;
        PlaceHoist(EHoistPointType.Car);
        scene.standSystem!.SetHoistNonKinematic();
        Run(60);
        Assert.True(Vector3.Distance(scene.standSystem.stand.engineHoistPoint.Position, scene.standSystem.hoist.Transform.Position) < 0.01f);
        Assert.False(scene.standSystem.IsHoistNearHood(car));
    }

    [Theory]
    [InlineData(1, 0)]  // from the side, through the fork
    [InlineData(0, 1)]  // along the legs
    public void NobodyWalksThroughTheEngineStand(float aside, float ahead)
    {
        Transform engine = scene.standSystem!.stand.attachmentPoint;
        Vector3 way = Vector3.Transform(new Vector3(aside, 0, ahead), scene.standSystem.stand.Transform.Rotation);
        SceneObject somebody = test.Add("somebody");
        // He starts 1.2 from the engine, at the height of the stand's foot. Sixty steps of 0.04
        // make 2.4, enough to bring him out 1.2 beyond it if nothing stopped him.
        somebody.Transform.Position = (engine.Position + 1.2f * way) with { Y = scene.standSystem.stand.Transform.Position.Y };
        Walker walker = somebody.Add(new Walker());
        Run(1);
        for (int i = 0; i < 60; i++, Run(1)) walker.Move(way * -0.04f, 1f / 60);
        // Measured along his way, he must end at least 0.3 short of the engine. The upper bound of
        // 1.1 also fails a walker who never set out from 1.2.
        Assert.InRange(Vector3.Dot(somebody.Transform.Position - engine.Position, way), 0.3f, 1.1f);
    }

    [Theory]
    [InlineData(45, true)]
    [InlineData(60, true)]  // it has just left the green, and he pressed while he saw it there
    [InlineData(66, false)]
    public void TheWeightCountsWhereItIsSeenToTouchTheGreen(float seenAt, bool hits)
    {
        BalancingUIComponents screen = test.Stage.Content.Template("ui/workshop/balancing").Spawn<BalancingUIComponents>()!;
        screen.Object.Active = true;
        WeightMinigame game = screen.minigame;
        game.Prepare(wheelsBefore: 0);
        game.At = seenAt;
        game.ResumeMovement();
        Run(1);
        // Makes sure that a single frame moves the weight by more than 5. Seen at 60 it is thus
        // beyond 65 when the button is pressed, so a hit there can only come from the place where
        // it was seen.
        Assert.True(game.At > seenAt + 5);
        game.OnTryBtnPressed();
        Assert.Equal(hits, game.isWon);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(15)]
    public void SomePicturesShowTheWeightInTheGreenHoweverSeldomTheyCome(int aSecond)
    {
        BalancingUIComponents screen = test.Stage.Content.Template("ui/workshop/balancing").Spawn<BalancingUIComponents>()!;
        screen.Object.Active = true;
        WeightMinigame game = screen.minigame;
        game.Prepare(wheelsBefore: 0);
        game.At = -400;
        game.ResumeMovement();
        int seen = 0;
        // Two seconds at most, which is 120 pictures at 60 a second and 30 at 15; it ends sooner
        // once the weight has passed 200. Both rates must show it in the zone five times.
        for (int i = 0; i < 2 * aSecond && game.At < 200; i++)
        {
            test.Run(1, 1f / aSecond);
            if (game.IsInZone()) seen++;
        }
        Assert.True(seen >= 5, $"{seen} pictures");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(175)] // parked with its nose to the wall
    public void TheLiftCarriesTheCarAsItStandsButDoesNotComeDownOnThePlayer(float turned)
    {
        var lift = new CarLiftController(scene.liftView!, car, scene.standSystem!.hoist);
        lift.SetLowestPoint(car.Transform);
        // The car is turned after the lowest point is set and before it is locked to the lift. Its
        // nose is noted only then, so the later check compares with the car as parked.
        car.Transform.Rotation *= Angles.ToRotation(new Vector3(0, turned, 0));
        (float ground, Vector3 nose) = (car.Transform.Position.Y, car.Transform.Forward);
        lift.LockCarToLiftToMove(goingUp: true);
        // Raise moves the lift by one step, so it is called for each of 420 frames, or seven
        // seconds, which must be enough to reach the top.
        for (int i = 0; i < 420; i++, Run(1)) lift.Raise();
        lift.Release();

        Assert.InRange(car.Transform.Position.Y - ground, 1.7f, 1.9f);
        Assert.True(Vector3.Dot(nose, car.Transform.Forward) > 0.9f, "it was turned round");
        Assert.True(scene.liftView!.IsAtHighPos());

        SceneObject somebody = test.Add("somebody");
        somebody.Transform.Position = scene.liftView.boxForOverlaps.pivot!.Position with { Y = ground };
        somebody.Add(new Walker());
        Run(1);
        float above = scene.liftView.CurrentHeight;
        Assert.False(lift.Lower());
        // A refusal must also leave the lift exactly where it was; a small step down before the
        // answer would fail here.
        Assert.Equal(above, scene.liftView.CurrentHeight);

        somebody.Transform.Position += scene.liftView.boxForOverlaps.pivot.Right * 1.1f; // he leans on its side
        Run(1);
        Assert.True(lift.Lower());
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0, -1)]
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    public void NobodyIsCaughtBetweenTheAxleAndTheExhaustOfARaisedCar(float aside, float ahead)
    {
        var lift = new CarLiftController(scene.liftView!, car, scene.standSystem!.hoist);
        lift.SetLowestPoint(car.Transform);
        lift.LockCarToLiftToMove(goingUp: true);
        Find<CanisterRefillShop>().Object.DestroyNow(); // here it stands where the car does
        for (int i = 0; i < 420; i++, Run(1)) lift.Raise();
        PlayerController player = test.Stage.Content.Template("player/player").Spawn<PlayerController>()!;
        player.Init(world, null, player.Object.Get<CombinedPlayerCamera>()!);
        player.SetAssemblerAndCar(car.Assembler!);
        // The point is taken from the raised car but set down at floor height, so he starts
        // beneath it and not up beside its underside.
        Vector3 start = player.Transform.Position = car.Transform.PointToWorld(new Vector3(-0.15f, 0, -1.5f)) with { Y = 0 };
        player.Legs.OnMoveInput(new Vector2(aside, ahead));
        for (int i = 0; i < 25; i++) player.Legs.Walk(1f / 60);
        // Twenty-five steps of a sixtieth are about 0.4 seconds. Less than 1 means that something
        // held him, and more than 2 that he was thrown further than he walked.
        Assert.InRange(Vector3.Distance(start, player.Transform.Position), 1, 2);
    }

    [Fact]
    public void LowThingsAreSteppedOverWithoutGrowingTaller()
    {
        PlayerController player = test.Stage.Content.Template("player/player").Spawn<PlayerController>()!;
        player.Init(world, null, player.Object.Get<CombinedPlayerCamera>()!);
        Vector3 start = player.Transform.Position = scene.liftView!.Transform.Position + new Vector3(-1, 0, 4.4f);
        // Each crate is 0.8 long, so they cover 0.8 to 1.6 and 1.6 to 2.4 ahead of him: two stairs
        // of 0.2 each. Raising them by half their height puts their bottoms level with his feet.
        foreach ((float aside, float high) in new[] { (1.2f, 0.2f), (2, 0.4f) })
        {
            SceneObject crate = test.Add("crate");
            crate.Transform.Position = start + new Vector3(aside, high / 2, 0);
            crate.Add(new BoxCollider { Size = new Vector3(0.8f, high, 0.8f) });
        }
        player.Legs.OnMoveInput(Vector2.UnitX);
        Run(1);
        float eyes = player.rotatable.Position.Y, highest = 0;
        for (int i = 0; i < 90; i++)
        {
            player.Legs.Walk(1f / 60);
            // Rising and sinking both count, since the eyes must keep their height in the world
            // while the feet go over the crates.
            highest = MathF.Max(highest, MathF.Abs(player.rotatable.Position.Y - eyes));
        }
        // The far edge of the second crate is at 2.4, so only someone who has crossed both gets
        // here.
        Assert.True(player.Transform.Position.X - start.X > 2.5f);
        Assert.InRange(highest, 0, 0.03f);
    }

    [Fact]
    public void WhoeverTakesTheHoistKeepsItWhileTheCarComesDown()
    {
        var lift = new CarLiftController(scene.liftView!, car, scene.standSystem!.hoist);
        lift.SetLowestPoint(car.Transform);
        lift.LockCarToLiftToMove(goingUp: true);
        for (int i = 0; i < 60; i++, Run(1)) lift.Raise();
        EngineHoistView hoist = scene.standSystem.hoist;
        // The hoist is taken by its prop and not through PickupHoist, so only the single Lower
        // that follows could take it out of the hands.
        hoist.prop.PickUpAnimated(test.Add("hands").Transform);
        lift.Lower();
        Assert.True(hoist.prop.isHeld);
    }

    [Fact]
    public void WhatLiesOnTheCarRidesAlongWithoutAJolt()
    {
        var lift = new CarLiftController(scene.liftView!, car, scene.standSystem!.hoist);
        lift.SetLowestPoint(car.Transform);
        Find<CanisterRefillShop>().Object.DestroyNow(); // here it stands where the car does
        LiquidCanister thing = Find<LiquidCanister>(one => one.liquidType == ECarLiquidType.Oil);
        thing.prop.SetDynamic();
        // It is let go just above the car and has two seconds to settle; the height it then has
        // over the hood is what the ride is measured against.
        thing.prop.WarpTo(car.Transform.PointToWorld(new Vector3(0, 1.55f, -0.3f)));
        Run(120);
        float above = thing.Transform.Position.Y - car.Doors.hood!.Transform.Position.Y, farthest = 0;

        lift.LockCarToLiftToMove(goingUp: true);
        for (int i = 0; i < 360; i++, Run(1))
        {
            lift.Raise();
            // This is read after the lift's step but before the next frame runs, so a thing that
            // followed only one frame later would show up as a gap.
            farthest = Math.Max(farthest, MathF.Abs(thing.Transform.Position.Y - car.Doors.hood!.Transform.Position.Y - above));
        }
        for (int i = 0; i < 360; i++, Run(1))
        {
            lift.Lower();
            farthest = Math.Max(farthest, MathF.Abs(thing.Transform.Position.Y - car.Doors.hood!.Transform.Position.Y - above));
        }
        // Shows that it really came to lie on the car; had it slid to the floor, the small
        // deviation would prove nothing.
        Assert.InRange(above, 0.3f, 1);
        Assert.InRange(farthest, 0, 0.04f);
    }

    [Fact]
    public void WhoeverStandsOnTheRoofRidesAlongWithoutAJolt()
    {
        var lift = new CarLiftController(scene.liftView!, car, scene.standSystem!.hoist);
        lift.SetLowestPoint(car.Transform);
        Find<CanisterRefillShop>().Object.DestroyNow(); // here it stands where the car does
        SceneObject somebody = test.Add("somebody");
        somebody.Transform.Position = car.Transform.PointToWorld(new Vector3(0, 1.7f, 0.1f));
        var walker = somebody.Add(new Walker());
        for (int i = 0; i < 120; i++) Stand();
        Assert.True(walker.IsGrounded);
        float above = somebody.Transform.Position.Y - car.Transform.Position.Y, farthest = 0;
        // He was set down at 1.7, so this shows that he has dropped onto something, and that it is
        // the roof and not the floor.
        Assert.InRange(above, 1, 1.6f);

        lift.LockCarToLiftToMove(goingUp: true);
        for (int i = 0; i < 700; i++)
        {
            // Half a sine wave takes the lift from 0 up to 1 at frame 350 and back again, starting
            // and ending at its fastest, about 0.0045 a frame. Since neither Raise nor Lower is
            // used, SyncTr is called by hand.
            scene.liftView!.SetY(MathF.Sin(i / 700f * MathF.PI));
            lift.SyncTr();
            Stand();
            farthest = Math.Max(farthest, MathF.Abs(somebody.Transform.Position.Y - car.Transform.Position.Y - above));
        }
        Assert.InRange(farthest, 0, 0.03f);

        // A walker moves only when told to, so he is pressed down by 0.02 after each frame.
        // Without that he would not follow the roof as it sinks.
        void Stand()
        {
            Run(1);
            walker.Move(new Vector3(0, -0.02f, 0), 1f / 60);
        }
    }

    [Fact]
    public void TheHoistAndItsEngineStayTogetherWhateverThePlayerDoes()
    {
        EngineStandSystem system = scene.standSystem!;
        car.Doors.hood!.Flags.isOpen = true;
        PlaceHoist(EHoistPointType.Car);
        Assert.True(system.TryHoistEngine(car));
        Run(240);

        Transform hands = test.Add("hands").Transform, engine = car.Engine.enginePartsParent!;
        system.PickupHoist(hands, car, static () => { });
        // The fixed seed makes the same run each time. With 4 degrees a frame and up to 39 at
        // random, the hands turn by anything from -35 to 43 degrees between two frames.
        var random = new Random(1);
        for (int frame = 0; frame < 3600; frame++)
        {
            // Runs to and fro, and turns as fast as a mouse can.
            hands.SetPose(new Vector3(MathF.Sin(frame * 0.05f) * 3, 1.1f, 30 + MathF.Cos(frame * 0.031f) * 3), Angles.ToRotation(new Vector3(0, frame * 4 + random.Next(40), 0)));
            Run(1);
            // Checked in each of the 3600 frames, a full minute, because a hook and engine that
            // part for a moment may be together again at the end.
            Assert.InRange(Vector3.Distance(engine.Position, system.hoist.attachmentPoint.Position), 0, 0.1f);
        }
        Assert.True(system.DropHoistAt(car, EHoistPointType.None));
        Run(60);
        Assert.InRange(system.hoist.Transform.Position.Y, -0.05f, 0.1f);
        Assert.InRange(system.hoist.Transform.Up.Y, 0.99f, 1.01f);
    }

    [Fact]
    public void AllMachinesAtWorkCostNextToNothing()
    {
        car.carData!.batteryCharge = 0;
        Find<BatteryBooster>().ConnectToCar(car, car.Transform);
        foreach (ECarLiquidType liquid in (ReadOnlySpan<ECarLiquidType>)[ECarLiquidType.Oil, ECarLiquidType.Fuel])
        {
            LiquidCanister canister = Find<LiquidCanister>(one => one.liquidType == liquid);
            canister.InitData(new CarLiquidData());
            canister.ToggleLiquidMode(true);
            canister.SetPositionInTank(car.Tanks.GetTank(liquid)!);
            (canister.Enabled, canister.targetAngle) = (true, 120);
            canister.StartPouring();
            canister.pourTargetPercent = 1;
        }
        Run(30);
        var all = new List<Component>();
        test.Stage.Scenes.FindAll(all);
        // Only machines that are switched on and visible are kept. The list is filled before
        // measuring, so the search itself counts neither as time nor as memory.
        all.RemoveAll(static one => one is not (LiquidCanister or LiquidVolume or PourStream or ClampWireRenderer or EngineStandSystem or WheelBalancerControls) || !one.Enabled || !one.Object.ActiveInTree);
        // Guards against a cheap result that comes from having nothing to do.
        Assert.True(all.Count > 10);

        Assert.InRange(Cost.Of(PlayFrame, limit: 0.3), 0, 0.3);
        Assert.Equal(0, Allocated.By(PlayFrame));

        // Calls the components directly and not through the stage, so physics and the rest of the
        // room stay out of the measurement.
        void PlayFrame()
        {
            foreach (Component one in all)
            {
                (one as IEveryFrame)?.EveryFrame(1 / 60f);
                (one as ILateFrame)?.LateFrame(1 / 60f);
            }
        }
    }

    [Fact]
    public void TheChargerFillsTheBatteryAndStopsWhenItIsTaken()
    {
        BatteryBooster booster = Find<BatteryBooster>();
        car.carData!.batteryCharge = 0.5f;
        booster.ConnectToCar(car, car.Transform);
        // A hundred frames of a four-hundredth make a quarter of the full charging time, so the
        // battery should go from 0.5 to about 0.75.
        test.Run(100, world.upkeep.batteryChargeTime / 400);
        Assert.InRange(car.carData.batteryCharge, 0.7f, 0.8f);

        Assert.Contains(booster.prop.colliders, static one => one.Enabled); // or nobody could take it away again
        float charge = car.carData.batteryCharge;
        booster.Pickup(test.Add("hands").Transform);
        test.Run(100);
        Assert.Equal(charge, car.carData.batteryCharge);
        Assert.False(car.State.boosterConnected);
    }

    [Fact]
    public void ACanisterIsFilledOnlyInTheSlotOfItsLiquid()
    {
        CanisterRefillShop shop = Find<CanisterRefillShop>();
        LiquidCanister oil = Find<LiquidCanister>(one => one.liquidType == ECarLiquidType.Oil);
        oil.InitData(new CarLiquidData());
        oil.SetDataEmpty();
        Assert.False(shop.TryPlaceAt(shop.slotsForCanisters[ECarLiquidType.Fuel], oil));
        // Puts the canister in its pouring position, tilted by 40, so that the slot has to bring
        // it back from there and not only from rest.
        oil.SetPositionInTank(car.Tanks.GetTank(ECarLiquidType.Oil)!);
        oil.currentAngle = 40;
        Assert.True(shop.TryPlaceAt(shop.slotsForCanisters[ECarLiquidType.Oil], oil));
        test.Run(80);
        Assert.Equal(1, oil.LeftAmount01());
        Assert.Same(oil, shop.slotsForCanisters[ECarLiquidType.Oil].placedEntity); // hands find it there
        Assert.True(Vector3.Distance(oil.Transform.Position, shop.slotsForCanisters[ECarLiquidType.Oil].slotPos.Position) < 0.05f, $"it hangs at {oil.Transform.LocalPosition}");
        // The slot already holds this very canister, and placing it there once more must still be
        // accepted.
        Assert.True(shop.TryPlaceAt(shop.slotsForCanisters[ECarLiquidType.Oil], oil));
    }

    [Theory]
    [InlineData(0, 0.5f)]
    [InlineData(35, 0.3f)]
    [InlineData(120, 0.8f)]
    [InlineData(120, 0.15f)]
    public void TheLiquidInATiltedCanisterStaysLevel(float tilt, float level)
    {
        LiquidCanister canister = Find<LiquidCanister>(one => one.liquidType == ECarLiquidType.Fuel);
        canister.ToggleLiquidMode(true);
        canister.Transform.LocalAngles = new Vector3(0, 0, tilt);
        canister.liquidVolume!.level = level;
        Run(1);

        Mesh mesh = canister.liquidVolume.Object.Get<MeshView>()!.Mesh!;
        Vector3 size = mesh.Bounds.Size;
        // The volume is compared with the box around the mesh: at level 0.5 it must fill between
        // 0.425 and 0.525 of it, whatever the tilt.
        Assert.InRange(VolumeOf(mesh) / (size.X * size.Y * size.Z), level * 0.85f, level * 1.05f);

        float highest = float.MinValue;
        foreach (MeshVertex corner in mesh.Vertices) highest = Math.Max(highest, canister.liquidVolume.Transform.PointToWorld(corner.Position).Y);
        int onSurface = 0;
        // Counts the corners within 0.001 of the highest one in the world. A level surface has
        // many of them, while a surface that tilts with the canister would leave only a few up
        // there.
        foreach (MeshVertex corner in mesh.Vertices) onSurface += canister.liquidVolume.Transform.PointToWorld(corner.Position).Y > highest - 0.001f ? 1 : 0;
        Assert.True(onSurface > 8);
    }

    [Theory]
    [InlineData(ECarLiquidType.Oil)]
    [InlineData(ECarLiquidType.WashingFluid)]
    public void TheStreamRunsFromTheSpoutIntoTheOpening(ECarLiquidType liquid)
    {
        CarLiquidTank tank = car.Tanks.GetTank(liquid)!;
        LiquidCanister canister = Find<LiquidCanister>(one => one.liquidType == liquid);
        canister.SetPositionInTank(tank);
        (canister.Enabled, canister.targetAngle) = (true, tank.canisterAngleMinMax.Y);
        canister.StartPouring();
        canister.pourTargetPercent = 1;
        Run(300);

        Vector3 drop = canister.spout.Position - tank.opening.Position;
        // Only the sideways distance counts here; the spout may be at any height above the
        // opening, and the stream's two ends are checked against both below.
        Assert.InRange(new Vector2(drop.X, drop.Z).Length(), 0, 0.01f);
        Transform stream = canister.streamLiquid!.Transform;
        Bounds shape = stream.Object.GetInTree<MeshView>()!.Mesh!.Bounds;
        Assert.Equal(canister.spout.Position.Y, stream.PointToWorld(shape.Max).Y, 0.01f);
        Assert.Equal(tank.opening.Position.Y, stream.PointToWorld(shape.Min).Y, 0.01f);
    }

    /// <summary>
    /// Adds up the signed volumes of the tetrahedra between the origin and each triangle; corners
    /// at 1 on each axis give 1/6. What lies outside cancels out only if the mesh is closed and
    /// wound one way, and the absolute value makes either winding do.
    /// </summary>
    static float VolumeOf(Mesh mesh)
    {
        float sum = 0;
        ReadOnlySpan<int> triangles = mesh.Triangles;
        for (int i = 0; i < triangles.Length; i += 3)
            sum += Vector3.Dot(mesh.Vertices[triangles[i]].Position, Vector3.Cross(mesh.Vertices[triangles[i + 1]].Position, mesh.Vertices[triangles[i + 2]].Position)) / 6;
        return MathF.Abs(sum);
    }

    [Theory]
    [InlineData(ECarLiquidType.Oil, "", "DrainOldLiquid")]
    [InlineData(ECarLiquidType.Oil, "DrainOldLiquid", "BringCanToTank")]
    [InlineData(ECarLiquidType.Oil, "DrainOldLiquid BringCanToTank", "OpenCanCap")] // nobody is sent back to the lift
    [InlineData(ECarLiquidType.Oil, "DrainOldLiquid BringCanToTank OpenCanCap OpenTankCap", "Pour")]
    [InlineData(ECarLiquidType.Fuel, "BringCanToTank", "AddFunnel")] // nothing goes without it
    public void ThePlayerIsToldTheNextStepOfPouring(ECarLiquidType liquid, string done, string next)
    {
        var pouring = new LiquidPourContext();
        pouring.SetStepsForType(liquid);
        // Evaluate is told which steps are done and returns an index into CurrentSteps. The names
        // are compared as text, so those in the data must match the enum's spelling and be parted
        // by single spaces.
        int step = pouring.Evaluate(one => done.Split(' ').Contains(one.ToString()));
        Assert.Equal(next, pouring.CurrentSteps[step].type.ToString());
    }

    /// <summary>
    /// For places where the hoist must be accepted, with a second for it to get there; tests that
    /// expect a refusal call DropHoistAt themselves.
    /// </summary>
    void PlaceHoist(EHoistPointType place)
    {
        Assert.True(scene.standSystem!.DropHoistAt(car, place));
        Run(60);
    }

    /// <summary>
    /// Returns the first match in the order of the scenes, or null despite the return type when
    /// nothing fits, so a missing machine shows up where it is first used.
    /// </summary>
    T Find<T>(Predicate<T>? fits = null) where T : Component
    {
        var all = new List<T>();
        test.Stage.Scenes.FindAll(all);
        return all.Find(fits ?? (static _ => true))!;
    }

    /// <summary>
    /// Fixes the step at a sixtieth of a second, so 60 frames are one second; tests that need
    /// another step call test.Run directly.
    /// </summary>
    void Run(int frames) => test.Run(frames, 1f / 60);
}
