using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Takes a moment of a clip apart into its tones.</summary>
sealed class Spectrum
{
    // A twentieth of a second: long enough to tell a bass drum from a bass, short enough to follow a beat.
    const int Window = 2048, Half = Window / 2;

    // With it the sum of the lowest 16 of 128 bands stays between 0.3 and 0.9 for ordinary bass.
    const float Scale = 0.8f;

    static readonly float[] hann = [.. Enumerable.Range(0, Window).Select(i => 0.5f - 0.5f * MathF.Cos(2 * MathF.PI * i / Window))];
    static readonly Complex[] turns = [.. Enumerable.Range(0, Half).Select(i => Complex.FromPolarCoordinates(1, -2 * Math.PI * i / Window))];

    /// <summary>Where each value goes before they are taken apart.</summary>
    static readonly int[] order = [.. Enumerable.Range(0, Half).Select(Swapped)];

    readonly Complex[] values = new Complex[Half];

    public void Read(SoundClip clip, double seconds, float volume, Span<float> bands)
    {
        bands.Clear();
        clip.Prepare();
        if (clip.Samples is not { } samples || bands.Length == 0) return;

        // Two at a time: sound has no second part, so there is room for the next moment.
        long first = (long)(seconds * samples.Rate) - Half;
        for (int i = 0; i < Half; i++) values[order[i]] = new Complex(samples.Exactly(first + 2 * i, 0) * hann[2 * i], samples.Exactly(first + 2 * i + 1, 0) * hann[2 * i + 1]);
        Transform();

        int width = Math.Max(Half / bands.Length, 1);
        for (int band = 0; band < bands.Length; band++)
        {
            double power = 0;
            for (int i = band * width; i < Math.Min((band + 1) * width, Half); i++) power += PowerOf(i);
            bands[band] = (float)Math.Sqrt(power) * (4f / Window) * Scale * volume;
        }
    }

    static int Swapped(int i)
    {
        int swapped = 0;
        for (int bit = 1; bit < Half; bit <<= 1) swapped = swapped << 1 | ((i & bit) != 0 ? 1 : 0);
        return swapped;
    }

    void Transform()
    {
        for (int half = 1; half < Half; half *= 2)
            for (int start = 0; start < Half; start += half * 2)
                for (int i = 0; i < half; i++)
                {
                    Complex a = values[start + i], b = values[start + i + half] * turns[i * (Half / half)];
                    (values[start + i], values[start + i + half]) = (a + b, a - b);
                }
    }

    /// <summary>Of one tone, from both halves of what was mixed.</summary>
    double PowerOf(int tone)
    {
        Complex one = values[tone], other = Complex.Conjugate(values[(Half - tone) % Half]);
        Complex odd = one - other, whole = (one + other + turns[tone] * new Complex(odd.Imaginary, -odd.Real)) * 0.5;
        return whole.Real * whole.Real + whole.Imaginary * whole.Imaginary;
    }
}
