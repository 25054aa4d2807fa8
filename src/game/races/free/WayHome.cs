namespace Kestrum;

/// <summary>Tells a driver who stands somewhere far from his workshop where he finds the way back.</summary>
public sealed class WayHome : Component, IEveryFrame
{
    const float Stands = 4; // km/h

    public SceneObject offer = null!;

    public void OpenMenu() => Stage.Scenes.FindFirst<RaceScreen>()?.OpenMenu();

    public void EveryFrame(float seconds)
    {
        bool stands = Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() && MathF.Abs(car.speed) < Stands;
        if (offer.Active != stands) offer.Active = stands;
        // Here nobody walks, and the key that gets him out elsewhere must not cost him his place.
        if (Quorv_InputManager.Instance.WantsOut) Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate("drive_stays_seated"));
    }
}
