namespace Kestrum;

/// <summary>Places in the air, and when one is there.</summary>
public sealed class FlightPath : Asset, IChecked
{
    /// <summary>East, up and north in meters.</summary>
    public List<Vector3> points = [];

    /// <summary>One for each, beginning with 0.</summary>
    public List<float> seconds = [];

    public float Length => seconds[^1];

    public Vector3 At(float time)
    {
        time = Math.Clamp(time, 0, Length);
        int i = 1;
        while (i < seconds.Count - 1 && seconds[i] < time) i++;
        float span = seconds[i] - seconds[i - 1], t = (time - seconds[i - 1]) / span;
        // Speeds meet at the points even where their seconds differ.
        Vector3 start = SpeedAt(i - 1) * span, end = SpeedAt(i) * span;
        float t2 = t * t, t3 = t2 * t;
        return points[i - 1] * (2 * t3 - 3 * t2 + 1) + start * (t3 - 2 * t2 + t) + points[i] * (3 * t2 - 2 * t3) + end * (t3 - t2);
    }

    Vector3 SpeedAt(int i)
    {
        if (i == 0 || i == points.Count - 1) return i == 0 ? (points[1] - points[0]) / seconds[1] * 0.6f : Vector3.Zero;
        return (points[i + 1] - points[i - 1]) / (seconds[i + 1] - seconds[i - 1]);
    }

    public void Check(Complaints complaints)
    {
        if (points.Count < 2 || seconds.Count != points.Count) complaints.Add(nameof(seconds), "a flight has two points or more, and a second for each");
        for (int i = 1; i < seconds.Count; i++)
            if (seconds[i] <= seconds[i - 1]) complaints.Add(nameof(seconds), "one is at each point later than at the one before");
    }
}
