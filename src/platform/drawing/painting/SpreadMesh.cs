/*
 * Computes texture places from positions alone, so that a slot can be painted. Make sorts its
 * triangles by the axis they face most, gives each side corners of its own, and stacks the six
 * flat views in one picture. MakeFlat looks at the slot along one averaged direction instead. Both
 * measure the area first and divide by it afterwards, which brings the slot's places between 0 and
 * 1, and return a new mesh.
 */
using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Makes a shape ready for a <see cref="TexturePainter"/> that was never meant to be painted: what wears one of its materials
/// gets a place of its own on a picture, seen from six sides.
/// </summary>
public static class SpreadMesh
{
    const int Sides = 6;
    const float Gap = 0.02f; // metres between the sides, so that they do not run into each other

    /// <summary>A copy whose slot has another name, and lies spread out over a whole picture.</summary>
    public static Mesh Make(Mesh mesh, string slot, string name)
    {
        List<MeshVertex> vertices = [.. mesh.Vertices];
        int[] triangles = mesh.Triangles.ToArray();
        // Triangles of one side go on sharing a corner, while a corner between two sides is copied
        // for each, as it needs two places. The old ones stay in the list, so the indices of other
        // slots remain valid.
        var made = new Dictionary<(int Corner, int Side), int>();
        var areas = new Bounds2[Sides];
        foreach (MeshPart part in mesh.Parts)
        {
            if (mesh.Slots[part.Slot].Name != slot) continue;
            for (int i = part.First; i < part.First + part.Count; i += 3)
            {
                int side = SideOf(vertices[triangles[i]].Position, vertices[triangles[i + 1]].Position, vertices[triangles[i + 2]].Position);
                for (int corner = i; corner < i + 3; corner++)
                {
                    (int, int) key = (triangles[corner], side);
                    if (!made.TryGetValue(key, out int own))
                    {
                        made[key] = own = vertices.Count;
                        vertices.Add(vertices[triangles[corner]]);
                        areas[side].Add(Seen(vertices[own].Position, side));
                    }
                    // Triangles keep their order and count, so the old parts still fit.
                    triangles[corner] = own;
                }
            }
        }

        // One below the other.
        Vector2 size = new(areas.Max(static area => area.Size.X) + 2 * Gap, areas.Sum(static area => area.Size.Y + Gap) + Gap);
        // With heights of 1 and 2 m, the first two sides begin at 0.02 and 1.04. An empty side
        // still takes its gap.
        float top = Gap;
        for (int side = 0; side < Sides; side++)
        {
            foreach (((_, int seenFrom), int own) in made)
                if (seenFrom == side)
                    vertices[own] = vertices[own].PlacedAt((Seen(vertices[own].Position, side) - areas[side].Least + new Vector2(Gap, top)) / size);
            top += areas[side].Size.Y + Gap;
        }
        MeshSlot[] slots = [.. mesh.Slots.Select(one => one.Name == slot ? one with { Name = name } : one)];
        return new Mesh([.. vertices], triangles, mesh.Parts, slots) { Shade = mesh.Shade, LightMap = mesh.LightMap, ModelRadius = mesh.ModelRadius, Pieces = mesh.Pieces };
    }

    /// <summary>For a pane: both of its sides lie on the same place, so that one sees through it what sticks on the other.</summary>
    public static Mesh MakeFlat(Mesh mesh, string slot)
    {
        Vector3 facing = default;
        foreach ((Vector3 a, Vector3 b, Vector3 c) in TrianglesOf(mesh, slot))
        {
            Vector3 way = Vector3.Cross(b - a, c - a);
            // The two sides of a pane would cancel out, so whatever points against the sum is
            // turned round. The length is twice the area, so large triangles count for more.
            facing += Vector3.Dot(way, facing) < 0 ? -way : way;
        }
        facing = Vector3.Normalize(facing);
        // Near the vertical, the cross product with Y shrinks towards zero, so Z takes its place.
        Vector3 right = Vector3.Normalize(Vector3.Cross(MathF.Abs(facing.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY, facing)), down = Vector3.Cross(right, facing);
        var area = new Bounds2();
        foreach ((Vector3 a, Vector3 b, Vector3 c) in TrianglesOf(mesh, slot))
            foreach (Vector3 corner in (ReadOnlySpan<Vector3>)[a, b, c])
                area.Add(new Vector2(Vector3.Dot(corner, right), Vector3.Dot(corner, down)));
        return Lay(mesh);

        // Every corner is laid, but the slot alone sets the area, so others may fall outside 0 to
        // 1. Far gets the same axes and area, so one picture fits both.
        Mesh Lay(Mesh one) => new([.. one.Vertices.ToArray().Select(vertex => vertex.PlacedAt((new Vector2(Vector3.Dot(vertex.Position, right), Vector3.Dot(vertex.Position, down)) - area.Least + new Vector2(Gap)) / (area.Size + new Vector2(2 * Gap))))],
            one.Triangles.ToArray(), one.Parts, one.Slots)
        {
            Shade = one.Shade, LightMap = one.LightMap, ModelRadius = one.ModelRadius, Pieces = one.Pieces, Far = one.Far == null ? null : Lay(one.Far),
        };
    }

    static IEnumerable<(Vector3, Vector3, Vector3)> TrianglesOf(Mesh mesh, string slot)
    {
        foreach (MeshPart part in mesh.Parts)
            if (mesh.Slots[part.Slot].Name == slot)
                for (int i = part.First; i < part.First + part.Count; i += 3)
                    yield return (mesh.Vertices[mesh.Triangles[i]].Position, mesh.Vertices[mesh.Triangles[i + 1]].Position, mesh.Vertices[mesh.Triangles[i + 2]].Position);
    }

    static int SideOf(Vector3 a, Vector3 b, Vector3 c)
    {
        // The lengths are only compared, so (1, -3, 2) gives side 3 as it is. On a tie X goes
        // before Y and Y before Z; a triangle without area ends up at 1.
        Vector3 normal = Vector3.Cross(b - a, c - a), size = Vector3.Abs(normal);
        return size.X >= size.Y && size.X >= size.Z ? normal.X > 0 ? 0 : 1 : size.Y >= size.Z ? normal.Y > 0 ? 2 : 3 : normal.Z > 0 ? 4 : 5;
    }

    static Vector2 Seen(Vector3 place, int side) => (side / 2) switch { 0 => new Vector2(place.Z, place.Y), 1 => new Vector2(place.X, place.Z), _ => new Vector2(place.X, place.Y) };

    struct Bounds2
    {
        Vector2 most;
        /// <summary>
        /// Without it, the zero that a new struct holds would count as a place.
        /// </summary>
        bool isFilled;

        public Vector2 Least { get; private set; }
        public readonly Vector2 Size => most - Least;

        public void Add(Vector2 place)
        {
            (Least, most) = isFilled ? (Vector2.Min(Least, place), Vector2.Max(most, place)) : (place, place);
            isFilled = true;
        }
    }
}
