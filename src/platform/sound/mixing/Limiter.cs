namespace Kestrum.Platform;

/// <summary>The last step: many loud things at once are turned down together for a moment, instead of crackling.</summary>
sealed class Limiter
{
    const float Highest = 0.95f;
    static readonly float Release = 1 - MathF.Exp(-1 / (0.2f * Mixer.Rate));

    float share = 1;

    public void Apply(Span<float> block)
    {
        for (int i = 0; i < block.Length; i += 2)
        {
            float height = MathF.Max(MathF.Abs(block[i]), MathF.Abs(block[i + 1]));
            share += (1 - share) * Release;
            if (height * share > Highest) share = Highest / height;
            block[i] *= share;
            block[i + 1] *= share;
        }
    }
}
