/*
 * Checks the places where cars are put down: beside the lanes near a goal on the map, back on the
 * road, and on a slope. The tests spawn the yard and ask ParkingPlaces or DesertWarpController for
 * places, or let the latter put a car down. Two helpers then judge a spot by rays and boxes in the
 * physics: AssertStandsOnFourWheels the ground under it, AssertWayAhead the space before it. One
 * test plays a whole game instead, to see when a place counts as known.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class ParkingTests
{
    /// <summary>Also when somebody else stands in the best place.</summary>
    [Fact]
    public void WhoeverLetsTheMapDriveHimStandsBesideTheLanesNearHisGoal()
    {
        const float Near = 26, Reach = 45, HalfRoad = 3.7f;
        using var test = new TestStage(GameContent.Shared);
        GameWorld world = GameWorld.GetOrMake();
        (world.Data.gpd, world.Data.statsData, world.player, world.mainCarView) = (new GlobalPlayerData(), new GlobalStats(), null, null);
        test.Stage.Content.Template("world/yard").Spawn();
        MapWarpPointsUI map = test.Stage.Content.Template("ui/yard_map").Spawn<MapWarpPointsUI>()!;
        test.Run(3);
        ParkingPlaces parking = test.Stage.Scenes.FindFirst<ParkingPlaces>()!;
        DrivingLine road = test.Stage.Scenes.FindFirst<TrafficController>()!.Road.Line;

        Assert.All(map.places, place =>
        {
            // The second time round the first spot is taken by the box added below, so FindFree
            // has to come up with another one that passes the same checks.
            for (int taken = 0; taken < 2; taken++)
            {
                Transform? spot = parking.FindFree(place.Place);
                Assert.True(spot != null, $"{place.name} has no room for car {taken + 1}");
                Assert.InRange((spot.Position - place.Place).XZDistance(), 0, place.name is "place_sluice" or "place_tunnel" or "place_old_harbor" ? Reach : Near); // no road goes down to the first, the second is below the lake, and before the third one turns off the road
                AssertWayAhead(test, spot);
                // The corners of a car 1.9 m wide and 4.6 m long. Checking only its middle would
                // let a slanting car reach into a lane.
                foreach (Vector3 corner in (Vector3[])[new(-0.95f, 0, -2.3f), new(0.95f, 0, -2.3f), new(-0.95f, 0, 2.3f), new(0.95f, 0, 2.3f)])
                {
                    Vector3 at = spot.PointToWorld(corner);
                    Assert.True((at - road.Place(road.Find(at), 0)).XZDistance() > HalfRoad, $"{spot.Object.Name} reaches into the road");
                }
                AssertStandsOnFourWheels(test, spot);

                // It is not removed again, so places of the map that lie close together also
                // compete for the same spots.
                SceneObject other = test.Add("other car");
                other.Transform.SetPose(spot.Position, spot.Rotation);
                other.Add(new BoxCollider { Center = Vector3.UnitY, Size = new Vector3(1.8f, 1.4f, 4.3f) });
                test.Run(1);
            }
        });
    }

    [Fact]
    public void APlaceIsKnownToWhoeverHasReallyDrivenThere()
    {
        var folder = new SaveFolder(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));
        try
        {
            using var game = new PlayedGame(folder);
            game.Do("wait 0.5");
            GameWorld world = GameWorld.Self;
            DesertWarpController roads = Stage.Current.Scenes.FindFirst<DesertWarpController>()!;
            Quorv_CarController car = Stage.Current.Content.Template("races/cars/greta").Spawn().Get<Quorv_CarController>()!;
            car.Transform.Position = new Vector3(925, 2, 465);
            game.Do("wait 0.1");
            Quorv_SceneManager.Instance.activePlayerVehicle = car;
            roads.WarpToNearestPoint(); // and he with it, before anybody looks where he is
            Vector3 pump = car.Transform.Position;
            // The rows share one game, so their order counts: pump, pier and tunnel are first
            // asked for where they must not be known yet, and only later where they must. The pump
            // has the same position both times; the difference is that he has been elsewhere in
            // between.
            foreach ((string place, Vector3 at, bool isThere) in ((string, Vector3, bool)[])
            [
                ("place_pump", pump, false), // he was put down there
                ("place_pier", new(690, -6.9f, 772), false), // on the lake bed below it
                ("place_tunnel", new(505, -7.1f, 685), false), // he drives by
                ("place_pier", new(699, 1.2f, 745), true),
                ("place_tunnel", new(535, -7, 731), true),
                ("place_pump", pump, true),
                ("place_sluice", new(105, -4.4f, 915), true), // he stops before its gates, down in the basin
            ])
            {
                world.player!.Transform.Position = at;
                game.Do("wait 0.6");
                // Place and position are on both sides only so that a failure names the row.
                Assert.Equal((place, at, isThere), (place, at, PlacesSeen.Of(world.ds).places.Contains(place)));
            }
        }
        finally
        {
            Directory.Delete(folder.Path, recursive: true);
        }
    }

    [Fact]
    public void WhoeverIsTakenBackToTheRoadStandsOnFourWheels()
    {
        using var test = new TestStage(GameContent.Shared);
        test.Stage.Content.Template("world/yard").Spawn();
        test.Run(3);
        Assert.All(test.Stage.Scenes.FindFirst<DesertWarpController>()!.Object.Children, place => AssertStandsOnFourWheels(test, place.Transform));
    }

    /// <summary>Nobody drives it, so that it would not fall onto them by itself.</summary>
    [Fact]
    public void AParkedCarThatTheMapBringsToASlopeStandsOnAllWheels()
    {
        using var test = new TestStage(GameContent.Shared);
        GameWorld.GetOrMake();
        test.Stage.Content.Template("world/yard").Spawn();
        Quorv_CarController car = test.Stage.Content.Template("races/cars/greta").Spawn().Get<Quorv_CarController>()!;
        test.Run(3);
        // Without gravity or springs moving it, its tilt can come only from Arrive.
        car.RB.Motion = Motion.Kinematic;
        test.Stage.Scenes.FindFirst<DesertWarpController>()!.Arrive(car, new Vector3(620, 6, 430));
        test.Run(1);
        // Between about 4 and 26 degrees of tilt. The upper bound matters as well: on level ground
        // the check of the wheels would prove nothing.
        Assert.InRange(car.Transform.Up.Y, 0.9f, 0.998f);
        Assert.All(car.AllWheelColliders, wheel =>
        {
            // With its local height set to zero, the wheel's position becomes the point below it
            // in the plane of the car's origin, which has to lie on the ground within 3 cm.
            Vector3 foot = car.Transform.PointToWorld(car.Transform.PointToLocal(wheel.Transform.Position) with { Y = 0 });
            Assert.True(test.Stage.Physics.Ray(foot + new Vector3(0.013f, 1, 0.017f), -Vector3.UnitY, 3, new HitFilter(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false), out Hit ground));
            Assert.Equal(ground.Point.Y, foot.Y, 0.03f);
        });
    }

    /// <summary>On a hill, perhaps, but never with a wheel over its edge.</summary>
    static void AssertStandsOnFourWheels(TestStage test, Transform spot)
    {
        // Lies limits how far the ground is from the spot on average, Twist how far the wheels are
        // from sharing one plane, and Steep the rise per metre, lengthwise or across.
        const float Lies = 0.15f, Steep = 0.14f, Twist = 0.1f;
        Vector2 reach = new(0.85f, 1.45f);
        (float fl, float fr, float rl, float rr) = (Below(-1, 1), Below(1, 1), Below(-1, -1), Below(1, -1));
        string ground = $"{spot.Object.Name} has its ground at {fl:0.00} {fr:0.00} {rl:0.00} {rr:0.00}";
        Assert.True(MathF.Abs(fl + fr + rl + rr) / 4 < Lies, ground);
        // The average alone would miss a single wheel over an edge: with three at 0 and one at
        // -0.5 it is only 0.125, but the twist is 0.25 and fails.
        Assert.True(MathF.Abs(fl + rr - fr - rl) / 2 < Twist, ground);
        // Half the difference of the sums is the rise from one axle or side to the other, over
        // twice the reach. With 0.1 in front and -0.1 behind that is 0.4 / 5.8, or about 0.07.
        Assert.True(MathF.Max(MathF.Abs(fl + fr - rl - rr) / (4 * reach.Y), MathF.Abs(fl + rl - fr - rr) / (4 * reach.X)) < Steep, ground);

        float Below(int right, int ahead)
        {
            Vector3 wheel = spot.PointToWorld(new Vector3(right * reach.X + 0.013f, 2, ahead * reach.Y + 0.017f));
            // Without ground the height is minus infinity, which no limit above lets pass.
            return test.Stage.Physics.Ray(wheel, -Vector3.UnitY, 6, new HitFilter(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false), out Hit hit) ? hit.Point.Y - spot.Position.Y : float.NegativeInfinity;
        }
    }

    /// <summary>Nobody arrives with his nose on a wall, or on whom he came for.</summary>
    static void AssertWayAhead(TestStage test, Transform spot)
    {
        const float Bumper = 2.8f, Room = 9, Steps = 0.8f, Climb = 0.25f;
        Collider[] found = new Collider[1];
        // Samples run from 2.8 to 8.4 m, and each box is as deep as a step, so that they join
        // without gaps.
        for (float ahead = Bumper; ahead < Room; ahead += Steps)
        {
            Vector3 at = spot.PointToWorld(new Vector3(0, 2, ahead));
            // The ground may rise or fall more the further ahead it is: 1.2 m at 2.8 m, and 2.6 m
            // at 8.4 m.
            Assert.True(test.Stage.Physics.Ray(at, -Vector3.UnitY, 6, new HitFilter(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false), out Hit ground) && MathF.Abs(ground.Point.Y - spot.Position.Y) < 0.5f + ahead * Climb, $"{spot.Object.Name} has no ground {ahead} m ahead");
            // The box hangs above the ground, so that the ground itself and low kerbs are not
            // taken for walls. One slot in the array is enough to name what is in the way.
            int walls = test.Stage.Physics.OverlapBox(ground.Point + Vector3.UnitY, new Vector3(1.9f, 1, Steps), spot.Rotation, new HitFilter(LayerMask.All, WithTriggers: false), found);
            Assert.True(walls == 0, $"{spot.Object.Name} faces {found[0]?.Object.Name} {ahead} m ahead");
        }
    }
}
