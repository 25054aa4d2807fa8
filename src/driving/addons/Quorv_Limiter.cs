namespace Kestrum;

/// <summary>Cuts the fuel above a speed, gear by gear.</summary>
public sealed class Quorv_Limiter : Component
{
    /// <summary>In km/h. A gear without a limit has none.</summary>
    public float[] limitSpeedAtGear = [];
    [NotAuthored] public bool limitingNow;

    public void Init(Quorv_CarController car, bool active) => Enabled = active;

    internal void QuorvUpdate(Quorv_CarController car)
    {
        if (car.Engine is not { } engine) return;
        limitingNow = car.currentGear < limitSpeedAtGear.Length && MathF.Abs(car.speed) > limitSpeedAtGear[car.currentGear];
        engine.cutFuelForSpeed = limitingNow;
    }
}
