namespace Kestrum;

/// <summary>The end of a pipe: smoke while the car stands, pops when the foot leaves the gas, blue flames with nitro.</summary>
public sealed class Quorv_Exhaust(Particles smoke, Particles flame, LensFlare flare)
{
    const float SmokeUntil = 20; // km/h
    const float PopSeconds = 0.5f, NearShift = 750, NearLimit = 1000;

    static readonly Color nitro = new(0.35f, 0.6f, 1);

    /// <summary>A sporty exhaust pops.</summary>
    public bool flameOnCutOff;
    public float flameTime;

    CarSound? pop;
    bool burning;

    internal void TurnOn(bool on)
    {
        (smoke.Emits, burning, flare.Enabled) = (false, false, false);
        flame.Stop();
        if (on) smoke.Play();
    }

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        float throttle = Math.Clamp(car.throttleInput_V, 0, 1);
        smoke.Emits = car.engineRunning && MathF.Abs(car.speed) <= SmokeUntil;
        smoke.RateShare = 0.35f + throttle;

        bool burnsNitro = car.nosInUse;
        bool burns = car.engineRunning && (burnsNitro || flameOnCutOff && Pops(car, throttle));
        flameTime = throttle >= 0.25f ? 0 : burns ? flameTime + seconds : flameTime;
        if (burns != burning) Burn(burns);
        flame.Tint = burnsNitro ? nitro : Color.White;
        flare.Shown = burnsNitro ? 1 : 0;
        flare.Brightness = 0.75f + 0.75f * Random.Shared.NextSingle();
    }

    void Burn(bool burns)
    {
        burning = flare.Enabled = burns;
        if (!burns)
        {
            flame.Stop();
            return;
        }
        flame.Play();
        (pop ??= new CarSound(flame, Quorv_Settings.Instance.exhaustFlameClips)).Once();
    }

    bool Pops(Quorv_CarController car, float throttle)
    {
        if (car.Gearbox is not { } gears) return false;
        bool liftsOff = MathF.Abs(car.engineRPM - gears.shiftUpRPM) < NearShift && throttle <= 0.25f && flameTime <= PopSeconds;
        return liftsOff || car.engineRPM >= car.maxEngineRPM - NearLimit && throttle > 0.25f && !gears.IsInLastGear() && car.shiftingNow;
    }
}
