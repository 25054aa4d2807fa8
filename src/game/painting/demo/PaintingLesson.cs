namespace Kestrum;

/// <summary>A customer's car that wants washing, polishing and a new color, to try the tools on. The next work begins when one is done.</summary>
public sealed class PaintingLesson : SceneStep, IEveryFrame
{
    readonly List<PaintCanvas> canvases = [];
    CarAssembler? assembler;

    public ECarID carId = ECarID.PipOrder;

    /// <summary>Places of the car, and "base" for its body.</summary>
    public List<string> parts = [];

    /// <summary>What is on the car for the lance, the polisher and the spray gun.</summary>
    public MaterialChange dirt = new(), dullness = new(), oldPaint = new();
    public Color wanted = Color.White;

    /// <summary>How pale it is until it is polished.</summary>
    public float fading = 0.34f;

    public SurfaceWork? Work => assembler?.Surfaces.SurfaceJob?.Work;

    public override async Task Run(GameWorld world, CancellationToken token)
    {
        if (await world.carSpawner!.SpawnOrderCar(carId, world.assemblingScene!.carSpawnPoint, limitParts: true) is not { Assembler: { } rules } car || token.IsCancellationRequested) return;
        world.mainCarView = car;
        assembler = rules;
        foreach (MaterialChange layer in (MaterialChange[])[dirt, dullness, oldPaint])
            rules.Surfaces.AddPaintCanvasToAllParts([.. parts.Select(part => new PartPaintConfig { partId = part, mode = PartPaintMode.TexturedMaterial, undercoatMaterial = layer, fading = layer == dullness ? fading : 0 })], useBaseCarColor: true, Color.White, canvases);
        Begin(SurfaceWork.Clean);
    }

    public void EveryFrame(float seconds)
    {
        if (Work is { } work && assembler!.Surfaces.IsSurfaceWorkDone(parts)) Begin(work switch { SurfaceWork.Clean => SurfaceWork.Polish, SurfaceWork.Polish => SurfaceWork.Paint, _ => null });
    }

    public void Begin(SurfaceWork? work)
    {
        assembler!.Surfaces.SurfaceJob = work is { } now ? new SurfaceJob(now, wanted) : null;
        if (work == SurfaceWork.Polish) assembler.Surfaces.SetPartsPolishable(parts, true, wanted, canvases);
        else assembler.Surfaces.SetPartsPaintable(parts, work != null, wanted, canvases);
    }
}
