namespace Kestrum.Platform;

/// <summary>
/// A tune of which only the next seconds are decoded, by a thread of its own. The beginning stays, so that it can begin, and
/// begin again, at once.
/// </summary>
sealed class StreamedSamples : Samples
{
    const int Ring = 1 << 18, Ahead = Ring / 2, Behind = Ring / 8; // frames; at a usual rate the ring holds six seconds
    const int Piece = 4096, PauseMilliseconds = 15;

    readonly TuneReader file;
    readonly short[] ring, head;
    readonly float[] piece;
    long from, to, wanted;
    int frames;
    volatile bool isStopped;

    public StreamedSamples(TuneReader file)
    {
        this.file = file;
        (Channels, Rate, frames) = (file.Channels, file.Rate, (int)Math.Min(file.Frames, int.MaxValue));
        (ring, head, piece) = (new short[Ring * Channels], new short[Rate * Channels], new float[Piece * Channels]);
        while (to < Rate && ReadPiece()) { }
        Array.Copy(ring, head, head.Length);
        new Thread(Decode) { IsBackground = true, Name = "tune", Priority = ThreadPriority.AboveNormal }.Start();
    }

    public override int Channels { get; }
    public override int Rate { get; }
    public override int Frames => frames;

    /// <summary>Null when there is no sound in it.</summary>
    public static ClipLength? LengthOf(string path, TuneKind kind)
    {
        using TuneReader file = TuneReader.Open(path, kind);
        Span<float> first = stackalloc float[1152 * 2];
        return file.Channels is 1 or 2 && file.Rate is > 0 and <= Ring && file.Read(first) > 0 ? new ClipLength(file.Rate, file.Frames) : null;
    }

    public override void Stop() => isStopped = true;

    public override float At(double place, int channel, bool loops)
    {
        int frame = (int)place;
        Volatile.Write(ref wanted, frame);
        return Between(Stored(frame - 1, channel), Stored(frame, channel), Stored(frame + 1, channel), Stored(frame + 2, channel), (float)(place - frame));
    }

    /// <summary>Where nobody hears it, whoever looks at its tones still moves it on.</summary>
    public override float Exactly(long frame, int channel)
    {
        if (frame > 0) Volatile.Write(ref wanted, frame);
        return Stored(frame, channel) * (1f / 32768);
    }

    short Stored(long frame, int channel)
    {
        if (frame >= Volatile.Read(ref from) && frame < Volatile.Read(ref to)) return ring[(frame & Ring - 1) * Channels + channel];
        return frame >= 0 && frame < Rate ? head[frame * Channels + channel] : (short)0;
    }

    void Decode()
    {
        using (file)
            while (!isStopped)
            {
                long next = Volatile.Read(ref wanted);
                // Who winds about wants a little of what was before, too; what lies close ahead is reached sooner without a jump.
                if (next < from || next > to + Behind) Seek(Math.Max(next - Behind / 2, 0));
                if (to >= Math.Min(next + Ahead, frames) || !ReadPiece()) Thread.Sleep(PauseMilliseconds);
            }
    }

    void Seek(long frame)
    {
        // Nothing counts as decoded meanwhile.
        Volatile.Write(ref from, long.MaxValue);
        Volatile.Write(ref to, frame);
        Volatile.Write(ref from, frame);
        try
        {
            file.Seek(frame);
        }
        catch (Exception)
        {
            EndAt(frame);
        }
    }

    bool ReadPiece()
    {
        int read;
        try
        {
            read = file.Read(piece) / Channels;
        }
        catch (Exception)
        {
            read = 0;
        }
        if (read <= 0)
        {
            EndAt(to);
            return false;
        }
        Volatile.Write(ref from, Math.Max(from, to + read - Ring + Behind));
        for (int i = 0; i < read * Channels; i++)
            ring[((to + i / Channels) & Ring - 1) * Channels + i % Channels] = (short)(Math.Clamp(piece[i], -1, 1) * short.MaxValue);
        Volatile.Write(ref to, to + read);
        return true;
    }

    /// <summary>A damaged tune is as long as it can be played.</summary>
    void EndAt(long frame) => frames = (int)Math.Min(frames, frame);
}
