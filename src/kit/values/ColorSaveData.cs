namespace Kestrum;

/// <summary>A colour, and where on the palette it was picked, so that the picker can put its marker back.</summary>
[Authored]
public struct ColorSaveData(SColor color, SVector2 uv)
{
    public SColor color = color;
    public SVector2 uv = uv;

    public ColorSaveData(SColor color) : this(color, SVector2.zero) { }
}
