namespace Kestrum;

/// <summary>A toy, as saved.</summary>
public sealed class CarToyData
{
    public SColor color;
    public EToyType type;
    public EToySocket socket;

    /// <summary>What the player wrote on it, for those that take a text.</summary>
    public string? customText;
    public readonly CustomPositionPartData positionData = new();
    public bool isInstalled, hasBeenColored;
}
