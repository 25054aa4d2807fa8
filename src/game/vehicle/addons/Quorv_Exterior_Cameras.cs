namespace Kestrum;

/// <summary>The places on a car from where the player can see.</summary>
public sealed class Quorv_Exterior_Cameras : Component
{
    Quorv_CarController? car;
    Quorv_HoodCamera? hood;
    Quorv_WheelCamera? wheel;

    public Quorv_HoodCamera? HoodCamera => hood ??= car?.Object.GetInTree<Quorv_HoodCamera>(includeInactive: true);
    public Quorv_WheelCamera? WheelCamera => wheel ??= car?.Object.GetInTree<Quorv_WheelCamera>(includeInactive: true);

    public void Init(Quorv_CarController car, bool active) => (this.car, Enabled) = (car, active);

    /// <summary>They belong to what one sees, which leans and dives.</summary>
    public void ReparentCameraPoints(SceneObject root)
    {
        HoodCamera?.Object.SetParent(root);
        WheelCamera?.Object.SetParent(root);
    }
}
