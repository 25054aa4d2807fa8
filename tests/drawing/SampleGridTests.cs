using System.Numerics;
using System.Runtime.Intrinsics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SampleGridTests
{
    /// <summary>A picture of 100 x 100 pixels, a metre wide a metre ahead: there the middles of pixels lie 1 cm apart, and 5 mm from the middle.</summary>
    [Theory]
    [InlineData(0.1f, 0.1f, 0.8f, 0)] // between four of them
    [InlineData(0.1f, 0.6f, 0.8f, 0)] // through a row of them, but between two columns
    [InlineData(-0.2f, -0.2f, 0.6f, 3)] // it covers one
    [InlineData(-0.6f, -0.6f, 1.1f, 0)] // one lies in the box round it, beyond its long side
    [InlineData(-2, -2, 9, 3)]
    [InlineData(-70, -2, 9, 0)] // beside the picture
    public void OnlyWhatCoversThemIsKept(float x, float y, float size, int expected)
    {
        var eye = new Vector3(300, 2, -40);
        ViewPoint view = ViewPoint.Along(eye, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, ViewPoint.Perspective(2 * MathF.Atan(0.5f) * 180 / MathF.PI, 1, 0.1f, 100));
        var grid = new SampleGrid(view, new TargetView(0, 0, 100, 100));
        MeshVertex[] corners = [Corner(x, y), Corner(x, y + size), Corner(x + size, y)];

        foreach (int[] triangle in (int[][])[[0, 1, 2], [0, 2, 1]])
            Assert.Equal(expected, grid.Keep(triangle, corners, Matrix4x4.CreateTranslation(eye + Vector3.UnitZ), new Vector128<float>[3]));

        static MeshVertex Corner(float x, float y) => new(new Vector3(x - 0.5f, y - 0.5f, 0) / 100, Vector3.UnitZ);
    }
}
