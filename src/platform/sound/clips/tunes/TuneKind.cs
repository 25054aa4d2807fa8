namespace Kestrum.Platform;

/// <summary>How a tune is packed. Those that players bring along are opened by what is in them.</summary>
enum TuneKind { None, OfTheGame, Mp3, Ogg, Wave }

static class TuneKinds
{
    const int Tag = 10;

    public static TuneKind Of(string file)
    {
        using FileStream stream = File.OpenRead(file);
        Span<byte> head = stackalloc byte[36];
        if (stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length) return TuneKind.None;
        if (head.StartsWith("RIFF"u8)) return head.Slice(8, 4).SequenceEqual("WAVE"u8) ? TuneKind.Wave : TuneKind.None;
        if (head.StartsWith("OggS"u8)) return head.Slice(29, 6).SequenceEqual("vorbis"u8) ? TuneKind.Ogg : TuneKind.None;
        if (head.StartsWith("ID3"u8))
        {
            // Covers and texts come first, as long as these seven-bit numbers say.
            stream.Position = Tag + (head[6] << 21 | head[7] << 14 | head[8] << 7 | head[9]);
            return StartsFrame(stream) ? TuneKind.Mp3 : TuneKind.None;
        }
        stream.Position = 0;
        return StartsFrame(stream) ? TuneKind.Mp3 : TuneKind.None;
    }

    /// <summary>Some leave room before the first one.</summary>
    static bool StartsFrame(FileStream stream)
    {
        Span<byte> next = stackalloc byte[4096];
        next = next[..stream.ReadAtLeast(next, next.Length, throwOnEndOfStream: false)];
        int first = next.IndexOfAnyExcept((byte)0);
        // All eleven bits of the mark, layer three, and a rate that exists.
        return first >= 0 && first + 3 < next.Length && next[first] == 0xff && (next[first + 1] & 0xe6) == 0xe2 && (next[first + 1] & 0x18) != 0x08
            && next[first + 2] >> 4 is not (0 or 15) && (next[first + 2] & 0x0c) != 0x0c;
    }
}
