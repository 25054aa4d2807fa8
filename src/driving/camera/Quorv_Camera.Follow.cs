namespace Kestrum;

/// <summary>The view from behind the car, with some weight.</summary>
public sealed partial class Quorv_Camera
{
    const float SecondsToLean = 0.8f, LeansBy = 7; // a second
    const float SlidesFrom = 20, LooksAlong = 0.7f, UsualSlide = 8; // km/h, share, degrees
    const float FastestView = 150, ComesCloser = 0.14f, NitroWidens = 7; // km/h, share, degrees
    const float CloseBy = 2.6f, DownAtCar = 42, LooksDownBy = 4; // metres, degrees, shares a second
    const float BelowMiddle = 14, MostDown = 1.5f; // degrees; in shares of looking down at the car
    const float RisesBy = 2.2f, LeastDown = 0.5f; // metres, where there is no room at all; share of looking down there
    const float RisesIn = 0.7f, ComesCloserFirst = 0.5f; // seconds; share of the way that may be missing before it rises in full
    const float CloseWidens = 28, PastRoofsBy = 6; // degrees, where there is no room at all; shares a second, so that the edge of an awning is no step
    const float AboveCamera = 0.5f, LowestSeen = 1; // metres
    const float Beam = 0.8f, Hemmed = 0.5f, BelowBeamIn = 0.4f; // metres; share of the way; seconds
    const float LowWall = 0.5f, LowWallCounts = 1.9f, DownOverLowWall = 0.25f; // metres; then shares
    const float LittleWayBack = 6, TurnsRoundIn = 0.45f; // metres, seconds
    const int LooksAhead = 5;
    const float SecondsAhead = 0.7f, MetersAhead = 8, ComesCloserBy = 9, ClosesBy = 12, HurriesBy = 60; // the last three a second
    const float WidestPost = 0.3f, BehindPost = 1, Upright = 0.5f; // metres; how far a face may look up
    const float WidestPole = 0.35f, PoleAndRoom = 0.6f, InPole = 0.1f; // metres
    const float Steepest = 35; // degrees from which one sees the car, or one would see nothing but its roof
    const float LightestWall = 300; // kg; a board that flies over the car hides it for a moment only
    const float OverBy = 2.2f, DownWhenOver = 4; // shares a second; degrees for each metre
    const float StepsBackBy = 3, HigherBehind = 1.8f, DownBehind = 10, StepsBackIn = 0.6f, SeesBehindBy = 10, HighestCar = 1.5f; // metres, degrees, seconds, metres
    const float SeesTurnsBy = 12, Degrees = 180 / MathF.PI; // shares a second

    /// <summary>Follows the car's pitch and yaw.</summary>
    public bool TPSLockX = true, TPSLockY = true;

    /// <summary>Follows its roll, too: up is where the car has it, as on a road that goes up the wall.</summary>
    [NotAuthored] public bool TPSLockZ;

    /// <summary>Hardly turns while the car flies.</summary>
    public bool TPSFreeFall = true;

    /// <summary>Falls back when the car takes off, and comes close when it brakes.</summary>
    public bool TPSDynamic;
    public bool TPSAutoReverse = true;

    /// <summary>1 sticks to the car, 0 takes a second.</summary>
    public float TPSRotationDamping = 0.7f;
    public float TPSTiltMaximum = 15, TPSTiltMultiplier = 1.5f;
    public float TPSYaw, TPSPitch = 9;
    public Vector3 TPSOffset = new(0, 0, 0.2f);
    public float TPSMinimumFOV = 40, TPSMaximumFOV = 60;
    [NotAuthored] public Quaternion TPSLastRotation = Quaternion.Identity;
    [NotAuthored] public float TPSTiltAngle;

    /// <summary>Keeps walls out of the picture.</summary>
    public bool useOcclusion = true;
    public LayerMask occlusionLayerMask = LayerMask.All;
    public float cameraCollisionRadius = 1;
    public float occlusionBuffer;
    public float occlusionSmoothSpeed = 5;
    [NotAuthored] public float currentOcclusionDistance;

    /// <summary>Something stands between car and camera.</summary>
    [NotAuthored] public bool occluded;

    /// <summary>Metres by which it stands higher than usual, for who has something before him that would hide the way.</summary>
    [NotAuthored] public float looksOver;

    [NotAuthored] public float acceleration, acceleration_Smoothed;
    float accelerationVelocity, lastVelocity;
    float xVelocity, yVelocity;

    // Radians, and a second.
    float turnedTo, turning;
    float closing;

    // Metres that the car has rolled back by now, and how far the view has followed.
    float wayBack, turnedRound, roundVelocity, roundBy;

    // How far it looks down at a car that it had to come close to, from 0 to 1, and by how many metres it would stand higher.
    float looksDown, risen, risenVelocity;

    // How far its way begins below its usual height, from 0 to 1.
    float belowBeam;

    // In metres, as far as roofs let it.
    float rises;

    // Metres, as far as it has followed by now.
    float over, overGround;

    readonly Collider[] inPole = new Collider[1];

    // With the car's own up, from 0 to 1, and how the camera stands by it.
    float leansWith;
    Quaternion leaning = Quaternion.Identity;

    /// <summary>From 0 to 1, as far as it has stepped back to show what he backs up to.</summary>
    float showsBehind, showsBehindVelocity;

    void Follow(Quorv_CarController car, float seconds)
    {
        Vector3 angles = AnglesAfter(car, seconds);
        if (!float.IsFinite(angles.X + angles.Y + angles.Z)) return;
        Quaternion turn = LeanWith(car, Angles.ToRotation(angles), seconds);
        Vector3 up = leansWith > 0 ? Vector3.Transform(Vector3.UnitY, Quaternion.Slerp(Quaternion.Identity, turn, leansWith)) : Vector3.UnitY;

        Vector3 from = car.Transform.Position;
        showsBehind = Smooth.Damp(showsBehind, !lookBackNow && BacksUpToSomething(car) ? 1 : 0, ref showsBehindVelocity, StepsBackIn, seconds);
        zoomScroll = Math.Clamp(zoomScroll, minimumScroll, maximumScroll);
        float rush = MathF.Min(EvenSpeed / FastestView, 1);
        Vector3 wanted = from + Vector3.Transform(new Vector3(0, 0, -TPSDistance * shownZoom * (1 - ComesCloser * rush) - zoomScroll - StepsBackBy * showsBehind), turn) + car.Transform.DirectionToWorld(TPSOffset);
        overGround = Smooth.Ease(overGround, looksOver, OverBy, seconds);
        over = overGround + MathF.Max(OverCars(car, wanted, seconds), HigherBehind * showsBehind);
        wanted += up * (TPSHeight * shownZoom + over);
        if (TPSDynamic) wanted -= car.Transform.Forward * (acceleration_Smoothed / 20);

        // From high enough, a camera that has to come close sees the car from above instead of from inside.
        from += up * (car.Parts?.CameraHeight ?? TPSHeight);
        from = BelowBeam(car, BelowRoof(car, cameraTarget.Middle, from), wanted, up, seconds);
        Vector3 place = KeepFree(car, from, wanted, seconds);
        float far = Vector3.Distance(from, place), lacks = 1 - MathF.Min(far / Vector3.Distance(from, wanted), 1);
        // With a wall behind the car it looks over the roof, which would fill the picture; and over what is too low to hide the car, which would fill half of it.
        float low = LowWallBehind(car, wanted) * (1 - lacks);
        low *= 1 - showsBehind;
        // A hull some way behind it only brings it closer.
        float mayRise = RoomBelowSteepest(place - cameraTarget.Middle, up);
        risen = Smooth.Damp(risen, MathF.Min(MathF.Max(lacks * MathF.Min(lacks / ComesCloserFirst, 1), low) * RisesBy, mayRise), ref risenVelocity, RisesIn, seconds);
        mayRise = MathF.Min(risen, mayRise);
        rises = Smooth.Ease(rises, Vector3.Distance(BelowRoof(car, place, place + up * mayRise), place), PastRoofsBy, seconds);
        Transform.SetPose(place + up * rises, turn);
        Stage.Drawing.ClearWay = (Transform.Position, from);
        Shake(car, seconds);
        targetFieldOfView = float.Lerp(TPSMinimumFOV, TPSMaximumFOV, rush) + (car.nosInUse ? NitroWidens : 0) + lacks * CloseWidens;

        // Leans into a slide, whichever way the road goes.
        float aside = car.Transform.DirectionToLocal(car.RB.Velocity).X;
        TPSTiltAngle = TPSTiltMaximum * (Math.Clamp(aside, -1, 1) * MathF.Abs(aside) / -250) * TPSTiltMultiplier;

        TPSLastRotation = turn;
        // Where there is no room behind it, such as in a gate with a trailer, it would see all but the car.
        float wantsDown = MathF.Max(MathF.Max(1 - Math.Clamp(far / CloseBy, 0, 1), lacks * LeastDown), low * DownOverLowWall);
        looksDown = Smooth.Ease(looksDown, MathF.Max(wantsDown, DownToSee(cameraTarget.Middle, turn)), LooksDownBy, seconds);
        float down = MathF.Min(TPSPitch + looksDown * DownAtCar + over * DownWhenOver + showsBehind * DownBehind, MathF.Max(Steepest, TPSPitch));
        Transform.Rotation = turn * Angles.ToRotation(new Vector3(down, 0, TPSYaw + TPSTiltAngle));
    }

    /// <summary>Another car, or what is no higher: over that there is room for the view.</summary>
    bool BacksUpToSomething(Quorv_CarController car)
    {
        if (car.direction != -1) return false;
        Vector3 from = car.Transform.Position + car.Transform.Up * LowWall, way = -car.Transform.Forward * SeesBehindBy;
        return IsCarBetween(car, from + way)
            || Stage.Physics.Ray(from, way, SeesBehindBy, Obstacles(car), out Hit thing) && thing.Normal.Y < Upright && thing.Collider.Bounds.Max.Y < from.Y + HighestCar;
    }

    static float RoomBelowSteepest(Vector3 fromCar, Vector3 up)
    {
        float high = Vector3.Dot(fromCar, up);
        return MathF.Max((fromCar - up * high).Length() * MathF.Tan(Steepest / Degrees) - high, 0);
    }

    /// <summary>So that the car stays in the picture when a wall has pushed the camera over it; in shares of looking down at it.</summary>
    float DownToSee(Vector3 middle, Quaternion turn)
    {
        Vector3 way = Vector3.Transform(middle - Transform.Position, Quaternion.Conjugate(turn));
        return Math.Clamp((MathF.Atan2(-way.Y, MathF.Max(way.Z, 0)) * Degrees - BelowMiddle - TPSPitch - over * DownWhenOver) / DownAtCar, 0, MostDown);
    }

    Vector3 AnglesAfter(Quorv_CarController car, float seconds)
    {
        float offset = lookBackNow ? 180 : TurnedRound(car, seconds);
        float damping = lookBackNow ? 1 : TPSRotationDamping;
        if (TPSFreeFall && Stage.Clock.Seconds >= 1 && !car.IsGrounded()) damping = -10;
        float time = 1 - damping;

        Vector3 now = Angles.Of(TPSLastRotation), followed = car.Transform.WorldAngles;
        float pitch = TPSLockX ? Smooth.DampAngle(now.X, Smooth.AngleBetween(0, followed.X) * MathF.Cos(offset / Degrees), ref xVelocity, time, seconds) : 0;
        if (useOrbitInTPSCameraMode && orbitY != 0) pitch = orbitY_Smoothed;
        float yaw = 0;
        if (useOrbitInTPSCameraMode && orbitX != 0) yaw = Smooth.DampAngle(now.Y, orbitX_Smoothed + (TPSLockY ? followed.Y : 0), ref yVelocity, 0.025f, seconds);
        else if (TPSLockY) yaw = Smooth.DampAngle(now.Y, followed.Y + offset + (lookBackNow ? 0 : AlongTheSlide(car)), ref yVelocity, time, seconds);
        return new Vector3(pitch, yaw, 0);
    }

    /// <summary>Whoever only makes room to turn keeps his view; on a longer way back it swings round, where there is more room. In degrees.</summary>
    float TurnedRound(Quorv_CarController car, float seconds)
    {
        bool wasLittle = wayBack <= LittleWayBack;
        wayBack = car.direction == 1 ? 0 : wayBack + MathF.Max(-car.speed / 3.6f, 0) * seconds;
        bool turns = TPSAutoReverse && wayBack > LittleWayBack;
        if (turns && wasLittle && MathF.Abs(turnedRound) < 90) roundBy = RoomBeside(car, -1) > RoomBeside(car, 1) ? 180 : -180;
        return turnedRound = Smooth.Damp(turnedRound, turns ? roundBy : 0, ref roundVelocity, TurnsRoundIn, seconds);
    }

    float RoomBeside(Quorv_CarController car, float side) => RoomOnWay(car, cameraTarget.Middle + AboveCamera * Vector3.UnitY, car.Transform.Right * side, TPSDistance);

    /// <summary>Who drifts wants to see where he is going, and his car from the side. In degrees.</summary>
    static float AlongTheSlide(Quorv_CarController car)
    {
        // The car's own speed is a step old: who was just put back at rest would be seen from anywhere.
        Vector3 way = car.Transform.DirectionToLocal(car.RB.Velocity);
        if (way.Z * 3.6f < SlidesFrom) return 0;
        float slide = MathF.Atan2(way.X, way.Z) * (180 / MathF.PI);
        return LooksAlong * MathF.CopySign(MathF.Max(MathF.Abs(slide) - UsualSlide, 0), slide);
    }

    /// <summary>Angles would jump where the car stands on its nose or its roof; this does not.</summary>
    Quaternion LeanWith(Quorv_CarController car, Quaternion usual, float seconds)
    {
        leansWith = Smooth.Towards(leansWith, TPSLockZ ? 1 : 0, seconds / SecondsToLean);
        if (leansWith == 0)
        {
            leaning = usual;
            return usual;
        }
        Quaternion behind = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (lookBackNow ? 180 : turnedRound) / Degrees);
        leaning = Quaternion.Slerp(leaning, car.Transform.Rotation * behind, 1 - MathF.Exp(-LeansBy * seconds));
        return Quaternion.Slerp(usual, leaning, leansWith * leansWith * (3 - 2 * leansWith));
    }

    /// <summary>
    /// As far on the way to its place as there is room. It sees walls coming, from how the car moves and the view turns, so that it
    /// has come closer by the time they are there. What it did not see coming it never shows from inside either.
    /// </summary>
    Vector3 KeepFree(Quorv_CarController car, Vector3 from, Vector3 to, float seconds)
    {
        Vector3 way = to - from;
        float length = way.Length();
        way = length > 1e-5f ? way / length : Vector3.Zero;
        float turn = MathF.Atan2(way.X, way.Z);
        turning = Smooth.Ease(turning, Smooth.AngleBetween(turnedTo * Degrees, turn * Degrees) / Degrees / seconds, SeesTurnsBy, seconds);
        turnedTo = turn;

        // Nobody knows where a fast car will be in half a second.
        float free = RoomOnWay(car, from, way, length), soon = MathF.Min(free, RoomToSee(car, from, way, length)), farthest = MetersAhead / MathF.Max(car.RB.Velocity.Length(), 1);
        for (int look = 1; look <= LooksAhead; look++)
        {
            float time = look * SecondsAhead / LooksAhead;
            Vector3 then = Vector3.Transform(way, Turned(time)), moves = Vector3.Transform(car.RB.Velocity, Turned(time / 2)) * MathF.Min(time, farthest), there = from + moves;
            // What stands in the car's own way stops it, and the view stays behind. Below a beam it drives on.
            if (Stage.Physics.Ray(cameraTarget.Middle, moves, moves.Length() + cameraCollisionRadius, Obstacles(car), out _)) break;
            soon = MathF.Min(soon, RoomOnWay(car, there, then, length) + ComesCloserBy * (time - SecondsAhead / LooksAhead));
        }
        closing = soon < currentOcclusionDistance ? MathF.Min(closing + HurriesBy * seconds, ClosesBy) : 0;
        currentOcclusionDistance = closing > 0 ? MathF.Max(soon, currentOcclusionDistance - closing * seconds) : Smooth.Ease(currentOcclusionDistance, soon, occlusionSmoothSpeed / 2, seconds);
        currentOcclusionDistance = MathF.Min(MathF.Max(currentOcclusionDistance, occlusionBuffer), free);
        return from + way * currentOcclusionDistance;

        Quaternion Turned(float time) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, turning * time);
    }

    /// <summary>Through what the car stands below nobody looks at it.</summary>
    Vector3 BelowRoof(Quorv_CarController car, Vector3 middle, Vector3 above)
    {
        Vector3 way = above - middle;
        float length = way.Length(), room = cameraCollisionRadius + occlusionBuffer;
        return Stage.Physics.Ray(middle, way, length + room, Obstacles(car), out Hit roof) ? middle + way / length * MathF.Max(roof.Distance - room, 0) : above;
    }

    /// <summary>In a gate the view from over the car's roof ends at the beam, which would pull the camera onto that roof; below it there is room. A slanting hull is one for a moment, too.</summary>
    Vector3 BelowBeam(Quorv_CarController car, Vector3 from, Vector3 to, Vector3 up, float seconds)
    {
        Vector3 lower = from - up * Beam;
        belowBeam = Smooth.Towards(belowBeam, Room(from) < Hemmed && Room(lower) > Hemmed ? 1 : 0, seconds / BelowBeamIn);
        return Vector3.Lerp(from, lower, belowBeam);

        float Room(Vector3 eye) => Vector3.Distance(eye, to) is > 1e-5f and var length ? RoomOnWay(car, eye, (to - eye) / length, length) / length : 1;
    }

    /// <summary>0 for none or one right below the camera; the nearer to the car, the more.</summary>
    float LowWallBehind(Quorv_CarController car, Vector3 camera)
    {
        Vector3 up = car.Transform.Up, way = camera - car.Transform.Position;
        way -= up * Vector3.Dot(way, up);
        float far = way.Length();
        if (far <= 1e-5f) return 0;
        Vector3 aside = Vector3.Cross(way, up) * (WidestPost / 2 / far);
        return MathF.Min(Hides(aside), Hides(-aside)) * LowWallCounts;

        float Hides(Vector3 beside) =>
            Stage.Physics.Ray(car.Transform.Position + up * LowWall + beside, way, far, Obstacles(car), out Hit wall) && wall.Normal.Y < Upright ? 1 - wall.Distance / far : 0;
    }

    /// <summary>Over a rock the way may be free, and all that one sees is the rock.</summary>
    float RoomToSee(Quorv_CarController car, Vector3 from, Vector3 way, float length)
    {
        Vector3 seen = car.Transform.Position + (from - car.Transform.Position) * MathF.Min(LowestSeen / MathF.Max(Vector3.Distance(from, car.Transform.Position), LowestSeen), 1), sight = from + way * length - seen;
        float far = sight.Length();
        if (far <= 1e-5f) return length;
        Vector3 aside = Vector3.Normalize(Vector3.Cross(way, Vector3.UnitY)) * (WidestPost / 2);
        float share = MathF.Max(ShareSeen(aside), ShareSeen(-aside));
        return share < 1 ? MathF.Max(length * share - cameraCollisionRadius - occlusionBuffer, 0) : length;

        float ShareSeen(Vector3 beside) => Stage.Physics.Ray(seen + beside, sight, far, Obstacles(car), out Hit cover) ? cover.Distance / far : 1;
    }

    float RoomOnWay(Quorv_CarController car, Vector3 from, Vector3 way, float length)
    {
        if (length <= 1e-5f || !Stage.Physics.SphereCast(from, cameraCollisionRadius, way, length, Obstacles(car), out Hit hit)) return length;
        float room = MathF.Max(hit.Distance - occlusionBuffer, 0);
        if (MathF.Abs(hit.Normal.Y) > Upright) return room;
        // A pole hides no car, and may pass between, wherever the view touches it; but nobody wants to see the inside of one.
        Vector3 aside = Vector3.Normalize(Vector3.Cross(way, Vector3.UnitY));
        float past = SeesPast(0, WidestPost);
        Bounds around = hit.Collider.Bounds;
        if (MathF.Max(around.Size.X, around.Size.Z) < WidestPole) past = MathF.Max(past, SeesPast(Vector3.Dot(around.Center - from, aside), PoleAndRoom));
        return past > room + BehindPost && Stage.Physics.OverlapSphere(from + way * past, InPole, Obstacles(car), inPole) == 0 ? past : room;

        float SeesPast(float offset, float width) => MathF.Min(SeesFrom(aside * (offset + width / 2)), SeesFrom(aside * (offset - width / 2)));

        float SeesFrom(Vector3 beside) =>
            Stage.Physics.Ray(from, beside, beside.Length(), Obstacles(car), out _) ? 0
            : Stage.Physics.Ray(from + beside, way, length, Obstacles(car), out Hit wall) ? wall.Distance - cameraCollisionRadius - occlusionBuffer : length;
    }

    bool FindObstacle(out Hit hit)
    {
        Vector3 from = cameraTarget.Middle, way = Transform.Position + new Vector3(0, AboveCamera, 0) - from;
        return Stage.Physics.Ray(from, way, way.Length(), Obstacles(Car!), out hit);
    }

    HitFilter Obstacles(Quorv_CarController car) => new(occlusionLayerMask, WithTriggers: false, Except: car.Object, LightestWall, WithSeenPast: false);
}
