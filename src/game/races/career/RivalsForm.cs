namespace Kestrum;

/// <summary>
/// How good a day the others have. It is settled before the start, by how the player's races went until now, so that they can race
/// honestly: nobody waits for him, and nobody comes flying from behind. Whoever comes back to a course meets nearly the same times there.
/// </summary>
public static class RivalsForm
{
    const float CalmerEachTime = 0.1f, Worst = 0.6f, Best = 1.1f;
    const float AtTheBack = 0.82f, ShiftingAtTheBack = 0.75f; // of what the host in front of them uses
    const float SlowFrom = 0.85f, SeenOfSlow = 0.55f, Calmest = 0.28f; // of their form; of what lies below that; of their skill
    const float SeenAtTheWheel = 0.2f, FromDayToDay = 0.012f; // of their form, of their skill: on the same course they are a fiftieth slower the next time at most
    const float Close = 0.015f, Learnt = 3, LearntShifting = 1.5f, AtOnce = 0.1f, BackAtOnce = 0.25f; // of a race's time, and of their skill
    const float WithSpeed = 2, LeastLack = 0.01f; // of a mishap, which also costs the speed before it and after it; seconds: he has lost, whatever he would have done without
    const int MostLosses = 4;
    const float LuckOfLosers = 0.07f; // for each race lost here: nobody can tell it from his own progress
    const float LuckOfShifting = 0.065f; // the same where one only shifts, and the others may hardly ease
    const int MostLuck = 4;
    const float RoundTo = 5, FarEnough = 0.35f; // seconds, of the race
    const float ComesNearer = 0.9f, WithMishaps = 1.04f, ByFar = 0.03f, OnceWon = 0.5f, HelpAfterAll = 0.5f, SlowerAtOnce = 1.035f, InReserve = 0.985f, Apart = 0.01f; // shares of a time
    const float Tells = 100; // seconds; who is behind after ten of them may still win

    /// <summary>What they use of their skill. Whoever has lost this race again and again meets them on a calmer day.</summary>
    public static float Before(CareerData career, RaceMeta race)
    {
        RaceData record = career.GetCurrentRaceData();
        if (record.rivalsForm > 0) return record.rivalsForm;
        float calm = record.IsCompleted ? 1 : 1 - CalmerEachTime * Math.Min(record.attemptedCount, MostLosses) * HelpFor(record);
        return calm * Math.Clamp(Known(career, race), Worst, Best);
    }

    /// <summary>
    /// Seconds in which they want to arrive where one only shifts, 0 while nobody can say and elsewhere: near to his best time that was not
    /// enough, as far as they may.
    /// </summary>
    /// <param name="place">From the back of the grid.</param>
    public static float TimeOf(RaceData record, RaceMeta race, int place, ECarID car)
    {
        if (race.raceType != ERaceType.DragRace || record.lostWith <= 0 || record.lostIn != car) return 0;
        float latest = record.lostWith * InReserve;
        // Whoever never shifted at first does not want to see them crawl.
        float eased = MathF.Min(float.Lerp(record.lostTo, record.lostWith, record.IsCompleted ? OnceWon : ComesNearer), record.lostTo * SlowerAtOnce);
        return MathF.Min(eased, latest) * (1 + Apart * (race.rivals.Count - 1 - place));
    }

    /// <summary>Seconds that a race against the clock gives him. Nobody fails at it for ever.</summary>
    public static float LimitOf(RaceData record, RaceMeta race) =>
        record.IsCompleted || record.lostWith <= race.timedRaceDuration ? race.timedRaceDuration : MathF.Ceiling(record.lostWith * WithMishaps / RoundTo) * RoundTo;

    /// <summary>How much better the player's own car is for it.</summary>
    public static float LuckAfter(RaceData record, RaceMeta race) =>
        1 + (race.raceType == ERaceType.DragRace ? LuckOfShifting : LuckOfLosers) * Math.Min(record.attemptedCount - record.completedCount, MostLuck) * HelpFor(record);

    /// <summary>Whoever has lacked a second or two finds them himself the next time, and with all of it he would win by far. If he does not, he gets more of it each time.</summary>
    static float HelpFor(RaceData record) => record.lostWith <= 0 ? 1
        : MathF.Max(MathF.Pow(Math.Clamp((record.lostWith - record.lostTo) / (ByFar * record.lostWith), 0, 1), 2), MathF.Min((record.attemptedCount - 1) * HelpAfterAll, 1));

    /// <summary>Whoever comes back to a race that he has won meets them as they were, so that he feels how much better he and his car have become.</summary>
    public static void Keep(RaceData won, float form, CarStats cars)
    {
        if (won.rivalsForm > 0) return;
        won.rivalsForm = form;
        won.rivalsTuning = [.. cars.stats.Values.Select(static stat => stat.cachedValue / stat.baseValue)];
    }

    /// <summary>Of what he could do on his best day. Each on the grid is better than who stands behind him, so that everybody finds somebody of his own pace.</summary>
    /// <param name="place">From the back of the grid.</param>
    /// <param name="luck">No two days are the same for him.</param>
    public static float SkillOf(LevelMeta? host, RaceMeta race, int place, float calm = 1, int luck = 0)
    {
        float own = (host?.skill ?? 1) * race.ease, behind = 1 - place / MathF.Max(race.rivals.Count - 1, 1);
        if (race.raceType == ERaceType.DragRace) return own * calm * float.Lerp(1, ShiftingAtTheBack, behind);
        float today = 1 + FromDayToDay * (2 * new Random(race.Luck + luck).NextSingle() - 1);
        // Who has lost here twice is slow, and not only unlucky.
        float eased = MathF.Min(SeenAtTheWheel * (1 - calm) + SeenOfSlow * MathF.Max(SlowFrom - calm, 0), Calmest);
        return own * today * (1 - eased) * float.Lerp(1, AtTheBack, behind);
    }

    /// <summary>Whoever wins by far is worth an effort the next time, and whoever loses by far meets others of his own pace. Where he has won before they only become calmer.</summary>
    /// <param name="lead">Seconds to whoever came in behind him as the winner; below 0 those that he lacked to win.</param>
    /// <param name="car">In which he drove.</param>
    /// <param name="mishaps">Seconds beside the road or at rest. Whoever crashed once is no slower for it the next time.</param>
    public static void Learn(CareerData career, RaceMeta race, float lead, float time, ECarID car = ECarID.None, float mishaps = 0)
    {
        RaceData record = career.GetCurrentRaceData();
        if (lead < 0)
        {
            mishaps = MathF.Min(mishaps * WithSpeed, -lead);
            (lead, time) = (MathF.Min(lead + mishaps, -LeastLack), time - mishaps);
            float best = record.lostWith > 0 && record.lostIn == car ? MathF.Min(time, record.lostWith) : time;
            (record.lostWith, record.lostTo, record.lostIn) = (best, time + lead, car);
            (lead, time) = (record.lostTo - best, best); // only his best shows what he can
        }
        Adapt(career, race, lead, time);
    }

    /// <summary>Whoever breaks a race off because he is losing it is as slow as somebody who drives it to its end.</summary>
    /// <param name="lead">Seconds to the winner until then, below 0 behind him. No number before anybody knows.</param>
    /// <param name="done">Share of the race: of somebody who got far enough one knows when he would have arrived.</param>
    public static void LearnFromGivingUp(CareerData career, RaceMeta race, float lead, float time, float done = 0, ECarID car = ECarID.None)
    {
        // Where one only shifts, one gives up at the first gear gone wrong, and would read the next time how the others crawl.
        if (!(lead < 0) || race.raceType == ERaceType.DragRace) return;
        if (done > FarEnough) Learn(career, race, lead / done, time / done, car);
        else Adapt(career, race, lead, MathF.Max(time, Tells));
    }

    static void Adapt(CareerData career, RaceMeta race, float lead, float time)
    {
        RaceData record = career.GetCurrentRaceData();
        if (record.IsCompleted && lead >= 0) return;
        ref float known = ref record.rivalsForm > 0 ? ref record.rivalsForm : ref Known(career, race);
        float step = Math.Clamp((race.raceType == ERaceType.DragRace ? LearntShifting : Learnt) * (lead / time - Close), -AtOnce, record.lostWith > 0 ? AtOnce : BackAtOnce); // nobody helped who wins at once
        float learnt = Math.Clamp(known + step, Worst, Best);
        known = record.IsCompleted ? MathF.Min(known, learnt) : learnt;
    }

    static ref float Known(CareerData career, RaceMeta race) => ref race.raceType == ERaceType.DragRace ? ref career.rivalsShifts : ref career.rivalsForm;
}
