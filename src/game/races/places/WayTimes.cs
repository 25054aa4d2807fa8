namespace Kestrum;

/// <summary>When somebody was where on his way through a race.</summary>
public sealed class WayTimes
{
    const float Spacing = 8; // metres

    float[] times = [];
    float perLap, start, left, furthest, arrived;
    int next;

    /// <summary>Ways are laps, below 0 for whoever waits behind the line.</summary>
    public void Begin(float way, int laps, float lapLength)
    {
        perLap = lapLength / Spacing;
        times = new float[(int)((laps + 1) * perLap) + 2];
        start = furthest = Along(way);
        next = (int)start + 1;
        left = arrived = 0;
    }

    public void Note(float way, float now)
    {
        float along = Along(way);
        if (along > furthest)
        {
            for (; next <= along && next < times.Length; next++) times[next] = now;
            (furthest, arrived) = (along, now);
        }
        else if (furthest == start) left = arrived = now;
    }

    /// <summary>He never was there: his place on the grid was further on.</summary>
    public bool BeganBeyond(float way) => Along(way) < start;

    /// <summary>When he first was there, or left the grid if he began further on.</summary>
    public float At(float way)
    {
        float along = Along(way);
        if (along <= start) return left;
        if (along >= furthest) return arrived;
        int before = (int)along;
        (float from, float since) = before > start ? (before, times[before]) : (start, left);
        (float to, float until) = before + 1 < next ? (before + 1, times[before + 1]) : (furthest, arrived);
        return float.Lerp(since, until, (along - from) / (to - from));
    }

    float Along(float way) => (way + 1) * perLap;
}
