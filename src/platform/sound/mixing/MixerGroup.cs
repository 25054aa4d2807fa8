namespace Kestrum.Platform;

/// <summary>Sounds that are made louder, softer or duller together.</summary>
public sealed class MixerGroup
{
    /// <summary>In decibels; from here down nothing is heard.</summary>
    public const float Silence = -80;

    readonly Filter low = new(isHighPass: false), high = new(isHighPass: true);
    readonly Compressor compressor = new();
    float? level;

    /// <summary>In decibels: 0 is unchanged, -6 half as much.</summary>
    public float Volume { get; set; }

    /// <summary>In hertz: what is higher is taken away, as behind a closed door. 0 switches it off.</summary>
    public float LowPass { get; set; }

    /// <summary>In hertz: what is lower is taken away. 0 switches it off.</summary>
    public float HighPass { get; set; }

    /// <summary>In decibels: how much soft passages are raised while loud ones stay. 0 switches it off.</summary>
    public float CompressorGain { get; set; }

    /// <summary>In decibels: how far it steps back for others.</summary>
    internal float Aside { get; set; }

    internal float[] Block { get; } = new float[Mixer.BlockFrames * 2];
    internal bool IsSilent => Volume <= Silence;

    /// <summary>Adds what was collected since the last time to the whole.</summary>
    internal void AddTo(Span<float> whole)
    {
        Span<float> own = Block.AsSpan(0, whole.Length);
        low.Apply(own, LowPass);
        high.Apply(own, HighPass);
        compressor.Apply(own, CompressorGain);

        float aim = IsSilent ? 0 : Mixer.FromDecibels(Volume + Aside), now = level ?? aim, step = (aim - now) / (whole.Length / 2);
        for (int i = 0; i < whole.Length; i += 2, now += step)
        {
            whole[i] += own[i] * now;
            whole[i + 1] += own[i + 1] * now;
        }
        level = aim;
        own.Clear();
    }
}
