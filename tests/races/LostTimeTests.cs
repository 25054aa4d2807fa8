/*
 * Checks which cause is blamed for a loser's lost time. Drive makes the way times of one imaginary
 * lap from a late start, two speeds and a stop, and the tests compare such a drive with that of a
 * steady winner.
 */
namespace Kestrum.Tests;

public class LostTimeTests
{
    const float Length = 800;

    /// <summary>Two bends in one lap; the winner drives 20 m/s all the way.</summary>
    static readonly (float, float)[] bends = [(0.2f, 0.3f), (0.6f, 0.7f)];

    [Theory]
    [InlineData(0.1f, 20, 20, 0, ELostBy.Nothing)]
    [InlineData(3, 20, 20, 0, ELostBy.Start)]
    [InlineData(0, 12, 19, 0, ELostBy.Bends)]
    [InlineData(0, 19, 16, 0, ELostBy.Straights)]
    [InlineData(0, 12, 19, 9, ELostBy.Standing)]
    [InlineData(0, 12, 19, 9, ELostBy.Road, 1.5f)] // drives beside it, and is at rest for a moment only
    public void ALoserReadsWhatCostHimMost(float late, float inBends, float onStraights, float stands, ELostBy expected, float rests = 9)
    {
        (WayTimes own, float arrived) = Drive(late, inBends, onStraights, stands, rests);
        (WayTimes winner, float first) = Drive(0, 20, 20, 0);

        Assert.Equal(expected, LostTime.Find(own, winner, arrived - first, bends).What);
    }

    [Fact]
    public void TheBendThatCostHimMostIsNamed()
    {
        (WayTimes own, _) = Drive(0, 12, 20, 0);
        (WayTimes winner, _) = Drive(0, 20, 20, 0);

        // Counted from 1. At 12 instead of 20 m/s the first bend, 40 m long, costs about 1.3 s,
        // the second with its 80 m about 2.7 s.
        Assert.Equal(2, LostTime.FindWorst(own, winner, [(0.25f, 0.3f), (0.6f, 0.7f)], laps: 1));
    }

    static (WayTimes, float) Drive(float late, float inBends, float onStraights, float stands, float rests = 0)
    {
        const float Step = 0.02f;
        var times = new WayTimes();
        float way = 0, now = 0;
        times.Begin(way, 1, Length);
        for (; now < late; now += Step) times.Note(way, now);
        for (; way < 1; now += Step)
        {
            times.Note(way, now);
            // The stop lies on the straight between the bends. Time runs on for all of stands, but
            // is noted as rest only while rests lasts: 1.5 of 9 seconds in the Road case.
            for (; way > 0.5f && stands > 0; (now, stands, rests) = (now + Step, stands - Step, rests - Step)) times.Note(way, now, rests > 0);
            way += (Array.Exists(bends, bend => way > bend.Item1 && way < bend.Item2) ? inBends : onStraights) * Step / Length;
        }
        times.Note(1, now);
        return (times, now);
    }
}
