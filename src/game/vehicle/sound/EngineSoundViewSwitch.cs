/*
 * Leads the engine's sound towards its inside or outside tone, by whether the player sits in this
 * car in first person. Look decides that in each LateFrame, so InteriorOn or ExteriorOn called
 * from elsewhere lasts only until the next one.
 */
namespace Kestrum;

/// <summary>Who sits in the car hears its engine through the firewall, everybody else through the exhaust.</summary>
[Needs<EngineSound>]
public sealed class EngineSoundViewSwitch : Component, ILateFrame
{
    const float TurnsHead = 6; // a second

    Quorv_CarController? car;
    EngineSound sound = null!;
    bool isInside;

    public void InteriorOn() => isInside = true;
    public void ExteriorOn() => isInside = false;

    public void LateFrame(float seconds)
    {
        Look();
        sound.Inside = Smooth.Towards(sound.Inside, isInside ? 1 : 0, seconds * TurnsHead);
    }

    protected override void OnCreated() => (car, sound) = (Object.GetUpwards<Quorv_CarController>(includeInactive: true), Object.Get<EngineSound>()!);

    protected override void OnEnabled()
    {
        Look();
        // Set at once, or the sound would start with a fade from an earlier view.
        sound.Inside = isInside ? 1 : 0;
    }

    void Look()
    {
        bool sitsInside = car is { IsPlayers: true } && (GameWorld.Self?.player?.state.flags is { IsInCar: true, CarFPSMode: true }
            || Quorv_SceneManager.Instance.activePlayerCamera is { isRendering: true, cameraMode: Quorv_Camera.CameraMode.FPS });
        if (sitsInside) InteriorOn();
        else ExteriorOn();
    }
}
