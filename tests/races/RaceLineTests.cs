using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class RaceLineTests
{
    /// <summary>Drivers aim a few points ahead and take the nearest one for where they are, so none may lie far off or lead back.</summary>
    [Fact]
    public void EachRaceHasOneEvenWayFromItsStartToItsFinish()
    {
        var content = new Content(Kestrum.ContentFolder.Find(), typeof(RaceSplineData).Assembly);
        string[] paths = [.. content.List("races").Where(path => path.Contains("path_"))];
        Assert.Equal(10, paths.Length);
        Assert.All(paths, path =>
        {
            RaceSplineData line = content.Asset<RaceSplineData>(path);
            float length = 0;
            foreach ((RaceSplineData.Point from, RaceSplineData.Point to) in line.points.Zip(line.points.Skip(1)))
            {
                Vector3 step = to.position - from.position;
                Assert.InRange(step.Length(), 2.5f, 9.5f);
                Assert.True(Vector3.Dot(step / step.Length(), from.forward) > 0.9f && to.percent > from.percent, $"it leads back at {from.position}");
                length += step.Length();
            }
            Assert.Equal((0, 1), (line.points[0].percent, line.points[^1].percent));
            Assert.InRange(length / line.totalLength, 0.97f, 1.03f);
        });
    }
}
