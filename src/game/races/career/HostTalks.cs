namespace Kestrum;

/// <summary>What a host has to say now. Everything is said once, and can be heard again.</summary>
public static class HostTalks
{
    /// <summary>Null when nothing is new. Whoever asks tells it to the player.</summary>
    public static LevelDialogueData? TakeNext(LevelMeta level, LevelData saved)
    {
        if (!saved.isAttended)
        {
            saved.isAttended = true;
            return level.dialogueData;
        }
        if (!HasNews(level, saved)) return null;
        EHostTalk moment = Due(level, saved)!.Value;
        saved.talksHeard.Add(moment);
        return level.talks[moment];
    }

    public static bool HasNews(LevelMeta level, LevelData saved) => !saved.isAttended || Due(level, saved) is { } moment && !saved.talksHeard.Contains(moment) && level.talks.ContainsKey(moment);

    /// <summary>What is said when nobody is left to beat; null where others speak of that.</summary>
    public static LevelDialogueData? TakeLast(LevelMeta level, LevelData saved)
    {
        if (!level.talks.TryGetValue(EHostTalk.AfterAll, out LevelDialogueData? talk)) return null;
        saved.talksHeard.Remove(EHostTalk.AfterAll);
        saved.talksHeard.Add(EHostTalk.AfterAll);
        return talk;
    }

    /// <summary>He introduces himself, and the last of all races is answered. All else can wait until he is asked: whoever comes back wants to race.</summary>
    public static bool CannotWait(LevelMeta level, LevelData saved) => HasNews(level, saved) && (!saved.isAttended || Due(level, saved) == EHostTalk.AfterAll);

    /// <summary>The newest that he has said.</summary>
    public static LevelDialogueData Last(LevelMeta level, LevelData saved) =>
        saved.talksHeard.Count > 0 && level.talks.TryGetValue(saved.talksHeard[^1], out LevelDialogueData? talk) ? talk : level.dialogueData;

    static EHostTalk? Due(LevelMeta level, LevelData saved)
    {
        int won = saved.CountWon();
        if (won == 0) return saved.races.Any(static race => race.bestPlace > 1) ? EHostTalk.AfterLoss : null;
        if (saved.IsCompleted() && level.talks.ContainsKey(EHostTalk.AfterAll)) return EHostTalk.AfterAll;
        if (!saved.talksHeard.Contains(EHostTalk.AfterWin)) return EHostTalk.AfterWin;
        return won == saved.races.Count - 1 && !saved.races[^1].IsCompleted ? EHostTalk.BeforeLast : null;
    }
}
