namespace Kestrum;

/// <summary>The goals the player has reached, by their uid.</summary>
[SavedAs("Kestrum.CoreData.ChallengesSaves")]
public sealed class ChallengesSaves
{
    public readonly Dictionary<string, ChallengeSave> globalChallenges = [];

    public ChallengesSaves() { }

    /// <summary>For a new game.</summary>
    public ChallengesSaves(DictList<string, ChallengeSave> template)
    {
        foreach (var pair in template.pairs) globalChallenges.Add(pair.key, RecordText.Copy(pair.value));
    }
}

/// <summary>One long goal, not what a race asks for besides.</summary>
[Authored]
public sealed class ChallengeSave
{
    public bool isCompleted, isClaimed;
}
