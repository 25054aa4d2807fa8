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
    public static string Tell(RaceDataContainer race)
    {
        IRaceCar winner = race.participants[0];
        if (winner == race.playerRaceCar || !winner.RaceData.IsFinished || race.line is not { } line) return "";
        RacerData own = race.playerRaceCar.RaceData;
        (ELostBy what, float seconds) = Find(own.Times, winner.RaceData.Times, own.FinishTime - winner.RaceData.FinishTime, BendsOf(race, line));
        return what == ELostBy.Nothing ? "" : RLM.TranslateInsert($"race_lost_{what.ToString().ToLowerInvariant()}", seconds.ToString("0.0", RLM.Culture));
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
