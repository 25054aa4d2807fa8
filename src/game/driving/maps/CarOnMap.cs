/*
 * Checks the active player vehicle every frame and sets the minimap up again only when a
 * different, living one appears.
 */
namespace Kestrum;

/// <summary>The map of the place that one drives about in.</summary>
[Needs<MinimapUI>]
public sealed class CarOnMap : Component, IEveryFrame
{
    [MainField] public ERaceSceneType place;

    Quorv_CarController? shown;

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || car == shown || !car.IsAlive()) return;
        shown = car;
        MinimapUI map = Object.Get<MinimapUI>()!;
        // Must precede SetPlayer: it clears the followed player and loads the data that sizes the
        // map.
        map.SetDataForScene(place);
        map.SetPlayer(car.Transform);
    }
}
