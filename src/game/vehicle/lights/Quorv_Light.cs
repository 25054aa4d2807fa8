namespace Kestrum;

/// <summary>One lamp of a car. It makes its lens glow, and lights up the road if it is a headlight.</summary>
public sealed class Quorv_Light : Component
{
    public enum LightType { Headlight_LowBeam, Headlight_HighBeam, Brakelight, Taillight, Reverselight, IndicatorLeftLight, IndicatorRightLight }

    const float DimmedBrake = 0.325f;
    const float BlinkOn = 0.5f;

    public LightType lightType;

    /// <summary>Off for want of its part or of a battery.</summary>
    [NotAuthored] public bool isDisabled;

    /// <summary>The place of the part that carries it; empty for none.</summary>
    public string lightPartPlaceId = "";

    /// <summary>Hit too hard.</summary>
    [NotAuthored] public bool IsBroken { get; set { field = value; Lens?.Darken(value); Glass?.Color = value ? Color.Clear : null; } }
    public float intensity = 1;
    [NotAuthored] public float cachedIntensity;
    public Color emissiveColor = Color.White;

    /// <summary>Shines on the road, for those that do.</summary>
    [NotAuthored] public Lamp? lightSource;

    /// <summary>Its glare in the eyes of those ahead.</summary>
    internal LensFlare? Flare;

    /// <summary>What glows with it, and what keeps the rain out.</summary>
    internal Lens? Lens;
    internal MaterialChange? Glass;

    public void UpdateDisabled(bool disabled) => isDisabled = disabled;

    public void SetColor(Color color)
    {
        emissiveColor = color;
        if (lightSource != null) lightSource.Color = color;
        if (Lens != null) Lens.Color = color;
    }

    /// <summary>How bright it is now.</summary>
    internal void Shine(Quorv_CarController car)
    {
        cachedIntensity = isDisabled || IsBroken ? 0 : intensity * Wanted(car.LightsFlags, car.indicatorTimer);
        if (lightSource != null) lightSource.Enabled = cachedIntensity > 0 && car.LightsFlags.realtime;
        if (Flare != null) Flare.Enabled = cachedIntensity > 0;
    }

    float Wanted(in QuorvLightsFlags flags, float blink) => lightType switch
    {
        LightType.Headlight_LowBeam => flags.lowBeamHeadlights ? 1 : 0,
        LightType.Headlight_HighBeam => flags.highBeamHeadlights ? 1 : 0,
        LightType.Brakelight => flags.brakeLights ? 1 : flags.lowBeamHeadlights || flags.highBeamHeadlights ? DimmedBrake : 0,
        LightType.Reverselight => flags.reverseLights ? 1 : 0,
        LightType.IndicatorLeftLight => (flags.indicatorsLeft || flags.indicatorsAll) && blink < BlinkOn ? 1 : 0,
        LightType.IndicatorRightLight => (flags.indicatorsRight || flags.indicatorsAll) && blink < BlinkOn ? 1 : 0,
        _ => 0,
    };
}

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
