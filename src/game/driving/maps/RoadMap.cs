namespace Kestrum;

/// <summary>The roads of the yard, for whoever asks the way.</summary>
public sealed class RoadMap : Asset
{
    public const string File = "driving/roads";

    /// <summary>In meters: so near to each other two roads meet, and so near to another one ends.</summary>
    const float Meets = 9, Ends = 24;

    /// <summary>Who has to get up or down further than a bank is high needs the road.</summary>
    const float Bank = 6, Cliff = 1000;

    /// <summary>Between the roads lie fences and fields, on the lake bed only what the water left.</summary>
    const float Land = 5, LakeBed = 1.5f;

    /// <summary>Below this height it is lake bed.</summary>
    const float Shore = -3;

    /// <summary>In meters: so much longer the way may be for whoever need not turn round for it, and so far behind him lies what he has to turn round for.</summary>
    const float TurningRound = 160, Behind = 20;

    /// <summary>So many places along a road that nobody gets up to are looked at, and then the nearest has to do.</summary>
    const int Tries = 24;

    /// <summary>The cosine of what still is the same road.</summary>
    const float GoesOn = 0.5f;

    [Authored] List<Road> roads = [];

    readonly List<Vector3> places = [];
    readonly List<int> onwards = [], barred = [];
    readonly List<List<int>> next = [];
    readonly PriorityQueue<int, float> open = new();

    /// <summary>From every place to the goal: how far it is, and where one goes next.</summary>
    float[] left = [];
    int[] on = [];
    Vector3? goal;

    /// <summary>What somebody was told last.</summary>
    [NotAuthored] public WayThere? LastFound { get; set; }

    /// <summary>It takes too long for the moment in which somebody sits down at the wheel.</summary>
    public void GetReady()
    {
        if (places.Count == 0) Join();
    }

    /// <summary>From there to the goal. Nothing when the shortest way is straight ahead.</summary>
    /// <param name="straight">How far it is over open land, in meters of road, for whoever has looked.</param>
    /// <param name="facing">Where a driver looks: he takes a longer way rather than turn round.</param>
    /// <param name="canDrive">Tells whether a car gets from him to a road, for whoever is not on one.</param>
    public void Find(Vector3 from, Vector3 to, List<Vector3> way, float? straight = null, Vector3 facing = default, Func<Vector3, Vector3, bool>? canDrive = null)
    {
        way.Clear();
        GetReady();
        if (goal != to) LeadTo(to);
        int first = Nearest(from, straight ?? Across(from, to), canDrive);
        if (first < 0) return;
        way.Add(from);
        if (facing != default && LeadsBack(from, first, facing) && TryGoOn(first, facing))
        {
            foreach (int place in onwards)
                if (Vector3.Dot(places[place] - from, facing) > 0)
                    way.Add(places[place]);
            first = on[onwards[^1]];
        }
        for (int i = first; i >= 0; i = on[i]) way.Add(places[i]);
        way.Add(to);
    }

    /// <summary>Where he comes onto the road; -1 when the straight way is shorter.</summary>
    int Nearest(Vector3 from, float straight, Func<Vector3, Vector3, bool>? canDrive)
    {
        barred.Clear();
        while (barred.Count < Tries)
        {
            (int first, float least) = (-1, straight);
            for (int i = 0; i < places.Count; i++)
                if ((canDrive == null ? Across(from, places[i]) : OverLand(from, places[i])) + left[i] is var length && length < least && !barred.Contains(i))
                    (first, least) = (i, length);
            if (first < 0 || canDrive?.Invoke(from, places[first]) != false) return first;
            barred.Add(first);
        }
        return Nearest(from, straight, null);
    }

    /// <summary>How far it is, in meters of road. Ask for all places from the same one: only another one takes long.</summary>
    public float Length(Vector3 from, Vector3 to)
    {
        GetReady();
        if (goal != from) LeadTo(from);
        float least = Across(from, to);
        for (int i = 0; i < places.Count; i++) least = MathF.Min(least, Across(to, places[i]) + left[i]);
        return least;
    }

    bool LeadsBack(Vector3 from, int first, Vector3 facing)
    {
        for (int i = first; i >= 0; i = on[i])
            if ((places[i] - from).XZDistance2() > Behind * Behind)
                return Vector3.Dot(places[i] - from, facing) < 0;
        return false;
    }

    /// <summary>Along the road that he is on, up to where the way no longer leads back from.</summary>
    bool TryGoOn(int first, Vector3 facing)
    {
        onwards.Clear();
        onwards.Add(first);
        Vector3 ahead = Vector3.Normalize(facing);
        float gone = 0;
        for (int at = first; gone < TurningRound / 2;)
        {
            (int further, float most) = (-1, GoesOn);
            foreach (int other in next[at])
                if (!onwards.Contains(other) && Vector3.Dot(Vector3.Normalize(places[other] - places[at]), ahead) is var straight && straight > most)
                    (further, most) = (other, straight);
            if (further < 0) return false;
            gone += Vector3.Distance(places[at], places[further]);
            ahead = Vector3.Normalize(places[further] - places[at]);
            onwards.Add(further);
            if (on[further] != at) return gone + left[further] - left[first] < TurningRound;
            at = further;
        }
        return false;
    }

    /// <summary>A meter of land at this height is as long as so many on a road.</summary>
    /// <param name="isAcross">For somebody who is out there already.</param>
    public static float OffRoad(float height, bool isAcross) => height > Shore ? Land : isAcross ? 1 : LakeBed;

    public bool IsOn(Vector3 place, float within = Meets)
    {
        GetReady();
        foreach (Vector3 one in places)
            if ((one - place).XZDistance2() < within * within)
                return true;
        return false;
    }

    /// <summary>From every place at once: the goal stays while he drives.</summary>
    void LeadTo(Vector3 to)
    {
        goal = to;
        for (int i = 0; i < places.Count; i++)
        {
            (left[i], on[i]) = (Across(places[i], to), -1);
            open.Enqueue(i, left[i]);
        }
        while (open.TryDequeue(out int at, out float asked))
        {
            if (asked > left[at]) continue;
            foreach (int other in next[at])
                if (left[at] + Vector3.Distance(places[at], places[other]) is var length && length < left[other])
                {
                    (left[other], on[other]) = (length, at);
                    open.Enqueue(other, length);
                }
        }
    }

    static float Across(Vector3 from, Vector3 to) => OverLand(from, to) + Cliff * MathF.Max(MathF.Abs(from.Y - to.Y) - Bank, 0);

    static float OverLand(Vector3 from, Vector3 to)
    {
        (float low, float high) = (MathF.Min(from.Y, to.Y), MathF.Max(from.Y, to.Y));
        float onLakeBed = high < Shore ? 1 : low > Shore ? 0 : (Shore - low) / (high - low);
        return float.Lerp(Land, LakeBed, onLakeBed) * (from - to).XZDistance();
    }

    void Join()
    {
        var roadOf = new List<Road>();
        foreach (Road road in roads)
        {
            for (int i = 0; i < road.points.Count; i++)
            {
                places.Add(road.points[i]);
                next.Add([]);
                roadOf.Add(road);
                if (i > 0) Link(places.Count - 2, places.Count - 1);
            }
            // Round the lake and back to where it began.
            if (road.points[0] == road.points[^1]) Link(places.Count - road.points.Count, places.Count - 1);
        }
        for (int i = 0; i < places.Count; i++)
        {
            bool isEnd = places[i] == roadOf[i].points[0] || places[i] == roadOf[i].points[^1];
            (int nearest, float least) = (-1, isEnd ? Ends : Meets);
            for (int j = 0; j < places.Count; j++)
                if (roadOf[j] != roadOf[i] && Vector3.Distance(places[i], places[j]) is var away && away < least)
                    (nearest, least) = (j, away);
            if (nearest >= 0) Link(i, nearest);
        }
        (left, on) = (new float[places.Count], new int[places.Count]);
    }

    void Link(int one, int other)
    {
        next[one].Add(other);
        next[other].Add(one);
    }
}

[Authored]
public sealed class Road
{
    public string name = "";
    public List<Vector3> points = [];
}
