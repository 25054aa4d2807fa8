namespace Kestrum;

/// <summary>What customers want painted, washed or polished.</summary>
public sealed class CarSurfaces(CarAssembler assembler)
{
    public const string BodyId = "base";

    /// <summary>From here on an order is asked after each stroke whether it is done.</summary>
    const float NearlyCovered = 0.9f;

    /// <summary>So much of a job goes along with what is worked on.</summary>
    const float LastToSearch = 0.1f;

    /// <summary>In meters. A body is large: with cells as small as a part's, it would take minutes.</summary>
    const float CellOfPart = 0.15f, CellOfBody = 0.25f;

    /// <summary>Of the picture on which the outside of a car lies spread out: a pixel is 3 mm wide.</summary>
    const int PictureSize = 2048;

    PaintPicture? paintPicture;

    /// <summary>From where people work on it; none before anybody wanted something done.</summary>
    public StandingPlaces? StandingPlaces { get; private set; }

    /// <summary>All that orders have wanted worked on.</summary>
    public readonly List<PaintCanvas> PaintCanvases = [];

    /// <summary>None while no surface is to be worked on.</summary>
    public SurfaceJob? SurfaceJob;

    /// <summary>Before an order begins, once for each of its steps: the surfaces of that step get ready to be worked on.</summary>
    public void AddPaintCanvasToAllParts(List<PartPaintConfig> perPartConfig, bool useBaseCarColor, Color initialColor, List<PaintCanvas> paintCanvasList)
    {
        if (useBaseCarColor && assembler.CarView != null) initialColor = assembler.CarView.Colors.GetOrFetchCarColor();
        assembler.LimitActiveDetachedParts = false;
        foreach (PartPaintConfig config in perPartConfig)
            if (config.mode != PartPaintMode.Spots && AddPaintCanvas(config.partId) is { } canvas)
            {
                MiscUtils.SafeAdd(paintCanvasList, canvas);
                if (config.mode == PartPaintMode.SolidColor) canvas.InitializeBaseColorAll(initialColor);
                else canvas.AddLayer(config.undercoatMaterial ?? new MaterialChange(), config.fading);
            }
    }

    /// <summary>For a step of an order: its surfaces begin anew, all others rest.</summary>
    public void SetPartsPaintable(List<string> targetParts, bool paintable, Color targetColor, List<PaintCanvas> paintCanvasList)
    {
        InitPartsForOrder(targetParts, targetColor, paintCanvasList);
        foreach (MainCarPart part in assembler.Looks.AllParts())
            if (targetParts.Contains(part.ID))
                part.Flags.paintable = paintable;
        if (targetParts.Contains(BodyId)) GetCarBasePaintData()?.paintable = paintable;
    }

    /// <summary>What is polished is not painted at the same time.</summary>
    public void SetPartsPolishable(List<string> targetParts, bool polishable, Color targetColor, List<PaintCanvas> paintCanvasList)
    {
        SetPartsPaintable(targetParts, !polishable, targetColor, paintCanvasList);
        foreach (MainCarPart part in assembler.Looks.AllParts())
            if (targetParts.Contains(part.ID))
                part.Flags.polishable = polishable;
        if (targetParts.Contains(BodyId)) GetCarBasePaintData()?.polishable = polishable;
    }

    public CarBase? GetCarBasePaintData() => assembler.CarView?.bodyRoot?.Get<CarBase>();

    /// <summary>Nothing is left to do on these places that somebody could reach.</summary>
    public bool IsSurfaceWorkDone(List<string> targetParts)
    {
        int covered = 0, total = 0;
        foreach (PaintCanvas canvas in PaintCanvases)
        {
            if (!targetParts.Contains(canvas.entityUID)) continue;
            canvas.GetTotalAndCovered(out int done, out int all);
            (covered, total) = (covered + done, total + all);
        }
        return total > 0 && covered == total;
    }

    /// <summary>One stroke of a tool that is aimed like this. True when it met a surface that is worked on.</summary>
    public bool ApplyPaintInstrument(Vector3 from, Vector3 direction, Brush brush, bool isColorCorrect, float reach = PaintSurface.CastDistance)
    {
        if (assembler.CarView?.Stage.Physics.Ray(from, direction, reach, PaintSurface.Hiding, out Hit hit) != true || hit.Object.Get<PaintCanvas>() is not { } canvas) return false;
        canvas.Paint(brush, hit.Point, direction, isColorCorrect);
        if (isColorCorrect) TakeLastAlong(brush, hit.Point, direction);
        if (canvas.canvasFillPercent > NearlyCovered) assembler.TellOrder();
        return true;
    }

    /// <summary>Of all that is wanted: nobody has to walk round a car and search it for the last specks. They go one after the other, wherever he works.</summary>
    void TakeLastAlong(Brush brush, Vector3 from, Vector3 direction)
    {
        (int left, int total, PaintCanvas? nearest, Vector3 patch) = (0, 0, null, default);
        foreach (PaintCanvas canvas in PaintCanvases)
            foreach (PaintSurface surface in canvas.paintSurfaces)
                if (surface.Enabled)
                    (left, total) = (left + surface.totalCells - surface.filledCells, total + surface.totalCells);
        if (left == 0 || left > total * LastToSearch) return;
        foreach (PaintCanvas canvas in PaintCanvases)
            if (canvas.FindOpenPatch(from, out Vector3 open) && (nearest == null || Vector3.DistanceSquared(open, from) < Vector3.DistanceSquared(patch, from)))
                (nearest, patch) = (canvas, open);
        nearest?.Paint(brush, patch, direction, isCorrect: true);
    }

    /// <summary>As if somebody had gone over all of it with the right tool.</summary>
    public void FinishSurface(PaintCanvas canvas)
    {
        var brush = new Brush { brushColor = SurfaceJob is { Work: SurfaceWork.Paint } job ? job.Wanted : null };
        while (canvas.FindOpenPatch(default, out Vector3 place)) canvas.Paint(brush, place, default, isCorrect: true);
        assembler.TellOrder();
    }

    PaintCanvas? AddPaintCanvas(string id)
    {
        SceneObject? worn = id == BodyId ? assembler.CarView?.bodyRoot : assembler.GetCurrentPart(id)?.Object;
        if (worn == null || PrepareCanvas(worn, id) is not { } canvas)
        {
            Clog.LogError($"an order wants '{id}' painted, but {assembler.Container.carId} has nothing there that wears paint");
            return null;
        }
        (canvas.entityUID, canvas.nameId, canvas.canvasFillPercent) = (id, id, 0);
        if (worn.Get<CarBase>() is { } body) (body.type, body.paintCanvas) = (EntityType.PaintSurface, canvas);
        return canvas;
    }

    PaintCanvas? PrepareCanvas(SceneObject worn, string id)
    {
        if (worn.Get<PaintCanvas>() is { } known) return known;
        bool hasPaint = worn.Get<MeshPainter>() != null;
        if (!hasPaint && !BarePart.MakePaintable(worn)) return null;
        (Vector3 place, Quaternion turn, Vector3 scale) = (worn.Transform.LocalPosition, worn.Transform.LocalRotation, worn.Transform.LocalScale);
        // It may still be on its way there, and what can be reached of it is known only where it belongs.
        if (id != BodyId) assembler.GetCurrentPart(id)!.heldPart.SetInstalledPositionFor(worn.Transform);
        PaintCanvas canvas = worn.Add<PaintCanvas>();
        PaintPictures pictures = assembler.CarView!.Object.GetOrAdd<PaintPictures>();
        canvas.FullInit(id == BodyId ? CellOfBody : CellOfPart, StandingPlaces ??= new StandingPlaces(assembler.CarView!), hasPaint ? paintPicture ??= pictures.Make(PictureSize) : pictures.Make(BarePart.PictureSize));
        PaintCanvases.Add(canvas);
        worn.Transform.SetLocalPose(place, turn);
        worn.Transform.LocalScale = scale;
        return canvas;
    }

    static void InitPartsForOrder(List<string> targetParts, Color targetColor, List<PaintCanvas> canvases)
    {
        foreach (PaintCanvas canvas in canvases)
        {
            bool isTarget = targetParts.Contains(canvas.entityUID);
            if (isTarget) canvas.BeginStep(targetColor);
            foreach (PaintSurface surface in canvas.paintSurfaces)
                if (isTarget) surface.TurnOnFresh();
                else surface.Enabled = false;
        }
    }
}
