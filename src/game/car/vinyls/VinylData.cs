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

/// <summary>A picture, for the earlier editor.</summary>
public sealed class ImageVinylDto
{
    public string? metaId;
}

/// <summary>Words, for the earlier editor.</summary>
public sealed class TextVinylDto
{
    public string? FontId;
    public int FontSize;
    public string? Text;
    public int FontStyle;
}
