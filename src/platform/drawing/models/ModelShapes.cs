namespace Kestrum.Platform;

/// <summary>
/// The simpler shapes of a family of models, in a file beside them. They are made when models are packed, since those of one
/// car take seconds.
/// </summary>
sealed class ModelShapes
{
    const string Ending = ".shapes";

    /// <summary>One more whenever the simplifier makes better ones.</summary>
    const byte Edition = 1;

    static readonly SharedFiles<ModelShapes> families = new(file => new ModelShapes(file));

    /// <summary>For each mesh of a model, in the order in which one finds them.</summary>
    readonly Dictionary<string, (int Corners, int Triangles, StoredShapes Shapes)[]> models = [];

    ModelShapes(string file)
    {
        if (!File.Exists(file)) return;
        byte[] all = File.ReadAllBytes(file);
        using var reader = new BinaryReader(new MemoryStream(all));
        if (reader.ReadByte() != Edition) return;
        var known = new ReadOnlyMemory<byte>[reader.Read7BitEncodedInt()];
        for (int i = 0; i < known.Length; i++) known[i] = Slice(reader.Read7BitEncodedInt());
        for (int count = reader.Read7BitEncodedInt(); count > 0; count--)
        {
            string name = reader.ReadString();
            var meshes = models[name] = new (int, int, StoredShapes)[reader.Read7BitEncodedInt()];
            for (int i = 0; i < meshes.Length; i++)
                meshes[i] = (reader.Read7BitEncodedInt(), reader.Read7BitEncodedInt(), new StoredShapes(reader.ReadBytes(reader.ReadByte()), Steps()));
        }

        ReadOnlyMemory<byte>[] Steps()
        {
            var steps = new ReadOnlyMemory<byte>[reader.ReadByte()];
            for (int i = 0; i < steps.Length; i++) steps[i] = known[reader.Read7BitEncodedInt()];
            return steps;
        }

        ReadOnlyMemory<byte> Slice(int length)
        {
            int start = (int)reader.BaseStream.Position;
            reader.BaseStream.Position += length;
            return all.AsMemory(start, length);
        }
    }

    /// <summary>What does not fit, because the model has changed since, is left out.</summary>
    public static void Attach(SceneObject root, string model)
    {
        if (!families.Of(ModelFiles.FamilyOf(model) + Ending).models.TryGetValue(root.Name, out var known)) return;
        foreach ((Mesh mesh, (int corners, int triangles, StoredShapes shapes)) in MeshesOf(root).Zip(known))
            if (corners == mesh.Vertices.Length && triangles == mesh.Triangles.Length)
                mesh.Simpler = shapes;
    }

    public static bool AreOfToday(SceneObject root) => MeshesOf(root).All(mesh => !MeshLevels.AreWorthIt(mesh) || mesh.Simpler?.MadeFrom.AsSpan().SequenceEqual(FingerprintOf(mesh)) == true);

    /// <summary>Makes those that are missing, for all models of a family.</summary>
    public static void Write(string family, SceneObject[] roots)
    {
        foreach (SceneObject root in roots)
            MeshesOf(root).AsParallel().ForAll(static mesh =>
            {
                byte[] today = FingerprintOf(mesh);
                if (mesh.Simpler?.MadeFrom.AsSpan().SequenceEqual(today) != true) mesh.Simpler = StoredShapes.Make(mesh, today);
            });

        Dictionary<string, int> places = [];
        List<ReadOnlyMemory<byte>> known = [];
        foreach (ReadOnlyMemory<byte> step in roots.SelectMany(MeshesOf).SelectMany(mesh => mesh.Simpler!.Steps))
            if (places.TryAdd(Convert.ToBase64String(step.Span), known.Count)) known.Add(step);

        using var writer = new BinaryWriter(File.Create(family + Ending));
        writer.Write(Edition);
        writer.Write7BitEncodedInt(known.Count);
        foreach (ReadOnlyMemory<byte> step in known)
        {
            writer.Write7BitEncodedInt(step.Length);
            writer.Write(step.Span);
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
                writer.Write((byte)mesh.Simpler!.MadeFrom.Length);
                writer.Write(mesh.Simpler.MadeFrom);
                writer.Write((byte)mesh.Simpler.Count);
                foreach (ReadOnlyMemory<byte> step in mesh.Simpler.Steps) writer.Write7BitEncodedInt(places[Convert.ToBase64String(step.Span)]);
            }
        }
    }

    static byte[] FingerprintOf(Mesh mesh) => Simplifier.Fingerprint(mesh, MeshLevels.ErrorsOf(mesh))[..8];

    static IEnumerable<Mesh> MeshesOf(SceneObject root)
    {
        List<MeshView> views = [];
        root.GetInTree(views, includeInactive: true);
        return views.SelectMany(static view => WithFar(view.Mesh)).Distinct();

        static IEnumerable<Mesh> WithFar(Mesh? mesh)
        {
            for (; mesh != null; mesh = mesh.Far)
                if (mesh.Triangles.Length > 0) yield return mesh;
        }
    }
}
