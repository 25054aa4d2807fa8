namespace Kestrum;

/// <summary>How a vinyl looks at one moment, compared with how it was stuck on: its size, how far it has turned in degrees, and how opaque it is.</summary>
public readonly record struct VinylMotion(Vector2 Scale, float Angle, float Opacity)
{
    public static readonly VinylMotion None = new(Vector2.One, 0, 1);
}

/// <summary>Moves vinyls that are alive. All that do the same do it together.</summary>
public static class DecalAnimator
{
    /// <summary>In seconds: half a beat, and the rest after two of them.</summary>
    const float PulseTime = 0.14f, PulseDelay = 0.39f;
    const float BeatScaleA = 0.95f, BeatScaleB = 1.06f, RotationSpeed = 60;

    static readonly (float Until, Vector2 Scale)[] flex = [(0, Vector2.One), (0.46f, new(0.765f, 1.1856f)), (0.51f, new(0.765f, 1.1856f)), (0.73f, new(1.1856f, 0.765f)), (0.95f, Vector2.One), (1.1f, Vector2.One)];

    /// <summary>The most that anything grows.</summary>
    public const float Greatest = 1.19f;

    public static bool Moves(DecalSave save)
    {
        foreach (DecalAnimationSave one in save.animationsApplied)
            if (one.active && one.type is not (DecalAnimationType.None or DecalAnimationType.DecalGlow))
                return true;
        return false;
    }

    public static VinylMotion At(DecalSave save, double seconds)
    {
        VinylMotion motion = VinylMotion.None;
        foreach (DecalAnimationSave one in save.animationsApplied)
            if (one.active)
                motion = one.type switch
                {
                    DecalAnimationType.Heartbeat => motion with { Scale = motion.Scale * float.Lerp(BeatScaleA, BeatScaleB, Pulse(seconds)) },
                    DecalAnimationType.FadePulse => motion with { Opacity = motion.Opacity * Pulse(seconds) },
                    DecalAnimationType.Rotation => motion with { Angle = (float)(seconds * RotationSpeed % 360) },
                    DecalAnimationType.Flex => motion with { Scale = motion.Scale * Flexed(seconds) },
                    _ => motion,
                };
        return motion;
    }

    /// <summary>Up and down twice, then a pause: 0 to 1.</summary>
    static float Pulse(double seconds)
    {
        float time = (float)(seconds % (4 * PulseTime + PulseDelay));
        if (time >= 4 * PulseTime) return 0;
        float share = time % (2 * PulseTime) / PulseTime;
        return share < 1 ? share : 2 - share;
    }

    static Vector2 Flexed(double seconds)
    {
        float time = (float)(seconds % flex[^1].Until);
        int next = 1;
        while (time >= flex[next].Until) next++;
        (float from, Vector2 before) = flex[next - 1];
        (float until, Vector2 then) = flex[next];
        return Vector2.Lerp(before, then, (time - from) / (until - from));
    }
}
