/*
 * Puts positions beside a straight line and onto a closed one, and checks the point and the share
 * of the way that a projector gives back.
 */
using System.Numerics;

namespace Kestrum.Tests;

public class ProjectorTests
{
    readonly RaceSplineProjector straight = new(Lines.Straight());

    [Theory]
    [InlineData(-30, 0, 0, 0)] // before the start
    [InlineData(100, 12, 13, 0.25f)]
    [InlineData(450, 50, 50, 1)] // beyond the finish
    [InlineData(390, 9999, 49, 0.975f)] // however far he is said to be
    public void AlongAStraight(float north, int reached, int point, float percent)
    {
        SplineProjection found = straight.GetProjection(new Vector3(3, 2, north), reached, allowOvershoot: false);

        Assert.Equal((point, percent), (found.wpIndex, MathF.Round(found.percent, 4)));
        Assert.Equal(north, found.position.Z, 0.01f);
    }

    [Fact]
    public void AClosedLineGoesOn()
    {
        var circle = new RaceSplineProjector(Lines.Circle());

        // Near the end of a closed line the share counts back from the start: 0.999 of the way
        // round has to come out as about -0.001.
        Assert.InRange(circle.GetProjectionWholeSpline(Lines.On(0.999f), looped: true).percent, -0.002f, 0);
    }
}
