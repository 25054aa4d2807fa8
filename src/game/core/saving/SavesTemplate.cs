namespace Kestrum;

/// <summary>What a new player begins with. Everybody gets copies, so that play never changes it.</summary>
public sealed partial class SavesTemplate : Asset
{
    public GlobalPlayerData playerData = new();
    public PlayerBonuses bonuses = new();
    public GlobalStats stats = new();
    public DictList<string, ChallengeSave> globalChallenges = new();
    public CareerData career = new();
}
