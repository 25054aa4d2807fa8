/*
 * Cuts three letters into a mesh and checks whether any triangle covers the origin, where the
 * middle letter lies. One with a hole there must leave it open, and a full one must cover it.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class TextShapeTests
{
    /// <summary>Of three letters side by side the middle one lies at the origin.</summary>
    [Theory]
    [InlineData("ИОИ", false)]
    [InlineData("ИЖИ", true)]
    [InlineData("아ㅇ아", false)]
    [InlineData("ठठठ", false)]
    public void LettersAreCutOutWithTheirHoles(string text, bool isFull)
    {
        using var test = new TestStage(GameContent.Shared);
        Mesh mesh = TextShape.Cut(test.Stage.Content.Asset<Font>("ui/fonts/strong"), text, new MeshSlot("letters", new Material())).Mesh;

        bool isCovered = Enumerable.Range(0, mesh.Triangles.Length / 3).Any(triangle => IsAround(mesh, triangle * 3));

        Assert.Equal(isFull, isCovered);
    }

    static bool IsAround(Mesh mesh, int first)
    {
        Vector3 a = mesh.Vertices[mesh.Triangles[first]].Position, b = mesh.Vertices[mesh.Triangles[first + 1]].Position, c = mesh.Vertices[mesh.Triangles[first + 2]].Position;
        // The origin is inside when it lies on the same side of all three edges, whichever way the
        // triangle winds.
        return Side(a, b) == Side(b, c) && Side(b, c) == Side(c, a);
    }

    static int Side(Vector3 from, Vector3 to) => MathF.Sign(from.X * to.Y - from.Y * to.X);
}
