namespace Kestrum;

/// <summary>Offers a driver who stands somewhere far from his workshop to go back to the races.</summary>
public sealed class WayHome : Component, IEveryFrame
{
    const float Stands = 4; // km/h

    [Handed] readonly IWithScenes world = null!;

    [MainField] public SceneObject offer = null!;

    public void Leave()
    {
        if (WorldState.IsSceneLoading) return;
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }

    public void EveryFrame(float seconds)
    {
        bool stands = Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() && MathF.Abs(car.speed) < Stands;
        if (offer.Active != stands) offer.Active = stands;
        if (stands && Quorv_InputManager.Instance.WantsOut && Stage.Clock.TimeScale > 0) Leave();
    }
}
