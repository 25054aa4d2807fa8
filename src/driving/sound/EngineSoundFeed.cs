/*
 * Turns the state of one car, frame by frame, into orders for the engine sound beside it. Init
 * hands over the car; until then the sound is only told to stop. EveryFrame first starts or stops
 * the sound, and only if it then runs does Tell pass on revs, speed, gear and gas.
 */
namespace Kestrum;

/// <summary>Tells the sound of the engine how it runs.</summary>
[Needs<EngineSound>]
public sealed class EngineSoundFeed : Component, IEveryFrame
{
    /// <summary>
    /// Taken off the car's limit: at 7000 the sound's top is 6700.
    /// </summary>
    const float BeforeLimit = 300; // turns a minute
    const float WithoutMuffler = 1.8f;

    /// <summary>A foot that only rests on the pedal gives no gas.</summary>
    public float gasPedalSensity = 0.01f;

    Quorv_CarController? car;
    EngineSound? engine;
    float usualVolume;

    public EngineSound Res => engine ??= Object.Get<EngineSound>()!;

    public void Init(Quorv_CarController carController, bool active) => (car, Enabled) = (carController, active);

    /// <summary>
    /// Kept before Tell overwrites the volume; scaling the current one would multiply it by 1.8
    /// again in each frame.
    /// </summary>
    protected override void OnCreated() => usualVolume = Res.Volume;

    public void EveryFrame(float seconds)
    {
        EngineSound sound = Res;
        if (car is { IsRunning: true, engineStarting: true }) sound.Start();
        else if (car is { IsRunning: true, engineRunning: true }) sound.RunAtOnce();
        else sound.Stop();
        if (car != null && sound.Runs) Tell(sound, car);
    }

    protected override void OnDisabled() => Res.Stop();

    void Tell(EngineSound sound, Quorv_CarController car)
    {
        sound.Volume = usualVolume * (car.OtherAddonsManager is { Exhausts.IsOpen: true } ? WithoutMuffler : 1);
        sound.StaysHeard = car == Quorv_SceneManager.Instance.activePlayerVehicle;
        // The car's stats may change both while it drives.
        (sound.MaxRpm, sound.MaxSpeed) = (car.maxEngineRPM - BeforeLimit, car.maximumSpeed);
        (sound.Rpm, sound.Speed) = (car.engineRPM, car.speed);
        (sound.IsShifting, sound.IsInLastGear) = (car.shiftingNow, car.Gearbox?.IsInLastGear() == true);

        bool goesBackwards = car.direction < 0;
        float gas = goesBackwards ? MathF.Abs(car.throttleInput_P) : car.throttleInput_P;
        // With the limit at 0.01, a gas of 0.005 becomes 0, as does full gas during a shift.
        sound.Throttle = gas >= gasPedalSensity && !car.shiftingNow ? gas : 0;
        if (!goesBackwards) sound.IsReversing = false;
        else if (sound.HasReverseGear) sound.IsReversing = true;
    }
}
