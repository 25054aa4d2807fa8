namespace Kestrum.Tests;

public class TownClockTests
{
    /// <summary>Each row goes on where the one before it ended. What is named after a place is the light that a race or an order there has; at home it is as late as it has become.</summary>
    [Fact]
    public void TimeOnlyGoesForwardAndWhatComesEarlierIsTheNextDays()
    {
        (string Goal, string Light, int Done, string Seen, bool IsNextDay)[] evening =
        [
            ("workshop", "", 2, "day", false), // what is done there takes no time
            ("order", "day", 1, "day", false),
            ("home", "", 0, "day", false),
            ("race", "day", 1, "day", false),
            ("race", "dusk", 1, "dusk", false),
            ("home", "", 0, "dusk", false),
            ("home again", "", 0, "dusk", false),
            ("race", "after rain", 1, "dusk", false),
            ("race", "night", 1, "night", false),
            ("home", "", 0, "night", false),
            ("race", "dusk", 0, "dusk", true), // given up
            ("home", "", 0, "dusk", false),
            ("order", "day", 1, "day", true),
            ("order", "day", 1, "day", false),
            ("race", "day", 1, "day", false),
            ("home", "", 0, "night", false), // the third evening
            ("race", "day", 1, "day", true),
        ];
        var stats = new GlobalStats();
        var seen = new List<(string, string, bool)>();
        foreach ((string goal, string light, int done, _, _) in evening)
        {
            bool isNextDay = TownClock.GoOn(stats, light);
            seen.Add((goal, stats.light, isNextDay));
            stats.racesLost += done;
            if (light == "") TownClock.TakeDone(stats);
        }

        Assert.Equal(evening.Select(static step => (step.Goal, step.Seen, step.IsNextDay)), seen);
    }
}
