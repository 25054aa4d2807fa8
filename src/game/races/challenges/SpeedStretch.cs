namespace Kestrum;

/// <summary>The longest time without a break in which somebody was fast enough.</summary>
public sealed class SpeedStretch(float minSpeed)
{
    float now;

    public float Longest { get; private set; }

    public void Step(float speed, float seconds)
    {
        now = speed >= minSpeed ? now + seconds : 0;
        Longest = MathF.Max(Longest, now);
    }
}
