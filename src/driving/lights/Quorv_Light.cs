namespace Kestrum;

/// <summary>One lamp of a car. It makes its lens glow, dazzles those it shines at, and lights up the road if it is a headlight.</summary>
public sealed class Quorv_Light : Component
{
    public enum LightType { Headlight_LowBeam, Headlight_HighBeam, Brakelight, Taillight, Reverselight, IndicatorLeftLight, IndicatorRightLight }

    const float DimmedBrake = 0.325f;
    const float BlinkOn = 0.5f;
    const float SeenFrom = 0.259f; // the cosine of 75 degrees

    float fullBeam, fullFlare;
    HeadlightBeam? headlight;
    Quorv_CarController? car;
    Transform? eye;

    public LightType lightType;

    /// <summary>Off for want of its part or of a battery.</summary>
    [NotAuthored] public bool isDisabled;

    /// <summary>The place of the part that carries it; empty for none.</summary>
    public string lightPartPlaceId = "";

    /// <summary>Hit too hard.</summary>
    [NotAuthored] public bool IsBroken { get; set { field = value; Lens?.Darken(value); Glass?.Color = value ? Color.Clear : null; } }
    public float intensity = 1;
    [NotAuthored] public float cachedIntensity;

    /// <summary>The less opaque, the weaker it shines.</summary>
    public Color emissiveColor = Color.White;

    /// <summary>Shines on the road, for those that do.</summary>
    [NotAuthored]
    public Lamp? lightSource
    {
        get;
        set
        {
            field = value;
            fullBeam = value?.Brightness ?? 0;
            headlight = value is { IsHeadlight: true } ? new HeadlightBeam(value) : null;
        }
    }

    /// <summary>Its glare in the eyes of those ahead.</summary>
    [NotAuthored] public LensFlare? lensFlare { get; set { field = value; fullFlare = value?.Brightness ?? 0; } }

    /// <summary>What glows with it, and what keeps the rain out.</summary>
    internal Lens? Lens;
    internal MaterialChange? Glass;

    internal void Init(Quorv_CarController owner) => car = owner;
    public void UpdateDisabled(bool disabled) => isDisabled = disabled;

    /// <summary>Whose eyes it may dazzle; without it, those of the camera.</summary>
    public void SetCameraTr(Transform? playerCameraTr) => eye = playerCameraTr;

    /// <summary>Whether the lamps of its car light up the road.</summary>
    public void ToggleRealtimeFlag(bool state) => car?.LightsFlags.realtime = state;

    public void SetColor(Color color)
    {
        emissiveColor = color;
        lightSource?.Color = color;
        lensFlare?.Color = color with { A = 1 };
        Lens?.Color = color;
    }

    /// <summary>How bright it is now.</summary>
    internal void Shine(float seconds)
    {
        cachedIntensity = isDisabled || IsBroken ? 0 : intensity * emissiveColor.A * Wanted(car!.LightsFlags, car.indicatorTimer);
        if (lightSource is { } beam) (beam.Enabled, beam.Brightness) = (cachedIntensity > 0 && car!.LightsFlags.realtime, fullBeam * cachedIntensity * car!.Lights!.OnRoad);
        if (lightSource is { Enabled: true }) headlight?.Reach(car!, seconds);
        if (lensFlare is { } flare) (flare.Enabled, flare.Brightness) = (cachedIntensity > 0 && Dazzles(), fullFlare * cachedIntensity * car!.Lights!.Glare);
    }

    internal void Darken()
    {
        lightSource?.Enabled = false;
        lensFlare?.Enabled = false;
    }

    /// <summary>Whether it points at who looks, however high he stands.</summary>
    internal bool Dazzles()
    {
        if ((eye.IsAlive() ? eye : Stage.Drawing.Camera?.Transform) is not { } looking) return true;
        if (lensFlare == null) return false;
        Vector3 way = (looking.Position - Transform.Position) with { Y = 0 }, ahead = Transform.Up with { Y = 0 }; // a lamp's model looks up at its glass
        return way.LengthSquared() >= 0.001f && Vector3.Dot(Vector3.Normalize(way), Vector3.Normalize(ahead)) >= SeenFrom;
    }

    float Wanted(in QuorvLightsFlags flags, float blink) => lightType switch
    {
        LightType.Headlight_LowBeam => flags.lowBeamHeadlights ? 1 : 0,
        LightType.Headlight_HighBeam => flags.highBeamHeadlights ? 1 : 0,
        LightType.Brakelight => flags.brakeLights ? 1 : flags.highBeamHeadlights ? DimmedBrake : 0,
        LightType.Reverselight => flags.reverseLights ? 1 : 0,
        LightType.IndicatorLeftLight => (flags.indicatorsLeft || flags.indicatorsAll) && blink < BlinkOn ? 1 : 0,
        LightType.IndicatorRightLight => (flags.indicatorsRight || flags.indicatorsAll) && blink < BlinkOn ? 1 : 0,
        _ => 0, // the brake lights, dimmed, do its work
    };
}
