using System.Buffers.Binary;

namespace Kestrum.Platform;

/// <summary>How long a clip is, as the first and last bytes of its file tell.</summary>
readonly record struct ClipLength(int Rate, long Frames)
{
    // The second is larger than any page of an .ogg file, the first than most.
    const int ShortTail = 8192, LongTail = 65536;

    // In the header of a page: the last one of the sound.
    const int EndsSound = 4;

    /// <summary>Null when only decoding tells.</summary>
    public static ClipLength? Read(string file)
    {
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0);
        Span<byte> head = stackalloc byte[48];
        if (stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length) return null;
        if (head.StartsWith("OggS"u8) && head.Slice(29, 6).SequenceEqual("vorbis"u8))
        {
            int rate = BinaryPrimitives.ReadInt32LittleEndian(head[40..]);
            return ReadOgg(stream, rate, stackalloc byte[ShortTail]) ?? ReadOgg(stream, rate, new byte[LongTail]);
        }
        return head.StartsWith("RIFF"u8) ? ReadWave(stream) : null;
    }

    static ClipLength? ReadOgg(FileStream stream, int rate, Span<byte> tail)
    {
        tail = tail[..(int)Math.Min(tail.Length, stream.Length)];
        stream.Seek(-tail.Length, SeekOrigin.End);
        stream.ReadExactly(tail);
        int last = tail.LastIndexOf("OggS"u8);
        return last < 0 || last + 14 > tail.Length || rate <= 0 || (tail[last + 5] & EndsSound) == 0 ? null : new ClipLength(rate, BinaryPrimitives.ReadInt64LittleEndian(tail[(last + 6)..]));
    }

    static ClipLength? ReadWave(FileStream stream)
    {
        Span<byte> part = stackalloc byte[24];
        int rate = 0, frame = 0;
        for (long at = 12; at + 8 <= stream.Length;)
        {
            stream.Position = at;
            stream.ReadAtLeast(part, part.Length, throwOnEndOfStream: false);
            uint size = BinaryPrimitives.ReadUInt32LittleEndian(part[4..]);
            if (part.StartsWith("fmt "u8)) (rate, frame) = (BinaryPrimitives.ReadInt32LittleEndian(part[12..]), BinaryPrimitives.ReadInt16LittleEndian(part[20..]));
            if (part.StartsWith("data"u8)) return rate > 0 && frame > 0 ? new ClipLength(rate, Math.Min(size, stream.Length - at - 8) / frame) : null;
            at += 8 + size + (size & 1);
        }
        return null;
    }
}
