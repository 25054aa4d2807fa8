namespace Kestrum;

/// <summary>What lies at the player's door on each day, in their order; see content/shop/gifts.jsonc.</summary>
public sealed class DailyRewardsAllConfig : Asset, IChecked
{
    public const string File = "shop/gifts";

    /// <summary>By the key of what is said about it.</summary>
    public Dictionary<string, Reward> dailyRewards = [];

    void IChecked.Check(Complaints complaints)
    {
        foreach (string gift in dailyRewards.Keys) RLM.CheckText(complaints, nameof(dailyRewards), gift);
    }
}
