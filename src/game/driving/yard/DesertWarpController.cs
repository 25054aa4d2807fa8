namespace Kestrum;

/// <summary>Puts a car that got stuck back onto the road, at the nearest of the places below this object.</summary>
public sealed class DesertWarpController : Component
{
    const float Drop = 0.2f; // the road is not quite as even as the line of places

    /// <summary>Not from the workshop: there it stands on a lift, perhaps without wheels.</summary>
    public static bool CanHelp(Quorv_CarController car) =>
        car is { canControl: true, RB.Motion: Motion.Dynamic } && car.Object.Get<CarView>() is not { State.isInsideGarage: true };

    public void WarpToNearestPoint()
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || !CanHelp(car)) return;
        Vector3 from = car.Transform.Position;
        Transform? nearest = null;
        foreach (SceneObject point in Object.Children)
            if (nearest == null || (point.Transform.Position - from).XZDistance2() <= (nearest.Position - from).XZDistance2())
                nearest = point.Transform;
        if (nearest != null) Quorv.Transport(car, nearest.Position + Vector3.UnitY * Drop, nearest.Rotation);
    }
}
