namespace Kestrum;

/// <summary>
/// Somebody who lost a race by far, again and again, meets others whose cars let them down now and then. How late that makes them is
/// settled before the start, and most of it happens where he does not see it. And whoever is last and has lost sight of everybody finds the
/// next one beside the road: without him he would drive alone until the end.
/// </summary>
static class BadLuck
{
    const float Begins = 0.12f, Late = 0.8f, EachPlace = 0.05f, Ends = 0.95f; // shares of the race
    const float SetsOff = 4, MuchBetter = 0.94f; // seconds, of the time that they wait for
    const float Shortest = 7, ShortestAtEnd = 4, OutOfSight = 2.5f, PassesBy = 3, ClearOf = 1; // seconds
    const float Alone = 4, StopAndGo = 4.5f, Shortly = 1, Drives = 45; // seconds; km/h

    /// <summary>Not for somebody who drives much better than when he lost: he would win by far.</summary>
    public static bool IsDue(RaceCarAiView rival, RaceCarsPlaceTracker tracker)
    {
        float done = tracker.Player.RaceData.Way / tracker.TotalLapsCount;
        return rival.Earliest > 0 && (done < Begins || tracker.GetTimeElapsed() - SetsOff > rival.Earliest * MuchBetter * done);
    }

    /// <summary>Seconds for which his car stands still now; 0 as long as it runs.</summary>
    public static float For(RaceCarAiView rival, RaceCarsPlaceTracker tracker)
    {
        float elapsed = tracker.GetTimeElapsed(), done = rival.RaceData.Way / tracker.TotalLapsCount;
        if (rival.dragRaceCarController != null || rival.Driver.IsBrokenDown || done is < Begins or > Ends || rival.RaceData.IsFinished) return 0;
        float ahead = -tracker.Gap(tracker.Player, rival);
        if (!IsDue(rival, tracker)) return done < Late && ahead > Alone && IsMissed(rival, tracker) ? MathF.Max(ahead - StopAndGo, Shortly) : 0;
        if (!(ahead > ClearOf)) return 0;
        bool isLate = done > Late + EachPlace * (rival.RaceData.Place - 1);
        float stands = isLate ? MathF.Min(Early(rival, elapsed, done), ahead + PassesBy) : MathF.Min(rival.Earliest * done - elapsed, ahead) - OutOfSight;
        return stands > (isLate ? ShortestAtEnd : Shortest) ? stands : 0;
    }

    /// <summary>Only the player is behind him, and drives again. Who wins is settled by those ahead.</summary>
    static bool IsMissed(RaceCarAiView rival, RaceCarsPlaceTracker tracker) =>
        rival.RaceData.Place > 1 && rival.RaceData.Place == tracker.Participants.Count - 1 && tracker.Player.RaceData.Place > rival.RaceData.Place && tracker.Player.quorv.speed > Drives;

    /// <summary>Whoever has stood so often is out of breath at the end, and can be passed.</summary>
    public static bool Tires(RaceCarAiView rival, float elapsed, float done) => rival.Earliest > 0 && done > Late && Early(rival, elapsed, done) > 0;

    /// <summary>Seconds before his time, if he drives on as he did whenever he drove.</summary>
    static float Early(RaceCarAiView rival, float elapsed, float done) => rival.Earliest - elapsed - (1 - done) * (elapsed - rival.Driver.StoodAside) / done;
}
