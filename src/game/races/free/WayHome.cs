namespace Kestrum;

/// <summary>For a driver who stands somewhere far from his workshop: the menu, and the way home. Here nobody walks, so whoever wants out of his car is asked whether he wants to go there.</summary>
public sealed class WayHome : Component, IEveryFrame
{
    const float Stands = 4; // km/h

    [Handed] readonly IWithScenes world = null!;

    public SceneObject offer = null!;
    public LeaveQuestion question = null!;

    public void OpenMenu() => Stage.Scenes.FindFirst<RaceScreen>()?.OpenMenu();

    /// <summary>Into the workshop.</summary>
    public void Take()
    {
        if (!WorldState.IsSceneLoading) world.sceneService.LoadAssembleScene(skipLoading: false);
    }

    public void EveryFrame(float seconds)
    {
        bool stands = Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() && MathF.Abs(car.speed) < Stands;
        if (offer.Active != stands) offer.Active = stands;
        if (!Quorv_InputManager.Instance.WantsOut) return;
        if (stands) question.Ask(Take);
        else Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate("drive_stays_seated"));
    }
}
