namespace Kestrum.Platform;

/// <summary>Takes away high or low tones, 12 decibels an octave, and slides to a new frequency instead of jumping.</summary>
sealed class Filter(bool isHighPass)
{
    const float Damping = 0.7071f;
    const float Highest = Mixer.Rate * 0.45f;

    // A slide of about a twentieth of a second.
    const float Slide = 0.2f;

    float frequency;
    float left1, left2, right1, right2;

    float Open => isHighPass ? 10 : Highest;

    public void Apply(Span<float> block, float wanted)
    {
        float aim = wanted <= 0 ? Open : Math.Clamp(wanted, 10, Highest);
        if (frequency == 0) frequency = aim;
        frequency *= MathF.Pow(aim / frequency, Slide);
        if (wanted <= 0 && MathF.Abs(frequency / Open - 1) < 0.02f)
        {
            (frequency, left1, left2, right1, right2) = (0, 0, 0, 0, 0);
            return;
        }

        float g = MathF.Tan(MathF.PI * frequency / Mixer.Rate), k = 2 * Damping, a = 1 / (1 + g * (g + k));
        for (int i = 0; i < block.Length; i += 2)
        {
            block[i] = Next(block[i], ref left1, ref left2);
            block[i + 1] = Next(block[i + 1], ref right1, ref right2);
        }

        // A state variable filter: it stays calm while its frequency moves.
        float Next(float input, ref float first, ref float second)
        {
            float above = input - second, band = a * (first + g * above), low = second + g * band;
            (first, second) = (2 * band - first, 2 * low - second);
            return isHighPass ? input - k * band - low : low;
        }
    }
}
