using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>Writes what would come out of the loudspeakers into a .wav file, in step with the frames and not with the wall clock.</summary>
public sealed class SoundRecording : IDisposable
{
    const int HeaderBytes = 44, Channels = 2, FrameBytes = Channels * sizeof(short);

    readonly Stage stage;
    readonly FileStream file;
    readonly float[] block = new float[Mixer.Rate];
    readonly short[] written = new short[Mixer.Rate];
    double framesDue;

    /// <summary>Begin before the window shows the stage: it then leaves the machine's own loudspeakers alone.</summary>
    public SoundRecording(Stage stage, string path)
    {
        this.stage = stage;
        file = File.Create(path);
        file.Write(new byte[HeaderBytes]);
        stage.Mixer.HasSpeaker = true;
        stage.On(Phase.Draw, _ => Record());
    }

    public void Dispose()
    {
        int bytes = (int)file.Length - HeaderBytes;
        file.Position = 0;
        using var header = new BinaryWriter(file);
        header.Write("RIFF"u8);
        header.Write(HeaderBytes - 8 + bytes);
        header.Write("WAVEfmt "u8);
        header.Write(16);
        header.Write((short)1);
        header.Write((short)Channels);
        header.Write(Mixer.Rate);
        header.Write(Mixer.Rate * FrameBytes);
        header.Write((short)FrameBytes);
        header.Write((short)16);
        header.Write("data"u8);
        header.Write(bytes);
    }

    void Record()
    {
        if (!file.CanWrite) return;
        framesDue += stage.Clock.RealFrameSeconds * (double)Mixer.Rate;
        int frames = Math.Min((int)framesDue, block.Length / Channels);
        framesDue -= frames;
        Span<float> heard = block.AsSpan(0, frames * Channels);
        stage.Mixer.Mix(heard);
        for (int i = 0; i < heard.Length; i++) written[i] = (short)(Math.Clamp(heard[i], -1, 1) * short.MaxValue);
        file.Write(MemoryMarshal.AsBytes(written.AsSpan(0, heard.Length)));
    }
}
