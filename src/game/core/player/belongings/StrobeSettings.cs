namespace Kestrum;

/// <summary>How a strobe light flashes; times in seconds.</summary>
[Authored]
public sealed class StrobeSettings
{
    /// <summary>The right side and the left one.</summary>
    public SColor colorMain, colorOther;
    public float flashIntensity = 500, idleIntensity;
    public float flashDuration = 0.06f, gapDuration = 0.08f, sideDelay = 0.12f;
    public float intensityJitter = 0.15f;

    /// <summary>The player chose the color; until then the model's own one shows.</summary>
    public bool hasColorOverrideMain, hasColorOverrideOther;

    public void Copy(StrobeSettings other)
    {
        (colorMain, colorOther) = (other.colorMain, other.colorOther);
        (flashIntensity, idleIntensity, intensityJitter) = (other.flashIntensity, other.idleIntensity, other.intensityJitter);
        (flashDuration, gapDuration, sideDelay) = (other.flashDuration, other.gapDuration, other.sideDelay);
        (hasColorOverrideMain, hasColorOverrideOther) = (other.hasColorOverrideMain, other.hasColorOverrideOther);
    }
}
