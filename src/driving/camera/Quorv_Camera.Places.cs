namespace Kestrum;

/// <summary>Where the camera is in each view.</summary>
public sealed partial class Quorv_Camera
{
    const float FixedFOV = 60, CinematicFOV = 30;

    public float hoodCameraFOV = 60, wheelCameraFOV = 60;

    /// <summary>By how many degrees a driver looks down at the road, so that hands and dials are in the picture.</summary>
    public float hoodCameraPitch;

    /// <summary>From above: how far away, how far ahead of a fast car, and how much of the ground it sees; the latter in degrees, or in metres without perspective.</summary>
    public Vector3 topCameraAngle = new(45, 45, 0);
    public float topCameraDistance = 100, maximumZDistanceOffset = 10;
    public float minimumOrtSize = 10, maximumOrtSize = 20;
    public bool useOrthoForTopCamera;

    void Place(Quorv_CarController car, float seconds)
    {
        Stage.Drawing.ClearWay = null;
        switch (cameraMode)
        {
            case CameraMode.TPS: Follow(car, seconds); break;
            case CameraMode.FPS: LookFromSeat(car); break;
            case CameraMode.WHEEL: StandAt(cameraTarget.WheelCamera?.Transform); break;
            case CameraMode.FIXED:
                StandAt(FixedCamera.Transform);
                Lens?.Focus = FixedCamera.distance;
                break;
            case CameraMode.CINEMATIC:
                StandAt(CinematicCamera.pivot.Transform);
                targetFieldOfView = CinematicCamera.targetFOV;
                break;
            case CameraMode.TOP: LookDown(car); break;
        }
    }

    /// <summary>As if it had been there for a while: the first pictures would otherwise show what the last view left, or the inside of a wall.</summary>
    void TakeUpView(Quorv_CarController car)
    {
        ResetCamera();
        lastCameraMode = cameraMode;
        Lens?.FieldOfView = targetFieldOfView;
        Place(car, seconds: 1);
        occluded = FindObstacle(out _);
    }

    /// <summary>The roadside has more than one place to stand; other views give way to the one from behind.</summary>
    void LeaveHiddenPlace(Quorv_CarController car)
    {
        switch (cameraMode)
        {
            case CameraMode.FIXED:
                FixedCamera.ChangePosition();
                occluded = false;
                break;
            case CameraMode.WHEEL or CameraMode.CINEMATIC:
                cameraMode = CameraMode.TPS;
                TakeUpView(car);
                break;
        }
    }

    void ResetCamera()
    {
        TakeRoadsidePlace();
        TPSTiltAngle = zoomScroll = 0;
        (collisionPos, collisionRot, pushed, turned) = (Vector3.Zero, Quaternion.Identity, Vector3.Zero, Quaternion.Identity);
        pivot.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        if (Lens is { } lens)
        {
            lens.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
            lens.OrthographicSize = lens.Focus = 0;
        }
        (orbitX, orbitY) = (TPSStartRotation.Y, TPSStartRotation.X);
        TPSStartRotation = Vector3.Zero;
        occluded = false;
        targetFieldOfView = cameraMode switch
        {
            CameraMode.TPS => TPSMinimumFOV,
            CameraMode.FPS => hoodCameraFOV,
            CameraMode.WHEEL => wheelCameraFOV,
            CameraMode.FIXED => FixedFOV,
            CameraMode.CINEMATIC => CinematicFOV,
            _ => minimumOrtSize,
        };
    }

    /// <summary>If the car is far from where it last stood, it looks for a new place before anybody looks through it.</summary>
    void TakeRoadsidePlace()
    {
        FixedCamera.Begin(isSeenThrough: cameraMode == CameraMode.FIXED);
    }

    void StandAt(Transform? place)
    {
        if (place == null) return;
        Transform.SetPose(place.Position, place.Rotation);
        Stage.Drawing.ClearWay = (place.Position, cameraTarget.Middle);
    }

    /// <summary>Free to look round.</summary>
    void LookFromSeat(Quorv_CarController car)
    {
        if (cameraTarget.HoodCamera is not { } eyes) return;
        Vector2 look = useOrbitInHoodCameraMode ? new Vector2(orbitY_Smoothed, orbitX_Smoothed) : Vector2.Zero;
        Transform.SetPose(eyes.Transform.Position, car.Transform.Rotation * Angles.ToRotation(new Vector3(look.X + hoodCameraPitch, look.Y, 0)));
    }

    void LookDown(Quorv_CarController car)
    {
        float share = MathF.Min(EvenSpeed / 100, 1);
        targetFieldOfView = float.Lerp(minimumOrtSize, maximumOrtSize, share);
        Lens?.OrthographicSize = useOrthoForTopCamera ? targetFieldOfView : 0;
        Lens?.Focus = topCameraDistance;
        Transform.SetPose(car.Transform.Position + car.Transform.Forward * (maximumZDistanceOffset * share), Angles.ToRotation(topCameraAngle));
        pivot.Transform.LocalPosition = new Vector3(0, 0, -topCameraDistance);
        Stage.Drawing.ClearWay = (Transform.Position - Transform.Forward * topCameraDistance, cameraTarget.Middle);
    }
}
