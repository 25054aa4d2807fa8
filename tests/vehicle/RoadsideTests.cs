/*
 * Checks what happens when a car meets things on and beside the road, from loose props, parked
 * cars and lamps to walls, borders and the ways back to the road. Many tests follow one path:
 * OnTheMove brings a car up to speed along +Z, an object is placed some metres ahead of where the
 * car is then, the simulation runs for a time or until a condition holds, and speed, place or tilt
 * is compared with a range. The car's position must be read after OnTheMove, since the run-up
 * moves it. Car.speed is in km/h, RB.Velocity in metres per second, hence the factor 3.6.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class RoadsideTests
{
    [Fact]
    public void ABuoyThatWasRunOverIsClearedAwayLater()
    {
        using TestDrive drive = OnTheMove(40);
        SceneObject buoy = drive.Stage.Content.Template("vehicle/cone").Spawn();
        buoy.Transform.Position = drive.Car.Transform.Position + new Vector3(0, 0, 15);
        buoy.Add(new Quorv_Prop());
        Vector3 place = buoy.Transform.Position;

        // At 40 km/h, or 11 m/s, the 15 m take less than 1.5 s, so the buoy has been hit well
        // before the 3 s are over.
        drive.Run(3);
        Assert.True(Vector3.Distance(place, buoy.Transform.Position) > 2);
        // Being knocked away does not remove it at once; that has to happen within the 20 s that
        // follow.
        Assert.True(buoy.Active);
        Assert.True(drive.Car.speed > 30, "a buoy must not stop a car");
        drive.Run(20);
        Assert.False(buoy.Active);
    }

    [Fact]
    public void WhatOneOnlyLeansAgainstStaysThere()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Shrike);
        SceneObject table = drive.Stage.Content.Template("models/town_things/table").Spawn(), ball = drive.Stage.Scenes.Active.Add("ball");
        table.Transform.Position = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 12);
        table.Add(new Body { Mass = 26 });
        table.Add(new SolidParts());
        table.Add(new Quorv_Prop());
        // The ball drops onto the table from 2 m above while the car is not driven. Such a touch
        // must not count as being run over, so the table is still there after 25 s, longer than
        // the buoy above is given.
        ball.Transform.Position = table.Transform.Position + 2 * Vector3.UnitY;
        ball.Add(new SphereCollider { Radius = 0.1f });
        ball.Add(new Body { Mass = 0.5f });

        drive.Run(25);
        Assert.True(table.Active);
    }

    [Theory]
    [InlineData("crates", 110, 0.8f)]
    [InlineData("fish boxes", 22, 0.8f)]
    [InlineData("table", 26, 0.1f)]
    public void WhatACarHitsDoesNotHangOnItsNose(string thing, float mass, float aside)
    {
        using TestDrive drive = OnTheMove(50);
        SceneObject made = drive.Stage.Content.Template($"models/town_things/{thing}").Spawn();
        made.Transform.Position = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(aside, 0, 10);
        made.Add(new Body { Mass = mass });
        made.Add(new SolidParts());
        made.Add(new Quorv_Prop());
        Vector3 place = made.Transform.Position;

        // The hit is noticed by the thing having moved more than 0.2 m; the time that it hangs on
        // the car is measured from there.
        drive.RunUntil(() => Vector3.Distance(place, made.Transform.Position) > 0.2f, longest: 2);
        // In the car's own frame, the thing hangs on as long as it is less than 3.6 m ahead of the
        // car's origin and within 1.6 m to either side. If it stayed there, RunUntil would return
        // about 4 and the assert would fail.
        float hangs = drive.RunUntil(() => drive.Car.Transform.PointToLocal(made.Transform.Position) is not { Z: > 0 and < 3.6f, X: > -1.6f and < 1.6f }, longest: 4);
        Assert.InRange(hangs, 0, 1);
    }

    [Fact]
    public void ABoardWithArrowsIsFeltButStopsNobody()
    {
        using TestDrive drive = OnTheMove(60);
        Quorv_Prop board = drive.Stage.Content.Template("scenes/path_harbor").Spawn().GetInTree<Quorv_Prop>()!;
        Vector3 place = drive.Car.Transform.Position with { Y = 0.52f } + new Vector3(0, 0, 15);
        board.Transform.SetPose(place, Angles.ToRotation(new Vector3(0, 180, 0)));
        // Without throttle the engine cannot make up for the speed that the board takes.
        drive.Driver.throttleInput = 0;

        float before = 0;
        drive.RunUntil(() =>
        {
            // Returning before the assignment keeps the speed of the last step in which the board
            // still stood.
            if (Vector3.Distance(place, board.Transform.Position) > 0.1f) return true;
            before = drive.Car.speed;
            return false;
        }, longest: 3);
        drive.Run(0.1f);
        // A tenth of a second after the hit, 80 to 92 percent must be left: less would be a stop,
        // more would not be felt.
        Assert.InRange(drive.Car.speed / before, 0.8f, 0.92f);
        Assert.InRange(drive.RunUntil(() => board.Transform.Position.Y > 2, longest: 2), 0, 1.5f); // it flies out of the way
    }

    /// <summary>In a race that would be the end of it.</summary>
    [Fact]
    public void ABoardThatHasFallenBeforeTwoPostsHoldsNobody()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        drive.Run(1);
        Vector3 start = drive.Car.Transform.Position;
        foreach (float aside in (ReadOnlySpan<float>)[-1.5f, 1.5f])
        {
            SceneObject post = drive.Stage.Scenes.Active.Add("post");
            // Post centres at 1.5 m to both sides and a width of 0.4 m leave a gap of 2.6 m. The
            // board is set at 3.2 m, between the car and the posts at 4.5 m, so that the car
            // pushes it against them.
            post.Transform.Position = start with { Y = 1 } + new Vector3(aside, 0, 4.5f);
            post.Add(new BoxCollider { Size = new Vector3(0.4f, 2, 0.4f) });
        }
        Quorv_Prop board = drive.Stage.Content.Template("scenes/path_harbor").Spawn().GetInTree<Quorv_Prop>()!;
        board.Transform.SetPose(start with { Y = 0.6f } + new Vector3(0, 0, 3.2f), Angles.ToRotation(new Vector3(0, 180, 0)));
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        // The run may last 10 s although 5 are allowed, so a failure shows how long a slow car
        // really took.
        Assert.InRange(drive.RunUntil(() => drive.Car.Transform.Position.Z > start.Z + 8, longest: 10), 0, 5);
    }

    [Fact]
    public void AParkedCarIsShovedAsideAndParkedAgainOnceNobodySeesItOrItIsInTheWay()
    {
        using TestDrive drive = OnTheMove(40);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        SceneObject parked = drive.Stage.Scenes.Active.Add("parked"), view = drive.Stage.Scenes.Active.Add("view");
        Vector3 place = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0.8f, 0, 15);
        parked.Transform.Position = place;
        parked.Add(new Body());
        ParkedCar owned = parked.Add(new ParkedCar());
        parked.Add(new BoxCollider { Center = new Vector3(0, 0.62f, 0), Size = new Vector3(1.84f, 1, 4.2f) });
        // The camera stands at the car's own place. While it is there, the parked car must not be
        // put back.
        view.Transform.Position = place;
        view.Add(new Camera());

        drive.Run(4);
        Assert.True(Vector3.Distance(place, parked.Transform.Position) > 2);
        // These 20 s are the same as those further down; here the camera is near, so the car has
        // to stay where it was shoved.
        drive.Run(20);
        Assert.True(Vector3.Distance(place, parked.Transform.Position) > 2);
        // With the camera half a kilometre away nobody sees the place, and the same 20 s must now
        // bring the car back to within 0.1 m.
        view.Transform.Position = place + new Vector3(500, 0, 0);
        drive.Run(20);
        Assert.InRange(Vector3.Distance(place, parked.Transform.Position), 0, 0.1f);

        // For the second hit the player's car is set 15 m before the place and given 12 m/s, about
        // 43 km/h, with the throttle still down.
        drive.Car.RB.Warp(place - Vector3.UnitZ * 15, Quaternion.Identity);
        drive.Car.RB.Velocity = new Vector3(0, 0, 12);
        drive.Run(4);
        Assert.True(Vector3.Distance(place, parked.Transform.Position) > 2);
        drive.Car.RB.Warp(place - Vector3.UnitZ * 15, Quaternion.Identity);
        // MakeWay has to work within the call: no step runs before the assert, and the camera
        // plays no part.
        owned.MakeWay();
        Assert.InRange(Vector3.Distance(place, parked.Transform.Position), 0, 0.1f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-0.6f)]
    public void NobodyPushesAParkedCarAlongThatLiesAcrossHisNose(float aside)
    {
        using TestDrive drive = OnTheMove(40);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        SceneObject parked = drive.Stage.Scenes.Active.Add("parked");
        // The turn by 90 degrees lays the 4.2 m long side of the box across the way, 8 m ahead of
        // the car.
        parked.Transform.SetPose(drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(aside, 0, 8), Angles.ToRotation(new Vector3(0, 90, 0)));
        parked.Add(new Body());
        parked.Add(new ParkedCar());
        parked.Add(new BoxCollider { Center = new Vector3(0, 0.62f, 0), Size = new Vector3(1.84f, 1, 4.2f) });
        drive.Run(6);
        // The throttle is still down from OnTheMove. A car that pushed the other one along would
        // still be behind it after 6 s, with the smaller Z.
        Assert.True(drive.Car.Transform.Position.Z > parked.Transform.Position.Z, "he is past it");
    }

    [Theory]
    [InlineData("parked", 20, 0.5f, 4)]
    [InlineData("parked", 100, 15, 35)]
    [InlineData("driven", 50, 3, 10)]
    [InlineData("driven", 100, 10, 70)]
    public void WhoeverIsHitInTheSideIsPushedAwayAndStaysOnHisWheels(string kind, float speed, float least, float most)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        drive.Run(1);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        SceneObject hit = kind == "parked" ? drive.Stage.Content.Template("world/harbor/lane").Spawn().FindBelow("magpie")! : drive.Stage.Content.Template("driving/traffic/near_clerk").Spawn();
        // The parked car comes out of a whole lane and is freed from it, so that it stands alone
        // before it gets its pose.
        hit.SetParent(null);
        hit.Transform.SetPose(new Vector3(0, kind == "parked" ? 0.52f : 1.05f, 12), Angles.ToRotation(new Vector3(0, 90, 0)));
        // A hit car with a controller gets its handbrake pulled; where none is found, the line
        // does nothing.
        hit.Get<Quorv_CarController>()?.Inputs!.OverrideInputs(new Quorv_Inputs { handbrakeInput = 1 });
        drive.Run(0.6f);
        // The place is noted after 0.6 s, so that settling from the spawn height is not counted as
        // being pushed.
        Vector3 stood = hit.Transform.Position;
        drive.Driver.handbrakeInput = 0;
        // The speed is given to the body directly, without throttle: 100 km/h become 27.8 m/s.
        drive.Car.RB.Velocity = new Vector3(0, 0, speed / 3.6f);
        // The car that leans more decides. An Up.Y of 0.9 is a lean of about 26 degrees, and if
        // neither gets there, RunUntil returns its 5 s, which passes the 4.9 below.
        float upright = drive.RunUntil(() => MathF.Min(hit.Transform.Up.Y, drive.Car.Transform.Up.Y) < 0.9f, longest: 5);
        Assert.True(upright > 4.9f, $"after {upright:0.0} s one of them leans");
        Assert.InRange(Vector3.Distance(stood, hit.Transform.Position), least, most);
    }

    [Theory]
    [InlineData("sloop 4")]
    [InlineData("cutter 4")]
    public void WhoeverRunsIntoAShipOnItsPropsGetsBackOut(string ship)
    {
        using var drive = new TestDrive();
        SceneObject made = drive.Stage.Content.Template("world/shore").Spawn().FindBelow(ship)!;
        made.Transform.SetPose(new Vector3(0, 0.5f, 0), Quaternion.Identity);
        drive.Driver.handbrakeInput = 0;
        // Eight directions, 45 degrees apart: 10, 55, 100 and so on up to 325.
        for (int way = 10; way < 360; way += 45)
        {
            Quaternion turn = Angles.ToRotation(new Vector3(0, way, 0));
            Vector3 ahead = Vector3.Transform(Vector3.UnitZ, turn);
            // The ship is at the origin, so a start 13 m against the direction of travel makes the
            // car head for it. Pose and speed are both set anew, because the round before left the
            // car somewhere else.
            drive.Car.RB.Warp(ahead * -13 + new Vector3(0, 1.1f, 0), turn);
            drive.Car.RB.Velocity = ahead * 7;
            (drive.Driver.throttleInput, drive.Driver.brakeInput) = (1, 0);
            drive.Run(3);
            // Above 5 km/h after 3 s of full throttle the car is not held, so there is nothing to
            // get out of. What follows is for a car that came to a halt.
            if (drive.Car.speed > 5) continue; // glanced off
            Vector3 stood = drive.Car.Transform.Position;
            (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
            // With the brake and no throttle a standing car drives backwards; in 4 s it must get
            // more than 3 m away.
            drive.Run(4);
            Assert.True(Vector3.Distance(stood, drive.Car.Transform.Position) > 3, $"stuck at {stood} after coming from {way} degrees");
        }
    }

    /// <summary>
    /// The kind alone does not decide: stone 2 stops a car, stone 0 does not.
    /// </summary>
    [Theory]
    [InlineData("stone 2", true)]
    [InlineData("stone 0", false)]
    [InlineData("pine 1", true)]
    [InlineData("shrub 2", false)]
    public void NobodyDrivesThroughABoulderOrATree(string plant, bool stops)
    {
        using TestDrive drive = OnTheMove(40);
        Vector3 place = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 15);
        // Plants are listed by their full name but ranges by the kind, the word before the space:
        // "stone 2" looks up its range under "stone".
        var map = new PlantMap { Plants = { [plant] = [[place.X, place.Y, place.Z, 0, 1]] }, Ranges = { [plant.Split(' ')[0]] = [50, 300] } };
        drive.Stage.Scenes.Active.Add("plants").Add(new Planting { Map = map, Model = drive.Stage.Content.Template("models/land_plants") });
        drive.Run(2.5f);
        // 15 m at 40 km/h take about 1.4 s, so after 2.5 s a car that was not stopped is beyond
        // the plant.
        Assert.Equal(stops, drive.Car.Transform.Position.Z < place.Z);
    }

    [Theory]
    [InlineData("street_lamp", 5, false)] // a bump
    [InlineData("street_lamp", 60, true)]
    [InlineData("street_lamp", 200, true)] // five meters in six steps
    [InlineData("hydrant", 60, true)]
    [InlineData("snowman", 60, true)]
    [InlineData("crate_stack", 60, true)]
    public void WhatACarRunsOverFliesApartAndStandsThereAgainLater(string thing, float speed, bool breaks)
    {
        using TestDrive drive = OnTheMove(speed);
        if (!breaks) drive.Driver.throttleInput = 0;
        SceneObject made = drive.Stage.Content.Template($"world/things/{thing}").Spawn();
        // At 5 km/h a car rolls 1.4 m in a second. The lamp is therefore put 4 m ahead instead of
        // 20 and gets 4 s instead of 2, or the bump would not take place.
        made.Transform.Position = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, breaks ? 20 : 4);
        var (lamp, hydrant) = (made.Get<StreetLight>(), made.Get<BrokenProp>());
        // A thing has either a StreetLight or a BrokenProp, and the one that is there is asked.
        // With neither, this would throw.
        bool IsBroken() => lamp?.IsBroken ?? hydrant!.IsBroken;

        drive.Run(breaks ? 2 : 4);
        Assert.Equal(breaks, IsBroken());
        if (!breaks) return;
        Assert.True(drive.Car.speed > speed * 0.85f, "it must not stop a car");
        drive.Run(25);
        // After 25 s more the thing must be whole again. The exception is a lamp whose comesBack
        // is false, which must still be broken; for a thing that is no lamp the pattern gives
        // false, so whole is expected.
        Assert.Equal(lamp is { comesBack: false }, IsBroken());
    }

    /// <summary>The next race begins on a tidy road, whoever looks.</summary>
    [Theory]
    [InlineData("vehicle/cone")]
    [InlineData("world/things/street_lamp")]
    [InlineData("world/things/hydrant")]
    public void WhatFellCanBePutUpAtOnceAndFallsAgain(string thing)
    {
        using TestDrive drive = OnTheMove(50);
        SceneObject made = drive.Stage.Content.Template(thing).Spawn();
        made.Transform.Position = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 15);
        // A thing that cannot be put up by itself gets a Quorv_Prop, which can do it.
        IPutUpAgain fallen = made.Get<IPutUpAgain>() ?? made.Add(new Quorv_Prop());
        drive.Run(0.1f);
        // Its place is where it stands after 0.1 s and not where it was set, so that settling is
        // not taken for falling.
        Vector3 place = made.Transform.Position;
        // Standing means being active, within 5 cm of its place and not broken. A thing without
        // IFragile passes the last check by being null there.
        bool Stands() => made.Active && Vector3.Distance(place, made.Transform.Position) < 0.05f && made.Get<IFragile>() is null or { IsBroken: false };

        for (int race = 0; race < 2; race++)
        {
            // Even the 20 s of the second round must end before the thing comes back by itself, or
            // the assert below would fail.
            drive.Run(race == 0 ? 3 : 20); // whoever was to put it up after the first time has nothing to do now
            Assert.False(Stands());
            // The car is taken back 15 m before the thing is put up, and its 14 m/s, about 50
            // km/h, make it run the thing over in the next round.
            drive.Car.RB.Warp(place - Vector3.UnitZ * 15 + Vector3.UnitY * 0.6f, Quaternion.Identity);
            drive.Car.RB.Velocity = new Vector3(0, 0, 14);
            fallen.PutUpAgain();
            Assert.True(Stands());
        }
    }

    [Fact]
    public void ALampThatIsRunOverIsFelt()
    {
        using TestDrive drive = OnTheMove(118);
        drive.Driver.throttleInput = 0;
        StreetLight lamp = drive.Stage.Content.Template("world/things/street_lamp").Spawn<StreetLight>()!;
        lamp.Transform.Position = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 15);
        float before = 0;
        drive.RunUntil(() =>
        {
            if (lamp.IsBroken) return true;
            // This is reached only while the lamp stands, so before is the speed just ahead of the
            // break.
            before = drive.Car.speed;
            return false;
        }, longest: 3);
        drive.Run(0.1f);
        // Of about 118 km/h the lamp takes 6 to 14, enough to feel and far from a stop.
        Assert.InRange(before - drive.Car.speed, 6, 14);
    }

    [Theory]
    [InlineData("street_lamp")]
    [InlineData("sail_mast")]
    public void WhoStandsWithHisNoseAtALampAndWantsOnPushesItOver(string thing)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        drive.Run(1);
        StreetLight lamp = drive.Stage.Content.Template($"world/things/{thing}").Spawn<StreetLight>()!;
        lamp.Transform.Position = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 2.4f);
        drive.Driver.handbrakeInput = 0;
        drive.Run(1);
        // For a second the car stands close to the lamp with the handbrake off; nearness alone
        // must not break it.
        Assert.False(lamp.IsBroken);

        drive.Driver.throttleInput = 1;
        // A bump at 5 km/h leaves a lamp standing in a test above, so here the lasting push of the
        // engine has to bring it down. Afterwards the car must be free to gain speed.
        drive.Run(3);
        Assert.True(lamp.IsBroken && drive.Car.speed > 20, $"{drive.Car.speed:0} km/h");
    }

    /// <summary>It stands in the bends of the Pan, on four thin legs.</summary>
    [Fact]
    public void ALifeguardsChairFallsOver()
    {
        using TestDrive drive = OnTheMove(60);
        // The chair is found by its name in the course and then freed from it, so that it can be
        // set 20 m ahead of the car.
        SceneObject chair = drive.Stage.Content.Template("world/pan/course").Spawn().FindBelow("marshal")!;
        chair.SetParent(null);
        chair.Transform.SetPose(drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 20), Quaternion.Identity);
        drive.Driver.throttleInput = 0;
        drive.Run(2);
        // More than 40 of the 60 km/h must be left after 2 s, although no throttle makes up for
        // the loss.
        Assert.True(drive.Car.speed > 40, $"{drive.Car.speed:0} km/h: it must not stop a car");
    }

    [Theory]
    [InlineData(20)]
    [InlineData(50)]
    public void ALampAlsoFliesWhenACarPushesSomethingIntoIt(float speed)
    {
        using TestDrive drive = OnTheMove(speed);
        drive.Driver.throttleInput = 0.3f;
        Vector3 ahead = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 14);
        StreetLight lamp = drive.Stage.Content.Template("world/things/street_lamp").Spawn<StreetLight>()!;
        lamp.Transform.Position = ahead;
        SceneObject box = drive.Stage.Scenes.Active.Add("box");
        // The box is 1.5 m deep and its middle lies 1.5 m before the lamp, so 0.75 m remain
        // between its edge and the lamp's middle. It stands between the car and the lamp and is
        // pushed into it first.
        box.Transform.Position = ahead + new Vector3(0, 0.4f, -1.5f);
        box.Add(new Body { Mass = 60 });
        box.Add(new BoxCollider { Size = new Vector3(3, 0.8f, 1.5f) });
        box.Add(new Quorv_Prop());

        drive.Run(3);
        Assert.True(lamp.IsBroken);
        Assert.True(drive.Car.speed > speed * 0.6f, $"{drive.Car.speed} km/h: it must not stop a car");
    }

    [Theory]
    [InlineData(0, true, true)]
    [InlineData(180, true, false)]
    [InlineData(0, false, false)] // traffic
    public void TheMatThrowsOnlyThePlayerAndOnlyFromTheRightSide(float turn, bool isPlayer, bool throws)
    {
        using TestDrive drive = OnTheMove(50);
        // Without an active player vehicle the same car counts as traffic.
        Quorv_SceneManager.Instance.activePlayerVehicle = isPlayer ? drive.Car : null;
        SceneObject mat = drive.Stage.Content.Template("world/things/booster").Spawn();
        // At 0 the mat points the way the car drives, at 180 against it.
        mat.Transform.SetPose(drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 15), Angles.ToRotation(new Vector3(0, turn, 0)));
        drive.Driver.throttleInput = 0;
        drive.Run(2.5f);
        // The car coasts at about 50 km/h, so nothing but the mat can bring it above 80.
        Assert.Equal(throws, drive.Car.speed > 80);
    }

    [Fact]
    public void WhoDrivesIntoATeleporterStandsElsewhere()
    {
        using TestDrive drive = OnTheMove(60);
        SceneObject goal = drive.Stage.Scenes.Active.Add("goal"), gate = drive.Stage.Scenes.Active.Add("gate");
        // The car drives along Z, so a large X can come only from the teleporter; the wait below
        // relies on that.
        goal.Transform.Position = new Vector3(500, 0.3f, 500);
        gate.Transform.Position = drive.Car.Transform.Position + new Vector3(0, 0, 30);
        gate.Add(new BoxCollider { Size = new Vector3(20, 5, 2), IsTrigger = true });
        gate.Add(new Quorv_Teleporter { spawnPoint = goal });

        drive.RunUntil(() => drive.Car.Transform.Position.X > 100, longest: 5);
        drive.Driver.throttleInput = 0;
        drive.Run(1);
        Assert.InRange(Vector3.Distance(drive.Car.Transform.Position, goal.Transform.Position), 0, 2);
        // The 60 km/h of the run-up must not be carried through: one second after the arrival the
        // car is nearly at rest.
        Assert.InRange(drive.Car.speed, -2, 12);
    }

    /// <summary>Or he is on the nearest road, when something has come into his way since.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoReachesTheBorderSoonLooksTheOtherWay(bool isWayBlocked)
    {
        using TestDrive drive = OnTheMove(60);
        SceneObject roads = drive.Stage.Scenes.Active.Add("roads"), border = drive.Stage.Scenes.Active.Add("border");
        // The roads are not in the order of their distance, so taking the first one would be
        // noticed: it lies at 500, the nearest of these at 200.
        foreach (float away in (float[])[500, 200, 800]) roads.AddChild($"road {away}").Transform.Position = new Vector3(away, 0, 0);
        // This lane is 10 m nearer than the road at 200 but faces the other way, so the blocked
        // case must not choose it.
        roads.AddChild("lane the other way").Transform.SetPose(new Vector3(190, 0, 0), Angles.ToRotation(new Vector3(0, 180, 0)));
        border.Transform.Position = drive.Car.Transform.Position + new Vector3(0, 0, 30);
        border.Add(new BoxCollider { Size = new Vector3(20, 5, 2), IsTrigger = true });
        border.Add(new BorderZone { roads = roads.Add<DesertWarpController>() });

        drive.RunUntil(() => drive.Car.Transform.Position.Z > border.Transform.Position.Z, longest: 5);
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        // The wall comes into being after the car has passed the middle of the border, 14 m back
        // on the way it came. Without a collider, in the free case, it blocks nothing.
        wall.Transform.Position = border.Transform.Position - new Vector3(0, 0, 14);
        if (isWayBlocked) wall.Add(new BoxCollider { Size = new Vector3(8, 3, 8) });
        // Either outcome ends the wait: the car faces back, or it has been moved to a road, all of
        // which lie beyond X = 100.
        drive.RunUntil(() => drive.Car.Transform.Forward.Z < 0 || drive.Car.Transform.Position.X > 100, longest: 5);
        // In the blocked case the car stands on the road at 200. Otherwise it is still on its own
        // way, 8 to 22 m before the border.
        if (isWayBlocked) Assert.InRange(Vector3.Distance(drive.Car.Transform.Position, new Vector3(200, 0, 0)), 0, 2);
        else Assert.InRange(border.Transform.Position.Z - drive.Car.Transform.Position.Z, 8, 22);
    }

    /// <summary>Nobody gets inside its hull, from which he would be thrown.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    public void ARowboatIsPushedAway(float turn)
    {
        using TestDrive drive = OnTheMove(60);
        drive.Driver.throttleInput = 0;
        SceneObject boat = drive.Stage.Content.Template("world/things/rowboat").Spawn();
        Vector3 place = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0.4f, 0, 12);
        boat.Transform.SetPose(place, Angles.ToRotation(new Vector3(0, turn, 6)));

        float highest = 0;
        for (int i = 0; i < 30; i++)
        {
            // The height is looked at every tenth of a second for 3 s, since a short leap would no
            // longer show at the end.
            drive.Run(0.1f);
            highest = MathF.Max(highest, drive.Car.Transform.Position.Y);
        }
        Assert.InRange(highest, 0, 1.2f);
        Assert.True(Vector3.Distance(place, boat.Transform.Position) > 3);
        // The boat may take a good part of the 60 km/h, but the car must neither stop nor pass as
        // if nothing were there.
        Assert.InRange(drive.Car.speed, 15, 32);
        Assert.NotEmpty(drive.Car.Damage!.Hits);
    }

    [Theory]
    [InlineData(20, 43)]
    [InlineData(40, 25)]
    public void ACarGlidesAlongAWallInsteadOfStickingToIt(float degrees, float keeps)
    {
        using TestDrive drive = OnTheMove(60);
        drive.Driver.throttleInput = 0;
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        // The wall is long in Z, so degrees is the angle between it and the way of the car. The
        // steeper the hit, the more speed it may cost: at 20 degrees 43 km/h must be left, at 40
        // degrees 25.
        wall.Transform.SetPose(drive.Car.Transform.Position + new Vector3(0, 1, 12), Angles.ToRotation(new Vector3(0, degrees, 0)));
        wall.Add(new BoxCollider { Size = new Vector3(0.5f, 4, 60), Surface = drive.Stage.Content.Asset<Surface>("surfaces/concrete") });

        drive.Run(1.5f);
        Assert.InRange(drive.Car.speed, keeps, 60);
    }

    /// <summary>Whoever brakes and steers is through it at 60 km/h.</summary>
    [Fact]
    public void AWallIsNoQuickWayRoundACorner()
    {
        using TestDrive drive = OnTheMove(110);
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        wall.Transform.SetPose(drive.Car.Transform.Position + new Vector3(0, 1, 12), Angles.ToRotation(new Vector3(0, 45, 0)));
        wall.Add(new BoxCollider { Size = new Vector3(0.5f, 4, 60), Surface = drive.Stage.Content.Asset<Surface>("surfaces/concrete") });

        // At 110 km/h the 12 m take about 0.4 s, so the speed is measured shortly after the
        // contact, before the engine can make up for it.
        drive.Run(0.75f);
        // The length of the velocity takes in sliding sideways as well. Its upper limit of 50 lies
        // below the 60 km/h of somebody who brakes and steers, so the wall gains nobody time.
        Assert.InRange(drive.Car.RB.Velocity.Length() * 3.6f, 15, 50);
    }

    /// <summary>His front wheel reaches into the wall, and must not climb it.</summary>
    [Fact]
    public void WhoeverSteersTowardsAWallStaysOnHisWheels()
    {
        using TestDrive drive = OnTheMove(45);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        wall.Transform.SetPose(drive.Car.Transform.Position + new Vector3(0, 1, 14), Angles.ToRotation(new Vector3(0, 45, 0)));
        wall.Add(new BoxCollider { Size = new Vector3(80, 4, 0.5f) });
        // In 0.8 s at 45 km/h the car covers about 10 of the 14 m, so it turns its wheels when it
        // is already close to the wall.
        drive.Run(0.8f);
        drive.Driver.steerInput = 1;
        for (int i = 0; i < 30; i++)
        {
            drive.Run(0.1f);
            // Tested every tenth of a second, because a car that climbs the wall and drops back
            // would look right at the end. The limit of 0.9 allows a lean of about 26 degrees.
            Assert.InRange(drive.Car.Transform.Up.Y, 0.9f, 1);
        }
    }

    /// <param name="overlap">Of its width, in metres.</param>
    [Theory]
    [InlineData(0.2f)]
    [InlineData(0.28f)]
    public void ACarGlancesOffTheCornerOfAHouse(float overlap)
    {
        using TestDrive drive = OnTheMove(50);
        drive.Driver.throttleInput = 0;
        SceneObject house = drive.Stage.Scenes.Active.Add("house");
        // The house reaches 5 m to each side of its middle, which puts its near edge at 0.83 m
        // minus the overlap from the middle of the car, or 0.63 m for an overlap of 0.2. Half the
        // car's width is thus taken as 0.83 m.
        house.Transform.Position = drive.Car.Transform.Position + new Vector3(5.83f - overlap, 0, 15);
        house.Add(new BoxCollider { Size = new Vector3(10, 6, 10) });

        drive.Run(1.5f);
        // The whole velocity is measured, whichever way the car points after the blow; 20 km/h
        // must be left of about 50.
        Assert.InRange(drive.Car.RB.Velocity.Length() * 3.6f, 20, 50);
    }

    /// <param name="aside">The middle of the house, in metres.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(4.9f)]
    public void WhoeverDrivesStraightIntoAHouseIsSoonOnHisWayAgain(float aside)
    {
        using TestDrive drive = OnTheMove(60);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        SceneObject house = drive.Stage.Scenes.Active.Add("house");
        // The house is 10 m deep, so its front is 12 m ahead. With aside at 4.9 its edge lies 0.1
        // m past the middle of the car, so a little over half of the nose hits.
        house.Transform.Position = drive.Car.Transform.Position + new Vector3(aside, 0, 17);
        house.Add(new BoxCollider { Size = new Vector3(10, 6, 10) });

        // Being slowed below 10 km/h comes first and must happen within 2 s, as proof that the car
        // really hit the house.
        Assert.InRange(drive.RunUntil(() => drive.Car.speed < 10, longest: 3), 0, 2);
        drive.Driver.steerInput = -1;
        drive.Run(2.5f);
        // The throttle is still down, so with the wheels turned the car must be faster than 18
        // km/h again after 2.5 s.
        Assert.InRange(drive.Car.speed, 18, 60);
    }

    /// <param name="steers">Who steers decides.</param>
    [Theory]
    [InlineData(0, -1, -1)]
    [InlineData(0, 1, 1)]
    [InlineData(-1, 0, -1)]
    [InlineData(1, 0, 1)]
    public void WhoeverRunsIntoAWallIsTurnedToWhereHeWantsToGo(float steers, float wayOn, int expected)
    {
        using TestDrive drive = OnTheMove(60);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        wall.Transform.SetPose(drive.Car.Transform.Position + new Vector3(0, 1, 12), Angles.ToRotation(new Vector3(0, -6 * expected, 0)));
        wall.Add(new BoxCollider { Size = new Vector3(60, 4, 0.5f) });
        // No row sets both wayOn and steers. In the first two the way on has to decide, in the
        // other two the driver does.
        drive.Car.wayOn = new Vector3(wayOn, 0, 0);

        drive.RunUntil(() => drive.Car.speed < 10, longest: 3);
        // He steers only after the blow; earlier it would change how he meets the wall.
        drive.Driver.steerInput = steers;
        drive.Run(2.5f);
        // Multiplying by expected lets one range serve both sides: a Forward.X of -0.8 with -1
        // gives 0.8. The lower limit of 0.5 is a turn of 30 degrees away from straight ahead.
        Assert.InRange(drive.Car.Transform.Forward.X * expected, 0.5f, 1);
    }

    /// <summary>He keeps his foot down and never steers.</summary>
    [Theory]
    [InlineData(true, 0, 3)]
    [InlineData(false, 5, 45)]
    public void WhoeverHitAPostIsTurnedNoFurtherThanPastIt(bool isPutBack, float least, float most)
    {
        using TestDrive drive = OnTheMove(50);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        SceneObject post = drive.Stage.Scenes.Active.Add("post");
        post.Transform.Position = drive.Car.Transform.Position + new Vector3(0, 1, 12);
        post.Add(new BoxCollider { Size = new Vector3(0.5f, 4, 0.5f) });
        // The way on points 90 degrees to the side, yet the car may turn no further than 45,
        // enough to get past a post half a metre wide.
        drive.Car.wayOn = -Vector3.UnitX;

        drive.RunUntil(() => drive.Car.speed < 10, longest: 3);
        drive.Run(0.7f);
        // The car is moved to open ground 0.7 s after the slowdown, facing straight ahead. A turn
        // begun at the post must not go on there, so at most 3 degrees are allowed.
        if (isPutBack) Quorv.Transport(drive.Car, new Vector3(100, 0.8f, 0), Quaternion.Identity);
        drive.Run(3);
        Vector3 ahead = drive.Car.Transform.Forward;
        // Atan2 of X and Z is the angle away from +Z, here made degrees: (0.5, 0.87) gives about
        // 30. The side does not matter, hence Abs.
        Assert.InRange(MathF.Abs(MathF.Atan2(ahead.X, ahead.Z)) * (180 / MathF.PI), least, most);
        Assert.True(drive.Car.speed > 20);
    }

    [Theory]
    [InlineData("town_things/bollard", 55)]
    [InlineData("town_life/tub", 34)]
    [InlineData("town_things/planter", 60)]
    [InlineData("town_life/bale", 90)]
    [InlineData("town_things/bin", 20)]
    public void WhatLiesInTheWayStaysUnderNobodyAndTurnsNobodyOver(string thing, float mass)
    {
        // Slow and fast, with the thing turned by 90 or 180 degrees, and once 0.85 m off the
        // middle. Every case gets a car and a stage of its own, disposed of at the end of its
        // round.
        foreach ((float speed, float aside, float turn) in (IEnumerable<(float, float, float)>)[(15, 0, 90), (15, 0, 180), (60, 0, 90), (60, 0.85f, 180)])
        {
            using TestDrive drive = OnTheMove(speed);
            SceneObject made = drive.Stage.Content.Template("models/" + thing).Spawn();
            // The distance grows with the speed, 5 m plus one second of travel, which is 21.7 m at
            // 60 km/h. The last angle of 90 tips the thing over on its side.
            made.Transform.SetPose(drive.Car.Transform.Position with { Y = 0.8f } + new Vector3(aside, 0, 5 + speed / 3.6f), Angles.ToRotation(new Vector3(0, turn, 90)));
            made.Add(new Body { Mass = mass });
            made.Add(new SolidParts());
            made.Add(new Quorv_Prop());
            drive.Driver.throttleInput = 0.3f;

            float upright = drive.RunUntil(() => drive.Car.Transform.Up.Y < 0.9f, longest: 4);
            // Both halves are needed: a car that is held by the thing stays upright as well, and
            // the speed gives it away. The message names the case, since the loop hides it.
            Assert.True(upright >= 4 && drive.Car.speed > 12, $"{speed} {aside} {turn}: {drive.Car.speed:0} km/h, upright for {upright:0.0} s");
        }
    }

    /// <summary>It has many seams, and gaps for people.</summary>
    [Theory]
    [InlineData(12)]
    [InlineData(22)]
    public void ACarGlidesAlongADryWall(float degrees)
    {
        // The wall is shifted by 1.1 m a round, 4.4 m in all and so more than one piece, which
        // makes the car meet seams and gaps at different spots.
        for (int shift = 0; shift < 5; shift++)
        {
            using TestDrive drive = OnTheMove(50);
            Quaternion turn = Angles.ToRotation(new Vector3(0, 90 + degrees, 0));
            Vector3 middle = drive.Car.Transform.Position with { Y = 0.5f } + new Vector3(0, 0, 14);
            for (int i = 0; i < 20; i++)
            {
                // Pieces follow every 3.65 m. The integer division i / 5 adds a gap of 1.75 m
                // after five of them: without a shift, piece 4 is at 1.3 and piece 5 at 6.7.
                float along = (i - 2) * 3.65f + i / 5 * 1.75f - shift * 1.1f - 6;
                drive.Stage.Content.Template("world/things/dry_wall").Spawn().Transform.SetPose(middle - Vector3.Transform(Vector3.UnitX, turn) * along, turn);
            }
            drive.Run(3);
            Assert.True(drive.Car.speed > 50, $"{drive.Car.speed:0} km/h, {shift}");
        }
    }

    [Theory]
    [InlineData(15)]
    [InlineData(30)]
    [InlineData(60)]
    public void WhoSteersIntoADryWallScrapesAlongItOnAllWheels(float speed)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        drive.Run(1);
        // Twenty pieces, 4 m apart from 1.3 to 77.3, make a wall along the way of the car, 1.9 m
        // beside its middle.
        for (int i = 0; i < 20; i++)
            drive.Stage.Content.Template("world/things/dry_wall").Spawn().Transform.SetPose(new Vector3(1.9f, 0.4f, i * 4 + 1.3f), Angles.ToRotation(new Vector3(0, 90, 0)));
        (drive.Driver.handbrakeInput, drive.Driver.steerInput) = (0, 1);
        drive.Car.RB.Velocity = new Vector3(0, 0, speed / 3.6f);
        float upright = drive.RunUntil(() =>
        {
            // The throttle goes on and off around the wanted speed, so the car keeps scraping
            // along for the whole 4 s instead of being slowed to a halt.
            drive.Driver.throttleInput = drive.Car.speed < speed ? 0.7f : 0;
            // Two signs of climbing end the run early: a lean of more than about 14 degrees, or
            // the middle of the car being nearer than 0.7 m to the line of the wall.
            return drive.Car.Transform.Up.Y < 0.97f || drive.Car.Transform.Position.X > 1.2f;
        }, longest: 4);
        Assert.True(upright >= 4, $"after {upright:0.0} s it climbs the wall");
    }

    /// <summary>Whoever gets into a wall is thrown out of it.</summary>
    [Fact]
    public void ParapetsOfOldHarborHoldFromBothSides()
    {
        using var test = new TestStage(GameContent.Open());
        test.Stage.Content.Template("world/harbor").Spawn();
        test.Run(20);
        // Only the ground layer counts and triggers are left out, so a ray cannot end at a zone
        // that holds nobody.
        HitFilter ground = new(LayerMask.Of(Layer.Ground), WithTriggers: false);
        foreach ((float east, float north) in ((float, float)[])[(482, 304.2f), (240, 304.2f), (610, 763.2f)])
        {
            // A ray from a height of 60 finds the top of the parapet; the rays from the sides take
            // their height from it.
            Assert.True(test.Stage.Physics.Ray(new Vector3(east, 60, north), -Vector3.UnitY, 80, ground, out Hit top));
            foreach (int side in (int[])[-1, 1])
            {
                // From 1 m before and 1 m behind, 0.4 m below the top, a ray goes towards the
                // middle. A face that holds from one side only would let one of the two pass.
                Assert.True(test.Stage.Physics.Ray(new Vector3(east, top.Point.Y - 0.4f, north + side), new Vector3(0, 0, -side), 1, ground, out Hit hit), $"{east} {north} {top.Point.Y} {side}");
                // The face must look back to where the ray came from: from side -1 its normal has
                // a Z of about -1.
                Assert.Equal(side, hit.Normal.Z, 0.1f);
            }
        }
    }

    [Theory]
    [InlineData(0, null, 100)]
    [InlineData(0, -500f, 101)]
    [InlineData(-50, null, -60)] // beside the track
    [InlineData(140, null, 100)] // at the foot of the hill
    [InlineData(20, null, 100)] // beside the line of a course
    public void TheWayBackLeadsToARealRoadAndTowardsTheGoal(float from, float? goal, float expected)
    {
        using var drive = new TestDrive();
        SceneObject roads = drive.Stage.Scenes.Active.Add("roads");
        SceneObject track = roads.AddChild("track");
        track.Transform.Position = new Vector3(-60, 0, 0);
        // From 0 the track is nearer than the road, 60 m against 100, and still the road is
        // expected; from -50 the track is 10 m away and is taken. Distance alone thus does not
        // decide for a track.
        track.Add(new FieldTrack());
        SceneObject course = roads.AddChild("course");
        course.Transform.Position = new Vector3(25, 0, 0);
        // From 20 the course is only 5 m away but must be passed over for the road at 100.
        course.Add(new FieldTrack { isCourse = true });
        roads.AddChild("road").Transform.Position = new Vector3(100, 0, 0);
        // From 140 this is the nearest in the plane, 10 m against 39 to the other lane, but it
        // lies 18 m higher and must not be chosen.
        roads.AddChild("hilltop").Transform.Position = new Vector3(150, 18, 0);
        // One metre farther than the road and facing the other way, this lane is right only when
        // the goal lies behind, at -500.
        roads.AddChild("other lane").Transform.SetPose(new Vector3(101, 0, 0), Angles.ToRotation(new Vector3(0, 180, 0)));

        // With null no goal is given, and the road at 100 is preferred to the lane beside it.
        Transform? place = roads.Add<DesertWarpController>().NearestTo(new Vector3(from, 0, 0), drive.Car, goal is { } north ? new Vector3(0, 0, north) : null);
        Assert.Equal(expected, place!.Position.X);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(180, true)]
    public void WhoLiesOnTheRoofIsOfferedTheWayBackAndComesBackWhole(float roll, bool isOffered)
    {
        using var drive = new TestDrive();
        SceneObject roads = drive.Stage.Scenes.Active.Add("roads"), offers = drive.Stage.Scenes.Active.Add("offers");
        roads.Add(new DesertWarpController { repairs = true });
        roads.AddChild("road");
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        // The car drops from 2 m. Rolled by 180 degrees it lands on its roof and gets dents; at 0
        // it lands on its wheels and must stay whole.
        drive.Car.Transform.SetPose(new Vector3(0, 2, 0), Angles.ToRotation(new Vector3(0, 0, roll)));
        WaysOut ways = offers.Add(new WaysOut { leave = offers.AddChild("leave"), backToRoad = offers.AddChild("back") });

        drive.Run(5);
        Assert.Equal((isOffered, isOffered), (ways.backToRoad.Active, drive.Car.Damage!.IsDented));
        // Called in both cases, also where the way back was not offered. Afterwards the car must
        // be upright and without dents, for which repairs is set above.
        ways.BackToRoad();
        drive.Run(0.1f);
        Assert.True(!drive.Car.Damage.IsDented && drive.Car.Transform.Up.Y > 0.9f);
    }

    [Theory]
    [InlineData(1, 0, 30, true)] // climbs and slides back
    [InlineData(1, 0, 35, true)]
    [InlineData(0, 1, -50, true)]
    [InlineData(0, 0, 50, false)] // waits
    [InlineData(1, 0, 0, false)]
    public void WhoWantsToDriveAndGetsNowhereIsStuckAlsoAfterHeLetsGo(float gas, float brake, float rise, bool isOffered)
    {
        using var drive = new TestDrive(ground: "grass");
        SceneObject roads = drive.Stage.Scenes.Active.Add("roads"), offers = drive.Stage.Scenes.Active.Add("offers"), bank = drive.Stage.Scenes.Active.Add("bank");
        roads.Add<DesertWarpController>();
        roads.AddChild("road");
        // The sign puts the bank 4 m ahead for a rise above 0 and 4 m behind for one below, where
        // the brake row backs into it. With 0 it is a flat slab under the car, on which gas simply
        // gets him away.
        bank.Transform.SetPose(new Vector3(0, 0, 4 * MathF.Sign(rise)), Angles.ToRotation(new Vector3(-rise, 0, 0)));
        bank.Add(new BoxCollider { Size = new Vector3(40, 0.5f, 40), Surface = drive.Stage.Content.Asset<Surface>("surfaces/grass") });
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        WaysOut ways = offers.Add(new WaysOut { leave = offers.AddChild("leave"), backToRoad = offers.AddChild("back") });
        drive.Run(1);

        (drive.Driver.handbrakeInput, drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, gas, brake);
        // A result below 5 s means that the offer came; without it RunUntil runs to the end.
        bool wasOffered = drive.RunUntil(() => ways.backToRoad.Active, longest: 5) < 5;
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 0);
        // The pedals are up for these 3 s, and the offer must neither vanish nor appear because of
        // that.
        drive.Run(3);
        Assert.Equal((isOffered, isOffered), (wasOffered, ways.backToRoad.Active));
    }

    [Theory]
    [InlineData(2.6f, true)]
    [InlineData(8, false)]
    public void WhoeverHasRunAgainstAWallIsOfferedTheWayBackWithHisFeetOffThePedals(float ahead, bool isOffered)
    {
        using var drive = new TestDrive();
        SceneObject roads = drive.Stage.Scenes.Active.Add("roads"), offers = drive.Stage.Scenes.Active.Add("offers"), wall = drive.Stage.Scenes.Active.Add("wall");
        roads.Add<DesertWarpController>();
        roads.AddChild("road");
        // At 2.6 m the wall is right before the nose, at 8 m there is room. No pedal is touched in
        // either case, so the wall alone makes the difference.
        wall.Transform.Position = new Vector3(0, 0, ahead);
        wall.Add(new BoxCollider { Size = new Vector3(6, 3, 0.2f) });
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        WaysOut ways = offers.Add(new WaysOut { leave = offers.AddChild("leave"), backToRoad = offers.AddChild("back") });

        drive.Run(3);
        Assert.Equal(isOffered, ways.backToRoad.Active);
    }

    [Theory]
    [InlineData("grass", true)]
    [InlineData("asphalt", false)]
    [InlineData("asphalt", true, true)] // a moment ago he was offered it
    public void WhoeverIsOffTheRoadGetsBackToItAtOnceByHisKey(string ground, bool isTaken, bool wasStuck = false)
    {
        using var drive = new TestDrive(ground: ground);
        SceneObject roads = drive.Stage.Scenes.Active.Add("roads"), offers = drive.Stage.Scenes.Active.Add("offers");
        roads.Add<DesertWarpController>();
        roads.AddChild("road").Transform.Position = new Vector3(30, 0, 0);
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        WaysOut ways = offers.Add(new WaysOut { leave = offers.AddChild("leave"), backToRoad = offers.AddChild("back") });
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (wasStuck ? 1 : 0, 1);
        // For the stuck case 3 s of full throttle against the handbrake bring the offer: he wants
        // to drive and gets nowhere. In the other cases 0.1 s is too short for it.
        drive.Run(wasStuck ? 3 : 0.1f);
        Assert.Equal(wasStuck, ways.backToRoad.Active);
        drive.Driver.handbrakeInput = 0;
        // Three seconds of free driving must take the offer away again. On asphalt the key then
        // works only for the driver who had been offered it.
        drive.Run(3);
        Assert.False(ways.backToRoad.Active);

        drive.Stage.Input.Hold(Key.T, true);
        drive.Run(0.1f);
        // The car drives along Z and the road lies at X = 30, so an X above 25 shows that the key
        // brought it there.
        Assert.Equal(isTaken, drive.Car.Transform.Position.X > 25);
    }

    [Fact]
    public void TheCarWarnsEveryFewSecondsAboveAHundred()
    {
        using TestDrive drive = OnTheMove(101);
        LimitSound warning = drive.Car.Object.GetInTree<LimitSound>()!;
        // The car is past a hundred from the start, so this is the delay up to the first warning.
        // If none came, the 10 s returned would lie outside the range.
        float first = drive.RunUntil(() => warning.specialAudioSource.IsPlaying, longest: 10);
        Assert.InRange(first, 2, 2.6f);

        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
        // The brake brings the car clearly below a hundred, where the sound must have ended.
        drive.RunUntil(() => drive.Car.speed < 95, longest: 5);
        Assert.False(warning.specialAudioSource.IsPlaying);
    }

    /// <summary>
    /// Returns a car that has just reached the given km/h along +Z, with the handbrake off and the
    /// throttle still fully down; a test that wants it to coast has to set throttleInput to 0. If
    /// the speed is not reached within 20 s, the car is returned as it is then. The caller owns the
    /// drive and has to dispose of it.
    /// </summary>
    static TestDrive OnTheMove(float speed)
    {
        TestDrive drive = new TestDrive().As(ECarID.Shrike);
        // The car gets a second to settle on its wheels before the handbrake is let go.
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= speed, longest: 20);
        return drive;
    }
}
