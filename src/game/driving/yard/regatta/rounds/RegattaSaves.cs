namespace Kestrum;

/// <summary>Rounds of the regatta as codes: the player's best, and those that friends have sent him.</summary>
[SavedAs("Kestrum.RegattaSaves")]
public sealed class RegattaSaves
{
    public string? own;
    public List<string> friends = [];

    /// <summary>Who does not drive along for now.</summary>
    public List<string> away = [];

    public static RegattaSaves Of(DataService data) => data.GetOrLoad<RegattaSaves>();
}
