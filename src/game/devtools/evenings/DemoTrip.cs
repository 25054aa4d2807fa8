namespace Kestrum;

/// <summary>Drives a demo's player somewhere, over the roads: slower in bends, round what blocks the way, and back onto the road when nothing else helps.</summary>
sealed class DemoTrip
{
    const float Smooth = 8, Stuck = 4, LeastProgress = 1.5f, Backs = 1.8f, Longest = 400;
    const float Reached = 6, Passes = 25, Tightness = 0.2f;
    const float Slow = 8, Aside = 0.12f, LongestBackwards = 25, LongestRound = 400, ShortWalk = 50;
    const int TriesBeforeWalking = 5, TriesBeforeRoad = 3;

    const float Road = 60, Bend = 24, Careful = 15, LastMeters = 35;

    readonly DemoDriver driver = new();
    int timesStuck;

    static Stage Stage => Stage.Current;
    static Quorv_CarController Car => DemoDriver.Car;
    static Vector3 Here => Car.Transform.Position with { Y = 0 };

    /// <summary>Until it is so near, or he has arrived for some other reason.</summary>
    public IEnumerator<Wait> Drive(Vector3 goal, float near, Func<bool> hasArrived) => Drive(() => FindWay(goal), near, hasArrived);

    /// <summary>Across open ground.</summary>
    public IEnumerator<Wait> Drive(params Vector3[] places) => Drive(() => [Here, .. places], 2, static () => false);

    /// <summary>Backwards until it is done, with the car's end towards something.</summary>
    public IEnumerator<Wait> BackUpTo(Func<Vector3> goal, Func<bool> isDone)
    {
        for (double latest = Stage.Clock.Seconds + LongestBackwards; !isDone() && Stage.Clock.Seconds < latest;)
        {
            float aside = Car.Transform.PointToLocal(goal()).X;
            DemoDriver.Hold(Key.S, MathF.Abs(Car.speed) < Slow);
            DemoDriver.Hold(Key.D, aside > Aside);
            DemoDriver.Hold(Key.A, aside < -Aside);
            yield return Wait.Frame;
        }
        yield return Wait.For(Stop());
    }

    IEnumerator<Wait> Drive(Func<List<Vector3>> find, float near, Func<bool> hasArrived)
    {
        List<Vector3> way = Smoothed(find());
        // The road may begin right before him and lead back past him.
        yield return Wait.For(TurnTo(way.FirstOrDefault(static place => Vector3.Distance(Here, place) > Reached, way[^1])));
        int at = 0, inVain = 0;
        double latest = Stage.Clock.Seconds + Longest, since = Stage.Clock.Seconds;
        Vector3 from = Here;
        while (!hasArrived() && Vector3.Distance(Here, way[^1]) > near)
        {
            if (Stage.Clock.Seconds > latest) throw new DemoFailure($"the car never came to {way[^1]:0}; it is at {Here:0}");
            while (at < way.Count - 1 && IsBehind(way, at)) at++;
            driver.Drive(Foreseen(way[at]), SpeedAt(way, at));
            yield return Wait.Frame;
            if (Stage.Clock.Seconds - since < Stuck) continue;
            Clog.Log($"[Trip] {Stage.Clock.Seconds:0}: at {Here:0}, {Car.speed:0} km/h, to {way[at]:0}");
            if (Vector3.Distance(Here, from) < LeastProgress)
            {
                if (++inVain > TriesBeforeWalking && near > 1 && Vector3.Distance(Here, way[^1]) < ShortWalk) break;
                yield return Wait.For(GetFree());
                // Where he was put back onto the road, the way he was on may lie behind a rock.
                if (timesStuck % TriesBeforeRoad == 0) (way, at) = (Smoothed(find()), 0);
            }
            (from, since) = (Here, Stage.Clock.Seconds);
        }
        yield return Wait.For(Stop());
    }

    /// <summary>As on a narrow pier: a little forwards, a little backwards, and the wheel always the other way.</summary>
    IEnumerator<Wait> TurnTo(Vector3 next)
    {
        const float Behind = 110, Faces = 55, Meters = 3.2f, Seconds = 4, Crawl = 9;
        const int MostLegs = 9;
        if (Car.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true } || AngleTo(next) < Behind) yield break;
        bool isRight = Car.Transform.PointToLocal(next).X > 0;
        for (int leg = 0; leg < MostLegs && AngleTo(next) > Faces; leg++)
        {
            bool isBack = leg % 2 == 1;
            Vector3 from = Here;
            DemoDriver.Hold(isRight != isBack ? Key.D : Key.A);
            for (double latest = Stage.Clock.Seconds + Seconds; Stage.Clock.Seconds < latest && Vector3.Distance(Here, from) < Meters && AngleTo(next) > Faces;)
            {
                DemoDriver.Hold(isBack ? Key.S : Key.W, MathF.Abs(Car.speed) < Crawl);
                yield return Wait.Frame;
            }
            yield return Wait.For(Stop());
        }
    }

    static float AngleTo(Vector3 place) => AngleBetween(place - Here, Car.Transform.Forward with { Y = 0 });

    static float AngleBetween(Vector3 way, Vector3 other) => MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(way), Vector3.Normalize(other)), -1, 1)) * 180 / MathF.PI;

    /// <summary>Nothing when the goal is straight ahead.</summary>
    public static List<Vector3> OverTheRoads(Vector3 goal)
    {
        var way = new List<Vector3>();
        Stage.Content.Asset<RoadMap>(RoadMap.File).Find(Car.Transform.Position, goal, way);
        return way;
    }

    /// <summary>Over the roads, and round what stands between them and him, or the goal.</summary>
    List<Vector3> FindWay(Vector3 goal)
    {
        List<Vector3> way = OverTheRoads(goal).ConvertAll(static place => place with { Y = 0 });
        return way.Count == 0 ? Round(Here, goal with { Y = 0 }) : [.. Round(way[0], way[1]), .. way[1..^1], .. Round(way[^2], way[^1]).Skip(1)];
    }

    static List<Vector3> Round(Vector3 from, Vector3 to)
    {
        const float Margin = 25, Cell = 1, Width = 1.6f, Height = 30, Reach = 5;
        if (Vector3.Distance(from, to) is < Passes or > LongestRound || DemoParking.FindGround(from) is not { } start || DemoParking.FindGround(to) is not { } end) return [from, to];
        SceneObject carrier = new("driven ground");
        carrier.Transform.Position = (start + end) / 2;
        WalkMap map = carrier.Add(new WalkMap { Size = Vector3.Abs(end - start) + new Vector3(2 * Margin, Height, 2 * Margin), CellSize = Cell, Radius = Width });
        Stage.Scenes.Active.Add(carrier);
        List<Vector3> corners = [];
        bool isFound = map.FindNearest(start, Reach, out Vector3 first) && map.FindNearest(end, Reach, out Vector3 last) && map.FindPath(first, last, corners) == PathStatus.Complete;
        carrier.DestroyNow();
        return isFound ? [from, .. corners.Skip(1).SkipLast(1).Select(static corner => corner with { Y = 0 }), to] : [from, to];
    }

    public IEnumerator<Wait> Stop()
    {
        driver.LetGo();
        for (DemoDriver.Hold(Key.Space); MathF.Abs(Car.speed) > 1;) yield return Wait.Frame;
        DemoDriver.Hold(Key.Space, false);
    }

    /// <summary>As it will lie before him when the wheel has come round: whoever waits until he faces it turns too far.</summary>
    static Vector3 Foreseen(Vector3 place)
    {
        const float TurnsWheel = 0.4f, Brisk = 34;
        return Car.speed > Brisk ? place : Here + Vector3.Transform(place - Here, Quaternion.CreateFromAxisAngle(Vector3.UnitY, -Car.RB.TurningVelocity.Y * TurnsWheel));
    }

    /// <summary>Reached, or passed by; nobody turns round for a place on the way.</summary>
    static bool IsBehind(List<Vector3> way, int at)
    {
        float away = Vector3.Distance(Here, way[at]);
        return away < Reached + MathF.Abs(Car.speed) * 0.14f || away < Passes && Vector3.Dot(Here - way[at], way[at + 1] - way[at]) > 0;
    }

    static float SpeedAt(List<Vector3> way, int at)
    {
        float left = Vector3.Distance(Here, way[^1]);
        Vector3 ahead = way[Math.Min(at + 3, way.Count - 1)] - Here;
        // Out of a corner he is quick only when the car is straight again.
        float bend = MathF.Max(AngleTo(Here + ahead), at > 1 ? AngleBetween(way[at - 1] - way[at - 2], way[at] - way[at - 1]) : 0);
        float speed = bend > 12 ? Math.Max(Bend - bend / 6, Careful) : Road;
        return Math.Min(speed, Careful + left * (Road - Careful) / (2 * LastMeters));
    }

    /// <summary>Back a little to one side; when that did not help, as a player would with the key for it.</summary>
    IEnumerator<Wait> GetFree()
    {
        driver.LetGo();
        if (++timesStuck % TriesBeforeRoad == 0)
        {
            DemoDriver.Hold(Key.T);
            yield return Wait.Seconds(0.2f);
            DemoDriver.Hold(Key.T, false);
            yield return Wait.Seconds(1);
            yield break;
        }
        Key side = timesStuck % 2 == 0 ? Key.A : Key.D;
        DemoDriver.Hold(Key.S);
        DemoDriver.Hold(side);
        yield return Wait.Seconds(Backs);
        driver.LetGo();
    }

    /// <summary>Roads bend between the places that one knows of.</summary>
    static List<Vector3> Smoothed(List<Vector3> places)
    {
        var way = new List<Vector3>();
        for (int i = 0; i + 1 < places.Count; i++)
        {
            Vector3 before = places[Math.Max(i - 1, 0)], from = places[i], to = places[i + 1], after = places[Math.Min(i + 2, places.Count - 1)];
            int pieces = Math.Max(1, (int)(Vector3.Distance(from, to) / Smooth));
            for (int piece = 0; piece < pieces; piece++) way.Add(Between(before, from, to, after, (float)piece / pieces) with { Y = 0 });
        }
        way.Add(places[^1] with { Y = 0 });
        return way;
    }

    /// <summary>Tight, so that a corner does not carry him over the far side of the road.</summary>
    static Vector3 Between(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t)
    {
        (Vector3 leaving, Vector3 arriving) = (Tightness * (c - a), Tightness * (d - b));
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * b + (t3 - 2 * t2 + t) * leaving + (3 * t2 - 2 * t3) * c + (t3 - t2) * arriving;
    }
}
