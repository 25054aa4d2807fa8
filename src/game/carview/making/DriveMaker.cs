namespace Kestrum;

/// <summary>Puts engine, wheels and all else that drives into a car of parts. It sleeps until somebody wants to drive.</summary>
static class DriveMaker
{
    const float BehindBumper = 0.12f;

    public static void Make(CarModel car)
    {
        Quorv_Settings settings = Quorv_Settings.Instance;
        SceneObject body = car.View.Object;
        body.Add(new Body { Mass = settings.carMass, Motion = Motion.Kinematic, Interpolates = false });
        car.Find("head")?.Add<Quorv_HoodCamera>();

        SceneObject drive = body.AddChild("drive");
        drive.Active = false;
        settings.drive.Spawn(drive);
        if (drive.GetInTree<Quorv_TrailerAttacher>(includeInactive: true) is { } hitch) hitch.Transform.LocalPosition = hitch.Transform.LocalPosition with { Z = TailOf(car) - BehindBumper };
        car.View.DrivingParts = drive;
    }

    static float TailOf(CarModel car) => MathF.Min(BackOf(car, "base"), BackOf(car, "bumper back"));

    static float BackOf(CarModel car, string name) =>
        car.Find(name) is { } part && part.Get<MeshView>()?.Mesh is { } mesh ? car.View.Transform.PointToLocal(part.Transform.PointToWorld(mesh.Bounds.Min)).Z : 0;

    /// <summary>Now, while every wheel is where it belongs.</summary>
    public static void Connect(CarModel car)
    {
        Quorv_CarController made = car.View.Object.Add(new Quorv_CarController { autoInit = false, Enabled = false });
        made.Init(car.Visible, enabledComponents: false);
        // Below a parked car it is dark, too.
        car.View.DrivingParts?.FindBelow("shade")?.SetParent(car.View.Object);
        if (made.OtherAddonsManager?.ExteriorCameras is not { } cameras) return;
        foreach (Quorv_HoodCamera eyes in cameras.PassengersCamera) eyes.car = made;
        cameras.ReparentCameraPoints(car.Visible);
    }
}
