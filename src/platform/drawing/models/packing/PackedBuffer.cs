using System.Text.Json.Nodes;

namespace Kestrum.Platform;

/// <summary>Many runs of bytes one after the other, kind by kind, so that a file needs few notes about them.</summary>
sealed class PackedBuffer
{
    readonly Dictionary<PackedBytes, (int View, int Offset)> places = [];
    readonly List<(int Start, int Length, PackedKind Kind)> views = [];

    public PackedBuffer(IEnumerable<PackedBytes> pieces)
    {
        var bytes = new List<byte>();
        foreach (IGrouping<PackedKind, PackedBytes> kind in pieces.Distinct().GroupBy(piece => piece.Kind).OrderBy(kind => kind.Key.Target).ThenBy(kind => kind.Key.Step))
        {
            int start = Align();
            foreach (PackedBytes piece in kind)
            {
                // A picture is known by its view alone.
                if (kind.Key == PackedKind.Picture && bytes.Count > start) End();
                places[piece] = (views.Count, bytes.Count - start);
                bytes.AddRange(piece.Bytes);
            }
            End();

            void End()
            {
                views.Add((start, bytes.Count - start, kind.Key));
                start = Align();
            }
        }
        Align();
        Bytes = [.. bytes];

        int Align()
        {
            while (bytes.Count % 4 != 0) bytes.Add(0);
            return bytes.Count;
        }
    }

    /// <summary>One that lies beside files already, with what these know of it.</summary>
    public PackedBuffer(byte[] bytes, IEnumerable<(JsonNode View, int Offset, PackedBytes Piece)> known)
    {
        Bytes = bytes;
        foreach ((JsonNode notes, int offset, PackedBytes piece) in known)
        {
            (int, int, PackedKind) view = ((int?)notes["byteOffset"] ?? 0, (int)notes["byteLength"]!, piece.Kind);
            if (!views.Contains(view)) views.Add(view);
            places[piece] = (views.IndexOf(view), offset);
        }
    }

    public byte[] Bytes { get; }

    public (int View, int Offset)? PlaceOf(PackedBytes piece) => places.TryGetValue(piece, out var place) ? place : null;

    /// <summary>The notes that lead to one of the views.</summary>
    public JsonObject Describe(int view, int buffer)
    {
        (int start, int length, PackedKind kind) = views[view];
        JsonObject notes = new() { ["buffer"] = buffer, ["byteOffset"] = start, ["byteLength"] = length };
        if (kind.Target == PackedKind.Corners) notes["byteStride"] = kind.Step;
        if (kind.Target != 0) notes["target"] = kind.Target;
        return notes;
    }
}
