/*
 * Checks that the clock remembers who stopped it, not how often: settings pauses twice and lets go
 * once, yet Seconds stays 0 until card lets go too.
 */
using Kestrum.Platform;

namespace Kestrum.Tests;

public class ClockTests
{
    [Fact]
    public void TheGameGoesOnWhenEverybodyWhoStoppedItHasLetGo()
    {
        using var test = new TestStage();
        Clock clock = test.Stage.Clock;
        (object settings, object card) = (new(), new());
        clock.Pause(settings);
        clock.Pause(settings);
        clock.Pause(card);
        clock.GoOn(settings);
        test.Run(2);
        Assert.Equal(0, clock.Seconds);
        clock.GoOn(card);
        test.Run(2);
        Assert.True(clock.Seconds > 0);
    }
}
