namespace Kestrum;

/// <summary>How things are marked that the player can handle; see content/config/highlights.jsonc.</summary>
public sealed class HighlightConfiguration : Asset
{
    public HighlightProfile Alarm = new(), Outline = new(), LookAt = new(), Possible = new(), Detached = new();
    public HighlightProfile Impossible = new(), Target = new(), Instruments = new();

    /// <summary>What fits as well, but not next.</summary>
    public HighlightProfile AlsoPossible = new();

    /// <summary>Of a bolt that waits for the wrench.</summary>
    public HighlightProfile Bolt = new();

    /// <summary>Of the part whose own bolts lie behind it.</summary>
    public HighlightProfile Worked = new();

    /// <summary>What a customer wants replaced.</summary>
    public HighlightProfile Worn = new();

    /// <summary>What comes off next.</summary>
    public HighlightProfile Removable = new();

    /// <summary>Of the see-through copies that show where a part goes.</summary>
    public Material HoverMaterial = null!, PossibleMaterial = null!, SimpleAssembleGhost = null!;

    /// <summary>Of parts that would hide what one works at.</summary>
    public Material CoverMaterial = null!;

    /// <summary>Of the same part.</summary>
    public Material WorkedMaterial = null!;

    /// <summary>Of bolts that are being turned: the head, and the collar below it.</summary>
    public Material BoltMaterial = null!, CollarMaterial = null!;

    /// <summary>What things wear only once somebody looks at them or may fit them: a place makes it ready beforehand.</summary>
    public Material[] WornLater => [PossibleMaterial, HoverMaterial, CoverMaterial, SimpleAssembleGhost];
}

/// <summary>One kind of outline.</summary>
[Authored]
public sealed class HighlightProfile
{
    public Color color = Color.White;

    /// <summary>In pixels, of a picture 1080 pixels high.</summary>
    public float width = 3;

    /// <summary>Shows where something else stands in front, too.</summary>
    public bool throughWalls;
}
