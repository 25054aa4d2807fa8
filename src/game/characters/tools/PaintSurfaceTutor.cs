namespace Kestrum;

/// <summary>
/// Shows whoever holds the right tool where work is missing: a dot on each cell that is not done, in a color that no paint there has. It
/// becomes a green check mark and goes once it is.
/// </summary>
public sealed class PaintSurfaceTutor : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;

    /// <summary>Of a cell, and in meters above it.</summary>
    const float DotSize = 0.26f, CheckSize = 0.5f, Above = 0.006f;

    /// <summary>The last ones beat, so that they are found: their size, by how much, and how often a second.</summary>
    const float LastSize = 0.42f, Beat = 0.12f, BeatsPerSecond = 1.4f;

    static readonly Mesh dot = MakeDot(), check = MakeCheck();

    readonly List<Patch> patches = new(256);
    CarAssembler? assembler;
    SurfaceJob? job;
    float lastSize;

    public Material matGreen = null!, rim = null!;

    /// <summary>For the dots: on each part the one is taken that looks least like what is or comes there.</summary>
    public List<Material> marks = [];

    /// <summary>In seconds: how long a finished one is seen.</summary>
    public float hideTimeout = 1.2f;

    // One that nobody sees: a loading screen makes ready what is there, and whoever takes a tool need not wait for their shader.
    protected override void OnCreated() => AddPatch(marks[0]).Object.Active = false;

    public void EveryFrame(float seconds)
    {
        CarAssembler? now = world.player?.assembler;
        SurfaceJob? next = now?.Surfaces.SurfaceJob;
        if (now != assembler || next != job)
        {
            if (now == assembler && TickOffRest(seconds)) return;
            (assembler, job) = (now, next);
            Clear();
        }
        if (job == null) return;
        if (world.player!.state.entHeldMain is not PaintInstrument tool || tool.Work != job.Work)
        {
            foreach (Patch one in patches) one.Hide();
            return;
        }
        lastSize = LastSize + Beat * MathF.Sin((float)(Stage.Clock.Seconds * BeatsPerSecond % 1) * MathF.Tau);
        int index = 0;
        foreach (PaintCanvas canvas in assembler!.Surfaces.PaintCanvases)
        {
            Material mark = MarkOn(canvas);
            foreach (PaintSurface surface in canvas.paintSurfaces)
                if (surface.Enabled)
                    foreach (PaintSurface.Cell cell in surface.cells)
                        if (!cell.ignored)
                            Show(index++, surface, cell, mark, seconds);
        }
        for (; index < patches.Count; index++) patches[index].Hide();
    }

    protected override void OnDisabled() => Clear();

    void Show(int index, PaintSurface surface, PaintSurface.Cell cell, Material mark, float seconds)
    {
        if (index == patches.Count) patches.Add(new Patch(AddPatch(mark)));
        Patch shown = patches[index];
        if (shown.Cell != cell)
        {
            (shown.Cell, shown.DoneFor) = (cell, cell.isDone ? hideTimeout : 0);
            shown.Surface = surface;
            shown.View.Object.SetParent(surface.Object);
            shown.View.Transform.SetLocalPose(cell.center + cell.normal * Above, LyingOn(cell.normal));
            shown.Size = -1;
        }
        Draw(shown, surface, cell, mark, seconds);
    }

    MeshView AddPatch(Material mark) => Object.AddChild("patch").Add(new MeshView { Mesh = dot, Materials = [mark, rim], CastsShadow = false });

    /// <summary>What went with the last stroke is seen to go.</summary>
    /// <returns>Whether some still shows.</returns>
    bool TickOffRest(float seconds)
    {
        bool isSeen = false;
        foreach (Patch one in patches)
        {
            if (one.Size <= 0 || !one.View.IsAlive() || one is not { Cell: { } cell, Surface: { } surface, Mark: { } mark }) continue;
            if (cell.isDone) Draw(one, surface, cell, mark, seconds);
            else one.Hide();
            isSeen |= one.Size > 0;
        }
        return isSeen;
    }

    void Draw(Patch shown, PaintSurface surface, PaintSurface.Cell cell, Material mark, float seconds)
    {
        shown.DoneFor = cell.isDone ? shown.DoneFor + seconds : 0;
        float share = shown.DoneFor / hideTimeout, size = share >= 1 ? 0 : surface.cellSize * (cell.isDone ? CheckSize * Pop(share) : surface.HasFewLeft ? lastSize : DotSize);
        if (size == shown.Size && mark == shown.Mark) return;
        (shown.Size, shown.Mark) = (size, mark);
        shown.View.Object.Active = size > 0;
        shown.View.Transform.LocalScale = new Vector3(size);
        shown.View.Mesh = cell.isDone ? check : dot;
        // The second one is drawn over the first.
        (shown.View.Materials[0], shown.View.Materials[1]) = cell.isDone ? (rim, matGreen) : (mark, rim);
    }

    Material MarkOn(PaintCanvas canvas)
    {
        Color there = canvas.ShownColor, comes = job!.Work == SurfaceWork.Paint ? job.Wanted : there;
        (Material best, float farthest) = (marks[0], 0);
        foreach (Material mark in marks)
        {
            float away = MathF.Min(Away(mark, there), Away(mark, comes));
            if (away > farthest) (best, farthest) = (mark, away);
        }
        return best;

        static float Away(Material mark, Color paint) => Brush.ColorDistance(mark.Color with { A = 1 }, paint with { A = 1 });
    }

    /// <summary>It jumps up a little, then it shrinks away.</summary>
    static float Pop(float share) => share < 0.15f ? 1 + share * 2 : 1.3f * (1 - MathF.Pow((share - 0.15f) / 0.85f, 3));

    static Quaternion LyingOn(Vector3 normal)
    {
        Vector3 size = Vector3.Abs(normal), up = size.Y >= size.X && size.Y >= size.Z ? Vector3.UnitZ : Vector3.UnitY, ahead = Vector3.Normalize(up - normal * Vector3.Dot(up, normal)), right = Vector3.Cross(normal, ahead);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(right.X, right.Y, right.Z, 0, normal.X, normal.Y, normal.Z, 0, ahead.X, ahead.Y, ahead.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>One meter wide, lying on the ground, with a rim.</summary>
    static Mesh MakeDot()
    {
        const int Steps = 20;
        const float Inside = 0.42f, Outside = 0.5f;
        List<MeshVertex> corners = [new(Vector3.Zero, Vector3.UnitY)];
        List<int> ground = [], rim = [];
        for (int i = 0; i < Steps; i++)
        {
            // Clockwise from above.
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Steps);
            corners.Add(new MeshVertex(new Vector3(sin, 0, cos) * Outside, Vector3.UnitY));
            corners.Add(new MeshVertex(new Vector3(sin, 0, cos) * Inside, Vector3.UnitY));
            int outer = 1 + 2 * i, inner = outer + 1, nextOuter = 1 + 2 * ((i + 1) % Steps), nextInner = nextOuter + 1;
            ground.AddRange([0, inner, nextInner]);
            rim.AddRange([inner, outer, nextOuter, inner, nextOuter, nextInner]);
        }
        return MakeSign(corners, ground, rim);
    }

    /// <summary>A check mark as large as the dot, on a pale one that is a little thicker.</summary>
    static Mesh MakeCheck()
    {
        ReadOnlySpan<Vector2> mark = [new(-0.46f, 0.04f), new(-0.34f, 0.16f), new(-0.13f, -0.06f), new(0.34f, 0.42f), new(0.46f, 0.30f), new(-0.13f, -0.30f)];
        ReadOnlySpan<Vector2> behind = [new(-0.56f, 0.04f), new(-0.34f, 0.26f), new(-0.13f, 0.05f), new(0.34f, 0.52f), new(0.56f, 0.30f), new(-0.13f, -0.40f)];
        List<MeshVertex> corners = [];
        foreach (Vector2 one in mark) corners.Add(new MeshVertex(new Vector3(one.X, 0.03f, one.Y), Vector3.UnitY));
        foreach (Vector2 one in behind) corners.Add(new MeshVertex(new Vector3(one.X, 0, one.Y), Vector3.UnitY));
        return MakeSign(corners, [6, 7, 8, 6, 8, 11, 11, 8, 9, 11, 9, 10], [0, 1, 2, 0, 2, 5, 5, 2, 3, 5, 3, 4]);
    }

    static Mesh MakeSign(List<MeshVertex> corners, List<int> below, List<int> above) =>
        new([.. corners], [.. below, .. above], [new MeshPart(0, 0, below.Count), new MeshPart(1, below.Count, above.Count)], [new MeshSlot("below", new Material()), new MeshSlot("above", new Material())]);

    void Clear()
    {
        foreach (Patch one in patches)
            if (one.View.IsAlive())
                one.View.Object.Destroy();
        patches.Clear();
    }

    sealed class Patch(MeshView view)
    {
        public readonly MeshView View = view;
        public PaintSurface? Surface;
        public PaintSurface.Cell? Cell;
        public Material? Mark;
        public float DoneFor, Size;

        public void Hide()
        {
            if (Size == 0) return;
            Size = 0;
            View.Object.Active = false;
        }
    }
}
