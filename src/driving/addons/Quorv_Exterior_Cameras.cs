namespace Kestrum;

/// <summary>The places on a car from where the player can see.</summary>
public sealed class Quorv_Exterior_Cameras : Component
{
    Quorv_CarController? car;
    Quorv_HoodCamera? hood;
    Quorv_WheelCamera? wheel;
    Quorv_HoodCamera[] passengers = [];

    public Quorv_HoodCamera? HoodCamera => hood ??= car?.Object.GetInTree<Quorv_HoodCamera>(includeInactive: true);
    public Quorv_WheelCamera? WheelCamera => wheel ??= car?.Object.GetInTree<Quorv_WheelCamera>(includeInactive: true);

    /// <summary>All eyes in the car, the driver's too.</summary>
    public Quorv_HoodCamera[] PassengersCamera
    {
        get
        {
            if (passengers.Length > 0 || car == null) return passengers;
            List<Quorv_HoodCamera> found = [];
            car.Object.GetInTree(found, includeInactive: true);
            return passengers = [.. found];
        }
    }

    public void Init(Quorv_CarController car, bool active) => (this.car, Enabled) = (car, active);

    /// <summary>They belong to what one sees, which leans and dives.</summary>
    public void ReparentCameraPoints(SceneObject root)
    {
        HoodCamera?.Object.SetParent(root);
        WheelCamera?.Object.SetParent(root);
    }
}
