namespace Kestrum;

/// <summary>
/// A customer's car. Whoever takes a tool finds it dirty, dull and of the wrong color, and works on it with the mouse: the
/// lance (1), the polisher (2) or the spray gun (3).
/// </summary>
public sealed class PaintBooth : EntryPoint, IEveryFrame
{
    const float SecondsBetweenStrokes = 0.05f;

    static readonly Key[] keys = [Key.Digit1, Key.Digit2, Key.Digit3];

    readonly List<PaintCanvas> canvases = [];
    Brush brush = new();
    float sinceStroke;

    public CarSpawner spawner = null!;
    public ECarID carId = ECarID.ClerkOrder;

    /// <summary>Places of the car, and "base" for its body.</summary>
    public List<string> parts = [];

    /// <summary>What is on the car for the lance, the polisher and the spray gun.</summary>
    public MaterialChange dirt = new(), dullness = new(), oldPaint = new();
    public Color wanted = Color.White;

    public CarView? Car { get; private set; }

    /// <summary>The tool for the next step; 0 is the lance.</summary>
    public void Take(int tool)
    {
        if (canvases.Count == 0) Neglect();
        brush = new Brush { brushColor = tool == 2 ? wanted : null };
        if (tool == 1) Car!.Assembler!.SetPartsPolishable(parts, true, wanted, canvases);
        else Car!.Assembler!.SetPartsPaintable(parts, true, wanted, canvases);
    }

    public void EveryFrame(float seconds)
    {
        if (Car == null) return;
        for (int i = 0; i < keys.Length; i++)
            if (Stage.Input.WasPressed(keys[i]))
                Take(i);
        sinceStroke += seconds;
        if (sinceStroke < SecondsBetweenStrokes || !Stage.Input.IsHeld(Key.LeftButton)) return;
        sinceStroke = 0;
        Stroke(Stage.Input.Pointer);
    }

    public void Stroke(Vector2 pixel)
    {
        (Vector3 from, Vector3 way) = Stage.Drawing.Camera!.RayAt(pixel);
        Car!.Assembler!.ApplyPaintInstrument(from, way, brush, isColorCorrect: true);
    }

    /// <summary>As if somebody had walked around it.</summary>
    public void Finish(string part)
    {
        PaintCanvas canvas = CanvasOf(part);
        foreach (PaintSurface surface in canvas.paintSurfaces)
            foreach (PaintSurface.Cell cell in surface.cells)
                while (cell is { ignored: false, time: < PaintSurface.FillTime }) canvas.Paint(brush, surface.Transform.PointToWorld(cell.center), isCorrect: true);
    }

    public float CoverageOf(string part) => CanvasOf(part).GetCoverage();

    public PaintCanvas CanvasOf(string part) => canvases.Find(canvas => canvas.entityUID == part) ?? throw new DemoFailure($"nobody wants '{part}' painted");

    /// <summary>It has seen better days.</summary>
    void Neglect()
    {
        foreach (MaterialChange layer in (MaterialChange[])[dirt, dullness, oldPaint])
            Car!.Assembler!.AddPaintCanvasToAllParts([.. parts.Select(part => new PartPaintConfig { partId = part, mode = PartPaintMode.TexturedMaterial, undercoatMaterial = layer })],
                useBaseCarColor: true, Color.White, canvases);
    }

    protected override async Task Open(CancellationToken token)
    {
        spawner.Init(world);
        world.carSpawner = spawner;
        if (await spawner.SpawnOrderCar(carId, Transform, limitParts: true) is not { } car) return;
        car.EnterState(ECarViewState.Menu);
        Car = car;
    }
}
