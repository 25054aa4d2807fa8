namespace Kestrum;

/// <summary>Brings a car back onto the road that got stuck or lost, to the nearest of the places below this object.</summary>
public sealed class DesertWarpController : Component
{
    const float Drop = 0.2f; // the road is not quite as even as the line of places

    /// <summary>Where no workshop is near, a wreck would stay one.</summary>
    public bool repairs;

    /// <summary>Not from the workshop: there it stands on a lift, perhaps without wheels.</summary>
    public static bool CanHelp(Quorv_CarController car) =>
        car is { canControl: true, RB.Motion: Motion.Dynamic } && car.Object.Get<CarView>() is not { State.isInsideGarage: true };

    public void WarpToNearestPoint()
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() && CanHelp(car)) Warp(car);
    }

    public void Warp(Quorv_CarController car)
    {
        if (NearestTo(car.Transform.Position) is not { } place) return;
        if (repairs) car.Damage?.Repair();
        Quorv.Transport(car, place.Position + Vector3.UnitY * Drop, place.Rotation);
    }

    public Transform? NearestTo(Vector3 from)
    {
        Transform? nearest = null;
        foreach (SceneObject place in Object.Children)
            if (nearest == null || (place.Transform.Position - from).XZDistance2() <= (nearest.Position - from).XZDistance2())
                nearest = place.Transform;
        return nearest;
    }
}
