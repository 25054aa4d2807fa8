namespace Kestrum.Platform;

/// <summary>While somebody speaks, everything else steps back a little, and comes back when he has said it all.</summary>
sealed class Manners
{
    // Between two words nothing swells up; syllables are a tenth of a second long.
    const float Steps = 0.12f, Returns = 0.9f, Waits = 0.7f, Whisper = 0.004f;

    static readonly (SoundGroup Group, float Decibels)[] polite = [(SoundGroup.Music, -9), (SoundGroup.CarMusic, -7), (SoundGroup.Car, -8), (SoundGroup.Sounds, -5)];

    float back, silence = Waits;

    /// <summary>Before the groups are put together.</summary>
    public void Mind(MixerGroup[] groups, int frames)
    {
        MixerGroup voices = groups[(int)SoundGroup.Voices];
        float loudest = 0, seconds = frames / (float)Mixer.Rate;
        if (!voices.IsSilent)
            foreach (float sample in voices.Block.AsSpan(0, frames * 2)) loudest = MathF.Max(loudest, MathF.Abs(sample));
        silence = loudest * Mixer.FromDecibels(voices.Volume) > Whisper ? 0 : silence + seconds;
        back = Math.Clamp(back + (silence < Waits ? seconds / Steps : -seconds / Returns), 0, 1);
        foreach ((SoundGroup group, float decibels) in polite) groups[(int)group].Aside = back * decibels;
    }
}
