/*
 * Hands out the numbers of a clip as floats, at any place between its frames. WholeSamples.Of
 * turns a decoded wave into 16-bit numbers, makes the ends of a loop meet and keeps everything in
 * memory. Players then ask At for one channel at a time. The channels lie interleaved, so a number
 * stands at frame * channels + channel.
 */
using Raylib_cs;

namespace Kestrum.Platform;

/// <summary>What a clip consists of: as many numbers a second as its rate says, for each channel in turn.</summary>
abstract class Samples
{
    public abstract int Channels { get; }
    public abstract int Rate { get; }
    public abstract int Frames { get; }

    /// <summary>Between two frames, on a smooth line through their neighbours.</summary>
    public abstract float At(double place, int channel, bool loops);

    /// <summary>One number as it is stored, or nothing beyond the ends.</summary>
    public abstract float Exactly(long frame, int channel);

    /// <summary>Nobody needs them any longer.</summary>
    public virtual void Stop() { }

    /// <summary>
    /// A cubic curve that gives b at t = 0 and c at t = 1. Its slope at each is half the difference
    /// of the frames on either side, so one stretch runs into the next without a kink.
    /// </summary>
    protected static float Between(float a, float b, float c, float d, float t)
    {
        float slope = (c - a) * 0.5f, bend = a - 2.5f * b + 2 * c - 0.5f * d, twist = 0.5f * (d - a) + 1.5f * (b - c);
        return (((twist * t + bend) * t + slope) * t + b) * (1f / 32768);
    }
}

/// <summary>All of a clip at once.</summary>
sealed class WholeSamples(short[] values, int channels, int rate) : Samples
{
    const int SeamFrames = 200;

    public override int Channels => channels;
    public override int Rate => rate;
    public override int Frames { get; } = values.Length / channels;

    public static unsafe WholeSamples Of(in Wave wave, bool isLoop)
    {
        int channels = (int)wave.Channels;
        // SampleCount is used as a count of frames, hence the factor.
        var values = new short[wave.SampleCount * channels];
        for (int i = 0; i < values.Length; i++)
            values[i] = wave.SampleSize switch
            {
                8 => (short)((((byte*)wave.Data)[i] - 128) << 8),
                16 => ((short*)wave.Data)[i],
                _ => (short)(Math.Clamp(((float*)wave.Data)[i], -1, 1) * short.MaxValue),
            };
        if (isLoop) Close(values, channels);
        return new WholeSamples(values, channels, (int)wave.SampleRate);
    }

    public override float At(double place, int channel, bool loops)
    {
        int frame = (int)place;
        float t = (float)(place - frame), a, b, c, d;
        if (frame > 0 && frame < Frames - 2)
        {
            int i = frame * channels + channel;
            (a, b, c, d) = (values[i - channels], values[i], values[i + channels], values[i + 2 * channels]);
        }
        else (a, b, c, d) = (AtEdge(frame - 1), AtEdge(frame), AtEdge(frame + 1), AtEdge(frame + 2));

        return Between(a, b, c, d, t);

        float AtEdge(int wanted)
        {
            // Adding Frames first keeps the remainder from being negative: -1 becomes the last
            // frame. Without a loop, what lies outside counts as silence.
            if (loops) wanted = (wanted + Frames) % Frames;
            return wanted >= 0 && wanted < Frames ? values[wanted * channels + channel] : 0;
        }
    }

    public override float Exactly(long frame, int channel) => frame >= 0 && frame < Frames ? values[frame * channels + channel] * (1f / 32768) : 0;

    /// <summary>Bends both ends of a loop towards each other.</summary>
    static void Close(short[] values, int channels)
    {
        // No more than half the clip, so the two bent ends cannot overlap.
        int bent = Math.Min(SeamFrames, values.Length / channels / 2);
        for (int channel = 0; bent > 1 && channel < channels; channel++)
        {
            int last = values.Length - channels + channel;
            float slope = (values[last] - values[last - channels] + values[channel + channels] - values[channel]) / 2f;
            // How far the seam jumps beyond the usual slope. With 90, 100 at the end and 140, 150
            // at the beginning, slope is 10 and step 30: the first falls to 125, the last rises to
            // 115, and 10 is left between them.
            float step = values[channel] - values[last] - slope;
            for (int i = 0; i < bent; i++)
            {
                // Squared, so that the shift fades out gently: halfway along only a quarter of it
                // is left.
                float share = 1 - i / (float)bent, shift = step / 2 * share * share;
                values[i * channels + channel] = Shifted(values[i * channels + channel], -shift);
                values[last - i * channels] = Shifted(values[last - i * channels], shift);
            }
        }

        static short Shifted(short value, float by) => (short)Math.Clamp(value + by, short.MinValue, short.MaxValue);
    }
}
