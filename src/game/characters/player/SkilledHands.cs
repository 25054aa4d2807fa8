namespace Kestrum;

/// <summary>What he has tightened with his eyes on it, whatever side of the car it belongs to: the next wheel is done like the first one, tomorrow too.</summary>
[SavedAs("Kestrum.SkilledHands")]
public sealed class SkilledHands
{
    public List<string> knownByHeart = [];

    /// <summary>He has been told why only the first one takes so long.</summary>
    public bool isExplained;
}
