namespace Kestrum;

/// <summary>What one loses time by.</summary>
public enum ELostBy { Nothing, Start, Standing, Road, Bends, Straights }

/// <summary>Where the winner took the most time from somebody, so that he knows what to try the next time.</summary>
public static class LostTime
{
    const float Counts = 0.3f; // seconds: less is chance
    const float Before = 60, Behind = 30; // meters round a bend in which it is won or lost: one brakes early and leaves it slowly

    /// <param name="gap">Seconds between the two at the finish.</param>
    /// <param name="bends">From where to where, in laps.</param>
    public static (ELostBy What, float Seconds) Find(WayTimes own, WayTimes winner, float gap, IEnumerable<(float From, float To)> bends)
    {
        float start = own.Left - winner.Left, standing = own.Stood - winner.Stood, road = own.Lost - winner.Lost - standing, turning = 0;
        foreach ((float from, float to) in bends) turning += own.Between(from, to) - winner.Between(from, to);
        (ELostBy What, float Seconds) most = (ELostBy.Nothing, Counts);
        foreach ((ELostBy What, float Seconds) one in ((ELostBy, float)[])[(ELostBy.Start, start), (ELostBy.Standing, standing), (ELostBy.Road, road), (ELostBy.Bends, turning), (ELostBy.Straights, gap - start - standing - road - turning)])
            if (one.Seconds > most.Seconds)
                most = one;
        return most;
    }

    /// <summary>Nothing for who has won, or raced alone.</summary>
    /// <param name="part">What he could buy to be faster on the straights, if there is something.</param>
    public static string Tell(RaceDataContainer race, string? part)
    {
        IRaceCar winner = race.participants[0];
        if (winner == race.playerRaceCar || !winner.RaceData.IsFinished || race.line is not { } line) return "";
        RacerData own = race.playerRaceCar.RaceData;
        List<(float From, float To)> bends = [.. BendsOf(race, line)];
        (ELostBy what, float seconds) = Find(own.Times, winner.RaceData.Times, own.FinishTime - winner.RaceData.FinishTime, bends);
        if (what == ELostBy.Nothing) return "";
        string advice = RLM.TranslateInsert($"race_lost_{what.ToString().ToLowerInvariant()}", seconds.ToString("0.0", RLM.Culture));
        if (what == ELostBy.Straights && part != null) advice += $" {RLM.TranslateInsert("race_part_helps", RLM.Translate(part))}";
        if (what == ELostBy.Bends && bends.Count > race.tracker.TotalLapsCount) advice += $" {RLM.TranslateInsert("race_worst_bend", $"{FindWorst(own.Times, winner.RaceData.Times, bends, race.tracker.TotalLapsCount)}")}";
        return advice;
    }

    /// <summary>Counted from the start, in each lap anew.</summary>
    public static int FindWorst(WayTimes own, WayTimes winner, IReadOnlyList<(float From, float To)> bends, int laps)
    {
        float[] lost = new float[bends.Count / laps];
        for (int i = 0; i < bends.Count; i++) lost[i % lost.Length] += own.Between(bends[i].From, bends[i].To) - winner.Between(bends[i].From, bends[i].To);
        return Array.IndexOf(lost, lost.Max()) + 1;
    }

    static IEnumerable<(float From, float To)> BendsOf(RaceDataContainer race, DrivingLine line)
    {
        for (int lap = 0; lap < race.tracker.TotalLapsCount; lap++)
        {
            float until = 0; // two bends may share the way between them
            foreach (RaceTurn turn in race.turns.OrderBy(static turn => turn.begins))
            {
                float from = MathF.Max(turn.begins - Before, until);
                until = MathF.Min(2 * turn.along - turn.begins + Behind, line.Length);
                if (until > from) yield return (lap + from / line.Length, lap + until / line.Length);
            }
        }
    }
}
