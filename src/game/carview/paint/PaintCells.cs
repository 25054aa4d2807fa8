namespace Kestrum;

/// <summary>Lays the cells of a <see cref="PaintSurface"/> over everything on an object that wears paint and can be got at.</summary>
static class PaintCells
{
    /// <summary>Of a whole cell: slivers at an edge are done along with what is beside them.</summary>
    const float LeastShare = 0.2f;

    /// <summary>In meters: where the eyes of somebody are who works on a spot. He looks at it from this many sides.</summary>
    const float StepAway = 1.6f, EyeHeight = 1.65f;
    const int Sides = 16;

    /// <summary>From fewer sides it is seen through a gap, and nobody would find the right spot to stand.</summary>
    const int EnoughSides = 3;

    static readonly LayerMask inTheWay = LayerMask.Of(Layer.CarPart, Layer.CarBody);

    public static PaintSurface Lay(MeshPainter painter, float cellSize, float floor)
    {
        var surface = painter.Object.Add(new PaintSurface { cellSize = cellSize });
        var patches = new Dictionary<(int, int, int, int), Patch>();
        foreach (MeshPainter.Data painted in painter.data) Collect(painted, surface, patches);
        foreach (Patch patch in patches.Values)
            if (patch.Area > LeastShare * cellSize * cellSize)
                surface.cells.Add(CellOf(patch, surface, floor));
        surface.CalculateTotal();
        return surface;
    }

    static void Collect(MeshPainter.Data painted, PaintSurface surface, Dictionary<(int, int, int, int), Patch> patches)
    {
        Mesh mesh = painted.renderer.Mesh!;
        Transform from = painted.renderer.Transform, to = surface.Transform;
        foreach (MeshPart part in mesh.Parts)
        {
            if (!painted.slots.Contains(mesh.Slots[part.Slot].Name)) continue;
            for (int i = part.First; i < part.First + part.Count; i += 3)
            {
                Vector3 a = Corner(i), b = Corner(i + 1), c = Corner(i + 2);
                Vector3 face = Vector3.Cross(b - a, c - a);
                if (face.LengthSquared() > 1e-12f) Spread(a, b, c, face);
            }
        }

        Vector3 Corner(int index) => to.PointToLocal(from.PointToWorld(mesh.Vertices[mesh.Triangles[index]].Position));

        void Spread(Vector3 a, Vector3 b, Vector3 c, Vector3 face)
        {
            float longest = MathF.Sqrt(Math.Max(Vector3.DistanceSquared(a, b), Math.Max(Vector3.DistanceSquared(b, c), Vector3.DistanceSquared(c, a))));
            int pieces = (int)MathF.Ceiling(longest / (surface.cellSize / 3));
            float area = face.Length() / 2 / (pieces * pieces);
            int side = SideOf(face);
            for (int row = 0; row < pieces; row++)
                for (int k = 0; k < 2 * (pieces - row) - 1; k++)
                {
                    // Upright pieces and, between them, those that stand on their heads.
                    float inset = k % 2 == 0 ? 1f / 3 : 2f / 3;
                    Vector3 spot = a + (b - a) * ((row + inset) / pieces) + (c - a) * ((k / 2 + inset) / pieces);
                    (int, int, int, int) key = ((int)MathF.Floor(spot.X / surface.cellSize), (int)MathF.Floor(spot.Y / surface.cellSize),
                        (int)MathF.Floor(spot.Z / surface.cellSize), side);
                    if (!patches.TryGetValue(key, out Patch? patch)) patches[key] = patch = new Patch();
                    patch.Spots += spot * area;
                    patch.Area += area;
                }
        }
    }

    static PaintSurface.Cell CellOf(Patch patch, PaintSurface surface, float floor)
    {
        Vector3 center = patch.Spots / patch.Area;
        return new PaintSurface.Cell { center = center, ignored = !IsWithinReach(surface, surface.Transform.PointToWorld(center), floor) };
    }

    static bool IsWithinReach(PaintSurface surface, Vector3 spot, float floor)
    {
        int seen = 0;
        for (int side = 0; side < Sides; side++)
        {
            (float sin, float cos) = MathF.SinCos(side * MathF.Tau / Sides);
            Vector3 eyes = new(spot.X + sin * StepAway, floor + EyeHeight, spot.Z + cos * StepAway);
            if (surface.Stage.Physics.Ray(eyes, spot - eyes, PaintSurface.CastDistance, inTheWay, out Hit hit)
                && hit.Object == surface.Object && Vector3.Distance(hit.Point, spot) < surface.cellSize / 3)
                seen++;
        }
        return seen >= EnoughSides;
    }

    /// <summary>Sheet metal has two sides in one place.</summary>
    static int SideOf(Vector3 normal)
    {
        Vector3 size = Vector3.Abs(normal);
        return size.X >= size.Y && size.X >= size.Z ? MathF.Sign(normal.X) : size.Y >= size.Z ? 2 * MathF.Sign(normal.Y) : 3 * MathF.Sign(normal.Z);
    }

    sealed class Patch
    {
        public Vector3 Spots;
        public float Area;
    }
}
