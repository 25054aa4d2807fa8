namespace Kestrum;

/// <summary>
/// Shows whoever holds the right tool where work is missing: a red patch on each cell that is not done, which turns green and
/// goes once it is.
/// </summary>
public sealed class PaintSurfaceTutor : Component, IEveryFrame
{
    /// <summary>Of a cell, and in meters above it.</summary>
    const float Size = 0.38f, Above = 0.006f;

    static readonly Mesh tile = MakeTile();

    readonly List<Patch> patches = new(256);
    CarAssembler? assembler;
    SurfaceJob? job;

    public Material matRed = null!, matGreen = null!, rim = null!;

    /// <summary>In seconds: how long a finished one is seen.</summary>
    public float hideTimeout = 1.2f;

    public void EveryFrame(float seconds)
    {
        CarAssembler? now = GameWorld.Self.player?.assembler;
        if (now != assembler || now?.SurfaceJob != job)
        {
            (assembler, job) = (now, now?.SurfaceJob);
            Clear();
        }
        if (job == null) return;
        if (GameWorld.Self.player!.state.entHeldMain is not PaintInstrument tool || tool.Work != job.Work)
        {
            foreach (Patch one in patches) one.Hide();
            return;
        }
        int index = 0;
        foreach (PaintCanvas canvas in assembler!.PaintCanvases)
            foreach (PaintSurface surface in canvas.paintSurfaces)
                if (surface.Enabled)
                    foreach (PaintSurface.Cell cell in surface.cells)
                        if (!cell.ignored)
                            Show(index++, surface, cell, seconds);
        for (; index < patches.Count; index++) patches[index].Hide();
    }

    protected override void OnDisabled() => Clear();

    void Show(int index, PaintSurface surface, PaintSurface.Cell cell, float seconds)
    {
        if (index == patches.Count) patches.Add(new Patch(Object.AddChild("patch").Add(new MeshView { Mesh = tile, Materials = [matRed, rim], CastsShadow = false })));
        Patch shown = patches[index];
        if (shown.Cell != cell)
        {
            (shown.Cell, shown.DoneFor) = (cell, cell.isDone ? hideTimeout : 0);
            shown.View.Object.SetParent(surface.Object);
            shown.View.Transform.SetLocalPose(cell.center + cell.normal * Above, LyingOn(cell.normal));
            shown.Size = -1;
        }
        shown.DoneFor = cell.isDone ? shown.DoneFor + seconds : 0;
        float share = shown.DoneFor / hideTimeout, size = share >= 1 ? 0 : surface.cellSize * Size * (cell.isDone ? Pop(share) : 1);
        if (size == shown.Size) return;
        shown.Size = size;
        shown.View.Object.Active = size > 0;
        shown.View.Transform.LocalScale = new Vector3(size);
        shown.View.Materials[0] = cell.isDone ? matGreen : matRed;
    }

    /// <summary>It jumps up a little, then it shrinks away.</summary>
    static float Pop(float share) => share < 0.15f ? 1 + share * 2 : 1.3f * (1 - MathF.Pow((share - 0.15f) / 0.85f, 3));

    static Quaternion LyingOn(Vector3 normal)
    {
        Vector3 size = Vector3.Abs(normal), up = size.Y >= size.X && size.Y >= size.Z ? Vector3.UnitZ : Vector3.UnitY, ahead = Vector3.Normalize(up - normal * Vector3.Dot(up, normal)), right = Vector3.Cross(normal, ahead);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(right.X, right.Y, right.Z, 0, normal.X, normal.Y, normal.Z, 0, ahead.X, ahead.Y, ahead.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>One meter wide, with round corners, lying on the ground.</summary>
    static Mesh MakeTile()
    {
        const int Steps = 5;
        const float Round = 0.22f, Inside = 0.9f;
        List<MeshVertex> corners = [new(Vector3.Zero, Vector3.UnitY)];
        List<int> ground = [], rim = [];
        for (int i = 0; i < 4 * Steps; i++)
        {
            // Clockwise from above, quarter by quarter.
            (float sin, float cos) = MathF.SinCos((i / Steps + i % Steps / (Steps - 1f)) * MathF.PI / 2);
            Vector2 middle = new Vector2(i / Steps is 0 or 1 ? 1 : -1, i / Steps is 0 or 3 ? 1 : -1) * (0.5f - Round);
            corners.Add(new MeshVertex(new Vector3(middle.X + sin * Round, 0, middle.Y + cos * Round), Vector3.UnitY));
            corners.Add(new MeshVertex(new Vector3(middle.X + sin * Round, 0, middle.Y + cos * Round) * Inside, Vector3.UnitY));
            int outer = 1 + 2 * i, inner = outer + 1, nextOuter = 1 + 2 * ((i + 1) % (4 * Steps)), nextInner = nextOuter + 1;
            ground.AddRange([0, inner, nextInner]);
            rim.AddRange([inner, outer, nextOuter, inner, nextOuter, nextInner]);
        }
        return new Mesh([.. corners], [.. ground, .. rim], [new MeshPart(0, 0, ground.Count), new MeshPart(1, ground.Count, rim.Count)], [new MeshSlot("patch", new Material()), new MeshSlot("rim", new Material())]);
    }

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
        public PaintSurface.Cell? Cell;
        public float DoneFor, Size;

        public void Hide()
        {
            if (Size == 0) return;
            Size = 0;
            View.Object.Active = false;
        }
    }
}
