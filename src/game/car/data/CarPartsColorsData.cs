namespace Kestrum;

/// <summary>The colors of a car's kit parts, by the uid of the part.</summary>
public sealed class CarPartsColorsData
{
    public readonly Dictionary<string, CarPartColor> colorsSet = new(2);
}
