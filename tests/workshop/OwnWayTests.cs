/*
 * Feeds OwnWay made-up seconds through Spend and reads IsLed after each stage, so no real time
 * passes. Each test builds its own OwnWay from one known step. Calls build on earlier ones, so
 * their order matters.
 */
namespace Kestrum.Tests;

/// <summary>When somebody who builds is led, and when he is left to himself.</summary>
public sealed class OwnWayTests
{
    readonly List<string> known = ["pick up"];

    [Fact]
    public void WhoKnowsTheStepIsLedOnlyWhenHeAsksOrGetsNowhere()
    {
        var way = new OwnWay(known);
        way.Spend(OwnWay.LooksRound - 1, "pick up");
        Assert.False(way.IsLed);
        // Time adds up across calls: LooksRound - 1 plus 2 passes the limit by one.
        way.Spend(2, "pick up");
        Assert.True(way.IsLed);

        way.GetOn();
        Assert.False(way.IsLed);
        way.Ask();
        Assert.True(way.IsLed);
    }

    [Fact]
    public void ThroughANewKindOfStepHeIsLedOnce()
    {
        var way = new OwnWay(known);
        way.Spend(3, "balance");
        Assert.True(way.IsLed);
        way.Spend(0, "pick up");
        Assert.False(way.IsLed);
        way.Spend(0, "balance");
        Assert.False(way.IsLed);
    }

    [Fact]
    public void WhoIsSlowHasHelpSoonerUntilHeIsQuickAgain()
    {
        var way = new OwnWay(known);
        for (int step = 0; step < 3; step++) Do(OwnWay.LooksRound + 1);
        // GetOn has just closed the third step, so being led here comes from earlier slowness, not
        // from time on this step.
        Assert.True(way.IsLed);
        for (int step = 0; step < 4; step++) Do(3);
        Assert.False(way.IsLed);

        void Do(float seconds)
        {
            way.Spend(seconds, "pick up");
            way.GetOn();
        }
    }
}
