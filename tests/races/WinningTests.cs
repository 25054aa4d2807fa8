using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Who wins races of the career, and by how much. The whole table: <c>./play --races</c>.</summary>
public class WinningTests
{
    /// <summary>Narrow streets are the hardest, for there is little room to pass.</summary>
    [Theory]
    [InlineData(1, 3, false)]
    [InlineData(7, 2, true)]
    [InlineData(8, 1, true)]
    [InlineData(8, 2, true)]
    public void WhoDrivesCleanlyWins(int host, int number, bool isPractised)
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        using var race = new DrivenRace(content, host, number, isPractised ? Racer.Good : Racer.Learner, isTuned: isPractised);
        race.Run(longest: 200);
        Assert.Equal(race.Player, race.Tracker.Participants[0]);
        Assert.True(race.Player.RaceData.IsFinished);
    }
}
