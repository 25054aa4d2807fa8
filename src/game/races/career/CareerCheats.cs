/*
 * Moves the saved career to a chosen race of the current chapter, marking levels and earlier races
 * on the way and setting the current indices last.
 */
namespace Kestrum;

[Cheats("Races", "career")]
sealed class CareerCheats(GameWorld world)
{
    CareerData Career => world.ds.GetData<CareerData>()!;

    /// <summary>With all races before it won, as if he had come there by himself.</summary>
    [Icon("unlock"), Owned]
    public void OpenRace(int level = 1, int race = 1)
    {
        // Has to come before the range check, which counts saved records and not the career's own
        // races.
        CareerDataService.AddSavesIfMissing(Career, world.careerDb);
        List<LevelData> levels = Career.chapters[Career.chapterIndex].levels;
        if (level < 1 || level > levels.Count || race < 1 || race > levels[level - 1].races.Count) throw new DemoFailure($"there is no race {race} in level {level}");
        for (int i = 0; i < level; i++)
        {
            levels[i].isUnlocked = true;
            if (i < level - 1) levels[i].isAttended = true;
            // For level 3 and race 2, levels 1 and 2 are won whole, level 3 only in its first
            // race.
            int won = i < level - 1 ? levels[i].races.Count : race - 1;
            foreach (RaceData before in levels[i].races.Take(won).Where(static one => !one.IsCompleted))
                (before.bestPlace, before.completedCount, before.attemptedCount, before.bestTimeInSec) = (1, 1, 1, 95);
        }
        (Career.levelIndex, Career.raceIndex) = (level - 1, race - 1);
    }
}
