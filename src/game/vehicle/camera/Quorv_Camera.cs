/*
 * Runs the camera that follows the player's car and keeps the state its views share. PhysicsStep
 * measures the acceleration; EveryFrame smooths it, reads the orbit input and eases the lens
 * towards targetFieldOfView; LateFrame then fades jolts and places the object for the current
 * mode. Views only choose a target field of view, except that ResetCamera can set it at once.
 * Changing cameraMode is enough to switch, since LateFrame compares it with lastCameraMode and
 * resets the view. Jolts move the pivot and not the object, so they stay apart from the pose that
 * the views set.
 */
namespace Kestrum;

/// <summary>The player's view of a driven car. Its object is moved about; the camera hangs on a pivot below it.</summary>
public sealed partial class Quorv_Camera : Component, IEveryFrame, ILateFrame, IPhysicsStep
{
    public enum CameraMode { TPS, FPS, WHEEL, FIXED, CINEMATIC, TOP }

    /// <summary>The followed car, with the places on it that some views need.</summary>
    public sealed class CameraTarget
    {
        /// <summary>
        /// Both points are kept once found, so another car needs a new CameraTarget, or the points
        /// of the old one would still be used.
        /// </summary>
        Quorv_HoodCamera? hood;
        Quorv_WheelCamera? wheel;

        public Quorv_CarController? playerVehicle;

        public Quorv_HoodCamera? HoodCamera => hood ??= Root?.GetInTree<Quorv_HoodCamera>();
        public Quorv_WheelCamera? WheelCamera => wheel ??= Root?.GetInTree<Quorv_WheelCamera>();

        // What one sees of the player's own cars may hang beside what drives.
        SceneObject? Root => playerVehicle?.Object.Get<CarView>()?.visibleRoot ?? playerVehicle?.Object;
    }

    /// <summary>
    /// Must match the number of members in CameraMode, because ChangeCamera counts round by it.
    /// </summary>
    const int Modes = 6;
    const float SecondsUntilOrbitCounts = 1, SecondsForOneView = 10;
    const float ImpulseForOne = 20000, HardestJolt = 0.7f; // metres
    const float JoltFades = 5, JoltArrives = 14;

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

    public bool useTopCameraMode;
    public bool useHoodCameraMode = true, useWheelCameraMode = true;
    public bool useOrbitInTPSCameraMode = true, useOrbitInHoodCameraMode = true;
    [NotAuthored] public int cameraSwitchCount;

    /// <summary>Shows the car from somewhere else every ten seconds.</summary>
    public bool useAutoChangeCamera;
    [NotAuthored] public float autoChangeCameraTimer;

    /// <summary>Where the next view begins to look round from, in degrees; then it is forgotten.</summary>
    public Vector3 TPSStartRotation;

    /// <summary>What the view closes in on.</summary>
    [NotAuthored] public float targetFieldOfView = 60;
    public float hoodCameraFOV = 60, wheelCameraFOV = 60;

    /// <summary>
    /// orbitX and orbitY are what the player asks for, in degrees; the smoothed pair trails behind
    /// and is what the views turn by.
    /// </summary>
    [NotAuthored] public float orbitX, orbitY, orbitX_Smoothed, orbitY_Smoothed;
    public float minOrbitY = -15, maxOrbitY = 70;

    /// <summary>Per thousand pixels that a finger is dragged, in degrees.</summary>
    public float orbitXSpeed = 100, orbitYSpeed = 100;
    public float orbitSmooth = 40;

    /// <summary>Once the player has stopped looking round, the view returns behind the moving car.</summary>
    public bool orbitReset = true;
    [NotAuthored] public float orbitResetTimer;
    [NotAuthored] public bool lookBackNow;
    /// <summary>
    /// The values of the last frame, by which ReturnFromOrbit notices that the player is still
    /// looking round.
    /// </summary>
    float oldOrbitX, oldOrbitY;

    /// <summary>Pushes the camera beside its place; it comes back by itself.</summary>
    [NotAuthored] public Vector3 collisionPos;

    public void SetTarget(Quorv_CarController vehicle)
    {
        cameraTarget = new CameraTarget { playerVehicle = vehicle };
        // Comes after the new target is set, because AutoFocus measures the current Car.
        if (TPSAutoFocus) AutoFocus();
        ResetCamera();
        TPSLastRotation = vehicle.Transform.Rotation;
    }

    public void RemoveTarget()
    {
        Object.SetParent(null);
        cameraTarget.playerVehicle = null;
    }

    /// <summary>The next view that this car offers.</summary>
    public void ChangeCamera()
    {
        // Skips what the car does not offer and must come to rest, as TPS is always offered. If
        // only TPS and FPS are, it goes from 1 past 2, 3, 4 and 5 to 0.
        do cameraSwitchCount = (cameraSwitchCount + 1) % Modes;
        while (!Offers((CameraMode)cameraSwitchCount));
        cameraMode = (CameraMode)cameraSwitchCount;
        OnCameraModeUpdated?.Invoke(cameraMode);
    }

    public void ChangeCamera(CameraMode mode) => cameraMode = mode;
    public void ToggleCamera(bool state) => isRendering = state;

    /// <summary>By a finger.</summary>
    public void OnDrag(float x, float y)
    {
        // With a speed of 100, a drag of 500 pixels turns the view by 50 degrees. The limits for
        // orbitY are applied later, in ReadOrbit.
        orbitX += x * orbitXSpeed / 1000;
        orbitY -= y * orbitYSpeed / 1000;
        orbitResetTimer = 0;
    }

    protected override void OnCreated()
    {
        actualCamera ??= Object.GetInTree<Camera>(includeInactive: true);
        virtualCamera ??= Object.GetInTree<VirtualCamera>(includeInactive: true);
        pivot = Object.FindBelow("Pivot") ?? Object.AddChild("Pivot");
        Lens?.SetParent(pivot, keepWorldPose: false);
        // Starts at full distance; from 0 the camera would have to ease out of the car first.
        currentOcclusionDistance = TPSDistance;
    }

    protected override void OnEnabled()
    {
        // What is subscribed here must be taken off in OnDisabled, or a disabled camera would go
        // on reacting and be held by these events.
        Quorv_Events.Event_OnQuorvCameraSpawned(this);
        Quorv_Events.OnQuorvCollision += Jolt;
        Quorv_InputManager.OnChangedCamera += ChangeCamera;
        Quorv_InputManager.OnLookBackCamera += LookBack;
    }

    protected override void OnDisabled()
    {
        Quorv_Events.OnQuorvCollision -= Jolt;
        Quorv_InputManager.OnChangedCamera -= ChangeCamera;
        Quorv_InputManager.OnLookBackCamera -= LookBack;
    }

    public void EveryFrame(float seconds)
    {
        acceleration_Smoothed = Smooth.Damp(acceleration_Smoothed, acceleration, ref accelerationVelocity, 0.3f, seconds);
        if (Lens is not { } lens) return;
        if (lens.Active != isRendering) lens.Active = isRendering;
        if (!isRendering || Car == null) return;
        ReadOrbit(seconds);
        FieldOfView = Smooth.Ease(FieldOfView, targetFieldOfView, 5, seconds);
    }

    public void PhysicsStep(float seconds)
    {
        if (Car is not { Object.ActiveInTree: true } car) return;
        float ahead = car.Transform.DirectionToLocal(car.RB.Velocity).Z;
        // Kept within 10 either way, since a crash gives huge values: from 20 to 0 in 0.02 seconds
        // would be -1000.
        acceleration = Math.Clamp((ahead - lastVelocity) / seconds, -10, 10);
        lastVelocity = ahead;
    }

    public void LateFrame(float seconds)
    {
        // With no time passed there is nothing to ease, and the pose stays as it is.
        if (Car is not { Object.ActiveInTree: true } car || seconds <= 0) return;
        // Must come before the view is placed, so that a new mode does not start with the orbit,
        // tilt and zoom of the last one.
        if (cameraMode != lastCameraMode) ResetCamera();
        lastCameraMode = cameraMode;
        ReturnFromOrbit(car, seconds);
        // Two easings in a row: the jolt fades by itself while the pivot runs after it faster. The
        // push thus arrives quickly, though not within one frame, and dies away softly.
        collisionPos = Smooth.Ease(collisionPos, Vector3.Zero, JoltFades, seconds);
        pivot.Transform.LocalPosition = Smooth.Ease(pivot.Transform.LocalPosition, collisionPos, JoltArrives, seconds);
        // Modes other than TPS and TOP end in LookAlong, which takes the seat for FPS and the
        // wheel for the rest.
        if (cameraMode == CameraMode.TPS) Follow(car, seconds);
        else if (cameraMode == CameraMode.TOP) LookDown(car);
        else LookAlong(cameraMode == CameraMode.FPS);

        // The timer counts only while automatic changing is on, because the second half of the
        // condition is skipped otherwise.
        if (!useAutoChangeCamera || (autoChangeCameraTimer += seconds) <= SecondsForOneView) return;
        autoChangeCameraTimer = 0;
        ChangeCamera();
    }

    SceneObject? Lens => actualCamera?.Object ?? virtualCamera?.Object;

    float FieldOfView
    {
        get => actualCamera?.FieldOfView ?? virtualCamera?.FieldOfView ?? targetFieldOfView;
        set
        {
            if (actualCamera != null) actualCamera.FieldOfView = value;
            if (virtualCamera != null) virtualCamera.FieldOfView = value;
        }
    }

    // What one sees of a car has caught up with it by then, and the player's camera comes after.
    public override int FrameOrder => 5_000;

    /// <summary>
    /// A car that has been destroyed counts as none, so callers need to test only for null.
    /// </summary>
    Quorv_CarController? Car => cameraTarget.playerVehicle.IsAlive() ? cameraTarget.playerVehicle : null;

    bool Offers(CameraMode mode) => mode switch
    {
        CameraMode.TPS => true,
        CameraMode.FPS => useHoodCameraMode && cameraTarget.HoodCamera != null,
        CameraMode.WHEEL => useWheelCameraMode && cameraTarget.WheelCamera != null,
        CameraMode.TOP => useTopCameraMode,
        _ => false,
    };

    void LookBack(bool state) => lookBackNow = state;

    /// <summary>A hit is felt: the head goes on where the car does not.</summary>
    void Jolt(Quorv_CarController car, Contact contact)
    {
        // An impulse of 10000 pushes by 0.5, and from 14000 on it stays at 0.7. Collisions of
        // other cars arrive here too, hence the comparison with Car; pushes up to 0.05 are
        // ignored.
        float force = MathF.Min(contact.Impulse / ImpulseForOne, HardestJolt);
        if (car == Car && force > 0.05f) collisionPos = Transform.DirectionToLocal(contact.Normal) * -force;
    }

    void ReadOrbit(float seconds)
    {
        inputs = Quorv_InputManager.Instance.GetInputs();
        // During the first second the inputs are fetched but do not turn the view.
        if (Stage.Clock.Seconds < SecondsUntilOrbitCounts) return;
        orbitX += inputs.mouseInput.X;
        orbitY = Math.Clamp(orbitY - inputs.mouseInput.Y, minOrbitY, maxOrbitY);
        orbitX_Smoothed = Smooth.Ease(orbitX_Smoothed, orbitX, orbitSmooth, seconds);
        orbitY_Smoothed = Smooth.Ease(orbitY_Smoothed, orbitY, orbitSmooth, seconds);
        if (Stage.Input.Wheel.Y != 0) Zoom(Stage.Input.Wheel.Y);
    }

    void ReturnFromOrbit(Quorv_CarController car, float seconds)
    {
        // Any change gives the player two more seconds before the view may return.
        if (orbitX != oldOrbitX || orbitY != oldOrbitY) orbitResetTimer = 2;
        (oldOrbitX, oldOrbitY) = (orbitX, orbitY);
        orbitResetTimer -= seconds;
        // Only the wanted angles are cleared; the smoothed ones ease back in ReadOrbit. Below a
        // speed of 25 the view stays where the player left it.
        if (orbitReset && orbitResetTimer <= 0 && MathF.Abs(car.speed) >= 25) orbitX = orbitY = 0;
    }

    /// <summary>On the car itself, free to look round.</summary>
    void LookAlong(bool fromSeat)
    {
        Component? point = fromSeat ? cameraTarget.HoodCamera : cameraTarget.WheelCamera;
        // Without such a point the camera keeps its last pose.
        if (point == null) return;
        Quaternion look = fromSeat && useOrbitInHoodCameraMode
            ? Angles.ToRotation(new Vector3(orbitY_Smoothed, orbitX_Smoothed + (lookBackNow ? 180 : 0), 0))
            : Quaternion.Identity;
        // The place comes from the point but the direction from the car, so how the point itself
        // is turned makes no difference.
        Transform.SetPose(point.Transform.Position, Car!.Transform.Rotation * look);
        targetFieldOfView = fromSeat ? hoodCameraFOV : wheelCameraFOV;
    }

    void ResetCamera()
    {
        zoomScroll = 0;
        // Wanted and smoothed angles are set together, or the new view would begin with a swing.
        orbitX = orbitX_Smoothed = TPSStartRotation.Y;
        orbitY = orbitY_Smoothed = TPSStartRotation.X;
        TPSStartRotation = Vector3.Zero;
        TPSTiltAngle = 0;
        pivot.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        if (Car is { } car) TPSLastRotation = car.Transform.Rotation;
        // TPS sets only the target and lets the lens ease towards it. The other modes set the lens
        // as well, so their picture does not begin with a zoom.
        if (cameraMode == CameraMode.TPS) targetFieldOfView = TPSMinimumFOV;
        else FieldOfView = targetFieldOfView = cameraMode == CameraMode.FPS ? hoodCameraFOV : wheelCameraFOV;
    }
}
