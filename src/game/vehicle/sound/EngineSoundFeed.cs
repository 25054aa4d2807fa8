namespace Kestrum;

/// <summary>Tells the sound of the engine how it runs, and whether one sits beside it.</summary>
[Needs<EngineSound>]
public sealed class EngineSoundFeed : Component
{
    EngineSound? engine;

    public EngineSound Res => engine ??= Object.Get<EngineSound>()!;

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        EngineSound sound = Res;
        if (car.engineStarting) sound.Start();
        else if (car.engineRunning && !sound.Runs) sound.RunAtOnce();
        else if (!car.engineRunning && sound.Runs) sound.Stop();

        sound.Rpm = car.engineRPM;
        sound.Throttle = car.shiftingNow ? 0 : car.fuelInput_V;
        bool isInside = car.IsPlayers && (GameWorld.Self?.player?.state.flags is { IsInCar: true, CarFPSMode: true }
            || Quorv_SceneManager.Instance.activePlayerCamera is { isRendering: true, cameraMode: Quorv_Camera.CameraMode.FPS });
        sound.Inside = Smooth.Towards(sound.Inside, isInside ? 1 : 0, seconds * 6);
    }
}
