namespace Kestrum;

/// <summary>What the player has washed stays clean.</summary>
[SavedAs("Kestrum.WashedSaves")]
public sealed class WashedSaves
{
    public readonly List<string> clean = [];
}
