namespace Kestrum;

/// <summary>Those who drive along, and where among them the player is.</summary>
public sealed class RegattaField
{
    const float GateToGate = 10_000, Ahead = 1.5f; // metres: more than any way there, and what nobody sees from behind

    readonly List<(RegattaRound Round, float[] Times)> others = [];

    /// <summary>How far each is, and who is first, second and so on. The player comes after all others.</summary>
    readonly float[] progress;
    readonly int[] order;

    /// <param name="gates">Counted from the first.</param>
    public RegattaField(IEnumerable<RegattaRound> rounds, IReadOnlyList<Vector3> gates)
    {
        foreach (RegattaRound round in rounds) others.Add((round, [.. round.TimesAt(gates), round.seconds]));
        progress = new float[Count];
        order = [.. Enumerable.Range(0, Count)];
    }

    public int Count => others.Count + 1;

    /// <summary>When the last of the others is in.</summary>
    public float Last => others.Count == 0 ? 0 : others.Max(static other => other.Times[^1]);

    /// <summary>With the player, who is in himself.</summary>
    public int ArrivedBy(float time)
    {
        int count = 1;
        foreach ((_, float[] times) in others)
            if (times[^1] <= time)
                count++;
        return count;
    }

    /// <summary>Of a list that is too short for all: who stands in a row of it, from 0. The leader is always there, and the player with who follows him.</summary>
    /// <param name="place">The player's.</param>
    public static int ShownIn(int row, int rows, int place, int count) => row == 0 ? 0 : row + Math.Clamp(place + 1 - rows, 0, Math.Max(count - rows, 0));

    /// <summary>1 is the first. The last gate is the net.</summary>
    public int PlaceAt(int gate, float time)
    {
        int place = 1;
        foreach ((_, float[] times) in others)
            if (times[gate] < time)
                place++;
        return place;
    }

    /// <summary>Of one of the others, at a time of his own: the gate that he has before him.</summary>
    public int NextGateOf(int other, float time)
    {
        float[] times = others[other].Times;
        int gate = 0;
        while (gate < times.Length && times[gate] <= time) gate++;
        return gate;
    }

    /// <param name="who">The last is the player.</param>
    /// <param name="left">To the gate before him, in metres.</param>
    public void Follow(int who, int gate, float left) => progress[who] = gate * GateToGate - left;

    /// <summary>True where somebody has passed somebody since it was last asked. Side by side they keep their places.</summary>
    public bool HasChanged()
    {
        bool changed = false;
        for (int i = 1; i < order.Length; i++)
            for (int at = i; at > 0 && progress[order[at]] > progress[order[at - 1]] + Ahead; at--)
            {
                (order[at], order[at - 1]) = (order[at - 1], order[at]);
                changed = true;
            }
        return changed;
    }

    /// <summary>1 is the first.</summary>
    public int PlaceNow => Array.IndexOf(order, others.Count) + 1;

    /// <summary>Who is where now, the player under his own name.</summary>
    public List<string> OrderNow(string player) => [.. order.Select(who => who < others.Count ? others[who].Round.name : player)];

    /// <summary>Who came there in which order and after how many seconds, the player under his own name.</summary>
    public List<(string Name, float Seconds)> OrderAt(int gate, float time, string player) =>
        [.. others.Select(other => (other.Round.name, other.Times[gate])).Append((player, time)).OrderBy(static one => one.Item2)];
}
