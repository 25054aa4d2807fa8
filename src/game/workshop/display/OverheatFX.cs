namespace Kestrum;

/// <summary>Steam from below the hood of an engine that has had enough.</summary>
[Needs<Particles>]
public sealed class OverheatFX : Component, IEveryFrame
{
    CarView? car;
    bool steams;

    public void EveryFrame(float seconds)
    {
        bool overheat = false;
        if (car is { State.engineRunning: true, carData: { } data }) CarUpkeep.CheckTorqueAndOverheat(data, car.State.engineTemperature, out _, out overheat);
        if (overheat == steams) return;
        steams = overheat;
        if (steams) Object.Get<Particles>()!.Play();
        else Object.Get<Particles>()!.Stop();
    }

    protected override void OnCreated() => car = Object.GetUpwards<CarView>();
}
