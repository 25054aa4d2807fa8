/*
 * Moves energy, money and experience for a race and writes its outcome into the saved data.
 * TakeFee notes on the race what the player had and what he paid, and GiveBackFee works from those
 * two numbers. Settle makes a RaceResult in two stages: first facts and statistics, then, for a
 * career race that is no quest, records, unlocking and payment. In the second stage the order
 * counts: what depends on how things stood before the race is asked before the saved race changes.
 * Settle counts and pays anew at each call, so call it once a race.
 */
namespace Kestrum;

/// <summary>What a race costs and brings: writes down how it ended, and pays for it, once.</summary>
public static class RaceRewards
{
    /// <summary>
    /// Share of experienceGiven by place: 0.6 for the second, 0.4 for the third, and 0.25 for the
    /// fourth and whoever comes later, because ExperienceFor clamps the place to the length.
    /// </summary>
    static readonly float[] learnt = [1, 0.6f, 0.4f, 0.25f];

    /// <summary>At the start. Whoever never got this far keeps it, and who races for somebody in town pays nothing.</summary>
    public static void TakeFee(GameWorld world, RaceDataContainer race)
    {
        if (race.raceMode != RaceMode.Default || world.Data.bonusData.HasInfiniteEnergy) return;
        race.energyBefore = world.Data.gpd.playerEnergyPoints;
        // Whoever has less than the race costs still drives and pays what he has: a cost of 6 with
        // 4 left takes 4.
        race.energyPaid = Math.Min(race.raceMeta.energyCost, race.energyBefore);
        world.Data.gpd.AddEnergy(-race.energyPaid);
    }

    /// <summary>For a race that was none. What has come back with the hours meanwhile makes nobody richer than he was.</summary>
    public static void GiveBackFee(GameWorld world, RaceDataContainer race)
    {
        // Fills up to what he had, but by no more than he paid. With 10 before and 6 paid he has
        // 4; if 3 have come back since, 10 - 7 gives him 3.
        new Reward { energy = Math.Clamp(race.energyBefore - world.Data.gpd.playerEnergyPoints, 0, race.energyPaid) }.Give(world);
        // A second call then clamps to 0 and gives nothing.
        race.energyPaid = 0;
    }

    public static RaceResult Settle(GameWorld world, RaceDataContainer race)
    {
        RacerData own = race.playerRaceCar.RaceData;
        GlobalPlayerData player = world.Data.gpd;
        // LostParts leaves out what RaceSetup found missing before the start, so it names what
        // this race has cost him.
        var result = new RaceResult
        {
            Place = own.Place, Time = own.FinishTime, HasArrived = own.IsFinished, LapTimes = own.LapTimes.Count > 1 ? [.. own.LapTimes] : [],
            ExperienceBefore = player.playerExp, LevelBefore = player.playerLevel, LevelAfter = player.playerLevel,
            IsDented = race.carView?.Quorv.Damage is { IsDented: true },
            LostParts = race.carView?.Assembler is { } parts ? [.. MissingParts.Of(parts.Container.PartsDataMap).Except(race.missingParts).Select(parts.Container.partsConfig.NameOf)] : [],
        };
        race.challenges?.Complete();
        Count(world.Data.statsData, result, own);
        // Mind the double negation: a quest, or a race without career data, ends here, counted in
        // the statistics but without record or pay.
        if (race is not { raceMode: not RaceMode.Quest, careerData: { } career }) return result;

        LevelData level = career.GetCurrentLevelData();
        RaceData saved = career.GetCurrentRaceData();
        // Compared while the old record still stands. A first arrival is saved as best time, but
        // IsBestTime stays false because there was none to beat.
        bool isBest = result.HasArrived && IsBetter(result.Time, saved.bestTimeInSec);
        // completedCount does not hold this race yet, so the first win pays in full: with 100 for
        // the first place, 100 now and 50 for each later win.
        result = result with
        {
            IsFirstWin = result.IsWon && !saved.IsCompleted,
            IsBestTime = isBest && saved.bestTimeInSec > 0,
            Money = result.HasArrived ? MoneyFor(race.raceMeta, saved.completedCount, result.Place) : 0,
            ChallengeMoney = race.challenges?.GetTotalReward() ?? 0,
            Experience = result.HasArrived ? ExperienceFor(race.raceMeta, result.Place) : 0,
        };
        // Whose time has run out is told by his pace how long he would have needed.
        if (result.HasArrived || race.raceMeta.raceType == ERaceType.TimeRace) RivalsForm.Learn(career, race.raceMeta, BestOfOthers(race) - result.Time, result.Time, race.carView?.carId ?? ECarID.None, race.raceMeta.raceType == ERaceType.TimeRace ? 0 : own.Times.Lost);
        if (isBest) saved.bestTimeInSec = result.Time;
        if (result.HasArrived && (saved.bestPlace == 0 || result.Place < saved.bestPlace)) saved.bestPlace = result.Place;
        // Asked before the win is counted, so that HasWonCareer is true just for the win that
        // completes the chapter.
        bool hadWonAll = HasWonAll(race);
        if (result.IsWon) saved.completedCount++;
        if (result.IsWon && race.carView is { carId: var driven }) RivalsForm.Keep(saved, race.calm, world.carStatsService.GetCarStats(driven));
        KeepChallenges(race, saved);
        // Needs this win on record already, so it follows the count.
        bool hasOpened = result.IsWon && OpenNextLevel(race, career, level);
        new Reward { money = result.Money + result.ChallengeMoney, experience = result.Experience }.Give(world, RLM.Translate(race.raceMeta.racePathSceneName));
        // The level is read again because the experience just given may have raised it. OnceMore
        // gets the money for the place without that of the challenges.
        return result with { LevelAfter = player.playerLevel, HasOpenedLevel = hasOpened, HasWonCareer = !hadWonAll && HasWonAll(race), OnceMore = new OnceMore(world, result.Money) };
    }

    static float BestOfOthers(RaceDataContainer race)
    {
        // Stays float.MaxValue when nobody else raced, and the gap that Settle works out is then
        // as huge.
        float best = float.MaxValue;
        foreach (IRaceCar racer in race.participants)
            if (racer != race.playerRaceCar)
                best = MathF.Min(best, racer.RaceData.FinishTime);
        return best;
    }

    static void Count(GlobalStats stats, RaceResult result, RacerData own)
    {
        stats.SwitchPlayerPlaceInRace(result.Place);
        stats.nitroUsed += own.NitroUsedCount;
        if (result.IsWon && own.NitroUsedCount == 0) stats.racesWonWithoutNitro++;
    }

    /// <summary>The better the place, the more. Whoever has won it before gets half.</summary>
    public static float MoneyFor(RaceMeta race, int winsBefore, int place = 1) =>
        place > race.moneyReward.Count ? 0 : winsBefore == 0 ? race.moneyReward[place - 1] : race.moneyReward[place - 1] / 2f;

    /// <summary>
    /// Halves are rounded to the even number: 50 for a fourth place makes 12.5 and gives 12.
    /// </summary>
    public static float ExperienceFor(RaceMeta race, int place) => MathF.Round(race.experienceGiven * learnt[Math.Clamp(place, 1, learnt.Length) - 1]);

    static bool HasWonAll(RaceDataContainer race)
    {
        List<LevelMeta> all = race.careerMeta!.chapters[race.careerData!.chapterIndex].levels;
        List<LevelData> saved = race.careerData.chapters[race.careerData.chapterIndex].levels;
        // Looks at the current chapter alone. The counts are compared first, or a save with fewer
        // levels than the chapter would be indexed past its end.
        return saved.Count >= all.Count && all.Index().All(level => saved[level.Index].CountWon() >= level.Item.raceMetas.Count);
    }

    /// <summary>0 is no time at all.</summary>
    static bool IsBetter(float time, float best) => best <= 0 || time < best;

    static void KeepChallenges(RaceDataContainer race, RaceData saved)
    {
        if (race.challenges?.ChallengeList is not { } challenges) return;
        while (saved.challenges.Count < challenges.Count) saved.challenges.Add(new ChallengeCompleteData());
        // Matched by position in the list. What was achieved once stays achieved, even if he fails
        // it this time.
        for (int i = 0; i < challenges.Count; i++) saved.challenges[i].isCompleted |= challenges[i].IsCompleted();
    }

    static bool OpenNextLevel(RaceDataContainer race, CareerData career, LevelData level)
    {
        // The count is needed beside the records: with two won races on record out of three, Any
        // alone would find nothing left to win.
        if (level.races.Count < race.levelMeta!.raceMetas.Count || level.races.Any(static one => !one.IsCompleted)) return false;
        List<LevelData> levels = career.chapters[career.chapterIndex].levels;
        // False after the last level and for one that is open already, so a repeated win announces
        // nothing.
        if (career.levelIndex + 1 >= levels.Count || levels[career.levelIndex + 1].isUnlocked) return false;
        return levels[career.levelIndex + 1].isUnlocked = true;
    }
}
