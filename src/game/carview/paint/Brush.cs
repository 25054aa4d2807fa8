namespace Kestrum;

/// <summary>What a tool leaves on a surface.</summary>
[Authored]
public sealed class Brush
{
    public Color brushColor = Color.White;

    /// <summary>It is the one the customer wants.</summary>
    public bool isCorrectColor;
}
