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
                    triangles[corner] = own;
                }
            }
        }

        // One below the other.
        Vector2 size = new(areas.Max(static area => area.Size.X) + 2 * Gap, areas.Sum(static area => area.Size.Y + Gap) + Gap);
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

    static int SideOf(Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 normal = Vector3.Cross(b - a, c - a), size = Vector3.Abs(normal);
        return size.X >= size.Y && size.X >= size.Z ? normal.X > 0 ? 0 : 1 : size.Y >= size.Z ? normal.Y > 0 ? 2 : 3 : normal.Z > 0 ? 4 : 5;
    }

    static Vector2 Seen(Vector3 place, int side) => (side / 2) switch { 0 => new Vector2(place.Z, place.Y), 1 => new Vector2(place.X, place.Z), _ => new Vector2(place.X, place.Y) };

    struct Bounds2
    {
        Vector2 most;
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
