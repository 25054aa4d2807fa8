namespace Kestrum;

/// <summary>
/// A part or a body that is painted, washed and polished, just where a tool hits it. All canvases of a car share one
/// picture, on which its outside lies spread out.
/// </summary>
public sealed class PaintCanvas : Entity
{
    /// <summary>In cells: how far a cell is seen that was just finished.</summary>
    const float CellSize = 0.9f;

    /// <summary>What is to be worked off, layer by layer: dirt, then dull varnish, then the old paint.</summary>
    readonly List<MaterialChange> layers = new(1);
    MeshPainter painter = null!;
    RenderTexture picture = null!;
    Color color;
    float metallic;
    int layer;
    bool isDone;

    public List<PaintSurface> paintSurfaces = new(2);

    /// <summary>The color the customer wants here.</summary>
    public Color targetColor = Color.White;

    /// <summary>0 to 1, when somebody last asked.</summary>
    public float canvasFillPercent;

    public bool initialized { get; private set; }

    /// <summary>Once, before anything else.</summary>
    public void FullInit(float cellSize, StandingPlaces places, RenderTexture picture)
    {
        if (initialized) return;
        initialized = true;
        this.picture = picture;
        painter = Object.Get<MeshPainter>()!;
        painter.GetColorAndProperties(out color, out _, out metallic);
        paintSurfaces.Add(Object.Get<PaintSurface>() ?? PaintCells.Lay(painter, cellSize, places));
    }

    public void InitializeBaseColorAll(Color baseColor) => AddLayer(new MaterialChange { Color = baseColor });

    /// <summary>Below those that are there already.</summary>
    public void AddLayer(MaterialChange look)
    {
        layers.Add(look);
        color = look.Color ?? color;
        Show();
    }

    /// <summary>The next layer is worked off from now on, if the last one is.</summary>
    public void BeginStep(Color wanted)
    {
        targetColor = wanted;
        if (isDone) layer++;
        isDone = false;
        ResetPaint();
    }

    /// <summary>One stroke: counts when the tool is the right one, and undoes what it touches when not.</summary>
    public void Paint(Brush brush, Vector3 position, bool isCorrect)
    {
        Color left = brush.brushColor ?? color;
        bool wasWhole = canvasFillPercent >= 1;
        foreach (PaintSurface surface in paintSurfaces)
        {
            if (!surface.Enabled) continue;
            surface.TryRecordHit(position, isCorrect);
            Spray(position, brush.size * surface.cellSize, left with { A = brush.opacity }, brush);
            ShowFinishedCells(surface, left, brush);
        }
        if (AutoGetCoverage() >= 1 && !wasWhole) Finish(left);
    }

    public void ResetPaint()
    {
        foreach (PaintSurface surface in paintSurfaces) surface.Refresh();
        canvasFillPercent = 0;
        ClearPicture();
        Show();
    }

    public float GetCoverage()
    {
        float sum = 0;
        foreach (PaintSurface surface in paintSurfaces) sum += surface.percent;
        return paintSurfaces.Count == 0 ? 0 : sum / paintSurfaces.Count;
    }

    public float AutoGetCoverage() => canvasFillPercent = GetCoverage();

    public void GetTotalAndCovered(out int covered, out int total)
    {
        covered = paintSurfaces.Sum(static surface => surface.filledCells);
        total = paintSurfaces.Sum(static surface => surface.totalCells);
    }

    /// <summary>The nearest one that is still to be done; false when there is none.</summary>
    public bool FindOpenPatch(Vector3 near, out Vector3 place)
    {
        place = default;
        float nearest = float.MaxValue;
        foreach (PaintSurface surface in paintSurfaces)
        {
            if (!surface.Enabled) continue;
            foreach (PaintSurface.Cell cell in surface.cells)
            {
                if (cell.ignored || cell.isDone) continue;
                Vector3 spot = surface.Transform.PointToWorld(cell.center);
                float distance = Vector3.DistanceSquared(spot, near);
                if (distance < nearest) (nearest, place) = (distance, spot);
            }
        }
        return nearest < float.MaxValue;
    }

    /// <summary>A thin line that somebody draws or that runs down by itself. It counts for nothing.</summary>
    public void Trace(Vector3 position, float radius, Color? drawn, float opacity) => Spray(position, radius, (drawn ?? color) with { A = opacity });

    /// <summary>What counts as done looks done, out to the corners of the cell.</summary>
    void ShowFinishedCells(PaintSurface surface, Color left, Brush brush)
    {
        foreach (PaintSurface.Cell cell in surface.cells)
        {
            if (cell.isDone && !cell.looksFilled) Spray(surface.Transform.PointToWorld(cell.center), CellSize * surface.cellSize, left, brush);
            cell.looksFilled = cell.isDone;
        }
    }

    void Spray(Vector3 place, float radius, Color left, Brush? brush = null)
    {
        foreach (MeshPainter.Data painted in painter.data)
            Stage.Drawing.Painter.Spray(picture, painted.renderer, MeshPainter.Outside, place, radius, left, brush?.grain ?? 0, brush?.grainSize ?? 1);
    }

    /// <summary>With the corners that nobody can reach.</summary>
    void Finish(Color left)
    {
        (color, isDone) = (left, true);
        ClearPicture();
        Show();
    }

    void ClearPicture()
    {
        foreach (MeshPainter.Data painted in painter.data)
            if (painted.renderer.Mesh is { } mesh)
                for (int slot = 0; slot < mesh.Slots.Count; slot++)
                    if (mesh.Slots[slot].Name == MeshPainter.Outside)
                        Stage.Drawing.Painter.Fill(picture, mesh, slot, default);
    }

    void Show()
    {
        painter.ApplyColor(color);
        MaterialChange below = LookOf(layer + 1), now = isDone ? below : LookOf(layer);
        foreach (MeshPainter.Data painted in painter.data)
            foreach (string slot in painted.slots)
            {
                MaterialChange look = painted.renderer.Change(slot);
                // Inside nobody works: it follows when all is done.
                (look.Dirt, look.Wear) = (now.Dirt, now.Wear);
                if (slot != MeshPainter.Outside) continue;
                (look.Metal, look.Roughness, look.ClearCoat) = (now.Metal, now.Roughness, now.ClearCoat);
                (look.FreshMap, look.Fresh) = (picture, below);
            }
    }

    /// <summary>Through each layer one sees what those below it have different.</summary>
    MaterialChange LookOf(int first)
    {
        var look = new MaterialChange();
        foreach (MaterialChange one in layers.Skip(first))
            (look.Dirt, look.Wear, look.Metal, look.Roughness, look.ClearCoat) =
                (look.Dirt ?? one.Dirt, look.Wear ?? one.Wear, look.Metal ?? one.Metal, look.Roughness ?? one.Roughness, look.ClearCoat ?? one.ClearCoat);
        look.Metal ??= metallic;
        return look;
    }
}
