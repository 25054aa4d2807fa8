namespace Kestrum;

/// <summary>What the player has heard from people whom he does not know, the latest last. He hears all that fits before any of it comes again, whoever says it.</summary>
[SavedAs("Kestrum.HeardInTown")]
public sealed class HeardInTown
{
    /// <summary>The keys of texts.</summary>
    public List<string> words = [];

    public string Next(IEnumerable<string> fitting)
    {
        string next = fitting.MinBy(words.IndexOf)!;
        words.Remove(next);
        words.Add(next);
        return next;
    }
}
