using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>Things called "wires …": from afar they would be thinner than a pixel and fall into dots, so the shader keeps them thicker.</summary>
static class Strands
{
    public const string Name = "wires ";

    /// <summary>The same for whatever wears this material, such as the wires on a heated window.</summary>
    public const string Material = "thread";
    const float GreatestRadius = 0.03f;

    /// <summary>How thick the wires among these triangles are, or 0 for what carries them.</summary>
    public static float RadiusOf(MeshVertex[] vertices, ReadOnlySpan<int> triangles)
    {
        float surface = 0, content = 0;
        for (int i = 0; i < triangles.Length; i += 3)
        {
            Vector3 a = vertices[triangles[i]].Position, b = vertices[triangles[i + 1]].Position, c = vertices[triangles[i + 2]].Position;
            Vector3 across = Vector3.Cross(b - a, c - a);
            surface += across.Length() / 2;
            content += Vector3.Dot(a - vertices[triangles[0]].Position, across) / 6;
        }
        // A long cylinder holds half its radius for each unit of its surface.
        float radius = surface > 0 ? 2 * MathF.Abs(content) / surface : 0;
        return radius < GreatestRadius ? radius : 0;
    }

    /// <summary>One direction for each place: what grows along it must not burst open at its edges.</summary>
    public static void Round(Span<MeshVertex> vertices)
    {
        Dictionary<Vector3, Vector3> outwards = [];
        foreach (MeshVertex vertex in vertices) CollectionsMarshal.GetValueRefOrAddDefault(outwards, vertex.Position, out _) += vertex.Normal;
        for (int i = 0; i < vertices.Length; i++)
        {
            Vector3 sum = outwards[vertices[i].Position];
            if (sum.LengthSquared() > 0.01f) vertices[i] = vertices[i].MovedTo(vertices[i].Position, Vector3.Normalize(sum));
        }
    }
}
