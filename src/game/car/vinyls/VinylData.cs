namespace Kestrum;

public enum VinylType { Image, Text }

/// <summary>A vinyl of an earlier editor. Kept so that old saves lose nothing.</summary>
public sealed class VinylData
{
    public double Id;
    public SRectTransformData transformData = new();
    public SVector3 lastRayCastPosition;
    public SColor color;
    public bool isFlipped;
    public VinylType type;
    public TextVinylDto? textData;
    public ImageVinylDto? imageData;
    public int hierarchyIndex;
}

public sealed class ImageVinylDto
{
    public string? metaId;
}

public sealed class TextVinylDto
{
    public string? FontId;
    public int FontSize;
    public string? Text;
    public int FontStyle;
}
