namespace Kestrum;

/// <summary>Offers a driver who stands somewhere far from his workshop to go back to the races.</summary>
public sealed class WayHome : Component, IEveryFrame
{
    const float Stands = 4; // km/h

    [Handed] readonly IWithScenes world = null!;

    public SceneObject offer = null!;
    public LeaveQuestion question = null!;

    /// <summary>The key that gets him out of the car elsewhere would cost him his place here.</summary>
    public void Ask() => question.Ask(Leave);

    public void EveryFrame(float seconds)
    {
        bool stands = Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() && MathF.Abs(car.speed) < Stands;
        if (offer.Active != stands) offer.Active = stands;
        if (stands && Quorv_InputManager.Instance.WantsOut && Stage.Clock.TimeScale > 0) Ask();
    }

    void Leave()
    {
        if (WorldState.IsSceneLoading) return;
        world.sceneService.SaveGame();
        world.sceneService.LoadMainMenuScene(skipLoading: false);
    }
}
