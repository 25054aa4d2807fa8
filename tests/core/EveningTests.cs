namespace Kestrum.Tests;

public class EveningTests
{
    [Fact]
    public void EachPieceOfWorkBringsOneEveningAndTheThirdIsANight()
    {
        var stats = new GlobalStats();
        var seen = new List<string>();
        foreach (int newJobs in (int[])[0, 1, 0, 2, 0, 1, 1])
        {
            stats.jobsDone += newJobs;
            seen.Add(EveningStep.LightAfterWork(stats));
        }

        Assert.Equal(["day", "dusk", "day", "dusk", "day", "night", "dusk"], seen);
    }
}
