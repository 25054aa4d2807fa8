namespace Kestrum;

/// <summary>What a part looks like before it is worked on.</summary>
public enum PartPaintMode
{
    /// <summary>One plain color.</summary>
    SolidColor,
    /// <summary>As it came, with nothing to paint.</summary>
    Spots,
    /// <summary>As its undercoat says, such as dirty or dull.</summary>
    TexturedMaterial,
}

/// <summary>How an order wants one part prepared.</summary>
[Authored]
public sealed class PartPaintConfig
{
    /// <summary>Its place, or "base" for the body.</summary>
    [MainField] public string partId = "";
    public PartPaintMode mode;
    public bool highlightPart = true;
    public MaterialChange? undercoatMaterial;

    /// <summary>How pale the sun has made it below, 0 to 1.</summary>
    [Limits(0, 1)] public float fading;
}
