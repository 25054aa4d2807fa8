namespace Kestrum;

/// <summary>Tells the sound of the engine how it runs, and whether one sits beside it.</summary>
[Needs<EngineSound>]
public sealed class EngineSoundFeed : Component
{
    const float TurnsHead = 6; // a second

    /// <summary>A foot that only rests on the pedal gives no gas.</summary>
    public float gasPedalSensity = 0.01f;

    EngineSound? engine;

    public EngineSound Res => engine ??= Object.Get<EngineSound>()!;

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        EngineSound sound = Res;
        if (car.engineStarting) sound.Start();
        else if (car.engineRunning && !sound.Runs) sound.RunAtOnce();
        else if (!car.engineRunning && sound.Runs) sound.Stop();

        bool givesGas = !car.shiftingNow && car.throttleInput_P >= gasPedalSensity;
        (sound.Rpm, sound.Throttle) = (car.engineRPM, givesGas ? car.fuelInput_V : 0);
        bool isInside = car.IsPlayers && (GameWorld.Self?.player?.state.flags is { IsInCar: true, CarFPSMode: true }
            || Quorv_SceneManager.Instance.activePlayerCamera is { isRendering: true, cameraMode: Quorv_Camera.CameraMode.FPS });
        sound.Inside = Smooth.Towards(sound.Inside, isInside ? 1 : 0, seconds * TurnsHead);
    }

    protected override void OnDisabled() => Res.Stop();
}
