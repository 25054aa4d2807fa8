/*
 * Feeds one growing GlobalStats to EveningStep.LightAfterWork, whose answer depends on the calls
 * before.
 */
namespace Kestrum.Tests;

public class EveningTests
{
    [Fact]
    public void ADayOfWorkBringsAnEveningThatLastsUntilSomethingElseIsDone()
    {
        var stats = new GlobalStats();
        var seen = new List<string>();
        // A race alone leaves the day, a job and then a race bring dusk, an idle call keeps it and
        // the next job ends it.
        foreach ((int jobs, int races) in ((int, int)[])[(0, 0), (0, 1), (0, 0), (1, 0), (0, 1), (0, 0), (1, 0), (0, 0), (2, 0), (1, 1), (1, 0), (3, 0)])
        {
            (stats.jobsDone, stats.racesLost) = (stats.jobsDone + jobs, stats.racesLost + races);
            seen.Add(EveningStep.LightAfterWork(stats));
        }

        Assert.Equal(["day", "day", "day", "day", "dusk", "dusk", "day", "day", "day", "dusk", "day", "night"], seen);
    }
}
