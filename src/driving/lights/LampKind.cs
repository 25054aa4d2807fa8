namespace Kestrum;

/// <summary>What a lamp does that a model notes as one of this kind, or glass that glows in parts of one place.</summary>
[Authored]
public sealed class LampKind
{
    [KeyField] public string name = "";

    /// <summary>Indicators are those of the left side here; where they stand tells the rest.</summary>
    public Quorv_Light.LightType type;

    /// <summary>The material that glows with it, in which colour, and how strongly: colored glass that dazzles would look white.</summary>
    public string slot = "";
    public Color color = Color.White;
    public float glow = 1;

    /// <summary>What it throws at the road, and into the eyes of those ahead.</summary>
    public Template? beam, flare;
}
