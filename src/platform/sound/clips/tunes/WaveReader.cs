/*
 * Reads uncompressed numbers straight from the file and turns them into floats, whole ones into
 * the range from -1 to 1. The constructor walks from chunk to chunk, takes the format from "fmt "
 * and stops at "data", whose start and length Read and Seek build on. Where reading stands is kept
 * only in the position of the file.
 */
using System.Buffers.Binary;

namespace Kestrum.Platform;

/// <summary>Numbers as they are, whole ones of one to four bytes or floating ones.</summary>
sealed class WaveReader : TuneReader
{
    const int Whole = 1, Floating = 3, Extended = 0xfffe;

    readonly FileStream file;
    readonly byte[] piece = new byte[1 << 14];
    readonly long start;
    readonly int bytes;
    readonly bool isFloating;

    public WaveReader(string path)
    {
        file = File.OpenRead(path);
        try
        {
            // Eight bytes of name and size, then as much of the format as is needed: the last two
            // hold the real kind when the first says Extended.
            Span<byte> part = stackalloc byte[34];
            for (long at = 12; at + 8 <= file.Length;)
            {
                file.Position = at;
                file.ReadAtLeast(part, part.Length, throwOnEndOfStream: false);
                uint size = BinaryPrimitives.ReadUInt32LittleEndian(part[4..]);
                if (part.StartsWith("fmt "u8))
                {
                    int kind = BinaryPrimitives.ReadUInt16LittleEndian(part[8..]);
                    if (kind == Extended) kind = BinaryPrimitives.ReadUInt16LittleEndian(part[32..]);
                    (Channels, Rate, bytes) = (BinaryPrimitives.ReadUInt16LittleEndian(part[10..]), BinaryPrimitives.ReadInt32LittleEndian(part[12..]), BinaryPrimitives.ReadUInt16LittleEndian(part[22..]) / 8);
                    isFloating = kind == Floating;
                    if (kind is not (Whole or Floating) || bytes is < 1 or > 4 || isFloating && bytes != 4) throw new NotSupportedException($"{path} is packed in a way that only few programs know");
                }
                if (part.StartsWith("data"u8))
                {
                    start = at + 8;
                    // The size in the header may promise more than the file holds. The format must
                    // be known by now, as it gives the bytes of a frame.
                    Frames = Math.Min(size, file.Length - start) / (bytes * Channels);
                    Seek(0);
                    return;
                }
                // Chunks are padded to an even length: one of 7 bytes takes 8 + 7 + 1 = 16.
                at += 8 + size + (size & 1);
            }
            throw new FormatException($"{path} has no sound in it");
        }
        catch
        {
            // Whoever called gets no reader to dispose when the constructor throws, so the file is
            // closed here.
            file.Dispose();
            throw;
        }
    }

    public override int Read(Span<float> samples)
    {
        // Stops at the end of the sound, as other chunks may follow it. There it comes to 0, which
        // StreamedSamples takes for the end.
        int wanted = (int)Math.Min(Math.Min(samples.Length, piece.Length / bytes), (start + Frames * Channels * bytes - file.Position) / bytes);
        int read = file.ReadAtLeast(piece.AsSpan(0, wanted * bytes), wanted * bytes, throwOnEndOfStream: false) / bytes;
        for (int i = 0; i < read; i++)
        {
            ReadOnlySpan<byte> one = piece.AsSpan(i * bytes, bytes);
            // Single bytes are unsigned with silence at 128. Three bytes are moved to the top of
            // an int, so that the sign falls into place: 00 00 40 gives 0.5.
            samples[i] = bytes switch
            {
                1 => (one[0] - 128) / 128f,
                2 => BinaryPrimitives.ReadInt16LittleEndian(one) / 32768f,
                3 => (one[0] << 8 | one[1] << 16 | one[2] << 24) / 2147483648f,
                _ => isFloating ? BinaryPrimitives.ReadSingleLittleEndian(one) : BinaryPrimitives.ReadInt32LittleEndian(one) / 2147483648f,
            };
        }
        return read;
    }

    public override void Seek(long frame) => file.Position = start + frame * Channels * bytes;
    public override void Dispose() => file.Dispose();
}
