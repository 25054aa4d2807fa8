/*
 * Drives four computer-driven cars over the game's courses in simulated time and checks hard hits,
 * parking, the way past a turned car, and that equal races end equally. Field builds the stage,
 * sets the cars on the grid, lets them settle and only then starts their drivers; its methods step
 * the stage and measure the way of the cars. It owns the stage and has to be disposed. A single
 * car on a test drive shows that a blow leaves the people's meshes alone.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Four rivals on the road, by the game's own physics.</summary>
public class FieldTests
{
    const float Hard = 2500; // N·s: a dent

    /// <summary>In narrow streets, with a faster car at the back, nobody pushes anybody off the road.</summary>
    [Theory]
    [InlineData("market")]
    [InlineData("hill")]
    [InlineData("long")]
    [InlineData("back")]
    public void FourCarsGetRoundTogether(string path)
    {
        using var field = new Field(path, ECarID.Magpie, behind: 1.08f);
        List<string> hits = [];
        void Count(Quorv_CarController car, Contact contact)
        {
            // Tests beside this one drive cars too.
            if (contact.Impulse > Hard && field.Cars.Exists(one => one.Where.Car == car)) hits.Add($"{car.Object.Name} at {car.Transform.Position:0}, {car.speed:0} km/h, into {contact.Other.Object.Path}");
        }
        Quorv_Events.OnQuorvCollision += Count;

        bool all = field.RunUntilAllAreBy(length: 1, longest: 140);

        // Taken off before the assertions: the event is static, and a failing assertion throws,
        // which would leave the handler on it for the tests that follow.
        Quorv_Events.OnQuorvCollision -= Count;
        Assert.True(all, $"somebody is still under way: {string.Join(", ", field.Cars.Select(car => $"{car.Transform.Position:0}"))}");
        Assert.Empty(hits);
    }

    /// <summary>Whoever still races has his line for himself.</summary>
    [Fact]
    public void WhoeverHasArrivedParksBesideTheRoad()
    {
        using var field = new Field("harbor", ECarID.Clerk, behind: 1);
        Assert.True(field.RunUntilAllAreBy(1, longest: 150));
        // A car counts as being by from 3 m before the end, but is parked only once it is past it,
        // so some may still have to be told here.
        foreach (Quorv_AI last in field.Cars.Where(static car => !car.rollsOut)) last.ParkAside();
        field.Run(25);
        Assert.All(field.Cars, static car => Assert.True(MathF.Abs(car.Where.Speed) < 0.5f && MathF.Abs(car.Where.Aside) > 4, $"{car.Where.Speed:0.0} m/s, {car.Where.Aside:0.0} m beside the line at {car.Where.Along:0}"));
    }

    /// <summary>One of them was turned in the first corner, with the others close behind him.</summary>
    [Theory]
    [InlineData(90)]
    [InlineData(130)]
    [InlineData(-160)]
    public void WhoeverStandsAcrossTheRoadHoldsNobodyUpForLong(int degrees)
    {
        using var field = new Field("harbor", ECarID.Clerk, behind: 1);
        Assert.InRange(field.SecondsUntilAllDriveOn(degrees), 0, 4.5f);
    }

    [Fact]
    public void ParkedCarsStayOnSteepStreets()
    {
        using var field = new Field("hill", ECarID.Magpie, behind: 1);
        List<ParkedCar> parked = [];
        foreach (SceneObject root in Stage.Current.Scenes.Active.Roots) root.GetInTree(parked, includeInactive: true);
        Vector3[] before = [.. parked.Select(car => car.Transform.Position)];
        field.Run(3);
        // Without this the next check would also pass on an empty list.
        Assert.NotEmpty(parked);
        Assert.All(parked.Zip(before), car => Assert.InRange(Vector3.Distance(car.First.Transform.Position, car.Second), 0, 0.1f));
    }

    [Fact]
    public void TheSameRaceEndsTheSameWithoutGarbage()
    {
        Vector3[] first = Places(), second = Places();
        Assert.Equal(first, second);

        static Vector3[] Places()
        {
            using var field = new Field("short", ECarID.Clerk, behind: 1.1f);
            field.Run(72); // a round: everybody has thrown up some of every ground
            // Copied before the measurement, which may repeat its two seconds and so move the cars
            // by a differing way.
            Vector3[] places = [.. field.Cars.Select(car => car.Transform.Position)];
            Assert.Equal(0, Allocated.By(() => field.Run(2))); // which may take several rounds
            return places;
        }
    }

    [Fact]
    public void ABlowBendsTheCarAndNotWhoSitsInIt()
    {
        using var drive = new TestDrive("races/cars/agnes");
        drive.Car.Object.Get<RaceCarAiView>()!.Take(drive.Stage.Content.Asset<RivalData>("races/rivals/agnes"));
        List<MeshView> views = [];
        drive.Run(0.1f);
        drive.Car.Object.GetInTree(views);
        // The meshes are remembered as they are before the blow. Had the damage given a person a
        // bent copy instead, no view would show the remembered mesh at the end.
        Mesh[] people = [.. views.Where(view => view.Bends).Select(view => view.Mesh!)];
        Assert.NotEmpty(people);

        drive.Car.Damage!.Hit(new Bounds(new Vector3(-1, 0.2f, -2), new Vector3(1, 1.4f, 2)), 20);
        for (int i = 0; i < 60; i++)
        {
            drive.Run(0.1f);
            Thread.Sleep(5); // it is reckoned beside the game
        }

        Assert.All(people, mesh => Assert.Contains(views, view => view.Mesh == mesh));
    }

    sealed class Field : IDisposable
    {
        static readonly string[] names = ["greta", "tibor", "agnes", "hedda"];
        readonly TestStage test;
        readonly DrivingLine line;
        readonly float[] passed = new float[4];

        public Field(string path, ECarID model, float behind)
        {
            var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
            Drawing.Register(content);
            Interface.Register(content);
            Mixer.Register(content);
            test = new TestStage(content);
            content.Template(path is "short" or "back" ? "world/pan" : "world/harbor").Spawn();
            SceneObject course = content.Template($"scenes/path_{path}").Spawn();
            RaceView grid = course.GetInTree<RaceView>()!;
            line = new DrivingLine(content.Asset<RaceSplineData>($"races/path_{path}"));
            var road = new CarsOnLine(line);
            var stats = new CarStatsService(content.Asset<CarStatsDB>(CarStatsDB.File), content.Asset<CarsDB>(CarsDB.File), new KitsDataService(new DataService(new SaveFolder("")), new PlayerBonuses()));
            // The player's place comes first, so car 0 is the one that gets the factor behind. The
            // grid has to give four places in all: names and passed hold four, and the loops count
            // to four.
            foreach ((int i, Transform place) in new[] { grid.playerSpawnPoint }.Concat(grid.rivalPlaces).Index())
            {
                RivalData rival = content.Asset<RivalData>($"races/rivals/{names[i]}");
                SceneObject car = rival.car.Spawn();
                car.Transform.SetPose(place.Position + Vector3.UnitY * 0.3f, place.Rotation);
                RaceCarAiView racer = car.Get<RaceCarAiView>()!;
                stats.SetupCarControllerWithStats(racer.quorv, stats.GetCarStats(model), model, i == 0 ? behind : 1);
                Cars.Add(racer.Driver);
                // Only collected here. The drivers start together after the half second in which
                // the cars, set down 0.3 m above their places, drop onto the road.
                Begin += () => racer.Driver.Begin(racer.quorv, road, rival.habits, i);
            }
            Run(0.5f);
            Begin!();
            // On a closed course the cars stand before the line, so their way starts below zero:
            // at 980 m of 1000 it is -20, and the 20 m up to the line count for no lap.
            for (int i = 0; i < 4; i++) passed[i] = line.IsClosed ? Cars[i].Where.Along - line.Length : Cars[i].Where.Along;
        }

        public List<Quorv_AI> Cars { get; } = [];
        event Action? Begin;

        public void Run(float seconds) => test.Run((int)MathF.Round(seconds / Yard.Step), Yard.Step);

        public bool RunUntilAllAreBy(float length, float longest)
        {
            for (float seconds = 0; seconds < longest && passed.Any(way => way < line.Length * length - 3); seconds += Yard.Step)
            {
                float[] before = [.. Cars.Select(car => car.Where.Along)];
                test.Run(1, Yard.Step);
                for (int i = 0; i < 4; i++)
                {
                    // Adds up the way between two samples, because Along itself starts again at
                    // the line of a closed course and a plain difference would lose a whole lap
                    // there.
                    passed[i] += line.Ahead(before[i], Cars[i].Where.Along);
                    if (passed[i] > line.Length * length && !Cars[i].rollsOut) Cars[i].ParkAside();
                }
            }
            return passed.All(way => way >= line.Length * length - 3);
        }

        /// <summary>After the first of them was turned in the first corner.</summary>
        public float SecondsUntilAllDriveOn(int degrees)
        {
            const float corner = 1 / 40f, drives = 20 / 3.6f, longest = 15; // one over metres, m/s, seconds
            Quorv_AI first;
            // Goes on step by step until the leading car is in a bend of 40 m radius or tighter.
            // There is no time limit, so the course needs such a bend.
            do
            {
                Run(Yard.Step);
                first = Cars.MaxBy(car => line.Ahead(Cars[0].Where.Along, car.Where.Along))!;
            }
            while (MathF.Abs(line.Bend(first.Where.Along)) < corner);
            Transform turned = first.Where.Car.Transform;
            turned.SetPose(turned.Position, turned.Rotation * Angles.ToRotation(new Vector3(0, degrees, 0)));
            first.Where.Car.RB.Velocity = Vector3.Zero;
            float last = 0;
            // Ends once nobody has been below 20 km/h for three seconds, or after 15 seconds. If
            // the last slow moment is at 2 s, it runs on to about 5 s and returns 2.
            for (float seconds = 0; seconds < longest && seconds < last + 3; seconds += Yard.Step)
            {
                Run(Yard.Step);
                if (Cars.Exists(car => car.Where.Speed < drives)) last = seconds;
            }
            return last;
        }

        public void Dispose() => test.Dispose();
    }
}
