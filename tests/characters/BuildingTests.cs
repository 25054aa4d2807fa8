/*
 * Lets a player work on a fully assembled Clerk car and checks what his two buttons, his hands and
 * his eyes make of it. The constructor fills the shared GameWorld, fits the car and spawns the
 * player. A test then typically takes a part off or puts it straight into his hands, shows its
 * ghost, places him and runs frames before it reads player.state, because what he is offered
 * follows from where he stands and looks as the stage runs. Since GameWorld is shared, the class
 * belongs to a test collection, whose tests xUnit does not run side by side.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>The player's two hands on a real car.</summary>
[Collection(TheWorld.Name)]
public sealed class BuildingTests : IDisposable
{
    /// <summary>
    /// The farthest a grip may lie from its shoulder in BothHandsReachAPartWhereItIsHeld.
    /// </summary>
    const float LengthOfArm = 0.66f;

    static readonly Color mint = new(0.62f, 0.88f, 0.78f);

    readonly TestStage test = new(GameContent.Open());
    readonly PlayerController player;
    readonly CarAssembler assembler;

    public BuildingTests()
    {
        // GetOrMake may return a world that another test has already used, so the settings, data
        // and service that the tests rely on are set anew below.
        GameWorld world = GameWorld.GetOrMake();
        world.gameConfig = test.Stage.Content.Asset<GameConfig>("config/game");
        world.highlightConfig = test.Stage.Content.Asset<HighlightConfiguration>("config/highlights");
        world.Data.gpd = new GlobalPlayerData();
        world.Data.statsData = new GlobalStats();
        world.ds = new DataService(new SaveFolder(""));
        world.ds.GetOrLoad<SkilledHands>(); // tells that there is no file
        // Drops the message about the missing file. The wheel test ends by asking for an empty log
        // and would fail on it.
        test.Log.Clear();
        CarView car = test.AddClerk();
        assembler = new CarAssembler(world, ECarID.Clerk, car, limitParts: false);
        assembler.CreateLocalDataNoSaves();
        foreach (MainCarPart part in car.carParts) part.Init();
        assembler.WholeCar.SetFullAssembledStateNoSave();
        SceneObject floor = test.Add("floor");
        // The top of the box lies at Y = 0 (centre -0.5 plus half the height of 1), which is the
        // height at which the tests set the player down.
        floor.Add(new BoxCollider { Size = new Vector3(40, 1, 40), Center = new Vector3(0, -0.5f, 0) });

        player = test.Stage.Content.Template("player/player").Spawn<PlayerController>()!;
        player.Init(world, null, player.Object.Get<CombinedPlayerCamera>()!);
        player.SetAssemblerAndCar(assembler);
        player.Activate();
    }

    public void Dispose() => test.Dispose();

    [Fact]
    public void ACarThatIsOnlyShownFittedNoWheelsForThePlayer()
    {
        // The constructor has already fitted the whole car. With fresh counters, whatever is
        // counted from here on can only come from PretendFinished.
        GameWorld.Self.Data.statsData = new GlobalStats();
        assembler.WholeCar.PretendFinished();
        Assert.True(assembler.IsAssembledPlaceID("wheel fl"));
        Assert.Equal((0, 0, 0), (GameWorld.Self.Data.statsData.wheelsAssembled, GameWorld.Self.Data.statsData.doorsInstalled, GameWorld.Self.Data.statsData.carsAssembled));
    }

    [Fact]
    public void AWheelComesOffIntoTheHandsAndGoesBackToItsGhostWhenItIsBalanced()
    {
        MainCarPart wheel = assembler.GetCurrentPart("wheel fl")!;
        StandBefore(wheel.Transform);
        Press(ECommand.Uninstall);
        Assert.Same(wheel, player.state.HeldPart);

        wheel.ghost.ShowPossible(toggleOriginal: false);
        StandBefore(wheel.ghost.Transform);
        Assert.Equal("prompt_wheel_not_balanced", player.state.mainNeed?.Text);
        // Install is offered even while the wheel is unbalanced, so the check inside Press passes.
        // The refusal shows only in the need and in the wheel staying in his hands.
        Press(ECommand.Install);
        Assert.Same(wheel, player.state.HeldPart);

        wheel.Flags.isBalanced = true;
        // The need was worked out before the flag changed, so some frames must run before it can
        // be gone.
        Run(20);
        Assert.Null(player.state.mainNeed);
        Press(ECommand.Install);
        Assert.Null(player.state.HeldPart);
        Assert.True(wheel.Flags.IsInstalled);
        Assert.False(assembler.IsAssembledPlaceID("wheel fl")); // its bolts are loose
        Assert.Empty(test.Log);
    }

    [Fact]
    public void AMirrorClicksInAndNeedsNoWrench()
    {
        MainCarPart mirror = assembler.GetCurrentPart("mirror l")!;
        StandBefore(mirror.Transform);
        Press(ECommand.Uninstall);
        mirror.ghost.ShowPossible(toggleOriginal: false);
        StandBefore(mirror.ghost.Transform);
        Press(ECommand.Install);
        // One press is enough for the place to count as fully installed, whereas the wheel in the
        // test above is in place after its press but still has loose bolts.
        Assert.True(assembler.IsFullInstalledPlaceID("mirror l"));
    }

    /// <summary>Older saves have a radio there that went in too early.</summary>
    [Fact]
    public void ALooseDashboardIsTightenedWithTheRadioInIt()
    {
        MainCarPart dashboard = assembler.GetCurrentPart("dashboard")!;
        foreach (string place in (string[])["steering wheel", "dashboard"]) assembler.SetUninstalled(place);
        assembler.SetInstalled("dashboard", dashboard.ID);
        // This goes in while the dashboard is only set in place and not tightened, which is the
        // state that such a save brings along.
        assembler.SetInstalled("mus_controls", "mus_controls");
        // Set by hand, with no frame run afterwards, so both questions below are answered for the
        // dashboard without aiming at it. The radio must not stand in the way of tightening, but
        // it must come out before the dashboard does.
        player.state.entLookAt = dashboard;
        Assert.NotEqual("must remove", player.Building.NeededToTighten()?.Text);
        Assert.Equal(new Need("must remove", "mus_controls"), player.Building.NeededToRemove());
    }

    [Fact]
    public void NothingComesOffACarThatDrivesByOneShortPress()
    {
        MainCarPart mirror = assembler.GetCurrentPart("mirror l")!;
        StandBefore(mirror.Transform);
        Assert.True(assembler.CanDrive);
        // A single input with no key held down. Press(ECommand.Uninstall) holds F for 60 frames
        // instead, and only that takes the mirror off a car that can drive.
        player.OnAltCommandInput();
        Run(60);
        Assert.Null(player.state.HeldPart);
        Press(ECommand.Uninstall);
        Assert.Same(mirror, player.state.HeldPart);
    }

    [Theory]
    [InlineData("door fl")]
    [InlineData("bumper front")]
    public void WhatHangsOrSnapsInWantsASecondPushAndNoWrench(string place)
    {
        MainCarPart part = assembler.GetCurrentPart(place)!;
        // Hand and assembler are told separately: PutIntoHand fills the hands and SetUninstalled
        // empties the place. Together they stand for a part that was taken off, without going
        // through its needs or bolts.
        player.Hands.PutIntoHand(part);
        assembler.SetUninstalled(place);
        part.ghost.ShowPossible(toggleOriginal: false);
        StandBefore(part.ghost.Transform);
        Press(ECommand.Install);
        // After the first push the part is in but its place does not count as fully installed. The
        // second push comes as EnterScrewing although he has no wrench; it clears WantsPush and
        // brings the part to its exact installed position.
        Assert.True(part.WantsPush);
        Assert.False(assembler.IsFullInstalledPlaceID(place));
        Press(ECommand.EnterScrewing);
        Assert.Equal((false, true, part.heldPart.GetWorldInstalledPosition()), (part.WantsPush, assembler.IsFullInstalledPlaceID(place), part.Transform.Position));
    }

    [Fact]
    public void WhatHeCarriesShowsBeforeAllElseAndThrowsAShadowOnlyWhereItLies()
    {
        MainCarPart wheel = assembler.GetCurrentPart("wheel fl")!;
        List<MeshView> views = [];
        wheel.Object.GetInTree(views);
        // Views that cast no shadow to begin with are left out, since the last check wants a
        // shadow from each view in the list once the wheel is dropped.
        views.RemoveAll(static view => !view.CastsShadow);
        StandBefore(wheel.Transform);
        Press(ECommand.Uninstall);
        Run(60);
        Assert.All(views, static view => Assert.Equal((true, false), (view.IsBeforeAll, view.CastsShadow)));
        player.Hands.CommandDrop();
        Run(10);
        Assert.All(views, static view => Assert.Equal((false, true), (view.IsBeforeAll, view.CastsShadow)));
    }

    [Fact]
    public void AMirrorComesOffBeforeItsDoorAndGoesOnThereInsteadOfOpeningIt()
    {
        (MainCarPart door, MainCarPart mirror) = (assembler.GetCurrentPart("door fl")!, assembler.GetCurrentPart("mirror l")!);
        StandBefore(door.VisualCenter!);
        Assert.Equal(new Need("must remove", "mirror l"), player.state.otherNeed);
        // Uninstall is still offered while the mirror is in the way, so Press passes its own
        // check. That the door stays installed is what shows the refusal.
        Press(ECommand.Uninstall);
        Assert.True(door.Flags.IsInstalled);

        StandBefore(mirror.Transform);
        Press(ECommand.Uninstall);
        mirror.ghost.ShowPossible(toggleOriginal: false);
        SceneObject beside = test.Add("beside the mirror");
        // A point 60 percent of the way from the mirror's ghost to the middle of the door, so
        // nearer to the door. If the two are 1 apart, he looks 0.6 from the ghost and 0.4 from the
        // door, and fitting must still win over opening.
        beside.Transform.Position = Vector3.Lerp(mirror.ghost.Transform.Position, door.VisualCenter!.Position, 0.6f);
        StandBefore(beside.Transform);
        Press(ECommand.Install);
        Assert.True(mirror.Flags.IsInstalled);
        Assert.False(door.Flags.isOpen);
    }

    [Theory]
    [InlineData(1.05f, -1.4f)]
    [InlineData(1.3f, -1.8f)]
    [InlineData(1.6f, -2.2f)] // beside his own door
    public void ABatteryFitsForWhoeverLooksRoughlyThere(float aside, float behind)
    {
        MainCarPart battery = assembler.GetCurrentPart("battery")!;
        // Read before the battery goes into his hands, because its transform moves along with it.
        Vector3 place = battery.Transform.Position;
        player.car!.Doors.hood!.SetOpenAngle(open: true);
        player.Hands.PutIntoHand(battery);
        assembler.SetUninstalled("battery");
        battery.ghost.ShowPossible(toggleOriginal: false);
        player.SetPoint(new Vector3(-aside, 0, place.Z + behind), Quaternion.Identity);
        Run(3);

        // The exact line from his eyes to the battery, and a level direction at right angles to
        // it, along which the gaze is then shifted.
        Vector3 eyes = player.Eyes.GetRay().From, way = Vector3.Normalize(place - eyes), right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
        // Shifts the gaze sideways and down by far. The sum of the two unit vectors has length √2,
        // hence the division. At 0.2 the gaze is at most about 11.5 degrees off the battery, and
        // the ghost must still be what is meant.
        foreach (float far in new[] { 0, 0.1f, 0.2f })
            Assert.IsType<CarPartGhost>(player.Eyes.WhatIsMeantAt(eyes, Vector3.Normalize(way + far * (right - Vector3.UnitY) / MathF.Sqrt(2)))?.Entity);
    }

    /// <summary>From beside the nose he looks at its far end as well.</summary>
    [Theory]
    [InlineData(-0.7f)]
    [InlineData(0.7f)]
    public void ABumperGoesOnWhicheverEndOfItHeLooksAt(float end)
    {
        MainCarPart bumper = assembler.GetCurrentPart("bumper front")!;
        SceneObject looked = test.Add("end of the bumper");
        // Keeps the height and depth of the point one aims at on the fitted bumper and changes
        // only X. The player stands at X = -1.1, so -0.7 is the near end, 0.4 away across the car,
        // and 0.7 the far one, 1.8 away.
        looked.Transform.Position = bumper.heldPart.GetWorldInstalledAimPosition() with { X = end };
        player.Hands.PutIntoHand(bumper);
        assembler.SetUninstalled("bumper front");
        bumper.ghost.ShowPossible(toggleOriginal: false);
        player.SetPoint(new Vector3(-1.1f, 0, looked.Transform.Position.Z - 0.6f), Quaternion.Identity);
        player.Head.FocusOn(looked.Transform, 20);
        Run(90);
        Assert.Equal((ECommand.Install, null), (player.state.mainCommand, player.state.wayThere));
    }

    /// <summary>Though he looks at a door.</summary>
    [Theory]
    [InlineData("windshield", -0.4f, 0.1f)]
    [InlineData("rear window", 0.4f, -0.1f)]
    public void WhoeverBringsAWindowFitsItAndOpensNoDoor(string id, float ahead, float aside)
    {
        MainCarPart window = assembler.GetCurrentPart(id)!;
        MeshView glass = window.Object.GetInTree<MeshView>()!;
        // The middle of the glass in the world, taken while the window is still fitted. Once it is
        // in his hands, the same sum would give a point in front of him.
        Vector3 place = glass.Transform.PointToWorld(glass.Mesh!.Bounds.Center);
        player.Hands.PutIntoHand(window);
        assembler.SetUninstalled(id);
        window.ghost.ShowPossible(toggleOriginal: false);
        player.SetPoint(new Vector3(-1.4f, 0, place.Z + ahead), Quaternion.Identity);
        Run(3);

        Vector3 eyes = player.Eyes.GetRay().From, way = Vector3.Normalize(place - eyes), right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
        // Shifts the gaze by 0.1 to one side and by 0.1 down, as the cross product points up.
        // Together that is about 0.14, or some 8 degrees away from the middle of the glass.
        Assert.IsType<CarPartGhost>(player.Eyes.WhatIsMeantAt(eyes, Vector3.Normalize(way + aside * right - 0.1f * Vector3.Cross(way, right)))?.Entity);
    }

    [Theory]
    [InlineData("fender fl", 1.6f, 1.3f, "→ command_go_round")]
    [InlineData("trunk", 0.4f, -6.5f, "command_step_closer")]
    [InlineData("windshield", 0.5f, 6, "command_step_closer")]
    [InlineData("wheel fl", -0.3f, 3, "→ command_go_round")] // the nose is between
    [InlineData("wheel fr", 0.55f, 3.3f, "← command_go_round")]
    public void WhoeverSeesWhereItGoesReadsWhyNoKeyFitsItYet(string id, float x, float z, string way)
    {
        MainCarPart part = assembler.GetCurrentPart(id)!;
        player.Hands.PutIntoHand(part);
        assembler.SetUninstalled(id);
        part.ghost.ShowPossible(toggleOriginal: false);
        // Keeps the balance from being a reason of its own for the wheel rows, so that only
        // distance and way are left to explain why nothing can be fitted.
        part.Flags.isBalanced = true;
        player.SetPoint(new Vector3(x, 0, z), Quaternion.Identity);
        player.Head.FocusOn(part.ghost.Transform, 20);
        Run(90);
        // Arrow and text are joined so that one string checks both. Where there is no arrow, as
        // for a step closer, a null adds nothing and the text stands alone.
        Assert.Equal((ECommand.None, true, way), (player.state.mainCommand, player.state.isTooFar, player.state.wayThere?.Arrow + player.state.wayThere?.Text));
    }

    [Fact]
    public void WhoeverReachesForSomethingAFewStepsAwayGoesThereAndHasIt()
    {
        MainCarPart lamp = assembler.GetCurrentPart("light fl")!;
        assembler.SetUninstalled("light fl");
        lamp.SetUninstalledState();
        // The lamp lies at X = -6 and he stands at -2.4, so they are 3.6 apart: too far to reach,
        // near enough to walk to.
        lamp.heldPart.PlaceAsDetached(new Vector3(-6, 0.3f, 0), Quaternion.Identity);
        player.SetPoint(new Vector3(-2.4f, 0, 0), Quaternion.Identity);
        player.Head.FocusOn(lamp.Transform, 20);
        Run(90);
        Assert.True(player.state.isTooFar);
        // One input has to do for both the walk and the grab, and the 60 frames after it, one
        // second, have to be enough for them.
        player.OnMainCommandInput();
        Run(60);
        Assert.Same(lamp, player.state.HeldPart);
    }

    [Fact]
    public void AThingSaysItselfWhatCanBeDoneWithItAndWantsEmptyHands()
    {
        SceneObject place = test.Add("radio");
        place.Transform.Position = new Vector3(6, 1.2f, 0);
        place.Add(new SphereCollider { Radius = 0.2f });
        Radio radio = place.Add(new Radio { main = new Offer { word = "louder" }, other = new Offer { word = "quieter" } });
        StandBefore(place.Transform);
        Assert.Equal(("louder", "quieter"), (player.state.mainOffer?.word, player.state.otherOffer?.word));
        // The second button takes 1 off and the two presses after it add 1 each: 0 - 1 + 2 = 1.
        // The sum would differ if a press were lost or counted twice.
        player.OnAltCommandInput();
        Run(10);
        Press(ECommand.Use);
        Press(ECommand.Use);
        Assert.Equal(1, radio.Volume);

        MainCarPart wheel = assembler.GetCurrentPart("wheel fl")!;
        StandBefore(wheel.Transform);
        Press(ECommand.Uninstall);
        StandBefore(place.Transform);
        // With the wheel in his hands neither offer of the radio is left: the first button does
        // nothing and the second one drops the wheel.
        Assert.Equal((ECommand.None, ECommand.Drop), (player.state.mainCommand, player.state.otherCommand));
    }

    [Fact]
    public void OneLookAtTheBalancerIsEnoughForAWheel()
    {
        WheelBalancerSlot shaft = test.Stage.Content.Template("workshop/props/balancer").Spawn<WheelBalancerControls>()!.wheelBalancerSlot;
        // The slot sits somewhere below the machine, so the whole machine is moved and turned and
        // the slot comes along.
        Transform machine = shaft.Object.GetUpwards<WheelBalancerControls>()!.Transform;
        (machine.Position, machine.WorldAngles) = (new Vector3(6, 0, 0), new Vector3(0, 180, 0));
        MainCarPart wheel = assembler.GetCurrentPart("wheel fl")!;
        StandBefore(wheel.Transform);
        Press(ECommand.Uninstall);

        StandBefore(shaft.Transform);
        Press(ECommand.AttachWheelToBalancer);
        // While the wheel sits on the shaft, the second button gives it back into his hands.
        player.OnAltCommandInput();
        Run(60);
        Assert.Same(wheel, player.state.HeldPart); // he may think better of it
        Press(ECommand.AttachWheelToBalancer);
        Assert.Equal((ECommand.Use, shaft.main), (player.state.mainCommand, player.state.mainOffer));
        // Sets the result directly instead of working the machine. The first button then changes
        // from Use, the slot's own offer, to Grab.
        wheel.Flags.isBalanced = true;
        Run(20);
        Press(ECommand.Grab);
        Assert.Same(wheel, player.state.HeldPart);
    }

    [Theory]
    [InlineData("wheel fl")]
    [InlineData("battery")] // its cables do not count
    [InlineData("valve cover")]
    [InlineData("bumper front")]
    [InlineData("grille")]
    [InlineData("hood")]
    public void BothHandsReachAPartWhereItIsHeld(string place)
    {
        // The grip is worked out from the part and its held pose alone, so nothing has to be put
        // into his hands and no frame has to run.
        MainCarPart part = assembler.GetCurrentPart(place)!;
        (HandGrip left, HandGrip right) = HandGrip.On(part.Object, part.heldPart.heldPosition, part.heldPart.heldAngles, part.heldPart.heldScale)!.Value;
        // Needed because the check below picks the shoulder, at X = 0.18 or -0.18, by the sign of
        // each hand's own X. Hands that had changed sides would pass it unnoticed.
        Assert.True(left.Place.X < right.Place.X);
        // His shoulders come along.
        foreach (Vector3 hand in new[] { left.Place, right.Place })
            Assert.InRange(Vector3.Distance(hand, new Vector3(MathF.Sign(hand.X) * 0.18f, -0.29f, 0.14f)), 0.2f, LengthOfArm);
    }

    [Theory]
    [InlineData("bumper front", true)]
    [InlineData("axle rear", true)]
    [InlineData("grille", true)]
    [InlineData("windshield", true)]
    [InlineData("hood", false)] // it lies on the fingers
    [InlineData("fender fl", false)]
    public void FistsCloseRoundWhatIsThinEnough(string place, bool isGripped)
    {
        MainCarPart part = assembler.GetCurrentPart(place)!;
        (HandGrip left, HandGrip right) = HandGrip.On(part.Object, part.heldPart.heldPosition, part.heldPart.heldAngles, part.heldPart.heldScale)!.Value;
        // A hand is either a fist or lies below the part, and both hands do the same: a bumper
        // gives two fists, a hood two hands below.
        Assert.Equal((isGripped, isGripped, !isGripped, !isGripped), (left.IsFist, right.IsFist, left.IsBelow, right.IsBelow));
    }

    [Theory]
    [InlineData("coolant tank")]
    [InlineData("washer tank")]
    public void ATankIsHeldByItsBodyAndNotByItsHose(string place)
    {
        MainCarPart part = assembler.GetCurrentPart(place)!;
        HeldCarPart held = part.heldPart;
        (HandGrip left, HandGrip right) = HandGrip.On(part.Object, held.heldPosition, held.heldAngles, held.heldScale, held.grip)!.Value;
        // The tank's place in the part's own space. The next step scales, turns and moves it by
        // the held pose, in that order, to find its X in front of the player.
        Vector3 neck = part.Transform.PointToLocal(part.Object.GetInTree<CarLiquidTank>()!.Transform.Position);
        float middle = (held.heldPosition + Vector3.Transform(neck * held.heldScale, Angles.ToRotation(held.heldAngles))).X;
        // The hands must be on either side of the tank and no more than 0.35 apart. A grip that
        // took in the hose as well could miss one or the other.
        Assert.InRange(middle, left.Place.X, right.Place.X);
        Assert.InRange(right.Place.X - left.Place.X, 0.05f, 0.35f);
    }

    [Fact]
    public void WhoeverLooksRoundAndWalksLeavesNoGarbage()
    {
        StandBefore(assembler.GetCurrentPart("wheel fl")!.Transform);
        // A first round outside the measurement, so that what is allocated only once does not
        // count against the second.
        LookRound();
        Assert.Equal(0, Allocated.By(LookRound));

        // Turns 60 frames one way and 60 back by the same amount, so the inputs cancel out and the
        // measured round starts out looking much as the first one did.
        void LookRound()
        {
            player.Legs.OnMoveInput(new Vector2(0, 0.5f));
            for (int i = 0; i < 120; i++)
            {
                player.Head.OnRotateInput(new Vector2(i < 60 ? 8 : -8, 0));
                Run(1);
            }
            player.Legs.OnMoveInput(Vector2.Zero);
        }
    }

    [Theory]
    [InlineData(false)] // as long as the button is held
    [InlineData(true)] // until it is pressed again: the finger is needed for aiming
    public void TheGunSpraysTheWantedColorAndOnlyThat(bool isTouched)
    {
        (PaintCanvas door, PaintGun gun) = StandWithGunBeforeDoor();
        test.Stage.Input.HasTouchScreen = isTouched;
        Run(20);
        Assert.NotEqual(ECommand.Use, player.state.mainCommand); // nobody has asked for it

        OrderMint(gun);
        Spray();
        Assert.True(door.AutoGetCoverage() > 0);
        // Only the wanted mint counts as coverage, so spraying another colour over it must bring
        // the figure back to 0.
        gun.SetSprayColor(new Color(0.75f, 0.12f, 0.1f));
        Spray();
        Assert.Equal(0, door.AutoGetCoverage());

        // Both ways take 42 frames. With a button the gun runs for the 40 in which it is held and
        // is off soon after. With touch, 2 frames start it, it runs on for 40 after the release,
        // and only another input stops it.
        void Spray()
        {
            Run(10);
            Assert.Equal((ECommand.Use, gun.main), (player.state.mainCommand, player.state.mainOffer));
            Hold(true);
            Run(isTouched ? 2 : 40);
            Hold(false);
            Run(isTouched ? 40 : 2);
            Assert.Equal(isTouched, gun.active);
            if (isTouched) player.OnMainCommandInput();
            Run(2);
            Assert.False(gun.active);
        }
    }

    [Theory]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(144)]
    public void PaintingTakesAsLongAtAnyFrameRate(int framesPerSecond)
    {
        (PaintCanvas door, PaintGun gun) = StandWithGunBeforeDoor();
        OrderMint(gun);
        Run(10);
        float seconds = 0;
        // Adds up stage time until the first coverage shows, and gives up at 2 seconds if none
        // does. The range allowed below means about 3 to 5 frames at 20 per second and 22 to 37 at
        // 144.
        for (Hold(true); door.AutoGetCoverage() == 0 && seconds < 2; seconds += 1f / framesPerSecond) test.Run(1, 1f / framesPerSecond);

        Assert.InRange(seconds, 0.15f, 0.26f);
    }

    sealed class Radio : Usable
    {
        public int Volume;

        public override void Use(PlayerController player) => Volume++;
        public override void UseOther(PlayerController player) => Volume--;
    }

    (PaintCanvas Door, PaintGun Gun) StandWithGunBeforeDoor()
    {
        List<PaintCanvas> canvases = [];
        Run(2);
        // Only the door is configured, so exactly one canvas is expected in the list, which
        // Assert.Single checks further down.
        assembler.Surfaces.AddPaintCanvasToAllParts([new PartPaintConfig { partId = "door fl" }], useBaseCarColor: false, Color.White, canvases);
        assembler.Surfaces.SetPartsPaintable(["door fl"], true, mint, canvases);
        PaintCanvas door = Assert.Single(canvases);
        // An empty object that carries the free spot on the door, because StandBefore wants a
        // Transform and not a point.
        SceneObject patch = test.Add("patch");
        Assert.True(door.FindOpenPatch(door.Transform.Position, out Vector3 place));
        patch.Transform.Position = place;
        StandBefore(patch.Transform);
        var gun = test.Stage.Content.Template("workshop/props/spray_gun").Spawn<PaintGun>()!;
        player.Hands.PickupProp(gun, gun.prop);
        Run(20);
        return (door, gun);
    }

    /// <summary>
    /// Without an order the gun is not offered for use. This sets the job, asks for the commands to
    /// be worked out again and loads the gun with the same colour. Callers must run some frames
    /// afterwards before the offer shows.
    /// </summary>
    void OrderMint(PaintGun gun)
    {
        assembler.Surfaces.SurfaceJob = new SurfaceJob(SurfaceWork.Paint, mint);
        player.state.forceDefineCommands = true;
        gun.SetSprayColor(mint);
    }

    void Hold(bool isDown) => test.Stage.Input.Hold(Key.E, isDown);

    /// <summary>
    /// Fails at once if the expected command is not on its button, then gives the input and runs 60
    /// frames, one second, for it to take effect. Uninstall is looked for on the second button only
    /// and is done by holding F throughout; any other command goes through one call for the first
    /// button.
    /// </summary>
    void Press(ECommand expected)
    {
        // Taking off is the second thing that one does to a car.
        bool isSecond = expected == ECommand.Uninstall;
        Assert.Equal(expected, isSecond ? player.state.otherCommand : player.state.mainCommand);
        if (!isSecond) player.OnMainCommandInput();
        test.Stage.Input.Hold(Key.F, isSecond);
        Run(60);
        test.Stage.Input.Hold(Key.F, false);
    }

    /// <summary>
    /// Puts him 1.3 farther out than the thing, on its own side of X = 0, at floor height. A thing
    /// at X = -0.8 puts him at -2.1. At exactly 0 the sign is 0 and he stands at the thing's own X.
    /// The 90 frames let his head turn there.
    /// </summary>
    void StandBefore(Transform thing)
    {
        player.SetPoint(thing.Position with { X = thing.Position.X + MathF.Sign(thing.Position.X) * 1.3f, Y = 0 }, Quaternion.Identity);
        player.Head.FocusOn(thing, 5);
        Run(90);
    }

    void Run(int frames) => test.Run(frames, 1f / 60);
}
