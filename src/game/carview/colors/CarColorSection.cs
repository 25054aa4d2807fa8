namespace Kestrum;

public enum EColorSection { All, BumperFront, BumperBack, Spoiler, Hood, Trunk, Wheels, Grille }

/// <summary>What wears one color of a car.</summary>
public sealed class CarColorSection
{
    public readonly List<MeshPainter> painters = new(8);

    /// <summary>The saved one.</summary>
    public CarPartColor? colorData;

    /// <summary>What is being tried out.</summary>
    public CarPartColor? previewData;

    /// <summary>A spoiler that was never fitted has its surfaces, too, but nobody sees them.</summary>
    public bool HasAnything() => painters.Exists(static painter => painter.Object.ActiveInTree);
}
