/*
 * Spreads a box over a texture and checks that its slot takes the new name and that its six sides
 * land apart. The middle of each side must lie inside the texture and more than 0.1 from the
 * others.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SpreadMeshTests
{
    [Fact]
    public void EverySideOfABoxGetsAPlaceOfItsOwn()
    {
        Mesh spread = SpreadMesh.Make(Box(), "plastic", "paint");

        Assert.Equal("paint", spread.Slots[0].Name);
        Vector2[] middles = [.. Enumerable.Range(0, 6).Select(side => MiddleOf(spread, side))];
        Assert.All(middles, middle => Assert.True(middle is { X: > 0 and < 1, Y: > 0 and < 1 }));
        for (int a = 0; a < 6; a++)
            for (int b = 0; b < a; b++)
                Assert.True(Vector2.Distance(middles[a], middles[b]) > 0.1f, $"sides {a} and {b} lie on each other");
    }

    /// <summary>
    /// Six entries in a row make a side, so this holds only while Make keeps the order of
    /// triangles. Two opposite corners count twice, which leaves the middle where it is.
    /// </summary>
    static Vector2 MiddleOf(Mesh mesh, int side)
    {
        Vector2 sum = default;
        for (int i = 0; i < 6; i++) sum += mesh.Vertices[mesh.Triangles[side * 6 + i]].TexturePlace;
        return sum / 6;
    }

    /// <summary>Its corners are shared by three sides each.</summary>
    static Mesh Box()
    {
        // The bits of i are x, y and z: corner 5 lies at (1, 0, 1).
        MeshVertex[] corners = [.. Enumerable.Range(0, 8).Select(i => new MeshVertex(new Vector3(i & 1, i >> 1 & 1, i >> 2), Vector3.UnitY))];
        int[] triangles = [0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5, 2, 6, 7, 2, 7, 3, 0, 1, 5, 0, 5, 4];
        return new Mesh(corners, triangles, [new MeshPart(0, 0, triangles.Length)], [new MeshSlot("plastic", new Material())]);
    }
}
