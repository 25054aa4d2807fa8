namespace Kestrum;

/// <summary>The roads of the yard as a demo knows them: the places on which lost cars are put back, joined in their order.</summary>
sealed class DemoRoads
{
    const float Crossing = 75, LoopCloses = 90;

    /// <summary>A meter beside the road costs as much as so many on it.</summary>
    const float OffRoad = 5;

    /// <summary>Out of the boathouse and down to Shore Road.</summary>
    static readonly Vector3[] slipway = [new(620, 0, 425), new(620, 0, 440), new(620, 0, 459)];

    readonly List<Vector3> places = [];
    readonly List<List<int>> next = [];

    public DemoRoads(DesertWarpController roads)
    {
        string road = "";
        int first = 0;
        foreach (SceneObject place in roads.Object.Children)
        {
            // "shore loop 108 463"; the others lie beside the roads.
            if (place.Name.Split(' ') is not [.. var words, _, _] || words.Length == 0) continue;
            string name = string.Join(' ', words);
            if (name != road)
            {
                Close(first);
                (road, first) = (name, places.Count);
            }
            places.Add(place.Transform.Position);
            next.Add([]);
            if (places.Count - 1 > first) Join(places.Count - 2, places.Count - 1);
        }
        Close(first);
        foreach (Vector3 place in slipway)
        {
            places.Add(place);
            next.Add([]);
            if (place != slipway[0]) Join(places.Count - 2, places.Count - 1);
        }
        // Where a road begins or ends it meets another.
        for (int i = 0; i < places.Count; i++)
            if (next[i].Count == 1 && places[i] != slipway[0])
                for (int j = 0; j < places.Count; j++)
                    if (Math.Abs(i - j) > 1 && places[j] != slipway[0] && Vector3.Distance(places[i] with { Y = 0 }, places[j] with { Y = 0 }) < Crossing) Join(i, j);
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

    void Close(int first)
    {
        if (places.Count - first > 3 && Vector3.Distance(places[first], places[^1]) < LoopCloses) Join(first, places.Count - 1);
    }

    void Join(int one, int other)
    {
        next[one].Add(other);
        next[other].Add(one);
    }
}
