namespace Kestrum;

/// <summary>How far a key carries something: one step at each press, however long the picture takes, and from then on ever faster until it is let go.</summary>
public sealed class Nudge
{
    const float UntilRuns = 0.3f, UntilFast = 2, LongestFrame = 0.1f;

    float held;

    /// <summary>Of the greatest speed, in seconds; null is one step.</summary>
    public float? Follow(bool isPressed, float seconds)
    {
        held = isPressed ? 0 : held + seconds;
        return isPressed ? null : Math.Clamp((held - UntilRuns) / UntilFast, 0, 1) * MathF.Min(seconds, LongestFrame);
    }
}
