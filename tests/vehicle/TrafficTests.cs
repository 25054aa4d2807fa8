/*
 * Simulates drivers on a closed ring road of 1600 m and checks how they deal with obstacles,
 * signals, waiting cars and each other. Add puts a RoadUser on the road and a TrafficDriver in
 * charge of it, and Run moves the drivers in fixed steps, calling a test's own check after each
 * one. Users put straight into road.Users have no driver and move only when a test changes them.
 * Positions are metres along the ring and metres aside from its line, with the sign of the latter
 * telling the two lanes apart.
 */
using System.Numerics;

namespace Kestrum.Tests;

public class TrafficTests
{
    const float Length = 1600, Frame = 0.05f, Lane = 1.85f;

    /// <summary>
    /// xUnit makes a new instance for every test case, so the road and the list of drivers start
    /// empty each time.
    /// </summary>
    readonly TrafficRoad road = new(new DrivingLine(Round())) { Lane = Lane };
    readonly List<TrafficDriver> drivers = [];

    /// <summary>Somebody stands in his lane, 60 m ahead. Where does he end up, and did he ever touch?</summary>
    [Theory]
    [InlineData("a parked car", true)]
    [InlineData("a queue", false)]
    [InlineData("a person", true)]
    [InlineData("a parked car, and another comes", false)]
    [InlineData("a car with nobody in it", true)]
    public void WhoeverIsBlockedWaitsOrDrivesRoundIt(string what, bool getsPast)
    {
        TrafficDriver driver = Add(0, 1);
        // The wording of the case picks the flags. Only "a car with nobody in it" sets IsParked;
        // "a parked car" sets none of the three.
        var other = new RoadUser { Along = 60, Aside = Lane, WaitsItsTurn = what == "a queue", IsOnFoot = what == "a person", IsParked = what == "a car with nobody in it" };
        if (other.IsOnFoot) (other.HalfLength, other.HalfWidth) = (0.3f, 0.3f);
        road.Users.Add(other);
        // This second car has no driver and stays at 75 m in the opposite lane, so the way round
        // the first is blocked as well.
        if (what.EndsWith("comes")) road.Users.Add(new RoadUser { Along = 75, Aside = -Lane });

        float slowest = float.MaxValue;
        Run(60, () =>
        {
            Assert.False(Touch(driver.Me, other), $"he ran into {what}");
            // Speed is sampled only from 30 to 80 m, around the obstacle at 60 m. If he never came
            // that far, slowest would stay at its maximum, and the distance check below would
            // catch it.
            if (driver.Me.Along is > 30 and < 80) slowest = MathF.Min(slowest, driver.Me.Speed);
        });
        if (other.IsParked) Assert.True(slowest > 1, "he waited for nobody");

        // In 60 s at 12.5 m/s he covers at most about 750 m, so a value between 80 and 800 means
        // he got past without having gone round the ring.
        Assert.Equal(getsPast, driver.Me.Along is > 80 and < Length / 2);
        if (getsPast) Assert.Equal(Lane, driver.Me.Aside, 0.2f);
    }

    /// <summary>The player has come to a halt in his lane, and keeps his foot on the gas.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    [InlineData(1, 0.8f)]
    public void NobodyStandsNoseToNoseForLong(int way, float aside)
    {
        TrafficDriver driver = Add(100, way);
        // For way 1 the player stands at 104.4 m facing back, for way -1 at 95.6 m: 4.4 m before
        // the driver in either case. An aside of 0.8 shifts him from 1.85 to 1.05 m off the line.
        var player = new RoadUser { Along = 100 + 4.4f * way, Aside = (Lane - aside) * way, Faces = -way };
        road.Users.Add(player);
        bool honks = false;
        Run(2.5f, () => honks |= driver.Honks);
        Assert.True(honks);
        // Speed is signed along the road, so multiplied by way it is negative only when he
        // reverses.
        Assert.True(driver.Me.Speed * way < -0.5f, "he does not back off");
        Run(20, () => Assert.False(Touch(driver.Me, player)));
        // The signed distance from player to driver starts at 4.4 m behind and must end more than
        // 5 m beyond him, in the driver's own direction.
        Assert.True(road.Line.Ahead(player.Along, driver.Me.Along) * way > 5, "he has not found a way round");
    }

    [Fact]
    public void RedMeansStopAndGreenMeansGo()
    {
        // The second driver comes the other way and has about 250 m of road in 20 s, which takes
        // him past the light at 90 m.
        TrafficDriver driver = Add(0, 1), other = Add(260, -1);
        var light = new TrafficSignal { Along = 90, Way = 1, Light = ETrafficLight.Red };
        road.Signals.Add(light);

        Run(20);
        // Along is the middle of the car, so half a length is taken off to keep its nose short of
        // the light. At 12.5 m/s he is there after some 7 s, so by 20 s he has long been standing.
        Assert.InRange(driver.Me.Along, 84, 90 - driver.Me.HalfLength);
        Assert.True(driver.Me.WaitsItsTurn);
        Assert.InRange(other.Me.Along, 1, 80); // it is not for him

        light.Light = ETrafficLight.Green;
        Run(5);
        Assert.True(driver.Me.Along > 95);
    }

    [Fact]
    public void WhereALightHasFallenPeopleFeelTheirWay()
    {
        TrafficDriver driver = Add(0, 1);
        road.Signals.Add(new TrafficSignal { Along = 90, Way = 1, Light = ETrafficLight.Dark });
        float fastest = 0;

        // Only the stretch from 88 to 100 m counts. If he never reached it, fastest would stay 0
        // and fail the lower bound of 2.
        Run(25, () => fastest = driver.Me.Along is > 88 and < 100 ? MathF.Max(fastest, driver.Me.Speed) : fastest);
        // That is well under his usual 12.5 m/s, but not a halt.
        Assert.InRange(fastest, 2, 6);
        Assert.True(driver.Me.Along > 150);
    }

    [Fact]
    public void WhoeverWaitsBesideTheRoadIsLetIn()
    {
        TrafficDriver driver = Add(0, 1);
        // At 7 m aside he is well outside the lane, so it is WantsIn that makes the driver take
        // notice.
        var waiting = new RoadUser { Along = 70, Aside = 7, WantsIn = true };
        road.Users.Add(waiting);
        bool flashed = false;

        Run(11, () => flashed |= driver.Flashes);
        Assert.True(flashed);
        // Unhindered he would be some 137 m along after 11 s. Being between 50 and 66 m shows that
        // he held back for the one at 70.
        Assert.InRange(driver.Me.Along, 50, 70 - 4);

        (waiting.Aside, waiting.WantsIn, waiting.Along) = (Lane, false, 90);
        // The car let in has no driver, so it is moved by hand, half a metre a frame, which is 10
        // m/s.
        Run(3, () => waiting.Along += 10 * Frame);
        Assert.True(driver.Me.Speed > 1);
    }

    /// <summary>The yard's twelve, with its lights and a wreck in the way: nobody gets stuck, touches or costs memory.</summary>
    [Fact]
    public void AnHourOfTrafficFlows()
    {
        // Starts are about 133 m apart, shifted by 0, 20 or 40 m. Directions alternate, and the
        // wanted speeds run from 40 to 52 km/h.
        for (int i = 0; i < 12; i++) Add(i * Length / 12 + i % 3 * 20, i % 2 == 0 ? 1 : -1, 40 + i % 5 * 3);
        road.Users.Add(new RoadUser { Along = 500, Aside = 2.4f });
        TrafficSignal[] lights = [new() { Along = 300, Way = 1 }, new() { Along = 312, Way = -1 }];
        road.Signals.AddRange(lights);
        var far = new float[drivers.Count];
        float time = 0;

        void Step()
        {
            // Each round of 28 s is red for the first 11, green until 25.5 and yellow for the
            // rest, for both directions at once.
            foreach (TrafficSignal light in lights) light.Light = time % 28 < 11 ? ETrafficLight.Red : time % 28 > 25.5f ? ETrafficLight.Yellow : ETrafficLight.Green;
            time += Frame;
            // The absolute speed is summed, so metres driven in reverse count too.
            for (int i = 0; i < far.Length; i++) far[i] += MathF.Abs(drivers[i].Me.Speed) * Frame;
        }
        // The delegate is made once here, so the measured run at the end does not allocate one for
        // itself.
        Action step = Step;
        // An hour is about 72,000 frames, and in each of them every pair of users is compared.
        Run(3600, () =>
        {
            step();
            foreach (RoadUser one in road.Users)
                foreach (RoadUser two in road.Users)
                    if (one != two && Touch(one, two)) Assert.Fail($"after {time:0} s two cars are in each other: {Tell(one)}, {Tell(two)}");
        });

        // 12,000 m in an hour is 12 km/h on average, against a wanted speed of at least 40, which
        // leaves room for red lights and the wreck.
        Assert.All(far, one => Assert.True(one > 12_000, $"{one:0} m in an hour; {string.Join("; ", drivers.Select(driver => $"{Tell(driver.Me)} to {driver.Side:0.0}"))}"));
        Assert.Equal(0, Allocated.By(() => Run(10, step)));
    }

    /// <summary>Somebody leaves his car in somebody's way, 48 times in an hour: along the road, askew, right across it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(3)]
    public void NobodyStaysStuckBehindACarThatStandsInTheWay(int seed)
    {
        // One place every 75 s makes 48 in 3600 s. The limit of 200 s is longer than two such
        // stays, so nobody may remain stuck as the obstacle moves on.
        const float atOnePlace = 75, longest = 200;
        for (int i = 0; i < 12; i++) Add(i * Length / 12 + i % 3 * 20, i % 2 == 0 ? 1 : -1, 40 + i % 5 * 3);
        var random = new Random(seed);
        var inTheWay = new RoadUser { IsParked = seed != 0 };
        road.Users.Add(inTheWay);
        // With next at 0 the obstacle gets its first place in the very first frame.
        float time = 0, next = 0;
        Run(3600, () =>
        {
            time += Frame;
            foreach (TrafficDriver driver in drivers) Assert.True(driver.StillFor < longest, $"after {time:0} s somebody has stood for {longest} s: {Tell(driver.Me)}");
            if (time < next) return;
            next = time + atOnePlace;
            TrafficDriver who = drivers[random.Next(drivers.Count)];
            (float across, float with) = MathF.SinCos(random.NextSingle() * MathF.PI / 2);
            // It goes 32 m ahead of the chosen driver, in his direction. Adding Length before the
            // remainder keeps the result positive: 10 m and way -1 give 1578. It is then pushed on
            // by 7 m at a time until no driver is within 8 m, so that it never lands on anybody.
            inTheWay.Along = (who.Me.Along + 32 * who.Way + Length) % Length;
            while (drivers.Any(driver => MathF.Abs(road.Line.Ahead(driver.Me.Along, inTheWay.Along)) < 8)) inTheWay.Along = (inTheWay.Along + 7) % Length;
            // That is 0.6 to 2.6 m on his own side of the line. A turned car is stood for by the
            // straight box around it: at 0 degrees its usual length and width, at 90 degrees the
            // two swapped, in between larger both ways.
            inTheWay.Aside = who.Way * (0.6f + random.NextSingle() * 2);
            (inTheWay.HalfLength, inTheWay.HalfWidth) = ((with * RoadUser.CarLength + across * RoadUser.CarWidth) / 2, (across * RoadUser.CarLength + with * RoadUser.CarWidth) / 2);
        });
    }

    /// <summary>
    /// The speed is given in km/h and divided by 3.6, so the default 45 becomes 12.5 m/s. The new
    /// user goes on the road, where others take account of him, and his driver into the list that
    /// Run moves.
    /// </summary>
    TrafficDriver Add(float along, int way, float speed = 45)
    {
        var me = new RoadUser { Along = along, Aside = Lane * way };
        road.Users.Add(me);
        var driver = new TrafficDriver(road, me, way, speed / 3.6f);
        drivers.Add(driver);
        return driver;
    }

    void Run(float seconds, Action? each = null)
    {
        for (float t = 0; t < seconds; t += Frame)
        {
            // All of them think before anybody moves, so each decides on the same positions
            // whatever his place in the list.
            foreach (TrafficDriver driver in drivers) driver.Think(Frame);
            foreach (TrafficDriver driver in drivers) driver.Glide(Frame);
            each?.Invoke();
        }
    }

    static string Tell(RoadUser user) => $"{user.Along:0.0} m, {user.Aside:0.0} aside, {user.Speed:0.0} m/s";

    /// <summary>
    /// Two boxes touch when they overlap both along and across the road. The 5 cm taken off each
    /// way lets them brush without counting.
    /// </summary>
    bool Touch(RoadUser one, RoadUser two) =>
        MathF.Abs(road.Line.Ahead(one.Along, two.Along)) < one.HalfLength + two.HalfLength - 0.05f && MathF.Abs(one.Aside - two.Aside) < one.HalfWidth + two.HalfWidth - 0.05f;

    static RaceSplineData Round()
    {
        // The last of the 201 points falls on the first again through i % count but has percent 1,
        // which closes the ring. Neighbours lie 8 m apart along a circle of about 255 m radius.
        const int count = 200;
        const float radius = Length / (2 * MathF.PI);
        return new RaceSplineData
        {
            totalLength = Length,
            points = [.. Enumerable.Range(0, count + 1).Select(i =>
            {
                (float sin, float cos) = MathF.SinCos(i % count * 2 * MathF.PI / count);
                // The room of 3.7 m on either side is twice Lane, so a car in its lane runs down
                // the middle of its half.
                return new RaceSplineData.Point { position = new Vector3(sin, 0, cos) * radius, forward = new Vector3(cos, 0, -sin), right = new Vector3(-sin, 0, -cos), percent = i / (float)count, leftRoom = 3.7f, rightRoom = 3.7f };
            })],
        };
    }
}
