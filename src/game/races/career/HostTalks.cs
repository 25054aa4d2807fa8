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
        if (Due(saved) is not { } moment || saved.talksHeard.Contains(moment) || !level.talks.TryGetValue(moment, out LevelDialogueData? talk)) return null;
        saved.talksHeard.Add(moment);
        return talk;
    }

    /// <summary>The newest that he has said.</summary>
    public static LevelDialogueData Last(LevelMeta level, LevelData saved) =>
        saved.talksHeard.Count > 0 && level.talks.TryGetValue(saved.talksHeard[^1], out LevelDialogueData? talk) ? talk : level.dialogueData;

    static EHostTalk? Due(LevelData saved)
    {
        int won = saved.CountWon();
        if (won == 0) return saved.races.Any(static race => race.bestPlace > 1) ? EHostTalk.AfterLoss : null;
        if (!saved.talksHeard.Contains(EHostTalk.AfterWin)) return EHostTalk.AfterWin;
        if (saved.IsCompleted()) return EHostTalk.AfterAll;
        return won == saved.races.Count - 1 && !saved.races[^1].IsCompleted ? EHostTalk.BeforeLast : null;
    }
}
