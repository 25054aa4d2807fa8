/*
 * Plays the game in the workshop and checks what the player is taken to mean: which entity his
 * look finds, which command the main key gets, and what a press then does. A test starts a
 * PlayedGame, puts car, player and things in place, lets time pass with game.Do or RunFrames, and
 * then reads player.state or asks PlayerEyes. There, WhatIsAt gives what the ray hits, and
 * WhatIsMeantAt what he is taken to mean, which may lie beside the ray. GameWorld.Self is shared,
 * so it is read after the game has started.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What the dot in the middle of the screen means, in the real workshop.</summary>
[Collection(TheWorld.Name)]
public sealed class AimTests : IDisposable
{
    /// <summary>
    /// A random path under the temp folder gives a test case saves of its own, as xunit makes a new
    /// AimTests for each. Two games within one test share the folder, and the test with the bottle
    /// of nitro uses that.
    /// </summary>
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        // Directory.Delete throws if the folder does not exist, hence the check.
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    /// <summary>
    /// Starts a game and finishes a car by a cheat, with waits before and after so that the world
    /// is there and the car has settled. The cheat can name a car, as "finished car Pip" does. The
    /// caller owns the game and has to dispose it, and that before the folder is deleted.
    /// </summary>
    PlayedGame BesideFinishedCar(string cheat = "finish car")
    {
        var game = new PlayedGame(folder);
        game.Do($"""
            wait 0.5
            cheat "{cheat}"
            wait 1
            """);
        return game;
    }

    [Theory]
    [InlineData(-9, "command_closer_to_load")]
    [InlineData(9, "command_go_to_trunk")]
    public void WhoeverComesWithLuggageIsToldFromAfarWhereItGoes(float along, string way)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        game.Do("wait 0.5");
        player.Hands.PutIntoHand(Stage.Current.Content.Template("world/things/umbrella_1").Spawn<GenericHeldProp>()!);
        // along counts along the car's forward axis, so -9 is behind the car and 9 before it. The
        // sign turns the player towards the car in both rows. No command is offered from so far
        // away, but wayThere tells him from behind to come closer, and from the front to go round
        // to the trunk.
        player.SetPoint(car.Transform.Position + along * car.Transform.Forward, Angles.LookAlong(-MathF.Sign(along) * car.Transform.Forward.XZPlane()));
        game.Do("wait 0.5");
        Assert.Equal((ECommand.None, way), (player.state.mainCommand, player.state.wayThere?.Text));
    }

    /// <summary>Nothing else is there that he could mean.</summary>
    [Fact]
    public void WhoeverBringsSomethingNeedNotAimAtHerWhoWaitsForIt()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, Transform home) = (GameWorld.Self.player!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        GenericHeldProp wreath = Stage.Current.Content.Template("world/things/wreath").Spawn<GenericHeldProp>()!;
        player.Hands.PutIntoHand(wreath);
        player.SetPoint(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        game.Do("wait 1");
        NpcController agnes = Stage.Current.Content.Template("people/moll").Spawn<NpcController>()!;
        // She stands 2.2 ahead and 1.1 to the side, which is about 27 degrees off the direction he
        // faces, so the dot is well beside her.
        agnes.Transform.Position = player.Transform.Position + 2.2f * home.Forward + 1.1f * home.Right;
        // The entry is what makes her wait: it holds the nameId of the very thing that he has in
        // his hands.
        agnes.acceptedItems.Add(wreath.nameId);
        game.Do("wait 0.8");
        Assert.Equal(ECommand.GiveToNpc, player.state.mainCommand);
    }

    /// <summary>Her face is a little beside the dot.</summary>
    [Theory]
    [InlineData(0.35f, ECommand.GiveToNpc)]
    [InlineData(2, ECommand.PutIntoTrunk)]
    public void BesideAnOpenTrunkLuggageGoesToWhoeverWaitsForItAndIsLookedAt(float beside, ECommand command)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        // Shutting the doors first and then opening the trunk alone gives a known state, whatever
        // the cheat has left open.
        car.Doors.ShutAtOnce();
        car.Doors.TrunkDoor!.SetOpenAngle(open: true);
        game.Do("wait 1");
        GenericHeldProp wreath = Stage.Current.Content.Template("world/things/wreath").Spawn<GenericHeldProp>()!;
        Vector3 ahead = car.Transform.Forward.XZPlane();
        player.Hands.PutIntoHand(wreath);
        player.SetPoint(car.Transform.PointToWorld(new Vector3(-1.2f, 0, -3)), Angles.LookAlong(ahead));
        game.Do("wait 1");
        NpcController agnes = Stage.Current.Content.Template("people/moll").Spawn<NpcController>()!;
        // She stands 2.8 ahead of him and a little to the left. At 0.35 that is about 7 degrees
        // beside his look, and she gets the wreath. At 2 it is about 36 degrees, and the open
        // trunk wins.
        agnes.Transform.Position = player.Transform.Position + 2.8f * ahead - beside * car.Transform.Right;
        agnes.acceptedItems.Add(wreath.nameId);
        game.Do("wait 0.5");
        Assert.Equal(command, player.state.mainCommand);
    }

    /// <summary>
    /// The stereo takes the room in the trunk, so four crates have to go onto seats, one after the
    /// other. For each the player is sent on from the shut trunk, stands at the door that
    /// Hands.SeatDoor names, checks that his looks at the car mean this door, and loads the crate
    /// with one press.
    /// </summary>
    [Fact]
    public void WithAFullTrunkLuggageGoesByTheNearestDoorOntoASeat()
    {
        using PlayedGame game = BesideFinishedCar("finished car Clerk");
        game.Do("cheat \"fit stereo\"\nwait 1");
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        car.Doors.ShutAtOnce();
        game.Do("wait 0.5");
        List<string> missed = [];
        for (int crates = 1; crates <= 4; crates++)
        {
            GenericHeldProp crate = Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!;
            player.Hands.PutIntoHand(crate);
            // At the shut trunk he is sent on and reads why, and is not told to open it.
            Stand(-4 * car.Transform.Forward);
            Assert.Equal((ECommand.None, "command_past_subwoofer"), (player.state.mainCommand, player.state.wayThere?.Text));
            // Asked for anew with each crate, since the seat that is free may be behind another
            // door as the car fills up.
            DoorCarPart door = player.Hands.SeatDoor!;
            // The place lies 1.2 outward from the door's aim position, and the sign of its local X
            // tells which side is outward. Stand adds its offset to the car's position, so that
            // position is subtracted here first.
            Stand((door.heldPart.GetWorldInstalledAimPosition() - car.Transform.Position).XZPlane() + 1.2f * MathF.Sign(car.Transform.PointToLocal(door.heldPart.GetWorldInstalledAimPosition()).X) * car.Transform.Right);
            Assert.Equal((door, ECommand.PutIntoTrunk), (player.state.entLookAt, player.state.mainCommand));
            // And at the hood, the roof or the next door, as close as one gets.
            Vector3 eyes = player.Eyes.GetRay().From;
            for (int look = 0; look < 60; look++)
            {
                // Sixty looks form a grid on the car's middle line: look / 15 gives four heights
                // from 0.6 to 1.2, and look % 15 gives fifteen steps along the car from -1.75 to
                // 1.75. Look 32, for example, aims at a height of 1.0 and at -1.25 along the car.
                Vector3 at = car.Transform.PointToWorld(new Vector3(0, 0.6f + look / 15 * 0.2f, look % 15 * 0.25f - 1.75f));
                if (player.Eyes.WhatIsMeantAt(eyes, Vector3.Normalize(at - eyes))?.Entity != door) missed.Add($"{crates}: {car.Transform.PointToLocal(at)}");
            }
            game.Do("press main\nwait 1.5");
            Assert.True(door.Flags.isOpen && car.trunk!.IsOnSeat(crate.Transform) && !player.state.HoldsSomething());
            // The count has to grow by one with each round, which shows that the earlier crates
            // are still in the car.
            Assert.Equal(crates, car.trunk.CountItems("milk_crate"));
        }
        // Misses are collected over the four rounds and shown together, each with the number of
        // the crate and the target in the car's own space.
        Assert.Empty(missed);

        // Puts the player at an offset from the car's position and turns him back towards it, then
        // waits, so that player.state speaks of the new place.
        void Stand(Vector3 fromCar)
        {
            player.SetPoint(car.Transform.Position + fromCar, Angles.LookAlong(-fromCar.XZPlane()));
            game.Do("wait 0.5");
        }
    }

    /// <summary>Wherever he looks into the trunk.</summary>
    [Fact]
    public void WhoeverBringsABottleOfNitroToItsTrunkFitsItAndDoesNotLoadIt()
    {
        // The first game puts the kit on and is disposed before the second one opens the same
        // folder, so the second gets the bottle from the saves.
        using (PlayedGame before = BesideFinishedCar("finished car Clerk")) before.Do("cheat \"wear kit clerk_nos_2\"\nwait 1");
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5\ntake \"clerk_nos_2\"");
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        car.Doors.TrunkDoor!.SetOpenAngle(open: true);
        // Opening is a point in the trunk's own space. From there he is moved 0.6 back and put at
        // the height of the car's origin, so he stands close behind the car and faces forward.
        player.SetPoint((car.trunk!.Transform.PointToWorld(car.trunk.Opening) - 0.6f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        game.Do("wait 0.5");
        Vector3 eyes = player.Eyes.GetRay().From;
        // aside goes from -0.4 to 0.4 in five steps, and the limit of 0.5 leaves room for
        // rounding. Across the whole trunk he must mean the ghost of the bottle, and not the trunk
        // as a place for luggage.
        for (float aside = -0.4f; aside < 0.5f; aside += 0.2f)
            Assert.IsType<CarPartGhost>(player.Eyes.WhatIsMeantAt(eyes, Vector3.Normalize(car.trunk.Transform.PointToWorld(car.trunk.room.Center + aside * Vector3.UnitX) - eyes))?.Entity);
    }

    /// <summary>Out on the road, at a shut one.</summary>
    [Theory]
    [InlineData("Clerk", 0, 0.45f)]    // the bumper
    [InlineData("Clerk", 0.55f, 0.7f)] // a light
    [InlineData("Clerk", 0, 1.2f)]     // the rear window
    [InlineData("Pip", -0.5f, 0.7f)]
    public void WithRoomInTheTrunkOnePressLoadsIt(string name, float aside, float height)
    {
        using PlayedGame game = BesideFinishedCar($"finished car {name}");
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        car.Doors.ShutAtOnce();
        game.Do("wait 0.5");
        GenericHeldProp crate = Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!;
        player.Hands.PutIntoHand(crate);
        // The rear edge of the trunk's room: half its length is taken off the center along Z, as
        // the back of the car lies towards -Z.
        Vector3 rear = car.trunk!.Transform.PointToWorld(car.trunk.room.Center - car.trunk.room.Size.Z / 2 * Vector3.UnitZ);
        player.SetPoint((rear - 1.2f * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        // height counts from the car's origin and aside to its right, so the rows aim at different
        // things on the rear of a shut car. The same single press has to load the crate in each of
        // them, and the trunk as its parent proves it.
        player.StartRoutine(new DemoPerson().Face(rear with { Y = car.Transform.Position.Y + height } + aside * car.Transform.Right));
        game.Do("wait 1\npress main\nwait 1.5");
        Assert.Equal(car.trunk.Object, crate.Object.Parent);
    }

    [Fact]
    public void ACrateBeforeHisFeetIsPickedUpWithHisEyesOnTheHorizon()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, Transform home) = (GameWorld.Self.player!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        player.SetPoint(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        game.Do("wait 1.5");
        GenericHeldProp crate = Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!;
        // The crate falls from 0.3 above the floor, 1.1 before the player, and gets a second to
        // come to rest. His head is not turned down, and Grab has to be offered for the crate all
        // the same.
        crate.prop.WarpTo(player.Transform.Position + 1.1f * player.Transform.Forward + 0.3f * Vector3.UnitY);
        game.Do("wait 1");
        Assert.Equal((crate, ECommand.Grab), (player.state.entLookAt, player.state.mainCommand));
    }

    [Theory]
    [InlineData(0, 14)] // with what he took from the floor he looks up again
    [InlineData(-30, 53)] // unless he looks elsewhere himself
    public void WhoeverTakesSomethingFromTheFloorLooksUpAgain(float mouse, float down)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, Transform home) = (GameWorld.Self.player!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        player.SetPoint(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        game.Do("wait 1.5");
        GenericHeldProp crate = Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!;
        crate.prop.WarpTo(player.Transform.Position + 1.1f * player.Transform.Forward + 0.3f * Vector3.UnitY);
        player.Head.LookAhead(55);
        game.Do("wait 1\npress main");
        // The movement comes after the press and before the wait, so it falls into the time in
        // which his head would be raised again.
        player.Head.OnRotateInput(new Vector2(mouse, 0));
        game.Do("wait 1.5");
        Assert.Equal(crate, player.state.entHeldMain);
        // The head was set to 55 before the crate was taken. Without a movement of the mouse it
        // must be back between 10 and 18, and with one it has to remain between 49 and 57.
        Assert.InRange(player.rotatable.LocalAngles.X, down - 4, down + 4);
    }

    /// <summary>Luggage that only has to be carried a few steps further, or round the car, is loaded by the key that asks for it.</summary>
    [Theory]
    [InlineData(0, -7, true)]
    [InlineData(1.6f, 1, true)]
    [InlineData(1.6f, 1, false)]
    [InlineData(0.5f, 4, true)]
    public void WhoeverAsksForItFromAFewStepsAwayCarriesHisLuggageToTheTrunk(float aside, float ahead, bool isOpen)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        car.Doors.TrunkDoor!.SetOpenAngle(isOpen);
        game.Do("wait 0.5");
        GenericHeldProp umbrella = Stage.Current.Content.Template("world/things/umbrella_1").Spawn<GenericHeldProp>()!;
        player.Hands.PutIntoHand(umbrella);
        Vector3 place = car.Transform.PointToWorld(new Vector3(aside, 0, ahead));
        // He faces the middle of the car and not its trunk, so the key must find the trunk by
        // itself. In one row the lid is shut, and the luggage has to be loaded there, too.
        player.SetPoint(place, Angles.LookAlong((car.Transform.Position - place).XZPlane()));
        game.Do("wait 0.5");
        // mainCommand is what the key does from here, and commandThere what it does after he has
        // walked to the place. From this distance the first must be None and the second
        // PutIntoTrunk.
        Assert.Equal((ECommand.None, ECommand.PutIntoTrunk), (player.state.mainCommand, player.state.commandThere));
        player.OnMainCommandInput();
        game.Do("wait 5");
        Assert.Equal(car.trunk!.Object, umbrella.Object.Parent);
    }

    /// <summary>One press takes him to the door of a car that is ready, and in.</summary>
    [Fact]
    public void WhoeverAsksForItFromAFewStepsAwaySitsInHisCar()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        // He stands 3.2 beside the car's origin and 2.2 ahead of it, turned to the middle of the
        // driver's door. From there the door is out of reach, and commandThere has to name
        // SitIntoCar.
        Vector3 door = car.Doors.DriverDoor!._colliders[0].Bounds.Center, place = car.Transform.PointToWorld(new Vector3(-3.2f, 0, 2.2f));
        player.SetPoint(place, Angles.LookAlong((door - place).XZPlane()));
        player.Head.LookAhead(14);
        game.Do("wait 0.5");
        Assert.Equal((ECommand.None, ECommand.SitIntoCar), (player.state.mainCommand, player.state.commandThere));
        player.OnMainCommandInput();
        // Three seconds have to be enough for the way to the door and for getting in.
        game.Do("wait 3");
        Assert.True(player.state.flags.IsInCar);
    }

    /// <summary>From the wrong side, too: a finger on "Get in" takes him round the car.</summary>
    [Fact]
    public void WhoeverFollowsASignGoesRoundHisCar()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        DoorCarPart door = car.Doors.DriverDoor!;
        // side is 1 or -1 for the side on which the driver's door lies. With -2 * side the player
        // starts on the opposite one, so GoTo has to lead him round the car before he can get in.
        float side = MathF.Sign(car.Transform.PointToLocal(door._colliders[0].Bounds.Center).X);
        player.SetPoint(car.Transform.PointToWorld(new Vector3(-2 * side, 0, 1)), car.Transform.Rotation);
        game.Do("wait 0.5");
        player.GoTo(door, door._colliders[0].Bounds.Center);
        game.Do("wait 6");
        Assert.True(player.state.flags.IsInCar);
    }

    /// <summary>Also where its place lies nearer to the door on the other side, which is shut.</summary>
    [Theory]
    [InlineData("mus_controls", 4)]
    [InlineData("steering wheel", 2.8f)]
    [InlineData("seat l", 2.8f)]
    public void WhoeverBringsAPartFromAFewStepsAwayFitsItThroughTheOpenDoorOnHisSide(string place, float aside)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart part = car.Assembler!.GetCurrentPart(place)!;
        // The minus makes this the side away from the driver's door. The player stands there and
        // the right door is opened for him, while the driver's door is left alone.
        float side = -MathF.Sign(car.Transform.PointToLocal(car.Doors.DriverDoor!._colliders[0].Bounds.Center).X);
        car.Doors.GetRightDoor()!.SetOpenAngle(open: true);
        // The part may be loose already, and then there is nothing to take off.
        if (part.Flags.IsInstalled) Assert.True(car.Assembler.TryUninstall(part));
        player.Hands.PutIntoHand(part);
        // He starts 2.6 behind the car's origin and aside out from it, and faces the place of the
        // part, which is out of reach from there.
        Vector3 stands = car.Transform.PointToWorld(new Vector3(aside * side, 0, -2.6f)), goal = part.heldPart.GetWorldInstalledAimPosition();
        player.SetPoint(stands, Angles.LookAlong((goal - stands).XZPlane()));
        player.Head.LookAhead(10);
        game.Do("wait 0.5");
        Assert.Equal((ECommand.None, ECommand.Install), (player.state.mainCommand, player.state.commandThere));
        player.OnMainCommandInput();
        game.Do("wait 5");
        Assert.True(part.Flags.IsInstalled);
        // After fitting he must still be on the side where he started, so he reached in through
        // the open door and did not walk round the car.
        Assert.Equal(side, MathF.Sign(car.Transform.PointToLocal(player.Transform.Position).X));
    }

    /// <summary>With his eyes on the ground beside it, too.</summary>
    [Fact]
    public void WhoeverCarriesLuggagePastHisCarIsToldWhereItGoes()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        game.Do("wait 0.5");
        player.Hands.PutIntoHand(Stage.Current.Content.Template("world/things/umbrella_1").Spawn<GenericHeldProp>()!);
        // Twenty behind the car and with his back to it, he gets no hint at all.
        player.SetPoint(car.Transform.Position - 20 * car.Transform.Forward, Angles.LookAlong(-car.Transform.Forward.XZPlane()));
        game.Do("wait 0.5");
        Assert.Null(player.state.wayThere);
        // Now he stands 5.5 behind the car and 1.5 to the left, turned by 0.35 radians, about 20
        // degrees, from the car's direction. That he is near and looks roughly that way must be
        // enough for the hint, while no command is offered yet.
        player.SetPoint(car.Transform.Position - 5.5f * car.Transform.Forward - 1.5f * car.Transform.Right, Angles.LookAlong(Vector3.Transform(car.Transform.Forward, Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.35f)).XZPlane()));
        game.Do("wait 0.5");
        Assert.Equal((ECommand.None, "command_closer_to_load"), (player.state.mainCommand, player.state.wayThere?.Text));
    }

    /// <summary>
    /// Looks at a machine from twelve places and sorts the looks that WhatIsAt gives to it: met, if
    /// one of its meshes really lies on the ray, and between, if none does. The second count must
    /// be zero, so that a look through the frame finds what is behind.
    /// </summary>
    [Theory]
    [InlineData("engine stand")]
    [InlineData("engine hoist")]
    public void WhoeverLooksBetweenTheBarsOfAMachineMeansWhatIsBehind(string name)
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        var all = new List<Entity>();
        Stage.Current.Scenes.FindAll(all);
        Entity machine = all.First(entity => entity.entityUID == name);
        var views = new List<MeshView>();
        machine.Object.GetInTree(views);
        (int met, int between) = (0, 0);
        for (int place = 0; place < 12; place++)
        {
            // place is taken as an angle in radians, so the twelve places are spread round the
            // machine at a distance of 1.9, with the eyes 1.6 above its origin.
            Vector3 eyes = machine.Transform.Position + new Vector3(1.9f * MathF.Cos(place), 1.6f, 1.9f * MathF.Sin(place));
            for (int look = 0; look < 225; look++)
            {
                // The 225 targets fill a box round the machine: X and Z reach 7 * 0.07 = 0.49 to
                // either side, and Y goes from 0 to 28 * 0.07 = 1.96. Look 16, for example, aims
                // at X -0.42, Y 0.14 and Z -0.21.
                Vector3 way = Vector3.Normalize(machine.Transform.Position + new Vector3(look % 15 - 7, 2 * (look / 15), look * 4 % 15 - 7) * 0.07f - eyes);
                if (GameWorld.Self.player!.Eyes.WhatIsAt(eyes, way)?.Entity != machine) continue;
                if (views.Exists(view => view.IsOn(eyes, way, out _))) met++;
                else between++;
            }
        }
        // Without a fair number of real hits, the zero below would prove nothing.
        Assert.True(met > 50, $"only {met} looks found it");
        Assert.Equal(0, between);
    }

    /// <summary>
    /// Lays the seat halfway between the eyes and the battery. The ray meets the seat first, but
    /// the battery is marked, so it is what he means. A look that goes 0.3 to the side has to find
    /// the seat again, so the mark does not swallow what he looks at beside it.
    /// </summary>
    [Fact]
    public void WhatTheGuideMarksIsTakenFromBehindAnotherPart()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        (PlayerEyes eyes, CarAssembler car) = (GameWorld.Self.player!.Eyes, GameWorld.Self.mainCarView!.Assembler!);
        MainCarPart marked = car.GetCurrentPart("battery")!, before = car.GetCurrentPart("seat l")!;
        Vector3 middle = marked.Object.GetInTree<Collider>()!.Bounds.Center, from = middle + new Vector3(0, 1.2f, 1.2f);
        // WarpTo sets the origin of the part, but it is the middle of its collider that has to lie
        // on the ray. Adding the distance between the wanted point and the present middle to the
        // origin does that. The rotation must stay as it is, since turning the part would change
        // its bounds.
        before.WarpTo(before.Transform.Position + Vector3.Lerp(middle, from, 0.5f) - before.Object.GetInTree<Collider>()!.Bounds.Center, before.Transform.Rotation);
        // One frame of a millisecond lets the colliders follow the warp and leaves the part hardly
        // any time to fall.
        Stage.Current.RunFrames(1, 0.001f);
        Assert.Equal(before, eyes.WhatIsAt(from, middle - from)?.Entity);
        Assert.Equal(marked, eyes.WhatIsMeantAt(from, middle - from)?.Entity);
        Assert.Equal(before, eyes.WhatIsMeantAt(from, middle - from + new Vector3(0.3f, 0, 0))?.Entity);
    }

    /// <summary>
    /// Battery and hood lie 1.5 apart before the car, and the look goes into the gap. He must mean
    /// the battery, which is marked, and a look straight at the hood must still mean the hood.
    /// </summary>
    [Fact]
    public void WhoeverLooksAboutThereMeansWhatGlowsAndNotItsNeighbour()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        (PlayerEyes eyes, CarView car) = (GameWorld.Self.player!.Eyes, GameWorld.Self.mainCarView!);
        MainCarPart marked = car.Assembler!.GetCurrentPart("battery")!, beside = car.Assembler.GetCurrentPart("hood")!;
        Vector3 place = car.Transform.PointToWorld(new Vector3(0.3f, 0.4f, 4.6f)), right = car.Transform.Right;
        marked.WarpTo(place, Quaternion.Identity);
        beside.WarpTo(place + 1.5f * right, Quaternion.Identity);
        game.Do("wait 1");
        (Bounds glows, Bounds neighbour) = (marked.Object.GetInTree<Collider>()!.Bounds, beside.Object.GetInTree<Collider>()!.Bounds);
        Vector3 from = glows.Center + 1.5f * Vector3.UnitY + 1.5f * car.Transform.Forward, gap = glows.Center + 0.45f * right;
        // Makes sure that the ray really hits nothing in the gap. If it met the battery itself,
        // the next line would prove nothing.
        Assert.Null(eyes.WhatIsAt(from, gap - from)?.Entity);
        Assert.Equal(marked, eyes.WhatIsMeantAt(from, gap - from)?.Entity);
        Assert.Equal(beside, eyes.WhatIsMeantAt(from, neighbour.Center - from)?.Entity);
    }

    /// <summary>Neither from within the workshop nor from behind it, where its back door has another side, and whatever he carries.</summary>
    [Fact]
    public void NothingIsUsedThroughAWall()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        PlayerController player = GameWorld.Self.player!;
        Vector3 middle = GameWorld.Self.workplace!.CarPlace!.Value;
        NpcController somebody = Stage.Current.Content.Template("people/brack").Spawn<NpcController>()!;
        (int walls, var wrong) = (0, new HashSet<string>());
        // Goes through the empty hand and a wheel in it, four directions, nine places along each
        // wall and both sides of it, with forty looks from each. What is wrong goes into a set, so
        // the same thing through the same wall is named once.
        foreach (string holds in (string[])["", "wheel fl"])
        {
            if (holds != "") game.Do($"take \"{holds}\"\nwait 0.5");
            foreach (Vector3 side in (Vector3[])[-Vector3.UnitX, Vector3.UnitX, -Vector3.UnitZ, Vector3.UnitZ])
                for (int along = -4; along <= 4; along++)
                {
                    // side is one of the axes, so swapping its X and Z gives a direction along the
                    // wall. The rays start at a height of 1.6, one unit apart.
                    Vector3 aside = new(side.Z, 0, side.X), from = middle + along * aside + 1.6f * Vector3.UnitY;
                    // Just ground whose name begins with "solid" counts as a wall. Where the ray
                    // meets nothing within 12, or something else, the place is skipped.
                    if (!Stage.Current.Physics.Ray(from, side, 12, new HitFilter(LayerMask.Of(Layer.Ground), WithTriggers: false), out Hit wall) || !wall.Object.Name.StartsWith("solid", StringComparison.Ordinal)) continue;
                    walls++;
                    foreach (bool isOutside in (bool[])[false, true])
                    {
                        // From inside, the eyes are 0.5 before the wall and the person is 0.9
                        // behind it. From outside, the eyes are 0.9 beyond it and the person is
                        // 0.8 inside. So he is on the far side in both cases.
                        Vector3 eyes = wall.Point + (isOutside ? 0.9f : -0.5f) * side;
                        player.Transform.Position = eyes with { Y = middle.Y };
                        somebody.Transform.Position = (wall.Point + (isOutside ? -0.8f : 0.9f) * side) with { Y = middle.Y };
                        game.Do("wait 0.02");
                        for (int look = 0; look < 40; look++)
                        {
                            // The looks fan out to 0.9 on either side in ten steps, and downwards
                            // from 0 to 0.9 in four. From outside the direction is turned round,
                            // so that it goes towards the wall again.
                            Vector3 way = Vector3.Normalize((isOutside ? -1 : 1) * side + (look % 10 - 4.5f) * 0.2f * aside - look / 10 * 0.3f * Vector3.UnitY);
                            // A finding counts if it is within reach and of use. From outside that
                            // is anything except the back door and a slot with a keeper, which may
                            // be used from there. From inside it is just the person behind the
                            // wall.
                            if (player.Eyes.WhatIsMeantAt(eyes, way) is { Entity: { } meant, Hit.Distance: var away } && away <= player.config.InteractDistance && (isOutside ? meant is not (BackDoor or GenericItemSlot { Keeper: not null }) : meant == somebody) && player.IsOfUse(meant, away)) wrong.Add($"{meant.Object.Name} through {wall.Object.Name}");
                        }
                    }
                }
        }
        // More than thirty walls must have been found, so that an empty list of faults cannot come
        // from having tested nothing.
        Assert.True(walls > 30, $"{walls} walls");
        Assert.True(wrong.Count == 0, string.Join("; ", wrong));
    }

    [Fact]
    public void WhoeverLooksAtTheWallBesideTheGateDoesNotMeanTheStallOutside()
    {
        using PlayedGame game = BesideFinishedCar();
        PlayerController player = GameWorld.Self.player!;
        Vector3 middle = GameWorld.Self.workplace!.CarPlace!.Value, eyes = middle + new Vector3(-0.68f, 1.65f, 5.26f);
        player.Transform.Position = eyes with { Y = middle.Y };
        game.Do("wait 0.02");
        Vector3 stall = Stage.Current.Scenes.FindFirst<CanisterRefillShop>()!.slotsForCanisters[ECarLiquidType.Fuel].Transform.Position;
        (int atWall, int atStall) = (0, 0);
        for (float aside = -0.3f; aside < 0.3f; aside += 0.02f)
        {
            // The look sweeps 0.3 radians to either side of the stall in steps of 0.02. For each
            // direction the test asks whether a ray of 3 hits ground, and whether a slot is meant.
            // Both at once would mean that the stall is offered through the wall.
            Vector3 way = Vector3.Transform(Vector3.Normalize(stall - eyes), Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside));
            bool isStall = player.Eyes.WhatIsMeantAt(eyes, way)?.Entity is GenericItemSlot;
            bool isWall = Stage.Current.Physics.Ray(eyes, way, 3, new HitFilter(LayerMask.Of(Layer.Ground), WithTriggers: false), out _);
            if (isWall) atWall++;
            else if (isStall) atStall++;
            Assert.False(isWall && isStall, $"{aside:0.00} beside it");
        }
        // The sweep must have met the wall and the stall more than three times each, or it would
        // not have crossed the edge between them.
        Assert.True(atWall > 3 && atStall > 3, $"{atWall} at the wall, {atStall} at the stall");
    }

    // The dashboard lies below the roof for whoever stands beside the car.
    [Fact]
    public void ThroughAnOpenDoorAToyFindsItsPlace()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        ToyView duck = car.Assembler!.Toys.SpawnToy(EToyType.Duck, player.Transform.Position + Vector3.UnitY, Quaternion.Identity)!;
        player.Hands.PutIntoHand(duck);
        car.Doors.OpenDriverDoor();
        game.Do("wait 1");
        // The eyes are outside the driver's door, 1.65 above the car's origin. The direction
        // outward loses its height after it was normalized, so the step is at most 0.6 long.
        Vector3 door = car.Doors.DriverDoor!.Transform.Position, eyes = door with { Y = car.Transform.Position.Y + 1.65f } + 0.6f * Vector3.Normalize(door - car.Transform.Position) with { Y = 0 };

        Assert.IsType<AccessorySocket>(player.Eyes.WhatIsMeantAt(eyes, car.Transform.Position + 1.35f * Vector3.UnitY - eyes)?.Entity);
        // Null means that nothing has to be done first. Once the doors are shut, the same call has
        // to name the door.
        Assert.Null(duck.NeededFor(car, player.state));

        car.Doors.CloseAllDoors();
        game.Do("wait 1");
        Assert.Equal("prompt_open_door", duck.NeededFor(car, player.state)?.Text);
    }

    /// <summary>With nothing but the key that he reads, from before the hood and with his back to the car.</summary>
    [Theory]
    [InlineData(true, 180)]
    [InlineData(true, 0)]
    [InlineData(false, 180)]
    [InlineData(false, 0)]
    public void WhoeverPressesWithAPlateOrAToyInHandHasItOnHisCar(bool isPlate, float turn)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        // A plate that is already there comes off first, so that the socket is free for the new
        // one. With an empty socket the call is skipped.
        if (isPlate) car.Accessories.GetNumberPlateSocket(false)!.numberPlate?.ComeOff(car);
        // Position and rotation do not matter here, because the thing goes into his hands right
        // away. A plate then gets its type and its characters. For a toy the cast gives null, and
        // Init is skipped.
        Fitting brought = isPlate ? Plates.SpawnNumberPlate(ENumberPlateType.EU, default, default)! : car.Assembler!.Toys.SpawnToy(EToyType.Duck, default, default)!;
        (brought as NumberPlateView)?.Init(new CarNumberPlateData { type = ENumberPlateType.EU, chosenCharacters = [.. "PELL-05".Select(sign => new CharData(true, sign))] });
        player.Hands.PutIntoHand(brought);
        // He stands 4 ahead of the car's origin. With turn 0 he looks the same way as the car and
        // so has it behind him, and with 180 he faces its hood.
        player.SetPoint(car.Transform.PointToWorld(new Vector3(0.6f, 0, 4)) with { Y = player.Transform.Position.Y }, car.Transform.Rotation * Angles.ToRotation(new Vector3(0, turn, 0)));
        game.Do("wait 1");
        string read = "";
        // Up to four presses are allowed, and the loop ends as soon as the thing has left his
        // hand. The text collects what the player could read before each press, so that a failure
        // shows the whole way.
        for (int presses = 0; presses < 4 && player.state.entHeldMain == brought; presses++)
        {
            read += $"{player.state.mainCommand} {player.state.entLookAt?.entityUID} {player.state.mainNeed?.Text} {player.state.wayThere?.Text}; ";
            game.Do("press key E\nwait 3.5");
        }
        // The hood has to be shut as well at the end, since he starts right before it and a press
        // could have gone to it.
        Assert.True(player.state.entHeldMain == null && !car.Doors.IsHoodOpen(), read + player.Transform.Position);
    }

    [Fact]
    public void WhatComesNextIsTakenByWhoeverLooksAtItAlsoFromBehindSomebodysLegs()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        PlayerEyes eyes = GameWorld.Self.player!.Eyes;
        MainCarPart battery = GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart("battery")!;
        Vector3 middle = battery.Object.GetInTree<Collider>()!.Bounds.Center, from = middle + new Vector3(0, 1.5f, 1.4f);
        // This look is much flatter than the one to the battery: it falls by 0.4 for 1 ahead,
        // where the battery lies 1.5 down at 1.4. It must not mean the battery, or the checks
        // below would pass too easily.
        Assert.NotEqual(battery, eyes.WhatIsMeantAt(from, new Vector3(0, -0.4f, -1))?.Entity);

        NpcController somebody = Stage.Current.Content.Template("people/brack").Spawn<NpcController>()!;
        Vector3 way = middle - from, between = from + way * 0.7f;
        // The person stands at 0.7 of the way to the battery. Straight in the line he is meant
        // himself. Moved aside by 0.23, he may still be close to the ray, but now the battery has
        // to be meant.
        foreach ((float aside, Entity seen) in new (float, Entity)[] { (0, somebody), (0.23f, battery) })
        {
            somebody.Transform.Position = between with { X = between.X + aside, Y = middle.Y };
            game.Do("wait 0.3");
            Assert.Equal(seen, eyes.WhatIsMeantAt(from, way)?.Entity);
        }
        somebody.Transform.Position = between with { X = between.X + 1.2f, Y = middle.Y };
        game.Do("wait 0.3");
        // With the person 1.2 aside, a look that is turned far off the battery must not mean it,
        // and a look at the person's middle must mean him.
        Assert.NotEqual(battery, eyes.WhatIsMeantAt(from, way + Vector3.UnitX)?.Entity);
        Assert.Equal(somebody, eyes.WhatIsMeantAt(from, somebody.Transform.Position + Vector3.UnitY - from)?.Entity);
    }

    /// <summary>
    /// Looks for the edge of eight parts in many directions and then points a little past it. Where
    /// something of use lies under the dot, that thing or a marked part has to be meant, and
    /// anything else counts as taken. Where nothing of use is hit, meaning something useful counts
    /// as met, and the rest as missed.
    /// </summary>
    [Fact]
    public void WhoeverPointsAHairBesideAThingMeansIt()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        PlayerController player = GameWorld.Self.player!;
        (int met, int taken) = (0, 0);
        var missed = new List<string>();
        foreach (string place in (string[])["battery", "wheel fl", "wheel rl", "light fl", "mirror l", "seat l", "bumper front", "hood"])
        {
            MainCarPart part = GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart(place)!;
            Vector3 middle = part.Object.GetInTree<Collider>()!.Bounds.Center;
            // look / 8 chooses one of eight places round the part, and look % 8 one of eight
            // directions away from its middle, both in steps of 45 degrees. Look 19, for example,
            // stands at 90 degrees and moves the dot towards 135.
            for (int look = 0; look < 64; look++)
            {
                (float stand, float turn) = (look / 8 * MathF.Tau / 8, look % 8 * MathF.Tau / 8);
                Vector3 eyes = middle + new Vector3(1.3f * MathF.Cos(stand), 1.4f, 1.3f * MathF.Sin(stand)), ahead = Vector3.Normalize(middle - eyes);
                // right and the cross product beside it are at right angles to the look and to
                // each other, so aside keeps its length of 1 while turn carries it round the dot.
                Vector3 right = Vector3.Normalize(Vector3.Cross(ahead, Vector3.UnitY)), aside = right * MathF.Cos(turn) + Vector3.Cross(right, ahead) * MathF.Sin(turn);
                // Where something else hides the middle of the part there is no edge to search
                // for, and the place is skipped.
                if (player.Eyes.WhatIsAt(eyes, ahead)?.Entity != part) continue;
                float edge = 0;
                while (player.Eyes.WhatIsAt(eyes, ahead + aside * edge)?.Entity == part) edge += 0.01f;
                // 0.03 past the edge, at a length of 1 ahead, is a little under two degrees.
                Vector3 way = ahead + aside * (edge + 0.03f);
                Entity? meant = player.Eyes.WhatIsMeantAt(eyes, way)?.Entity;
                if (player.Eyes.WhatIsAt(eyes, way) is { Entity: { } exact } hit && player.IsOfUse(exact, hit.Hit.Distance)) taken += meant == exact || meant is MainCarPart { Flags.IsHinted: true } ? 0 : 1;
                else if (meant != null && player.IsOfUse(meant, 0)) met++;
                else missed.Add($"{place} from {stand:0.0} towards {turn:0.0}");
            }
        }
        Assert.True(met > 50, $"only {met} looks went past");
        Assert.Equal(0, taken);
        // One miss for twenty hits is allowed, rounded down: with 59 met, two misses pass and
        // three fail.
        Assert.True(missed.Count <= met / 20, string.Join("; ", missed));
    }

    /// <summary>Also where that is empty, as in a bumper.</summary>
    [Fact]
    public void EveryLoosePartLiesOnItsSideOfTheCarAndIsFoundInItsMiddle()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 1");
        CarView car = GameWorld.Self.mainCarView!;
        // Parts that are installed or switched off are left out, since the test is about what lies
        // on the floor to be picked up.
        foreach (MainCarPart part in car.carParts.Where(static part => part is { Flags.IsInstalled: false, Object.ActiveInTree: true }))
        {
            Vector3 middle = part.Object.GetInTree<Collider>()!.Bounds.Center, place = car.Transform.PointToLocal(middle);
            float side = car.Transform.PointToLocal(part.heldPart.GetWorldInstalledPosition()).X;
            // side is the X of the place where the part will be fitted, so a positive product
            // means that it lies on that side of the car. This is asked of wheels and side doors,
            // but not of a trunk lid, whose doorType is Trunk.
            if (part is DoorCarPart { doorType: EDoorType.Door } or WheelCarPart) Assert.True(side * place.X > 0, $"{part.PlaceID} lies at {place}");
            int found = 0;
            for (int look = 0; look < 12; look++)
            {
                // The eyes go round the part in twelve steps of 30 degrees, 1.2 away from its
                // middle and at the height of somebody who stands on the floor.
                Vector3 eyes = middle with { Y = car.Transform.Position.Y + 1.65f } + 1.2f * new Vector3(MathF.Cos(look * MathF.Tau / 12), 0, MathF.Sin(look * MathF.Tau / 12));
                if (GameWorld.Self.player!.Eyes.WhatIsMeantAt(eyes, middle - eyes)?.Entity == part) found++;
            }
            // Walls and machines may stand on the other side.
            Assert.True(found >= 8, $"{part.PlaceID} was found from {found} of 12 sides");
            // For the parts in this list it is not enough to be found from near by: somebody who
            // stands beside the car must be able to reach them, too.
            if (GameWorld.Self.carPartList.Car10PartsToSetUnistalled.Contains(part.PlaceID)) Assert.True(IsInReachFromTheCar(car, part, middle), $"{part.PlaceID} lies at {place}, where nobody gets at it from the car");
        }
    }

    [Fact]
    public void ADriverOpensHisDoorButNotByItsMirror()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "finished car Clerk"
            wait 1
            get in
            wait 1
            """);
        CarAssembler car = GameWorld.Self.mainCarView!.Assembler!;
        // Both questions use the same distance of 0.7 and the same driver, so the difference lies
        // in the part: the door is of use to him, and the mirror on it is not.
        Assert.True(GameWorld.Self.player!.IsOfUse(car.GetCurrentPart("door fl")!, 0.7f));
        Assert.False(GameWorld.Self.player.IsOfUse(car.GetCurrentPart("mirror l")!, 0.7f));
    }

    [Theory]
    [InlineData("Pip")]
    [InlineData("Parson")]
    [InlineData("Turnip")]
    public void BehindACarThatRunsOneMeansItsTailgate(string name)
    {
        using PlayedGame game = BesideFinishedCar($"finished car {name}");
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        car.EnterState(ECarViewState.FreeDrive);
        car.Doors.OpenDriverDoor();
        // With the engine running and the driver's door open, getting in is close at hand, and yet
        // a look at the tailgate must offer to open that.
        car.State.engineRunning = true;
        MeshView view = car.Doors.TrunkDoor!.Object.Get<MeshView>()!;
        // Placed carries the bounds of the mesh into the world. The player then stands behind the
        // middle of the lid, by half its depth and 1 more.
        Bounds lid = view.Mesh!.Bounds.Placed(view.Transform.ToWorld);
        player.SetPoint((lid.Center - (lid.Size.Z / 2 + 1) * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        foreach (float height in (float[])[0.3f, 0.5f, 0.7f])
        {
            // The heights are shares of the lid from its lower edge: 0.3 aims a fifth of its
            // height below the middle, and 0.7 a fifth above it.
            player.StartRoutine(new DemoPerson().Face(lid.Center + (height - 0.5f) * lid.Size.Y * Vector3.UnitY));
            game.Do("wait 1");
            Assert.Equal(ECommand.OpenClose, player.state.mainCommand);
        }
    }

    /// <summary>
    /// Searches for the edge of each wheel in sixteen directions, seen from 2 outside it and 1.3
    /// above, and points 0.01 past it. What he means there must not be a door, although doors are
    /// close to the wheels.
    /// </summary>
    [Fact]
    public void WhoeverPointsAHairBesideAWheelMeansNoDoor()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        int looks = 0;
        foreach (string place in GameConstants.WheelsRootIds)
        {
            Vector3 middle = car.Assembler!.GetCurrentPart(place)!.Object.GetInTree<Collider>()!.Bounds.Center;
            Vector3 outward = car.Transform.Right * MathF.Sign(car.Transform.PointToLocal(middle).X), eyes = middle + 2 * outward + 1.3f * Vector3.UnitY, ahead = Vector3.Normalize(middle - eyes);
            Vector3 right = Vector3.Normalize(Vector3.Cross(ahead, Vector3.UnitY));
            for (int turn = 0; turn < 16; turn++)
            {
                Vector3 aside = right * MathF.Cos(turn * MathF.Tau / 16) + Vector3.Cross(right, ahead) * MathF.Sin(turn * MathF.Tau / 16);
                float edge = 0;
                while (player.Eyes.WhatIsAt(eyes, ahead + aside * edge)?.Entity is MainCarPart { Flags.isWheel: true }) edge += 0.01f;
                Vector3 way = ahead + aside * (edge + 0.01f);
                // An edge of 0 means that the wheel was hidden from the start. A look that meets
                // another car part is skipped too, since he may well mean what is under the dot.
                // What remains are looks into a gap.
                if (edge == 0 || player.Eyes.WhatIsAt(eyes, way) is { Entity: MainCarPart }) continue;
                Assert.False(player.Eyes.WhatIsMeantAt(eyes, way)?.Entity is DoorCarPart, $"{place} towards {turn}");
                looks++;
            }
        }
        Assert.True(looks > 20, $"only {looks} looks went past");
    }

    [Fact]
    public void ThroughTheCabinNobodyMeansTheDoorOnTheFarSide()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        // With these two switched off, the eyes at X -2.2 have a free view through the cabin to
        // the other side.
        foreach (string place in (string[])["door fl", "door rl"]) car.Assembler!.GetCurrentPart(place)!.Object.Active = false;
        Vector3 eyes = car.Transform.PointToWorld(new Vector3(-2.2f, 1.6f, 1.4f));
        for (int look = 0; look < 100; look++)
        {
            // The hundred targets form a grid at X 0.75, on the far side: ten heights from 0.8 to
            // 1.25 and ten steps along the car from -1 to 0.35.
            Vector3 at = car.Transform.PointToWorld(new Vector3(0.75f, 0.8f + look / 10 * 0.05f, -1 + look % 10 * 0.15f));
            // Where the ray itself hits a door, that may be meant. Anywhere else a side door is
            // wrong if it lies at a positive X, the side away from the eyes.
            if (player.Eyes.WhatIsAt(eyes, at - eyes)?.Entity is not DoorCarPart) Assert.False(player.Eyes.WhatIsMeantAt(eyes, at - eyes)?.Entity is DoorCarPart { doorType: EDoorType.Door } door && car.Transform.PointToLocal(door.Transform.Position).X > 0, $"{look}");
        }
    }

    [Fact]
    public void ThroughTheWindowsNobodyMeansTheTrunkLid()
    {
        using PlayedGame game = BesideFinishedCar("finished car Pip");
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        int looks = 0;
        // Runs the same hundred looks twice, with getting in allowed and forbidden, so that the
        // result does not rest on the door winning over the lid.
        foreach (bool mayGetIn in (bool[])[true, false])
            for (int look = 0; look < 100; look++)
            {
                player.state.flags.CanEnterCar = mayGetIn;
                Vector3 eyes = car.Transform.PointToWorld(new Vector3(1.3f, 1.65f, 0.7f)), at = car.Transform.PointToWorld(new Vector3(-0.5f + look % 10 * 0.1f, 0.8f + look / 10 * 0.06f, -2));
                // Just looks whose ray really ends at the trunk lid are tested. They start beside
                // the car and aim 2 behind its origin.
                if (player.Eyes.WhatIsAt(eyes, at - eyes)?.Entity is not DoorCarPart { doorType: EDoorType.Trunk }) continue;
                looks++;
                Assert.False(player.Eyes.WhatIsMeantAt(eyes, at - eyes)?.Entity is DoorCarPart { doorType: EDoorType.Trunk }, $"{mayGetIn} {look}");
            }
        // 200 is the number of looks made, and at least ten of them must have met the lid for the
        // test to say something.
        Assert.InRange(looks, 10, 200);
    }

    /// <summary>Nor anything else than what is marked for him.</summary>
    [Fact]
    public void BesideHisOpenCarNobodyGetsInWhoLooksAtAPartThatLiesFartherOff()
    {
        using PlayedGame game = BesideFinishedCar();
        game.Do("""
            take "light fr"
            drop it
            wait 0.5
            """);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart lamp = car.Assembler!.GetCurrentPart("light fr")!;
        // The car goes 20 ahead first, because the places of lamp and player are worked out from
        // it.
        car.WarpNow(car.Transform.Position + 20 * car.Transform.Forward, car.Transform.Rotation);
        car.Doors.OpenDriverDoor();
        Vector3 stands = car.Transform.PointToWorld(new Vector3(1.8f, 0, -0.6f));
        // The lamp lies 3 ahead of the car's origin, and he stands 0.6 behind it, so it is about
        // 3.6 away from him, while the open door is right beside him.
        lamp.WarpTo(car.Transform.PointToWorld(new Vector3(1.2f, 0.2f, 3)), Quaternion.Identity);
        player.SetPoint(stands, car.Transform.Rotation);
        game.Do("wait 1");
        player.StartRoutine(new DemoPerson().Face(lamp.Object.GetInTree<Collider>()!.Bounds.Center));
        game.Do("wait 1");
        // He could get in from where he stands. Without this, None as the command would be no
        // surprise.
        Assert.True(player.state.flags.CanEnterCar);
        // The lamp under the dot decides: it is named and reported as too far away, and getting in
        // is not offered in its place.
        Assert.Equal((lamp, true, ECommand.None), (player.state.entLookAt, player.state.isTooFar, player.state.mainCommand));
    }

    /// <summary>The flap is small, the wheel below it large, and the driver's door stands open beside it.</summary>
    [Theory]
    [InlineData(0.1f, false)] // and the guide asks for it
    [InlineData(1f, false)]
    [InlineData(0.1f, true)]
    public void WhoeverMeansTheFuelFlapMayPointAHairBesideIt(float fuel, bool isRunning)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        car.Tanks.tankFuel!.SetAmount01(fuel);
        if (isRunning) car.EnterState(ECarViewState.FreeDrive);
        car.State.engineRunning = isRunning;
        car.Doors.OpenDriverDoor();
        Vector3 flap = car.Doors.FuelCap!.Object.GetInTree<Collider>()!.Bounds.Center;
        float side = car.Transform.PointToLocal(flap).X < 0 ? -1 : 1;
        // side is the sign of the flap's local X, so that the player is put 1.1 outward from it
        // and not into the car.
        player.SetPoint((flap + car.Transform.Right * side * 1.1f) with { Y = player.Transform.Position.Y }, car.Transform.Rotation);
        game.Do("wait 0.5");
        Vector3 eyes = player.Transform.Position + 1.65f * Vector3.UnitY;
        // The pairs are offsets along the car and upwards: the flap's middle, 0.13 before and
        // behind it, 0.13 below it, and a slanting one that is about 0.14 away. The flap has to be
        // meant at each of the five.
        foreach ((float ahead, float above) in new[] { (0f, 0f), (0.13f, 0f), (-0.13f, 0f), (0f, -0.13f), (0.1f, -0.1f) })
            Assert.Equal(car.Doors.FuelCap, player.Eyes.WhatIsMeantAt(eyes, flap + car.Transform.Forward * ahead + Vector3.UnitY * above - eyes)?.Entity);
    }

    /// <summary>Out on the road, where he got out in a hurry: flap, funnel and fuel, with the dot on each.</summary>
    [Theory]
    [InlineData("Clerk", 0, 1.1f)]
    [InlineData("Clerk", 0.9f, 0.8f)]
    [InlineData("Clerk", -0.9f, 1.3f)]
    [InlineData("Pip", 0, 1.1f)]
    [InlineData("Parson", -0.6f, 1.1f)]
    public void ACarIsFilledAlsoWhileItsEngineRuns(string name, float along, float away)
    {
        using PlayedGame game = BesideFinishedCar($"finished car {name}");
        (GameWorld world, PlayerController player, CarView car, Transform home) = (GameWorld.Self, GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 30)), home.Rotation);
        car.Doors.ShutAtOnce();
        car.Tanks.tankFuel!.SetAmount01(0.1f);
        car.EnterState(ECarViewState.FreeDrive);
        car.State.engineRunning = true;
        game.Do("wait 0.5");
        DoorCarPart flap = car.Doors.FuelCap!;
        Vector3 there = flap._colliders[0].Bounds.Center;
        // away goes outward on the side where the flap lies, and along goes forward, so that he
        // stands before the flap, or a little beside it, in the various rows.
        player.SetPoint((there + MathF.Sign(car.Transform.PointToLocal(there).X) * away * car.Transform.Right + along * car.Transform.Forward) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        LiquidCanister canister = world.canisters.Find(static one => one.liquidType == ECarLiquidType.Fuel)!;
        // Three rounds with the canister, the funnel and empty hands. In each one the shut flap
        // has to be offered and one press has to open it. With the canister the round goes on to
        // pouring.
        foreach (Entity? held in new Entity?[] { canister, world.fuelFunnel, null })
        {
            // The round before has left the flap open.
            flap.SetOpenAngle(open: false);
            Take(held);
            LookAt(flap._colliders[0].Bounds.Center);
            Assert.Equal((flap, ECommand.OpenClose), (player.state.entLookAt, player.state.mainCommand));
            game.Do("press main\nwait 1");
            Assert.True(flap.Flags.isOpen);
            if (held != canister) continue;
            // So far from home the funnel has come along.
            LookAt(car.Tanks.fuelSlot!.Transform.Position);
            Assert.Equal((true, ECommand.PourLiquidToTank), (car.Tanks.HasFuelFunnel(), player.state.mainCommand));
        }
        // Now the funnel is brought and put in by hand, and after that the canister has to be
        // offered for pouring as well.
        Take(world.fuelFunnel);
        LookAt(car.Tanks.fuelSlot!.Transform.Position);
        game.Do("press main\nwait 1");
        Assert.True(car.Tanks.HasFuelFunnel());
        Take(canister);
        LookAt(car.Tanks.fuelSlot.Transform.Position);
        Assert.Equal(ECommand.PourLiquidToTank, player.state.mainCommand);

        // Drops what he holds before the new thing is put into his hands. With null they stay
        // empty.
        void Take(Entity? thing)
        {
            player.Hands.ForceDropEverythingInHands(null);
            if (thing != null) player.Hands.PutIntoHand(thing);
            game.Do("wait 0.5");
        }

        // Turns the player to a point by a routine, which needs time. The second of waiting also
        // lets player.state follow.
        void LookAt(Vector3 at)
        {
            player.StartRoutine(new DemoPerson().Face(at));
            game.Do("wait 1");
        }
    }

    [Theory]
    [InlineData(2.2f, true)]
    [InlineData(1.1f, false)]
    public void WhoeverHoldsThePolisherTooFarFromTheCarReadsThatHeHasToStepCloser(float away, bool isTooFar)
    {
        using PlayedGame game = BesideFinishedCar();
        game.Do("""
            take "polisher"
            """);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart wanted = car.Assembler!.GetCurrentPart("door fl")!;
        // The flag is set by hand, so that the polisher has something to do on this door.
        wanted.Flags.polishable = true;
        // The middle of the door is read before the car moves, so the way to the yard is added to
        // it. It fits because the car is then warped by the same vector without being turned.
        Vector3 yard = 20 * car.Transform.Forward, door = wanted.Object.GetInTree<Collider>()!.Bounds.Center + yard;
        car.WarpNow(car.Transform.Position + yard, car.Transform.Rotation);
        player.SetPoint((door - away * car.Transform.Right) with { Y = car.Transform.Position.Y }, car.Transform.Rotation);
        player.StartRoutine(new DemoPerson().Face(door));
        game.Do("wait 1");
        // The look goes to the same point in both rows. From 2.2 away the state reports that he is
        // too far and offers nothing, and from 1.1 it offers Use.
        Assert.Equal((isTooFar, isTooFar ? ECommand.None : ECommand.Use), (player.state.isTooFar, player.state.mainCommand));
    }

    /// <summary>However far off its other end lies.</summary>
    [Fact]
    public void WhoeverStandsBeforeALargePartNeedNotStepCloser()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        PlayerController player = GameWorld.Self.player!;
        int found = 0;
        foreach (string place in (string[])["bumper front", "hood", "door fl"])
        {
            MainCarPart part = GameWorld.Self.mainCarView!.Assembler!.GetCurrentPart(place)!;
            Vector3 middle = part.Object.GetInTree<Collider>()!.Bounds.Center;
            for (int look = 0; look < 64; look++)
            {
                // look is an angle in radians, which spreads 64 places round the part. The eyes
                // are 2.5 back from its middle, measured along the floor.
                Vector3 ahead = new(MathF.Cos(look), 0, MathF.Sin(look)), eyes = (middle - 2.5f * ahead) with { Y = GameWorld.Self.mainCarView!.Transform.Position.Y + 1.65f };
                // The look falls by 0.3 to 0.65 for each unit ahead. Places from which something
                // else or nothing is meant are skipped, and found makes sure that enough remain.
                if (player.Eyes.WhatIsMeantAt(eyes, ahead - (0.3f + look % 8 * 0.05f) * Vector3.UnitY) is not { } meant || meant.Entity != part) continue;
                // Reach is measured to the point that was hit and not to the middle of the part,
                // which may lie farther away.
                Assert.True(player.IsOfUse(part, meant.Hit.Distance), $"{place} is {meant.Hit.Distance:0.0} m away");
                found++;
            }
        }
        Assert.True(found > 30, $"only {found} looks found one");
    }

    /// <summary>Somewhere beside it, with no machine between him and the part.</summary>
    static bool IsInReachFromTheCar(CarView car, MainCarPart part, Vector3 middle)
    {
        const float Beside = 0.35f;
        // Half the car's box and 0.35 more on each side: the line on which somebody stands who
        // works at the car.
        Vector3 half = car.protectCollider!.Size / 2 + new Vector3(Beside, 0, Beside);
        for (int step = 0; step < 40; step++)
        {
            float turn = step * MathF.Tau / 40;
            // A circle of radius 9 is clamped to the box, which gives points on its outline. At
            // turn 0, for example, X is held at half.X and Z is 0, the middle of one side. The
            // circle has to be wider than the box, or some points would fall inside it.
            Vector3 eyes = car.Transform.PointToWorld(new Vector3(Math.Clamp(9 * MathF.Cos(turn), -half.X, half.X), 1.65f, Math.Clamp(9 * MathF.Sin(turn), -half.Z, half.Z)));
            // The first point from which the part is meant within InteractDistance is enough. If a
            // machine stands in the way, that point alone fails and the next one is tried.
            if (GameWorld.Self.player!.Eyes.WhatIsMeantAt(eyes, middle - eyes) is { } seen && seen.Entity == part && seen.Hit.Distance <= GameWorld.Self.player.config.InteractDistance) return true;
        }
        return false;
    }

    [Theory]
    [InlineData(6)]  // the dashboard
    [InlineData(14)] // the windshield
    [InlineData(16)] // a door
    [InlineData(20)] // the muffler
    public void WhatOneLooksAtIsWhatOneGetsWhateverIsMarked(int fitted)
    {
        using var game = new PlayedGame(folder);
        CarView car = GameWorld.Self.mainCarView!;
        // Mounting this many parts first moves the guide on, so that another thing is marked in
        // each row.
        for (int i = 0; i < fitted; i++) car.Assembler!.WholeCar.AssembleNextPart();
        game.Do("wait 0.5");
        PlayerEyes eyes = GameWorld.Self.player!.Eyes;
        // Something has to be marked, or the test could not show that the mark is overruled by a
        // look at another part.
        Assert.NotNull(GameWorld.Self.workplace!.Next);
        int looks = 0;
        // Loose parts are tried, and wheels also when they are fitted.
        foreach (MainCarPart part in car.carParts.Where(static part => part.Object.ActiveInTree && (!part.Flags.IsInstalled || part.Flags.isWheel)))
            for (int look = 0; look < 16; look++)
            {
                // The sixteen places are 22.5 degrees apart, and the distance changes between 1
                // and 2 from one to the next.
                Vector3 middle = part.Object.GetInTree<Collider>()!.Bounds.Center, from = middle with { Y = car.Transform.Position.Y + 1.65f } + (1 + look % 2) * new Vector3(MathF.Cos(look * MathF.Tau / 16), 0, MathF.Sin(look * MathF.Tau / 16));
                // If something else hides the part, the look says nothing about it. Where the ray
                // does hit the part, he must mean the same one.
                if (eyes.WhatIsAt(from, middle - from)?.Entity != part) continue;
                Assert.Equal(part, eyes.WhatIsMeantAt(from, middle - from)?.Entity);
                looks++;
            }
        Assert.True(looks > 120, $"only {looks} looks met anything");
    }

    /// <summary>The floor between them, and the edge of the large one.</summary>
    [Theory]
    [InlineData(false, 0.3f, 0.6f)]
    [InlineData(true, 0.3f, 0.6f)]
    [InlineData(false, 0.5f, 0.35f)]
    public void BesideALargePartTheSmallOneThatIsMarkedIsTakenByWhoeverPointsAlmostAtIt(bool isScrap, float gap, float share)
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        (PlayerEyes eyes, CarAssembler car) = (GameWorld.Self.player!.Eyes, GameWorld.Self.mainCarView!.Assembler!);
        (MainCarPart marked, MainCarPart hood) = (car.GetCurrentPart("battery")!, car.GetCurrentPart("hood")!);
        hood.Flags.broken = isScrap;
        Bounds small = marked.Object.GetInTree<Collider>()!.Bounds, large = hood.Object.GetInTree<Collider>()!.Bounds;
        // The hood is moved until its box begins gap beyond the battery's: half of both widths and
        // the gap lie between their middles. large.Center is subtracted because WarpTo sets the
        // origin and not the middle.
        hood.WarpTo(hood.Transform.Position + small.Center + new Vector3((small.Size.X + large.Size.X) / 2 + gap, 0, 0) - large.Center, hood.Transform.Rotation);
        Stage.Current.RunFrames(1, 0.001f);
        Vector3 edge = small.Center + new Vector3(small.Size.X / 2, 0, 0), from = edge + new Vector3(0, 1.6f, -1.2f);
        // The points are measured from the battery's edge. The first two lie in the gap and must
        // mean the battery: with a gap of 0.5 and a share of 0.35 the second is 0.175 out. The
        // third is 0.5 beyond the edge of the hood's box and must mean the hood.
        foreach ((float beside, Entity meant) in new (float, Entity)[] { (0.1f, marked), (share * gap, marked), (gap + 0.5f, hood) })
            Assert.Equal(meant, eyes.WhatIsMeantAt(from, edge + beside * Vector3.UnitX - from)?.Entity);
    }

    [Theory]
    [InlineData(0.3f, "mirror l")]
    [InlineData(0.7f, "mirror r")]
    public void BetweenTwoThingsThatNobodyMarksOneMeansTheNearer(float share, string meant)
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        (PlayerEyes eyes, CarAssembler car) = (GameWorld.Self.player!.Eyes, GameWorld.Self.mainCarView!.Assembler!);
        Vector3 from = GameWorld.Self.mainCarView!.Transform.Position + 2.4f * Vector3.UnitY;
        foreach ((string place, float side) in new[] { ("mirror l", -0.27f), ("mirror r", 0.27f) })
        {
            MainCarPart part = car.GetCurrentPart(place)!;
            // Moves the middle of the mirror's collider, and not its origin, to 0.27 beside the
            // eyes and 1.5 ahead of them.
            part.WarpTo(part.Transform.Position + from + new Vector3(side, 0, 1.5f) - part.Object.GetInTree<Collider>()!.Bounds.Center, part.Transform.Rotation);
        }
        Stage.Current.RunFrames(1, 0.001f);
        // 0.27 aside at 1.5 ahead is 0.18 at 1 ahead, so both searches start at the middle of a
        // mirror. They move inwards until the ray meets nothing, and share is then measured across
        // the real gap, whatever the shape of the mirrors.
        float left = -0.18f, right = 0.18f;
        while (eyes.WhatIsAt(from, new Vector3(left, 0, 1)) != null) left += 0.005f;
        while (eyes.WhatIsAt(from, new Vector3(right, 0, 1)) != null) right -= 0.005f;
        Assert.Equal(meant, (eyes.WhatIsMeantAt(from, new Vector3(float.Lerp(left, right, share), 0, 1))?.Entity as MainCarPart)?.PlaceID);
    }

    [Fact]
    public void TheMirrorOfAWornDoorComesOffFirstAlsoForWhoeverPointsBesideItOrHasTriedTheDoor()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerEyes eyes, CarView car, HighlightConfiguration looks) = (GameWorld.Self.player!.Eyes, GameWorld.Self.mainCarView!, GameWorld.Self.highlightConfig);
        (MainCarPart door, MainCarPart mirror) = (car.Assembler!.GetCurrentPart("door fl")!, car.Assembler.GetCurrentPart("mirror l")!);
        // The hints are set by hand: the door is worn and the mirror on it can come off. The alarm
        // and the hovering afterwards must not take from the mirror that it is next, which
        // IsNextToComeOff confirms.
        door.HintAs(looks.Worn);
        mirror.HintAs(looks.Removable);
        mirror.ghost.ShowAlarm();
        mirror.HoverOn();
        mirror.HoverOff();
        Assert.True(mirror.IsNextToComeOff);
        Bounds bounds = mirror.Object.GetInTree<Collider>()!.Bounds;
        // The look runs level and 0.02 below the mirror's box, so it passes just beneath the
        // mirror towards the door.
        Vector3 from = bounds.Center with { Y = bounds.Min.Y - 0.02f } - 1.2f * car.Transform.Right;
        LedTo(mirror, () => Assert.Equal(mirror, eyes.WhatIsMeantAt(from, car.Transform.Right)?.Entity));
    }

    [Fact]
    public void ATankThatHasBeenFilledGlowsNoLongerOnceHeLooksAway()
    {
        using PlayedGame game = BesideFinishedCar();
        CarView car = GameWorld.Self.mainCarView!;
        MainCarPart tank = car.Tanks.tankAntiFreeze!.carPart!;
        HighlightEffect glow = tank.Object.Get<HighlightEffect>()!;
        car.Tanks.HighlightLiquidTank(ECarLiquidType.AntiFreeze, true);
        tank.HoverOn();
        tank.HoverOff();
        // The liquid's highlight is still wanted, so the end of the hovering must not switch the
        // glow off.
        Assert.True(glow.highlighted);
        tank.HoverOn();
        // Switched off while he still looks at the tank. HoverOff must then go by what is wanted
        // now, and not by what was wanted when the hovering began.
        car.Tanks.HighlightLiquidTank(ECarLiquidType.AntiFreeze, false);
        tank.HoverOff();
        Assert.False(glow.highlighted);
    }

    [Fact]
    public void OutInTheYardItIsEnoughToLookAlmostAtAThing()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "stand at 630 435 200"
            wait 0.5
            """);
        Entity ball = Stage.Current.Scenes.FindFirst<Ball>()!;
        for (int turn = 0; turn < 8; turn++)
            foreach ((float away, float above, bool isMeant) in new[] { (1.6f, 0.4f, true), (1, 1.4f, false), (2, 0.35f, true), (2, 1.6f, false) })
            {
                Vector3 eyes = ball.Transform.Position + new Vector3(away * MathF.Cos(turn), 1.6f, away * MathF.Sin(turn));
                Assert.Equal(isMeant, GameWorld.Self.player!.Eyes.WhatIsMeantAt(eyes, ball.Transform.Position + above * Vector3.UnitY - eyes)?.Entity == ball);
            }
    }

    /// <summary>However long he has been looking round.</summary>
    [Fact]
    public void LookingRoundTheWorkshopAllocatesNothing()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        PlayerEyes eyes = GameWorld.Self.player!.Eyes;
        (Vector3 from, _) = eyes.GetRay();
        // The first round is not measured: what has to be compiled or grown once happens here, and
        // the second round must then allocate 0 bytes.
        LookRound();
        Assert.Equal(0, Allocated.By(LookRound));

        void LookRound()
        {
            for (int look = 0; look < 500; look++) eyes.WhatIsMeantAt(from, Vector3.Normalize(new Vector3(MathF.Sin(look), -0.3f, MathF.Cos(look))));
        }
    }

    [Theory]
    [InlineData("door fl")]
    [InlineData("fender fr")]
    public void APartGoesOnFromItsOwnSideOfTheCar(string place)
    {
        using var game = new PlayedGame(folder);
        game.Do($"""
            take "{place}"
            wait 1
            """);
        PlayerController player = GameWorld.Self.player!;
        Transform car = GameWorld.Self.mainCarView!.Transform;
        Vector3 goal = player.state.HeldPart!.heldPart.GetWorldInstalledAimPosition(), there = car.PointToLocal(goal);
        foreach (int side in (int[])[-1, 1])
        {
            // CopySign gives 1.3 the sign of the place's X, so with side 1 the eyes are on the
            // side where the part belongs, and with -1 on the opposite one.
            Vector3 eyes = car.PointToWorld(new Vector3(MathF.CopySign(1.3f, there.X) * side, 1.6f, there.Z));
            foreach (float above in (float[])[0, 0.4f])
            {
                (Hit Hit, Entity? Entity)? meant = player.Eyes.WhatIsMeantAt(eyes, Vector3.Normalize(goal + above * Vector3.UnitY - eyes));
                Assert.IsType<CarPartGhost>(meant?.Entity);
                // The ghost is meant from both sides, but for the main key it is of use just from
                // its own.
                Assert.Equal(side == 1, player.IsOfUse(meant.Value.Entity, meant.Value.Hit.Distance, mainOnly: true));
            }
        }
    }

    /// <summary>Wherever he stands with it, with all doors shut.</summary>
    [Theory]
    [InlineData("Clerk")]
    [InlineData("Pip")]
    [InlineData("Parson")]
    [InlineData("Turnip")]
    public void WhoeverDoesWhatHeReadsFitsEveryPartOfHisCar(string name)
    {
        using PlayedGame game = BesideFinishedCar($"finished car {name}");
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        CarAssembler assembler = car.Assembler!;
        // Half the car's box and 0.5 more, the distance at which the player walks round it.
        Vector3 outline = car.protectCollider!.Size / 2 + new Vector3(0.5f, 0, 0.5f);
        // Twenty-four points on a rectangle round the car. Cosine and sine are made larger,
        // clamped to 1 and then multiplied by the outline: step 0 gives (1, 0), the middle of one
        // side, and step 6 gives (0, 1), the middle of the front.
        Vector3[] round = [.. Enumerable.Range(0, 24).Select(step => new Vector3(Math.Clamp(4 * MathF.Cos(step * MathF.Tau / 24), -1, 1), 0, Math.Clamp(2 * MathF.Sin(step * MathF.Tau / 24), -1, 1)) * outline)];
        // Takes the parts in the order of assembly, adds the music controls and leaves out what is
        // listed in belowFloor.
        foreach (string place in assembler.Container.partsConfig.sequence.Append(CarAssembler.PlaceId_MusicControls).Except(assembler.Container.partsConfig.belowFloor))
        {
            MainCarPart part = assembler.GetCurrentPart(place)!;
            player.Hands.PutIntoHand(part);
            // The part is in his hands before its place is reported empty, and the ghost then
            // shows where it goes. isBalanced is set so that a wheel need not go to the balancer
            // first.
            assembler.SetUninstalled(place);
            part.ghost.ShowPossible(toggleOriginal: false);
            part.Flags.isBalanced = true;
            Vector3 goal = part.heldPart.GetWorldInstalledAimPosition(), there = car.Transform.PointToLocal(goal);
            // Every fourth of the 24 points is a start, which makes six for each part.
            for (int start = 0; start < 24; start += 4)
            {
                car.Doors.ShutAtOnce();
                (Vector3 stands, string read) = (round[start], "");
                PlayerState state = player.state;
                // In up to five steps he turns to the place, reads what is shown and does just
                // that. The loop ends when Install is offered and nothing else is needed first.
                for (int steps = 0; steps < 5; steps++)
                {
                    // way goes from the eyes, 1.65 above his feet, to the goal. Its fall over its
                    // length on the floor gives the angle for the head in degrees, downwards being
                    // positive: a fall of 1 over 1 is 45.
                    Vector3 feet = car.Transform.PointToWorld(stands) with { Y = player.Transform.Position.Y }, way = goal - feet - 1.65f * Vector3.UnitY;
                    player.SetPoint(feet, Angles.LookAlong(way.XZPlane()));
                    player.Head.LookAhead(MathF.Atan2(-way.Y, way.XZPlane().Length()) * 180 / MathF.PI);
                    Stage.Current.RunFrames(2, 0.07f);
                    // A door that opens pushes him aside.
                    if (state is { mainCommand: ECommand.None, mainNeed: null, wayThere: null }) game.Do("press key E\nwait 0.7");
                    if (state is { mainCommand: ECommand.Install, mainNeed: null }) break;
                    read += $"; {state.mainCommand} {state.wayThere?.Words ?? state.mainNeed?.Words}";
                    // A shut door or lid that is offered is opened at once and he stays where he
                    // is. Otherwise he moves: an arrow sends him to the goal's side of the car,
                    // the name of a part to that part's place, and without either he goes to the
                    // point of the round that is nearest to the goal.
                    if (state is { mainCommand: ECommand.OpenClose, entLookAt: MainCarPart { Door: { Flags.isOpen: false } lid } }) lid.SetOpenAngle(open: true);
                    else stands = state.wayThere switch
                    {
                        { Arrow: not "" } => new Vector3(MathF.CopySign(outline.X, there.X), 0, there.Z),
                        { Part: not "" and var door } => car.Transform.PointToLocal(assembler.GetCurrentPart(door)!.heldPart.GetWorldInstalledAimPosition()) is var at ? new Vector3(MathF.CopySign(outline.X, at.X), 0, at.Z) : default,
                        _ => round.MinBy(one => (one - there).XZDistance2()),
                    };
                    car.Doors.UpdateDoorStates();
                }
                // On a failure the text tells the place, the start and what he read at each step.
                Assert.True(state is { mainCommand: ECommand.Install, mainNeed: null }, $"{place} from {round[start]:0.0}{read}");
            }
            player.Hands.CommandDrop();
            // The car is made whole again without saving, so that the next part starts from a
            // complete car.
            assembler.WholeCar.SetFullAssembledStateNoSave();
            game.Do("wait 0.1");
        }
    }

    /// <summary>With the floor full of parts there is hardly room for a long one.</summary>
    [Theory]
    [InlineData(1, 0.3f, 240)]
    [InlineData(-1, 0.6f, 120)]
    public void ABumperThatIsPutDownBesideTheOpenTrunkDoesNotLandInIt(int side, float ahead, float turn)
    {
        using var game = new PlayedGame(folder);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        // Parts are mounted until 70 percent are on, which leaves the others on the floor.
        CarAssemblingContainer parts = car.Assembler!.Container;
        while (parts.installedCount < 0.7f * parts.totalCount) car.Assembler.WholeCar.AssembleNextPart();
        game.Do("wait 1");
        MainCarPart bumper = car.Assembler.GetCurrentPart("bumper front")!;
        Vector3 half = car.protectCollider!.Size / 2;
        // He stands 0.4 outside the car's box on the given side, and ahead is counted from the
        // rear end of the box, so he is close beside the trunk.
        player.SetPoint(car.Transform.PointToWorld(new Vector3(side * (half.X + 0.4f), 0, ahead - half.Z)) with { Y = player.Transform.Position.Y }, car.Transform.Rotation * Angles.ToRotation(new Vector3(0, turn, 0)));
        player.Head.LookAhead(45);
        player.Hands.PutIntoHand(bumper);
        game.Do("wait 0.7");
        player.Hands.CommandDrop();
        game.Do("wait 0.8");
        Vector3 lies = car.Transform.PointToLocal(bumper.Object.GetInTree<Collider>()!.Bounds.Center);
        // Measured from the car's origin, the middle of the bumper must be lower than 0.5, which
        // it would not be if it had landed in the trunk.
        Assert.True(lies.Y < 0.5f, $"it lies at {lies}");
    }

    [Fact]
    public void WhatFellUnderTheCarComesOutOnThePlayersSide()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            take "battery"
            drop it
            wait 1
            """);
        CarView car = GameWorld.Self.mainCarView!;
        MainCarPart battery = car.Assembler!.GetCurrentPart("battery")!;
        // The point is inside the car's outline and near the floor, so the battery lies below the
        // car.
        battery.WarpTo(car.Transform.PointToWorld(new Vector3(0.2f, 0.15f, 0.5f)), Quaternion.Identity);
        game.Do("wait 3");
        Vector3 place = car.Transform.PointToLocal(battery.Transform.Position), player = car.Transform.PointToLocal(GameWorld.Self.player!.Transform.Position);
        // It must lie beyond half the car's width, and the product is positive if it is on the
        // same side as the player. Taking it again at the end shows that he can get at it there.
        Assert.True(MathF.Abs(place.X) > car.protectCollider!.Size.X / 2 && place.X * player.X > 0, $"it lies at {place}, and he stands at {player}");
        game.Do("""
            take "battery"
            """);
    }

    [Fact]
    public void WhoeverBringsABatteryToAClosedHoodOpensThatFirst()
    {
        using PlayedGame game = BesideFinishedCar();
        // The press opens the hood before the battery is taken, so that the ghost of the battery
        // can be seen by the first look.
        game.Do("""
            look at "hood"
            press main
            wait 1
            take "battery"
            """);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        DoorCarPart hood = car.Doors.hood!;
        CarPartGhost ghost = player.state.HeldPart!.ghost;
        Vector3 place = ghost.colliders[0].Bounds.Center, eyes = place + new Vector3(0.1f, 1, 0.1f);

        // With the hood open he means the place of the battery. After the lid is shut the same
        // look has to mean the hood, and NeededToFit tells him why.
        Assert.Equal(ghost, player.Eyes.WhatIsMeantAt(eyes, place - eyes)?.Entity);
        hood.SetOpenAngle(open: false);
        Stage.Current.RunFrames(1, 0.001f);
        Assert.Equal(hood, player.Eyes.WhatIsMeantAt(eyes, place - eyes)?.Entity);
        Assert.Equal("promt_remove_hood", player.Building.NeededToFit()?.Text);

        int beside = 0;
        for (int look = 0; look < 40; look++)
        {
            // The forty looks swing 0.3 to the sides and move steadily away from the place, from
            // 0.1 to 1.66.
            Vector3 way = place - eyes + new Vector3(0.3f * MathF.Cos(look), 0, 0.1f + 0.04f * look);
            Entity? meant = player.Eyes.WhatIsMeantAt(eyes, way)?.Entity;
            Assert.IsNotType<CarPartGhost>(meant);
            // Counts the looks in which the hood is meant though the ray does not hit it. At least
            // one is needed to show that a near miss is enough.
            if (meant == hood && player.Eyes.WhatIsAt(eyes, way)?.Entity != hood) beside++;
        }
        Assert.True(beside > 0, "nobody who looked past the hood meant it");
    }

    [Fact]
    public void WhoeverBringsASeatToAShutDoorHearsThatTheOtherSideIsOpen()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart seat = car.Assembler!.GetCurrentPart("seat r")!;
        car.Doors.OpenDriverDoor();
        game.Do("wait 1");
        Assert.True(car.Assembler.TryUninstall(seat));
        player.Hands.PutIntoHand(seat);
        // The minus makes this the side away from the driver's door. He stands there before a shut
        // door, while the driver's door is open, so he can open this one or go round. With both
        // shut, opening is all that is left.
        float across = -MathF.Sign(car.Transform.PointToLocal(car.Doors.DriverDoor!.Transform.Position).X);
        player.SetPoint(car.Transform.PointToWorld(new Vector3(1.6f * across, 0, 0.2f)), car.Transform.Rotation);
        game.Do("wait 0.5");
        Assert.Equal("prompt_open_or_round", player.Building.NeededBeforeHeld()?.Text);

        car.Doors.CloseAllDoors();
        game.Do("wait 1");
        Assert.Equal("prompt_open_door", player.Building.NeededBeforeHeld()?.Text);
    }

    /// <summary>Though the other one is a little nearer to the dot.</summary>
    [Fact]
    public void AmongCanistersHeMeansTheOneHeIsSentFor()
    {
        using PlayedGame game = BesideFinishedCar();
        PlayerController player = GameWorld.Self.player!;
        // An empty antifreeze tank makes its canister the one that he is sent for.
        GameWorld.Self.mainCarView!.Tanks.tankAntiFreeze!.SetAmount01(0);
        LiquidCanister Canister(ECarLiquidType type) => GameWorld.Self.canisters.Find(one => one.liquidType == type)!;
        (LiquidCanister wanted, LiquidCanister other) = (Canister(ECarLiquidType.AntiFreeze), Canister(ECarLiquidType.WashingFluid));
        Vector3 from = wanted.Object.GetInTree<Collider>()!.Bounds.Center, to = other.Object.GetInTree<Collider>()!.Bounds.Center;
        Vector3 towards = Vector3.Normalize((player.Transform.Position - from) with { Y = 0 });
        // The dot goes to the floor before the two canisters, 0.35 towards the player and 0.3 of
        // the way from the wanted one to the other. The look comes from 1.4 farther back.
        Vector3 middle = Vector3.Lerp(from, to, 0.3f) with { Y = player.Transform.Position.Y } + 0.35f * towards, eyes = middle + 1.4f * towards + 1.6f * Vector3.UnitY;
        player.SetPoint(eyes with { Y = player.Transform.Position.Y }, Angles.LookAlong((middle - eyes) with { Y = 0 }));
        game.Do("wait 0.5");
        Assert.Equal(wanted, player.Eyes.WhatIsMeantAt(eyes, middle - eyes)?.Entity);
        // A look straight at the other canister must still mean that one.
        Assert.Equal(other, player.Eyes.WhatIsMeantAt(eyes, to - eyes)?.Entity);
    }

    [Fact]
    public void WhoeverBringsACanisterOpensTheHoodAndThenPoursInsteadOfShuttingIt()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        car.Tanks.tankAntiFreeze!.SetAmount01(0);
        game.Do("""
            take "canister antifreeze"
            wait 1
            """);
        DoorCarPart hood = car.Doors.hood!;
        Entity tank = car.Tanks.tankAntiFreeze.carPart!;
        Vector3 place = car.Tanks.tankAntiFreeze.Transform.Position, eyes = place + car.Transform.Forward * 1.3f + Vector3.UnitY * 0.7f;

        hood.SetOpenAngle(open: false);
        game.Do("wait 0.3");
        Assert.Equal(hood, player.Eyes.WhatIsMeantAt(eyes, place - eyes)?.Entity);
        // Below a shut hood the tank is of no use to the main key, even with the right canister in
        // his hands.
        Assert.False(player.IsOfUse(tank, 0, mainOnly: true));

        hood.SetOpenAngle(open: true);
        game.Do("wait 0.3");
        // With the hood open, the tank is meant by a look just above it, and also by looks at the
        // lid and at the battery, since the canister in his hands belongs to the tank.
        foreach (Vector3 seen in (IEnumerable<Vector3>)[place + 0.15f * Vector3.UnitY, hood.Object.GetInTree<Collider>()!.Bounds.Center, car.Engine.battery!.carPart!.Object.GetInTree<Collider>()!.Bounds.Center])
            Assert.Equal(tank, player.Eyes.WhatIsMeantAt(eyes, seen - eyes)?.Entity);
        Assert.True(player.IsOfUse(tank, 0, mainOnly: true));

        // The direction goes from the tank to the player, so he has the tank behind him. The first
        // press has to turn him round, and the second to start the pouring.
        player.SetPoint(player.Transform.Position, Angles.LookAlong((player.Transform.Position - place) with { Y = 0 }));
        for (int press = 0; press < 2; press++)
        {
            game.Do("wait 0.5");
            player.OnMainCommandInput();
        }
        game.Do("wait 0.5");
        Assert.True(GameWorld.Self.pouring.pouringContext.isInPouringMode, "the key turns him to the tank, and then pours");
    }

    [Fact]
    public void WhoeverLooksAtAnOpenHoodShutsItAndAtTheLoosePartBelowItTightensThat()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        var loose = (CarPartWithScrews)car.Assembler!.GetCurrentPart("master cylinder")!;
        car.Assembler.Bolts.RemoveScrew(loose.PlaceID, 0);
        // The bolt is taken out in the assembler's books and at the bolt itself, so that both
        // agree that the part is loose.
        loose.Screws[0].SetUnscrewedState();
        DoorCarPart hood = car.Doors.hood!;
        hood.SetOpenAngle(open: true);
        game.Do("wait 0.5");

        Vector3 place = loose.Object.GetInTree<Collider>()!.Bounds.Center, eyes = place + car.Transform.Forward * 1.3f + Vector3.UnitY * 0.7f;
        HashSet<Entity?> met = [];
        for (float above = 0; above < 1.5f; above += 0.05f)
            if (player.Eyes.WhatIsAt(eyes, place + above * Vector3.UnitY - eyes)?.Entity is { } seen && (seen == hood || seen == loose) && met.Add(seen))
                Assert.Equal(seen, player.Eyes.WhatIsMeantAt(eyes, place + above * Vector3.UnitY - eyes)?.Entity);
        // The hood has to have been met. The loose part need not have been, if something covers
        // it.
        Assert.Contains(hood, met);
    }

    [Fact]
    public void WhatSitsOnADoorOpensIt()
    {
        using PlayedGame game = BesideFinishedCar();
        // The script aims at the mirror, not at the door, and yet the press has to open the door
        // on which the mirror sits.
        game.Do("""
            look at "mirror r"
            press main
            wait 1
            """);
        Assert.True(GameWorld.Self.mainCarView!.Doors.GetRightDoor()!.Flags.isOpen);
    }

    [Fact]
    public void WhoeverBringsAWindowToHisCarOpensNoDoorWithItButFitsIt()
    {
        using PlayedGame game = BesideFinishedCar();
        game.Do("""
            take "windshield"
            wait 0.5
            """);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        Vector3 eyes = car.Transform.PointToWorld(new Vector3(-1.5f, 1.65f, 0.6f)), door = car.Doors.DriverDoor!._colliders[0].Bounds.Center;
        player.SetPoint(eyes with { Y = player.Transform.Position.Y }, Angles.LookAlong((door - eyes).XZPlane()));
        player.Head.LookAhead(40);
        game.Do("wait 0.3");
        // Though he faces the driver's door from near by, the key does not offer it, because the
        // windshield in his hands has its place elsewhere.
        Assert.Equal(ECommand.None, player.state.mainCommand);
        // The one press has to fit the windshield, wherever he was looking. Afterwards the door
        // must still be shut.
        game.Do("press key E\nwait 1.2\nexpect installed \"windshield\"");
        Assert.False(car.Doors.DriverDoor.Flags.isOpen);
    }

    [Fact]
    public void SomebodyBehindACounterIsSpokenToAcrossIt()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        Vector3 seller = GameWorld.Self.npcs.Single(static one => one.entityUID == "npc_brack").Transform.Position;
        // before points from the seller over a slot on the counter and is made 2 long, so the
        // player's eyes are across the counter from her.
        Vector3 place = GameWorld.Self.refillShop!.slotsForCanisters[ECarLiquidType.Nitro].Transform.Position, before = Vector3.Normalize((place - seller).XZPlane()) * 2;
        // The eyes are 1.65 high, so the looks fall by 0.45 and by 0.05 on their way back to her.
        foreach (float height in (float[])[1.2f, 1.6f]) // her apron and her face
            Assert.Equal("npc_brack", GameWorld.Self.player!.Eyes.WhatIsMeantAt(seller + before + 1.65f * Vector3.UnitY, -before + (height - 1.65f) * Vector3.UnitY)?.Entity?.entityUID);
    }

    [Fact]
    public void SomebodyBesideAPostIsSpokenTo()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        Transform car = GameWorld.Self.mainCarView!.Transform;
        NpcController somebody = Stage.Current.Content.Template("people/brack").Spawn<NpcController>()!;
        somebody.Transform.Position = car.PointToWorld(new Vector3(1.4f, 0, 0.5f));
        game.Do("wait 0.3");
        Vector3 eyes = car.PointToWorld(new Vector3(2.9f, 1.65f, 0.1f));
        // The eyes are 1.5 farther out than the person and 0.4 farther back, and they aim 1.3
        // above his feet. A post close to that line must not take the look from him.
        Assert.Equal(somebody, GameWorld.Self.player!.Eyes.WhatIsMeantAt(eyes, somebody.Transform.Position + 1.3f * Vector3.UnitY - eyes)?.Entity);
    }

    [Fact]
    public void WhoeverStandsBeforeThePlaceOfAWheelIsTurnedToItByTheKeyThatAlsoPutsItThere()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            take "wheel fl"
            wait 0.5
            """);
        PlayerController player = GameWorld.Self.player!;
        (Transform car, MainCarPart wheel) = (GameWorld.Self.mainCarView!.Transform, player.state.HeldPart!);
        WheelBalancerSlot shaft = Stage.Current.Scenes.FindFirst<WheelBalancerSlot>()!;
        Bring(shaft.Transform.Position, Vector3.UnitX);
        game.Do("""
            key back
            wait 1
            """);
        Vector3 eyes = wheel.Transform.Position + new Vector3(1, 1, 0.3f);
        // The wheel sits on the shaft now, and a look at it has to mean the shaft that holds it.
        Assert.Equal(shaft, player.Eyes.WhatIsMeantAt(eyes, Vector3.Normalize(wheel.Transform.Position - eyes))?.Entity);
        // Set by hand, so that the wheel may go onto the car without the machine having run.
        wheel.Flags.isBalanced = true;
        game.Do("""
            take "wheel fl"
            wait 0.5
            """);
        Vector3 arch = wheel.heldPart.GetWorldInstalledAimPosition();
        // The sign of the local X tells on which side of the car the arch lies, so that he comes
        // to it from outside.
        Bring(arch, car.Right * MathF.Sign(car.PointToLocal(arch).X));
        Assert.True(wheel.Flags.IsInstalled);

        // Stands the player 0.9 from the place, turned towards it. Nothing is offered yet, and the
        // one press has to turn his look to the place and put the wheel there, which leaves his
        // hands empty.
        void Bring(Vector3 place, Vector3 side)
        {
            player.SetPoint((place + 0.9f * side) with { Y = car.Position.Y }, Angles.LookAlong(-side));
            game.Do("wait 0.3");
            Assert.Equal(ECommand.None, player.state.mainCommand);
            game.Do("press key E\nwait 1.2");
            Assert.Null(player.state.HeldPart);
        }
    }

    /// <summary>Almost down to the last edge, however they lie beside and behind each other; a wheel may still sway.</summary>
    [Theory]
    [InlineData("bumper back", "lights back l")]
    [InlineData("wheel fl", "battery")]
    [InlineData("coolant tank", "mus_controls")]
    public void OfTwoPartsThatLieTogetherOneMeansWhatOneSeesUnderTheDot(string one, string other)
    {
        using var game = new PlayedGame(folder);
        CarView car = GameWorld.Self.mainCarView!;
        game.Do("wait 0.5");
        PlayerEyes eyes = GameWorld.Self.player!.Eyes;
        (MainCarPart first, MainCarPart second) = (car.Assembler!.GetCurrentPart(one)!, car.Assembler.GetCurrentPart(other)!);
        Vector3 place = car.Transform.PointToWorld(new Vector3(0.3f, 0.4f, 4.6f));
        (int looks, int wrong) = (0, 0);
        for (int side = 0; side < 4; side++)
        {
            Vector3 outward = new(MathF.Cos(side * MathF.Tau / 4), 0, MathF.Sin(side * MathF.Tau / 4));
            first.WarpTo(place, Angles.ToRotation(new Vector3(0, 25, 0)));
            // The second part is moved out by half the first one's size in that direction and by a
            // share of its own diagonal. So the two lie close together on each of the four sides.
            second.WarpTo(place + outward * (Vector3.Dot(BoxOf(first).Size, Vector3.Abs(outward)) / 2 + BoxOf(second).Size.Length() / 2.5f), Quaternion.Identity);
            game.Do("wait 1");
            Bounds both = BoxOf(first).With(BoxOf(second));
            // Eight places round the two parts with 225 looks from each. look / 225 chooses the
            // place, and the rest a point in a grid of 15 by 15 over their common box.
            for (int look = 0; look < 8 * 225; look++)
            {
                float stand = look / 225 * MathF.Tau / 8;
                Vector3 from = both.Center with { Y = car.Transform.Position.Y + 1.65f } + 1.3f * new Vector3(MathF.Cos(stand), 0, MathF.Sin(stand));
                // (n - 7) / 14 runs from -0.5 to 0.5, so the grid reaches from edge to edge of the
                // box.
                Vector3 way = Vector3.Normalize(both.Center + both.Size * new Vector3(look % 15 - 7, 0, look % 225 / 15 - 7) / 14 - from);
                (float toFirst, float toSecond) = (DistanceTo(first, from, way), DistanceTo(second, from, way));
                // The distances are equal when the ray meets neither part, as both are
                // float.MaxValue then. Such a look has no right answer.
                if (toFirst == toSecond) continue;
                looks++;
                // The nearer of the two is what he sees, so that one has to be meant. One look in
                // a hundred may go wrong.
                if (eyes.WhatIsMeantAt(from, way)?.Entity != (toFirst < toSecond ? first : second)) wrong++;
            }
        }
        Assert.True(looks > 300 && wrong <= looks / 100, $"{wrong} of {looks} looks found the other one");

        static Bounds BoxOf(MainCarPart part) => part.Object.GetInTree<Collider>()!.Bounds;

        // The distance to the nearest mesh of the part along the ray. A mesh that is missed counts
        // as float.MaxValue, so it cannot win over one that is hit.
        static float DistanceTo(MainCarPart part, Vector3 from, Vector3 way)
        {
            var views = new List<MeshView>();
            part.Object.GetInTree(views);
            return views.Min(view => view.IsOn(from, way, out float distance) ? distance : float.MaxValue);
        }
    }

    /// <summary>It turns him to the place, and fits the part there.</summary>
    [Fact]
    public void WithAPartAtItsPlaceTheKeyOpensNoLidBesideThat()
    {
        using PlayedGame game = BesideFinishedCar();
        // He looks at the trunk lid last, so that is under the dot when the key goes down. The
        // short hold and the press must go to the place of the lamp all the same, and the lid has
        // to stay closed.
        game.Do("""
            take "lights back l"
            look at "lights back l ghost"
            look at "trunk"
            wait 0.2
            hold main 0.1
            wait 1
            press main
            wait 1
            expect installed "lights back l"
            expect closed "trunk"
            """);
    }

    /// <summary>A key is heard one picture after it went down, and slow machines show few of them.</summary>
    [Fact]
    public void WhoeverPressesWhileHeTurnsOnTakesWhatWasMarkedInThePictureThatHeSaw()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            wait 0.5
            look at "mirror l"
            wait 0.2
            """);
        PlayerController player = GameWorld.Self.player!;
        Entity shown = player.state.entLookAt!;
        Assert.Equal(ECommand.Grab, player.state.mainCommand);
        // He turns by 1 radian, about 57 degrees, and a single slow frame of 0.1 seconds passes.
        // By then the state names something else, but the press that follows belongs to the
        // picture before.
        player.SetPoint(player.Transform.Position, player.Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1));
        Stage.Current.RunFrames(1, 0.1f);
        Assert.NotEqual(shown, player.state.entLookAt);
        player.OnMainCommandInput();
        game.Do("wait 0.5");
        Assert.Equal(shown, player.state.entHeldMain);
    }

    /// <summary>The sign says what comes next, and nothing else is offered.</summary>
    [Fact]
    public void WhoeverPressesAndPointsAtNothingIsTakenToWhatIsMarked()
    {
        using var game = new PlayedGame(folder);
        PlayerController player = GameWorld.Self.player!;
        // A negative angle raises his head, so that he looks over everything and no command is
        // offered.
        player.Head.LookAhead(-40);
        game.Do("wait 0.5");
        Assert.Equal((ECommand.None, ECommand.None), (player.state.mainCommand, player.state.otherCommand));
        player.OnMainCommandInput();
        game.Do("wait 6");
        // In a new game the battery is what the guide marks first, so one press has to take him
        // there and put it into his hands.
        Assert.Equal("battery", player.state.HeldPart?.PlaceID);
    }

    /// <summary>A finger is slower than an eye, and moves the hand that it belongs to.</summary>
    [Theory]
    [InlineData(0.6f, 3, "battery")]   // slipped off it
    [InlineData(0.6f, 30, "mirror l")] // rests there
    [InlineData(5, 3, "mirror l")]     // has turned to it
    public void WhoeverPressesTakesWhatHeHasRead(float degreesPast, int frames, string taken)
    {
        using var game = new PlayedGame(folder);
        PlayerController player = StandBeforeTheEdgeOfTwo(game, "battery", "mirror l");
        // He starts half a degree before the edge, so this turn ends degreesPast beyond it.
        Turn(player, 0.5f + degreesPast);
        Until("mirror l", () => Stage.Current.RunFrames(1, 1 / 60f));
        // Counted from the frame in which the name changed. 0.6 degrees past the edge, a press 3
        // frames later still takes the battery that he had read, and one 30 frames later takes the
        // mirror. At 5 degrees past, the mirror is taken after 3 frames already.
        Stage.Current.RunFrames(frames, 1 / 60f);
        player.OnMainCommandInput();
        game.Do("wait 0.3");
        Assert.Equal(taken, player.state.HeldPart?.PlaceID);
    }

    [Fact]
    public void AtTheEdgeBetweenTwoThingsATremblingHandDoesNotChangeTheName()
    {
        using var game = new PlayedGame(folder);
        PlayerController player = StandBeforeTheEdgeOfTwo(game, "battery", "mirror l");
        Turn(player, 0.4f);
        (Entity? named, int changes) = (null, 0);
        for (int frame = 0; frame < 180; frame++)
        {
            // Six frames to one side and six back make the dot sway by 0.3 degrees. After the turn
            // of 0.4 above it starts about 0.1 before the edge, so it crosses the edge again and
            // again.
            Turn(player, frame % 12 < 6 ? 0.05f : -0.05f);
            Stage.Current.RunFrames(1, 1 / 60f);
            if (player.state.entLookAt == named) continue;
            (named, changes) = (player.state.entLookAt, changes + 1);
        }
        // named starts as null, so the first name counts as a change, and at most one more is
        // allowed in three seconds.
        Assert.InRange(changes, 1, 2);
    }

    /// <summary>Half a degree before it, with the first one named.</summary>
    static PlayerController StandBeforeTheEdgeOfTwo(PlayedGame game, string left, string right)
    {
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        Vector3 place = car.Transform.PointToWorld(new Vector3(0, 0.06f, 4.6f));
        foreach ((string one, float side) in new[] { (left, -0.14f), (right, 0.14f) })
        {
            MainCarPart part = car.Assembler!.GetCurrentPart(one)!;
            part.WarpTo(place + side * Vector3.UnitX, part.Transform.Rotation); // as it lay before: it would roll away
        }
        player.SetPoint((place - 1.2f * Vector3.UnitZ) with { Y = car.Transform.Position.Y }, Quaternion.Identity);
        player.Head.LookAhead(52);
        // He turns away to the left of both parts first, so that the search below comes upon the
        // left one before the right one.
        Turn(player, -15);
        game.Do("wait 1");
        // Half-degree steps find the left part, and steps of a tenth then find where the name
        // changes to the right one. That last step is small because it decides how exactly the
        // edge is known.
        Until(left, () => Step(0.5f));
        Until(right, () => Step(0.1f));
        // Back by half a degree, so that the left part is named again, which the assertion below
        // makes sure of.
        Step(-0.5f);
        Stage.Current.RunFrames(30, 1 / 60f);
        Assert.Equal(left, (player.state.entLookAt as MainCarPart)?.PlaceID);
        return player;

        // The twenty frames after each turn give the name time to follow, so that the search is
        // not misled by its delay.
        void Step(float degrees)
        {
            Turn(player, degrees);
            Stage.Current.RunFrames(20, 1 / 60f);
        }
    }

    static void Until(string named, Action look)
    {
        // look runs as the step of the loop, after the check has failed, so a name that is already
        // there costs no look. The assertion ends the search after 400 looks instead of letting it
        // run on forever.
        for (int looks = 0; (GameWorld.Self.player!.state.entLookAt as MainCarPart)?.PlaceID != named; look()) Assert.True(looks++ < 400, $"sees {GameWorld.Self.player!.state.entLookAt} instead of {named}");
    }

    /// <summary>
    /// OnRotateInput expects pixels, so the degrees are divided by what one pixel turns, and the
    /// tests do not depend on the mouse's settings.
    /// </summary>
    static void Turn(PlayerController player, float degrees) => player.Head.OnRotateInput(new Vector2(degrees / player.Head.DegreesPerPixel, 0));

    [Fact]
    public void WhoeverIsSentForAToolGetsItBesideThingsThatHaveNothingForHim()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        (PlayerEyes eyes, PaintCan tins) = (GameWorld.Self.player!.Eyes, Stage.Current.Scenes.FindFirst<PaintCan>()!);
        Entity washer = Stage.Current.Scenes.FindFirst<PaintCleaner>()!;
        Transform room = tins.Object.Parent!.Transform;
        Vector3 from = room.PointToWorld(new Vector3(5.1f, 1.65f, 3.6f)), way = Vector3.Normalize(washer.Transform.Position - from);
        LedTo(washer, () =>
        {
            // The look goes 0.08 beside the washer, which he is sent for, and must still mean it.
            // A look straight at the tins has to mean the tins, though they are not what he is
            // sent for.
            Assert.Equal(washer, eyes.WhatIsMeantAt(from, way + 0.08f * room.Right)?.Entity);
            Assert.Equal(tins, eyes.WhatIsMeantAt(from, tins.Object.GetInTree<Collider>()!.Bounds.Center - from)?.Entity);
        });
    }

    [Fact]
    public void WhoeverReachesForAToolWithAnotherInHandSwapsThem()
    {
        using var game = new PlayedGame(folder);
        Polisher polisher = Stage.Current.Scenes.FindFirst<Polisher>()!;
        // Remembered before the polisher is taken. After the swap it has to lie within 0.01 of
        // this place, so it is put back and not just dropped.
        Vector3 place = polisher.Transform.Position;
        game.Do("""
            take "polisher"
            look at "spray gun"
            press main
            wait 1
            expect held "spray gun"
            """);
        Assert.True(Vector3.Distance(place, polisher.Transform.Position) < 0.01f, $"the polisher lies at {polisher.Transform.Position}");
    }

    [Theory]
    [InlineData("Parson", false)]
    [InlineData("Parson", true)]
    [InlineData("Pip", true)]
    public void AnOpenTrunkIsUnloadedThroughItsOpeningAndShutByItsLid(string name, bool runs)
    {
        using PlayedGame game = BesideFinishedCar($"finished car {name}");
        (PlayerEyes eyes, CarView car) = (GameWorld.Self.player!.Eyes, GameWorld.Self.mainCarView!);
        if (runs) car.EnterState(ECarViewState.FreeDrive);
        (car.State.engineRunning, car.State.isInsideGarage) = (runs, !runs);
        DoorCarPart lid = car.Doors.TrunkDoor!;
        lid.SetOpenAngle(open: true);
        game.Do("wait 1");
        BoxCollider room = car.trunk!.room;
        // The eyes are 0.9 behind the rear edge of the trunk's room, at the height of somebody who
        // stands there.
        Vector3 from = car.trunk.Transform.PointToWorld(room.Center - (room.Size.Z / 2 + 0.9f) * Vector3.UnitZ) with { Y = car.Transform.Position.Y + 1.65f };
        // In the empty trunk he may mean nothing, the car, the trunk or a part, but no other thing
        // behind it.
        Assert.DoesNotContain(Looks(), look => look is not (null or CarBase or CarTrunk or MainCarPart));
        Entity crate = Stage.Current.Content.Template("world/things/milk_crate").Spawn<GenericHeldProp>()!;
        car.trunk.Put(crate.Object.Get<PlaceableProp>()!, car.trunk.Transform.PointToWorld(room.Center + room.Size));
        game.Do("wait 1");
        Assert.All(Looks(), look => Assert.Equal(crate, look));
        MeshView metal = lid.Object.Get<MeshView>()!;
        // With the crate inside, a look at the middle of the lid must not mean the crate, so that
        // the trunk can still be shut.
        Assert.NotEqual(crate, eyes.WhatIsMeantAt(from, metal.Mesh!.Bounds.Placed(metal.Transform.ToWorld).Center - from)?.Entity);

        // Fifteen looks through the opening: five across and three along, reaching 0.4 and 0.2 of
        // the room's size from its middle. They are made while the assertion goes through them, so
        // they see the trunk as it is at that moment.
        IEnumerable<Entity?> Looks() => Enumerable.Range(0, 15).Select(look => eyes.WhatIsMeantAt(from, car.trunk.Transform.PointToWorld(room.Center + room.Size * new Vector3(look % 5 * 0.2f - 0.4f, 0, look / 5 * 0.2f - 0.2f)) - from)?.Entity);
    }

    [Theory]
    [InlineData("Parson")]
    [InlineData("Clerk")]
    public void ARunningCarIsShutToTheWrenchAndNotToWhoeverUnloadsIt(string name)
    {
        using PlayedGame game = BesideFinishedCar($"finished car {name}");
        (PlayerEyes eyes, CarView car) = (GameWorld.Self.player!.Eyes, GameWorld.Self.mainCarView!);
        Entity cake = Stage.Current.Content.Template("world/things/cake_tier_3").Spawn<GenericHeldProp>()!;
        car.EnterState(ECarViewState.FreeDrive);
        (car.State.engineRunning, car.State.isInsideGarage) = (true, false);
        car.Doors.TrunkDoor!.SetOpenAngle(open: true);
        game.Do("wait 1");
        car.trunk!.Put(cake.Object.Get<PlaceableProp>()!, car.trunk.Transform.Position);
        game.Do("wait 0.5");
        // Put has chosen a place of its own, so the cake is set to a fixed one afterwards, and the
        // looks below go to the same spot in either car.
        cake.Transform.LocalPosition = new Vector3(0.2f, -0.15f, -0.05f);
        game.Do("wait 0.2");
        Vector3 middle = cake.Transform.Position + 0.03f * Vector3.UnitY, from = (middle - 1.1f * car.Transform.Forward + 1.1f * car.Transform.Right) with { Y = car.Transform.Position.Y + 1.65f };
        Assert.Equal(cake, eyes.WhatIsMeantAt(from, middle - from)?.Entity);
        // The cake has to be meant in three cases: when nobody has sent him, when he is sent for
        // it, and when he is sent to the trunk that holds it.
        LedTo(cake, () => Assert.Equal(cake, eyes.WhatIsMeantAt(from, middle - from)?.Entity));
        LedTo(car.trunk, () => Assert.Equal(cake, eyes.WhatIsMeantAt(from, middle - from)?.Entity));
    }

    [Theory]
    [InlineData(-1.4f, 1)]
    [InlineData(1.4f, 0)]
    [InlineData(0, -1)]
    public void AShutPickupIsLoadedFromEverySideOfItsBed(float aside, float along)
    {
        using PlayedGame game = BesideFinishedCar("finished car Turnip");
        (PlayerController player, CarTrunk bed) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!.trunk!);
        // The feet are beside the front end of the bed, beside its middle, or behind it. Behind, 1
        // is added to half its length, so that he does not stand in it.
        Vector3 middle = bed.Transform.PointToWorld(bed.room.Center), feet = bed.Transform.PointToWorld(bed.room.Center + new Vector3(aside, 0, along * (bed.room.Size.Z / 2 + (along < 0 ? 1 : 0)))) with { Y = player.Transform.Position.Y };
        player.Hands.PutIntoHand(Stage.Current.Content.Template("world/things/cake_tier_3").Spawn<GenericHeldProp>()!);
        player.SetPoint(feet, Angles.LookAlong((middle - feet).XZPlane()));
        game.Do("wait 1");
        Assert.Equal(ECommand.PutIntoTrunk, player.state.mainCommand);
    }

    /// <summary>The film of the first start opens it to show the engine.</summary>
    [Fact]
    public void AHoodThatWasOpenedBeforeItsLastPushIsShutAfterIt()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        DoorCarPart hood = car.Doors.hood!;
        Assert.True(car.Assembler!.TryUninstall(hood));
        player.Hands.PutIntoHand(hood);
        car.Assembler.SetHeldPart(hood);
        player.SetPoint(car.Transform.PointToWorld(new Vector3(0.4f, 0, 3.6f)) with { Y = player.Transform.Position.Y }, car.Transform.Rotation);
        player.Head.LookAtOnce(hood.heldPart.GetWorldInstalledAimPosition());
        game.Do("wait 0.6");
        player.OnMainCommandInput();
        game.Do("wait 1");
        // The press has set the hood in place, but it still waits for a last push. Opening it now
        // is what the test is about.
        Assert.True(hood.WantsPush);
        car.Doors.OpenHood();
        game.Do("wait 1");
        hood.PushHome();
        game.Do("wait 1");
        // Shut means both that the flag is off and that the lid has exactly its closed rotation,
        // not the one it had when it was opened.
        Assert.Equal((false, hood.door!.closedAngles), (hood.Flags.isOpen, hood.door.Transform.LocalRotation));
    }

    [Theory]
    [InlineData(180)]
    [InlineData(0)]
    public void WhoeverPressesWithANewWheelInHisArmsCarriesItToTheBalancer(float turn)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart wheel = car.Assembler!.GetCurrentPart(GameConstants.WheelsRootIds.First())!;
        Assert.True(car.Assembler.TryUninstall(wheel));
        // A wheel that is not balanced has to go to the balancer before the car, so that is where
        // the key must lead.
        wheel.Flags.isBalanced = false;
        player.Hands.PutIntoHand(wheel);
        car.Assembler.SetHeldPart(wheel);
        // He stands 4 ahead of the car's origin: with turn 0 the car is behind him, and with 180
        // before him. One press and four seconds have to bring the wheel to the machine from both.
        player.SetPoint(car.Transform.PointToWorld(new Vector3(0.6f, 0, 4)) with { Y = player.Transform.Position.Y }, car.Transform.Rotation * Angles.ToRotation(new Vector3(0, turn, 0)));
        game.Do("wait 1.5");
        WheelBalancerControls machine = Stage.Current.Scenes.FindFirst<WheelBalancerControls>()!;
        game.Do("press key E\nwait 4");
        Assert.True(machine.wheelBalancerSlot.isWheelAttached, $"{player.Transform.Position:0.0}");
    }

    [Fact]
    public void AHoodThatIsUpStaysUpWhenSomebodyGetsInAndOutAgain()
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        car.Doors.OpenHood();
        game.Do("wait 1");
        Quaternion up = car.Doors.hood!.door!.Transform.LocalRotation;
        player.Seat.CommandSitIntoCar();
        game.Do("wait 2");
        Assert.True(player.state.flags.IsInCar);
        player.Seat.CommandExitCar();
        game.Do("wait 2");
        // q and -q are the same rotation, hence the Abs. A value close to 1 says that the hood has
        // the angle it had before he got in.
        Assert.True(car.Doors.IsHoodOpen() && MathF.Abs(Quaternion.Dot(up, car.Doors.hood.door.Transform.LocalRotation)) > 0.999f);
    }

    /// <summary>From both sides of the lift, and from far behind its post.</summary>
    [Theory]
    [InlineData(-2.3f, -0.4f)]
    [InlineData(2.7f, -0.9f)]
    public void WhoeverFitsAPartPastAPostStepsAsideToSeeIt(float aside, float along)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart bumper = car.Assembler!.GetCurrentPart("bumper front")!;
        Assert.True(car.Assembler.TryUninstall(bumper));
        player.Hands.PutIntoHand(bumper);
        car.Assembler.SetHeldPart(bumper);
        player.SetPoint(car.Transform.PointToWorld(new Vector3(aside, 0, along)) with { Y = player.Transform.Position.Y }, car.Transform.Rotation);
        player.Head.LookAtOnce(bumper.heldPart.GetWorldInstalledAimPosition());
        game.Do("wait 0.6");
        // A result other than null says that there is a better place to see the bumper from, so
        // the post really is in the way at the start.
        Assert.NotNull(player.Eyes.StepAside(bumper));
        player.OnMainCommandInput();
        game.Do("wait 1.2");
        // After the press the bumper is on, he has moved to where no further step is needed, and
        // he looks at it.
        Assert.True(bumper.Flags.IsInstalled && player.Eyes.StepAside(bumper) == null && player.state.entLookAt == bumper);
    }

    /// <summary>Nothing is marked for him any more, and yet no press does nothing.</summary>
    [Fact]
    public void WhoeverKnowsHisWayIsAlsoTurnedToWhereHisPartGoes()
    {
        using PlayedGame game = BesideFinishedCar();
        // With this entry the guide counts as having shown the installing already and falls
        // silent, which the check of IsQuiet confirms. Without it this would be the marked case
        // again.
        GameWorld.Self.ds.GetOrLoad<WorkshopSaves>().ledThrough.Add("marker_install");
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        MainCarPart bumper = car.Assembler!.GetCurrentPart("bumper front")!;
        Assert.True(car.Assembler.TryUninstall(bumper));
        player.Hands.PutIntoHand(bumper);
        car.Assembler.SetHeldPart(bumper);
        player.SetPoint(car.Transform.PointToWorld(new Vector3(1, 0, 5.5f)) with { Y = player.Transform.Position.Y }, car.Transform.Rotation);
        game.Do("wait 0.6");
        Assert.True(GameWorld.Self.assemblingScene!.help!.IsQuiet);
        // He stands before the car, and where he looks is not set to the bumper's place. The press
        // has to turn him there and fit it.
        player.OnMainCommandInput();
        game.Do("wait 2.5");
        Assert.True(bumper.Flags.IsInstalled);
    }

    /// <summary>They stand on the cushions, and come out by each open door and by the trunk.</summary>
    [Theory]
    [InlineData("Nettle")]
    [InlineData("Clerk")]
    public void GoodsOnSeatsAreTakenFromWhereverOneReachesIn(string name)
    {
        using var game = new PlayedGame(folder);
        game.Do($"""
            wait 0.5
            cheat "finished car {name}"
            wait 1
            cheat "fit stereo"
            wait 1
            """);
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        CarTrunk trunk = car.trunk!;
        car.Doors.OpenAllDoorExceptHood();
        List<Entity> tiers = [];
        for (int number = 1; number <= 3; number++)
        {
            Entity tier = Stage.Current.Content.Template($"world/things/cake_tier_{number}").Spawn<GenericHeldProp>()!;
            // Put tells whether the car has taken the tier, and the count of three below makes
            // sure that none was refused.
            if (trunk.Put(tier.Object.Get<PlaceableProp>()!, trunk.Transform.Position)) tiers.Add(tier);
        }
        game.Do("wait 1.5");
        Assert.Equal(3, tiers.Count);
        float eyes = car.Transform.Position.Y + 1.65f;
        // driver is a point slightly ahead of the first seat, and behind lies 0.3 back from the
        // trunk's opening. The eyes are placed from these two.
        Vector3 driver = car.Seats.seats[0].seat.Position + 0.2f * car.Transform.Forward, behind = trunk.Transform.PointToWorld(trunk.Opening) - 0.3f * car.Transform.Forward;
        foreach (Entity tier in tiers)
        {
            // A tier stands on a seat if it is within 0.1 of it across the floor and within 0.05
            // in height.
            Assert.True(trunk.seats.Exists(seat => (seat.seat.Position - tier.Transform.Position).XZDistance() < 0.1f && MathF.Abs(seat.seat.Position.Y - tier.Transform.Position.Y) < 0.05f));
            Vector3 middle = tier.Object.Get<Collider>()!.Bounds.Center;
            LedTo(tier, () =>
            {
                // From both sides of the car he must mean the very tier that he is sent for. From
                // behind, through the trunk, any of the three will do.
                foreach (Vector3 place in (Vector3[])[driver - 1.2f * car.Transform.Right, driver + 1.9f * car.Transform.Right])
                    Assert.Equal(tier, player.Eyes.WhatIsMeantAt(place with { Y = eyes }, middle - place with { Y = eyes })?.Entity);
                Assert.Contains(player.Eyes.WhatIsMeantAt(behind with { Y = eyes }, trunk.Transform.Position - behind with { Y = eyes })?.Entity, tiers);
            });
            // Before his own door he means that, and all else on that side of the car.
            foreach (string part in (string[])["door fl", "mirror l", "fender fl"])
                foreach (float ahead in (float[])[-0.2f, 0.6f, 1.3f])
                {
                    Vector3 place = (driver - 1.4f * car.Transform.Right + ahead * car.Transform.Forward) with { Y = eyes };
                    // The player himself is moved, too, and not just the point from which the look
                    // is made.
                    player.SetPoint(place with { Y = player.Transform.Position.Y }, Angles.LookAlong(car.Transform.Right));
                    Assert.DoesNotContain(player.Eyes.WhatIsMeantAt(place, car.Assembler!.GetCurrentPart(part)!.Object.GetInTree<Collider>()!.Bounds.Center - place)?.Entity, tiers);
                }
            // Nobody has sent him for it: then it is enough to stand at the other door, and to look somewhere there.
            Vector3 beside = driver + 1.9f * car.Transform.Right;
            player.SetPoint(beside with { Y = player.Transform.Position.Y }, Angles.LookAlong(-car.Transform.Right));
            // The look goes 0.3 above the middle of the tier, and it is enough if one of the three
            // is meant.
            Assert.Contains(player.Eyes.WhatIsMeantAt(beside with { Y = eyes }, middle + 0.3f * Vector3.UnitY - beside with { Y = eyes })?.Entity, tiers);
        }
    }

    /// <summary>In a customer's car, where everything may be checked.</summary>
    [Fact]
    public void WhoeverLooksForAFaultMeansTheDoorAndNotTheSeatBehindItsWindow()
    {
        using PlayedGame game = BesideFinishedCar("finished car Turnip");
        (PlayerController player, CarView car) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!);
        car.Doors.ShutAtOnce();
        game.Do("wait 1");
        // A handler in Checked makes each part one that can be checked, so the seat would be as
        // good an answer as the door.
        foreach (MainCarPart part in car.carParts) part.Checked = static () => { };
        player.state.flags.CanEnterCar = false;
        Vector3 seat = car.Seats.seats[0].seat.Position, aside = MathF.Sign(car.Transform.PointToLocal(seat).X) * car.Transform.Right;
        foreach (float along in (float[])[-0.3f, 0.2f, 0.6f])
        {
            Vector3 eyes = (seat + 1.5f * aside + along * car.Transform.Forward) with { Y = car.Transform.Position.Y + 1.65f };
            // The look starts 1.5 outside the driver's seat and ends 0.5 beyond it, towards the
            // middle of the car, so it goes across the seat. The shut door before it has to be
            // meant.
            Assert.Equal(car.Doors.DriverDoor, player.Eyes.WhatIsMeantAt(eyes, (seat - 0.5f * aside) with { Y = car.Transform.Position.Y + 0.75f } - eyes)?.Entity);
        }
    }

    /// <summary>With crates on all seats, on the road: whatever of his car he looks at on the driver's side, he takes none of them out.</summary>
    [Fact]
    public void WhoeverComesToHisLoadedCarGetsIn()
    {
        using PlayedGame game = BesideFinishedCar("finished car Clerk");
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 12)), home.Rotation);
        car.Doors.ShutAtOnce();
        car.Doors.OpenDriverDoor();
        for (int i = 0; i < 4; i++) car.trunk!.PutOnSeat(Stage.Current.Content.Template("world/things/milk_crate").Spawn<TrunkItem>()!, car.Transform.Position);
        game.Do("wait 1.5");
        Vector3 seat = car.Seats.seats[0].seat.Position, aside = MathF.Sign(car.Transform.PointToLocal(seat).X) * car.Transform.Right;
        List<string> wrong = [];
        int looks = 0;
        foreach (float along in (float[])[-1.2f, -0.6f, 0, 0.8f, 1.6f, 2.2f])
            foreach (float away in (float[])[0.9f, 1.5f, 2.4f])
            {
                // Eighteen places on the driver's side: six along the car and three distances from
                // the seat, with the player turned to the car.
                player.SetPoint((seat + along * car.Transform.Forward + away * aside) with { Y = car.Transform.Position.Y }, Angles.LookAlong(-aside));
                for (int look = 0; look < 15; look++)
                {
                    // Fifteen targets on the car's middle line: three heights from 0.7 to 1.6 and
                    // five steps from -1.6 to 1.6. With the eighteen places that makes 270 looks.
                    Vector3 at = car.Transform.PointToWorld(new Vector3(0, 0.7f + look / 5 * 0.45f, look % 5 * 0.8f - 1.6f));
                    player.Head.LookAtOnce(at);
                    game.Do("wait 0.1");
                    looks++;
                    // Of his hood and the next door he may want that itself.
                    if (player.state.mainCommand is not (ECommand.SitIntoCar or ECommand.OpenClose)) wrong.Add($"from {along} {away} at {car.Transform.PointToLocal(at):0.0}: {player.state.mainCommand}");
                }
            }
        Assert.True(wrong.Count == 0, $"{wrong.Count} of {looks}\n{string.Join('\n', wrong)}");
    }

    /// <summary>As by a job, while nobody runs the game on.</summary>
    static void LedTo(Entity thing, Action look)
    {
        (GameWorld.Self.assemblingScene!.isLedElsewhere, GameWorld.Self.errands) = (true, new Errand(thing.Transform));
        // The errand is in force while look runs. Afterwards errands is null again, but
        // isLedElsewhere stays true for the rest of the game.
        look();
        GameWorld.Self.errands = null;
    }

    /// <summary>
    /// An errand with a single target. Next and NextPerson divide it between them: whichever fits
    /// the target returns it, and the other gives null, depending on whether its object has an
    /// NpcController. It waits for nothing and thanks for nothing.
    /// </summary>
    sealed class Errand(Transform next) : IErrands
    {
        public bool IsWaitingFor(string thing, string person) => false;
        public string ThanksFor(string thing, string person, int brought) => "";
        public Transform? Next => next.Object.Get<NpcController>() == null ? next : null;
        public NpcController? NextPerson => next.Object.Get<NpcController>();
    }

    /// <summary>Before the counter, at either end and beside it: from everywhere a place lies under another one's air.</summary>
    [Fact]
    public void AtOttolinesCounterOneIsOfferedWhatOneLooksAt()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        CanisterRefillShop shop = Stage.Current.Scenes.FindFirst<CanisterRefillShop>()!;
        PlayerEyes eyes = GameWorld.Self.player!.Eyes;
        List<string> wrong = [];
        int seen = 0;
        // The same looks are made three times, as the answer depends on what stands in the slots:
        // before anything is there, while two canisters are being filled, and after eight more
        // seconds.
        Look("empty");
        foreach (ECarLiquidType type in (ECarLiquidType[])[ECarLiquidType.Oil, ECarLiquidType.AntiFreeze]) shop.AutoStart(GameWorld.Self, type);
        game.Do("wait 1.5");
        Look("filling");
        game.Do("wait 8");
        Look("full");
        Assert.True(seen > 200 && wrong.Count == 0, $"{wrong.Count} of {seen}\n{string.Join('\n', wrong)}");

        void Look(string when)
        {
            // Nine places in the shop's own space: before the counter, nearer and farther, and at
            // both of its ends.
            foreach (Vector3 feet in (Vector3[])[new(0, 0, 1), new(1.2f, 0, 1), new(-1.2f, 0, 1), new(2, 0, 0.8f), new(-2, 0, 0.8f), new(2.1f, 0, 0.1f), new(0.6f, 0, 1.6f), new(0.6f, 0, 2.3f), new(-1.4f, 0, 2)])
                foreach ((ECarLiquidType type, GenericItemSlot slot) in shop.slotsForCanisters)
                    foreach ((string what, Vector3 spot) in Spots(slot))
                    {
                        Vector3 from = shop.Transform.PointToWorld(feet + 1.65f * Vector3.UnitY), way = slot.Transform.PointToWorld(spot) - from;
                        // Spots that are more than 3.5 away, or hidden behind another shape, are
                        // not asked for. The count of those that remain has to be over 200 at the
                        // end.
                        if (way.Length() > 3.5f || IsHidden(slot, from, way)) continue;
                        seen++;
                        if (eyes.WhatIsMeantAt(from, way)?.Entity is var met && met != slot) wrong.Add($"{when}, from {feet}: {what} of {type} is {met?.entityUID ?? "nothing"}");
                    }
        }

        IEnumerable<(string, Vector3)> Spots(GenericItemSlot slot)
        {
            // A canister is looked at in its middle line and at its edge. An empty slot is looked
            // at on its mat, and at its tap as well if it has a Service.
            if (slot.isOccupied) return [("canister", new(0, 0.1f, 0)), ("canister", new(0, 0.2f, 0)), ("its edge", new(0.13f, 0, 0.1f))];
            (string, Vector3)[] mat = [("mat", new(0, 0, 0)), ("mat", new(0.15f, 0, 0.12f)), ("mat", new(-0.15f, 0, -0.12f))];
            return slot.Service != null ? [.. mat, ("tap", new(0, 0.29f, -0.2f))] : mat;
        }

        // As one sees it, by the shapes themselves.
        bool IsHidden(GenericItemSlot slot, Vector3 from, Vector3 way)
        {
            List<MeshView> views = [];
            shop.Object.GetInTree(views);
            // way is not normalized, so the distance comes in multiples of it and is multiplied by
            // its length. Something hides the spot if it is hit more than 0.06 before it. Shapes
            // that are switched off or belong to the slot itself do not count.
            return views.Exists(view => view.Enabled && !view.Object.IsWithin(slot.Object) && view.IsOn(from, way, out float distance) && distance * way.Length() < way.Length() - 0.06f);
        }
    }

    /// <summary>The guide says that he has to be spoken to, and the car stands between.</summary>
    [Theory]
    [InlineData(true, ECommand.TalkWithNpc)]
    [InlineData(false, ECommand.SitIntoCar)]
    public void WhoeverIsSentToSomebodySpeaksToHimOverTheRoofOfHisCar(bool isSent, ECommand command)
    {
        using PlayedGame game = BesideFinishedCar();
        (PlayerController player, CarView car, Transform home) = (GameWorld.Self.player!, GameWorld.Self.mainCarView!, GameWorld.Self.assemblingScene!.carSpawnPoint);
        car.WarpNow(home.PointToWorld(new Vector3(0, 0, 12)), home.Rotation);
        car.Doors.OpenDriverDoor();
        game.Do("wait 1");
        Vector3 seat = car.Seats.seats[0].seat.Position, aside = MathF.Sign(car.Transform.PointToLocal(seat).X) * car.Transform.Right;
        NpcController somebody = Stage.Current.Content.Template("people/hollin").Spawn<NpcController>()!;
        // The person stands 2.6 from the driver's seat on the far side and the player 1.8 from it
        // on the near side, so the car is between them.
        somebody.Transform.Position = (seat - 2.6f * aside) with { Y = car.Transform.Position.Y };
        player.SetPoint((seat + 1.8f * aside) with { Y = car.Transform.Position.Y }, Angles.LookAlong(-aside.XZPlane()));
        player.StartRoutine(new DemoPerson().Face(seat + 0.64f * Vector3.UnitY));
        game.Do("wait 1");
        // He is sent for half a second, and the state read below is the one from the last frame of
        // that time.
        if (isSent) LedTo(somebody, () => game.Do("wait 0.5"));
        // If nothing is in reach, what the key would do after walking counts instead.
        Assert.Equal(command, player.state.mainCommand == ECommand.None ? player.state.commandThere : player.state.mainCommand);
    }

    /// <summary>Over her counter, from before it and from its end.</summary>
    [Theory]
    [InlineData(0.3f, 1)]
    [InlineData(-0.6f, 0.9f)]
    [InlineData(-1.2f, 1)]
    [InlineData(-2.2f, 0.9f)]
    public void OttolineIsSpokenToOverHerCounter(float aside, float before)
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        CanisterRefillShop shop = Stage.Current.Scenes.FindFirst<CanisterRefillShop>()!;
        PlayerController player = GameWorld.Self.player!;
        // aside and before are in the shop's own space. He is turned towards the seller, but his
        // head is not lowered to her, and she has to be meant over the counter from each of the
        // four places.
        Vector3 feet = shop.Transform.PointToWorld(new Vector3(aside, 0, before)), apron = shop.storeNpc!.Transform.Position + 1.2f * Vector3.UnitY;
        player.SetPoint(feet, Angles.LookAlong((apron - feet).XZPlane()));
        game.Do("wait 0.5");
        Assert.Equal((shop.storeNpc, ECommand.TalkWithNpc), (player.state.entLookAt, player.state.mainCommand));
    }

    /// <summary>From as far as one sees that somebody waits, and at his arm as well as at his chest.</summary>
    [Fact]
    public void WhoeverPointsAtSomebodyMeansHim()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "stand at 620 440 0"
            wait 1
            """);
        PlayerController player = GameWorld.Self.player!;
        (int looks, int met) = (0, 0);
        foreach (NpcController person in GameWorld.Self.npcs.Where(static one => one.Object.ActiveInTree && one.CanTalk))
            foreach (float away in (float[])[2, 3, 4.5f, 6])
                for (int look = 0; look < 24; look++)
                {
                    // The integer division gives eight directions, one radian apart, with three
                    // looks from each: look % 3 aims 0.3 to one side, at the middle, and 0.3 to
                    // the other.
                    Vector3 ahead = new(MathF.Cos(look / 3), 0, MathF.Sin(look / 3)), right = Vector3.Cross(ahead, Vector3.UnitY);
                    Vector3 eyes = person.Transform.Position - away * ahead + 1.65f * Vector3.UnitY, at = person.Transform.Position + 1.15f * Vector3.UnitY + right * (look % 3 - 1) * 0.3f;
                    // Where something blocks the way, he cannot be expected to mean the person.
                    // The ray ends 0.7 short, so that it does not run into the person himself.
                    if (Stage.Current.Physics.Ray(eyes, at - eyes, away - 0.7f, new HitFilter(player.world.walking.raycastBlockingMask, WithTriggers: false), out _)) continue;
                    looks++;
                    if (player.Eyes.WhatIsMeantAt(eyes, Vector3.Normalize(at - eyes))?.Entity == person) met++;
                }
        // Five looks in a hundred may go elsewhere, and more than a hundred must have been made.
        Assert.True(looks > 100 && met > looks * 0.95f, $"{met} of {looks} looks met somebody");
    }
}
