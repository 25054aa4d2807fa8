namespace Kestrum;

/// <summary>What a tool leaves on a surface.</summary>
[Authored]
public sealed class Brush
{
    /// <summary>None for water and polish: they bring out the color that is there.</summary>
    public Color? brushColor;

    /// <summary>It is the one the customer wants.</summary>
    public bool isCorrectColor;
}
