/*
 * Turns the notes and buffers of a model file into smaller runs of bytes and writes them back. The
 * constructor does the packing: it reads the old lists through "before" and "views", puts new ones
 * into "lists", and remembers in "pointers" which notes need which bytes. Places are still unknown
 * then, so that the caller can compare the Pieces of several models and build a shared buffer
 * first. Write comes last, splits the pieces between that buffer and the file's own, and fills in
 * the places. The notes of the GlbFile are changed in place, so between the two steps they don't
 * describe a readable file.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;

namespace Kestrum.Platform;

/// <summary>The content of one model file, packed: its notes, and the runs of bytes that they need.</summary>
sealed class PackedModel
{
    const int SignedBytes = 5120, Bytes = 5121, SignedShorts = 5122, Shorts = 5123, Numbers = 5125, Floats = 5126;
    const string Quantized = "KHR_mesh_quantization";

    // Surfaces smoother than this show what they mirror, and with it each step between two directions.
    const float Smooth = 0.45f;

    readonly GlbFile file;
    readonly JsonNode? before, views;
    /// <summary>
    /// These are the very objects that stand in the tree or in "lists", not copies, so what Write
    /// sets in them reaches the file.
    /// </summary>
    readonly List<(JsonObject Notes, PackedBytes Bytes)> pointers = [];
    readonly JsonArray lists = [];
    /// <summary>
    /// Leads from the number of an old list to its new one, so that a list used by several samplers
    /// or skins is stored once.
    /// </summary>
    readonly Dictionary<int, int> kept = [];

    public PackedModel(GlbFile file)
    {
        this.file = file;
        (before, views) = (file.Notes["accessors"], file.Notes["bufferViews"]);
        foreach (JsonNode? image in Many(file.Notes, "images"))
            pointers.Add((image!.AsObject(), new PackedBytes(PackedKind.Picture, BytesOf(views![(int)image["bufferView"]!]!).ToArray())));
        // Parts that use the same lists and material are packed once. The material belongs to the
        // key because the order of triangles and the precision of normals depend on it.
        Dictionary<string, JsonNode> known = [];
        foreach (JsonNode? part in Many(file.Notes, "meshes").SelectMany(mesh => Many(mesh!, "primitives")))
        {
            string written = $"{part!["attributes"]!.ToJsonString()} {part["indices"]} {part["material"]}";
            // The twin has its new numbers already. They are cloned because a JSON node can have
            // only one parent.
            if (known.TryGetValue(written, out JsonNode? twin)) (part["attributes"], part["indices"]) = (twin["attributes"]!.DeepClone(), twin["indices"]!.DeepClone());
            else Pack(known[written] = part);
        }
        foreach (JsonNode? skin in Many(file.Notes, "skins")) Keep(skin!, "inverseBindMatrices");
        foreach (JsonNode? sampler in Many(file.Notes, "animations").SelectMany(animation => Many(animation!, "samplers")))
        {
            Keep(sampler!, "input");
            Keep(sampler!, "output");
        }
        // Only now may the old lists go from the tree: Pack and Keep look them up by their old
        // numbers, through "before".
        file.Notes["accessors"] = lists;
    }

    public GlbFile File => file;
    /// <summary>
    /// Equal pieces can come more than once, one for each pointer.
    /// </summary>
    public IEnumerable<PackedBytes> Pieces => pointers.Select(pointer => pointer.Bytes);

    /// <summary>Nobody else writes directions in so few bits.</summary>
    public static bool IsPacked(GlbFile file) => file.Notes["extensionsUsed"]?.AsArray().Any(name => (string)name! == Quantized) == true || Many(file.Notes, "meshes").Count == 0;

    /// <summary>What a packed file has in the shared one: the view there, and where in it.</summary>
    public static IEnumerable<(JsonNode View, int Offset, PackedBytes Piece)> SharedBy(GlbFile file)
    {
        // The pieces must come out with the same kind and bytes as the constructor would make
        // them, or PlaceOf wouldn't find them again for a new model.
        foreach (JsonNode? notes in Many(file.Notes, "images").Concat(Many(file.Notes, "accessors")))
        {
            JsonNode view = file.Notes["bufferViews"]![(int)notes!["bufferView"]!]!;
            if ((int)view["buffer"]! != 1) continue;
            int target = (int?)view["target"] ?? 0, offset = (int?)notes["byteOffset"] ?? 0, length = (int)view["byteLength"]!;
            PackedKind kind = PackedKind.Picture;
            // Only lists have a component type; a picture takes its whole view.
            if (notes["componentType"] is { } type)
            {
                // For corners the step is the whole stride, padding included; otherwise it is the
                // size of one number.
                int step = target == PackedKind.Corners ? (int)view["byteStride"]! : (int)type switch { Bytes => 1, Shorts => 2, _ => 4 };
                kind = new PackedKind(target, step);
                // Lists without a target count single numbers, so their width comes in: 5 matrices
                // take 5 * 4 * 16 = 320 bytes, while 10 corners with a stride of 12 take 120.
                length = (int)notes["count"]! * step * (target == 0 ? WidthOf(notes) : 1);
            }
            yield return (view, offset, new PackedBytes(kind, file.Buffers[1].AsSpan(((int?)view["byteOffset"] ?? 0) + offset, length).ToArray()));
        }
    }

    /// <summary>Without what lies in the shared file.</summary>
    public void Write(PackedBuffer shared, string sharedName)
    {
        PackedBuffer own = new(Pieces.Where(piece => shared.PlaceOf(piece) == null));
        // Leads from a view within one of the two buffers to its number in this file. Shared views
        // that this model doesn't use get no number and no notes.
        Dictionary<(PackedBuffer, int), int> numbers = [];
        JsonArray written = [];
        foreach ((JsonObject notes, PackedBytes piece) in pointers)
        {
            PackedBuffer at = shared.PlaceOf(piece) == null ? own : shared;
            (int view, int offset) = at.PlaceOf(piece)!.Value;
            if (!numbers.TryGetValue((at, view), out int number))
            {
                number = numbers[(at, view)] = written.Count;
                written.Add(at.Describe(view, at == own ? 0 : 1));
            }
            notes["bufferView"] = number;
            // No offset means 0. Old offsets can't linger here, since Pack makes new notes and
            // Keep removes them.
            if (offset > 0) notes["byteOffset"] = offset;
        }
        file.Notes["bufferViews"] = written;
        file.Notes["buffers"] = new JsonArray(new JsonObject { ["byteLength"] = own.Bytes.Length });
        // The shared file becomes buffer 1, the number that SharedBy looks for, and is named only
        // if something here lies in it.
        if (numbers.Keys.Any(key => key.Item1 == shared)) file.Notes["buffers"]!.AsArray().Add(new JsonObject { ["byteLength"] = shared.Bytes.Length, ["uri"] = sharedName });
        file.Write(own.Bytes);
    }

    void Pack(JsonNode part)
    {
        JsonObject attributes = part["attributes"]!.AsObject();
        int[] triangles = TrianglesOf((int)part["indices"]!);
        int corners = (int)before![(int)attributes["POSITION"]!]!["count"]!;
        JsonNode? material = part["material"] is { } number ? file.Notes["materials"]![(int)number] : null;

        // Panes and overlays are drawn one over the other, in the order they came.
        if ((string?)material?["alphaMode"] != "BLEND") triangles = TriangleOrder.For(triangles, corners);
        // From here on the triangles hold new numbers, and "order" tells which old corner each new
        // one was. Corners that no triangle uses drop out.
        int[] order = FirstUses(triangles, corners);

        // A copy, because the loop changes and removes attributes.
        foreach ((string name, JsonNode? list) in attributes.ToArray())
        {
            JsonNode old = before[(int)list!]!;
            int step = (int)old["componentType"]! switch { SignedBytes or Bytes => 1, SignedShorts or Shorts => 2, _ => 4 } * WidthOf(old);
            // Each corner has to begin at a multiple of four bytes: 6 become 8, while 12 stay 12.
            step = step + 3 & ~3;
            byte[] all = CornersOf(old, step), ordered = new byte[order.Length * step];
            for (int i = 0; i < order.Length; i++) all.AsSpan(order[i] * step, step).CopyTo(ordered.AsSpan(i * step));
            JsonObject notes = new() { ["componentType"] = (int)old["componentType"]!, ["count"] = order.Length, ["type"] = (string)old["type"]! };
            if ((bool?)old["normalized"] == true) notes["normalized"] = true;
            // Taken after the reordering, so unused corners don't widen the bounds.
            if (name == "POSITION") (notes["min"], notes["max"]) = BoundsOf(MemoryMarshal.Cast<byte, Vector3>(ordered));
            if ((int)old["componentType"]! == Floats) ordered = Shorten(name, ordered, notes, IsSmooth(material));
            // Colours are multiplied in, and a list of nothing but 255 multiplies by one, so it
            // can go without a change to the picture.
            if (name.StartsWith("COLOR") && !ordered.AsSpan().ContainsAnyExcept((byte)255)) attributes.Remove(name);
            else attributes[name] = Add(notes, new PackedBytes(new PackedKind(PackedKind.Corners, ordered.Length / order.Length), ordered));
        }
        (int kind, byte[] bytes) = order.Length < 256 ? (Bytes, [.. triangles.Select(corner => (byte)corner)])
            : order.Length < 65536 ? (Shorts, MemoryMarshal.AsBytes<ushort>([.. triangles.Select(corner => (ushort)corner)]).ToArray())
            : (Numbers, MemoryMarshal.AsBytes<int>(triangles).ToArray());
        // The width follows the greatest corner number, and the highest value of each width stays
        // unused, as glTF demands: 255 corners end at 254 and fit into bytes, 256 need two bytes
        // each.
        part["indices"] = Add(new JsonObject { ["componentType"] = kind, ["count"] = triangles.Length, ["type"] = "SCALAR" },
            new PackedBytes(new PackedKind(PackedKind.Triangles, bytes.Length / Math.Max(triangles.Length, 1)), bytes));
    }

    /// <summary>Numbers the corners anew in the order in which they are needed, and returns which ones they were.</summary>
    static int[] FirstUses(int[] triangles, int corners)
    {
        // Holds the new number plus one, so that 0 can mean "not met yet". Triangles 7 4 9, 9 4 2
        // become 0 1 2, 2 1 3, and the order is 7 4 9 2.
        int[] numbers = new int[corners];
        List<int> order = new(corners);
        foreach (ref int corner in triangles.AsSpan())
        {
            if (numbers[corner] == 0)
            {
                order.Add(corner);
                numbers[corner] = order.Count;
            }
            corner = numbers[corner] - 1;
        }
        return [.. order];
    }

    /// <summary>In fewer bits, where nobody sees it.</summary>
    byte[] Shorten(string name, byte[] floats, JsonObject notes, bool isSmooth)
    {
        ReadOnlySpan<float> values = MemoryMarshal.Cast<byte, float>(floats);
        if (name.StartsWith("COLOR"))
        {
            Note(Bytes);
            return Each(values, static value => (byte)MathF.Round(Math.Clamp(value, 0, 1) * byte.MaxValue));
        }
        // Normalized shorts reach only from 0 to 1, so coordinates that repeat a picture beyond
        // that stay floats.
        if (name.StartsWith("TEXCOORD") && !values.ContainsAnyExceptInRange(0, 1))
        {
            Note(Shorts);
            return Each(values, static value => (ushort)MathF.Round(value * ushort.MaxValue));
        }
        // Positions, tangents and whatever else comes here keep their floats.
        if (name != "NORMAL") return floats;

        // Plain glTF allows only floats for normals, so a reader must be told. The same name lets
        // IsPacked recognise the file next time.
        file.Notes["extensionsUsed"] = With(file.Notes["extensionsUsed"]);
        file.Notes["extensionsRequired"] = With(file.Notes["extensionsRequired"]);
        Note(isSmooth ? SignedShorts : SignedBytes);
        // Four for each corner, since they have to begin at multiples of four bytes.
        float[] wide = new float[values.Length / 3 * 4];
        // The fourth number stays 0: value 5, the z of the second corner, goes to place 6, and
        // place 7 is left empty. Clamping keeps the product within the range of the smaller type.
        for (int i = 0; i < values.Length; i++) wide[i / 3 * 4 + i % 3] = Math.Clamp(values[i], -1, 1);
        // A corner's 12 bytes become 8 on smooth surfaces and 4 on others.
        return isSmooth ? Each(wide, static value => (short)MathF.Round(value * short.MaxValue)) : Each(wide, static value => (sbyte)MathF.Round(value * sbyte.MaxValue));

        void Note(int kind) => (notes["componentType"], notes["normalized"]) = (kind, true);
        // Runs once for each list of normals, hence Distinct. The names are taken out as strings,
        // since the old nodes belong to the old array.
        static JsonArray With(JsonNode? extensions) => [.. (extensions?.AsArray() ?? []).Select(name => (string)name!).Append(Quantized).Distinct()];
    }

    static byte[] Each<T>(ReadOnlySpan<float> values, Func<float, T> shorten) where T : unmanaged
    {
        var made = new T[values.Length];
        for (int i = 0; i < made.Length; i++) made[i] = shorten(values[i]);
        return MemoryMarshal.AsBytes<T>(made).ToArray();
    }

    /// <summary>
    /// Without a material or a roughness, glTF's default of 1 counts, which isn't smooth. A clear
    /// coat mirrors however rough the surface below it is.
    /// </summary>
    static bool IsSmooth(JsonNode? material) =>
        ((float?)material?["pbrMetallicRoughness"]?["roughnessFactor"] ?? 1) < Smooth || material?["extensions"]?["KHR_materials_clearcoat"] != null;

    static (JsonArray From, JsonArray To) BoundsOf(ReadOnlySpan<Vector3> places)
    {
        Vector3 from = places[0], to = places[0];
        foreach (Vector3 place in places) (from, to) = (Vector3.Min(from, place), Vector3.Max(to, place));
        return (new JsonArray(from.X, from.Y, from.Z), new JsonArray(to.X, to.Y, to.Z));
    }

    int[] TrianglesOf(int list)
    {
        JsonNode notes = before![list]!;
        ReadOnlySpan<byte> bytes = BytesOf(views![(int)notes["bufferView"]!]!)[((int?)notes["byteOffset"] ?? 0)..];
        int count = (int)notes["count"]!;
        return (int)notes["componentType"]! switch
        {
            Bytes => [.. bytes[..count].ToArray().Select(corner => (int)corner)],
            Shorts => [.. MemoryMarshal.Cast<byte, ushort>(bytes)[..count].ToArray().Select(corner => (int)corner)],
            _ => MemoryMarshal.Cast<byte, int>(bytes)[..count].ToArray(),
        };
    }

    byte[] CornersOf(JsonNode notes, int step)
    {
        JsonNode view = views![(int)notes["bufferView"]!]!;
        ReadOnlySpan<byte> bytes = BytesOf(view)[((int?)notes["byteOffset"] ?? 0)..];
        // Corners may lie interleaved with other attributes; the stride then skips those, and
        // without one they follow each other directly.
        int from = (int?)view["byteStride"] ?? step;
        byte[] all = new byte[(int)notes["count"]! * step];
        // The last corner may end before its padding does, so no more is copied than is left.
        for (int i = 0; i < all.Length / step; i++) bytes.Slice(i * from, Math.Min(step, bytes.Length - i * from)).CopyTo(all.AsSpan(i * step));
        return all;
    }

    /// <summary>A list that only changes its place.</summary>
    void Keep(JsonNode of, string name)
    {
        if (of[name] is not { } list) return;
        if (!kept.TryGetValue((int)list, out int number))
        {
            JsonObject notes = before![(int)list]!.DeepClone().AsObject();
            int length = (int)notes["count"]! * WidthOf(notes) * 4;
            // The length above reckons with four bytes for each number, which other types needn't
            // have.
            if ((int)notes["componentType"]! != Floats) throw new ContentException($"{file.Path} has a list of whole numbers as '{name}'; export it as floats");
            // This offset belonged to the old view. The old "bufferView" may stay, as Write
            // replaces it.
            notes.Remove("byteOffset");
            kept[(int)list] = number = Add(notes, new PackedBytes(PackedKind.List, BytesOf(views![(int)before[(int)list]!["bufferView"]!]!).Slice((int?)before[(int)list]!["byteOffset"] ?? 0, length).ToArray()));
        }
        of[name] = number;
    }

    /// <summary>
    /// Returns the number by which the tree refers to the list, which is its place in "lists";
    /// entries must therefore not be moved or removed later.
    /// </summary>
    int Add(JsonObject notes, PackedBytes bytes)
    {
        lists.Add(notes);
        pointers.Add((notes, bytes));
        return lists.Count - 1;
    }

    ReadOnlySpan<byte> BytesOf(JsonNode view) => file.Buffers[(int)view["buffer"]!].AsSpan((int?)view["byteOffset"] ?? 0, (int)view["byteLength"]!);

    /// <summary>
    /// The rest is taken as four wide, such as VEC4.
    /// </summary>
    static int WidthOf(JsonNode list) => (string)list["type"]! switch { "SCALAR" => 1, "VEC2" => 2, "VEC3" => 3, "MAT4" => 16, _ => 4 };
    static JsonArray Many(JsonNode of, string name) => of[name]?.AsArray() ?? [];
}
