namespace Kestrum;

/// <summary>What somebody sounds like: a few syllables, and how he strings them together.</summary>
public sealed class MurmurVoice : Asset
{
    public SoundClip[] syllables = [];

    /// <summary>1 is an unhurried talker.</summary>
    [Limits(0.3f, 3)] public float pace = 1;

    /// <summary>In semitones: how much words stand out, and how much a sentence sinks.</summary>
    public float swing = 2, fall = 3;
    [Limits(0, 10)] public float volume = 1;
}
