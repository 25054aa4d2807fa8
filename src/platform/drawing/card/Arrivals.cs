using System.Collections.Concurrent;

namespace Kestrum.Platform;

/// <summary>
/// Copies what new objects show to the graphics card a little in each frame, before anybody sees them. Otherwise the
/// first picture of a scene would take as long as all its textures.
/// </summary>
sealed class Arrivals
{
    static readonly int Decoders = Math.Max(1, Environment.ProcessorCount / 2);

    // More would only take memory until the card has them.
    readonly SemaphoreSlim waiting = new(16);

    readonly Queue<(Mesh Mesh, bool IsGathered, TaskCompletionSource? Ready)> meshes = [];
    readonly ConcurrentQueue<(Texture Texture, uint Unit)> textures = new();

    // Also those that are still being decoded. Who decoded one twice would keep it in memory for as long as its place stands.
    readonly HashSet<Texture> coming = [];
    readonly Queue<TextureSet> sets = [];

    Gpu? card;
    RoomAhead? room;
    Texture? wanted;
    Task? decodingSet;
    Task decoding = Task.CompletedTask, roomReady = Task.CompletedTask;
    long roomLeft;

    /// <summary>There is a window; without one there is nothing to copy to.</summary>
    public bool HasCard => card != null;
    public bool IsDone => meshes.Count == 0 && textures.IsEmpty && sets.Count == 0;

    /// <summary>The same for what <see cref="Await"/> has returned: others may go on for long.</summary>
    public bool HasBrought(HashSet<Texture> pictures) => IsDone && !AreComing(pictures);
    public bool AreComing(HashSet<Texture> pictures) => coming.Overlaps(pictures);

    /// <summary>Decodes the pictures beside the game, then lines everything up. Returns all that are on their way, also if somebody else has asked for them before.</summary>
    /// <param name="isWanted">Once it says no, what has not been decoded is left out.</param>
    public async Task<HashSet<Texture>> Await(IEnumerable<SceneObject> roots, Func<bool> isWanted)
    {
        var views = new List<MeshView>();
        var skies = new List<Sky>();
        foreach (SceneObject root in roots)
        {
            root.GetInTree(views, includeInactive: true);
            root.GetInTree(skies);
        }
        HashSet<(Mesh Mesh, bool IsGathered)> newMeshes = [];
        HashSet<TextureSet> newSets = [];
        Dictionary<Texture, uint> wantedTextures = [];
        foreach (MeshView view in views) Collect(view, newMeshes, wantedTextures, newSets);
        foreach (Sky sky in skies)
            if (sky.Painting is { OnCard: null } picture and not RenderTexture) wantedTextures.TryAdd(picture, TextureBinder.ColorMap);
        foreach (Sky sky in skies)
            if (sky.InRooms is { OnCard: null } light) wantedTextures.TryAdd(light, TextureBinder.LightMap);
        KeyValuePair<Texture, uint>[] newTextures = [.. wantedTextures.Where(picture => coming.Add(picture.Key))];

        var decoders = new ParallelOptions { MaxDegreeOfParallelism = Decoders };
        var leftOut = new ConcurrentBag<Texture>();
        try
        {
            await Parallel.ForEachAsync(newTextures, decoders, async (picture, token) =>
            {
                await waiting.WaitAsync(token);
                if (!isWanted())
                {
                    leftOut.Add(picture.Key);
                    waiting.Release();
                    return;
                }
                DecodeWhole(picture.Key, picture.Value);
                textures.Enqueue((picture.Key, picture.Value));
            });
        }
        catch
        {
            coming.ExceptWith(newTextures.Select(static picture => picture.Key)); // or everybody would wait for them
            throw;
        }
        coming.ExceptWith(leftOut);
        if (!isWanted()) return [];
        await Parallel.ForEachAsync(newMeshes, decoders, static (mesh, token) =>
        {
            if (mesh.IsGathered) _ = mesh.Mesh.Facets;
            return ValueTask.CompletedTask;
        });
        foreach ((Mesh mesh, bool isGathered) in newMeshes) meshes.Enqueue((mesh, isGathered, null));
        foreach (TextureSet set in newSets) sets.Enqueue(set);
        return [.. wantedTextures.Keys];
    }

    /// <summary>Without a card, the driver needs megabytes for the first pictures of a place, and to touch them would hold up each. So that is done before.</summary>
    public async Task GetRoomReady()
    {
        // It asks for such pieces, and gets what lies free between others. One large piece would stay untouched at the end.
        // Hardly a first picture needs as many, and those that nobody takes are lost for as long as the place stands.
        const int Piece = 65_552, Pieces = 400, AtOnce = 50;
        if (card is not { IsSoftware: true }) return;
        SpareMemory.Share(); // or what is freed would go back at once
        // To ask for all at once would hold up a frame.
        List<TouchedRoom> rooms = [];
        List<Task> touched = [];
        while (rooms.Count < Pieces)
        {
            TouchedRoom[] some = [.. Enumerable.Range(0, AtOnce).Select(static _ => new TouchedRoom(Piece))];
            rooms.AddRange(some);
            touched.Add(Task.Run(() => Array.ForEach(some, static room => room.Touch())));
            await Task.Yield();
        }
        await Task.WhenAll(touched);
        foreach (TouchedRoom room in rooms) room.Free();
    }

    /// <summary>Ends when the card has it.</summary>
    public Task Add(Mesh mesh)
    {
        bool isGathered = card!.Corners != null && mesh.Skin == null;
        // Who waits for it goes on with the next frame, not amid this one's picture.
        var ready = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        meshes.Enqueue((mesh, isGathered, ready));
        if (mesh.Far is { Triangles.Length: > 0 } far) meshes.Enqueue((far, isGathered, null));
        return ready.Task;
    }

    /// <summary>For a picture that nothing shows yet. Ends when it has been decoded and lined up.</summary>
    public async Task Add(Texture picture)
    {
        if (picture.OnCard != null || !coming.Add(picture)) return;
        await waiting.WaitAsync();
        await Task.Run(() => DecodeWhole(picture, TextureBinder.Picture));
        textures.Enqueue((picture, TextureBinder.Picture));
    }

    /// <summary>Whether a picture can go to the card at once. Until then it is decoded beside the game.</summary>
    public bool IsReady(Texture picture, uint unit)
    {
        if (picture is { OnCard: not null } or RenderTexture)
        {
            if (wanted == picture) wanted = null; // or it would stay when its place is gone
            return true;
        }
        if (wanted != picture) (wanted, decoding) = (picture, Task.Run(() => Decode(picture, unit)));
        return decoding.IsCompleted;
    }

    void DecodeWhole(Texture picture, uint unit)
    {
        Decode(picture, unit);
        if (card!.IsSoftware && !picture.IsSky) picture.ShrinkAhead(TextureBinder.UseOf(unit) == PictureUse.Color);
    }

    void Decode(Texture picture, uint unit)
    {
        PictureUse use = TextureBinder.UseOf(unit);
        if (card!.Textures.BeginsWithHalf(picture, unit)) picture.HalveAhead(use == PictureUse.Color);
        else if (card.PacksPictures) picture.PackAhead(use);
        else picture.DecodeAhead();
    }

    /// <summary>At the beginning of each picture.</summary>
    public void Work(Gpu gpu, Drawing drawing)
    {
        card = gpu;
        if (IsDone || !roomReady.IsCompleted) return;
        long start = System.Diagnostics.Stopwatch.GetTimestamp();
        room ??= new RoomAhead(gpu);
        do
        {
            if (meshes.TryDequeue(out var next))
            {
                Prepare(gpu, next.Mesh, next.IsGathered);
                next.Ready?.SetResult();
            }
            else if (textures.TryPeek(out (Texture Texture, uint Unit) picture))
            {
                if (SpareMemory.IsSeparate && !room.IsReady(picture.Texture.BytesAhead)) return;
                textures.TryDequeue(out _);
                gpu.Textures.Bind(picture.Unit, picture.Texture);
                coming.Remove(picture.Texture);
                roomLeft -= picture.Texture.OnCard?.Bytes ?? 0;
                waiting.Release();
            }
            else if (sets.TryPeek(out TextureSet? set))
            {
                if (set.OnCard == null && !IsReady(set, room)) return;
                gpu.Textures.Bind(sets.Dequeue());
            }
        }
        while (!IsDone && (roomLeft > 0 || SpareMemory.IsSeparate) && drawing.HasTime(start));
    }

    /// <summary>Its pictures are decoded only when it is their turn: those that lie in two sets are gone with the first.</summary>
    bool IsReady(TextureSet set, RoomAhead room)
    {
        decodingSet ??= Task.Run(() => Parallel.ForEach(set.Pictures, picture => DecodeWhole(picture, TextureBinder.Details)));
        if (!decodingSet.IsCompleted || SpareMemory.IsSeparate && !room.IsReady(set.Pictures.Sum(static one => one.BytesAhead) / (card!.Textures.Saves ? 4 : 1))) return false;
        decodingSet = null;
        return true;
    }

    /// <summary>
    /// In play, new pictures lie down where the driver has just drawn, and the next frame would wait for new memory. So there is always some
    /// for both. Call it while the driver still holds what it draws with, or this would take the same place.
    /// </summary>
    public void KeepRoom()
    {
        const long BeforeMore = 12_000_000;
        if (IsDone || roomLeft > 0 || SpareMemory.IsSeparate) return;
        roomLeft = BeforeMore;
        roomReady = Touch(new TouchedRoom(BeforeMore));

        static async Task Touch(TouchedRoom room)
        {
            await Task.Run(room.Touch);
            room.Free();
        }
    }

    // What is put into the world here never goes to the card as it is.
    static void Prepare(Gpu gpu, Mesh mesh, bool isGathered)
    {
        if (isGathered) _ = mesh.Facets;
        else GpuMesh.Bind(gpu, mesh);
    }

    void Collect(MeshView view, HashSet<(Mesh, bool)> meshes, Dictionary<Texture, uint> textures, HashSet<TextureSet> sets)
    {
        if (view.Mesh is not { } mesh) return;
        bool isGathered = card!.Corners != null;
        if (!mesh.IsReady(isGathered)) meshes.Add((mesh, isGathered));
        if (mesh.Far is { Triangles.Length: > 0 } far && !far.IsReady(isGathered)) meshes.Add((far, isGathered));
        Add(mesh.LightMap, TextureBinder.LightMap);
        for (int slot = 0; slot < mesh.Slots.Count; slot++)
        {
            Material material = view.MaterialOf(slot);
            MaterialChange? change = view.ChangeOf(slot);
            Add(change?.ColorMap ?? material.ColorMap, TextureBinder.ColorMap);
            Add(change?.GlowMap ?? material.GlowMap, TextureBinder.GlowMap);
            if (card!.Textures.HasReliefs) Add(material.ReliefMap, TextureBinder.ReliefMap);
            Add(material.Weights, TextureBinder.Weights);
            if (material.Details is { OnCard: null } details && card.Textures.ShowsDetails(material.Weights)) sets.Add(details);
        }

        void Add(Texture? texture, uint unit)
        {
            if (texture is { OnCard: null } and not RenderTexture) textures.TryAdd(texture, unit);
        }
    }
}
