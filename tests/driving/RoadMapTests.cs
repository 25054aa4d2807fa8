using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class RoadMapTests
{
    /// <summary>Places are meters east, up and north; between them lies what one has to pass.</summary>
    [Theory]
    [InlineData(620, 6, 440, 705, 1, 741, 700, 600)] // from home to the pier
    [InlineData(1000, 1, 880, 1031, 14, 866, 1103, 868)] // from below the cliff to the lighthouse
    [InlineData(210, 3, 470, 80, 1, 920, 230, 700)] // the lake has a shore
    [InlineData(1050, 14, 870, 1031, 14, 866, 0, 0)] // one sees it from here
    public void TheWayLeadsAlongTheRoadsAndRoundACliff(float east, float up, float north, float toEast, float toUp, float toNorth, float byEast, float byNorth)
    {
        using var test = new TestStage(new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code));
        RoadMap roads = test.Stage.Content.Asset<RoadMap>(RoadMap.File);
        var way = new List<Vector3>();
        foreach (Vector3 before in (Vector3[])[new Vector3(900, 2, 500), new Vector3(toEast, toUp, toNorth)]) roads.Find(new Vector3(east, up, north), before, way);

        if (byEast == 0) Assert.Empty(way);
        else Assert.Contains(way, place => (place - new Vector3(byEast, 0, byNorth)).XZDistance() < 25);
    }

    /// <summary>In the world itself, where shores are lower than cliffs.</summary>
    [Fact]
    public void TheWayKeepsToTheRoadsExceptOverTheLakeBed()
    {
        var folder = new SaveFolder(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));
        try
        {
            using var game = new PlayedGame(folder);
            game.Do("wait 0.1");
            Vector3 pump = new(897, 1.8f, 498);
            Assert.Equal(2, Drive(new(830, -7, 740), new(850, -7, 690), pump).Count); // over the lake bed
            Assert.Equal(2, Drive(new(430, 1.5f, 390), new(425, 1.5f, 400), new(360, 1.75f, 489.8f)).Count); // over land, the bakery before him
            Assert.Contains(Drive(new(620, 1.7f, 440), new(620, 1.7f, 450), new(868, 21, 264)), static place => (place - new Vector3(620, 0, 480)).XZDistance() < 15); // from home by the driveway
            Assert.InRange(Drive(new(950, -7, 760), new(990, -7, 800), new(1031, 14, 866)).Count, 3, 1000); // below the lighthouse
            Assert.InRange(Drive(new(560, 1.7f, 480), new(610, 1.7f, 480), new(868, 21, 264)).Count, 3, 1000); // on a road to the hill
            var toBakery = new WayThere();
            Assert.True(toBakery.Look(new(620, 1.7f, 440), new(360, 1.75f, 489.8f)));
            (Vector3 corner, ETurn turn) = toBakery.NextTurn()!.Value;
            Assert.Equal((ETurn.Left, true), (turn, (corner - new Vector3(620, 0, 480)).XZDistance() < 15));
            Assert.InRange(toBakery.UntilTurn(new(620, 1.7f, 440)), 35, 55);
            toBakery.Look(new(560, 1.7f, 480), new(360, 1.75f, 489.8f));
            Assert.Null(toBakery.NextTurn()); // it stands beside the road ahead
            var toDam = new WayThere();
            toDam.Look(new(230, 1, 764), new(80, 1, 920));
            Assert.Equal(ETurn.Ahead, toDam.NextTurn()!.Value.Turn); // a slight bend of the same road
            Put(new(646, 1.5f, 480)); // in the nearest place
            Transform back = Stage.Current.Scenes.FindFirst<DesertWarpController>()!.NearestOnWay(new(625, -4, 520), Put(new(625, -4, 520)), new(360, 1.75f, 489.8f))!;
            Assert.True(back.Forward.X < 0, "he looks away from where the road leads him");
            Vector3 field = new(770, 3.5f, 320); // between the track up the hill and the road to the bakery
            Transform road = Stage.Current.Scenes.FindFirst<DesertWarpController>()!.NearestOnWay(field, Put(field), new(360, 1.75f, 489.8f))!;
            Assert.True(road.Object.Get<FieldTrack>() == null && road.Position.X < field.X, $"he is put down at {road.Position}");
            Vector3 belowLighthouse = new(1080, 5, 877), signal = new(754, -5, 826), onwards = Stage.Current.Scenes.FindFirst<DesertWarpController>()!.Onwards(belowLighthouse, signal);
            Assert.True(onwards.X > belowLighthouse.X, "the road leads down on the side that the goal does not lie on");
        }
        finally
        {
            Directory.Delete(folder.Path, recursive: true);
        }

        static Quorv_CarController Put(Vector3 place)
        {
            SceneObject car = Stage.Current.Content.Template("races/cars/greta").Spawn();
            car.Transform.Position = place;
            return car.Get<Quorv_CarController>()!;
        }

        static List<Vector3> Drive(Vector3 from, Vector3 to, Vector3 goal)
        {
            var way = new WayThere();
            for (float share = 0; share <= 1; share += 0.125f) way.Look(Vector3.Lerp(from, to, share), goal);
            return way.Places;
        }
    }
}
