namespace Kestrum;

public sealed partial class Quorv_Camera
{
    /// <summary>The followed car, with the places on it that some views need.</summary>
    public sealed class CameraTarget
    {
        const float HalfHeight = 0.6f;

        Quorv_HoodCamera? hood;
        Quorv_WheelCamera? wheel;

        public Quorv_CarController? playerVehicle;

        public Quorv_HoodCamera? HoodCamera => hood ??= Root?.GetInTree<Quorv_HoodCamera>();
        public Quorv_WheelCamera? WheelCamera => wheel ??= Root?.GetInTree<Quorv_WheelCamera>();

        /// <summary>A car's own place is on the road, from where one sees nothing.</summary>
        public Vector3 Middle => playerVehicle!.Transform.PointToWorld(new Vector3(0, HalfHeight, 0));

        // What one sees of the player's own cars may hang beside what drives.
        SceneObject? Root => playerVehicle?.VisibleRoot;
    }
}
