namespace Kestrum;

/// <summary>The roads of the yard, for whoever asks the way.</summary>
public sealed class RoadMap : Asset
{
    public const string File = "driving/roads";

    /// <summary>In meters: so near to each other two roads meet, and so near to another one ends.</summary>
    const float Meets = 9, Ends = 40;

    /// <summary>Who has to get up or down further than a bank is high needs the road.</summary>
    const float Bank = 6, Cliff = 100;

    public const float OffRoad = 2;

    [Authored] List<Road> roads = [];

    readonly List<Vector3> places = [];
    readonly List<List<int>> next = [];
    readonly PriorityQueue<int, float> open = new();

    /// <summary>The marker and the map ask for the same goal by turns, and mind open land differently.</summary>
    Lead lead = new(), before = new();

    /// <summary>It takes too long for the moment in which somebody sits down at the wheel.</summary>
    public void GetReady()
    {
        if (places.Count == 0) Join();
    }

    /// <summary>From there to the goal. Nothing when the shortest way is straight ahead.</summary>
    /// <param name="offRoad">A meter beside the road is as bad as so many on it.</param>
    /// <param name="openLand">The same for the straight way, where nothing lies between.</param>
    public void Find(Vector3 from, Vector3 to, List<Vector3> way, float offRoad = OffRoad, float? openLand = null)
    {
        way.Clear();
        GetReady();
        if (!lead.IsFor(to, offRoad)) (lead, before) = (before, lead);
        if (!lead.IsFor(to, offRoad)) LeadTo(to, offRoad);
        (float[] left, int[] on) = (lead.Left, lead.On);
        (int first, float least) = (-1, openLand * (from - to).XZDistance() ?? Across(from, to));
        for (int i = 0; i < places.Count; i++)
            if (Across(from, places[i]) + left[i] is var length && length < least)
                (first, least) = (i, length);
        if (first < 0) return;
        way.Add(from);
        for (int i = first; i >= 0; i = on[i]) way.Add(places[i]);
        way.Add(to);
    }

    public bool IsOn(Vector3 place)
    {
        GetReady();
        foreach (Vector3 one in places)
            if ((one - place).XZDistance2() < Meets * Meets)
                return true;
        return false;
    }

    /// <summary>From every place at once: the goal stays while he drives.</summary>
    void LeadTo(Vector3 to, float offRoad)
    {
        (lead.Goal, lead.OffRoad) = (to, offRoad);
        (float[] left, int[] on) = (lead.Left, lead.On);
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

    float Across(Vector3 from, Vector3 to) => lead.OffRoad * (from - to).XZDistance() + Cliff * MathF.Max(MathF.Abs(from.Y - to.Y) - Bank, 0);

    void Join()
    {
        var roadOf = new List<Road>();
        foreach (Road road in roads)
            for (int i = 0; i < road.points.Count; i++)
            {
                places.Add(road.points[i]);
                next.Add([]);
                roadOf.Add(road);
                if (i > 0) Link(places.Count - 2, places.Count - 1);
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
        foreach (Lead one in (Lead[])[lead, before]) (one.Left, one.On) = (new float[places.Count], new int[places.Count]);
    }

    void Link(int one, int other)
    {
        next[one].Add(other);
        next[other].Add(one);
    }

    /// <summary>From every place to one goal: how far it is, and where one goes next.</summary>
    sealed class Lead
    {
        public Vector3? Goal;
        public float OffRoad;
        public float[] Left = [];
        public int[] On = [];

        public bool IsFor(Vector3 goal, float offRoad) => Goal == goal && OffRoad == offRoad;
    }
}

[Authored]
public sealed class Road
{
    public string name = "";
    public List<Vector3> points = [];
}
