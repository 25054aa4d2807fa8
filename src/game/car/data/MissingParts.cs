namespace Kestrum;

/// <summary>What belongs on a car and is not there, by place.</summary>
public static class MissingParts
{
    const int MostNamed = 4;

    /// <summary>Extras that nobody has bought do not count.</summary>
    public static List<string> Of(IEnumerable<KeyValuePair<string, CarPartData>> places) =>
        [.. places.Where(static place => !place.Value.installed && !string.IsNullOrEmpty(place.Value.uid)).Select(static place => place.Key)];

    /// <summary>For the middle of a sentence.</summary>
    public static string Name(IReadOnlyCollection<string> places) =>
        string.Join(", ", places.Take(MostNamed).Select(RLM.Translate)) + (places.Count > MostNamed ? $" +{places.Count - MostNamed}" : "");
}
