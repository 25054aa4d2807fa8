namespace Kestrum;

/// <summary>What people say first when the player meets them in town, because of what he has done for them elsewhere. Each says it once.</summary>
[SavedAs("Kestrum.KindWords")]
public sealed class KindWords
{
    /// <summary>The keys of texts, by the name of the person.</summary>
    public readonly Dictionary<string, string> waiting = [];

    /// <summary>Whom he has talked to already.</summary>
    public readonly List<string> known = [];

    /// <summary>How often he has heard each talk, by its first line: on the next day, too, it begins differently.</summary>
    public readonly Dictionary<string, int> turns = [];
}
