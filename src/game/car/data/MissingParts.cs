namespace Kestrum;

/// <summary>What belongs on a car and is not there, by place.</summary>
public static class MissingParts
{
    /// <summary>Places of a stereo begin with it.</summary>
    const string Stereo = "mus_";

    /// <summary>Extras that nobody has bought do not count.</summary>
    public static List<string> Of(IEnumerable<KeyValuePair<string, CarPartData>> places) =>
        [.. places.Where(static place => !place.Value.installed && !string.IsNullOrEmpty(place.Value.uid) && !place.Key.StartsWith(Stereo, StringComparison.Ordinal)).Select(static place => place.Key)];

    /// <summary>In their places, but without a single tight bolt: they would fall off on the road.</summary>
    public static List<string> Loose(IEnumerable<KeyValuePair<string, CarPartData>> places) =>
        [.. places.Where(static place => place.Value is { installed: true, IsHeld: false }).Select(static place => place.Key)];

    /// <summary>As that car calls its places.</summary>
    public static string Name(IEnumerable<string> places, CarPartsConfig car, int most) => Name([.. places.Select(car.NameOf)], most);

    /// <summary>For the middle of a sentence. Of more than so many the rest is only counted.</summary>
    public static string Name(IReadOnlyCollection<string> places, int most) =>
        string.Join(", ", places.Take(most).Select(RLM.Translate)) + (places.Count > most ? $" +{places.Count - most}" : "");
}
