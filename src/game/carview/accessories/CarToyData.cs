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

    public CarToyData() { }

    public CarToyData(CarToyData other)
    {
        (color, type, socket, isInstalled, customText, hasBeenColored) = (other.color, other.type, other.socket, other.isInstalled, other.customText, other.hasBeenColored);
        positionData = new CustomPositionPartData(other.positionData);
    }
}
