namespace Kestrum;

public enum EGoalState { Open, Reached, Claimed }

/// <summary>The player's long aims. What he has reached once stays reached, whatever he loses later, until he collects it.</summary>
public sealed class GlobalChallenges(GlobalChallengesDB db, GameWorld world)
{
    ChallengesSaves Saves => world.ds.GetOrLoad<ChallengesSaves>();

    public IReadOnlyDictionary<string, GlobalChallengeConfig> All => db.challenges;

    /// <summary>Streaks break, so everybody who saves writes down what has been reached by then.</summary>
    public void Remember()
    {
        foreach (string uid in db.challenges.Keys) StateOf(uid);
    }

    public EGoalState StateOf(string uid)
    {
        GlobalChallengeConfig goal = db.challenges[uid];
        ChallengeSave save = ChallengeDataService.GetOrCreateSave(Saves, uid);
        if (save.isClaimed) return EGoalState.Claimed;
        if (save.isCompleted) return EGoalState.Reached;
        if (goal.GetCurrentValue(world) < goal.GetTargetValue()) return EGoalState.Open;
        save.isCompleted = true;
        world.happenings.Tell(What.GoalReached, uid);
        return EGoalState.Reached;
    }

    /// <summary>For who has reached it, all of it, even if he has lost it since.</summary>
    public int ProgressOf(string uid)
    {
        int target = db.challenges[uid].GetTargetValue();
        return StateOf(uid) == EGoalState.Open ? Math.Clamp(db.challenges[uid].GetCurrentValue(world), 0, target) : target;
    }

    public int CountWaiting(EChallengeCategory? category = null)
    {
        int count = 0;
        foreach ((string uid, GlobalChallengeConfig goal) in db.challenges)
            if ((category == null || goal.category == category) && StateOf(uid) == EGoalState.Reached)
                count++;
        return count;
    }

    /// <returns>What the player got; null when he has not reached it, or had it already.</returns>
    public Reward? Claim(string uid)
    {
        if (StateOf(uid) != EGoalState.Reached) return null;
        ChallengeDataService.SetCompletedAndClaimed(Saves, uid);
        return db.challenges[uid].reward.Give(world);
    }
}
