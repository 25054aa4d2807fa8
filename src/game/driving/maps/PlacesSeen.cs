using Newtonsoft.Json;

namespace Kestrum;

/// <summary>Where the player has been. The map takes him there again.</summary>
[SavedAs("Kestrum.PlacesSeen")]
public sealed class PlacesSeen
{
    /// <summary>By the keys of their names.</summary>
    public List<string> places = [];

    /// <summary>Where he has just got to for the first time, until he has read of it.</summary>
    [JsonIgnore] public readonly Queue<string> news = new();

    public static PlacesSeen Of(DataService data) => data.GetOrLoad<PlacesSeen>();

    /// <summary>True when he has never been there before.</summary>
    public static bool Note(DataService data, string place)
    {
        List<string> places = Of(data).places;
        if (places.Contains(place)) return false;
        places.Add(place);
        return true;
    }
}
