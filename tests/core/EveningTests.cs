namespace Kestrum.Tests;

public class EveningTests
{
    [Fact]
    public void WorkBringsAnEveningThatLastsUntilSomethingElseIsDone()
    {
        var stats = new GlobalStats();
        var seen = new List<string>();
        foreach ((int jobs, int races) in ((int, int)[])[(0, 0), (0, 1), (1, 0), (0, 0), (0, 1), (2, 0), (1, 0), (1, 1), (0, 0)])
        {
            (stats.jobsDone, stats.racesLost) = (stats.jobsDone + jobs, stats.racesLost + races);
            seen.Add(EveningStep.LightAfterWork(stats));
        }

        Assert.Equal(["day", "dusk", "day", "day", "dusk", "day", "night", "day", "day"], seen);
    }
}
