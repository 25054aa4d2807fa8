namespace Kestrum.Platform;

/// <summary>
/// Copies what new objects show to the graphics card a little in each frame, before anybody sees them. Otherwise the
/// first picture of a scene would take as long as all its textures.
/// </summary>
sealed class Arrivals
{
    static readonly int Decoders = Math.Max(1, Environment.ProcessorCount / 2);

    readonly Queue<Mesh> meshes = [];
    readonly Queue<(Texture Texture, uint Unit)> textures = [];
    readonly Queue<TextureSet> sets = [];

    Gpu? card;

    /// <summary>There is a window; without one there is nothing to copy to.</summary>
    public bool HasCard => card != null;
    public bool IsDone => meshes.Count == 0 && textures.Count == 0 && sets.Count == 0;

    /// <summary>Decodes the pictures beside the game, then lines everything up.</summary>
    public async Task Await(IEnumerable<SceneObject> roots)
    {
        var views = new List<MeshView>();
        var skies = new List<Sky>();
        foreach (SceneObject root in roots)
        {
            root.GetInTree(views, includeInactive: true);
            root.GetInTree(skies);
        }
        HashSet<Mesh> newMeshes = [];
        HashSet<TextureSet> newSets = [];
        Dictionary<Texture, uint> newTextures = [];
        foreach (MeshView view in views) Collect(view, newMeshes, newTextures, newSets);
        foreach (Sky sky in skies)
            if (sky.Picture is { OnCard: null } picture and not RenderTexture) newTextures.TryAdd(picture, TextureBinder.ColorMap);

        bool packs = card?.PacksPictures == true;
        IEnumerable<(Texture, PictureUse)> pictures = newTextures.Select(one => (one.Key, TextureBinder.UseOf(one.Value))).Concat(newSets.SelectMany(set => set.Pictures).Select(one => (one, PictureUse.Numbers)));
        await Parallel.ForEachAsync(pictures, new ParallelOptions { MaxDegreeOfParallelism = Decoders }, (picture, _) =>
        {
            (Texture texture, PictureUse use) = picture;
            if (packs) texture.PackAhead(use);
            else texture.DecodeAhead();
            return ValueTask.CompletedTask;
        });
        foreach (Mesh mesh in newMeshes) meshes.Enqueue(mesh);
        foreach ((Texture texture, uint unit) in newTextures) textures.Enqueue((texture, unit));
        foreach (TextureSet set in newSets) sets.Enqueue(set);
    }

    public void Add(Mesh mesh)
    {
        if (mesh.OnCard == null) meshes.Enqueue(mesh);
        if (mesh.Far is { OnCard: null } far && far.Triangles.Length > 0) meshes.Enqueue(far);
    }

    /// <summary>At the beginning of each picture.</summary>
    public void Work(Gpu gpu, float milliseconds)
    {
        card = gpu;
        if (IsDone) return;
        long start = System.Diagnostics.Stopwatch.GetTimestamp();
        do
        {
            if (meshes.TryDequeue(out Mesh? mesh)) GpuMesh.Bind(gpu, mesh);
            else if (textures.TryDequeue(out (Texture Texture, uint Unit) next)) gpu.Textures.Bind(next.Unit, next.Texture);
            else if (sets.TryDequeue(out TextureSet? set)) gpu.Textures.Bind(set);
        }
        while (!IsDone && System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMilliseconds < milliseconds);
    }

    void Collect(MeshView view, HashSet<Mesh> meshes, Dictionary<Texture, uint> textures, HashSet<TextureSet> sets)
    {
        if (view.Mesh is not { } mesh) return;
        if (mesh.OnCard == null) meshes.Add(mesh);
        if (mesh.Far is { OnCard: null } far && far.Triangles.Length > 0) meshes.Add(far);
        Add(mesh.LightMap, TextureBinder.LightMap);
        for (int slot = 0; slot < mesh.Slots.Count; slot++)
        {
            Material material = view.MaterialOf(slot);
            Add(material.ColorMap, TextureBinder.ColorMap);
            Add(material.GlowMap, TextureBinder.GlowMap);
            if (card!.Textures.HasReliefs) Add(material.ReliefMap, TextureBinder.ReliefMap);
            Add(material.Weights, TextureBinder.Weights);
            if (material.Details is { OnCard: null } details) sets.Add(details);
        }

        void Add(Texture? texture, uint unit)
        {
            if (texture is { OnCard: null } and not RenderTexture) textures.TryAdd(texture, unit);
        }
    }
}
