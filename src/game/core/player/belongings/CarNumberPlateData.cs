namespace Kestrum;

/// <summary>A number plate, as saved.</summary>
public sealed class CarNumberPlateData
{
    public readonly CustomRaycastPosition positionData = new();

    /// <summary>One for each section of the design.</summary>
    public List<CharData> chosenCharacters = [];
    public ColorSaveData charColor;
    public ENumberPlateType type;
    public bool isInstalled, isRear;

    /// <summary>It has not been on a car yet.</summary>
    public bool isNew;

    /// <summary>The player chose the color of the characters.</summary>
    public bool hasBeenPainted;

    /// <summary>The part it was mounted on is gone, so it lies beside the car.</summary>
    public bool stashed;
}

/// <summary>One character of a plate; one that is not enabled leaves its section empty.</summary>
public record struct CharData(bool enabled, char character);
