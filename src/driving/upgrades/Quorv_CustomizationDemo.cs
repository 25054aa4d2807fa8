namespace Kestrum;

/// <summary>A bay beside the road: whoever drives in is parked before a camera that goes round, and may improve his car.</summary>
public sealed class Quorv_CustomizationDemo : Component, ITriggerEnter, IEveryFrame
{
    /// <summary>In meters; somebody who went that far may come again.</summary>
    const float Away = 30;

    public MenuCameraController showroomCamera = null!;
    public SceneObject modificationCanvas = null!;

    /// <summary>What belongs to driving, and rests meanwhile.</summary>
    public List<SceneObject> drivingCanvas = [];
    public Transform location = null!;

    Quorv_CarController? vehicle, lastGuest;

    public void EnableCustomization(Quorv_CarController car)
    {
        vehicle = lastGuest = car;
        Quorv.Transport(car, location.Position, location.Rotation);
        Quorv.SetControl(car, false);
        showroomCamera.target = car.Transform;
        Show(isCustomizing: true);
    }

    public void DisableCustomization()
    {
        if (vehicle.IsAlive()) Quorv.SetControl(vehicle, true);
        vehicle = null;
        Show(isCustomizing: false);
    }

    void ITriggerEnter.TriggerEnter(Collider other)
    {
        if (vehicle == null && lastGuest == null && other.Object.GetUpwards<Quorv_CarController>() is { IsPlayers: true } car) EnableCustomization(car);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (vehicle == null && lastGuest != null && (!lastGuest.IsAlive() || Vector3.Distance(lastGuest.Transform.Position, location.Position) > Away)) lastGuest = null;
    }

    void Show(bool isCustomizing)
    {
        if (Quorv_SceneManager.Instance.activePlayerCamera is { } driving && driving.IsAlive()) driving.Object.Active = !isCustomizing;
        foreach (SceneObject screen in drivingCanvas) screen.Active = !isCustomizing;
        showroomCamera.Object.Active = modificationCanvas.Active = isCustomizing;
    }
}
