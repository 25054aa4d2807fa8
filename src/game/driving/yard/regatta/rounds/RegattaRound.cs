namespace Kestrum;

/// <summary>How somebody drove round the regatta. Places are counted from its first gate.</summary>
public sealed class RegattaRound
{
    /// <summary>Between two of its places.</summary>
    public const float SecondsApart = 1.25f;

    public string name = "";

    /// <summary>Until the ball was in.</summary>
    public float seconds;
    public readonly List<Vector3> way = [];

    public Vector3 PlaceAt(float time)
    {
        float at = Math.Clamp(time / SecondsApart, 0, way.Count - 1);
        int i = (int)at;
        float t = at - i, t2 = t * t, t3 = t2 * t;
        Vector3 before = Near(i - 1), from = Near(i), to = Near(i + 1), after = Near(i + 2);
        return 0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * t2 + (3 * from - before - 3 * to + after) * t3);
    }

    /// <summary>When he came through each of these places, one after the other.</summary>
    public float[] TimesAt(IReadOnlyList<Vector3> places)
    {
        const float step = 0.1f, through = 5; // seconds, metres
        float[] times = new float[places.Count];
        float time = 0;
        for (int i = 0; i < places.Count; i++)
        {
            while (time < seconds && (PlaceAt(time) - places[i]).XZDistance2() > through * through) time += step;
            times[i] = time;
        }
        return times;
    }

    Vector3 Near(int i) => way[Math.Clamp(i, 0, way.Count - 1)];
}
