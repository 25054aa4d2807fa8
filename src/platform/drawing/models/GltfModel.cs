/*
 * Reads a binary glTF file into nodes, meshes, materials, skins and movements that refer to each
 * other as objects instead of by number. The constructor does the work: ListsOf sorts the JSON by
 * its top-level names, then the lists become objects, those referred to before those that refer to
 * them. GltfPlace reads where views and accessors lie, and from these come GltfNumbers and
 * GltfPicture over slices of the buffers. The slices share the memory of the buffers, which must
 * stay valid and unchanged as long as the model is read.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kestrum.Platform;

/// <summary>
/// What a binary glTF file says, as far as our models go. Its numbers and pictures stay where they lie in the file until somebody reads
/// them: a car has 1,600 lists of numbers, and copies of all of them took longer than the car itself.
/// </summary>
sealed class GltfModel
{
    /// <summary>
    /// The file's own head takes 12 bytes, then come the length and kind of the JSON chunk with 4
    /// bytes each, so the JSON starts at 20.
    /// </summary>
    const int HeadLength = 20, ChunkHeadLength = 8, TreeLengthAt = 12;

    readonly ReadOnlyMemory<byte>[] pieces;
    readonly GltfNumbers[] numbers;
    readonly GltfPicture[] pictures;
    readonly GltfMesh[] meshes;

    /// <param name="file">All of it.</param>
    /// <param name="beside">Opens what lies beside it.</param>
    public GltfModel(ReadOnlyMemory<byte> file, Func<string, ReadOnlyMemory<byte>> beside)
    {
        // Where the file's own numbers start, behind the head of the second chunk: with 1000 bytes
        // of JSON that is 20 + 1000 + 8 = 1028.
        int treeLength = BinaryPrimitives.ReadInt32LittleEndian(file.Span[TreeLengthAt..]), own = HeadLength + treeLength + ChunkHeadLength;
        Dictionary<string, List<JsonElement>> lists = ListsOf(file.Span.Slice(HeadLength, treeLength), out List<GltfPlace> views, out List<GltfPlace> accessors);

        // A buffer with a uri is opened beside the file, one without is the second chunk. A file
        // that ends after its JSON would put the start behind its end, so Min makes that an empty
        // buffer instead of a failure.
        ReadOnlyMemory<byte>[] buffers = Of<ReadOnlyMemory<byte>>("buffers", buffer => buffer.TryGetProperty("uri", out JsonElement name) ? beside(name.GetString()!) : file[Math.Min(own, file.Length)..]);
        pieces = [.. views.Select(view => buffers[view.Of].Slice(view.Start, view.Length))];
        // Each slice runs on to the end of its piece; Count, Width, Kind and Step tell how much of
        // it belongs to the list. The step is written on the view, not on the accessor. It stays 0
        // where none is written, which in glTF means that the vectors lie close together.
        numbers = [.. accessors.Select(list => new GltfNumbers(pieces[list.Of][list.Start..], list.Count, list.Width, list.Kind, views[list.Of].Step, list.AreShares))];
        GltfPicture[] images = Of("images", image => new GltfPicture(Text(image, "name") ?? "", pieces[Whole(image, "bufferView")]));
        // Materials name a texture and the texture names an image. Resolving that here lets
        // textures of one image share one GltfPicture.
        pictures = Of("textures", texture => images[Whole(texture, "source")]);
        Materials = Of("materials", ReadMaterial);
        meshes = Of("meshes", mesh => new GltfMesh(Each(mesh, "primitives", ReadSurface)));

        // Nodes are made first and joined in the loop below, since a child may come later in the
        // list than its parent, and skins need nodes while nodes need skins.
        Nodes = Of("nodes", static node => new GltfNode(node));
        // Unlike the other numbers, these matrices are read at once into an array.
        GltfSkin[] skins = Of("skins", skin => new GltfSkin(Each(skin, "joints", joint => Nodes[joint.GetInt32()]), ModelNumbers.All<Matrix4x4>(numbers[Whole(skin, "inverseBindMatrices")])));
        for (int i = 0; i < Nodes.Length; i++)
        {
            // The list is sure to be there: without "nodes" in the file Nodes is empty and the
            // loop does not run.
            JsonElement written = lists["nodes"][i];
            Nodes[i].Children = Each(written, "children", child => Nodes[child.GetInt32()]);
            if (written.TryGetProperty("mesh", out JsonElement mesh)) Nodes[i].Mesh = meshes[mesh.GetInt32()];
            if (written.TryGetProperty("skin", out JsonElement skin)) Nodes[i].Skin = skins[skin.GetInt32()];
        }
        Skin = skins.FirstOrDefault();
        Movements = Of("animations", ReadMovement);

        // ListsOf keeps the single number under "scene" as a list of one. Without it the first
        // scene is taken.
        JsonElement scene = lists["scenes"][lists.TryGetValue("scene", out List<JsonElement>? number) ? number[0].GetInt32() : 0];
        Roots = Each(scene, "nodes", root => Nodes[root.GetInt32()]);
        Notes = NotesOn(scene);

        // A list that the file leaves out gives an empty array, so files without skins or
        // animations need no special case.
        T[] Of<T>(string name, Func<JsonElement, T> read) => lists.TryGetValue(name, out List<JsonElement>? list) ? [.. list.Select(read)] : [];
    }

    /// <summary>On the whole of it.</summary>
    public JsonObject? Notes { get; }
    public GltfNode[] Roots { get; }
    public GltfNode[] Nodes { get; }
    public GltfMaterial[] Materials { get; }

    /// <summary>Of bodies, which have one.</summary>
    public GltfSkin? Skin { get; }
    public GltfMovement[] Movements { get; }

    /// <summary>Thing by thing: for a whole car at once, the reader needs megabytes, which stay in its pool for the next one.</summary>
    static Dictionary<string, List<JsonElement>> ListsOf(ReadOnlySpan<byte> tree, out List<GltfPlace> views, out List<GltfPlace> accessors)
    {
        Dictionary<string, List<JsonElement>> lists = [];
        (views, accessors) = ([], []);
        var reader = new Utf8JsonReader(tree);
        // Steps onto the opening brace, so that the loop finds the names within it and ends at the
        // closing one.
        reader.Read();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            string name = reader.GetString()!;
            reader.Read();
            if (name is "bufferViews" or "accessors")
            {
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) (name == "accessors" ? accessors : views).Add(GltfPlace.Read(ref reader));
                continue;
            }
            // A value that is no array, such as the number under "scene", becomes a list of one.
            // ParseValue leaves the reader on the last token of what it read, so the next Read
            // gets the following thing or the end of the array.
            List<JsonElement> list = lists[name] = [];
            if (reader.TokenType != JsonTokenType.StartArray) list.Add(JsonElement.ParseValue(ref reader));
            else while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) list.Add(JsonElement.ParseValue(ref reader));
        }
        return lists;
    }

    GltfSurface ReadSurface(JsonElement surface)
    {
        // The surface holds numbers of accessors, which are looked up here, so the numbers and
        // Materials must be complete before meshes are read.
        JsonElement attributes = surface.GetProperty("attributes");
        return new GltfSurface
        {
            Material = surface.TryGetProperty("material", out JsonElement material) ? Materials[material.GetInt32()] : null,
            Corners = numbers[Whole(surface, "indices")],
            Positions = numbers[Whole(attributes, "POSITION")],
            Normals = Of("NORMAL"),
            Places = Of("TEXCOORD_0"),
            LightPlaces = Of("TEXCOORD_1"),
            Shades = Of("COLOR_0"),
            Joints = Of("JOINTS_0"),
            Weights = Of("WEIGHTS_0"),
        };

        GltfNumbers? Of(string name) => attributes.TryGetProperty(name, out JsonElement list) ? numbers[list.GetInt32()] : null;
    }

    GltfMaterial ReadMaterial(JsonElement written)
    {
        // Either may be missing. Part then gives an undefined element, and each value read from it
        // falls back to the default given with it.
        JsonElement body = Part(written, "pbrMetallicRoughness"), more = Part(written, "extensions");
        return new GltfMaterial
        {
            Name = Text(written, "name"),
            Color = Vector(body, "baseColorFactor", Vector4.One),
            Metal = Number(body, "metallicFactor", 1),
            Roughness = Number(body, "roughnessFactor", 1),
            ClearCoat = Number(Part(more, "KHR_materials_clearcoat"), "clearcoatFactor", 0),
            Glow = Vector(written, "emissiveFactor", Vector4.UnitW),
            GlowStrength = Number(Part(more, "KHR_materials_emissive_strength"), "emissiveStrength", 1),
            ColorPicture = Picture(body, "baseColorTexture"),
            GlowPicture = Picture(written, "emissiveTexture"),
            ReliefPicture = Picture(written, "normalTexture"),
            Blends = Text(written, "alphaMode") == "BLEND",
            Cutout = Text(written, "alphaMode") == "MASK" ? Number(written, "alphaCutoff", 0.5f) : 0,
            IsTwoSided = written.TryGetProperty("doubleSided", out JsonElement isTwoSided) && isTwoSided.GetBoolean(),
        };

        GltfPicture? Picture(JsonElement of, string name) => Part(of, name) is { ValueKind: JsonValueKind.Object } texture ? pictures[Whole(texture, "index")] : null;
    }

    GltfMovement ReadMovement(JsonElement written)
    {
        // A channel names its sampler by number, and the sampler's input and output are numbers of
        // accessors in turn: the moments and the values.
        JsonElement samplers = written.GetProperty("samplers");
        return new GltfMovement(Text(written, "name") ?? "", NotesOn(written), Each(written, "channels", channel =>
        {
            JsonElement sampler = samplers[Whole(channel, "sampler")], target = channel.GetProperty("target");
            return new GltfTrack(Nodes[Whole(target, "node")], Text(target, "path") == "rotation", numbers[Whole(sampler, "input")], numbers[Whole(sampler, "output")]);
        }));
    }

    static T[] Each<T>(JsonElement of, string name, Func<JsonElement, T> read)
    {
        // Missing or no array counts as empty.
        if (Part(of, name) is not { ValueKind: JsonValueKind.Array } list) return [];
        var made = new T[list.GetArrayLength()];
        int next = 0;
        foreach (JsonElement one in list.EnumerateArray()) made[next++] = read(one);
        return made;
    }

    /// <summary>
    /// Asking an element that is no object would throw, so that case gives an undefined one too.
    /// This lets calls be nested, as for the clear coat, without a check at each level.
    /// </summary>
    internal static JsonElement Part(JsonElement of, string name) => of.ValueKind == JsonValueKind.Object && of.TryGetProperty(name, out JsonElement part) ? part : default;
    internal static string? Text(JsonElement of, string name) => Part(of, name) is { ValueKind: JsonValueKind.String } text ? text.GetString() : null;
    /// <summary>Read anew, or each of them would keep the text of the whole file.</summary>
    internal static JsonObject? NotesOn(JsonElement of) => Part(of, "extras") is { ValueKind: JsonValueKind.Object } notes ? JsonNode.Parse(JsonMarshal.GetRawUtf8Value(notes)) as JsonObject : null;

    /// <summary>
    /// Numbers that are written replace those of the default from the front, the rest stay: a glow
    /// of 1, 0.5, 0 over (0, 0, 0, 1) gives (1, 0.5, 0, 1). The default is passed by value, so the
    /// caller's own is not changed. More than four numbers throw.
    /// </summary>
    internal static Vector4 Vector(JsonElement of, string name, Vector4 otherwise)
    {
        if (Part(of, name) is not { ValueKind: JsonValueKind.Array } written) return otherwise;
        int next = 0;
        foreach (JsonElement number in written.EnumerateArray()) otherwise[next++] = number.GetSingle();
        return otherwise;
    }

    /// <summary>
    /// GetInt32 throws for a number with a fraction.
    /// </summary>
    static int Whole(JsonElement of, string name) => Part(of, name) is { ValueKind: JsonValueKind.Number } number ? number.GetInt32() : 0;
    static float Number(JsonElement of, string name, float otherwise) => Part(of, name) is { ValueKind: JsonValueKind.Number } number ? number.GetSingle() : otherwise;
}

/// <summary>Where a piece of a buffer lies, or a list of numbers in such a piece. There are thousands, so they are read without anything in between.</summary>
struct GltfPlace
{
    /// <summary>
    /// For a view, Of is the number of its buffer; for an accessor, that of its view. What the file
    /// does not write stays 0, which is right for a missing byteOffset.
    /// </summary>
    public int Of, Start, Length, Step, Count, Width;
    public GltfKind Kind;
    public bool AreShares;

    /// <summary>
    /// The reader must stand on the opening brace and is left on the closing one, where the loop in
    /// ListsOf goes on.
    /// </summary>
    public static GltfPlace Read(ref Utf8JsonReader reader)
    {
        var place = new GltfPlace();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            // Points into the JSON itself, so it still holds the name after the reader has moved
            // on to the value.
            ReadOnlySpan<byte> name = reader.ValueSpan;
            reader.Read();
            // Names are compared as bytes, without making strings. For the type, SCALAR gives 1,
            // VEC2 gives 2, VEC3 gives 3, VEC4 gives 4 and MAT4 gives 16; the case for V must
            // follow those for the digits, or VEC2 would give 4. Other values are skipped whole,
            // since the loop would end early inside a list such as "min".
            if (name.SequenceEqual("buffer"u8) || name.SequenceEqual("bufferView"u8)) place.Of = reader.GetInt32();
            else if (name.SequenceEqual("byteOffset"u8)) place.Start = reader.GetInt32();
            else if (name.SequenceEqual("byteLength"u8)) place.Length = reader.GetInt32();
            else if (name.SequenceEqual("byteStride"u8)) place.Step = reader.GetInt32();
            else if (name.SequenceEqual("count"u8)) place.Count = reader.GetInt32();
            else if (name.SequenceEqual("componentType"u8)) place.Kind = (GltfKind)reader.GetInt32();
            else if (name.SequenceEqual("normalized"u8)) place.AreShares = reader.GetBoolean();
            else if (name.SequenceEqual("type"u8)) place.Width = reader.ValueSpan switch { [(byte)'S', ..] => 1, [.., (byte)'2'] => 2, [.., (byte)'3'] => 3, [(byte)'V', ..] => 4, _ => 16 };
            else reader.Skip();
        }
        return place;
    }
}

/// <summary>A thing in the file, and where it stands to the one above it.</summary>
sealed class GltfNode(JsonElement written)
{
    public string Name { get; } = GltfModel.Text(written, "name") ?? "";
    public JsonObject? Notes { get; } = GltfModel.NotesOn(written);
    public Vector3 Position { get; } = GltfModel.Vector(written, "translation", Vector4.Zero).AsVector3();
    /// <summary>
    /// Without a rotation it is (0, 0, 0, 1), which turns nothing.
    /// </summary>
    public Quaternion Rotation { get; } = GltfModel.Vector(written, "rotation", Vector4.UnitW).AsQuaternion();
    public Vector3 Scale { get; } = GltfModel.Vector(written, "scale", Vector4.One).AsVector3();
    /// <summary>
    /// Vectors are multiplied from the left, so the first factor acts first: scaled, then turned,
    /// then moved. In another order the scale or the rotation would change the position too.
    /// </summary>
    public Matrix4x4 Pose => Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Rotation) * Matrix4x4.CreateTranslation(Position);

    /// <summary>
    /// Empty until the constructor of GltfModel joins the nodes, as Mesh and Skin are null until
    /// then.
    /// </summary>
    public GltfNode[] Children { get; set; } = [];
    public GltfMesh? Mesh { get; set; }
    public GltfSkin? Skin { get; set; }
}

sealed record GltfMesh(GltfSurface[] Surfaces);

/// <summary>Triangles of one material, three corners each.</summary>
sealed class GltfSurface
{
    public GltfMaterial? Material { get; init; }
    /// <summary>
    /// Indices into the lists below, which have one entry for each vertex.
    /// </summary>
    public required GltfNumbers Corners { get; init; }
    public required GltfNumbers Positions { get; init; }
    public GltfNumbers? Normals { get; init; }
    public GltfNumbers? Places { get; init; }
    public GltfNumbers? LightPlaces { get; init; }
    public GltfNumbers? Shades { get; init; }
    public GltfNumbers? Joints { get; init; }
    public GltfNumbers? Weights { get; init; }
}

sealed class GltfMaterial
{
    public string? Name { get; init; }

    /// <summary>How much light comes back, and the opacity.</summary>
    public Vector4 Color { get; init; }
    /// <summary>
    /// The file gives three numbers, so the fourth stays 1.
    /// </summary>
    public Vector4 Glow { get; init; }
    public float Metal { get; init; }
    public float Roughness { get; init; }
    public float ClearCoat { get; init; }
    public float GlowStrength { get; init; }
    public GltfPicture? ColorPicture { get; init; }
    public GltfPicture? GlowPicture { get; init; }
    public GltfPicture? ReliefPicture { get; init; }
    public bool Blends { get; init; }
    /// <summary>
    /// 0 unless the alpha mode is MASK, and then 0.5 if the file names no limit.
    /// </summary>
    public float Cutout { get; init; }
    public bool IsTwoSided { get; init; }
}

/// <summary>
/// The bytes are as the file has them, not decoded, and a slice of the buffer rather than a copy.
/// </summary>
sealed record GltfPicture(string Name, ReadOnlyMemory<byte> File);

/// <summary>
/// Both go by the same index: a matrix takes a vertex from the space of the mesh to that of its
/// joint, as it stood when the skin was bound.
/// </summary>
sealed record GltfSkin(GltfNode[] Joints, Matrix4x4[] ToJoints);

sealed record GltfMovement(string Name, JsonObject? Notes, GltfTrack[] Tracks);

/// <summary>Turns a joint or moves it: moments in seconds, and how it stands then.</summary>
sealed record GltfTrack(GltfNode Joint, bool Turns, GltfNumbers Moments, GltfNumbers Values);

/// <summary>As the file calls them.</summary>
enum GltfKind { SmallWhole = 5120, SmallPositive, Short, ShortPositive, Positive = 5125, Number }

/// <summary>A list of vectors; with a step, others lie in between. Shares are whole numbers that stand for -1 to 1.</summary>
sealed record GltfNumbers(ReadOnlyMemory<byte> Bytes, int Count, int Width, GltfKind Kind, int Step, bool AreShares);
