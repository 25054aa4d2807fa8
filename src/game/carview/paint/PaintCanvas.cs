namespace Kestrum;

/// <summary>A part or a body that is painted, washed or polished. It shows how far the work has come.</summary>
public sealed class PaintCanvas : Entity
{
    MeshPainter painter = null!;
    MaterialChange ground = new();

    public List<PaintSurface> paintSurfaces = new(2);

    /// <summary>The color the customer wants here.</summary>
    public Color targetColor = Color.White;

    /// <summary>0 to 1, when somebody last asked.</summary>
    public float canvasFillPercent;

    public bool initialized { get; private set; }

    /// <summary>Once, before anything else, with the height of the floor that its car stands on.</summary>
    public void FullInit(float cellSize, float floor)
    {
        if (initialized) return;
        initialized = true;
        painter = Object.Get<MeshPainter>()!;
        paintSurfaces.Add(Object.Get<PaintSurface>() ?? PaintCells.Lay(painter, cellSize, floor));
    }

    public void InitializeBaseColorAll(Color baseColor) => SetGround(new MaterialChange { Color = baseColor });

    /// <summary>What the work begins on.</summary>
    public void SetGround(MaterialChange look)
    {
        ground = look;
        Show(ground.Color, 0);
    }

    /// <summary>One stroke: counts when the tool is the right one, and undoes what it touches when not.</summary>
    public void Paint(Brush brush, Vector3 position, bool isCorrect)
    {
        foreach (PaintSurface surface in paintSurfaces)
            if (surface.Enabled)
                surface.TryRecordHit(position, isCorrect);
        Show(brush.brushColor, AutoGetCoverage());
    }

    public void ResetPaint()
    {
        foreach (PaintSurface surface in paintSurfaces) surface.Refresh();
        canvasFillPercent = 0;
        Show(ground.Color, 0);
    }

    public float GetCoverage() => paintSurfaces.Count == 0 ? 0 : paintSurfaces.Average(static surface => surface.percent);
    public float AutoGetCoverage() => canvasFillPercent = GetCoverage();

    public void GetTotalAndCovered(out int covered, out int total)
    {
        covered = paintSurfaces.Sum(static surface => surface.filledCells);
        total = paintSurfaces.Sum(static surface => surface.totalCells);
    }

    /// <summary>From the ground to the finished work, all over at once.</summary>
    void Show(Color? color, float done)
    {
        if (color is { } finished) painter.ApplyColor(Color.Mix(ground.Color ?? finished, finished, done));
        foreach (MeshPainter.Data painted in painter.data)
            foreach (string slot in painted.slots)
            {
                MaterialChange look = painted.renderer.Change(slot);
                (look.Dirt, look.Wear) = (ground.Dirt * (1 - done), ground.Wear * (1 - done));
            }
    }
}
