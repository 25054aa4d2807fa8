/*
 * Reads a binary glTF file into a JSON tree and its buffers, and writes the tree back to the same
 * path with new bytes. Read splits the file at the length noted in its first chunk and loads
 * buffers with a "uri" from the same folder. A caller changes Notes in place and then calls Write,
 * which takes the bytes as an argument and leaves Buffers as they were read.
 */
using System.Buffers.Binary;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kestrum.Platform;

/// <summary>A binary glTF file as it is written: a tree of notes, and the bytes that they point to.</summary>
sealed class GlbFile
{
    const uint Magic = 0x46546C67, Tree = 0x4E4F534A, Bytes = 0x004E4942;
    static readonly JsonSerializerOptions plain = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public required string Path { get; init; }
    public required JsonObject Notes { get; init; }

    /// <summary>The first lies in the file itself, others beside it.</summary>
    public required byte[][] Buffers { get; init; }

    public static GlbFile Read(string path)
    {
        byte[] all = File.ReadAllBytes(path);
        int length = Number(all, 12), bytes = 20 + length;
        var notes = (JsonObject)JsonNode.Parse(all.AsSpan(20, length))!;
        // A file may end after its notes; its own bytes are then empty.
        byte[] own = bytes + 8 <= all.Length ? all[(bytes + 8)..(bytes + 8 + Number(all, bytes))] : [];
        return new GlbFile
        {
            Path = path,
            Notes = notes,
            Buffers = [.. notes["buffers"]!.AsArray().Select(buffer => (string?)buffer!["uri"] is { } beside ? File.ReadAllBytes(System.IO.Path.Combine(System.IO.Path.GetDirectoryName(path)!, beside)) : own)],
        };
    }

    /// <summary>With these bytes of its own.</summary>
    public void Write(byte[] own)
    {
        byte[] notes = Padded(Encoding.UTF8.GetBytes(Notes.ToJsonString(plain)), (byte)' ');
        own = Padded(own, 0);
        using var writer = new BinaryWriter(File.Create(Path));
        // The whole length counts 12 bytes of header and 8 before each of the two chunks, hence
        // 28.
        foreach (uint number in (uint[])[Magic, 2, (uint)(28 + notes.Length + own.Length), (uint)notes.Length, Tree]) writer.Write(number);
        writer.Write(notes);
        writer.Write((uint)own.Length);
        writer.Write(Bytes);
        writer.Write(own);
    }

    /// <summary>
    /// Chunks must end at multiples of four: for 5 bytes, -5 &amp; 3 adds 3.
    /// </summary>
    static byte[] Padded(byte[] bytes, byte with) => [.. bytes, .. Enumerable.Repeat(with, -bytes.Length & 3)];
    static int Number(byte[] bytes, int at) => BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(at));
}
