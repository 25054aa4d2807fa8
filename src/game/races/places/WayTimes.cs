namespace Kestrum;

/// <summary>When somebody was where on his way through a race.</summary>
public sealed class WayTimes
{
    const float Spacing = 8, Hesitates = 0.4f, Rests = 2; // metres, seconds; nobody is back on the road any sooner

    float[] times = [], losses = [];
    float perLap, start, left, furthest, arrived, lost, stood, stoodBefore, restsFrom;
    int next;

    /// <summary>Seconds after the start in which he left the grid.</summary>
    public float Left => left;

    /// <summary>Seconds for which he came no further later: beside the road, on his way back to it, or at rest.</summary>
    public float Lost => lost;

    /// <summary>Those of them in which he did nothing about it.</summary>
    public float Stood => stood;

    /// <summary>Ways are laps, below 0 for whoever waits behind the line.</summary>
    public void Begin(float way, int laps, float lapLength)
    {
        perLap = lapLength / Spacing;
        times = new float[(int)((laps + 1) * perLap) + 2];
        losses = new float[times.Length];
        start = furthest = Along(way);
        next = (int)start + 1;
        left = arrived = lost = stood = stoodBefore = restsFrom = 0;
    }

    public void Note(float way, float now, bool rests = false)
    {
        float along = Along(way);
        if (!rests || furthest == start) (restsFrom, stoodBefore) = (now, stood);
        else if (now - restsFrom > Rests) stood = stoodBefore + now - restsFrom;
        if (along > furthest)
        {
            if (now - arrived > Hesitates) lost += now - arrived;
            for (; next <= along && next < times.Length; next++) (times[next], losses[next]) = (now, lost);
            (furthest, arrived) = (along, now);
        }
        else if (furthest == start) left = arrived = now;
    }

    /// <summary>He never was there: his place on the grid was further on.</summary>
    public bool BeganBeyond(float way) => Along(way) < start;

    /// <summary>How long he drove from one place to another. Whoever follows him does not stand where he stood.</summary>
    public float Between(float from, float to) => At(to) - At(from) - (Read(losses, to, 0, lost) - Read(losses, from, 0, lost));

    /// <summary>When he first was there, or left the grid if he began further on.</summary>
    float At(float way) => Read(times, way, left, arrived);

    float Read(float[] values, float way, float first, float last)
    {
        float along = Along(way);
        if (along <= start) return first;
        if (along >= furthest) return last;
        int before = (int)along;
        (float from, float since) = before > start ? (before, values[before]) : (start, first);
        (float to, float until) = before + 1 < next ? (before + 1, values[before + 1]) : (furthest, last);
        return float.Lerp(since, until, (along - from) / (to - from));
    }

    float Along(float way) => (way + 1) * perLap;
}
