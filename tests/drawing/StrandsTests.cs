/*
 * Builds a tube of twelve flat sides and checks how Strands treats it. RadiusOf must tell a thin
 * wire's radius and give about 0 for a pole, and Round must give corners at the same place one
 * common normal, changing the array it gets.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class StrandsTests
{
    [Theory]
    [InlineData(0.01f, 0.01f)]
    [InlineData(0.1f, 0)] // a pole
    public void AWireIsKnownByItsThickness(float radius, float expected)
    {
        const int Sides = 12;
        List<MeshVertex> vertices = [];
        List<int> triangles = [];
        for (int i = 0; i < Sides; i++)
        {
            // Each side has corners of its own, as on hard edges.
            int first = vertices.Count;
            // The remainder brings the last side back to corner 0 with exactly the same numbers,
            // which the grouping by position below relies on.
            foreach (int corner in (int[])[i, (i + 1) % Sides])
            {
                (float y, float x) = MathF.SinCos(corner * MathF.Tau / Sides);
                (float up, float along) = MathF.SinCos((i + 0.5f) * MathF.Tau / Sides);
                vertices.Add(new MeshVertex(new Vector3(x * radius, y * radius, -20), new Vector3(along, up, 0)));
                vertices.Add(new MeshVertex(new Vector3(x * radius, y * radius, 20), new Vector3(along, up, 0)));
            }
            triangles.AddRange([first, first + 1, first + 2, first + 2, first + 1, first + 3]);
        }

        MeshVertex[] wire = [.. vertices];
        Assert.Equal(expected, Strands.RadiusOf(wire, triangles.ToArray()), 0.004f);

        Strands.Round(wire);
        Assert.All(wire.GroupBy(vertex => vertex.Position), place => Assert.Single(place.Select(vertex => vertex.Normal).Distinct()));
    }
}
