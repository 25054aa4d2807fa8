namespace Kestrum;

/// <summary>The roads of the yard as a demo knows them: the places on which lost cars are put back, joined in their order.</summary>
sealed class DemoRoads
{
    const float Crossing = 75, LoopCloses = 90, Known = 15;

    /// <summary>A meter beside the road costs as much as so many on it.</summary>
    const float OffRoad = 10;

    /// <summary>Out of the boathouse and down to Shore Road.</summary>
    static readonly Vector3[] slipway = [new(620, 0, 425), new(620, 0, 440), new(620, 0, 459)];

    /// <summary>The last meters, to the sluice and to the lighthouse, where nobody is brought back to.</summary>
    static readonly Vector3[] ends = [new(94, 1, 884), new(1054, 14, 874)];

    readonly List<Vector3> places = [];
    readonly List<List<int>> next = [];
    readonly List<int> roadOf = [];
    int roads;

    public DemoRoads(DesertWarpController known)
    {
        string road = "";
        var along = new List<Transform>();
        foreach (SceneObject place in known.Object.Children)
        {
            // "shore loop 108 463"; the others lie beside the roads.
            if (place.Name.Split(' ') is not [.. var words, _, var last] || words.Length == 0 || !int.TryParse(last, out _)) continue;
            string name = string.Join(' ', words);
            if (name != road) Lay(along);
            road = name;
            along.Add(place.Transform);
        }
        Lay(along);
        roads++;
        foreach (Vector3 place in slipway) Add(place, joins: place != slipway[0]);
        foreach (Vector3 end in ends)
        {
            int last = Enumerable.Range(0, places.Count).MinBy(i => Vector3.Distance(places[i], end));
            Add(end, joins: false);
            Join(last, places.Count - 1);
        }
        // Where a road begins or ends it meets others.
        for (int i = 0; i < places.Count; i++)
            if (next[i].Count == 1 && places[i] != slipway[0] && !ends.Contains(places[i]))
                foreach (IGrouping<int, int> other in Enumerable.Range(0, places.Count).Where(j => roadOf[j] != roadOf[i] && places[j] != slipway[0]).GroupBy(j => roadOf[j]).ToList())
                    if (other.MinBy(j => Away(i, j)) is var nearest && Away(i, nearest) < Crossing) Join(i, nearest);

        float Away(int i, int j) => Vector3.Distance(places[i] with { Y = 0 }, places[j] with { Y = 0 });
    }

    /// <summary>From one place to another, along the roads for as long as that makes sense.</summary>
    public List<Vector3> Find(Vector3 from, Vector3 to)
    {
        float[] cost = [.. places.Select(place => Vector3.Distance(place, from) * OffRoad)];
        int[] before = [.. places.Select(static _ => -1)];
        var open = new PriorityQueue<int, float>(places.Select((_, i) => (i, cost[i])));
        while (open.TryDequeue(out int at, out float asked))
        {
            if (asked > cost[at]) continue;
            foreach (int on in next[at])
                if (cost[at] + Vector3.Distance(places[at], places[on]) is var further && further < cost[on])
                {
                    (cost[on], before[on]) = (further, at);
                    open.Enqueue(on, further);
                }
        }
        int last = Enumerable.Range(0, places.Count).MinBy(i => cost[i] + Vector3.Distance(places[i], to) * OffRoad);
        var way = new List<Vector3> { to };
        for (int i = last; i >= 0; i = before[i]) way.Add(places[i]);
        way.Add(from);
        way.Reverse();
        return way;
    }

    /// <summary>Each place tells which way the road runs there, so its bends are known too.</summary>
    void Lay(List<Transform> road)
    {
        int first = places.Count;
        roads++;
        for (int i = 0; i < road.Count; i++)
        {
            if (i > 0) Bend(road[i - 1], road[i]);
            Add(road[i].Position, joins: i > 0);
        }
        if (road.Count > 3 && Vector3.Distance(road[0].Position, road[^1].Position) < LoopCloses)
        {
            Bend(road[^1], road[0]);
            Join(places.Count - 1, first);
        }
        road.Clear();
    }

    void Bend(Transform from, Transform to)
    {
        float length = Vector3.Distance(from.Position, to.Position);
        int pieces = (int)(length / Known);
        for (int i = 1; i < pieces; i++)
        {
            float t = (float)i / pieces, rest = 1 - t;
            Add((1 + 2 * t) * rest * rest * from.Position + t * t * (3 - 2 * t) * to.Position + t * rest * length * (rest * from.Forward - t * to.Forward), joins: true);
        }
    }

    void Add(Vector3 place, bool joins)
    {
        places.Add(place);
        next.Add([]);
        roadOf.Add(roads);
        if (joins) Join(places.Count - 2, places.Count - 1);
    }

    void Join(int one, int other)
    {
        next[one].Add(other);
        next[other].Add(one);
    }
}
