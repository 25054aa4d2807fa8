namespace Kestrum;

/// <summary>How somebody set up a car: its paint, what sits on its tail and roof, and how far it has been improved.</summary>
[Authored]
public sealed class Quorv_CustomizationLoadout
{
    public const int MostLevels = 5;

    /// <summary>A clear one leaves the car as it came.</summary>
    public SColor paint = new(1, 1, 1, 0);

    /// <summary>By their number; -1 is none.</summary>
    public int spoiler = -1, siren = -1, wheel = -1;

    /// <summary>0 to <see cref="MostLevels"/>.</summary>
    public int engineLevel, handlingLevel, brakeLevel;
}
