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
    [InlineData(102, 4, 384, 360, 2, 490, 108, 463)] // on over where the road round the lake begins
    [InlineData(216, 1, 700, 80, -4, 920, 226, 701)] // from the pool out by its forecourt, not through the tables
    public void TheWayLeadsAlongTheRoadsAndRoundACliff(float east, float up, float north, float toEast, float toUp, float toNorth, float byEast, float byNorth)
    {
        using var test = new TestStage(new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code));
        RoadMap roads = test.Stage.Content.Asset<RoadMap>(RoadMap.File);
        var way = new List<Vector3>();
        foreach (Vector3 before in (Vector3[])[new Vector3(900, 2, 500), new Vector3(toEast, toUp, toNorth)]) roads.Find(new Vector3(east, up, north), before, way);

        if (byEast == 0) Assert.Empty(way);
        else Assert.Contains(way, place => (place - new Vector3(byEast, 0, byNorth)).XZDistance() < 25);
    }

    [Fact]
    public void ThePumpIsNearerToHomeThanWhatLiesAcrossTheFields()
    {
        using var test = new TestStage(new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code));
        RoadMap roads = test.Stage.Content.Asset<RoadMap>(RoadMap.File);
        (Vector3 home, Vector3 pump, Vector3 airfield) = (new(627, 6, 427), new(912, 2, 509), new(896, 4, 376));
        Assert.True(Vector3.Distance(home, airfield) < Vector3.Distance(home, pump));
        (float toPump, float toAirfield) = (roads.Length(home, pump), roads.Length(home, airfield));
        Assert.True(toPump < toAirfield, $"{toPump} and {toAirfield} m");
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
            for (float share = 0.05f; share < 0.9f; share += 0.05f) // across the track on the lake bed, whose way back nobody wants to hear of
                Assert.Equal(2, Drive(new(600, -7, 650), Vector3.Lerp(new(600, -7, 650), new(640, -7, 850), share), new(640, -7, 850)).Count);
            foreach (Vector3 field in (Vector3[])[new(430, 1.5f, 390), new(700, 2, 400), new(330, 2, 300)]) // back to the road first, and along it to the bakery
                Assert.Contains(Drive(field, field with { Z = field.Z + 10 }, new(360, 1.75f, 489.8f)), place => Stage.Current.Content.Asset<RoadMap>(RoadMap.File).IsOn(place) && (place - new Vector3(360, 0, 489.8f)).XZDistance() > 20);
            Assert.Contains(Drive(new(620, 1.7f, 440), new(620, 1.7f, 450), new(868, 21, 264)), static place => (place - new Vector3(620, 0, 480)).XZDistance() < 15); // from home by the driveway
            Assert.InRange(Drive(new(950, -7, 760), new(990, -7, 800), new(1031, 14, 866)).Count, 3, 1000); // below the lighthouse
            Assert.InRange(Drive(new(560, 1.7f, 480), new(610, 1.7f, 480), new(868, 21, 264)).Count, 3, 1000); // on a road to the hill
            // Up the pier's dam nobody gets, not even aslant, where the way climbs little.
            foreach ((Vector3 start, Vector3 by) in ((Vector3, Vector3)[])[(new(646, 4, 459), new(700, 0, 484)), (new(665, -4.7f, 560), new(700, 0, 515)), (new(665, -6.3f, 600), new(620, 0, 491)), (new(760, -6.7f, 650), new(700, 0, 515))])
                Assert.Contains(Drive(start, start, new(705, 1.11f, 741)), place => (place - by).XZDistance() < 15);
            var toBakery = new WayThere();
            Assert.True(toBakery.Look(new(620, 1.7f, 440), new(360, 1.75f, 489.8f)));
            (Vector3 corner, ETurn turn) = toBakery.NextTurn()!.Value;
            Assert.Equal((ETurn.Left, true), (turn, (corner - new Vector3(620, 0, 480)).XZDistance() < 15));
            Assert.InRange(toBakery.UntilTurn(new(620, 1.7f, 440)), 35, 55);
            for ((int north, float before) = (440, toBakery.UntilTurn(new(620, 1.7f, 440))); north < 470; north++)
            {
                toBakery.Look(new(620, 1.7f, north), new(360, 1.75f, 489.8f), Vector3.UnitZ);
                toBakery.NextTurn();
                float left = toBakery.UntilTurn(new(620, 1.7f, north));
                Assert.InRange(before - left, 0, 3); // it counts down evenly
                before = left;
            }
            toBakery.Look(new(560, 1.7f, 480), new(360, 1.75f, 489.8f));
            Assert.Null(toBakery.NextTurn()); // it stands beside the road ahead
            var toBakeryToo = new WayThere();
            toBakeryToo.Look(new(563, 1.7f, 480), new(360, 1.75f, 489.8f));
            Assert.Equal(toBakery.Places, toBakeryToo.Places); // nobody looks for it twice
            var toDam = new WayThere();
            toDam.Look(new(230, 1, 764), new(80, 1, 920));
            Assert.Equal(ETurn.Ahead, toDam.NextTurn()!.Value.Turn); // a slight bend of the same road
            // Half round the lake both ways are as long; nobody turns round for some meters less.
            foreach (Vector3 facing in (Vector3[])[Vector3.UnitX, -Vector3.UnitX])
            {
                var home = new WayThere();
                home.Look(new(954, 3, 202), new(620, 6, 427), facing);
                Assert.True(Vector3.Dot(home.Ahead(new(954, 3, 202), 50)!.Value - new Vector3(954, 3, 202), facing) > 0, $"told to turn round, driving {facing}");
            }
            Quorv_CarController other = Put(new(646, 1.5f, 480)); // in the nearest place
            DesertWarpController roads = Stage.Current.Scenes.FindFirst<DesertWarpController>()!;
            Assert.True(roads.NearestTo(new(625, -4, 520), Put(new(625, -4, 520)), new(360, 1.75f, 489.8f))!.Forward.X < 0, "he looks away from where the road leads him");
            other.Transform.Position = default;
            Assert.True(roads.NearestTo(new(1080, 5, 877), other, new(754, -5, 826))!.Forward.X > 0, "the road leads down on the side that the goal does not lie on");
            // At the lido the nearest place looks home, and the way along the road begins at another one.
            foreach (Vector3 dam in (Vector3[])[new(80, -3.7f, 920), new(100, 1.3f, 880)])
                Assert.True(roads.NearestTo(new(216, 1.5f, 700), other, dam)!.Forward.Z > 0, "he looks back to where his job is, and not to where he wants to go");
            // Nobody is taken far from where he is stuck, nor saved a drive.
            foreach ((string where, Vector3 from, Vector3 goal, float within) in ((string, Vector3, Vector3, float)[])
            [
                ("pier", new(700, 1.1f, 765), new(905, 1.8f, 500), 40),
                ("lake bed by the pier", new(645, -7, 718), new(701, -7, 788), 90),
                ("lake bed, far out", new(800, -7, 650), new(905, 1.8f, 500), 130),
                ("below the slipway", new(625, -4, 520), new(360, 1.75f, 489.8f), 80),
                ("beach", new(260, 0.5f, 640), new(202, 1.5f, 706), 70),
                ("field below the hill", new(770, 3.5f, 320), new(360, 1.75f, 489.8f), 80),
                ("field by the bakery", new(430, 1.5f, 390), new(360, 1.75f, 489.8f), 150),
                ("behind the pump", new(930, 2, 430), new(905, 1.8f, 500), 80),
                ("below the lighthouse", new(1000, -7, 840), new(1031, 14, 866), 190),
                ("on the cliff", new(1040, 14, 880), new(905, 1.8f, 500), 40),
                ("runway", new(1120, 4, 340), new(905, 1.8f, 500), 110),
                ("old harbor's road", new(500, 4, 80), new(622, 5, 430), 80),
            ])
            {
                other.Transform.Position = from;
                Vector3 place = roads.NearestTo(from, other, goal)!.Position;
                Assert.True((place - from).XZDistance() < within, $"{where}: taken {(place - from).XZDistance()} m away");
                Assert.True((from - goal).XZDistance() - (place - goal).XZDistance() < 60, $"{where}: {(place - goal).XZDistance()} m from his goal instead of {(from - goal).XZDistance()}");
            }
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
