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
        const float Near = 26, ToTheSluice = 45, HalfRoad = 3.7f, Lies = 0.15f;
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
            for (int taken = 0; taken < 2; taken++)
            {
                Transform? spot = parking.FindFree(place.Place);
                Assert.True(spot != null, $"{place.name} has no room for car {taken + 1}");
                Assert.InRange((spot.Position - place.Place).XZDistance(), 0, place.name == "place_sluice" ? ToTheSluice : Near); // no road goes down to it
                foreach (Vector3 corner in (Vector3[])[new(-0.95f, 0, -2.3f), new(0.95f, 0, -2.3f), new(-0.95f, 0, 2.3f), new(0.95f, 0, 2.3f)])
                {
                    Vector3 at = spot.PointToWorld(corner);
                    Assert.True((at - road.Place(road.Find(at), 0)).XZDistance() > HalfRoad, $"{spot.Object.Name} reaches into the road");
                }
                Assert.True(test.Stage.Physics.Ray(spot.Position + new Vector3(0.013f, 2, 0.017f), -Vector3.UnitY, 4, new HitFilter(LayerMask.Of(Layer.Ground), WithTriggers: false), out Hit ground));
                Assert.InRange(spot.Position.Y, ground.Point.Y - Lies, ground.Point.Y + Lies);

                SceneObject other = test.Add("other car");
                other.Transform.SetPose(spot.Position, spot.Rotation);
                other.Add(new BoxCollider { Center = Vector3.UnitY, Size = new Vector3(1.8f, 1.4f, 4.3f) });
                test.Run(1);
            }
        });
    }
}
