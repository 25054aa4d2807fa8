/*
 * Drives the smoke, flame, light and sound of one pipe. QuorvUpdate decides from the car's state
 * whether it burns, and calls Burn only when that changes, so the flame starts and the pop sounds
 * once per burst. TurnOn puts everything back to rest.
 */
namespace Kestrum;

/// <summary>The end of a pipe: smoke while the car stands, pops when the foot leaves the gas, blue flames with nitro.</summary>
public sealed class Quorv_Exhaust(Particles smoke, Particles flame, LensFlare flare)
{
    const float SmokeUntil = 20; // km/h
    const float PopSeconds = 0.5f, NearShift = 750, NearLimit = 1000;

    const float Brightest = 4;

    static readonly Color nitro = new(0.35f, 0.6f, 1), pops = new(1, 0.55f, 0.2f);

    readonly Particles[] flames = [flame, .. flame.Object.Children.Select(child => child.Get<Particles>()).OfType<Particles>()];
    readonly Lamp light = flare.Object.GetOrAdd<Lamp>();

    /// <summary>
    /// Seconds burnt since the throttle was last at 0.25 or more; Pops reads it.
    /// </summary>
    public float flameTime;

    readonly CarSound pop = new(flame, Quorv_Settings.Instance.exhaustFlameClips);
    bool burning;

    internal void TurnOn(bool on)
    {
        smoke.Emits = burning = false;
        flare.Enabled = light.Enabled = on;
        flare.Brightness = light.Brightness = 0;
        flame.Stop();
        if (on) smoke.Play();
    }

    internal void QuorvUpdate(Quorv_CarController car, bool flameOnCutOff, float seconds)
    {
        float throttle = Math.Clamp(car.throttleInput_V, 0, 1);
        smoke.Emits = car.engineRunning && MathF.Abs(car.speed) <= SmokeUntil;
        smoke.RateShare = 0.35f + throttle;

        bool burnsNitro = car.nosInUse;
        bool burns = car.engineRunning && (burnsNitro || flameOnCutOff && Pops(car, throttle));
        // Without a flame the time is kept, not cleared, so a pop that has used up its PopSeconds
        // cannot start again until the gas is pressed.
        flameTime = throttle >= 0.25f ? 0 : burns ? flameTime + seconds : flameTime;
        if (burns != burning) Burn(burns);
        foreach (Particles part in flames) part.Tint = burnsNitro ? nitro : Color.White;
        flare.Shown = burnsNitro ? 1 : 0;
        if (!burning) return;
        // Between 0.75 and 1.5, which gives the lamp a brightness from 3 to 6.
        float flicker = 0.75f + 0.75f * Random.Shared.NextSingle();
        flare.Brightness = flicker;
        (light.Color, light.Brightness, light.Range) = (burnsNitro ? nitro : pops, flicker * Brightest, 7);
    }

    void Burn(bool burns)
    {
        burning = burns;
        flare.Brightness = light.Brightness = 0;
        if (!burns)
        {
            flame.Stop();
            return;
        }
        flame.Play();
        pop.Once();
    }

    bool Pops(Quorv_CarController car, float throttle)
    {
        if (car.Gearbox is not { } gears) return false;
        // With shiftUpRPM at 6000, this holds between 5250 and 6750.
        bool liftsOff = MathF.Abs(car.engineRPM - gears.shiftUpRPM) < NearShift && throttle <= 0.25f && flameTime <= PopSeconds;
        // The other case is a gear change close to the limit with the gas still down.
        return liftsOff || car.engineRPM >= car.maxEngineRPM - NearLimit && throttle > 0.25f && !gears.IsInLastGear() && car.shiftingNow;
    }
}
