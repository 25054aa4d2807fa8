namespace Kestrum;

/// <summary>Something dirty that comes clean wherever water hits it, order or not. How clean it is, its own picture tells.</summary>
[Needs<MeshView>]
public sealed class PaintableSurface : Entity, IEveryFrame
{
    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithSaves saves = null!;
    [Handed] readonly IWithScenes scenes = null!;

    /// <summary>The graphics card is asked, and that takes its time.</summary>
    const float SecondsBetweenMeasures = 0.25f;

    /// <summary>Of all that is dirty: edges and backs, which no jet reaches. They come clean with the rest.</summary>
    const float OutOfReach = 0.16f;

    // Of one color until somebody washes it, and again once it is clean: large pictures would only take memory.
    RenderTexture washed = null!;
    RenderTexture? whole;
    float sinceMeasure;
    bool isOld;

    /// <summary>The slot that is dirty, and what it looks like then.</summary>
    public string slot = "";
    public MaterialChange dirt = new();

    /// <summary>In pixels.</summary>
    [Limits(64, 2048)] public int textureSize = 512;

    /// <summary>0 to 1.</summary>
    [NotAuthored] public float Dirtiness { get; private set; } = 1;
    public float Cleanliness => 1 - Dirtiness;

    public event Action<PaintableSurface>? OnDirtinessChanged;

    MeshView View => Object.Get<MeshView>()!;

    public void Paint(in Cloud cloud, float strength)
    {
        if (Dirtiness == 0) return;
        if (washed.Width != textureSize) Show(Blank(textureSize));
        Stage.Drawing.Painter.Spray(washed, View, slot, cloud, Color.White with { A = strength });
        isOld = true;
    }

    public void EveryFrame(float seconds)
    {
        if (!isOld || (sinceMeasure += seconds) < SecondsBetweenMeasures) return;
        MeasureCoverage();
        OnDirtinessChanged?.Invoke(this);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        MaterialChange look = View.Change(slot);
        (look.Dirt, look.Wear, look.FreshMap) = (dirt.Dirt, dirt.Wear, washed = Plain(default));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (entityUID == "" || !Saves.clean.Contains(entityUID)) return;
        ShowClean();
        OnDirtinessChanged?.Invoke(this);
    }

    protected override void OnDestroyed()
    {
        washed.Free();
        whole?.Free();
        base.OnDestroyed();
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        if (slot == "") complaints.Add(nameof(slot), "name the slot of its mesh that is dirty");
    }

    void MeasureCoverage()
    {
        (sinceMeasure, isOld) = (0, false);
        if (whole == null) Fill(whole = Blank(textureSize));
        float left = 1 - Stage.Drawing.Painter.Coverage(washed, whole);
        Dirtiness = MathF.Max(left - OutOfReach, 0) / (1 - OutOfReach);
        if (Dirtiness > 0) return;
        ShowClean();
        if (entityUID == "" || Saves.clean.Contains(entityUID)) return;
        Saves.clean.Add(entityUID);
        world.asmSounds?.PlaySurfaceDone(Transform.Position);
        scenes.sceneService.SaveGame();
    }

    WashedSaves Saves => saves.ds.GetOrLoad<WashedSaves>();

    void Fill(RenderTexture picture)
    {
        for (int i = 0; i < View.Mesh!.Slots.Count; i++)
            if (View.Mesh.Slots[i].Name == slot)
                Stage.Drawing.Painter.Fill(picture, View.Mesh, i, Color.White);
    }

    void ShowClean()
    {
        Dirtiness = 0;
        whole?.Free();
        whole = null;
        Show(Plain(Color.White));
    }

    void Show(RenderTexture picture)
    {
        washed.Free();
        View.Change(slot).FreshMap = washed = picture;
    }

    RenderTexture Plain(Color color) => Blank(2, color);

    RenderTexture Blank(int size, Color color = default)
    {
        var picture = new RenderTexture { Width = size, Height = size };
        Stage.Drawing.Painter.Clear(picture, color);
        return picture;
    }
}
