using System.Text;

namespace Kestrum;

/// <summary>How far the player got in the races: chapters hold levels, levels hold races, in the order of the career's own file.</summary>
[Authored, SavedAs("Kestrum.Racing.CareerData")]
public sealed class CareerData
{
    public List<CareerChapter> chapters = [];
    public int chapterIndex, levelIndex, raceIndex;

    /// <summary>What the others have learnt of the player: 1 as they drive against somebody new.</summary>
    public float rivalsForm = 1;

    /// <summary>The same where one only shifts.</summary>
    public float rivalsShifts = 1;

    public LevelData GetCurrentLevelData() => chapters[chapterIndex].levels[levelIndex];
    public RaceData GetCurrentRaceData() => GetCurrentLevelData().races[raceIndex];

    /// <summary>With all races of the current level won, the next one opens. True when they are.</summary>
    public bool TryUnlockNextLevel()
    {
        if (!GetCurrentLevelData().IsCompleted()) return false;
        List<LevelData> levels = chapters[chapterIndex].levels;
        if (levelIndex + 1 < levels.Count) levels[levelIndex + 1].isUnlocked = true;
        return true;
    }

    public void GetRacesCompleted(ref int completed, ref int total)
    {
        (completed, total) = (0, 0);
        foreach (LevelData level in chapters.SelectMany(static chapter => chapter.levels))
        {
            completed += level.CountWon();
            total += level.races.Count;
        }
    }

    /// <summary>For those who test what comes later.</summary>
    public void UnLockAll()
    {
        foreach (CareerChapter chapter in chapters)
        {
            chapter.unlocked = true;
            foreach (LevelData level in chapter.levels)
            {
                (level.isUnlocked, level.isAttended) = (true, false);
                foreach (RaceData race in level.races) (race.bestPlace, race.completedCount, race.attemptedCount, race.bestTimeInSec) = (0, 1, 1, 240);
            }
        }
    }

    /// <summary>The next race that he can win for the first time, here or else at another host; null when none is left.</summary>
    public (int Level, int Race)? FindNext()
    {
        List<LevelData> levels = chapters[chapterIndex].levels;
        int next = GetCurrentLevelData().IsCompleted() ? levels.FindIndex(static level => level.isUnlocked && !level.IsCompleted()) : levelIndex;
        return next < 0 ? null : (next, levels[next].NextRace());
    }

    /// <summary>With none left he stays where he is.</summary>
    public void ChooseNext() => (levelIndex, raceIndex) = FindNext() ?? (levelIndex, raceIndex);

    /// <summary>The career may have grown or shrunk since this was saved.</summary>
    public void CorrectLevelsAndRaces(int levelsCount, int racesCount)
    {
        Fit(chapters[chapterIndex].levels, levelsCount);
        Fit(GetCurrentLevelData().races, racesCount);

        static void Fit<T>(List<T> records, int count) where T : new()
        {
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

/// <summary>What the player has done of a chapter.</summary>
[Authored]
public sealed class CareerChapter
{
    public bool unlocked, completed;
    public List<LevelData> levels = [];
}

/// <summary>What he has done at one host, who holds several races.</summary>
[Authored]
public sealed class LevelData
{
    public bool isUnlocked;

    /// <summary>Its host has said hello.</summary>
    public bool isAttended;

    /// <summary>What else he has said by now.</summary>
    public List<EHostTalk> talksHeard = [];
    public List<RaceData> races = [];

    public bool IsCompleted() => races.All(static race => race.IsCompleted);
    public int CountWon() => races.Count(static race => race.IsCompleted);

    /// <summary>The first race is open with its level, every other one when that before it is won.</summary>
    public bool IsRaceOpen(int race) => isUnlocked && (race == 0 || races[race].IsCompleted || races[race - 1].IsCompleted);

    /// <summary>The first that is not won; the last one when all are.</summary>
    public int NextRace()
    {
        int next = races.FindIndex(static race => !race.IsCompleted);
        return next < 0 ? races.Count - 1 : next;
    }
}

/// <summary>His record in one race.</summary>
[Authored]
public sealed class RaceData
{
    public int bestPlace, completedCount, attemptedCount;
    public float bestTimeInSec;
    public List<ChallengeCompleteData> challenges = [];

    /// <summary>How good the others were when he won here first, and what tuning had made of each figure of their cars. None until then.</summary>
    public float rivalsForm;
    public List<float> rivalsTuning = [];

    /// <summary>His best time of those with which he lost here, the last one that beat him, and the car in which he drove. 0 until then.</summary>
    public float lostWith, lostTo;
    public ECarID lostIn = ECarID.None;

    public bool IsCompleted => completedCount > 0;

    public void CorrectChallengeSaves(int count)
    {
        while (challenges.Count < count) challenges.Add(new ChallengeCompleteData());
    }

    public string GetRaceDataSavesAsString() =>
        $"Best Place: {bestPlace}, Completed Count: {completedCount}, Attempted Count: {attemptedCount}, Best Time: {bestTimeInSec:F2} sec, Challenges: {challenges.Count} \n";
}

/// <summary>Something that the race asked for besides.</summary>
[Authored]
public sealed class ChallengeCompleteData
{
    public bool isCompleted;
}

/// <summary>What the host of races says besides his hello.</summary>
public enum EHostTalk { AfterWin, AfterLoss, BeforeLast, AfterAll }
