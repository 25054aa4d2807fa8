/*
 * Builds .wav files in memory, so that tests know exactly what should be heard: Of gives Write a
 * sine, and Write puts 16-bit mono samples behind a 44-byte header.
 */
using System.Text;

namespace Kestrum.Tests;

/// <summary>A .wav file with one even tone, or with any other wave.</summary>
static class Tone
{
    const int Rate = 44100;

    public static byte[] Of(float hertz, float seconds, float height = 0.5f) => Write(seconds, at => height * MathF.Sin(2 * MathF.PI * hertz * at));

    public static byte[] Write(float seconds, Func<float, float> wave)
    {
        int frames = (int)(seconds * Rate);
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Encoding.ASCII.GetBytes("RIFF"));
        // The size leaves out the first 8 bytes: one second has 88200 bytes of samples, so 88236
        // stands here and the file has 88244.
        writer.Write(36 + frames * 2);
        writer.Write(Encoding.ASCII.GetBytes("WAVEfmt "));
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write(Encoding.ASCII.GetBytes("data"));
        writer.Write(frames * 2);
        // The wave has to stay within -1 and 1 to fit a short.
        for (int i = 0; i < frames; i++) writer.Write((short)(wave(i / (float)Rate) * 32767));
        writer.Flush();
        return stream.ToArray();
    }
}
