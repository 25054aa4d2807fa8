using NLayer;
using NVorbis;

namespace Kestrum.Platform;

/// <summary>Decodes a tune piece by piece. On damaged files it may throw anything.</summary>
abstract class TuneReader : IDisposable
{
    public int Channels { get; protected init; }
    public int Rate { get; protected init; }
    public long Frames { get; protected init; }

    public static TuneReader Open(string file, TuneKind kind) => kind switch
    {
        TuneKind.Mp3 => new Mp3Reader(file),
        TuneKind.Ogg => new OggReader(file),
        _ => new WaveReader(file),
    };

    /// <summary>Fills it from where the last call ended, for each channel in turn; returns how many numbers there were.</summary>
    public abstract int Read(Span<float> samples);
    public abstract void Seek(long frame);
    public abstract void Dispose();
}

sealed class Mp3Reader : TuneReader
{
    readonly MpegFile file;

    public Mp3Reader(string path)
    {
        file = new MpegFile(path);
        (Channels, Rate) = (file.Channels, file.SampleRate);
        Frames = file.Length / sizeof(float) / Channels;
    }

    public override int Read(Span<float> samples) => file.ReadSamples(samples);
    public override void Seek(long frame) => file.Position = frame * sizeof(float) * Channels;
    public override void Dispose() => file.Dispose();
}

sealed class OggReader : TuneReader
{
    readonly VorbisReader file;

    public OggReader(string path)
    {
        file = new VorbisReader(path);
        (Channels, Rate, Frames) = (file.Channels, file.SampleRate, file.TotalSamples);
    }

    public override int Read(Span<float> samples) => file.ReadSamples(samples);
    public override void Seek(long frame) => file.SeekTo(frame);
    public override void Dispose() => file.Dispose();
}
