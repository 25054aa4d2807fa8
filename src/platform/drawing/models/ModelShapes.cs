/*
 * Stores simplified versions of meshes in one file per model family and gives them back to loaded
 * models. Write makes what is missing or outdated, keeps equal steps once, and lists for each
 * model which steps its meshes use. The constructor reads only that index, remembering where each
 * step lies; Attach then copies the bytes its model needs. Meshes have no names in the file, so
 * both sides rely on MeshesOf returning them in the same order. AreOfToday tells by fingerprint
 * whether a model's shapes still match its meshes.
 */
namespace Kestrum.Platform;

/// <summary>
/// The simpler shapes of a family of models, in a file beside them. They are made when models are packed, since those of one
/// car take seconds.
/// </summary>
sealed class ModelShapes
{
    const string Ending = ".shapes";

    /// <summary>One more whenever the simplifier makes better ones.</summary>
    const byte Edition = 3;

    static readonly SharedFiles<ModelShapes> families = new(file => new ModelShapes(file));

    /// <summary>For each mesh of a model, in the order in which one finds them.</summary>
    readonly Dictionary<string, (int Corners, int Triangles, byte[] MadeFrom, int[] Steps)[]> models = [];

    readonly (int Start, int Length)[] places = [];

    // Of each family only a few models are there at a time, which must not hold on to the whole file.
    readonly byte[]?[] needed = [];

    ModelShapes(string file)
    {
        // A missing file, or one of another edition, leaves the family empty, so Attach finds no
        // model in it and changes no mesh.
        if (!File.Exists(file)) return;
        using var all = new MappedFile(file);
        using var reader = new BinaryReader(all.Read());
        if (reader.ReadByte() != Edition) return;
        places = new (int, int)[reader.Read7BitEncodedInt()];
        needed = new byte[places.Length][];
        for (int i = 0; i < places.Length; i++)
        {
            int length = reader.Read7BitEncodedInt();
            places[i] = ((int)reader.BaseStream.Position, length);
            // Skips the bytes of the step; Take fetches them by place and length once a model
            // asks.
            reader.BaseStream.Position += length;
        }
        for (int count = reader.Read7BitEncodedInt(); count > 0; count--)
        {
            string name = reader.ReadString();
            var meshes = models[name] = new (int, int, byte[], int[])[reader.Read7BitEncodedInt()];
            // Arguments are evaluated from left to right, so their order here is the order in the
            // file and must match Write.
            for (int i = 0; i < meshes.Length; i++)
                meshes[i] = (reader.Read7BitEncodedInt(), reader.Read7BitEncodedInt(), reader.ReadBytes(reader.ReadByte()), Steps());
        }

        int[] Steps()
        {
            int[] steps = new int[reader.ReadByte()];
            for (int i = 0; i < steps.Length; i++) steps[i] = reader.Read7BitEncodedInt();
            return steps;
        }
    }

    /// <summary>What does not fit, because the model has changed since, is left out.</summary>
    public static void Attach(SceneObject root, string model)
    {
        string file = ModelFiles.FamilyOf(model) + Ending;
        ModelShapes family = families.Of(file);
        if (!family.models.TryGetValue(root.Name, out var known)) return;
        using var all = new MappedFile(file);
        // Pairs by position and stops at the shorter list. Only the counts are compared here, not
        // the fingerprint, so a mesh changed without a change in counts still gets its old shapes
        // until AreOfToday or Write looks closer.
        foreach ((Mesh mesh, (int corners, int triangles, byte[] madeFrom, int[] steps)) in MeshesOf(root).Zip(known))
            if (corners == mesh.Vertices.Length && triangles == mesh.Triangles.Length)
                mesh.Simpler = new StoredShapes(madeFrom, [.. steps.Select(step => family.Take(step, all))]);
    }

    /// <summary>
    /// Copies the bytes, as the mapping is closed when Attach ends. Models that share a step also
    /// share the array, while this family is in memory.
    /// </summary>
    byte[] Take(int step, MappedFile all) => needed[step] ??= all.GetSpan().Slice(places[step].Start, places[step].Length).ToArray();

    public static bool AreOfToday(SceneObject root) => MeshesOf(root).All(mesh => !MeshLevels.AreWorthIt(mesh) || mesh.Simpler?.MadeFrom.AsSpan().SequenceEqual(FingerprintOf(mesh)) == true);

    /// <summary>Makes those that are missing, for all models of a family.</summary>
    public static void Write(string family, SceneObject[] roots)
    {
        // Roots take turns and the meshes of one root are distinct, so no mesh is worked on by two
        // threads at once.
        foreach (SceneObject root in roots)
            MeshesOf(root).AsParallel().ForAll(static mesh =>
            {
                byte[] today = FingerprintOf(mesh);
                if (mesh.Simpler?.MadeFrom.AsSpan().SequenceEqual(today) != true) mesh.Simpler = StoredShapes.Make(mesh, today);
            });

        // Arrays compare by reference, so their content as text is the key. Steps A, B, A give A
        // the number 0 and B the number 1, and known holds two.
        Dictionary<string, int> places = [];
        List<byte[]> known = [];
        foreach (byte[] step in roots.SelectMany(MeshesOf).SelectMany(mesh => mesh.Simpler!.Steps))
            if (places.TryAdd(Convert.ToBase64String(step), known.Count)) known.Add(step);

        using var writer = new BinaryWriter(File.Create(family + Ending));
        // The constructor reads in exactly this order; whoever changes the layout must change
        // both, and Edition too, so that files of the old layout are ignored.
        writer.Write(Edition);
        writer.Write7BitEncodedInt(known.Count);
        foreach (byte[] step in known)
        {
            writer.Write7BitEncodedInt(step.Length);
            writer.Write(step);
        }
        writer.Write7BitEncodedInt(roots.Length);
        foreach (SceneObject root in roots)
        {
            writer.Write(root.Name);
            Mesh[] meshes = [.. MeshesOf(root)];
            writer.Write7BitEncodedInt(meshes.Length);
            foreach (Mesh mesh in meshes)
            {
                writer.Write7BitEncodedInt(mesh.Vertices.Length);
                writer.Write7BitEncodedInt(mesh.Triangles.Length);
                // A single byte holds this length, and the number of steps below, so neither may
                // exceed 255.
                writer.Write((byte)mesh.Simpler!.MadeFrom.Length);
                writer.Write(mesh.Simpler.MadeFrom);
                writer.Write((byte)mesh.Simpler.Count);
                foreach (byte[] step in mesh.Simpler.Steps) writer.Write7BitEncodedInt(places[Convert.ToBase64String(step)]);
            }
        }
    }

    /// <summary>
    /// The errors are hashed as well, so other error limits make stored shapes outdated even when
    /// the mesh is the same.
    /// </summary>
    static byte[] FingerprintOf(Mesh mesh) => Simplifier.Fingerprint(mesh, MeshLevels.ErrorsOf(mesh))[..8];

    static IEnumerable<Mesh> MeshesOf(SceneObject root)
    {
        List<MeshView> views = [];
        root.GetInTree(views, includeInactive: true);
        return views.SelectMany(static view => WithFar(view.Mesh)).Distinct();

        static IEnumerable<Mesh> WithFar(Mesh? mesh)
        {
            // An empty mesh is passed over, but the chain behind it is still followed.
            for (; mesh != null; mesh = mesh.Far)
                if (mesh.Triangles.Length > 0) yield return mesh;
        }
    }
}
