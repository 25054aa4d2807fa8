/*
 * Supplies the steps that demos use to drive, press keys, set up cameras and measure. The table
 * All ties each sentence to a method: steps that last are iterators which wait between frames, the
 * others act at once or check a condition. The driving steps share one driver: in each round they
 * work out a point to steer for and a speed, hand both over, and let go when they arrive. A drive
 * that takes too long ends in a DemoFailure. Measuring goes in pairs, first a step that starts it
 * and then one that tells the result.
 */
using System.Globalization;

namespace Kestrum;

/// <summary>What demos can do behind the wheel. Speeds are in km/h.</summary>
[DemoVerbs]
public static class DrivingVerbs
{
    const int MostWatched = 3600;
    const float Near = 70;
    /// <summary>
    /// Reached is in metres, Longest in seconds for a whole drive, FlatOut in km/h.
    /// </summary>
    const float Reached = 4, Longest = 110, FlatOut = 999;

    // Shorter than a frame; what a step asks to wait is not counted against its patience.
    const float Moment = 0.015f;

    /// <summary>
    /// FilmPlace finds its stand again by this name.
    /// </summary>
    const string Stand = "camera on a stand";

    static readonly DemoDriver driver = new();
    /// <summary>
    /// Set by StartClock and WatchFrames. Without a start, Tell counts from second 0 and from the
    /// middle of the world.
    /// </summary>
    static double clockStart, workedBefore;
    static Vector3 clockPlace;

    static GameWorld World => GameWorld.Self;

    /// <summary>
    /// A key held "for NUMBER" is let go by the step itself; one held without a time stays down
    /// until "let go key".
    /// </summary>
    public static IEnumerable<DemoVerb> All =>
    [
        new("accelerate to NUMBER", step => Straight(step.Number, isFaster: true)),
        new("brake to NUMBER", step => Straight(step.Number, isFaster: false)),
        new("drive to THING at NUMBER", Drive),
        new("drive along THING at NUMBER", DriveAlong),
        new("hold key WORD for NUMBER", HoldKey),
        new("press key WORD", Press),
        new("pull the right trigger for NUMBER", PullTrigger),
        DemoVerb.Do("hold key WORD", step => Stage.Current.Input.Hold(KeyOf(step.Text), true)),
        DemoVerb.Do("let go key WORD", step => Stage.Current.Input.Hold(KeyOf(step.Text), false)),
        DemoVerb.Do("given a car that is ready", _ => (World.mainCarView?.Assembler ?? throw new DemoFailure("there is no car here")).WholeCar.MakeReady()),
        DemoVerb.Do("given a flat tyre", _ => DemoDriver.Car.RearAxle!.leftWheelCollider!.Deflate()),
        DemoVerb.Do("given it is WORD", step => Stage.Current.Scenes.FindFirst<DayTimes>()!.Become(step.Text)),
        DemoVerb.Do("given it is TEXT", step => Stage.Current.Scenes.FindFirst<DayTimes>()!.Become(step.Text)),
        DemoVerb.Do("given a flat TEXT", step => WheelAt(step.Text).Deflate()),
        DemoVerb.Do("film TEXT from TEXT", step => Film(PlaceOf(step.Text), PlaceOf(step.OtherText)), EStepKind.Staged),
        DemoVerb.Do("film the place TEXT from TEXT", step => FilmPlace(PlaceOf(step.Text), PlaceOf(step.OtherText)), EStepKind.Staged),
        DemoVerb.Expect("dancers", _ => Stage.Current.Scenes.FindFirst<StreetParty>() is { Dancing: > 2 }, patience: 60),
        DemoVerb.Expect("no dancers", _ => Stage.Current.Scenes.FindFirst<StreetParty>() is { Dancing: 0 }),
        DemoVerb.Expect("driving", _ => Quorv_SceneManager.Instance.activePlayerVehicle is { engineRunning: true }),
        DemoVerb.Do("start clock", _ => StartClock()),
        DemoVerb.Do("tell TEXT", step => Tell(step.Text)),
        TrafficWatch.Verb,
        DemoVerb.Do("watch frames", _ => WatchFrames()),
        DemoVerb.Do("tell frames TEXT", step => TellFrames(step.Text)),
        DemoVerb.Do("tell memory TEXT", step => Console.WriteLine($"{step.Text}: {GC.GetTotalMemory(forceFullCollection: true) / 1_000_000} MB")),
        DemoVerb.Expect("car near TEXT", step => World.mainCarView is { } car && PlaceOn(step.Text) is var place && (car.Transform.Position - place).XZDistance2() < Near * Near),
        DemoVerb.Expect("seen from the seat", _ => SeatDisplay.IsFromSeat(World)),
        DemoVerb.Expect("speed over NUMBER", step => MathF.Abs(DemoDriver.Car.speed) > step.Number),
        DemoVerb.Expect("speed under NUMBER", step => MathF.Abs(DemoDriver.Car.speed) < step.Number),
    ];

    static IEnumerator<Wait> Straight(float speed, bool isFaster)
    {
        Quorv_CarController car = DemoDriver.Car;
        // Taken once, so that the car is led back to its first line and not to wherever its nose
        // has drifted.
        Vector3 start = car.Transform.Position, way = car.Transform.Forward;
        double latest = Stage.Current.Clock.Seconds + Longest;
        // Braking is done within 1.5 km/h above the wish: "brake to 50" ends at 51.5.
        while (isFaster ? car.speed < speed : car.speed > speed + 1.5f)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure($"the car never came to {speed} km/h; it drives {car.speed:0}");
            // The line has no end here, so only the look-ahead sets the point.
            driver.Drive(OnLine(start, way, float.MaxValue), isFaster ? FlatOut : -FlatOut);
            yield return Wait.Seconds(Moment);
        }
        driver.LetGo();
    }

    static IEnumerator<Wait> Drive(DemoStep step)
    {
        Vector3 start = DemoDriver.Car.Transform.Position, goal = step.Thing.Transform.Position;
        float length = Vector3.Distance(start, goal);
        double latest = Stage.Current.Clock.Seconds + Longest;
        // Heights are left out, so a goal that lies above or below the car's own middle can still
        // be reached.
        while (Vector3.Distance(DemoDriver.Car.Transform.Position with { Y = 0 }, goal with { Y = 0 }) > Reached)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure($"the car never came to '{step.Text}'");
            // The division holds because the loop is entered only when the goal is more than 4 m
            // off. The length keeps the aim from going past the goal.
            driver.Drive(OnLine(start, (goal - start) / length, length), Careful(step.Number));
            yield return Wait.Seconds(Moment);
        }
        driver.LetGo();
    }

    /// <summary>Outside races nobody runs into the car ahead.</summary>
    static float Careful(float speed)
    {
        // In a race the wished speed stands, whoever is ahead.
        if (World?.raceNow != null) return speed;
        Quorv_CarController own = DemoDriver.Car;
        foreach (Quorv_CarController other in Quorv_SceneManager.Instance.allVehicles)
        {
            Vector3 off = own.Transform.PointToLocal(other.Transform.Position);
            // Only cars 2 to 45 m ahead and at most 2 m to either side count.
            if (other == own || off.Z is < 2 or > 45 || MathF.Abs(off.X) > 2) continue;
            // His speed along our own way, from m/s to km/h. Whoever comes towards us counts as
            // standing.
            float his = MathF.Max(Vector3.Dot(other.RB.Velocity, own.Transform.Forward), 0) * 3.6f;
            // Up to 8 m behind him his speed is the limit, and each further metre allows 1.6 km/h
            // more: 20 m behind a car at 30 that is 30 + 12 * 1.6 = 49.2. The lowest limit of all
            // cars holds.
            speed = MathF.Min(speed, his + MathF.Max(off.Z - 8, 0) * 1.6f);
        }
        return speed;
    }

    /// <summary>Where one looks who wants to stay on a line.</summary>
    static Vector3 OnLine(Vector3 start, Vector3 way, float length)
    {
        // How far the car has come, measured along the line and not by the way it has really
        // driven.
        float along = Vector3.Dot(DemoDriver.Car.Transform.Position - start, way);
        // Looks 12 m ahead and a metre more for every 3 km/h, so 32 m at 60, but not beyond the
        // end of the line.
        return start + way * MathF.Min(along + 12 + MathF.Abs(DemoDriver.Car.speed) / 3, length);
    }

    /// <summary>From child to child, looking ahead as one does on a winding road.</summary>
    static IEnumerator<Wait> DriveAlong(DemoStep step)
    {
        Vector3[] path = PathOf(step);
        double latest = Stage.Current.Clock.Seconds + Longest;
        // The point to be passed next. The first one only gives the first stretch its direction,
        // so a path of a single point is over at once.
        int next = 1;
        while (true)
        {
            // One span of patience for the whole path, not for each point.
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure($"the car got lost on '{step.Text}', before its point {next + 1}");
            Quorv_CarController car = DemoDriver.Car;
            Vector3 at = car.Transform.Position with { Y = 0 };
            while (next < path.Length && Vector3.Dot(path[next] - at, path[next] - path[next - 1]) <= 0) next++;
            // A point is passed once the car is beyond the line drawn across the end of its
            // stretch, however far to the side, so a wide bend does not make it turn back. Two
            // equal points in a row pass at once.
            if (next == path.Length) break;

            // Metres to look ahead along the path: 11 at 50 km/h.
            float far = 5 + MathF.Abs(car.speed) * 0.12f;
            int ahead = next;
            // Spends that distance stretch by stretch until it finds the one on which the aim
            // lies. With 11 m to spend, the next point 4 m away and stretches of 5 and 6 m after
            // it, 7 and then 2 m are left, and ahead ends two points after next.
            for (float left = far - Vector3.Distance(at, path[next]); left > 0 && ahead < path.Length - 1; left -= Vector3.Distance(path[ahead - 1], path[ahead])) ahead++;
            Vector3 from = ahead == next ? at : path[ahead - 1];
            // What remains for the stretch found: in the same example 11 - 4 - 5 = 2 m beyond its
            // first point.
            float rest = far - (ahead == next ? 0 : Vector3.Distance(at, path[next]));
            for (int i = next + 1; i < ahead; i++) rest -= Vector3.Distance(path[i - 1], path[i]);
            Vector3 way = path[ahead] - from;
            // The 0.1 avoids a division by zero where two points coincide. On the last stretch the
            // aim may lie beyond the end, which draws the car over the last point.
            driver.Drive(from + way / MathF.Max(way.Length(), 0.1f) * MathF.Max(rest, 1), Careful(step.Number));
            yield return Wait.Seconds(Moment);
        }
        driver.LetGo();
    }

    /// <summary>The children of a thing, or places on the map: "620,440 625,474".</summary>
    static Vector3[] PathOf(DemoStep step)
    {
        // A text that begins with a digit or a minus is read as places, so a thing meant here
        // needs a name that begins otherwise.
        if (step.Text is not ['-' or (>= '0' and <= '9'), ..]) return [.. step.Thing.Children.Select(point => point.Transform.Position with { Y = 0 })];
        return [.. step.Text.Split(' ').Select(PlaceOn)];
    }

    /// <summary>
    /// East becomes X and north Z, at height 0. The invariant culture reads 0.5 alike on every
    /// machine.
    /// </summary>
    static Vector3 PlaceOn(string map) =>
        map.Split(',') is [var east, var north] ? new Vector3(float.Parse(east, CultureInfo.InvariantCulture), 0, float.Parse(north, CultureInfo.InvariantCulture)) : throw new DemoFailure($"'{map}' is no place such as 620,440");

    static IEnumerator<Wait> HoldKey(DemoStep step)
    {
        Key key = KeyOf(step.Text);
        Stage.Current.Input.Hold(key, true);
        yield return Wait.Seconds(step.Number);
        Stage.Current.Input.Hold(key, false);
    }

    static IEnumerator<Wait> Press(DemoStep step)
    {
        while (!Stage.Current.Interface.Focus.Hears) yield return Wait.Frame; // he looks first what it is
        Stage.Current.Input.Hold(KeyOf(step.Text), true);
        // The key stays down over one frame, and the wait after letting go keeps two presses in a
        // row apart.
        yield return Wait.Frame;
        Stage.Current.Input.Hold(KeyOf(step.Text), false);
        yield return Wait.Frame;
    }

    // Triggers are no keys: they tell how far.
    static IEnumerator<Wait> PullTrigger(DemoStep step)
    {
        double end = Stage.Current.Clock.Seconds + step.Number;
        while (Stage.Current.Clock.Seconds < end)
        {
            // Reported anew each frame until the time is up; the report after the loop lets the
            // trigger go.
            Stage.Current.Input.ReportSticks(default, default, 0, 1);
            yield return Wait.Frame;
        }
        Stage.Current.Input.ReportSticks(default, default, 0, 0);
    }

    /// <summary>
    /// Upper and lower case are the same here.
    /// </summary>
    static Key KeyOf(string name) => Enum.TryParse(name, ignoreCase: true, out Key key) ? key : throw new DemoFailure($"there is no key '{name}'");

    /// <summary>From a place beside the car that drives along with it: "0,0.3,-2" is low behind its middle.</summary>
    static void Film(Vector3 what, Vector3 from)
    {
        SceneObject car = DemoDriver.Car.Object;
        // Reused when the car has one already, so filming again moves the same camera.
        SceneObject film = car.FindBelow("film") ?? car.AddChild("film");
        film.Transform.LocalPosition = from;
        // Both points are in the car's own frame, so the view turns with the car.
        film.Transform.LocalRotation = Angles.LookAlong(what - from);
        Camera usual = Stage.Current.Drawing.Camera!;
        if (usual.Object != film) film.Add(new Camera { Near = usual.Near, Far = usual.Far, Exposure = usual.Exposure });
    }

    /// <summary>From a stand, both by their places in the world.</summary>
    static void FilmPlace(Vector3 what, Vector3 from)
    {
        Stage stage = Stage.Current;
        // Looked for among the roots of the active scene, so each scene gets a stand of its own.
        SceneObject film = stage.Scenes.Active.Roots.FirstOrDefault(static root => root.Name == Stand) ?? stage.Scenes.Active.Add(Stand);
        film.Transform.Position = from;
        film.Transform.Rotation = Angles.LookAlong(what - from);
        Camera usual = stage.Drawing.Camera!;
        // Added only while the picture comes from elsewhere; otherwise the step has just moved the
        // stand.
        if (usual.Object != film) film.Add(new Camera { Near = 0.1f, Far = usual.Far, Exposure = usual.Exposure, FieldOfView = 50 });
    }

    /// <summary>
    /// Three numbers, which Film takes in the car's frame and FilmPlace in the world's.
    /// </summary>
    static Vector3 PlaceOf(string text) =>
        text.Split(',') is [var x, var y, var z] ? new Vector3(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture), float.Parse(z, CultureInfo.InvariantCulture))
            : throw new DemoFailure($"'{text}' is no place such as 1,0.5,-3");

    /// <summary>
    /// Notes the processor time spent so far, which TellFrames takes off again.
    /// </summary>
    static void WatchFrames() => (Stage.Current.Meter, workedBefore) = (new FrameMeter(MostWatched), Worked);

    /// <summary>Milliseconds of all processors, which hold on a busy machine too.</summary>
    static double Worked
    {
        get
        {
            // The sum over all threads since the process began, so only a difference between two
            // readings tells anything, and it can exceed the time that passed.
            using var process = System.Diagnostics.Process.GetCurrentProcess();
            return process.TotalProcessorTime.TotalMilliseconds;
        }
    }

    /// <summary>For who wants to know whether something makes the game stutter.</summary>
    static void TellFrames(string what)
    {
        // Needs WatchFrames before it.
        FrameMeter meter = Stage.Current.Meter!;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{what}: {meter.Frames} frames, each {meter.OfAll().Median:0.00} ms, {(Worked - workedBefore) / meter.Frames:0.00} ms of all processors, {Stage.Current.Drawing.Calls} calls for {Stage.Current.Drawing.Triangles} triangles; usually and at most {string.Join(", ", Enum.GetValues<FrameWork>().Select(work => $"{work} {meter.Of(work).Median:0.00} {meter.Longest(work):0.0}"))}"));
        // Ends the watching, so each telling needs a new start.
        Stage.Current.Meter = null;
    }

    static Quorv_WheelCollider WheelAt(string place) =>
        DemoDriver.Car.AllWheelColliders.Find(wheel => wheel.placeId == place) ?? throw new DemoFailure($"this car has no '{place}'");

    static void StartClock() => (clockStart, clockPlace) = (Stage.Current.Clock.Seconds, DemoDriver.Car.Transform.Position);

    /// <summary>What a passenger with a stopwatch would say.</summary>
    static void Tell(string what)
    {
        Quorv_CarController car = DemoDriver.Car;
        // The clock runs on, so several tellings in a row all count from the same start. The
        // metres are the straight distance from there, not the road driven.
        double seconds = Stage.Current.Clock.Seconds - clockStart;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{what}: {seconds:0.0} s, {Vector3.Distance(car.Transform.Position, clockPlace):0} m, {MathF.Abs(car.speed):0} km/h"));
    }
}
