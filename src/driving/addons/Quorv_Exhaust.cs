namespace Kestrum;

/// <summary>The end of a pipe: smoke while the car stands, pops when the foot leaves the gas, blue flames with nitro.</summary>
public sealed class Quorv_Exhaust : Component
{
    const float SmokeUntil = 20; // km/h
    const float PopSeconds = 0.5f, NearShift = 750, NearLimit = 1000;
    const float LeastGas = 0.25f, NitroOn = 0.75f;
    const float HeatsUpIn = 1.5f, CoolsIn = 0.75f; // seconds
    const float LeastBang = 0.15f;

    public Particles particle = null!, flame = null!;

    /// <summary>What of the flame takes on its colour; the rest is too hot for that.</summary>
    public Particles[] colored = [];

    /// <summary>The first element is the usual flame, the second one burns with nitro.</summary>
    public LensFlare lensFlare = null!;

    /// <summary>What the flame lights up.</summary>
    public Lamp glow = null!;

    public Color flameColor = new(1, 0, 0), boostFlameColor = new(0, 0, 1);

    /// <summary>By the throttle: pieces a second, and shares of how fast and large the smoke is drawn.</summary>
    public float minEmission = 5, maxEmission = 20, minSpeed = 0.1f, maxSpeed = 1, minSize = 1, maxSize = 4;

    [NotAuthored] public float flameTime;

    Quorv_Light? rearLight;
    CarSound flameSource = null!;
    Vector2 usualSpeed, usualSize;
    float fullGlow;
    bool burning;

    // A long pull ends with a bang. Who only taps the gas to keep a speed would soon be tired of it.
    float heat, strength;

    public void Init(Quorv_CarController car, bool active)
    {
        if (flameSource == null)
        {
            flameSource = new CarSound(this, Quorv_Settings.Instance.exhaustFlameClips);
            (usualSpeed, usualSize, fullGlow) = (particle.Speed, particle.Size, glow.Brightness);
        }
        rearLight = null;
        foreach (Quorv_Light light in car.Lights?.Lights ?? [])
            if (light.lightType == Quorv_Light.LightType.Brakelight)
                rearLight ??= light;
        TurnOn(active);
    }

    public void PlaySmoke() => particle.Play();

    internal void TurnOn(bool on)
    {
        particle.Emits = burning = false;
        lensFlare.Enabled = glow.Enabled = false;
        flame.Stop();
        if (on) PlaySmoke();
    }

    internal void QuorvUpdate(Quorv_CarController car, bool flameOnCutOff, float seconds)
    {
        float throttle = Math.Clamp(car.throttleInput_V, 0, 1);
        Smoke(car, throttle);

        bool pulls = throttle >= LeastGas;
        heat = Smooth.Towards(heat, pulls ? 1 : 0, seconds / (pulls ? HeatsUpIn : CoolsIn));
        if (pulls) flameTime = 0;
        bool burnsNitro = car.nosInput_V >= NitroOn;
        bool burns = car.engineRunning && (burnsNitro || flameOnCutOff && Pops(car, throttle));
        if (burns) flameTime += seconds;
        if (burns != burning) Burn(burns);
        if (!burning) return;

        strength = burnsNitro ? 1 : MathF.Max(strength, heat);
        Color color = burnsNitro ? boostFlameColor : flameColor;
        foreach (Particles part in colored) part.Tint = color with { A = strength };
        // With nitro one hears the bottle.
        if (!burnsNitro && strength >= LeastBang && !flameSource.IsPlayingOnce) flameSource.Once(strength);
        float flicker = strength * (0.75f + 0.75f * Random.Shared.NextSingle());
        (glow.Color, glow.Brightness) = (color, fullGlow * flicker);
        (lensFlare.Enabled, lensFlare.Brightness, lensFlare.Shown) = (rearLight?.Dazzles() != false, flicker, burnsNitro ? 1 : 0);
    }

    void Smoke(Quorv_CarController car, float throttle)
    {
        particle.Emits = car.engineRunning && MathF.Abs(car.speed) <= SmokeUntil;
        if (!particle.Emits) return;
        particle.Rate = Math.Clamp(maxEmission * throttle, minEmission, maxEmission);
        particle.Speed = usualSpeed * Math.Clamp(maxSpeed * throttle, minSpeed, maxSpeed);
        particle.Size = usualSize * Math.Clamp(maxSize * throttle, minSize, maxSize);
    }

    void Burn(bool burns)
    {
        burning = glow.Enabled = burns;
        strength = 0;
        if (burns) flame.Play();
        else
        {
            flame.Stop();
            flameSource.Stop();
            lensFlare.Enabled = false;
            heat = 0; // it has blown out what would bang again
        }
    }

    bool Pops(Quorv_CarController car, float throttle)
    {
        if (car.Gearbox is not { } gears) return false;
        bool liftsOff = MathF.Abs(car.engineRPM - gears.shiftUpRPM) <= NearShift && throttle <= LeastGas && flameTime <= PopSeconds;
        return liftsOff || car.engineRPM >= car.maxEngineRPM - NearLimit && !gears.IsInLastGear();
    }
}
