namespace Kestrum;

/// <summary>Those who drive along, and where among them the player is. That is known only at the gates.</summary>
public sealed class RegattaField
{
    readonly List<(RegattaRound Round, float[] Times)> others = [];

    /// <param name="gates">Counted from the first.</param>
    public RegattaField(IEnumerable<RegattaRound> rounds, IReadOnlyList<Vector3> gates)
    {
        foreach (RegattaRound round in rounds) others.Add((round, [.. round.TimesAt(gates), round.seconds]));
    }

    public int Count => others.Count + 1;

    /// <summary>When the last of the others is in.</summary>
    public float Last => others.Count == 0 ? 0 : others.Max(static other => other.Times[^1]);

    /// <summary>With the player.</summary>
    public int ArrivedBy(float time) => others.Count(other => other.Times[^1] <= time) + 1;

    /// <summary>1 is the first. The last gate is the net.</summary>
    public int PlaceAt(int gate, float time)
    {
        int place = 1;
        foreach ((_, float[] times) in others)
            if (times[gate] < time)
                place++;
        return place;
    }

    /// <summary>Who came there in which order, the player under his own name.</summary>
    public List<string> OrderAt(int gate, float time, string player) =>
        [.. others.Select(other => (Time: other.Times[gate], Name: other.Round.name)).Append((time, player)).OrderBy(static one => one.Item1).Select(static one => one.Item2)];
}
