/*
 * Checks what happens to cars that leave the road in the real places of the game. Two tests only
 * cast rays through a spawned world: one follows cars that go straight on in a bend and looks for
 * a way back, the other looks for open ground across the last bend. The other two let a car roll
 * beside the line and compare the speeds left to it. There the race, the drag beside the road and
 * the stage have to advance together, step by step.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class RunningWideTests
{
    const float Bumper = 0.6f, HalfWidth = 0.9f, Step = 5, Stops = 1000; // metres, kilograms
    /// <summary>
    /// The curvature of a bend with a radius of 150 m; only tighter ones are tried.
    /// </summary>
    const float Bends = 1 / 150f;
    const float Beside = 4, Farthest = 45, Ahead = 60; // of the road, and how soon he is back on it

    /// <summary>No wall ends where somebody who misses a bend slips behind it.</summary>
    [Theory]
    [InlineData("short")]
    [InlineData("full")]
    [InlineData("back")]
    public void WhoeverMissesABendIsHeldOrFindsBack(string path)
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        using var test = new TestStage(content);
        SceneObject place = content.Template("world/pan").Spawn();
        test.Run(1, Yard.Step);
        var line = new DrivingLine(content.Asset<RaceSplineData>($"races/path_{path}"));
        SceneObject ground = place.FindBelow("ground")!;

        List<string> traps = [];
        // Starts lie 10 m apart, and the bend is looked up 30 m further on. Each is tried straight
        // ahead and 10° to either side, and only a place that comes back from Leave is a trap.
        for (float along = 0; along < line.Length; along += 2 * Step)
            foreach (int degrees in (int[])[-10, 0, 10])
                if (MathF.Abs(line.Bend(along + Ahead / 2)) > Bends && Leave(along, Vector3.Transform(line.Forward(along) with { Y = 0 }, Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180))) is { } trap)
                    traps.Add($"from {along:0} m by {degrees}°: {trap:0}");
        Assert.True(traps.Count == 0, string.Join('\n', traps));

        // Goes straight on in steps of 5 m and gives back the first place without a way back. Null
        // means that a wall held him, that he got more than 45 m off the road, or that 150 m went
        // by without a trap.
        Vector3? Leave(float along, Vector3 way)
        {
            Vector3 at = line.Place(along, 0);
            for (float far = 0; far < 150; far += Step)
            {
                Vector3 next = at + way * Step;
                if (!IsFree(far == 0 ? at : at - way * Step, next)) return null; // a ray that begins inside of a wall does not meet it
                at = next;
                // Metres beyond the nearer edge, negative on the road: with 6 m of room on both
                // sides and 9 m to the right, it is the larger of 3 and -15.
                float now = line.Find(at), aside = line.Aside(at, now), off = MathF.Max(aside - line.RightRoom(now), -aside - line.LeftRoom(now));
                if (off > Farthest) return null;
                if (off > Beside && !FindsBack(at, now)) return at;
            }
            return null;
        }

        // Along the road for a while, on or back, and then straight to it.
        bool FindsBack(Vector3 from, float now)
        {
            // He keeps this distance from the middle while he goes along, up to 60 m forwards and
            // then backwards, until something blocks him. From each stop he aims at the middle of
            // the road, 0 to 60 m further on: 20 m back and 30 ahead meets it 10 m past where he
            // began.
            float aside = line.Aside(from, now);
            foreach (int way in (int[])[1, -1])
                for (float along = 0; along <= Ahead && IsFree(from, line.Place(now + way * along, aside)); along += Step)
                    for (float ahead = 0; ahead <= Ahead; ahead += Step)
                        if (IsFree(line.Place(now + way * along, aside), line.Place(now + way * along + ahead, 0)))
                            return true;
            return false;
        }

        // Two parallel rays, 1.8 m apart and 0.6 m up, stand for the sides of a car; if either
        // meets something, the way is blocked.
        bool IsFree(Vector3 from, Vector3 to)
        {
            Vector3 way = to - from, aside = Vector3.Normalize(Vector3.Cross(way, Vector3.UnitY)) * HalfWidth, up = Vector3.UnitY * Bumper;
            // The ground is left out, or a rise in it would count as a wall.
            var filter = new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground), WithTriggers: false, Except: ground, LeastMass: Stops);
            return !test.Stage.Physics.Ray(from + aside + up, way, way.Length(), filter, out _) && !test.Stage.Physics.Ray(from - aside + up, way, way.Length(), filter, out _);
        }
    }

    /// <summary>Within sight of the course everything counts, so the way across has to be the slower one.</summary>
    [Fact]
    public void InsideABendTheSandHoldsACarBackMore()
    {
        const float fast = 25, aside = 12, seconds = 2; // m/s, metres from the asphalt
        using var drive = new RollsBeside("world/pan", "back");
        DrivingLine line = drive.Line;
        float at = line.Find(new Vector3(973, 0, 329)) + 25; // nothing stands there on either side

        // Both runs start 12 m beyond their edge, to the right with a positive distance and to the
        // left with a negative one. A bend above 0 turns right, so the right side is then the
        // inside.
        float right = drive.SpeedAfter(seconds, fast, at, line.RightRoom(at) + aside), left = drive.SpeedAfter(seconds, fast, at, -line.LeftRoom(at) - aside);
        (float inside, float wide) = line.Bend(at) > 0 ? (right, left) : (left, right);

        Assert.InRange(wide, 0.4f * fast, fast);
        Assert.InRange(inside, 0, 0.85f * wide);
    }

    [Fact]
    public void APavementIsNoLaneForOvertaking()
    {
        const float fast = 22, seconds = 1.5f; // m/s
        using var drive = new RollsBeside("world/harbor", "long");
        const float at = 2500; // nothing stands there

        // One run is 1.6 m inside the right edge, the other 1.5 m outside. At 22 m/s the first
        // must keep at least 18.7 and the second at most 17.6, so the two ranges cannot meet.
        float onRoad = drive.SpeedAfter(seconds, fast, at, drive.Line.RightRoom(at) - 1.6f), onPavement = drive.SpeedAfter(seconds, fast, at, drive.Line.RightRoom(at) + 1.5f);

        Assert.InRange(onRoad, 0.85f * fast, fast);
        Assert.InRange(onPavement, 0.4f * fast, 0.8f * fast);
    }

    /// <summary>Inside the last bend the ground is open as far as behind the gate.</summary>
    [Fact]
    public void NobodyGetsAcrossTheCarPark()
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        using var test = new TestStage(content);
        content.Template("world/harbor").Spawn();
        content.Template("scenes/path_long").Spawn();
        List<ParkedCar> parked = [];
        test.Stage.Scenes.FindAll(parked);
        // Parked cars must not count as a barrier, so they are gone before the rays are cast.
        foreach (ParkedCar one in parked) one.Object.Active = false;
        test.Run(1, Yard.Step);
        var line = new DrivingLine(content.Asset<RaceSplineData>("races/path_long"));

        List<string> gaps = [];
        for (float before = 90; before < 110; before += 2)
            for (float behind = -20; behind < 40; behind += Step)
            {
                // Each ray cuts straight across from 90 to 108 m before the finish to between 20 m
                // before and 35 m behind it. One that meets nothing is a gap.
                Vector3 from = line.Place(line.Length - before, 0) with { Y = Bumper }, way = line.Place(line.Length + behind, 0) with { Y = Bumper } - from;
                if (!test.Stage.Physics.Ray(from, way, way.Length(), new HitFilter(LayerMask.Of(Layer.Default, Layer.Ground), WithTriggers: false, LeastMass: Stops), out _)) gaps.Add($"from {before} m before the line to {behind} m behind it");
            }
        Assert.True(gaps.Count == 0, string.Join('\n', gaps));
    }

    /// <summary>Somebody alone in a race, who rolls along beside its line.</summary>
    sealed class RollsBeside : IDisposable
    {
        readonly TestStage test;
        readonly RaceDataContainer race;

        public RollsBeside(string place, string path)
        {
            var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
            Drawing.Register(content);
            Interface.Register(content);
            Mixer.Register(content);
            test = new TestStage(content);
            content.Template(place).Spawn();
            RaceSplineData spline = content.Asset<RaceSplineData>($"races/path_{path}");
            Line = new DrivingLine(spline);
            var car = content.Template("races/cars/greta").Spawn().Get<RaceCarAiView>()!;
            // The car is both the player and the only participant, so nobody else can touch or
            // slow it.
            race = new RaceDataContainer { playerRaceCar = car, participants = { car }, line = Line, raceMeta = new RaceMeta { raceType = ERaceType.LapRace } };
            race.tracker.SetData(spline, 1, isLap: true);
        }

        public DrivingLine Line { get; }

        /// <summary>
        /// Puts the car beside the line, positive to the right, and gives back how fast it still is
        /// after that time. It can be called repeatedly on one instance, since place, speed and
        /// race are set anew.
        /// </summary>
        public float SpeedAfter(float seconds, float fast, float along, float aside)
        {
            IRaceCar car = race.playerRaceCar;
            Vector3 velocity = Line.Forward(along) * fast;
            car.WarpTo(Line.Place(along, aside) + Vector3.UnitY * 0.3f, velocity.LookRotation());
            // The car is set down 0.3 m above the line and gets 20 steps to settle; its speed is
            // set only afterwards, so that the landing costs none of it.
            test.Run(20, Yard.Step);
            car.quorv.RB.Velocity = velocity;
            race.tracker.BeginLapRace(race.participants);
            for (float passed = 0; passed < seconds; passed += Yard.Step)
            {
                race.Step(Yard.Step);
                // The drag is applied between the race's step and the stage's, so that each
                // physics step already moves the car with it.
                RaceUtils.SlowBesideRoad(race, Yard.Step);
                test.Run(1, Yard.Step);
            }
            return car.quorv.RB.Velocity.Length();
        }

        public void Dispose() => test.Dispose();
    }
}
