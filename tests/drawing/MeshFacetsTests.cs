/*
 * Checks which triangles of a mesh are kept for an eye at a given place. Row builds a mesh of
 * squares with known corner numbers, and the test turns the corner numbers that Facets.Seen writes
 * back into square numbers. ForegroundTests builds on Row as well, so its spacing of two units and
 * its six indices a square matter there too.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class MeshFacetsTests
{
    /// <summary>A row of squares, looking towards -Z and +Z in turn; each is a part of its own.</summary>
    internal static MeshView Row(int squares, Vector3 scale)
    {
        List<MeshVertex> corners = [];
        List<int> triangles = [];
        List<MeshPart> parts = [];
        for (int i = 0; i < squares; i++)
        {
            // All vertices have the same normal; the order of the corners alone makes the side.
            // With other = 1 the triangles are 0 1 2 and 0 2 3, which face -Z, with 2 they are 0 2
            // 1 and 0 3 2, which face +Z.
            int first = corners.Count, other = i % 2 == 0 ? 1 : 2;
            foreach ((int x, int y) in ((int, int)[])[(0, 0), (0, 1), (1, 1), (1, 0)]) corners.Add(new MeshVertex(new Vector3(i * 2 + x, y, 0), Vector3.UnitZ));
            parts.Add(new MeshPart(0, triangles.Count, 6));
            triangles.AddRange([first, first + other, first + 3 - other, first, first + (other == 1 ? 2 : 3), first + (other == 1 ? 3 : 2)]);
        }
        var thing = new SceneObject("row");
        thing.Transform.LocalScale = scale;
        return thing.Add(new MeshView { Mesh = new Mesh([.. corners], [.. triangles], parts, [new MeshSlot("", new Material())]) });
    }

    [Theory]
    [InlineData(0, 9, -5, false, "0 2 4 6 8")]
    [InlineData(0, 9, 5, false, "1 3 5 7")]
    [InlineData(3, 4, -5, false, "4 6")]
    [InlineData(3, 4, -5, true, "3 4 5 6")]
    public void OnlyFrontsAreKept(int firstPart, int count, float eyeZ, bool bothSides, string expected)
    {
        foreach (float side in (float[])[1, -1])
        {
            MeshView row = Row(9, new Vector3(side, 1, 1));
            row.Follow(0);
            var kept = new int[count * 6 + 1];
            var eye = new FacetEye(row, new Vector3(3, 0.5f, eyeZ), bothSides, null);
            int seen = row.Mesh!.Facets.Seen(new MeshPart(0, firstPart * 6, count * 6), eye, 100, kept);

            var triangles = kept.AsSpan(0, seen);
            // Seen adds the 100 to each corner number, and a square has four corners: 109 is
            // corner 9, of square 2.
            Assert.Equal(expected, string.Join(' ', triangles.ToArray().Select(corner => (corner - 100) / 4).Distinct()));
            Assert.Equal(expected.Split(' ').Length * 6, seen);
            // In the mirror they turn round, so that their front stays in front.
            Assert.Equal(side < 0, triangles[1] != 100 + row.Mesh.Triangles[(triangles[0] - 100) / 4 * 6 + 1]);
        }
    }
}
