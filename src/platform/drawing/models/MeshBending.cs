using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Meshes are shared by all that show them; what gets dented needs one of its own.</summary>
public static class MeshBending
{
    /// <summary>The same thing with its corners elsewhere. Its simple version bends along.</summary>
    public static Mesh Bend(this Mesh mesh, Func<Vector3, Vector3> bend)
    {
        ReadOnlySpan<MeshVertex> before = mesh.Vertices;
        var places = new Vector3[before.Length];
        for (int i = 0; i < places.Length; i++) places[i] = bend(before[i].Position);

        var normals = new Vector3[places.Length];
        ReadOnlySpan<int> triangles = mesh.Triangles;
        for (int i = 0; i < triangles.Length; i += 3)
        {
            (int a, int b, int c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
            if (places[a] == before[a].Position && places[b] == before[b].Position && places[c] == before[c].Position) continue;
            Vector3 face = Vector3.Cross(places[b] - places[a], places[c] - places[a]);
            // Clockwise corners: the cross product of a face that has not moved tells which way is out.
            if (Vector3.Dot(face, before[a].Normal) < 0) face = -face;
            normals[a] += face;
            normals[b] += face;
            normals[c] += face;
        }

        var corners = new MeshVertex[places.Length];
        for (int i = 0; i < corners.Length; i++)
        {
            bool hasMoved = normals[i].LengthSquared() > 1e-16f;
            corners[i] = hasMoved ? before[i].MovedTo(places[i], Vector3.Normalize(normals[i])) : before[i];
        }
        return new Mesh(corners, triangles.ToArray(), mesh.Parts, mesh.Slots)
        {
            Shade = mesh.Shade,
            LightMap = mesh.LightMap,
            ModelRadius = mesh.ModelRadius,
            Pieces = mesh.Pieces,
            Far = mesh.Far?.Bend(bend),
        };
    }
}
