namespace Kestrum;

/// <summary>Finds what is saved of the long goals.</summary>
public static class ChallengeDataService
{
    /// <summary>Goals are looked up by the uid of their file.</summary>
    public static ChallengeSave GetOrCreateSave(ChallengesSaves saves, string uid)
    {
        if (saves.globalChallenges.TryGetValue(uid, out ChallengeSave? save)) return save;
        return saves.globalChallenges[uid] = new ChallengeSave();
    }

    public static ChallengeSave SetCompletedAndClaimed(ChallengesSaves saves, string uid)
    {
        ChallengeSave save = GetOrCreateSave(saves, uid);
        save.isCompleted = save.isClaimed = true;
        return save;
    }
}
