namespace Kestrum;

/// <summary>
/// Shows a car from all sides: the player turns round it and comes nearer, and the camera follows smoothly, outside of the
/// car and above the floor. Coordinates are yaw and pitch in degrees, distance, and how far above the centre it looks.
/// </summary>
public sealed class MenuCameraController : Component, IEveryFrame, ILateFrame
{
    /// <summary>How much more it sees at most.</summary>
    const float Widest = 1.4f, WidestForWhole = 1.8f;
    const float BeforeWall = 0.85f, Approach = 20, RayLength = 128, NearestStart = 0.1f, FarthestStart = 9;

    [Authored("camera")] public Camera? renderCamera;

    /// <summary>What is turned about.</summary>
    public Transform? target;

    /// <summary>What the camera stays outside of.</summary>
    [Authored] LayerMask mask = LayerMask.Of(Layer.CarBody, Layer.CarPart);

    /// <summary>What it never steps behind, for cars that may stand anywhere.</summary>
    [Authored] LayerMask walls = new(0);

    public float lookAtOffset = 0.5f;

    /// <summary>Degrees by which it looks past the car, to the left and over it, where menus cover the picture.</summary>
    public Vector2 aside;

    /// <summary>Width and length in meters of what is to be seen whole, and between which shares of the picture's width menus leave room for it. Whoever comes nearer sees less, and whoever looks straight at it has no menus there.</summary>
    [NotAuthored] public (Vector2 Size, Vector2 Room)? between;

    /// <summary>In meters from where the car stands: what it looks at, for who works there.</summary>
    [NotAuthored] public Vector3 lookAt;

    /// <summary>Degrees for a drag across the whole screen.</summary>
    public float xSpeed = 270, ySpeed = 90;

    /// <summary>Metres up or down for such a drag.</summary>
    public float PanSpeed;

    /// <summary>Metres for a step of the wheel.</summary>
    public float ZoomSpeed = 0.5f;

    [Authored] float yMinLimit = -20;
    [Authored] float yMaxLimit = 80;
    [Authored] float distanceMin = 2;
    [Authored] float distanceMax = 15;
    [Authored] float verticalMin = -10;
    [Authored] float verticalMax = 10;
    [Authored] float xTilt;

    /// <summary>How much of the way is left behind: after a second, one part in e to the power of this is still to go.</summary>
    [Authored] float lerpSpeed = 10;

    /// <summary>Between these heights above the floor the camera stays.</summary>
    [Authored] Vector2 positionYMinMax = new(0.2f, 10);

    /// <summary>How high that floor lies in the world.</summary>
    [NotAuthored] public float floor;

    /// <summary>The free floor on which the camera stays, from corner to corner, in metres from what it looks at. Where it cannot step back any further, it sees more.</summary>
    public Vector4 room = new(float.NegativeInfinity, float.NegativeInfinity, float.PositiveInfinity, float.PositiveInfinity);
    [Authored] bool moveAllowed = true;

    /// <summary>Where the camera is, and where it is going.</summary>
    [Authored("coordinates")] Vector4 current = new(0, 0, 5, 0);
    Vector4 wanted;
    Vector2 currentAside;
    Vector3 currentLookAt;

    /// <summary>How far the car reaches towards the camera.</summary>
    float clearance;

    /// <summary>In degrees, where there is room enough.</summary>
    float fieldOfView;

    /// <summary>How much more it sees now.</summary>
    float wider = 1;
    bool inputTempBlocked;
    Routine? animating;

    public void EnableCamera() => moveAllowed = true;
    public void DisableCamera() => moveAllowed = false;

    public void TurnOnVirtualCamera()
    {
        Object.Active = true;
        Enabled = true;
        ShowView(true);
    }

    public void TurnOffVirtualCamera()
    {
        Enabled = false;
        ShowView(false);
    }

    public Vector4 GetTargetCoords() => wanted;

    public void SetTargetCoords(Vector4 targetCoords)
    {
        wanted = Wrapped(targetCoords);
        (current.X, current.Y) = (CircleClamp(current.X), CircleClamp(current.Y));
    }

    /// <summary>Without a way in between.</summary>
    public void SetTargetCoordsForced(Vector4 targetCoords)
    {
        SetTargetCoords(targetCoords);
        current = wanted;
        Jump();
    }

    /// <summary>Begins where another camera stood.</summary>
    public void SetCoordinatesClosestTo(Vector3 srcPoint)
    {
        if (!target.IsAlive())
        {
            Clog.LogError("'target' is null");
            return;
        }

        Vector3 way = Center - srcPoint;
        float length = Math.Max(way.Length(), 1e-5f);
        float yaw = Degrees(MathF.Atan2(way.X, way.Z)), pitch = Degrees(-MathF.Asin(way.Y / length));
        current = wanted = new Vector4(yaw, Math.Clamp(pitch - xTilt, yMinLimit, yMaxLimit), Math.Clamp(length, NearestStart, FarthestStart), 0);
        Jump();
    }

    public void AnimateToCoordinates(Vector4 targetCoords, float time)
    {
        current = wanted = Wrapped(targetCoords);
        clearance = WantedClearance();
        Fly(GetTargetPositionRotation(), time, () => inputTempBlocked = false);
    }

    /// <summary>It stays there until <see cref="AnimateToCoordinates"/> takes it away.</summary>
    public void MoveCameraToPoint(Transform point, float time, Action? onEnd) => Fly((point.Position, point.Rotation), time, onEnd);

    /// <summary>The player's hand is on the camera: what it still had to go is forgotten.</summary>
    public void OnInputStarted()
    {
        if (CanMove) (wanted.X, wanted.Y) = (current.X, current.Y);
    }

    /// <summary>By a way on the screen, in pixels to the right and up. It turns as far in one long frame as in many short ones.</summary>
    public void Drag(Vector2 way)
    {
        if (!CanMove) return;
        Vector2 share = way / Stage.Interface.ScreenSize;
        wanted.X += share.X * xSpeed;
        wanted.Y = Math.Clamp(wanted.Y - share.Y * ySpeed, yMinLimit, yMaxLimit);
        wanted.W = Math.Clamp(wanted.W - share.Y * PanSpeed, verticalMin, verticalMax);
    }

    /// <summary>Nearer by so many steps of the wheel.</summary>
    public void Zoom(float steps)
    {
        if (CanMove) wanted.Z = Math.Clamp(wanted.Z - steps * ZoomSpeed, distanceMin, distanceMax);
    }

    /// <summary>Within one turn of zero.</summary>
    public static float CircleClamp(float val)
    {
        while (val > 360) val -= 360;
        while (val < -360) val += 360;
        return val;
    }

    protected override void OnCreated()
    {
        wanted = current;
        fieldOfView = Lens?.FieldOfView ?? 0;
        if (CanMove) Jump();
    }

    protected override void OnDisabled() => inputTempBlocked = false;

    // The right stick turns and the triggers come nearer, as long as they are held.
    void IEveryFrame.EveryFrame(float seconds)
    {
        const float screensPerSecond = 0.5f, stepsPerSecond = 8;
        Input input = Stage.Input;
        float real = Stage.Clock.RealFrameSeconds;
        if (input.RightStick != Vector2.Zero) Drag(-input.RightStick * Stage.Interface.ScreenSize * (screensPerSecond * real));
        if (input.RightTrigger != input.LeftTrigger) Zoom((input.RightTrigger - input.LeftTrigger) * stepsPerSecond * real);
    }

    void ILateFrame.LateFrame(float seconds)
    {
        if (!CanMove) return;
        float share = 1 - MathF.Exp(-lerpSpeed * Stage.Clock.RealFrameSeconds);
        current = Vector4.Lerp(current, wanted, share);
        clearance = float.Lerp(clearance, WantedClearance(), share);
        currentAside = Vector2.Lerp(currentAside, WantedAside(), share);
        currentLookAt = Vector3.Lerp(currentLookAt, lookAt, share);
        Put(GetTargetPositionRotation());
        SeeEnough(share);
    }

    bool CanMove => moveAllowed && !inputTempBlocked && target.IsAlive();
    Vector3 Center => target!.Position + new Vector3(0, lookAtOffset, 0);
    CameraLens? Lens => (CameraLens?)renderCamera ?? Object.Get<VirtualCamera>();
    Transform CameraTransform => renderCamera?.Transform ?? Transform;

    // Beside a virtual camera, the player's one camera glides here and back.
    void ShowView(bool shown)
    {
        if (Object.Get<VirtualCamera>() is { } view) view.Enabled = shown;
        else renderCamera?.Enabled = shown;
    }

    static Vector4 Wrapped(Vector4 coords) => coords with { X = coords.X % 360, Y = coords.Y % 360 };
    static float Degrees(float radians) => radians * (180 / MathF.PI);

    void Jump()
    {
        (currentAside, currentLookAt) = (aside, lookAt);
        clearance = WantedClearance();
        Put(GetTargetPositionRotation());
        SeeEnough(1);
    }

    void Put((Vector3 Position, Quaternion Rotation) pose) => CameraTransform.SetPose(pose.Position, pose.Rotation);

    (Vector3 Position, Quaternion Rotation) GetTargetPositionRotation()
    {
        Vector3 position = PositionAt(current.Z + clearance), center = Center;
        position = Vector3.Lerp(center, position, ShareInRoom(position - center)) with { Y = position.Y };
        if (walls != default && Stage.Physics.Ray(center, position - center, Vector3.Distance(center, position) / BeforeWall, new HitFilter(walls, WithTriggers: false), out Hit wall)) position = Vector3.Lerp(center, wall.Point, BeforeWall);
        // It looks down on what is lower, but never up from below.
        Vector3 way = target!.Position + currentLookAt - position;
        way.Y = Math.Min(way.Y, 0);
        return (position, way.LookRotation() * Angles.ToRotation(new Vector3(-currentAside.Y, Stage.Interface.RunsLeft ? currentAside.X : -currentAside.X, 0)));
    }

    Vector3 PositionAt(float distance)
    {
        Quaternion turn = Angles.ToRotation(new Vector3(current.Y + xTilt, current.X, 0));
        Vector3 position = Center + Vector3.Transform(new Vector3(0, current.W, -distance), turn);
        return position with { Y = Math.Clamp(position.Y, floor + positionYMinMax.X, floor + positionYMinMax.Y) };
    }

    /// <summary>How much of a way from the middle leads over free floor.</summary>
    float ShareInRoom(Vector3 way)
    {
        float x = way.X < 0 ? room.X / way.X : room.Z / way.X, z = way.Z < 0 ? room.Y / way.Z : room.W / way.Z;
        return Math.Min(1, Math.Min(way.X == 0 ? 1 : x, way.Z == 0 ? 1 : z));
    }

    void SeeEnough(float share)
    {
        if (float.IsInfinity(room.X) && between == null || Lens is not { } lens) return;
        float inRoom = ShareInRoom(PositionAt(current.Z + clearance) - Center), normal = MathF.Tan(fieldOfView * MathF.PI / 360), enough = 1;
        if (NeedsRoom && between is var (_, free))
        {
            (float left, float right) = Edges();
            enough = float.Lerp(1, Math.Min((right - left) / ((free.Y - free.X) * 2 * normal * Aspect), WidestForWhole), ShareOfWhole);
        }
        wider = float.Lerp(wider, enough, share);
        lens.FieldOfView = 2 * Degrees(MathF.Atan(normal * Math.Max(wider, Math.Min(1 / inRoom, Widest))));
    }

    bool NeedsRoom => between != null && aside.X != 0;
    float ShareOfWhole => Math.Clamp((current.Z - distanceMin) / (distanceMax - distanceMin), 0, 1);
    float Aspect => Stage.Interface.ScreenSize.X / Stage.Interface.ScreenSize.Y;

    /// <summary>So that it stands in the middle of its room.</summary>
    Vector2 WantedAside()
    {
        if (!NeedsRoom || between is not var (_, free) || Lens is not { } lens) return aside;
        (float left, float right) = Edges();
        float middle = (free.X + free.Y - 1) * MathF.Tan(lens.FieldOfView * MathF.PI / 360) * Aspect;
        return aside with { X = float.Lerp(aside.X, Degrees(MathF.Atan(middle) - MathF.Atan((left + right) / 2)), ShareOfWhole) };
    }

    /// <summary>Of all that is to be seen, in the order in which one reads: how far to the right for each meter ahead.</summary>
    (float Left, float Right) Edges()
    {
        Vector3 way = PositionAt(current.Z + clearance) - Center;
        way *= ShareInRoom(way);
        float far = way.XZDistance(), left = float.MaxValue, right = float.MinValue;
        Vector3 ahead = way with { Y = 0 } / -far, aside = Vector3.Cross(Vector3.UnitY, ahead) * (Stage.Interface.RunsLeft ? -1 : 1);
        for (int corner = 0; corner < 4; corner++)
        {
            Vector3 at = target!.DirectionToWorld(new Vector3(((corner & 1) - 0.5f) * between!.Value.Size.X, 0, ((corner >> 1) - 0.5f) * between.Value.Size.Y));
            float seen = Vector3.Dot(at, aside) / Math.Max(far + Vector3.Dot(at, ahead), NearestStart);
            (left, right) = (Math.Min(left, seen), Math.Max(right, seen));
        }
        return (left, right);
    }

    float WantedClearance()
    {
        Vector3 center = target!.Position, outwards = PositionAt(current.Z) - center;
        if (outwards.Length() < 1e-5f) return 0;
        outwards = Vector3.Normalize(outwards);
        return Stage.Physics.Ray(center + outwards * Approach, -outwards, RayLength, mask, out Hit hit) && hit.Distance < Approach
            ? Approach - hit.Distance
            : 0;
    }

    void Fly((Vector3 Position, Quaternion Rotation) end, float time, Action? onEnd)
    {
        inputTempBlocked = true;
        animating?.Stop();
        Vector3 center = target.IsAlive() ? Center : Vector3.Zero;
        (Vector3 from, Vector3 to) = (CameraTransform.Position - center, end.Position - center);
        Quaternion start = CameraTransform.Rotation;
        animating = StartRoutine(AnimationCoroutines.Over(Stage.Clock, time, share =>
        {
            float eased = Ease.InOutSine.At(share);
            // Round the car, not through it.
            Vector3 way = Vector3.Lerp(from, to, eased);
            float length = float.Lerp(from.Length(), to.Length(), eased);
            Vector3 position = way.Length() > 1e-3f ? Vector3.Normalize(way) * length : way;
            Put(share >= 1 ? end : (center + position, Quaternion.Slerp(start, end.Rotation, eased)));
        }, onEnd, isRealTime: true));
    }
}
