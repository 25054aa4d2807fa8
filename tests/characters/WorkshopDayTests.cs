/*
 * Runs whole stretches of play in the real game world without a window and checks what is left
 * afterwards. A test gives a script of steps to a PlayedGame, then reads or changes the running
 * world through GameWorld.Self and Stage.Current, and may go on with more steps. Play wraps this
 * in one game, and a test that calls it twice plays two games on the same save folder, so the
 * second shows what was kept. Time passes only while steps or RunFrames run, so a check made right
 * after a change still sees the old state.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Plays in the real workshop without a window, with the steps of a demo.</summary>
[Collection(TheWorld.Name)]
public sealed class WorkshopDayTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of this class for each test case, so each case has a random
    /// folder of its own and begins without saves. Games started one after another within a case
    /// share it, and that is how a next day is played.
    /// </summary>
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        // Directory.Delete throws when the folder is missing, so a case that never wrote anything
        // needs this question first. The delete is recursive, because the folder may hold files
        // and more folders by then.
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Fact]
    public void TheNextDayEverythingIsWhereThePlayerLeftIt()
    {
        (Vector3 Wheel, Vector3 Wrench) left = default;
        // The first day brings the wheel and the wrench to rest in known places and opens the
        // door. The four seconds at its end let what was dropped settle, or the places noted
        // afterwards would be those of things still falling.
        Play("""
            take "door fl"
            fit it
            take "battery"
            fit it
            take "wrench"
            tighten "battery"
            tighten "door fl"
            look at "door fl"
            press main
            walk to "wheel balancer"
            drop it
            take "wheel rr"
            walk to "door fr"
            drop it
            wait 4
            """, () =>
        {
            // This runs while the first game is still open. The local outlives that game, so the
            // second day can compare its own world with these numbers.
            left = Places();
            // The hood now lies 100 m off. The next day it has to be within 20 m of the wrench,
            // which stayed in the workshop, so the test passes only if somebody brought the hood
            // back in between.
            LostOnTheRoad.WarpTo(LostOnTheRoad.Transform.Position + new Vector3(100, 1, 0), Quaternion.Identity);
        });
        Play("""
            expect tight "battery"
            expect installed "door fl"
            expect open "door fl"
            wait 1
            """, () =>
        {
            (Vector3 wheel, Vector3 wrench) = Places();
            // A wheel that leans on something may settle a little.
            Assert.True(Vector3.Distance(left.Wheel, wheel) < 0.25f, $"the wheel lay at {left.Wheel}, now at {wheel}");
            Assert.True(Vector3.Distance(left.Wrench, wrench) < 0.1f, $"the wrench lay at {left.Wrench}, now at {wrench}");
            Assert.True(Vector3.Distance(wrench, LostOnTheRoad.Transform.Position) < 20, $"somebody has to fetch the hood from {LostOnTheRoad.Transform.Position}");
        });
    }

    [Fact]
    public void NoPlaceForLoosePartsIsInTheWayOfAMachine() => Play("wait 0.1", () =>
    {
        // The box begins 0.03 above the spawn point and is 0.4 high, so its middle is at 0.03 +
        // 0.2 = 0.23 and its top at 0.43. The gap at the bottom matters, since the filter takes
        // the ground layer too and a box on the floor would hit the floor itself.
        const float Knee = 0.4f, AboveFloor = 0.03f;
        Transform car = GameWorld.Self.assemblingScene!.carSpawnPoint;
        // One slot is enough: the test asks only whether the count is zero, and the slot gives the
        // message the name of one thing in the way.
        var found = new Collider[1];
        foreach (FloorArea area in GameWorld.Self.partsFloor.areas)
        {
            (Vector2 middle, Vector2 size) = ((area.from + area.to) / 2, area.to - area.from);
            // Areas are flat and measured from the car's spawn point, so the second number of a
            // corner is depth, not height. It goes into Z here, and the box gets the car's
            // rotation below for the same reason.
            Vector3 place = car.PointToWorld(new Vector3(middle.X, AboveFloor + Knee / 2, middle.Y));
            bool isFree = Stage.Current.Physics.OverlapBox(place, new Vector3(size.X, Knee, size.Y), car.Rotation, new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground), WithTriggers: false), found) == 0;
            Assert.True(isFree, $"{found[0]?.Object.Name} stands in {area}");
        }
    });

    /// <summary>Keys take the next piece by themselves; mouse and fingers point at one.</summary>
    [Fact]
    public void AThingInPiecesIsPutTogetherByPointingAtThem()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "start quest quest_weather"
            cheat "stand at 860 266 180"
            wait 0.5
            hold key W for 2
            wait 1.5
            """);
        // The walk in the script has to end at the machine with its own camera on. If that camera
        // is off, the projection below uses another view and the clicks say nothing about the
        // machine.
        AssembledProp machine = Stage.Current.Scenes.FindFirst<AssembledProp>()!;
        Assert.True(machine.VirtualCamera.Active);
        foreach (PropPartView piece in machine.Parts)
        {
            // Each piece is clicked where the current camera shows it. The position is worked out
            // anew for each one, because the view may have moved since the last click. The pointer
            // is reported before the button is pressed, so the press already finds it on the
            // piece.
            Vector3 seen = Stage.Current.Drawing.Camera!.ToScreen(piece.Transform.Position);
            Stage.Current.Input.ReportPointer(new Vector2(seen.X, seen.Y), default);
            game.Do("press key LeftButton");
            Assert.True(piece.IsInstalled, piece.Object.Name);
        }
        // After the last piece the machine has to give the view back by itself; no step here
        // leaves it.
        Assert.False(machine.VirtualCamera.Active);
    }

    [Fact]
    public void WhoeverTapsThroughATalkHasTakenNoJobUntilHePauses()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "finish quest quest_bread"
            wait 0.5
            cheat "talk with npc_timm"
            wait 0.5
            """);
        // Sixty taps a quarter of a second apart are 15 seconds of hurried pressing, and the job
        // must still be open after them. The slow taps that follow are the counterpart: up to 16
        // with 1.5 seconds after each have to lead to the same job, so the first check cannot pass
        // just because the talk never offers it.
        for (int i = 0; i < 60; i++) Tap(0.25f);
        Assert.False(GameWorld.Self.questSystem!.IsQuestStarted("quest_crates"));
        for (int i = 0; i < 16; i++) Tap(1.5f);
        Assert.True(GameWorld.Self.questSystem.IsQuestStarted("quest_crates"));

        static void Tap(float seconds)
        {
            Stage.Current.Interface.Focus.Press(InterfaceKey.Use);
            // The press comes first and the time after it, so the argument is the pause before the
            // next tap: 0.25 gives 15 frames and 1.5 gives 90.
            Stage.Current.RunFrames((int)(seconds * 60), 1f / 60);
        }
    }

    /// <summary>
    /// The extra presses come at uneven gaps around the end of the last bolt, where one of them
    /// could easily reach the door instead. The main press at the end has to open that door;
    /// without it, the door could stay closed merely because he stands where it cannot be opened.
    /// </summary>
    [Fact]
    public void WhoeverPressesOnceTooOftenForTheLastBoltOpensNoDoor() => Play("""
        take "door fl"
        fit it
        tighten "door fl"
        wait 0.1
        press key E
        wait 0.05
        press key E
        wait 0.6
        press key E
        wait 0.3
        press key E
        wait 1
        expect closed "door fl"
        press main
        expect open "door fl"
        """, () => { });

    [Theory]
    [InlineData(Key.E)]
    [InlineData(Key.LeftButton)]
    [InlineData(Key.South)]
    [InlineData(null)] // a finger
    public void WhoeverHoldsOnTightensOneBoltAfterTheOtherAndWhoeverTapsOnlyOne(Key? key) => Play("""
        take "fender fl"
        fit it
        look at "fender fl"
        press main
        wait 1
        """, () =>
    {
        // Wheel finds the part at any place of the car, so it serves for a fender as well. The
        // cast fails the test at once if that part has no screws.
        var fender = (CarPartWithScrews)Wheel("fender fl");
        // The pointer goes to the last screw of the list, and stays there for both holds. The
        // short one must tighten a single screw, and the long one has to go on through the others
        // without the pointer being moved.
        Vector3 seen = Stage.Current.Drawing.Camera!.ToScreen(fender.Screws[^1].Transform.Position);
        var place = new Vector2(seen.X, seen.Y);
        Stage.Current.Input.ReportPointer(place, default);
        // A tenth of a second is 6 frames with the key down. Assert.Single with a condition
        // demands exactly one match, so a tap that tightens none fails just as one that tightens
        // two.
        Hold(0.1f);
        Assert.Single(fender.Screws, static screw => screw.isInstalled);
        // 210 frames with the key down have to finish the fender. After that the player must be
        // able to walk again, so the view of the screws has closed too.
        Hold(3.5f);
        Assert.True(fender.GetState());
        Assert.True(GameWorld.Self.player!.DoMove);

        // Holds for the given time and then lets a second pass with nothing pressed, so that a
        // turn already begun can end before the checks. Without a key the same place is pressed as
        // pointer 0 of the interface, which is how the finger gets in; the release has to take the
        // same way as the press.
        void Hold(float seconds)
        {
            if (key is { } down) Stage.Current.Input.Hold(down, true);
            else Stage.Current.Interface.Pointers.Press(0, place);
            Stage.Current.RunFrames((int)(seconds * 60), 1f / 60);
            if (key is { } up) Stage.Current.Input.Hold(up, false);
            else Stage.Current.Interface.Pointers.Release(0, place);
            Stage.Current.RunFrames(60, 1f / 60);
        }
    });

    [Fact]
    public void WhoeverIsHelpedWithHisBoltsComesBackFromThemByHimself() => Play("""
        take "fender fl"
        fit it
        look at "fender fl"
        press main
        wait 1
        """, () =>
    {
        PlayerController player = GameWorld.Self.player!;
        // He must be held at the bolts first. Otherwise the last check would be true from the
        // start and prove nothing about his coming back.
        Assert.False(player.DoMove);
        // The bolts are finished past the player, without any input of his. He then has 120
        // frames, two seconds, to notice that there is nothing left to tighten and to walk freely
        // again.
        player.assembler!.Bolts.Finish(Wheel("fender fl"));
        Stage.Current.RunFrames(120, 1f / 60);
        Assert.True(player.DoMove);
    });

    [Fact]
    public void WhoeverTakesAPartTooEarlyReadsSoAtOnceAndIsNotSentToTheCarWithIt() => Play("""
        take "subwoofer"
        """, () =>
    {
        IWorkplace place = GameWorld.Self.workplace!;
        // The step only takes the part and nothing waits after it, so the guide must already point
        // elsewhere than at the car by the time that step is over.
        Assert.NotEqual(GameWorld.Self.assemblingScene!.help!.focusAtPoint, place.Next);
    });

    /// <summary>
    /// The order of the steps is the test: each marker depends on what has just been done or picked
    /// up. In the middle the part in hand is asked directly what it lacks, while the lift is still
    /// down; the same need would be gone after the next step. The coolant is measured only at the
    /// end, when driving the lift up and changing parts could have disturbed it.
    /// </summary>
    [Fact]
    public void WhoeverTakesTheCoolantIsLedToTheNewTankAndWhatBelongsBelowTheCarIsFittedFromThere() => Play("""
        take "coolant tank"
        fit it
        tighten "coolant tank"
        take "canister antifreeze"
        expect marker "Pour it in"
        look at "coolant tank"
        press main
        wait 1
        twist off the caps
        pour to the end
        wait 1
        drop it
        take "suppressor"
        expect marker "Raise the lift"
        """, static () => Assert.Equal(new Need("step_raise_lift"), GameWorld.Self.player!.Building.NeededToFit()), """
        raise the lift
        expect marker "Fit the muffler"
        fit it
        tighten "suppressor"
        take "bumper back"
        expect marker "Lower the lift"
        """, () => Assert.True(GameWorld.Self.mainCarView!.Tanks.tankAntiFreeze!.amount01 > 0.8f));

    [Fact]
    public void WhoeverFitsWhatHeLikesIsLedToWhatLiesNearHim() => Play("""
        wait 1
        expect marker "Pick up the battery"
        take "bumper back"
        fit it
        tighten "bumper back"
        wait 1
        """, static () =>
    {
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        // Distances from the player to the part of each place that is still open, nearest first.
        // The part the guide names may be any of about the nearest third, because it need not be
        // the very nearest: with 30 open places the limit is ways[10], the eleventh. At least one
        // place has to be open, or there is no ways[0].
        float[] ways = [.. car.Container.partsConfig.sequence.Where(place => !car.IsInstalledPlaceId(place)).Select(place => WayTo(car.GetCurrentPart(place)!)).Order()];
        Assert.InRange(WayTo(car.Container.nextPartToAssemble!), ways[0], ways[ways.Length / 3]);

        static float WayTo(MainCarPart part) => Vector3.Distance(GameWorld.Self.player!.Transform.Position, part.Transform.Position);
    });

    /// <summary>
    /// The first fender is tightened by hand, in the rhythm of the wrench. For the second the
    /// script only fits it and waits, so screws that turn can come from nothing but what he learned
    /// at the first.
    /// </summary>
    [Fact]
    public void TheSecondFenderIsTightWithoutAnotherPress() => Play("""
        take "fender fl"
        fit it
        swing the wrench at "fender fl"
        take "fender fr"
        fit it
        wait 1.5
        """, static () =>
    {
        Assert.True(GameWorld.Self.mainCarView!.Assembler!.IsFullInstalledPlaceID("fender fr"));
        Assert.True(GameWorld.Self.player!.DoMove);
    });

    /// <summary>He has learned to press for each bolt, and these go in by themselves.</summary>
    [Fact]
    public void APressTooManyAtKnownBoltsPicksNothingUpAndTheNextOneDoes()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            take "fender fl"
            fit it
            swing the wrench at "fender fl"
            take "fender fr"
            fit it
            """);
        PlayerController player = GameWorld.Self.player!;
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        MainCarPart near = car.GetCurrentPart("wheel fr")!;
        // The wheel is put 0.9 m ahead of him as something to grab. Without it the press after the
        // last screw would pick up nothing in any case, and the first check would be empty.
        near.WarpTo(player.rotatable.Position + 0.9f * player.rotatable.Forward, Quaternion.Identity);
        // A kinematic body is not pulled down by gravity, so the wheel stays before his eyes
        // however long the screws take. A part without a body is left as it is.
        near.heldPart.rb?.Motion = Motion.Kinematic;
        while (!car.IsFullInstalledPlaceID("fender fr")) game.Do("wait 0.05");
        // This is the press too many, sent as soon as the fender is found tight; the loop before
        // it looks every 0.05 seconds. It has to be swallowed. The next press, some 0.8 seconds
        // later, must take the very wheel that lay there all along.
        game.Do("press key E\nwait 0.1");
        Assert.Null(player.state.entHeldMain);
        game.Do("wait 0.7\npress main\nwait 0.3");
        Assert.Equal(near, player.state.entHeldMain);
    }

    [Fact]
    public void WhatIsSaidToBeMissingComesNext()
    {
        using var game = new PlayedGame(folder);
        PlayerController player = GameWorld.Self.player!;
        game.Do("""
            take "canister antifreeze"
            wait 0.5
            """);
        // A canister in hand has no use yet, and what is missing must be named by its place. The
        // script then drops it and expects the guide to go for that same part, so the words and
        // the marker have to agree.
        Assert.Equal(new Need("must install", "coolant tank"), player.state.mainNeed);
        game.Do("""
            drop it
            expect marker "Pick up the coolant tank"
            given 6 parts on the car
            expect marker "Pick up the dashboard"
            """);
        player.Seat.CommandSitIntoCar();
        game.Do("wait 1");
        // Sitting in an unfinished car has to raise a need; Value throws when there is none.
        string missing = player.state.mainNeed!.Value.Part;
        // The guide wanted the dashboard before he sat down. The missing part has to be another
        // one, or the last check would hold even if the guide had taken no notice of what he read
        // in the car.
        Assert.NotEqual("dashboard", missing);
        player.Seat.CommandExitCar();
        game.Do("wait 0.5");
        Assert.Equal(missing, GameWorld.Self.mainCarView!.Assembler!.Container.nextPartToAssemble!.PlaceID);
    }

    [Fact]
    public void WhatThePlayerDoesIsHeardAndCounted()
    {
        List<Happening> heard = [];
        // The listener is added in the first look, after the world exists and before anything is
        // picked up. The second look removes it before it checks, so the list no longer changes.
        // Both times the method of the same list is named, and delegates compare by target and
        // method, so the removal finds it.
        Play("wait 0.1", () => GameWorld.Self.happenings.Heard += heard.Add, """
            take "battery"
            fit it
            take "wrench"
            tighten "battery"
            """, () =>
        {
            GameWorld.Self.happenings.Heard -= heard.Add;
            Assert.Equal(["battery", "wrench"], heard.Where(one => one.What == What.PickedUp).Select(one => one.Subject));
            // Exactly one equal happening: a battery that is reported as finished twice fails here
            // too.
            Assert.Single(heard, new Happening(What.PartFinished, "battery", "", 1));
            int bolts = heard.Count(one => one.What == What.BoltTightened);
            Assert.True(bolts > 0);
            // Two ways of counting have to agree: the events heard in this game, and the number
            // the game keeps for its statistics. They can be equal only because the game started
            // in an empty folder, without screws from an earlier day.
            Assert.Equal(bolts, GameWorld.Self.Data.statsData.screwsInstalled);
        });
    }

    [Fact]
    public void TheSettingsHaveTheMouseInACarTooAndGiveItBack() => Play("wait 0.1", () => GameWorld.Self.player!.Seat.CommandSitIntoCar(), """
        wait 1
        key back
        wait 0.5
        """, () =>
    {
        // In the car the pointer is captured for looking round, so the settings must free it, and
        // leaving them must capture it again. Five frames pass in between, because the return
        // takes effect while the game runs.
        Assert.False(Stage.Current.Input.CapturesPointer);
        GameWorld.Self.sm!.ReturnToAnyPrevious();
        Stage.Current.RunFrames(5, 1f / 60);
        Assert.True(Stage.Current.Input.CapturesPointer);
        Assert.False(GameWorld.Self.player!.DoMove); // he still sits
    });

    /// <summary>With all its wheels it rolls off, and without one of them it stays on the arms.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("""take "wheel rl" """)]
    public void WhoeverGetsIntoALiftedCarIsLetDownWithIt(string before)
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "finish car"
            wait 1
            """);
        // The height of the finished car on the floor is the zero for what follows. Measured as a
        // difference, the checks hold wherever the floor of the workshop lies.
        float floor = HeightOfCar;
        // In the first case the step before is blank and the car keeps its wheels. In the second a
        // wheel is taken off before the lift goes up, so he comes to the car with it in his hands.
        game.Do($"{before}\nraise the lift");
        PlayerController player = GameWorld.Self.player!;
        // The wheel of the second case has to be out of his hands before he gets in. With nothing
        // held this leaves the first case as it was.
        player.Hands.ForceDropEverythingInHands(null);
        // The lift must really have carried the car up, or its being down again after he got in
        // would mean nothing.
        Assert.InRange(HeightOfCar - floor, 1.7f, 1.9f);
        player.Seat.CommandSitIntoCar();
        game.Do("wait 3");
        Assert.True(player.state.flags.IsInCar);
        // Within three seconds of his getting in the car is back to within 0.1 of where it began.
        // The same is asked again after he got out, so it may not rise with the lift once he has
        // left it.
        Assert.InRange(HeightOfCar - floor, -0.1f, 0.1f);
        player.Seat.CommandExitCar();
        game.Do("wait 1");
        Assert.InRange(HeightOfCar - floor, -0.1f, 0.1f);
        Assert.True(GameWorld.Self.assemblingScene!.liftView!.isLoweredAllTheWay);
    }

    [Fact]
    public void BetweenHisOpenDoorAndHisCarNobodyIsCaught()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "finish car"
            wait 1
            """);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        // The door stands out into the way he is about to walk, and has a second to swing fully
        // open before he is put there.
        car.Doors.OpenDriverDoor();
        game.Do("wait 1");
        // He starts beside the car, at 1.12 to its left and 0.4 behind its middle, facing the way
        // it faces. Two seconds of walking must bring him past Z = 1.5 in the car's own measure,
        // which he cannot reach if the door holds him.
        player.SetPoint(car.Transform.PointToWorld(new Vector3(-1.12f, 0, -0.4f)), car.Transform.Rotation);
        game.Do("hold key W for 2");
        Assert.InRange(car.Transform.PointToLocal(player.Transform.Position).Z, 1.5f, 10);
    }

    [Fact]
    public void ACarOnTheRoadHasLeftTheWorkshopAndItsLift() => Play("take \"suppressor\"", () =>
    {
        CarView car = GameWorld.Self.mainCarView!;
        Assert.True(car.State.isInsideGarage);
        // The car is moved by its transform alone and no frame is run, so the player's two late
        // frames called by hand have to be enough to find that it has left the workshop.
        car.Transform.Position += Vector3.UnitZ * 20;
        PlayerController player = GameWorld.Self.player!;
        for (int i = 0; i < 2; i++) player.LateFrame(0);
        Assert.False(car.State.isInsideGarage);
        // The same part asks for step_raise_lift when the car is in the workshop. Out here it asks
        // him to crouch instead, and once he does so nothing is missing any more, so no need for
        // the lift may be left over.
        Assert.Equal(new Need("step_crouch"), player.Building.NeededToFit()); // nobody reaches through a car
        player.state.flags.IsCrouching = true;
        Assert.Null(player.Building.NeededToFit());
    });

    [Fact]
    public void BennoDoesNotHammerWhereThePlayerTightensABumper() => Play("""
        wait 0.1
        cheat "finish car"
        wait 1
        """, static () =>
    {
        CarView car = GameWorld.Self.mainCarView!;
        MainCarPart bumper = car.Assembler!.GetCurrentPart("bumper front")!;
        // The bumper is taken off by the game's own calls. TryUninstall loosens it from its place,
        // and PlaceAsDetached with kinematic off then leaves it to physics, as a part lying about.
        Assert.True(car.Assembler.TryUninstall(bumper));
        car.Assembler.Looks.PlaceAsDetached(bumper, kinematic: false);
    }, """
        take "bumper front"
        fit it
        """, static () =>
    {
        (CarView car, PlayerController player, AssistantAI benno) = (GameWorld.Self.mainCarView!, GameWorld.Self.player!, GameWorld.Self.assistantAI!);
        // The bumper is fitted but not yet tight at this point. That is the state in which the
        // helper has to keep away, so the test makes sure of it first.
        Assert.NotNull(player.Building.LooseOne);
        var nose = new Vector3(0, 0.5f, 2);
        // The dent gives the helper a reason to come to the nose, just where the player is at
        // work. Without it his staying away would show nothing.
        car.Quorv.Damage!.Hit(new Bounds(nose, nose), force: 0.6f);
        float nearest = float.MaxValue;
        // 400 times 3 frames are 20 seconds, looked at every 0.05 seconds. The nearest distance of
        // the whole time counts, so one short visit fails the test as well. It is measured to the
        // nose with its height set to 0 in the car's measure, since the helper's own position is
        // that of his feet.
        for (int i = 0; i < 400; i++)
        {
            Stage.Current.RunFrames(3, 1f / 60);
            nearest = MathF.Min(nearest, Vector3.Distance(benno.Transform.Position, car.Transform.PointToWorld(nose with { Y = 0 })));
        }
        Assert.True(nearest > 2, $"he comes as near as {nearest:0.0} m");
        // The dent must still be there. If it had gone some other way, he would have had no reason
        // to come.
        Assert.True(car.Quorv.Damage.IsDented);
    });

    [Fact]
    public void BennoSaysEverythingOnceAndTheFinishedCarBringsTheNext()
    {
        // Set in a game of its own, so that it is kept in the folder and already true when the
        // next game starts. The greeting is expected in that one.
        Play("wait 0.1", () => GameWorld.Self.Data.gpd.firstLaunchHappened = true);
        Play("""
            expect text "You must be the new tenant. I am Benno. I come with the building."
            wait 0.5
            key back
            wait 0.5
            """, () => Assert.NotEmpty(GameWorld.Self.ds.GetData<WorkshopSaves>()!.heard));
        // Walks through the rest of the lessons up to the choice of another car. The list of what
        // was heard was begun in the game before, so that it starts with hello shows that it is
        // kept. It must hold each of the four lessons once and in this order; other lines are left
        // out by the tutor_ in their path, and what follows that word is compared.
        Play("""
            wait 0.5
            take "wheel fl"
            expect marker "Balance the front left wheel"
            drop it
            given 24 parts on the car
            wait 14
            given 10 parts on the car
            expect text "Fifty-eight of fifty-eight. Loudspeakers are extra. I have nothing to add."
            wait 0.5
            key back
            expect text "A finished car brings the next"
            wait 0.5
            key back
            cheat "antifreeze 100"
            cheat "oil 100"
            cheat "washing fluid 100"
            expect marker "Get in"
            walk to "bumper front"
            look at "hood"
            expect command openClose
            expect closed "door fl"
            look at "door fl"
            expect command sitIntoCar
            wait 0.5
            key back
            click "Back to the menu"
            expect text "Quit"
            expect arrived
            click "Cars"
            expect text "Turnip"
            click "Turnip"
            expect shown Turnip
            click "Use this one"
            """, () => Assert.Equal(["hello", "screws", "keep_going", "well_done"], GameWorld.Self.ds.GetData<WorkshopSaves>()!.heard.Where(word => word.Contains("tutor_")).Select(path => path.Split("tutor_")[1])));
        // A third game with no steps but this one: the car chosen at the end of the last has to be
        // there after a new start.
        Play("expect shown Turnip", () => { });
    }

    /// <summary>Before each corner of the car: somewhere there lies what he fetches, and somewhere it goes on.</summary>
    [Theory]
    [InlineData(1.5f, 2.2f)]
    [InlineData(-1.5f, 2.2f)]
    [InlineData(-1.5f, -1.8f)]
    public void BennoStandsNeitherInThePlayersFaceNorBetweenHimAndHisCar(float aside, float ahead) => Play("wait 0.5", () =>
    {
        (Transform car, AssistantAI benno, PlayerController player) = (GameWorld.Self.mainCarView!.Transform, GameWorld.Self.assistantAI!, GameWorld.Self.player!);
        // He is put beside the middle line of the car and looks across to it: at 1.5 to the right
        // his gaze goes to the left, and at -1.5 to the right. So the helper can be in his way
        // between him and the car.
        player.SetPoint(car.PointToWorld(new Vector3(aside, 0, ahead)), (-aside * car.Right).LookRotation());
        benno.StartWorking(5);
        (float longest, float stands) = (0, 0);
        // 90 * 20 rounds of 0.05 seconds are 90 seconds at most, and the loop ends earlier when
        // the work is done.
        for (int i = 0; i < 90 * 20 && benno.IsWorking; i++)
        {
            Stage.Current.RunFrames(3, 1f / 60);
            // Counts how long he is in the way without a break. Any look at which he is not sets
            // it back to 0, so 30 rounds in the way, one out of it and 20 in again give a longest
            // stand of 1.5 seconds, not 2.5. Passing through is allowed that way, and staying is
            // not.
            stands = benno.Object.Get<MovementAgent>()!.IsInPlayersWay(benno.Transform.Position) ? stands + 0.05f : 0;
            longest = MathF.Max(longest, stands);
        }
        Assert.InRange(longest, 0, 2);
        // All five parts must be in. A helper who kept out of the way by not working would pass
        // the check above.
        Assert.Equal(5, benno.didInstallCount);
    });

    [Fact]
    public void OneWalkToTheBalancerIsEnoughForAllWheels()
    {
        string[] others = ["wheel fr", "wheel rl", "wheel rr"];
        Vector3[] lay = [];
        // The places of the other wheels are noted before the balancing. Afterwards they must be
        // balanced and lie within 0.2 of where they lay, so he was spared the carrying and they
        // were not moved about for it.
        Play("wait 0.5", () => lay = [.. others.Select(place => Wheel(place).Transform.Position)], """
            take "wheel fl"
            look at "wheel balancer.wheel"
            press main
            stop the weight in the middle
            """, () =>
        {
            // The wheel he brought has to be back in his hands, the very same object and not
            // another one of its kind.
            Assert.Same(Wheel("wheel fl"), GameWorld.Self.player!.state.HeldPart);
            Assert.True(GameWorld.Self.player.camera.IsAtEyes); // or he would see it from inside
            Assert.True(Wheel("wheel fl").Flags.isBalanced);
            for (int i = 0; i < others.Length; i++)
            {
                Assert.True(Wheel(others[i]).Flags.isBalanced);
                Assert.True(Vector3.Distance(lay[i], Wheel(others[i]).Transform.Position) < 0.2f, $"{others[i]} lay at {lay[i]}, now at {Wheel(others[i]).Transform.Position}");
            }
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void BennoMakesWayForWhoeverWalksOn(bool carries)
    {
        Vector3 start = default, stood = default;
        Play(carries ? "take \"battery\"" : "wait 0.1", () =>
        {
            (Transform car, AssistantAI benno) = (GameWorld.Self.mainCarView!.Transform, GameWorld.Self.assistantAI!);
            benno.StaysHere = true;
            // The two stand 2 m apart on one line beside the car, the player at 1.2 and the helper
            // at 3.2, and the player looks straight at him. StaysHere keeps the helper from
            // walking off for reasons of his own before the player comes.
            benno.Transform.Position = stood = car.PointToWorld(new Vector3(3.2f, 0, 2.4f));
            GameWorld.Self.player!.SetPoint(start = car.PointToWorld(new Vector3(1.2f, 0, 2.4f)), (car.Right).LookRotation());
        }, """
            hold key W for 3.5
            """, () =>
        {
            // More than 2.5 m is farther than the helper stood, so the player has either passed
            // him or moved him along. Only with the battery in his arms is the helper himself
            // required to have given way by more than half a metre.
            Assert.True(Vector3.Distance(GameWorld.Self.player!.Transform.Position, start) > 2.5f);
            // Whoever carries nothing sometimes slips past him.
            Assert.True(!carries || Vector3.Distance(GameWorld.Self.assistantAI!.Transform.Position, stood) > 0.5f);
        });
    }

    /// <summary>Long before somebody with his arms full stands before him, and wherever that one looks.</summary>
    [Fact]
    public void BennoMakesRoomWhereAPartIsBrought() => Play("take \"fender fl\"", static () =>
    {
        (Transform car, AssistantAI benno, PlayerController player) = (GameWorld.Self.mainCarView!.Transform, GameWorld.Self.assistantAI!, GameWorld.Self.player!);
        // The place where the held fender belongs, in the car's own measure and without its
        // height. Only X is changed below, so both are put level with it: the helper 1.5 from the
        // middle line, close to where the fender goes, and the player on the same side at 3.8.
        Vector3 place = car.PointToLocal(player.state.HeldPart!.heldPart.GetWorldInstalledAimPosition()) with { Y = 0 };
        benno.StaysHere = true;
        benno.Transform.Position = car.PointToWorld(place with { X = MathF.Sign(place.X) * 1.5f });
        // He looks along the car and not at the helper, who must make room because of the part
        // that is carried and not because of a look.
        player.SetPoint(car.PointToWorld(place with { X = MathF.Sign(place.X) * 3.8f }), car.Forward.LookRotation());
    }, "wait 4", static () =>
    {
        Vector3 place = GameWorld.Self.player!.state.HeldPart!.heldPart.GetWorldInstalledAimPosition();
        // He began much closer to that place. The distance is taken flat, since the aim lies
        // higher than his feet.
        Assert.True((place - GameWorld.Self.assistantAI!.Transform.Position).XZDistance() > 1.4f);
    });

    [Fact]
    public void BennoHasHisTeaAlsoWhereHeMakesWay() => Play("take \"battery\"", () =>
    {
        (Transform car, AssistantAI benno) = (GameWorld.Self.mainCarView!.Transform, GameWorld.Self.assistantAI!);
        // The mug is taken away first, and the check further down makes sure that it is gone. The
        // mug seen after three seconds has then been fetched since.
        benno.LeaveTea();
        benno.StaysHere = false;
        // The two are only 1 m apart, so he has to leave this spot. The second look finds him not
        // at rest and yet with his tea, which is the case this is about: he did not need to go
        // back to his usual place for it.
        benno.Transform.Position = car.PointToWorld(new Vector3(2.2f, 0, 2.4f));
        GameWorld.Self.player!.SetPoint(car.PointToWorld(new Vector3(1.2f, 0, 2.4f)), car.Right.LookRotation());
        Assert.False(benno.mug.Active);
    }, "wait 3", static () =>
    {
        Assert.False(GameWorld.Self.assistantAI!.IsAtRest);
        Assert.True(GameWorld.Self.assistantAI.mug.Active);
    });

    [Fact]
    public void WhatBennoHasTakenOnIsDoneWhenThePlayerLeavesMeanwhile() => Play("wait 0.5", static () =>
    {
        (CarAssemblingContainer car, AssistantAI benno) = (GameWorld.Self.mainCarView!.Assembler!.Container, GameWorld.Self.assistantAI!);
        int before = car.installedCount;
        // The order of these calls is that of a departure: he takes on work, the player leaves,
        // the game is saved, the player arrives again. No frame runs between them, so he has had
        // no time to walk or to fit anything, and the parts have to come from the leaving itself.
        benno.LendAHand();
        Assert.True(benno.IsWorking && WorldState.TryLeave());
        GameWorld.Self.sceneService.SaveGame();
        WorldState.Arrive();
        // Compared as one tuple, so that a failure shows all three at once: the count has grown by
        // what he does in passing, he no longer works, and he has his tea.
        Assert.Equal((before + benno.partsInPassing, false, true), (car.installedCount, benno.IsWorking, benno.HasTea));
    });

    /// <summary>
    /// The talk is begun with the main press and answered with the use key, and no step chooses an
    /// answer. The 2.5 seconds let the answers appear before the key comes.
    /// </summary>
    [Fact]
    public void TheKeyThatBeginsATalkGivesTheAnswerThatIsMarked() => Play("""
        look at "Benno Tack"
        press main
        expect text "Five parts. Then tea."
        wait 2.5
        key use
        expect text "I can do five. I have a feeling for five."
        """, () => { });

    [Fact]
    public void PaintIsChosenWhereTheTinsStand() => Play("""
        take "spray gun"
        look at "paint tins"
        press main
        expect text "Choose a color"
        key back
        wait 0.5
        look at "paint bench"
        press main
        expect text "Choose a color"
        """, () =>
        {
            // The panel is open from the last step of the script. The same color is then chosen
            // twice: the first time only marks it and the panel stays, and the second time takes
            // it and the panel closes.
            PaintCanUI tins = Stage.Current.Scenes.FindFirst<PaintCanUI>()!;
            MyButton red = tins.Object.FindBelow("shelf")!.Children[1].Get<MyButton>()!;
            red.InvokeCurrentCallback();
            Assert.True(tins.Object.Active);
            red.InvokeCurrentCallback();
            Assert.False(tins.Object.Active);
        });

    [Fact]
    public void WhoLeavesHisFirstCarHalfBuiltIsAskedBackOnce()
    {
        Play("wait 0.1", () => GameWorld.Self.Data.gpd.firstLaunchHappened = true);
        // The greeting has to be over before parts are given and the menu is asked for. The
        // question comes on the way out, and the check afterwards finds it no longer wanted, so
        // leaving again would go straight to the menu.
        Play("""
            expect text "You must be the new tenant. I am Benno. I come with the building."
            wait 0.5
            key back
            given 2 parts on the car
            wait 0.5
            key back
            click "Back to the menu"
            expect text "Half a car is a whole question. She is still on the floor."
            wait 0.5
            key back
            expect text "Quit"
            """, () => Assert.False(StateAfterRaceDialogue.IsWanted(GameWorld.Self)));
    }

    [Fact]
    public void BennosLipsMoveWhileHeExplains()
    {
        Play("wait 0.1", () => GameWorld.Self.Data.gpd.firstLaunchHappened = true);
        Play("""expect text "You must be the new tenant. I am Benno. I come with the building." """, () =>
        {
            Transform jaw = Stage.Current.Scenes.FindFirst<NpcController>()!.Object.FindBelow("jaw")!.Transform;
            // Both ends start at the current angle and spread as the jaw moves, over 180 frames or
            // three seconds of speech. X is a part of a quaternion, about half the angle in
            // radians: from rest, 0.06 is a turn of some 7 degrees.
            float closed = jaw.LocalRotation.X, open = closed;
            for (int i = 0; i < 180; i++)
            {
                Stage.Current.RunFrames(1, 1f / 60);
                (closed, open) = (MathF.Min(closed, jaw.LocalRotation.X), MathF.Max(open, jaw.LocalRotation.X));
            }
            Assert.True(open - closed > 0.06f, $"his jaw went from {closed} to {open}");
        });
    }

    [Fact]
    public void WhoLetsTheHelpFinishHisFirstCarSeesItsFilmToo()
    {
        Play("wait 0.1", () =>
        {
            GameWorld.Self.Data.gpd.firstLaunchHappened = true;
            // One point for the help is put into the save beforehand, since the button in the next
            // game has to be offered to him.
            GameWorld.Self.Data.gpd.AddAutoAssemblePoints(1);
        });
        Play("""
            expect text "You must be the new tenant. I am Benno. I come with the building."
            wait 0.5
            key back
            wait 0.5
            ask for auto-assemble
            click "Benno finishes the car"
            """, () =>
        {
            // The film's object is inactive until it is shown, so it is found only when inactive
            // ones are searched too.
            AnimatedTutorialEnd film = Stage.Current.Scenes.FindFirst<AnimatedTutorialEnd>(includeInactive: true)!;
            while (!film.Object.Active && !WorldState.IsDialogue) Stage.Current.RunFrames(1, 1f / 60);
            // The wait before this ends with the film or with a dialogue, whichever comes first.
            // If it was a dialogue, the film is not on and the test fails.
            Assert.True(film.Object.Active);
        });
    }

    [Fact]
    public void LampsShineAsSoonAsTheyAreOn() => Play("""
        given 5 parts on the car
        wait 1
        """, () =>
    {
        CarView car = GameWorld.Self.mainCarView!;
        car.Lights.ForceTurnOnLights();
        Stage.Current.RunFrames(8, 1f / 60);
        // A lamp counts as shining when its intensity is above 0 after 8 frames. Several lamps may
        // belong to one place on the car, so places are taken once and sorted, and the order in
        // which the lamps are listed does not matter.
        Assert.Equal(["light fl", "light fr", "lights back l", "lights back r"], car.Quorv.Lights!.Lights.Where(static lamp => lamp.cachedIntensity > 0).Select(static lamp => lamp.lightPartPlaceId).Distinct().Order());
    });

    [Fact]
    public void NothingHangsInTheAirOfAFilmAndNobodyStandsInItWithoutHisHead() => Play("""
        cheat "finish car"
        wait 0.5
        """, () =>
    {
        (PlayerController player, CarView car, AssemblingTutorManager tutor) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.tutor!);
        LiquidCanister canister = GameWorld.Self.canisters[0];
        player.Hands.PutIntoHand(canister);
        Stage.Current.RunFrames(60, 1f / 60);
        // The canister is seen before the film, hidden during it and seen again after it. Without
        // this first look, one that was never drawn would pass as hidden.
        Assert.True(IsSeen(canister.Object));
        var lamps = new FreeShot(tutor.lampsAnimation!.shots[0], car, player.Object);
        // One point close beside the car and one 9 m ahead of it, asked of the same shot: the
        // first must be cut away and the second must stay. A shot that cut everything, or nothing,
        // would fail one of the two.
        Assert.Equal((true, false), (lamps.Cuts(car.Transform.PointToWorld(new Vector3(1.5f, 0, 1.2f))), lamps.Cuts(car.Transform.PointToWorld(new Vector3(0, 0, 9)))));
        tutor.ShowStart();
        // 2.5 seconds are well inside the film. The 7 seconds further down then have to be enough
        // for it to end and to give back what it hid.
        Stage.Current.RunFrames(150, 1f / 60);
        Assert.Equal((true, false), (Stage.Current.Drawing.IsFilm, IsSeen(canister.Object)));
        Stage.Current.RunFrames(420, 1f / 60);
        Assert.Equal((false, true), (Stage.Current.Drawing.IsFilm, IsSeen(canister.Object)));

        // A thing is seen when at least one of its meshes is enabled, so one that has no active
        // mesh in its tree counts as not seen.
        static bool IsSeen(SceneObject thing)
        {
            List<MeshView> views = [];
            thing.GetInTree(views);
            return views.Exists(static view => view.Enabled);
        }
    });

    [Fact]
    public void TheFilmOfAFinishedCarShowsItWhereverItStands() => Play("""
        cheat "finish car"
        wait 0.1
        """, () =>
    {
        (CarView car, Transform lift) = (GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        List<AnimatedTutorialEnd.Shot> shots = Stage.Current.Scenes.FindFirst<AnimatedTutorialEnd>(includeInactive: true)!.shots;
        // On the lift, beside its post, nose to the shelf behind it, nose to the front of the house, and out in the yard.
        foreach ((Vector3 place, float turn) in new[] { (Vector3.Zero, 0f), (new(2.8f, 0, 0.5f), 180), (new(0, 0, -2.2f), 180), (new(4.5f, 0, 9), 180), (new(0, 0, 16), 90) })
        {
            // The places and turns are measured from the lift, and the turn is added to its
            // rotation. The two frames after it let the world take in the warp before the view is
            // judged.
            car.WarpNow(lift.PointToWorld(place), lift.Rotation * Angles.ToRotation(new Vector3(0, turn, 0)));
            Stage.Current.RunFrames(2, 1f / 60);
            // Each FreeShot is built again for each place, because how free the view is depends on
            // what stands round the car there. Every shot has to be at least three quarters clear.
            foreach (AnimatedTutorialEnd.Shot shot in shots) Assert.InRange(new FreeShot(shot, car, GameWorld.Self.player!.Object).Clearness(), 0.75f, 1.01f);
        }
    });

    [Fact]
    public void WhoRidesAlongKeepsHisSeatHoweverLongAPictureTakesAndKeepsNobodyOut()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.1
            cheat "finish car"
            cheat "get in or out npc_ilka"
            wait 16
            """);
        (CarView car, PlayerController player) = (GameWorld.Self.mainCarView!, GameWorld.Self.player!);
        NpcController ilka = GameWorld.Self.npcs.Find(static one => one.nameId == "npc_ilka")!;
        // Where she sits is taken in the measure of the car's visible body. As long as she moves
        // with it these numbers stay the same, however far the car goes.
        Vector3 sits = car.visibleRoot.Transform.PointToLocal(ilka.Transform.Position);
        Assert.InRange(sits.Length(), 0, 1.5f);
        for (int i = 0; i < 5; i++)
        {
            car.WarpNow(car.Transform.Position + 4 * car.Transform.Forward, car.Transform.Rotation);
            // One picture of 0.2 seconds after a leap of 4 m is like driving at 20 m/s with five
            // pictures a second. A passenger who lagged one picture behind would be 4 m off, and
            // only 0.05 are allowed.
            Stage.Current.RunFrames(1, 0.2f);
            Assert.Equal(0, Vector3.Distance(sits, car.visibleRoot.Transform.PointToLocal(ilka.Transform.Position)), 0.05f);
        }
        // He is put 1.3 m to the left of the driver's seat at the height of the car's floor, and
        // then turns to the passenger's face. Getting in has to stay the main command although he
        // looks at her, and talking is the other one.
        player.SetPoint((car.Seats.seats[0].seat.Position - 1.3f * car.Transform.Right) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        player.StartRoutine(new DemoPerson().Face(ilka.Transform.Position + 1.1f * Vector3.UnitY));
        game.Do("wait 1");
        Assert.Equal((ilka, ECommand.SitIntoCar, ECommand.TalkWithNpc), (player.state.entLookAt, player.state.mainCommand, player.state.otherCommand));
    }

    /// <summary>Parts and the arms of the lift lie where one gets in.</summary>
    [Fact]
    public void WhoGetsInFromSomethingHeStandsOnSeesTheRoadOverTheDashboard() => Play("""
        wait 0.1
        cheat "finish car"
        wait 1
        """, () =>
    {
        (CarView car, PlayerController player) = (GameWorld.Self.mainCarView!, GameWorld.Self.player!);
        // He starts 0.3 above the floor, as if he stood on something, which shifts the root of his
        // body. The check before he sits makes sure of that shift, since it is what must be gone
        // afterwards.
        player.SetPoint((car.Seats.seats[0].seat.Position - 1.6f * car.Transform.Right) with { Y = car.Transform.Position.Y + 0.3f }, car.Transform.Rotation);
        Stage.Current.RunFrames(3, 0.03f);
        Assert.NotEqual(0, player.rootCrouch.LocalPosition.Y);
        player.Seat.CommandSitIntoCar();
        // 60 frames of 0.05 seconds are three seconds, time enough to be seated. The root has to
        // be at exactly 0 then; what remained of it would lift or lower his eyes in the car.
        Stage.Current.RunFrames(60, 0.05f);
        Assert.Equal((true, 0), (player.state.flags.IsInCar, player.rootCrouch.LocalPosition.Y));
    });

    /// <summary>
    /// The first press leaves an empty canister at the stand and the second takes it away again;
    /// the 7 seconds between are for the filling. Afterwards it has to be exactly full.
    /// </summary>
    [Fact]
    public void WhoeverComesToTheCounterWithEmptyHandsTakesAFullCanisterAway() => Play("""
        wait 0.1
        cheat "empty canisters"
        look at "refill stand.fuel"
        press main
        wait 7
        look at "refill stand.fuel"
        press main
        wait 1
        expect held "canister fuel"
        """, static () => Assert.Equal(1, ((LiquidCanister)GameWorld.Self.player!.state.entHeldMain!).LeftAmount01()));

    [Fact]
    public void BennoFetchesWhatTheCarLostAndTakesItsDentsOut() => Play("""
        wait 0.1
        cheat "finish car"
        wait 1
        """, () =>
    {
        (CarView car, MainCarPart hood) = (GameWorld.Self.mainCarView!, LostOnTheRoad);
        Assert.True(((ICarParts)car).TryThrowOff(hood.Object, Vector3.Zero));
        var nose = new Vector3(0, 0.5f, 2);
        car.Quorv.Damage!.Hit(new Bounds(nose, nose), force: 0.6f);
        Transform home = GameWorld.Self.assemblingScene!.carSpawnPoint;
        // The player starts 16 m out in front of the lift, and is brought into the room only after
        // the car and the hood have been placed for the first time.
        GameWorld.Self.player!.SetPoint(home.Position + new Vector3(0, 0.2f, 16), Quaternion.Identity);
        // Out in the yard, backwards into the room as far as it goes, across the place where the hood always lies, and on the lift.
        foreach ((Vector3 place, float turn) in new[] { (new Vector3(4, 0, 30), 90f), (new(0, 0, -3), 0), (new(2.6f, 0, 0), 90), (Vector3.Zero, 0) })
        {
            car.WarpNow(home.PointToWorld(place), home.Rotation * Angles.ToRotation(new Vector3(0, turn, 0)));
            Stage.Current.RunFrames(2, 1f / 60);
            // The first time far away, then behind the rear wall.
            hood.WarpTo(home.PointToWorld(place.Z > 20 ? new Vector3(100, 1, 0) : new Vector3(1, 0.5f, -8)), Quaternion.Identity);
            Stage.Current.RunFrames(2, 1f / 60);
            // His coming into the room is what the hood's return is checked against: it has been
            // put out of reach two frames before, and has to be at home a second after it.
            GameWorld.Self.player!.SetPoint(home.PointToWorld(new Vector3(-3, 0.2f, 4)), Quaternion.Identity);
            Stage.Current.RunFrames(2, 1f / 60);
            // Noted two frames after he came in and compared a second later. A hood laid into the
            // car or a wall would be pushed out by then, so this finds a bad place even if it ends
            // up in the right area.
            Vector3 laid = hood.Transform.Position;
            Stage.Current.RunFrames(60, 1f / 60);
            Assert.True(GameWorld.Self.assistantAI!.IsAtHome(hood.Transform.Position), $"with the car at {place} the hood lies at {home.PointToLocal(hood.Transform.Position)}");
            Assert.True(Vector3.Distance(laid, hood.Transform.Position) < 0.5f, $"with the car at {place} something pushed the hood from {home.PointToLocal(laid)} to {home.PointToLocal(hood.Transform.Position)}");
        }
        // The player stands close beside the car for the repair, in the way of whoever walks round
        // it. The loop gives the work up to 1500 frames, 25 seconds, and ends as soon as the dents
        // are out.
        GameWorld.Self.player.SetPoint(car.Transform.Position + new Vector3(2, 0.2f, 0), Quaternion.Identity);
        // He has to walk round him, and to hammer.
        for (int i = 0; i < 1500 && car.Quorv.Damage.IsDented; i++) Stage.Current.RunFrames(1, 1f / 60);
        Assert.False(car.Quorv.Damage.IsDented);
    });

    [Fact]
    public void BennoGoesOnWithTheDentsAsSoonAsTheLastPartIsTight()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.1
            cheat "finish car"
            wait 1
            """);
        (CarView car, AssistantAI benno) = (GameWorld.Self.mainCarView!, GameWorld.Self.assistantAI!);
        MainCarPart hood = car.Assembler!.GetCurrentPart("hood")!;
        Assert.True(car.Assembler.TryUninstall(hood));
        car.Assembler.Looks.PlaceAsDetached(hood, kinematic: false);
        var nose = new Vector3(0, 0.5f, 2);
        car.Quorv.Damage!.Hit(new Bounds(nose, nose), force: 0.6f);
        // The dent is hammered although a part is missing. The test waits up to 15 seconds for the
        // hammer to come out, so that fitting the hood really interrupts work that has begun.
        for (int i = 0; i < 900 && !benno.hammer.ActiveInTree; i++) Stage.Current.RunFrames(1, 1f / 60);
        game.Do("""
            take "hood"
            fit it
            take "wrench"
            tighten "hood"
            """);
        // No frame is run between the last turn of the wrench and this check, so he has to be
        // hammering again by the time that step ends. The dents then have another 15 seconds to
        // go.
        Assert.True(benno.hammer.ActiveInTree);
        for (int i = 0; i < 900 && car.Quorv.Damage.IsDented; i++) Stage.Current.RunFrames(1, 1f / 60);
        Assert.False(car.Quorv.Damage.IsDented);
    }

    [Fact]
    public void NobodyIsSentToLookForWhatHeHoldsAlready()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.1
            cheat "finish car"
            wait 1
            """);
        Assert.True(((ICarParts)GameWorld.Self.mainCarView!).TryThrowOff(LostOnTheRoad.Object, Vector3.Zero));
        // The hood is far away when he takes it, which is when somebody might send him to look for
        // it.
        LostOnTheRoad.WarpTo(GameWorld.Self.assemblingScene!.carSpawnPoint.PointToWorld(new Vector3(100, 1, 0)), Quaternion.Identity);
        game.Do("""
            wait 0.1
            take "hood"
            """);
        // The labels are collected once, with the inactive ones, because a message may use one
        // that is hidden now. Their texts are then read after each of 900 frames, so a message
        // that shows only briefly within the 15 seconds is caught too.
        List<Label> said = [];
        PlayerMessages.Self!.Object.GetInTree(said, includeInactive: true);
        for (int i = 0; i < 900; i++)
        {
            Stage.Current.RunFrames(1, 1f / 60);
            Assert.DoesNotContain(said, static label => label.Text.Contains("Found on the road", StringComparison.Ordinal));
        }
    }

    /// <summary>Benno also of what the player fitted last, before he drove off.</summary>
    [Fact]
    public void WhatACrashHasLoosenedIsToldOnTheRoadAndAtHome()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.1
            cheat "finish car"
            wait 1
            take "bumper front"
            fit it
            """);
        CarView car = GameWorld.Self.mainCarView!;
        // All its screws are set, so the bumper starts out tight although he fitted it last. It is
        // loose later only because it was shaken.
        car.Assembler!.Bolts.SetAllScrewsInstalled(car.Assembler.GetCurrentPart("bumper front")!);
        Transform home = GameWorld.Self.assemblingScene!.carSpawnPoint;
        game.Do("get in");
        // The car is put 30 m out while he sits in it, since the words for the road differ from
        // those at home.
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        game.Do("wait 0.5");
        ((ICarParts)car).ShakeLoose("bumper front");
        game.Do("""expect text "Loose: front bumper. Tighten it in the workshop." """);
        // The next one waits until that is read.
        for (int i = 0; i < 200; i++)
        {
            ((ICarParts)car).TellOfLoose("hood");
            // For 200 frames the second part is reported again and again, while the first message
            // may still be up. It must wait its turn, and the many reports must not keep it from
            // being shown with the advice to drive gently.
            Stage.Current.RunFrames(1, 1f / 60);
        }
        game.Do("""expect text "Loose: hood. Drive gently." """);
        car.WarpNow(home.Position, home.Rotation);
        game.Do("get out");
        List<Label> said = [];
        PlayerMessages.Self!.Object.GetInTree(said, includeInactive: true);
        // Nobody asks for this one: after he got out it has to come by itself within 900 frames.
        // The labels include hidden ones, as the line may appear in one of them.
        for (int i = 0; i < 900 && !IsTold(); i++) Stage.Current.RunFrames(1, 1f / 60);
        Assert.True(IsTold());

        bool IsTold() => said.Exists(static label => label.Text.Contains("Loose: front bumper", StringComparison.Ordinal));
    }

    [Fact]
    public void WhoeverHasALooseBumperOnTheRoadGetsInOnlyWhereHeLooksAtHisPlace()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.1
            cheat "finish car"
            wait 1
            """);
        (CarView car, PlayerController player) = (GameWorld.Self.mainCarView!, GameWorld.Self.player!);
        Transform home = GameWorld.Self.assemblingScene!.carSpawnPoint;
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, -8.5f)), home.Rotation);
        ((ICarParts)car).ShakeLoose("bumper front");
        car.Doors.OpenDriverDoor();
        game.Do("wait 1");
        Vector3 seat = car.Seats.seats[0].seat.Position;
        // He stands 1.7 to the left of the driver's seat and 1.5 ahead of it, near enough to get
        // in and not far from the loose bumper. From this one spot only his gaze decides what is
        // offered.
        player.SetPoint((seat - 1.7f * car.Transform.Right + 1.5f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        // This gaze goes back along the car and down, past both the seat and the door, and must
        // not offer the seat. The two after it, to the seat itself and to the open door, must.
        Assert.NotEqual(ECommand.SitIntoCar, Look(player.rotatable.Position - 5 * car.Transform.Forward - 0.2f * car.Transform.Right - car.Transform.Up));
        Assert.Equal(ECommand.SitIntoCar, Look(seat));
        Assert.Equal(ECommand.SitIntoCar, Look(car.Doors.DriverDoor!.GetLookAtTransform().Position));

        // Turns his face to the point and lets a second pass before the command is read. The
        // command is worked out while frames run, so without the wait it would still belong to the
        // gaze before.
        ECommand Look(Vector3 at)
        {
            player.StartRoutine(new DemoPerson().Face(at));
            game.Do("wait 1");
            return player.state.mainCommand;
        }
    }

    [Fact]
    public void WhoeverDrivesBehindHisCarIsThereAgainWheneverHeGetsIn()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.1
            cheat "finish car"
            wait 1
            get in
            wait 1
            press key V
            wait 0.5
            """);
        Assert.False(GameWorld.Self.player!.state.flags.CarFPSMode);
        // He leaves the view from behind switched on, gets out and gets in again, and the flag has
        // to be as before. Getting in must not set it back to the view from his eyes.
        game.Do("get out\nwait 1\nget in\nwait 1");
        Assert.False(GameWorld.Self.player!.state.flags.CarFPSMode);
    }

    [Fact]
    public void WhoeverLosesAPartInACrashReadsWhichOne()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.1
            cheat "finish car"
            wait 1
            get in
            """);
        CarView car = GameWorld.Self.mainCarView!;
        Transform home = GameWorld.Self.assemblingScene!.carSpawnPoint;
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        game.Do("wait 0.5");
        var nose = new Vector3(0, 0.6f, 2.08f);
        Transform lid = car.Doors.TrunkDoor!.Transform;
        Quaternion shut = lid.LocalRotation;
        // A force of 6 is ten times what the tests for dents use. It has to throw off the hood and
        // the front bumper and make the trunk lid jump.
        car.Quorv.Damage!.Hit(new Bounds(nose, nose), force: 6);
        game.Do("wait 0.2");
        Assert.NotEqual(shut, lid.LocalRotation); // it flies up, and falls shut again
        game.Do("wait 2");
        // The two signs of a quaternion mean the same rotation, so the absolute value is compared.
        // 0.9999 allows a difference of about 1.6 degrees.
        Assert.True(MathF.Abs(Quaternion.Dot(shut, lid.LocalRotation)) > 0.9999f);
        game.Do("""expect text "Lost on the way: hood, front bumper. Pick up what you like, Benno gets the rest." """);
        // Smooth again, or without what the car was hit by meanwhile, it would let through what has folded up below it.
        MeshView hood = car.Doors.hood!.Object.GetInTree<MeshView>()!;
        // The second hit comes while the hood is off, 0.4 to the side of the first. The lost hood
        // therefore cannot have this bend yet, and has to get it when it is fitted.
        car.Quorv.Damage.Hit(new Bounds(nose + Vector3.UnitX * 0.4f, nose + Vector3.UnitX * 0.4f), force: 3);
        game.Do("""
            get out
            take "hood"
            """);
        // The mesh it had while it lay on the road. After the fitting it must be a new one, so it
        // follows the later damage, and not the whole one, so it has not become smooth.
        Mesh lost = hood.Mesh!;
        game.Do("""
            fit it
            wait 1
            press main
            expect text "Tight"
            expect tight "hood"
            wait 0.5
            """);
        Assert.True(hood.Mesh is { } fitted && fitted != lost && fitted != fitted.Whole);
    }

    /// <summary>He hardly was at home, and is off again before Benno gets to the car.</summary>
    [Fact]
    public void WhoComesThroughTheGarageDrivesOnWithoutDents()
    {
        // The game begins on a road map and not in the workshop, so that he comes home only once
        // in this test and the car is already damaged when he does.
        using var game = new PlayedGame(folder, "desert");
        game.Do("""
            cheat "finished car Clerk"
            wait 1
            """);
        var nose = new Vector3(0, 0.5f, 2);
        GameWorld.Self.mainCarView!.Quorv.Damage!.Hit(new Bounds(nose, nose), force: 0.6f);
        // Saved before the menu is loaded, because the dent has to be known to the save for the
        // workshop to take it over.
        GameWorld.Self.sceneService.SaveGame();
        GameWorld.Self.sceneService.LoadMainMenuScene(skipLoading: false);
        game.Do("""
            expect arrived
            wait 1
            click "Workshop"
            expect arrived
            """);
        // Checked as soon as he has arrived, before any more frames: the dents must have gone on
        // the way in. The message about it may take up to 300 frames, five seconds, to appear.
        Assert.False(GameWorld.Self.mainCarView!.Quorv.Damage!.IsDented);
        List<Label> said = [];
        PlayerMessages.Self!.Object.GetInTree(said, includeInactive: true);
        for (int i = 0; i < 300 && !IsTold(); i++) Stage.Current.RunFrames(1, 1f / 60);
        Assert.True(IsTold());

        bool IsTold() => said.Exists(static label => label.Text.Contains("The dents are out", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("creeper")]
    [InlineData("axle stands")]
    [InlineData("trolley jack")]
    public void NobodyWalksThroughWhatStandsOnTheFloor(string name)
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.1");
        List<MeshView> things = [];
        Stage.Current.Scenes.FindAll(things);
        (Vector3 there, PlayerController player) = (things.Find(thing => thing.Object.Name == name)!.Transform.Position, GameWorld.Self.player!);
        // He starts 1.2 away on the X axis and faces the thing, so straight walking leads to its
        // middle.
        player.SetPoint(there + 1.2f * Vector3.UnitX, Angles.LookAlong(-Vector3.UnitX));
        // No duration is given, so the key stays down while the loop runs the frames itself. That
        // way the distance can be looked at after each one and not only at the end.
        game.Do("hold key W");
        float nearest = float.MaxValue;
        for (int i = 0; i < 60; i++)
        {
            Stage.Current.RunFrames(1, 1f / 60);
            nearest = MathF.Min(nearest, (player.Transform.Position - there).XZPlane().Length());
        }
        // Nearer than 0.3 would mean that he walked into it. Farther than 1 would mean that he
        // never got up to it, and then nothing would have stopped him.
        Assert.InRange(nearest, 0.3f, 1);
    }

    [Theory]
    [InlineData(4, "bumper front", "light fl")] // the last one ends the order
    [InlineData(10, "trunk")]
    [InlineData(11, "hood", "grille")]
    public void AnOldPartStaysWhereSomebodyHasPutItAndTheNewOneOnTheCar(int order, params string[] places)
    {
        using var game = new PlayedGame(folder);
        game.Do($"""
            cheat "order {order}"
            expect arrived
            wait 0.5
            """);
        CarAssembler car = Stage.Current.Scenes.FindFirst<RepairOrderController>()!.work.Car;
        // The old parts have to be held on to now. Once new ones are fitted, GetCurrentPart gives
        // those for the same places, and the old ones could not be found that way any more.
        List<MainCarPart> old = [.. places.Select(place => car.GetCurrentPart(place)!)];
        Dictionary<MainCarPart, Vector3> before = [];
        // Each time some part is fitted, every old part that is off the car and not in his hands
        // has its place noted. TryAdd keeps the first note, so later shoves do not move the mark.
        // An old part that was never laid down has no entry, and the check below then throws.
        car.Container.OnCarPartInstalled += _ =>
        {
            foreach (MainCarPart part in old)
                if (part.Flags is { IsInstalled: false, IsHeld: false }) before.TryAdd(part, part.Transform.Position);
        };
        game.Do("follow the guide\nwait 1");
        foreach (MainCarPart part in old) Assert.InRange(Vector3.Distance(before[part], part.Transform.Position), 0, 0.8f); // he may push it with his feet
        // The places are looked up again and now give the new parts, which have to sit within a
        // centimetre of where they belong. So an old part left lying and a new one on the car are
        // both proven.
        foreach (MainCarPart part in places.Select(place => car.GetCurrentPart(place)!)) Assert.InRange(Vector3.Distance(part.heldPart.GetWorldInstalledPosition(), part.Transform.Position), 0, 0.01f);
    }

    [Fact]
    public void SodaIsBoughtAndDrunkAndPartsTravelInTheTrunk()
    {
        int before = 0;
        // The battery goes into the trunk before the soda is bought, which shows that his hands
        // are free for it. The energy is read between taking the can and drinking it, so the
        // difference of 1 comes from the drinking alone.
        Play("""
            take "battery"
            look at "car trunk"
            press main
            wait 0.5
            expect empty hands
            look at "vending machine"
            press main
            wait 10
            take "soda"
            """, () => before = GameWorld.Self.Data.gpd.playerEnergyPoints, """
            press main
            wait 3
            expect empty hands
            """, () =>
        {
            Assert.Equal(before + 1, GameWorld.Self.Data.gpd.playerEnergyPoints);
            Assert.Equal(GameWorld.Self.mainCarView!.trunk!.Object, Battery().Object.Parent);
        });
        // The next day the battery still has to be a child of the trunk in the new world, and it
        // has to be of use: it can be taken out and fitted.
        Play("wait 1", () => Assert.Equal(GameWorld.Self.mainCarView!.trunk!.Object, Battery().Object.Parent), """
            take "battery"
            fit it
            """, () => Assert.True(Battery().Flags.IsInstalled));
    }

    [Fact]
    public void WhatHisHandsHaveLearnedTheyKnowTheNextDayAndOneLongPressFitsAndTightensIt()
    {
        // The first day is there to teach him the rhythm. The look has nothing to check, since
        // what was learned shows only in the next game.
        Play("""
            take "fender fl"
            fit it
            take "wrench"
            swing the wrench at "fender fl"
            """, static () => { });
        // One press of 1.5 seconds on the empty place has to fit the fender and then tighten it.
        // The wrench is not taken and no other key is pressed, and the expectation at the end of
        // the script is the test.
        Play("""
            take "fender fr"
            look at "fender fr ghost"
            hold main 1.5
            wait 2.5
            expect tight "fender fr"
            """, static () => { });
    }

    [Fact]
    public void LuggageGoesIntoTheOpenTrunkAndWordsToWhoeverStandsThereWithoutAiming()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "finish car"
            wait 1
            """);
        PlayerController player = GameWorld.Self.player!;
        CarView car = GameWorld.Self.mainCarView!;
        Transform trunk = car.trunk!.Transform;
        // The lid is toggled, not opened, so it is touched only when it is shut; otherwise this
        // would close it.
        if (!car.State.trunkDoorOpen) car.Doors.ToggleTrunkOpen();
        player.SetPoint((trunk.Position - 1.5f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        GenericHeldProp umbrella = Stage.Current.Content.Template("world/things/umbrella_1").Spawn<GenericHeldProp>()!;
        player.Hands.PutIntoHand(umbrella);
        game.Do("wait 1.5");
        // Points in the trunk's own measure: its middle, well above it, and towards its sides and
        // its front. Loading must be the only offer for each of them, which is what is meant by
        // not having to aim.
        foreach (Vector3 place in new Vector3[] { Vector3.Zero, new(0, 0.9f, -0.3f), new(0.5f, -0.1f, -0.4f), new(-0.5f, -0.3f, -0.4f), new(0, -0.2f, 0.2f) })
        {
            Look(trunk.PointToWorld(place));
            Assert.Equal((ECommand.PutIntoTrunk, ECommand.None), (player.state.mainCommand, player.state.otherCommand));
        }
        // Two steps behind it he need not come closer, nor walk round anything.
        foreach ((float back, float aside, ECommand main, string? way) in new (float, float, ECommand, string?)[] { (3.1f, 1.2f, ECommand.PutIntoTrunk, null), (3.2f, 2.4f, ECommand.None, "command_closer_to_load"), (0.2f, 2.6f, ECommand.None, "command_go_to_trunk") })
        {
            // He stands so far back and so far to the side, and looks at the trunk each time. From
            // 3.1 back and 1.2 aside he can load at once; farther to the side nothing is offered,
            // but he is told which way to go: closer when he is behind it, round to it when he is
            // beside it.
            player.SetPoint((trunk.Position - back * car.Transform.Forward + aside * car.Transform.Right) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
            Look(trunk.Position);
            Assert.Equal((main, way), (player.state.mainCommand, player.state.wayThere?.Text));
        }
        player.SetPoint((trunk.Position - 1.5f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        // From beside the hood it would have to fly.
        Vector3 behind = player.Transform.Position;
        // Ahead of the trunk and to its right, where the car itself is between. The place behind
        // it was kept in a local, so that the loading can go on from there.
        player.SetPoint((trunk.Position + 2.4f * car.Transform.Forward + 1.4f * car.Transform.Right) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        Look(trunk.Position);
        Assert.Equal((ECommand.None, true), (player.state.mainCommand, player.state.isTooFar));
        player.SetPoint(behind, car.Transform.Rotation);
        Look(trunk.Position);
        game.Do("press main\nwait 1");
        Assert.Equal(trunk.Object, umbrella.Object.Parent);
        // The next thing he wants is the lid shut, and not all of it out again.
        Assert.Equal((car.Doors.TrunkDoor, ECommand.OpenClose), (player.state.entLookAt, player.state.mainCommand));
        Look(player.rotatable.Position + player.Transform.Right);
        // He looks aside and then at the umbrella itself. Only this close look offers to take it
        // out; right after the loading the lid came first.
        Look(umbrella.Object.Get<Collider>()!.Bounds.Center);
        Assert.Equal(ECommand.Grab, player.state.mainCommand);

        // At home he reaches the key from everywhere, but the lid comes first.
        car.Doors.ToggleTrunkOpen();
        // The state for driving and a running engine are set directly, with nobody at the wheel.
        // That puts the key among the offers, and the looks that follow check when it may appear
        // and that it never takes the first place from the lid.
        car.EnterState(ECarViewState.FreeDrive);
        car.State.engineRunning = true;
        game.Do("wait 1.5");
        Look(trunk.PointToWorld(new Vector3(0.1f, 0.1f, 0)));
        Assert.Equal((ECommand.OpenClose, ECommand.ToggleEngine), (player.state.mainCommand, player.state.otherCommand));
        game.Do("press main\nwait 1.5");
        // The press came while the lid was offered and has opened it again, so the main key did
        // what was shown and did not reach the engine.
        Assert.True(car.State.trunkDoorOpen);
        Look(umbrella.Object.Get<Collider>()!.Bounds.Center);
        Assert.Equal(ECommand.Grab, player.state.mainCommand);
        Look(trunk.PointToWorld(new Vector3(0, 0.9f, -0.3f)));
        Assert.Equal(ECommand.OpenClose, player.state.mainCommand);
        player.SetPoint((car.Seats.seats[0].seat.Position - 1.6f * car.Transform.Right) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        Look(player.rotatable.Position - car.Transform.Right);
        // Both commands are searched, since the key may be offered as the first or the second.
        // With his back to the car it must be in neither, and with a look at the seat it must be
        // in one of them.
        Assert.DoesNotContain(ECommand.ToggleEngine, new[] { player.state.mainCommand, player.state.otherCommand });
        Look(car.Seats.seats[0].seat.Position);
        Assert.Contains(ECommand.ToggleEngine, new[] { player.state.mainCommand, player.state.otherCommand });
        // With both arms full nobody turns a key.
        GenericHeldProp another = Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!;
        player.Hands.PutIntoHand(another);
        Look(car.Seats.seats[0].seat.Position);
        Assert.DoesNotContain(ECommand.ToggleEngine, new[] { player.state.mainCommand, player.state.otherCommand });
        player.Hands.ForceDropEverythingInHands(null);
        // The crate has to be gone and not only dropped, or it would lie beside the car and could
        // catch the looks that follow. The engine and the state of the car are put back for the
        // same reason.
        another.Object.DestroyNow();
        car.State.engineRunning = false;
        car.EnterState(ECarViewState.Assembling);

        // The trunk is still open, but he looks at the seat through the open door.
        car.Doors.OpenDriverDoor();
        player.SetPoint((car.Seats.seats[0].seat.Position - 1.9f * car.Transform.Right - 1.7f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        player.StartRoutine(new DemoPerson().LookAt(player.assembler!.GetCurrentPart("seat l")!.Object));
        game.Do("wait 1");
        Assert.Equal(ECommand.SitIntoCar, player.state.mainCommand);
        // From before its open door he is as good as in it.
        player.SetPoint((car.Seats.seats[0].seat.Position - 2.4f * car.Transform.Right + 2.9f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        player.StartRoutine(new DemoPerson().LookAt(car.Doors.DriverDoor!.Object));
        game.Do("wait 1");
        Assert.Equal((ECommand.SitIntoCar, ECommand.OpenClose), (player.state.mainCommand, player.state.otherCommand));
        // Beside it his eyes may rest on the trunk lid; behind the car he means that.
        car.Doors.ToggleTrunkOpen();
        game.Do("wait 1.5");
        player.SetPoint((car.Seats.seats[0].seat.Position - 1.7f * car.Transform.Right - 0.3f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        Look(car.Doors.TrunkDoor!.GetLookAtTransform().Position);
        Assert.Equal(ECommand.SitIntoCar, player.state.mainCommand);
        Look(player.Transform.Position + 0.3f * car.Transform.Right);
        // He is close enough to get in and yet nothing is offered, because his eyes are on the
        // floor before him. The flag alone must not bring up the command.
        Assert.Equal((true, ECommand.None), (player.state.flags.CanEnterCar, player.state.mainCommand));
        player.SetPoint((trunk.Position - 1.4f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        // The same look at the lid as from beside the car, where it offered the seat. Here he
        // stands behind the car, so the place decides and the lid is meant.
        Look(car.Doors.TrunkDoor!.GetLookAtTransform().Position);
        Assert.Equal(ECommand.OpenClose, player.state.mainCommand);
        // An open lid is shut, and taken off by nobody who presses the wrong key.
        game.Do("press main\nwait 1.5");
        Look(car.Doors.TrunkDoor!.GetLookAtTransform().Position);
        game.Do("press alternative\nwait 0.5");
        // The lid is open and the other key is pressed. It must still be open and his hands empty,
        // so that key has neither shut it nor taken it off.
        Assert.Equal((true, false), (car.State.trunkDoorOpen, player.state.HoldsSomething()));

        // Out in the yard, from the corner of a car that runs: its roof's post is no trunk lid.
        (Vector3 home, Quaternion turn) = (car.Transform.Position, car.Transform.Rotation);
        car.WarpNow(home + 20 * car.Transform.Forward, turn);
        // The doors are shut without the time they would need to swing, so no open one catches a
        // gaze.
        car.Doors.ShutAtOnce();
        car.State.engineRunning = true;
        game.Do("wait 0.5");
        player.SetPoint((trunk.Position - 1.6f * car.Transform.Right + 0.2f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, turn);
        // A point above the trunk and ahead of it, at the left side. It must offer the seat, while
        // the lid itself, looked at from the same spot, still offers the lid.
        Look(trunk.PointToWorld(new Vector3(-0.5f, 0.75f, 0.6f)));
        Assert.Equal(ECommand.SitIntoCar, player.state.mainCommand);
        Look(car.Doors.TrunkDoor!.GetLookAtTransform().Position);
        Assert.Equal(ECommand.OpenClose, player.state.mainCommand);
        car.State.engineRunning = false;
        // Who comes back to it has his eyes on the horizon.
        player.SetPoint((car.Seats.seats[0].seat.Position - 1.7f * car.Transform.Right) with { Y = car.Transform.Position.Y }, turn);
        Look(player.rotatable.Position + 40 * car.Transform.Right + 12 * car.Transform.Up);
        Assert.Equal(ECommand.SitIntoCar, player.state.mainCommand);
        car.WarpNow(home, turn);

        player.SetPoint((trunk.Position - 4 * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        NpcController ottoline = Stage.Current.Content.Template("people/brack").Spawn<NpcController>()!;
        // She stands 1.2 to his left. He looks to that side and slightly ahead, not right at her,
        // and talking has to be offered all the same.
        ottoline.Transform.Position = player.Transform.Position - player.Transform.Right * 1.2f;
        game.Do("wait 0.5");
        Look(player.rotatable.Position - player.Transform.Right + 0.25f * player.Transform.Forward);
        Assert.Equal(ECommand.TalkWithNpc, player.state.mainCommand);

        // The script's second of waiting is what makes the checks valid: the turn of the head and
        // the commands both need frames. It also lets lids and hands that were just moved get on
        // with it.
        void Look(Vector3 at)
        {
            player.StartRoutine(new DemoPerson().Face(at));
            game.Do("wait 1");
        }
    }

    [Fact]
    public void WhatFindsNoRoomBesideTheLoudspeakersRidesOnASeatWhileTheEngineRunsToo()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "finish car"
            wait 1
            cheat "fit stereo"
            wait 1
            """);
        CarView car = GameWorld.Self.mainCarView!;
        // The first crate stays in the car when the second comes, so the second finds less room
        // and meets a car that is set for driving.
        foreach (ECarViewState state in new[] { ECarViewState.Assembling, ECarViewState.FreeDrive })
        {
            car.EnterState(state);
            game.Do("wait 0.5");
            // Put tells by its result whether the thing has found a place, so both crates have to
            // be taken, with the loudspeakers already filling the trunk.
            Assert.True(car.trunk!.Put(Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!.prop, car.trunk.Transform.Position));
        }
    }

    /// <summary>Its parts are one shell then. What fits is fitted all the same, also when a hint showed its place before he got in, and for all else he reads that she has to stand still.</summary>
    [Fact]
    public void WhoeverWorksAtARunningCarFitsWhatHeBringsAndIsOfferedTheKeyForAllElse()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "finish car"
            wait 1
            """);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart mirror = car.Assembler!.GetCurrentPart("mirror l")!;
        Assert.True(car.Assembler.TryUninstall(mirror));
        // The hint is shown before he gets in, so that it is already there when the car changes
        // its state. The ghost of the mirror has to be usable later all the same.
        mirror.ghost.ShowPossible(toggleOriginal: false);
        player.Seat.CommandSitIntoCar();
        // He already sits when this press comes. It must not be taken for the key of the engine,
        // which is started on purpose only afterwards.
        game.Do("wait 2\npress main\nwait 1");
        Assert.False(car.State.engineRunning, "the press that was one too many to get in has started it");
        player.Seat.CommandToggleEngine();
        game.Do("wait 1");
        player.Seat.CommandExitCar();
        game.Do("wait 1");
        foreach (string place in (string[])["bumper front", "fender fr", "wheel fr"])
        {
            LookFromOutside(car.Assembler.GetCurrentPart(place)!);
            // The place stands on both sides and is equal in any case. It is there so that a
            // failure names the part he was looking at.
            Assert.Equal((place, ECommand.ToggleEngine), (place, player.state.mainCommand));
        }
        player.Building.GrabCarPart(mirror);
        LookFromOutside(mirror);
        // With the mirror in his hand the gaze has to meet the ghost of its place, not the shell
        // of the car, and offer to fit it instead of the key.
        Assert.Equal((mirror.ghost, ECommand.Install), (player.state.entLookAt, player.state.mainCommand));
        game.Do("press main\nwait 1");
        // The press has fitted the mirror, and the engine is off after it.
        Assert.Equal((true, false), (mirror.Flags.IsInstalled, car.State.engineRunning));

        void LookFromOutside(MainCarPart part)
        {
            Vector3 goal = part.heldPart.GetWorldInstalledAimPosition(), local = car.Transform.PointToLocal(goal);
            // Parts less than 0.5 from the middle line are looked at from the front, others from
            // their own side: at X = -0.8 the sign is -1 and the way out leads to the left. He
            // stands 1.2 m out along it and faces back, so nothing of the car is between him and
            // the part.
            Vector3 outward = MathF.Abs(local.X) < 0.5f ? car.Transform.Forward : MathF.Sign(local.X) * car.Transform.Right;
            player.SetPoint((goal + 1.2f * outward) with { Y = car.Transform.Position.Y }, Angles.LookAlong(-outward));
            player.StartRoutine(new DemoPerson().Face(goal));
            game.Do("wait 0.8");
        }
    }

    /// <summary>In reverse gear, with the door open that he got out by.</summary>
    [Fact]
    public void ACarThatIsLeftRunningStaysWhereItIs()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "finished car Nettle"
            wait 1
            cheat "car at 362 489 0"
            cheat "stand at 359 489 0"
            wait 1
            get in
            wait 1
            hold key S for 2
            """);
        CarView car = GameWorld.Self.mainCarView!;
        // One press may not get him out while the car still rolls. Up to five are tried, with
        // three seconds after each, and the loop ends once he is outside.
        for (int i = 0; i < 5 && GameWorld.Self.player!.state.flags.IsInCar; i++) game.Do("press key F\nwait 3");
        Vector3 left = car.Transform.Position;
        game.Do("wait 20");
        // The engine has to run and a door has to be open, or the case would not be the one meant.
        // The car must also have left reverse by itself.
        Assert.Equal((true, true, false), (car.State.engineRunning, car.Doors.AnyDoorOpen(), car.Quorv.reversingNow));
        // In 20 seconds it may move by no more than 5 mm, so even slow creeping is found.
        Assert.InRange(Vector3.Distance(left, car.Transform.Position), 0, 0.005f);
    }

    [Fact]
    public void WhoeverChoosesARaceReadsWhatIsLooseAndStartsNoneByTheKeyOfALockedOne()
    {
        using var game = new PlayedGame(folder, "main_menu");
        game.Do("cheat \"finished car Clerk\"");
        // The bolts are taken from the saved state of the car, since the menu has no workshop with
        // a car to work at. The warning has to be read from that state.
        CarsDataService.GetCarPartsStates(GameWorld.Self, ECarID.Clerk).states["bumper front"].RemoveAllScrews();
        // The text about the bumper is expected twice. Between the two he goes down to a locked
        // race and confirms it, and the same warning afterwards shows that he is still at the
        // choice and nothing has started.
        game.Do("""
            click "Races"
            wait 1
            key back
            wait 1
            expect text "Tighten the front bumper"
            key down
            wait 0.2
            key down
            expect text "First win the race before this one."
            key confirm
            wait 1
            expect text "Tighten the front bumper"
            """);
    }

    [Fact]
    public void WhoeverStillWaitsForMoreSaysThanksForWhatCameInTheCar()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            cheat "finish car"
            wait 1
            """);
        (PlayerController player, CarTrunk trunk) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!.trunk!);
        for (int i = 0; i < 2; i++) trunk.Put(Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!.prop, trunk.Transform.Position);
        NpcController ottoline = Stage.Current.Content.Template("people/brack").Spawn<NpcController>()!;
        ottoline.Transform.Position = player.Transform.Position + player.Transform.Forward * 1.5f;
        // Puts an errand into the world that waits for crates and nothing else. It has to be set
        // before she is spoken to, because that first press is where she looks for what she wants.
        GameWorld.Self.errands = new Wants("milk_crate");
        try
        {
            game.Do("""
                wait 0.5
                look at "Ottoline Brack"
                press main
                wait 0.5
                """);
            // The first press hands over both crates from the trunk and opens no talk, although he
            // carries nothing and never goes to the car. The second press, with nothing left to
            // give, has to open the talk.
            Assert.Equal((2, 0, false), (ottoline.CountItems("milk_crate"), trunk.CountItems("milk_crate"), WorldState.IsDialogue));
            game.Do("""
                wait 1
                look at "Ottoline Brack"
                press main
                wait 0.5
                """);
            Assert.True(WorldState.IsDialogue);
            Stage.Current.Scenes.FindFirst<DialogueUI>()!.Leave();
        }
        finally
        {
            // The errand hangs on the world and not on this test, so it is taken away even when a
            // check above fails.
            GameWorld.Self.errands = null;
        }
    }

    /// <summary>
    /// The least an errand can be: it waits for one kind of thing from whoever brings it, and
    /// points to no place and no person, so it does not lead the player anywhere.
    /// </summary>
    sealed class Wants(string what) : IErrands
    {
        public bool IsWaitingFor(string thing, string person) => thing == what;
        public string ThanksFor(string thing, string person, int brought) => "";
        public Transform? Next => null;
        public NpcController? NextPerson => null;
    }

    [Fact]
    public void WhoeverStandsAboutTurnsToThePlayerTakesWhatSheWaitedForAndHasSomethingToSay() => Play("wait 0.1", () =>
    {
        Transform player = GameWorld.Self.player!.Transform;
        NpcController ottoline = Stage.Current.Content.Template("people/brack").Spawn<NpcController>()!;
        ottoline.Transform.Position = player.Position + player.Forward * 1.5f;
        SodaCan present = Stage.Current.Content.Template("workshop/props/soda_can").Spawn<SodaCan>()!;
        present.Transform.Position = player.Position + player.Right * 0.7f;
        // Only now is the can something she takes. The same look at her then offers a talk with
        // empty hands and a gift with the can, and the script checks both in this order.
        ottoline.acceptedItems.Add(present.nameId);
    }, """
        look at "Ottoline Brack"
        expect command TalkWithNpc
        take "soda"
        look at "Ottoline Brack"
        expect command GiveToNpc
        press main
        wait 1
        """, () =>
    {
        NpcController ottoline = Ottoline;
        // She may keep the can out of sight, so inactive objects count as well.
        Assert.NotNull(ottoline.Object.GetInTree<SodaCan>(includeInactive: true));
        Assert.False(GameWorld.Self.player!.state.HoldsSomething());
        // Both directions are flat and of length 1, so the product is the cosine of the angle
        // between them. More than 0.95 means that she faces him to within about 18 degrees.
        Assert.True(Vector3.Dot(ottoline.Transform.Forward, Vector3.Normalize((GameWorld.Self.player.Transform.Position - ottoline.Transform.Position) with { Y = 0 })) > 0.95f);
        Assert.True(WorldState.IsDialogue);
        Assert.False(GameWorld.Self.player!.DoMove);
        // The talk is left by a direct call, and he must be free to walk at once, with no frame in
        // between.
        Stage.Current.Scenes.FindFirst<DialogueUI>()!.Leave();
        Assert.True(GameWorld.Self.player.DoMove);
    });

    /// <summary>
    /// The naming is opened by the game's own call, and the script types and confirms as a player
    /// would. Afterwards the name has to be the shown one, and he must be able to walk, so the
    /// field has let go of the keys.
    /// </summary>
    [Fact]
    public void BennoAnswersToTheNameThatThePlayerGivesHim() => Play("wait 0.1", () => GameWorld.Self.assistantAI!.Object.Get<NpcController>()!.TryRenameByPlayer(), """
        wait 1.1
        type "Captain"
        key confirm
        wait 0.2
        """, () =>
    {
        Assert.Equal("Captain", GameWorld.Self.assistantAI!.Object.Get<NpcController>()!.ShownName);
        Assert.True(GameWorld.Self.player!.DoMove);
    });

    [Fact]
    public void SnowballsBurstOnWhoeverTheyHit() => Play("wait 0.1", () =>
    {
        Transform player = GameWorld.Self.player!.Transform;
        NpcController ottoline = Stage.Current.Content.Template("people/brack").Spawn<NpcController>()!;
        // She stands 2.2 ahead of him and the snow lies 0.8 to his right, so the two can be looked
        // at one after the other from where he is, and neither covers the other.
        ottoline.Transform.Position = player.Position + player.Forward * 2.2f;
        SceneObject snow = Stage.Current.Content.Template("workshop/props/snowball_pile").Spawn();
        snow.Transform.Position = player.Position + player.Right * 0.8f;
    }, """
        look at "snow"
        expect text "Take one"
        press main
        wait 0.5
        look at "Ottoline Brack"
        expect text "Throw"
        press main
        wait 0.6
        """, () =>
    {
        // The check comes 0.6 seconds after the throw, while she is still shown being hit. His
        // empty hand tells that the ball has left it.
        Assert.Equal("SnowBallHit", Ottoline.Object.Get<Animator>()!.StateOf());
        Assert.False(GameWorld.Self.player!.state.HoldsSomething());
    });

    [Fact]
    public void ADayCostsWhatItShouldAndIsKept()
    {
        (float Money, float Hints, float Fuel, float Coolant, float Canister) before = default, after = default;
        // The first figures are read after the hint is spent and the canister is in his hand, but
        // before anything is poured. The second are read after the pouring and the drive, so what
        // has changed between them was used on the way.
        Play("""
            ask for a hint
            expect hint
            given a car in need of service
            look at "hood"
            press main
            take "canister antifreeze"
            """, () => before = Owned(), """
            look at "tank antifreeze"
            press main
            twist off the caps
            start pouring
            pour to the end
            drop it
            look at "hood"
            press main
            wait 1
            walk to "tool trolley"
            look at "door fl"
            press main
            wait 1
            press key I
            expect driving
            cheat "other cars off"
            drive along "620,426 620,440 620,458 623,470 631,477 645,478 680,478" at 28
            press key F
            wait 0.3
            expect driving
            drive along "680,478 694,480 701,488 701.5,510 701.5,560 701.5,700" at 60
            brake to 0
            press key I
            press key F
            wait 1
            """, () =>
        {
            after = Owned();
            // A new save starts with the points of the template, and one has gone for the hint.
            // Money and points must then stay the same to the end of the day.
            Assert.Equal(GameWorld.Self.Data.savesTemplate!.playerData.hintPoints - 1, before.Hints);
            Assert.Equal((before.Money, before.Hints), (after.Money, after.Hints));
            Assert.InRange(after.Coolant - before.Coolant, 0.5f, 5);
            Assert.Equal(after.Coolant - before.Coolant, before.Canister - after.Canister, 0.05f); // what is in the car came out of the canister
            Assert.InRange(before.Fuel - after.Fuel, 0.02f, 1);
            var nose = new Vector3(0, 0.5f, 2);
            // The car is dented only now, after the figures are taken and at the very end of the
            // day. The bent bumper has to be found in the next game.
            GameWorld.Self.mainCarView!.Quorv.Damage!.Hit(new Bounds(nose, nose), force: 4);
        });
        Play("wait 0.1", () =>
        {
            var next = Owned();
            Assert.Equal((after.Money, after.Hints, after.Canister), (next.Money, next.Hints, next.Canister));
            // Money, points and the canister are compared exactly; for the fuel a hundredth of a
            // litre is allowed.
            Assert.Equal(after.Fuel, next.Fuel, 0.01f);
            MeshView bumper = GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart("bumper front")!.Object.GetInTree<MeshView>()!;
            // A bumper that is not bent yet shows its whole mesh. The loop gives up after 1000
            // rounds, at least five seconds of real time. Running frames alone would not do, as
            // they take hardly any time and the bending could not get ready.
            for (int i = 0; i < 1000 && bumper.Mesh!.Whole == bumper.Mesh; i++)
            {
                Thread.Sleep(5); // sheet metal is bent beside the game
                Stage.Current.RunFrames(1, 1f / 60);
            }
            Assert.NotSame(bumper.Mesh!.Whole, bumper.Mesh);
        });

        // Reads the figures anew at each call from whatever world is running, so it serves for
        // both days. Single throws unless there is exactly one canister for coolant.
        static (float Money, float Hints, float Fuel, float Coolant, float Canister) Owned()
        {
            CarView car = GameWorld.Self.mainCarView!;
            GlobalPlayerData player = GameWorld.Self.Data.gpd;
            return (player.moneyAmount, player.hintPoints, car.Tanks.tankFuel!.GetCurrentAmountLiters(), car.Tanks.tankAntiFreeze!.GetCurrentAmountLiters(), GameWorld.Self.canisters.Single(one => one.liquidType == ECarLiquidType.AntiFreeze).GetLeftLiters());
        }
    }

    [Fact]
    public void TheSlidersMoveWhatTheyAreCalledBy() => Play("""
        wait 0.1
        key back
        click "sound tab"
        wait 0.5
        """, () =>
    {
        SettingsUI settings = Stage.Current.Scenes.FindFirst<SettingsUI>()!;
        Mixer mixer = Stage.Current.Mixer;
        // Each slider is moved from 1 to 0.3 and must lower the group it is named for, so two
        // sliders that are mixed up are found. As an amplitude, 0.3 is about 10.5 dB below full; 3
        // dB are asked for, which leaves room for another curve.
        foreach ((Slider slider, SoundGroup group) in new[] { (settings.musicSlider!, SoundGroup.Music), (settings.soundSlider!, SoundGroup.Sounds) })
        {
            slider.Value = 1;
            float loud = mixer[group].Volume;
            slider.Value = 0.3f;
            Assert.True(mixer[group].Volume < loud - 3, $"{group} went from {loud} to {mixer[group].Volume} dB");
        }
    });

    /// <summary>
    /// The last living one with this id is taken. Destroyed ones may still be in the list and are
    /// passed over.
    /// </summary>
    static NpcController Ottoline => GameWorld.Self.npcs.FindLast(npc => npc.IsAlive() && npc.entityUID == "npc_brack")!;

    /// <summary>
    /// Takes the id of any place on the car and not only of a wheel; fenders are asked for with it
    /// too. It gives the part that belongs there now, whether it is fitted or lies somewhere.
    /// </summary>
    static MainCarPart Wheel(string place) => GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart(place)!;

    /// <summary>
    /// Height in the world of the body that is seen. It is compared with an earlier reading and
    /// means little alone.
    /// </summary>
    static float HeightOfCar => GameWorld.Self.mainCarView!.visibleRoot.Transform.Position.Y;
    static MainCarPart Battery() => GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart("battery")!;

    /// <summary>
    /// Looked up at each use, so it always belongs to the world that is running, also in the second
    /// of two games.
    /// </summary>
    static MainCarPart LostOnTheRoad => GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart("hood")!;

    /// <summary>
    /// The wheel comes first and the wrench second. Callers take the two apart by that order.
    /// </summary>
    static (Vector3, Vector3) Places() =>
        (GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart("wheel rr")!.Transform.Position, Stage.Current.Scenes.FindFirst<Wrench>()!.Transform.Position);

    [Fact]
    public void TheBackDoorOpensFromBehindTheHouseToo() => Play("wait 0.5", () =>
    {
        PlayerController player = GameWorld.Self.player!;
        BackDoor door = Stage.Current.Scenes.FindFirst<BackDoor>()!;
        Assert.True(door.IsBefore(player));
        // 1.8 on the far side of the door and 1 below its own point, since that point is not on
        // the ground. The question whether he is before it has to turn from yes to no by this move
        // alone.
        player.SetPoint(door.Transform.PointToWorld(new Vector3(0, -1, -1.8f)), Quaternion.Identity);
        player.Head.LookAhead(5);
        // Half a second lets his gaze settle. The door has to be what he looks at from here too,
        // or he could not open it.
        Stage.Current.RunFrames(30, 1 / 60f);
        Assert.IsType<BackDoor>(player.state.entLookAt);
        Assert.False(door.IsBefore(player));
    });

    /// <summary>
    /// He stands on a machine, away from the place of the dashboard, and a single press has to
    /// bring him round and fit it. The script does not walk him there itself.
    /// </summary>
    [Fact]
    public void WhoStandsBehindAMachineIsLedRoundItToHisCar() => Play("""
        take "dashboard"
        stand on "wheel balancer"
        press key E
        expect installed "dashboard"
        """, static () => { });

    /// <summary>
    /// Plays one game on the shared folder: the steps, the first look, then more steps and a second
    /// look. The looks run while the game is still open, so they may change the world for the steps
    /// that follow. The steps in more are played only together with lookAgain; without it the
    /// method ends after the first look. The game is closed in either case, also when a check
    /// throws, and the next call can begin from what it kept.
    /// </summary>
    void Play(string steps, Action look, string more = "", Action? lookAgain = null)
    {
        using var game = new PlayedGame(folder);
        game.Do(steps);
        look();
        if (lookAgain == null) return;
        game.Do(more);
        lookAgain();
    }
}
