using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Who wins races of the career, and by how much. The whole table: <c>./play --races</c>.</summary>
public class WinningTests
{
    const float MostBelievable = 0.85f; // seconds made up in one

    /// <summary>Narrow streets are the hardest, for there is little room to pass.</summary>
    [Theory]
    [InlineData(1, 3, false)]
    [InlineData(7, 2, true)]
    [InlineData(8, 1, true)]
    [InlineData(8, 2, true)]
    public void WhoDrivesCleanlyWins(int host, int number, bool isPractised)
    {
        using var race = new DrivenRace(Load(), host, number, isPractised ? Racer.Good : Racer.Learner, isTuned: isPractised);
        race.Run(longest: 200);
        Assert.Equal(race.Player, race.Tracker.Participants[0]);
        Assert.True(race.Player.RaceData.IsFinished);
    }

    /// <summary>Whoever keeps up with the others is in time, too.</summary>
    [Fact]
    public void NobodyWaitsForSomebodySlowUntilHisOwnTimeIsUp()
    {
        var slow = new Racer("slow", new() { daring = 0.6f, braking = 0.4f, mistakes = 0 }, 0);
        using var race = new DrivenRace(Load(), host: 6, number: 2, slow, isTuned: false);
        race.Run(longest: 200);
        Assert.True(race.Player.RaceData.FinishTime > race.Meta.timedRaceDuration);
        Assert.True(race.Tracker.Participants[0].RaceData.FinishTime < race.Meta.timedRaceDuration);
    }

    /// <summary>Two minutes alone on the road are no race, and rivals who stand and wait are none either.</summary>
    [Theory]
    [InlineData(1, 45)]
    [InlineData(3, 110)]
    public void WhoCrashesEarlySoonHasCompanyAgain(int crashes, float longestAlone)
    {
        Racer unlucky = Racer.Novice with { Crashes = [.. Enumerable.Range(1, crashes).Select(static number => (10f * number, 8f))] };
        using var race = new DrivenRace(Load(), host: 1, number: 1, unlucky, isTuned: false);
        race.Run(longest: 200);
        Assert.InRange(race.LongestAlone, 0, longestAlone);
        Assert.InRange(race.QuickestCatch, 0, MostBelievable);
        Assert.True(race.Player.RaceData.Place > 1);
    }

    static Content Load()
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        return content;
    }
}
