using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SkylineTests
{
    // A house 10 m wide and deep and 8 m high begins 20 m ahead. A thing of 1 m stands at (x, z), its top at a height.
    [Theory]
    [InlineData(0, 40, 3, 1.7f, true)]
    [InlineData(0, 40, 16, 1.7f, false)] // looks over the roof
    [InlineData(0, 15, 3, 1.7f, false)] // stands before it
    [InlineData(12, 40, 3, 1.7f, false)] // half beside it
    [InlineData(25, 40, 3, 1.7f, false)]
    [InlineData(0, -40, 3, 1.7f, false)] // behind the eye
    [InlineData(0, 40, 3, 20, true)] // from a hill, close behind the house
    [InlineData(0, 80, 3, 20, false)] // and further down the street
    public void AHouseHidesWhatStandsBehindIt(float x, float z, float top, float eye, bool isHidden)
    {
        using var test = new TestStage();
        SceneObject house = test.Add("house");
        house.Transform.Position = new Vector3(100, 0, 25);
        house.Add(new SightBlocker { Size = new Vector3(10, 8, 10), Center = new Vector3(0, 4, 0) });

        Skyline? skyline = new Skyline().SeenFrom(new Vector3(100, eye, 0), Vector3.UnitZ, test.Stage.Drawing.SightBlockers);

        Assert.Equal(isHidden, skyline!.Hides(new Vector3(100 + x, top - 1, z), radius: 1, top));
    }
}
