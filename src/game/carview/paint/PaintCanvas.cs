namespace Kestrum;

/// <summary>
/// A part or a body that is painted, washed and polished, just where a tool hits it. All canvases of a car share one
/// picture, on which its outside lies spread out.
/// </summary>
public sealed class PaintCanvas : Entity
{
    [Handed] readonly IWithSounds world = null!;

    /// <summary>In cells: how far a cell is seen that was just finished.</summary>
    const float CellSize = 1.05f;

    /// <summary>What is finished lights up once: how far towards white, and how long.</summary>
    const float Gleam = 0.65f, GleamSeconds = 0.3f;

    /// <summary>What the sun makes of any paint in the end.</summary>
    static readonly Color chalk = new(0.84f, 0.82f, 0.78f);

    /// <summary>What is to be worked off, layer by layer: dirt, then dull varnish, then the old paint.</summary>
    readonly List<(MaterialChange Look, float Fading)> layers = new(1);
    MeshPainter painter = null!;
    PaintPicture picture = null!;
    Color color;
    float metallic;
    int layer;
    bool isDone, isUneven;

    public List<PaintSurface> paintSurfaces = new(2);

    /// <summary>The color the customer wants here.</summary>
    public Color targetColor = Color.White;

    /// <summary>0 to 1, when somebody last asked.</summary>
    public float canvasFillPercent;

    public bool initialized { get; private set; }

    /// <summary>Of most of it; what has just been sprayed there lies on top.</summary>
    public Color ShownColor => ColorOf(isDone ? layer + 1 : layer);

    /// <summary>Once, before anything else.</summary>
    public void FullInit(float cellSize, StandingPlaces places, PaintPicture picture)
    {
        if (initialized) return;
        initialized = true;
        this.picture = picture;
        painter = Object.Get<MeshPainter>()!;
        painter.GetColorAndProperties(out color, out _, out metallic);
        paintSurfaces.Add(Object.Get<PaintSurface>() ?? PaintCells.Lay(painter, cellSize, places));
        GetReadyForStrokes();
    }

    /// <summary>Strokes that leave nothing, since the first one of each kind holds up a picture for 25 to 50 ms.</summary>
    void GetReadyForStrokes()
    {
        var everywhere = new Cloud(Transform.Position, Radius: 10);
        var heights = new RenderTexture { Width = 2, Height = 2, IsPlain = true };
        foreach (MeshPainter.Data painted in painter.data)
        {
            Stage.Drawing.Painter.Spray(picture.Colors, painted.renderer, MeshPainter.Outside, everywhere, default);
            Stage.Drawing.Painter.Raise(heights, painted.renderer, MeshPainter.Outside, everywhere, height: 0);
        }
        Clear(picture.Colors);
        Clear(heights);
        heights.Free();
    }

    public void InitializeBaseColorAll(Color baseColor) => AddLayer(new MaterialChange { Color = baseColor });

    /// <summary>Below those that are there already. Fading is how pale the sun has made the paint, 0 to 1.</summary>
    public void AddLayer(MaterialChange look, float fading = 0)
    {
        layers.Add((look, fading));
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

    /// <summary>One stroke: counts when the tool is the right one, and undoes what it touches when not. The way is that of the tool.</summary>
    public void Paint(Brush brush, Vector3 position, Vector3 way, bool isCorrect)
    {
        Color left = (brush.brushColor ?? ColorBelow) with { A = 1 };
        bool wasWhole = canvasFillPercent >= 1;
        foreach (PaintSurface surface in paintSurfaces)
        {
            if (!surface.Enabled) continue;
            surface.TryRecordHit(position, isCorrect, brush);
            if (isCorrect) surface.HelpToTheEnd(position, brush);
            Cloud cloud = brush.CloudAt(position, brush.size * surface.cellSize, way);
            Spray(cloud, left with { A = brush.opacity * (brush.brushColor?.A ?? 1) });
            if (isUneven && brush.levels > 0) Level(cloud, brush.levels);
            ShowFinishedCells(surface, left);
        }
        if (AutoGetCoverage() >= 1 && !wasWhole) Finish(brush);
    }

    public void ResetPaint()
    {
        foreach (PaintSurface surface in paintSurfaces) surface.Refresh();
        canvasFillPercent = 0;
        Clear(picture.Colors);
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
    public bool FindOpenPatch(Vector3 near, out Vector3 place) => FindOpenPatch(near, out place, out _);

    /// <param name="normal">Out of the surface.</param>
    public bool FindOpenPatch(Vector3 near, out Vector3 place, out Vector3 normal)
    {
        place = normal = default;
        float nearest = float.MaxValue;
        foreach (PaintSurface surface in paintSurfaces)
        {
            if (!surface.Enabled) continue;
            foreach (PaintSurface.Cell cell in surface.cells)
            {
                if (cell.ignored || cell.isDone) continue;
                Vector3 spot = surface.Transform.PointToWorld(cell.center);
                float distance = Vector3.DistanceSquared(spot, near);
                if (distance < nearest) (nearest, place, normal) = (distance, spot, surface.Transform.DirectionToWorld(cell.normal));
            }
        }
        return nearest < float.MaxValue;
    }

    /// <summary>A drop on its way down. It counts for nothing, but it stands out, 0 to 1.</summary>
    public void Trace(Vector3 position, float radius, Color? drawn, float opacity, float height)
    {
        var drop = new Cloud(position, radius);
        Spray(drop, (drawn ?? ColorBelow) with { A = opacity });
        if (height <= 0) return;
        foreach (MeshPainter.Data painted in painter.data) Stage.Drawing.Painter.Raise(picture.Heights, painted.renderer, MeshPainter.Outside, drop, height);
        if (isUneven) return;
        isUneven = true;
        Show();
    }

    /// <summary>What comes to light where this layer goes.</summary>
    Color ColorBelow => ColorOf(layer + 1);

    /// <summary>What counts as done looks done, out to the corners of the cell.</summary>
    void ShowFinishedCells(PaintSurface surface, Color left)
    {
        foreach (PaintSurface.Cell cell in surface.cells)
        {
            if (cell.isDone && !cell.looksFilled) Spray(new Cloud(surface.Transform.PointToWorld(cell.center), CellSize * surface.cellSize), left);
            cell.looksFilled = cell.isDone;
        }
    }

    void Spray(in Cloud cloud, Color left)
    {
        if (left.A == 0) return;
        foreach (MeshPainter.Data painted in painter.data) Stage.Drawing.Painter.Spray(picture.Colors, painted.renderer, MeshPainter.Outside, cloud, MeshPainter.ColorOf(MeshPainter.Outside, left));
    }

    void Level(in Cloud cloud, float share)
    {
        foreach (MeshPainter.Data painted in painter.data) Stage.Drawing.Painter.Spray(picture.Heights, painted.renderer, MeshPainter.Outside, cloud, new Color(0, 0, 0, share));
    }

    /// <summary>With the corners that nobody can reach. Water dries and polish is smooth: only paint stays as it ran.</summary>
    void Finish(Brush brush)
    {
        color = (brush.brushColor ?? color) with { A = 1 };
        isDone = true;
        if (isUneven && brush.brushColor == null)
        {
            isUneven = false;
            Clear(picture.Heights);
        }
        Clear(picture.Colors);
        Show();
        painter.FlickColorAll(Color.Mix(color, Color.White, Gleam), GleamSeconds, flicksCount: 1);
        world.asmSounds?.PlaySurfaceDone(Transform.Position);
    }

    void Clear(RenderTexture texture)
    {
        foreach (MeshPainter.Data painted in painter.data)
            if (painted.renderer.Mesh is { } mesh)
                for (int slot = 0; slot < mesh.Slots.Count; slot++)
                    if (mesh.Slots[slot].Name == MeshPainter.Outside)
                        Stage.Drawing.Painter.Fill(texture, mesh, slot, default);
    }

    void Show()
    {
        int shown = isDone ? layer + 1 : layer;
        painter.ApplyColor(ColorOf(shown));
        MaterialChange now = LookOf(shown), below = LookOf(layer + 1);
        foreach (MeshPainter.Data painted in painter.data)
            foreach (string slot in painted.slots)
            {
                MaterialChange look = painted.renderer.Change(slot);
                // Inside nobody works: it follows when all is done.
                (look.Dirt, look.Wear) = (now.Dirt, now.Wear);
                if (slot != MeshPainter.Outside) continue;
                (look.Metal, look.Roughness, look.ClearCoat) = (now.Metal, now.Roughness, now.ClearCoat);
                (look.FreshMap, look.Fresh, look.FreshHeight) = (picture.Colors, below, isUneven ? picture.Heights : null);
            }
    }

    /// <summary>Through each layer one sees what those below it have different.</summary>
    MaterialChange LookOf(int first)
    {
        var look = new MaterialChange();
        foreach ((MaterialChange one, _) in layers.Skip(first))
            (look.Dirt, look.Wear, look.Metal, look.Roughness, look.ClearCoat) =
                (look.Dirt ?? one.Dirt, look.Wear ?? one.Wear, look.Metal ?? one.Metal, look.Roughness ?? one.Roughness, look.ClearCoat ?? one.ClearCoat);
        look.Metal ??= metallic;
        return look;
    }

    Color ColorOf(int first)
    {
        float fading = 0;
        for (int i = first; i < layers.Count; i++) fading = MathF.Max(fading, layers[i].Fading);
        return Color.Mix(color, chalk, fading);
    }
}
