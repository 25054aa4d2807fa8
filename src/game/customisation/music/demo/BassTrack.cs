/*
 * Computes a falling, fading beat twice a second and writes it as a mono WAV file of 16-bit
 * samples. The samples are finished before the file is begun, because the header states their size
 * ahead of them.
 */
using System.Text;

namespace Kestrum;

/// <summary>A tune of nothing but beats, written to a file for demos and tests: what it does to a car is easy to tell.</summary>
static class BassTrack
{
    const int Rate = 44100;
    const float SecondsPerBeat = 0.5f;

    public static void Write(string file, float seconds)
    {
        var samples = new short[(int)(seconds * Rate)];
        double phase = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            float t = i / (float)Rate % SecondsPerBeat, fade = MathF.Exp(-t * 9);
            // The pitch falls from 178 towards 48 Hz within each beat, so the phase is summed up
            // sample by sample; that keeps the wave unbroken.
            phase += (48 + 130 * MathF.Exp(-t * 38)) / Rate;
            float knock = MathF.Exp(-t * 90) * MathF.Sin(t * 2 * MathF.PI * 900);
            // Both sounds together could reach 1.16, which would overflow a short without the
            // clamp.
            samples[i] = (short)(short.MaxValue * Math.Clamp(0.86f * fade * (float)Math.Sin(phase * Math.Tau) + 0.3f * knock, -1, 1));
        }

        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var writer = new BinaryWriter(File.Create(file), Encoding.ASCII);
        int bytes = samples.Length * sizeof(short);
        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * sizeof(short));
        writer.Write((short)sizeof(short));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        foreach (short sample in samples) writer.Write(sample);
    }
}
