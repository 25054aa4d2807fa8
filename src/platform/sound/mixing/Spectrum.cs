using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Takes a moment of a clip apart into its tones.</summary>
sealed class Spectrum
{
    // A twentieth of a second: long enough to tell a bass drum from a bass, short enough to follow a beat.
    const int Window = 2048;

    // With it the sum of the lowest 16 of 128 bands stays between 0.3 and 0.9 for ordinary bass.
    const float Scale = 0.8f;

    static readonly float[] hann = [.. Enumerable.Range(0, Window).Select(i => 0.5f - 0.5f * MathF.Cos(2 * MathF.PI * i / Window))];
    static readonly Complex[] turns = [.. Enumerable.Range(0, Window / 2).Select(i => Complex.FromPolarCoordinates(1, -2 * Math.PI * i / Window))];

    readonly Complex[] values = new Complex[Window];

    public void Read(SoundClip clip, double seconds, float volume, Span<float> bands)
    {
        bands.Clear();
        clip.Prepare();
        if (clip.Samples is not { } samples || bands.Length == 0) return;

        long first = (long)(seconds * samples.Rate) - Window / 2;
        for (int i = 0; i < Window; i++) values[Swapped(i)] = samples.Exactly(first + i, 0) * hann[i];
        Transform();

        int width = Math.Max(Window / 2 / bands.Length, 1);
        for (int band = 0; band < bands.Length; band++)
        {
            double power = 0;
            for (int i = band * width; i < Math.Min((band + 1) * width, Window / 2); i++) power += values[i].Real * values[i].Real + values[i].Imaginary * values[i].Imaginary;
            bands[band] = (float)Math.Sqrt(power) * (4f / Window) * Scale * volume;
        }
    }

    static int Swapped(int i)
    {
        int swapped = 0;
        for (int bit = 1; bit < Window; bit <<= 1) swapped = swapped << 1 | ((i & bit) != 0 ? 1 : 0);
        return swapped;
    }

    void Transform()
    {
        for (int half = 1; half < Window; half *= 2)
            for (int start = 0; start < Window; start += half * 2)
                for (int i = 0; i < half; i++)
                {
                    Complex a = values[start + i], b = values[start + i + half] * turns[i * (Window / 2 / half)];
                    (values[start + i], values[start + i + half]) = (a + b, a - b);
                }
    }
}
