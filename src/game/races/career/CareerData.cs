/*
 * Holds the saved progress as nested lists that run parallel to those of CareerDb, so position
 * alone ties a record to its race. The three indices choose the current chapter, level and race;
 * the getters follow them unchecked, so they must lie within the lists. CareerDataService only
 * lengthens the lists, while CorrectLevelsAndRaces also shortens them.
 */
using System.Text;

namespace Kestrum;

/// <summary>How far the player got in the races: chapters hold levels, levels hold races, in the order of the career's own file.</summary>
[Authored, SavedAs("Kestrum.Racing.CareerData")]
public sealed class CareerData
{
    public List<CareerChapter> chapters = [];
    public int chapterIndex, levelIndex, raceIndex;

    public LevelData GetCurrentLevelData() => chapters[chapterIndex].levels[levelIndex];
    public RaceData GetCurrentRaceData() => GetCurrentLevelData().races[raceIndex];

    /// <summary>The career may have grown or shrunk since this was saved.</summary>
    public void CorrectLevelsAndRaces(int levelsCount, int racesCount)
    {
        // Levels come first because the next line looks up the current one, so levelIndex must be
        // below levelsCount. Only that level has its races fitted.
        Fit(chapters[chapterIndex].levels, levelsCount);
        Fit(GetCurrentLevelData().races, racesCount);

        static void Fit<T>(List<T> records, int count) where T : new()
        {
            // Works at the end alone, so earlier records keep their places: with a count of 3,
            // five records lose the last two, and two gain an empty one.
            if (records.Count > count) records.RemoveRange(count, records.Count - count);
            while (records.Count < count) records.Add(new T());
        }
    }

    public string AsString()
    {
        var text = new StringBuilder($"Chapters: {chapters.Count}\n");
        foreach ((int number, CareerChapter chapter) in chapters.Index())
        {
            text.Append($"Chapter {number + 1}. Levels {chapter.levels.Count}\n:");
            foreach ((int place, LevelData level) in chapter.levels.Index())
            {
                text.Append($"  Lvl {place + 1}. Races {level.races.Count}\n");
                foreach (RaceData race in level.races) text.Append(race.GetRaceDataSavesAsString());
            }
        }
        return text.ToString();
    }
}

[Authored]
public sealed class CareerChapter
{
    public bool unlocked, completed;
    public List<LevelData> levels = [];
}

[Authored]
public sealed class LevelData
{
    public bool isUnlocked;

    /// <summary>Its host has said hello.</summary>
    public bool isAttended;
    public List<RaceData> races = [];
}

[Authored]
public sealed class RaceData
{
    /// <summary>
    /// A bestPlace of 0 means that none is recorded, which is why HostTalks takes only values above
    /// 1 for a loss.
    /// </summary>
    public int bestPlace, completedCount, attemptedCount;
    public float bestTimeInSec;
    public List<ChallengeCompleteData> challenges = [];

    public bool IsCompleted => completedCount > 0;

    public string GetRaceDataSavesAsString() =>
        $"Best Place: {bestPlace}, Completed Count: {completedCount}, Attempted Count: {attemptedCount}, Best Time: {bestTimeInSec:F2} sec, Challenges: {challenges.Count} \n";
}

[Authored]
public sealed class ChallengeCompleteData
{
    public bool isCompleted;
}
