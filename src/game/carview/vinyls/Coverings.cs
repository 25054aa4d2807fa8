/*
 * Sends a short line outwards from a spot on the paint, takes it into the space of each piece
 * whose box it may touch, and reports the spot as hidden once a triangle there crosses it.
 */
namespace Kestrum;

/// <summary>What stands on the paint of a car without being painted itself, such as scoops and strips: nobody would see what sticks below it.</summary>
sealed class Coverings(List<(Mesh Mesh, Matrix4x4 FromCar)> pieces)
{
    /// <summary>In meters above the paint.</summary>
    const float Nearest = 0.003f, Highest = 0.25f;

    /// <summary>All seen from the car.</summary>
    public bool Hide(Vector3 place, Vector3 normal)
    {
        foreach ((Mesh mesh, Matrix4x4 fromCar) in pieces)
        {
            // The normal must have length 1, or the two heights are not meters.
            Vector3 from = Vector3.Transform(place + normal * Nearest, fromCar), way = Vector3.Transform(place + normal * Highest, fromCar) - from;
            Vector3 low = Vector3.Min(from, from + way), high = Vector3.Max(from, from + way);
            // Boxes that are apart on any axis cannot meet.
            if (Vector3.Min(high, mesh.Bounds.Min) != mesh.Bounds.Min || Vector3.Max(low, mesh.Bounds.Max) != mesh.Bounds.Max) continue;
            foreach (MeshPart part in mesh.Parts)
                if (mesh.Slots[part.Slot].Name != MeshPainter.Outside && Meets(mesh, part, from, way))
                    return true;
        }
        return false;
    }

    static bool Meets(Mesh mesh, MeshPart part, Vector3 from, Vector3 way)
    {
        for (int i = part.First; i < part.First + part.Count; i += 3)
        {
            Vector3 a = mesh.Vertices[mesh.Triangles[i]].Position, b = mesh.Vertices[mesh.Triangles[i + 1]].Position - a, c = mesh.Vertices[mesh.Triangles[i + 2]].Position - a;
            Vector3 across = Vector3.Cross(way, c), offset = from - a, turned = Vector3.Cross(offset, b);
            float size = Vector3.Dot(b, across);
            // Nearly parallel to the triangle: the divisions below would blow up. Either sign
            // passes, so both faces count.
            if (MathF.Abs(size) < 1e-12f) continue;
            float u = Vector3.Dot(offset, across) / size, v = Vector3.Dot(way, turned) / size, far = Vector3.Dot(c, turned) / size;
            // Since way is not normalized, far is a share of it: 1 cm above the paint gives (0.01
            // - 0.003) / 0.247, about 0.03.
            if (u >= 0 && v >= 0 && u + v <= 1 && far is > 0 and < 1) return true;
        }
        return false;
    }
}
