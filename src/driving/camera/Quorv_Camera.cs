namespace Kestrum;

/// <summary>The player's view of a driven car. Its object is moved about; the camera hangs on a pivot below it.</summary>
public sealed partial class Quorv_Camera : Component, IEveryFrame, ILateFrame, IPhysicsStep
{
    public enum CameraMode { TPS, FPS, WHEEL, FIXED, CINEMATIC, TOP }

    const int Modes = 6;
    const float SecondsUntilOrbitCounts = 1, SecondsForOneView = 10;

    float speedVelocity;

    public event Action<CameraMode>? OnCameraModeUpdated;

    [NotAuthored] public CameraTarget cameraTarget = new();
    public bool isRendering = true;

    /// <summary>What shows the picture, or the place from where the player's one camera sees.</summary>
    public Camera? actualCamera;
    public VirtualCamera? virtualCamera;
    [NotAuthored] public SceneObject pivot = null!;
    [NotAuthored] public Quorv_Inputs? inputs;
    public CameraMode cameraMode;
    [NotAuthored] public CameraMode lastCameraMode;

    /// <summary>What the camera key offers, besides the view from behind.</summary>
    public bool useHoodCameraMode = true, useWheelCameraMode = true, useFixedCameraMode = true, useCinematicCameraMode = true, useTopCameraMode;
    [NotAuthored] public int cameraSwitchCount;

    /// <summary>Shows the car from somewhere else every ten seconds.</summary>
    public bool useAutoChangeCamera;
    [NotAuthored] public float autoChangeCameraTimer;

    /// <summary>What the view closes in on.</summary>
    [NotAuthored] public float targetFieldOfView = 60;

    /// <summary>In km/h, without the small steps in which the car's own speed changes: what stands as far ahead as the car is fast would tremble.</summary>
    internal float EvenSpeed { get; private set; }

    public Quorv_FixedCamera FixedCamera => Quorv_FixedCamera.Instance;
    public Quorv_CinematicCamera CinematicCamera => Quorv_CinematicCamera.Instance;

    public void SetTarget(Quorv_CarController vehicle)
    {
        cameraTarget = new CameraTarget { playerVehicle = vehicle };
        if (TPSAutoFocus) AutoFocus();
        TPSLastRotation = vehicle.Transform.Rotation;
        TakeUpView(vehicle);
    }

    public void RemoveTarget()
    {
        Object.SetParent(null);
        cameraTarget.playerVehicle = null;
    }

    /// <summary>The next view that this car offers.</summary>
    public void ChangeCamera()
    {
        cameraSwitchCount = (cameraSwitchCount + 1) % Modes;
        if (Offers((CameraMode)cameraSwitchCount)) cameraMode = (CameraMode)cameraSwitchCount;
        else ChangeCamera();
        OnCameraModeUpdated?.Invoke(cameraMode);
    }

    public void ChangeCamera(CameraMode mode) => cameraMode = mode;

    /// <summary>The view that somebody has chosen before. A car that does not have it is seen from behind.</summary>
    public void Begin(Quorv_CarController car, CameraMode chosen)
    {
        cameraTarget = new CameraTarget { playerVehicle = car };
        cameraMode = Offers(chosen) ? chosen : CameraMode.TPS;
        cameraSwitchCount = (int)cameraMode;
        SetTarget(car);
    }

    public void ToggleCamera(bool state) => isRendering = state;

    protected override void OnCreated()
    {
        actualCamera ??= Object.GetInTree<Camera>(includeInactive: true);
        virtualCamera ??= Object.GetInTree<VirtualCamera>(includeInactive: true);
        pivot = Object.Children.FirstOrDefault(static child => child.Name == "Pivot") ?? Object.AddChild("Pivot");
        Lens?.Object.SetParent(pivot, keepWorldPose: false);
        currentOcclusionDistance = TPSDistance;
    }

    protected override void OnEnabled()
    {
        Quorv_Events.Event_OnQuorvCameraSpawned(this);
        Quorv_InputManager.OnChangedCamera += ChangeCamera;
        Quorv_InputManager.OnLookBackCamera += LookBack;
        Quorv_Events.OnQuorvCollision += FeelBlow;
        Quorv_Events.OnQuorvBraked += Feel;
    }

    protected override void OnDisabled()
    {
        Quorv_InputManager.OnChangedCamera -= ChangeCamera;
        Quorv_InputManager.OnLookBackCamera -= LookBack;
        Quorv_Events.OnQuorvCollision -= FeelBlow;
        Quorv_Events.OnQuorvBraked -= Feel;
        lookBackNow = false;
        Stage.Drawing.ClearWay = null;
    }

    public void EveryFrame(float seconds)
    {
        acceleration_Smoothed = Smooth.Damp(acceleration_Smoothed, acceleration, ref accelerationVelocity, 0.3f, seconds);
        if (Lens is not { } lens) return;
        if (lens.Object.Active != isRendering) lens.Object.Active = isRendering;
        if (!isRendering || Car is not { } car) return;
        EvenSpeed = Smooth.Damp(EvenSpeed, MathF.Abs(car.speed), ref speedVelocity, 0.1f, seconds);
        ReadOrbit(seconds);
        lens.FieldOfView = Smooth.Ease(lens.FieldOfView, targetFieldOfView, 5, seconds);
    }

    public void PhysicsStep(float seconds)
    {
        if (Car is not { Object.ActiveInTree: true } car) return;
        if (FindObstacle(out _)) occluded = true;
        float ahead = car.Transform.DirectionToLocal(car.RB.Velocity).Z;
        acceleration = Math.Clamp((ahead - lastVelocity) / seconds, -10, 10);
        lastVelocity = ahead;
    }

    public void LateFrame(float seconds)
    {
        if (Car is not { Object.ActiveInTree: true } car || seconds <= 0) return;
        if (cameraMode != lastCameraMode) TakeUpView(car);
        if (useOcclusion && occluded) LeaveHiddenPlace(car);
        if (IsOrbiting) ReturnFromOrbit(car, seconds);
        Place(car, seconds);

        autoChangeCameraTimer += seconds;
        if (!useAutoChangeCamera || autoChangeCameraTimer <= SecondsForOneView) return;
        autoChangeCameraTimer = 0;
        ChangeCamera();
    }

    // What one sees of a car has caught up with it by then, and the player's camera comes after.
    public override int FrameOrder => 5_000;

    Quorv_CarController? Car => cameraTarget.playerVehicle.IsAlive() ? cameraTarget.playerVehicle : null;
    CameraLens? Lens => (CameraLens?)actualCamera ?? virtualCamera;

    bool Offers(CameraMode mode) => mode switch
    {
        CameraMode.TPS => true,
        CameraMode.FPS => useHoodCameraMode && cameraTarget.HoodCamera != null,
        CameraMode.WHEEL => useWheelCameraMode && cameraTarget.WheelCamera != null,
        CameraMode.FIXED => useFixedCameraMode,
        CameraMode.CINEMATIC => useCinematicCameraMode,
        _ => useTopCameraMode,
    };
}
