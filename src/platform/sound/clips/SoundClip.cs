using Raylib_cs;

namespace Kestrum.Platform;

/// <summary>
/// A sound or a tune: an .ogg, .mp3 or .wav file. It is decoded beside the game when it is first heard, so a tune may begin
/// a moment late, but no frame waits for it.
/// </summary>
public sealed class SoundClip : Asset
{
    // Tunes take ten megabytes a minute and more; small sounds are worth keeping.
    const float LongestKept = 20, LongestWhole = 60;

    readonly string file;
    readonly TuneKind kind;
    readonly Lock gate = new();
    ClipLength? length;
    Task? decoding;
    int users;
    bool isLoop;

    SoundClip(string file, TuneKind kind = TuneKind.OfTheGame) => (this.file, this.kind) = (file, kind);

    /// <summary>Also finds out how long it is: the moment in which something crashes is a bad one to read a file.</summary>
    public static SoundClip Load(string file)
    {
        ClipLength? length = ClipLength.Read(file);
        bool isTune = length is { } known && known.Frames > LongestWhole * known.Rate && file.EndsWith(".ogg", StringComparison.OrdinalIgnoreCase);
        return new SoundClip(file, isTune ? TuneKind.Ogg : TuneKind.OfTheGame) { length = length };
    }

    /// <summary>
    /// A file from anywhere on the machine, told by what is in it and not by its name. Null when it is no tune that can be
    /// played. May be called beside the game.
    /// </summary>
    public static SoundClip? OpenTune(string file)
    {
        try
        {
            TuneKind kind = TuneKinds.Of(file);
            return kind != TuneKind.None && StreamedSamples.LengthOf(file, kind) is { Frames: > 0 } length ? new SoundClip(file, kind) { length = length } : null;
        }
        catch (Exception)
        {
            // Nobody knows all the ways in which decoders stumble over a damaged file.
            return null;
        }
    }

    /// <summary>By its first bytes; whether the rest can be played, <see cref="OpenTune"/> finds out.</summary>
    public static bool LooksLikeTune(string file)
    {
        try
        {
            return TuneKinds.Of(file) != TuneKind.None;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Known without decoding, except for .mp3 files.</summary>
    public float Seconds => Length.Frames / (float)Length.Rate;

    /// <summary>Why it stays silent; null when all is well.</summary>
    internal string? Failure { get; private set; }

    /// <summary>Null until they are decoded.</summary>
    internal Samples? Samples { get; private set; }

    internal ClipLength Length => length ??= ClipLength.Read(file) ?? Decoded();

    /// <summary>Begins to decode it, if nobody has.</summary>
    internal void Prepare()
    {
        lock (gate)
            if (Samples == null && Failure == null) decoding ??= Task.Run(Decode);
    }

    /// <summary>Its end and its beginning are made to meet: packing them in a file leaves a step, and every step ticks.</summary>
    internal void PrepareAsLoop()
    {
        isLoop = true;
        Prepare();
    }

    /// <summary>What to play now: a tune is decoded only around one place, so whoever else plays it gets his own.</summary>
    internal SoundClip ForNextUser() => users > 0 && kind != TuneKind.OfTheGame ? new SoundClip(file, kind) { length = length } : this;

    internal void AddUser() => users++;

    internal void RemoveUser()
    {
        if (--users > 0 || Samples == null || Seconds <= LongestKept && kind == TuneKind.OfTheGame) return;
        lock (gate)
        {
            Samples.Stop();
            (Samples, decoding) = (null, null);
        }
    }

    internal override void ReadWhole()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error); // or it tells of every file; a window would have done it
        DecodeWhole();
        if (Failure != null) throw new ContentException(Failure);
        if (file.EndsWith(".ogg", StringComparison.OrdinalIgnoreCase) && ClipLength.Read(file) == null) throw new ContentException($"{file} ends too early; save it again");
    }

    /// <summary>What plays it goes on with the new one.</summary>
    internal override void Reload()
    {
        lock (gate)
        {
            (length, Failure) = (null, null);
            if (Samples != null) decoding = Task.Run(Decode);
        }
    }

    ClipLength Decoded()
    {
        if (Samples == null) Decode();
        return Samples is { } samples ? new ClipLength(samples.Rate, samples.Frames) : new ClipLength(1, 0);
    }

    void Decode()
    {
        try
        {
            if (kind == TuneKind.OfTheGame) DecodeWhole();
            else
            {
                var own = new StreamedSamples(TuneReader.Open(file, kind));
                string guests = System.IO.Path.ChangeExtension(file, ".guests.ogg");
                Samples = File.Exists(guests) ? new SamplesWithGuests(own, new StreamedSamples(TuneReader.Open(guests, TuneKind.Ogg))) : own;
            }
        }
        catch (Exception exception) when (kind != TuneKind.OfTheGame)
        {
            Failure = $"{file} cannot be read any longer: {exception.Message}";
        }
    }

    unsafe void DecodeWhole()
    {
        Wave wave = Raylib.LoadWave(file);
        try
        {
            if (wave.Data == null || wave.SampleCount == 0 || wave.SampleSize is not (8 or 16 or 32)) Failure = $"{file} is no sound that can be read; save it as .ogg, .mp3 or .wav";
            else Samples = WholeSamples.Of(wave, isLoop);
        }
        finally
        {
            Raylib.UnloadWave(wave);
        }
    }
}
