namespace Kestrum;

/// <summary>All goals; see content/shop/goals.jsonc.</summary>
public sealed class GlobalChallengesDB : Asset, IChecked
{
    public const string File = "shop/goals";

    /// <summary>By the key of their text, which saves keep too.</summary>
    public Dictionary<string, GlobalChallengeConfig> challenges = [];

    void IChecked.Check(Complaints complaints)
    {
        foreach (string goal in challenges.Keys) RLM.CheckText(complaints, nameof(challenges), goal);
    }
}
