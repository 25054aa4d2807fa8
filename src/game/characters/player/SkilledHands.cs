namespace Kestrum;

/// <summary>What he has tightened with his eyes on it, whatever side of the car it belongs to: the next wheel is done like the first one, tomorrow too.</summary>
[SavedAs("Kestrum.SkilledHands")]
public sealed class SkilledHands
{
    public List<string> knownByHeart = [];

    /// <summary>Tightened once, and not in one go: with the next such part he knows them, too.</summary>
    public List<string> doneOnce = [];

    /// <summary>By himself, on whatever car.</summary>
    public int partsFitted;

    /// <summary>He has been told why only the first one takes so long.</summary>
    public bool isExplained;
}
