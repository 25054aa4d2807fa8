namespace Kestrum;

/// <summary>A piece of glass that several lamps may stand behind.</summary>
sealed class Lens(MaterialChange change, float strength)
{
    static readonly Color hole = new(0.03f, 0.03f, 0.03f);

    (float Light, Color Color) shown = (-1, default);

    public MaterialChange Change => change;
    public Color Color;
    public float Light;

    /// <summary>Without its glass it looks like a hole.</summary>
    public void Darken(bool isBroken)
    {
        change.Color = isBroken ? hole : null;
        change.Roughness = isBroken ? 1 : null;
    }

    public void Show()
    {
        if ((Light, Color) == shown) return;
        shown = (Light, Color);
        change.Glow = Light > 0 ? Color : null;
        change.GlowStrength = Light > 0 ? Light * strength : null;
    }
}
