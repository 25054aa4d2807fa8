namespace Kestrum;

/// <summary>How near two who go on as they do come to each other.</summary>
public static class Meeting
{
    /// <param name="apart">From one to the other.</param>
    /// <param name="closing">How that changes, in m/s.</param>
    /// <param name="within">Seconds.</param>
    public static float Nearest(Vector3 apart, Vector3 closing, float within)
    {
        float when = Math.Clamp(-Vector3.Dot(apart, closing) / MathF.Max(closing.LengthSquared(), 0.01f), 0, within);
        return (apart + closing * when).XZDistance();
    }
}
