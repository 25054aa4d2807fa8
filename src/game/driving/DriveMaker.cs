namespace Kestrum;

/// <summary>Puts engine, wheels and all else that drives into a car of parts. It sleeps until somebody wants to drive.</summary>
static class DriveMaker
{
    public static void Make(CarModel car)
    {
        Quorv_Settings settings = Quorv_Settings.Instance;
        SceneObject body = car.View.Object;
        body.Add(new Body { Mass = settings.carMass, Motion = Motion.Kinematic, Interpolates = false });
        car.Find("head")?.Add<Quorv_HoodCamera>();

        SceneObject drive = body.AddChild("drive");
        drive.Active = false;
        settings.drive.Spawn(drive);
        car.View.DrivingParts = drive;
    }

    /// <summary>Now, while every wheel is where it belongs.</summary>
    public static void Connect(CarModel car)
    {
        Quorv_CarController made = car.View.Object.Add(new Quorv_CarController { autoInit = false, Enabled = false });
        made.Init(car.Visible, enabledComponents: false);
        if (made.OtherAddonsManager?.ExteriorCameras is not { } cameras) return;
        foreach (Quorv_HoodCamera eyes in cameras.PassengersCamera) eyes.car = made;
        cameras.ReparentCameraPoints(car.Visible);
    }
}
