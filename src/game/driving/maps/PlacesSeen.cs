namespace Kestrum;

/// <summary>Where the player has been. The map takes him there again.</summary>
[SavedAs("Kestrum.PlacesSeen")]
public sealed class PlacesSeen
{
    /// <summary>By the keys of their names.</summary>
    public List<string> places = [];

    public static PlacesSeen Of(DataService data) => data.GetOrLoad<PlacesSeen>();
}
