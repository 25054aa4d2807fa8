namespace Kestrum;

/// <summary>Steam from below the hood of an engine that has had enough, thicker and louder the hotter it gets.</summary>
[Needs<Particles>]
[Needs<SoundSource>]
public sealed class OverheatFX : Component, IEveryFrame
{
    /// <summary>Of all that it can, when it begins.</summary>
    const float AtFirst = 0.6f;

    CarView? car;
    bool steams;
    float thickest, loudest;

    Particles Steam => field ??= Object.Get<Particles>()!;
    SoundSource Hiss => field ??= Object.Get<SoundSource>()!;

    public void EveryFrame(float seconds)
    {
        bool overheat = false;
        if (car is { State.engineRunning: true, carData: { } data }) CarUpkeep.CheckTorqueAndOverheat(data, car.State.engineTemperature, out _, out overheat);
        if (overheat)
        {
            float share = Math.Clamp((car!.State.engineTemperature - CarUpkeep.TemperatureOfSteam) / (CarUpkeep.TemperatureMax - CarUpkeep.TemperatureOfSteam), AtFirst, 1);
            (Steam.Rate, Hiss.Volume) = (thickest * share, loudest * share);
        }
        if (overheat == steams) return;
        steams = overheat;
        if (steams)
        {
            Steam.Play();
            Hiss.Play();
        }
        else
        {
            Steam.Stop();
            Hiss.Stop();
        }
    }

    protected override void OnCreated() => car = Object.GetUpwards<CarView>();
    protected override void OnStarted() => (thickest, loudest) = (Steam.Rate, Hiss.Volume);
}
