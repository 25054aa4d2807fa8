namespace Kestrum.Platform;

/// <summary>Raises everything and holds back what gets too loud by it: more punch at the same height of the waves.</summary>
sealed class Compressor
{
    const float Threshold = 0.4f, Ratio = 3;
    static readonly float Attack = Share(0.005f), Release = Share(0.15f);

    float height;

    public void Apply(Span<float> block, float gain)
    {
        if (gain <= 0) return;
        float raise = Mixer.FromDecibels(gain);
        for (int i = 0; i < block.Length; i += 2)
        {
            float now = MathF.Max(MathF.Abs(block[i]), MathF.Abs(block[i + 1])) * raise;
            height += (now - height) * (now > height ? Attack : Release);
            float share = raise * (height <= Threshold ? 1 : MathF.Pow(height / Threshold, 1 / Ratio - 1));
            block[i] *= share;
            block[i + 1] *= share;
        }
    }

    static float Share(float seconds) => 1 - MathF.Exp(-1 / (seconds * Mixer.Rate));
}
