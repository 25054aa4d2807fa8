namespace Kestrum;

/// <summary>What each ground sounds like under a shoe.</summary>
public sealed class FootstepSounds : Asset
{
    /// <summary>For everything else.</summary>
    public SoundID usual = null!;
    public GroundStep[] grounds = [];

    public SoundID Of(Surface? surface)
    {
        foreach (GroundStep ground in grounds)
            if (ground.surface == surface)
                return ground.sound;
        return usual;
    }
}

[Authored]
public sealed class GroundStep
{
    public Surface surface = null!;
    public SoundID sound = null!;
}
