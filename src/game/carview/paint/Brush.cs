namespace Kestrum;

/// <summary>What a tool leaves on a surface.</summary>
[Authored]
public sealed class Brush
{
    /// <summary>Added up over red, green, blue and opacity: so far a color may be off, and still pass for the wanted one.</summary>
    const float CloseEnough = 0.4f;

    /// <summary>None for water and polish: they bring out the color that is there.</summary>
    public Color? brushColor;

    /// <summary>How far one stroke is seen, in cells, and how much of it covers at once. Each cell takes four.</summary>
    public float size = 1, opacity = 0.5f;

    /// <summary>0 fades evenly towards the rim, 1 breaks up into specks of this size in meters.</summary>
    [Limits(0, 1)] public float grain;
    [Limits(0.001f, 1)] public float grainSize = 0.01f;

    /// <summary>A customer who wants that color is content with this one.</summary>
    public bool IsRight(Color wanted) => brushColor is not { } color || ColorDistance(color, wanted) <= CloseEnough;

    public static float ColorDistance(Color a, Color b) => MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B) + MathF.Abs(a.A - b.A);
}
