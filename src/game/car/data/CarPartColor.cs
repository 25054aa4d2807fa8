namespace Kestrum;

/// <summary>The color of a part, or of a section of the body.</summary>
[Authored]
public sealed class CarPartColor
{
    public SColor color;

    /// <summary>Stays in the saves; the picker keeps its place elsewhere.</summary>
    public SVector2 puckPos;
    public float smoothness, metallic;

    /// <summary>The player chose it; until then the model's own color shows.</summary>
    public bool hasBeenPainted;

    public CarPartColor() { }
    public CarPartColor(Color color, bool hasBeenPainted) => (this.color, this.hasBeenPainted) = (color, hasBeenPainted);

    public void CopyFrom(CarPartColor other) =>
        (color, smoothness, metallic, hasBeenPainted) = (other.color, other.smoothness, other.metallic, other.hasBeenPainted);
}
