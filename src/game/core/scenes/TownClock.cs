namespace Kestrum;

/// <summary>How late it is in town. It only goes on: whatever lies earlier in the day than what the player has just seen is the next day's.</summary>
public static class TownClock
{
    const int EveningsUntilNight = 3, JobsInADay = 3;
    const float HoursOfAJob = 3.1f;
    const string Day = "day", Dusk = "dusk", Night = "night";

    /// <summary>Since that light began.</summary>
    public static float HoursGone(GlobalStats stats, string light) => light == Day ? stats.jobsToday * HoursOfAJob : 0;

    /// <summary>Whether he sleeps before he goes where it is always as light as that.</summary>
    public static bool IsNextDay(GlobalStats stats, string light) => light != "" && Lateness(light) < Lateness(stats.light);

    /// <summary>Each race or order takes some hours of the day. After a few of them, or one in the evening, it is evening at home, and every third of these is a night.</summary>
    /// <param name="light">In which the place that he sets out for always lies, such as a race; "" where it is as late as it has become.</param>
    /// <returns>Whether he gets there on the next day.</returns>
    public static bool GoOn(GlobalStats stats, string light)
    {
        bool isNextDay = IsNextDay(stats, light);
        int done = TakeDone(stats);
        if (isNextDay) (stats.light, stats.jobsToday) = (Day, 0);
        else if (stats.light == Day) stats.jobsToday += done;

        if (light == Day) stats.jobsToday %= JobsInADay;
        else if (light != "") stats.light = light == Night ? Night : Dusk;
        else if (done > 0 && (stats.light != Day || stats.jobsToday >= JobsInADay))
            stats.light = ++stats.evenings % EveningsUntilNight == 0 || stats.light == Night ? Night : Dusk;
        if (stats.light != Day) stats.jobsToday = 0;
        return isNextDay;
    }

    /// <summary>From here on it takes no time any more.</summary>
    public static int TakeDone(GlobalStats stats)
    {
        int before = stats.jobsBeforeEvening;
        stats.jobsBeforeEvening = stats.jobsDone + stats.racesWon + stats.racesLost;
        return stats.jobsBeforeEvening - before;
    }

    static int Lateness(string light) => light switch { Day => 0, Night => 2, _ => 1 };
}
