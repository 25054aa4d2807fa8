/*
 * Places the camera outside the car, either behind it or high above. Follow takes a damped turn
 * from TurnAfter, works out the wanted place, lets KeepInSight shorten the way to it, and adds
 * pitch and tilt last. LookDown has no smoothing of its own and sets the pose straight from the
 * car. TPSDistance and TPSHeight are shared: Zoom, Focus and ExplosionShake write them, and Follow
 * reads them.
 */
namespace Kestrum;

/// <summary>The views from outside: behind the car, with some weight, and from above.</summary>
public sealed partial class Quorv_Camera
{
    const float ShakesPerSecond = 6;

    /// <summary>Follows the car's pitch, yaw and roll.</summary>
    public bool TPSLockX = true, TPSLockY = true, TPSLockZ;

    /// <summary>Hardly turns while the car flies.</summary>
    public bool TPSFreeFall = true;

    /// <summary>Falls back when the car takes off, and comes close when it brakes.</summary>
    public bool TPSDynamic;
    public bool TPSAutoReverse = true;
    public float TPSDistance = 6.5f, TPSHeight = 1.5f;

    /// <summary>1 sticks to the car, 0 takes a second.</summary>
    public float TPSRotationDamping = 0.7f;
    public float TPSTiltMaximum = 15, TPSTiltMultiplier = 1.5f;
    public float TPSYaw, TPSPitch = 7.5f;
    public Vector3 TPSOffset = new(0, 0, 0.2f);
    public float TPSMinimumFOV = 40, TPSMaximumFOV = 60;
    [NotAuthored] public Quaternion TPSLastRotation = Quaternion.Identity;
    [NotAuthored] public float TPSTiltAngle;

    /// <summary>As far away as the car is large.</summary>
    public bool TPSAutoFocus = true;

    /// <summary>Keeps walls out of the picture.</summary>
    public bool useOcclusion = true;
    public LayerMask occlusionLayerMask = LayerMask.All;
    public float cameraCollisionRadius = 1;
    public float occlusionBuffer;
    public float occlusionSmoothSpeed = 5;
    /// <summary>
    /// How far from the car the camera may stand now; it lasts between frames so that KeepInSight
    /// can ease it outwards.
    /// </summary>
    [NotAuthored] public float currentOcclusionDistance;

    public float pinchZoomSpeedDistance = 0.5f, pinchZoomSpeedHeight = 0.01f, pinchZoomSpeedMaxScroll = 0.25f;
    [NotAuthored] public float zoomScroll;
    public float minimumScroll, maximumScroll = 5;

    public Vector3 topCameraAngle = new(45, 45, 0);
    public float topCameraDistance = 100, maximumZDistanceOffset = 10;
    public float minimumOrtSize = 10, maximumOrtSize = 20;

    [NotAuthored] public float acceleration, acceleration_Smoothed;
    float accelerationVelocity, lastVelocity;
    /// <summary>
    /// The damping's own memory for each axis, which must last from one frame to the next.
    /// </summary>
    float xVelocity, yVelocity, zVelocity;

    /// <summary>Above 0 comes closer.</summary>
    public void Zoom(float delta)
    {
        // Bounded so that the camera neither enters the car nor loses it: a delta of 1 takes 6.5
        // to 6.
        TPSDistance = Math.Clamp(TPSDistance - pinchZoomSpeedDistance * delta, 4.5f, 13);
        TPSHeight = Math.Clamp(TPSHeight - pinchZoomSpeedHeight * delta, 1.2f, 7.5f);
        maximumScroll = Math.Clamp(maximumScroll + pinchZoomSpeedMaxScroll * delta, 5, 20);
    }

    public void AutoFocus()
    {
        if (Car != null && Object.ActiveInTree) StartRoutine(Focus(CarBounds.MaxBoundsExtent(Car.VisibleRoot)));
    }

    /// <summary>
    /// A size of 2.5 gives a distance of 7 and a height of 1.625. Easing only comes near these, so
    /// after three seconds they are set exactly.
    /// </summary>
    IEnumerator<Wait> Focus(float size)
    {
        (float distance, float height) = (2.8f * size, 0.65f * size);
        for (float left = 3; left > 0; left -= Stage.Clock.FrameSeconds)
        {
            TPSDistance = Smooth.Ease(TPSDistance, distance, 2, Stage.Clock.FrameSeconds);
            TPSHeight = Smooth.Ease(TPSHeight, height, 2, Stage.Clock.FrameSeconds);
            yield return Wait.Frame;
        }
        (TPSDistance, TPSHeight) = (distance, height);
    }

    /// <summary>The picture pulses between where it is and these, until it comes to rest again.</summary>
    public void StartExplosionShake(float targetTPSDistance, float targetTPSHeight, float duration) =>
        StartRoutine(ExplosionShake(new Vector2(targetTPSDistance, targetTPSHeight), duration));

    IEnumerator<Wait> ExplosionShake(Vector2 target, float duration)
    {
        // Taken before the first swing, because the loop overwrites both values and the way back
        // needs them.
        var rest = new Vector2(TPSDistance, TPSHeight);
        for (float passed = 0; passed < duration; passed += Stage.Clock.FrameSeconds)
        {
            // The sine is brought from -1..1 to 0..1, so the shake begins halfway between target
            // and rest and swings six times a second.
            Stand(Vector2.Lerp(target, rest, (MathF.Sin(passed * ShakesPerSecond * MathF.Tau) + 1) / 2));
            yield return Wait.Frame;
        }
        // The duration may end anywhere in a swing, so one more second leads evenly from there
        // back to rest.
        var last = new Vector2(TPSDistance, TPSHeight);
        for (float passed = 0; passed < 1; passed += Stage.Clock.FrameSeconds)
        {
            Stand(Vector2.Lerp(last, rest, passed));
            yield return Wait.Frame;
        }
        Stand(rest);

        void Stand(Vector2 place) => (TPSDistance, TPSHeight) = (place.X, place.Y);
    }

    void Follow(Quorv_CarController car, float seconds)
    {
        Quaternion turn = TurnAfter(car, seconds);
        Vector3 middle = car.Transform.Position;
        zoomScroll = Math.Clamp(zoomScroll, minimumScroll, maximumScroll);
        // Distance follows the damped turn and TPSOffset the car's own axes, but the height is
        // straight up in the world, so a rolling car does not pull the camera down.
        Vector3 wanted = middle + Vector3.Transform(new Vector3(0, 0, -TPSDistance - zoomScroll), turn)
            + car.Transform.DirectionToWorld(TPSOffset) + new Vector3(0, TPSHeight, 0);
        // Speeding up moves the camera back and braking moves it forward, by half a unit at most,
        // as the acceleration is held within 10.
        if (TPSDynamic) wanted -= car.Transform.Forward * (acceleration_Smoothed / 20);

        Transform.SetPose(KeepInSight(car, middle + new Vector3(0, TPSHeight, 0), wanted, seconds), turn);
        // Kept without pitch and tilt. If the final rotation were kept, TPSPitch would enter the
        // damping again on each frame.
        TPSLastRotation = turn;
        targetFieldOfView = float.Lerp(TPSMinimumFOV, TPSMaximumFOV, MathF.Min(MathF.Abs(car.speed) / 150, 1));

        // Leans into a slide, whichever way the road goes.
        float aside = car.Transform.DirectionToLocal(car.RB.Velocity).X;
        // Grows with the square of the sideways speed up to 1 and evenly after that. With the
        // defaults, 10 to the right gives 15 * 10 / -250 * 1.5 = -0.9 degrees.
        float tilt = TPSTiltMaximum * Math.Clamp(aside, -1, 1) * MathF.Abs(aside) / -250 * TPSTiltMultiplier;
        TPSTiltAngle = Smooth.Ease(TPSTiltAngle, tilt, 5, seconds);
        Transform.Rotation = turn * Angles.ToRotation(new Vector3(TPSPitch, 0, TPSYaw + TPSTiltAngle));
    }

    Quaternion TurnAfter(Quorv_CarController car, float seconds)
    {
        float offset = lookBackNow || TPSAutoReverse && car.direction != 1 ? 180 : 0;
        float damping = lookBackNow ? 1 : TPSRotationDamping;
        // Makes the damping time 11 seconds instead of the usual 0.3, so the view all but stands
        // still in the air. The first second of the clock is left out.
        if (TPSFreeFall && Stage.Clock.Seconds >= 1 && !car.IsGrounded()) damping = -10;
        float time = 1 - damping;

        Vector3 now = Angles.Of(TPSLastRotation), followed = car.Transform.WorldAngles;
        // Seen from the front, a nose that points up for the car points down for the camera, hence
        // the changed sign.
        float pitch = TPSLockX ? Smooth.DampAngle(now.X, offset == 0 ? followed.X : -followed.X, ref xVelocity, time, seconds) : 0;
        float yaw = TPSLockY ? followed.Y + offset : 0;
        // Looking round replaces the car's pitch and does not add to it. Exactly 0 means that
        // nobody looks round, and the car leads again.
        if (useOrbitInTPSCameraMode && orbitY != 0) pitch = orbitY_Smoothed;
        yaw = useOrbitInTPSCameraMode && orbitX != 0
            ? Smooth.DampAngle(now.Y, followed.Y + orbitX_Smoothed, ref yVelocity, 0.025f, seconds)
            : Smooth.DampAngle(now.Y, yaw, ref yVelocity, time, seconds);
        float roll = TPSLockZ ? Smooth.DampAngle(now.Z, followed.Z, ref zVelocity, time, seconds) : 0;
        return Angles.ToRotation(new Vector3(pitch, yaw, roll));
    }

    /// <summary>Comes closer where something stands between camera and car. At once, since a wall must never show from inside.</summary>
    Vector3 KeepInSight(Quorv_CarController car, Vector3 from, Vector3 to, float seconds)
    {
        Vector3 way = to - from;
        float length = way.Length();
        // Too short to give a direction; dividing by it would spoil the pose.
        if (length < 1e-3f) return to;
        way /= length;
        float free = length;
        if (useOcclusion && Stage.Physics.SphereCast(from, cameraCollisionRadius, way, length, new HitFilter(occlusionLayerMask, WithTriggers: false, Except: car.Object), out Hit hit))
            free = MathF.Max(hit.Distance - occlusionBuffer, 0);
        // Shortened in the same frame, but lengthened gently, so the view does not jump when an
        // obstacle has passed.
        currentOcclusionDistance = free < currentOcclusionDistance ? free : Smooth.Ease(currentOcclusionDistance, free, occlusionSmoothSpeed, seconds);
        return from + way * MathF.Min(currentOcclusionDistance, length);
    }

    void LookDown(Quorv_CarController car)
    {
        // At a speed of 50 the share is one half: the field of view is 15 and the middle lies 5
        // ahead of the car, which shows more of the way in front.
        float share = MathF.Min(MathF.Abs(car.speed) / 100, 1);
        targetFieldOfView = float.Lerp(minimumOrtSize, maximumOrtSize, share);
        Quaternion turn = Angles.ToRotation(topCameraAngle);
        Vector3 middle = car.Transform.Position + car.Transform.Forward * (maximumZDistanceOffset * share);
        Transform.SetPose(middle - Vector3.Transform(Vector3.UnitZ, turn) * topCameraDistance, turn);
    }
}
