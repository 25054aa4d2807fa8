namespace Kestrum;

/// <summary>Lays the cells of a <see cref="PaintSurface"/> over everything on an object that wears paint and can be got at.</summary>
static class PaintCells
{
    /// <summary>Of a whole cell: slivers at an edge are done along with what is beside them.</summary>
    const float LeastShare = 0.35f;

    const float LayerDepth = 0.6f; // meters

    /// <summary>Seen flatter than this, as a sine, a spot is hard to aim at; and what looks down so much is hard to find below a fender's edge.</summary>
    const float FlattestLook = 0.3f, Underside = 0.3f;

    /// <summary>From fewer places it is seen through a gap, and nobody would find the right one to stand.</summary>
    const int EnoughPlaces = 6;

    public static PaintSurface Lay(MeshPainter painter, float cellSize, StandingPlaces places)
    {
        var surface = painter.Object.Add(new PaintSurface { cellSize = cellSize });
        var patches = new Dictionary<(int, int, int, int), Patch>();
        foreach (MeshPainter.Data painted in painter.data) Collect(painted, surface, patches);
        foreach (Patch patch in patches.Values)
            if (patch.Area > LeastShare * cellSize * cellSize)
                surface.cells.Add(CellOf(patch, surface, places));
        surface.CalculateTotal();
        return surface;
    }

    static void Collect(MeshPainter.Data painted, PaintSurface surface, Dictionary<(int, int, int, int), Patch> patches)
    {
        Mesh mesh = painted.renderer.Mesh!;
        Transform from = painted.renderer.Transform, to = surface.Transform;
        foreach (MeshPart part in mesh.Parts)
        {
            if (mesh.Slots[part.Slot].Name != MeshPainter.Outside) continue;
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
                    Vector3 cell = spot / new Vector3(surface.cellSize);
                    // Seen from their side they lie in rows; what is far behind is another surface.
                    if (Math.Abs(side) == 1) cell.X = spot.X / LayerDepth;
                    else if (Math.Abs(side) == 2) cell.Y = spot.Y / LayerDepth;
                    else cell.Z = spot.Z / LayerDepth;
                    (int, int, int, int) key = ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y), (int)MathF.Floor(cell.Z), side);
                    if (!patches.TryGetValue(key, out Patch? patch)) patches[key] = patch = new Patch();
                    patch.Spots += spot * area;
                    patch.Normals += face;
                    patch.Area += area;
                }
        }
    }

    static PaintSurface.Cell CellOf(Patch patch, PaintSurface surface, StandingPlaces places)
    {
        Vector3 center = patch.Spots / patch.Area, normal = Vector3.Normalize(patch.Normals);
        return new PaintSurface.Cell { center = center, normal = normal, ignored = !IsWithinReach(surface, surface.Transform.PointToWorld(center), surface.Transform.DirectionToWorld(normal), places) };
    }

    /// <summary>Of the tool with the shortest arm.</summary>
    static bool IsWithinReach(PaintSurface surface, Vector3 spot, Vector3 normal, StandingPlaces places)
    {
        if (normal.Y < -Underside) return false;
        int seen = 0;
        foreach (Vector3 eyes in places.Eyes)
        {
            Vector3 way = spot - eyes;
            float distance = way.Length();
            if (distance > PaintSurface.ArmLength || -Vector3.Dot(way, normal) < FlattestLook * distance) continue;
            if (surface.Stage.Physics.Ray(eyes, way, PaintSurface.CastDistance, PaintSurface.Hiding, out Hit hit)
                && hit.Object == surface.Object && Vector3.Distance(hit.Point, spot) < surface.cellSize / 3
                && ++seen == EnoughPlaces)
                return true;
        }
        return false;
    }

    /// <summary>Sheet metal has two sides in one place.</summary>
    static int SideOf(Vector3 normal)
    {
        Vector3 size = Vector3.Abs(normal);
        return size.X >= size.Y && size.X >= size.Z ? MathF.Sign(normal.X) : size.Y >= size.Z ? 2 * MathF.Sign(normal.Y) : 3 * MathF.Sign(normal.Z);
    }

    sealed class Patch
    {
        public Vector3 Spots, Normals;
        public float Area;
    }
}
