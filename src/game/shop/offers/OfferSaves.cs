namespace Kestrum;

/// <summary>What the player has been offered, and when.</summary>
[SavedAs("Kestrum.OfferSaves")]
public sealed class OfferSaves
{
    /// <summary>By the id of the good.</summary>
    public Dictionary<string, DateTime> shown = [];
}
