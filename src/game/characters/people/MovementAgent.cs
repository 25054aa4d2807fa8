namespace Kestrum;

/// <summary>Walks somebody to a place. Whoever sends him asks in each frame, until he has arrived and turned.</summary>
[Needs<NpcController>]
public sealed class MovementAgent : Component
{
    const float MAX_ANGLE_TO_MOVE = 45, MinDistanceToRun = 3, Faces = 1, NewGoal = 0.1f, LongestWalk = 60;
    /// <summary>In metres: so near whoever comes with a load goes first.</summary>
    const float Polite = 1.5f;

    /// <summary>In seconds: so long he waits for the player, and so long he then goes on, or he would never get done.</summary>
    const float LongestPolite = 1.2f, GoesOn = 10;

    /// <summary>In metres: how far from the player one passes, how far ahead one sees to that, and how near one comes at most, or he would be pushed aside.</summary>
    const float Berth = 1f, SeesAhead = 2.2f, Nearest = 0.75f;

    /// <summary>In metres: from his eyes, to both sides of his look, and how far ahead of him he may be at work. So far from him one goes round all that.</summary>
    const float ArmsLength = 0.95f, Shoulders = 0.6f, WorksAhead = 2.2f, NearestRound = 1.4f, FarthestRound = 6;

    const int WaysRound = 8;

    /// <summary>In meters: so far before the player's eyes one stops, and waits until he looks elsewhere.</summary>
    const float StopsBefore = 0.5f;

    /// <summary>In metres: whoever walks by is seen from farther than whoever stands there.</summary>
    const float SeenAhead = 3.4f, SeenAside = 0.8f;

    /// <summary>In seconds, before he looks for another way than past the player.</summary>
    const float WaitsForRoom = 0.5f;

    const float SteerForce = 0.5f, CorrectionTimer = 0.5f, KneeHigh = 0.6f, DeepestStep = 1.5f, StepsPerSecond = 14;

    /// <summary>In meters: so high he treads on what lies in his way, and puts no foot through it.</summary>
    const float HighestTread = 0.35f;

    static readonly LayerMask parts = LayerMask.Of(Layer.CarPart, Layer.BrokenPart);

    [Handed] readonly IWithPeople world = null!;

    public float moveSpeed = 1.2f, runSpeed = 2.6f, acceleration = 2;

    /// <summary>In degrees a second.</summary>
    public float rotationSpeed = 260;

    /// <summary>How near to his goal he must come.</summary>
    public float stoppingRadius = 0.05f;

    readonly List<Vector3> corners = new(12), there = new(12), onwards = new(12);
    Vector3 worldDestination = new(float.NaN), lookDirection;
    int cornerInd, passesOn;
    float currentSpeed, correctionTimeout, walked, waited;
    double goesOnUntil;

    /// <summary>Knows what stands in the way. Without one he goes straight ahead.</summary>
    [NotAuthored] public WalkMap? Map { get; set; }

    /// <summary>Nobody runs with his hands full.</summary>
    [NotAuthored] public bool IsLaden { get; set; }

    /// <summary>He has excused himself, and waits for nobody who only stands there.</summary>
    [NotAuthored] public bool GoesFirst { get; set; }

    /// <summary>In seconds: so long the player has been standing right before him.</summary>
    public float StoodBefore { get; private set; }

    public bool hasPath => corners.Count > 0;

    NpcController hero => field ??= Object.Get<NpcController>()!;
    Animator Moves => field ??= Object.Get<Animator>()!;

    /// <summary>To a place, turned as it is. False once he stands there.</summary>
    public bool TryMoveToMatchPoint(Transform point) => TryMoveToApproachPoint(point.Position, point.Forward);

    /// <summary>False once he stands there and looks that way.</summary>
    public bool TryMoveToApproachPoint(Vector3 place, Vector3 finalLookDir)
    {
        if (hero.npcState.Flags.FellOnGround || hero.state.flags.isTalking) return true;
        float seconds = Stage.Clock.FrameSeconds;
        if (!(Vector3.DistanceSquared(place, worldDestination) <= NewGoal * NewGoal))
            MakePath(place);
        if (hasPath)
        {
            MoveAlongPath(seconds);
            return true;
        }
        lookDirection = finalLookDir;
        // Also when he need not take a step: else he turns back by himself meanwhile, for ever.
        if (hero.IsOnHisWay = Turn(seconds)) return true;
        hero.SettleHere();
        return false;
    }

    /// <summary>He stays where he is, and forgets where he was going.</summary>
    public void StopMoving()
    {
        Arrive();
        worldDestination = new Vector3(float.NaN);
        hero.IsOnHisWay = false;
        hero.SettleHere();
    }

    void MakePath(Vector3 place)
    {
        worldDestination = place;
        (cornerInd, walked) = (1, 0);
        // What cannot be reached is approached as far as there is a way.
        if (Map?.FindPath(Transform.Position, place, corners) is not (PathStatus.Complete or PathStatus.Partial) || corners.Count < 2)
        {
            corners.Clear();
            corners.Add(Transform.Position);
            corners.Add(place);
        }
        else if (CrossesPlayersWork(corners, isSeen: true) && !GoRoundPlayer(place, isSeen: true) && CrossesPlayersWork(corners, isSeen: false)) GoRoundPlayer(place, isSeen: false);
        hero.IsOnHisWay = true;
    }

    /// <summary>Whoever stands there is in the player's face, or between him and what he works at. Bent over a bolt or a tank he sees it from elsewhere than he stands.</summary>
    public bool IsInPlayersWay(Vector3 place)
    {
        if (world.player is not { state.flags.IsInCar: false } player) return false;
        return IsBefore(player.Transform.Position, player.Transform.Forward, place)
            || player.Building.WorksAt is { } work && IsBefore(player.Transform.Position, work._colliders[0].Bounds.Center - player.Transform.Position, place)
            || !player.camera.IsAtEyes && Stage.Drawing.Camera is { Transform: var eyes } && IsBefore(eyes.Position, eyes.Forward, place);
    }

    /// <summary>Whoever walks there goes through the player's picture.</summary>
    bool IsSeenPassing(Vector3 place) =>
        IsInPlayersWay(place) || world.player is { state.flags.IsInCar: false } player && IsBefore(player.Transform.Position, player.Transform.Forward, place, SeenAhead, SeenAside);

    static bool IsBefore(Vector3 from, Vector3 look, Vector3 place, float far = WorksAhead, float wide = Shoulders)
    {
        Vector3 to = (place - from) with { Y = 0 };
        look = look with { Y = 0 };
        if (to.LengthSquared() < ArmsLength * ArmsLength) return true;
        if (look == default) return false;
        look = Vector3.Normalize(look);
        return Vector3.Dot(to, look) is > 0 and var ahead && ahead < far && (to - ahead * look).LengthSquared() < wide * wide;
    }

    /// <summary>Behind his back, or round the whole car; where there is no other way he stays on the short one.</summary>
    bool GoRoundPlayer(Vector3 place, bool isSeen)
    {
        Vector3 player = world.player!.Transform.Position;
        float shortest = float.MaxValue;
        for (float away = NearestRound; away <= FarthestRound; away *= 1.6f)
            for (int i = 0; i < WaysRound; i++)
            {
                (float x, float z) = MathF.SinCos(i * MathF.Tau / WaysRound);
                if (!Map!.FindNearest(player + new Vector3(x, 0, z) * away, 0.3f, out Vector3 corner) || Map.FindPath(Transform.Position, corner, there) != PathStatus.Complete || CrossesPlayersWork(there, isSeen)) continue;
                if (Map.FindPath(corner, place, onwards) != PathStatus.Complete || CrossesPlayersWork(onwards, isSeen) || LengthOf(there) + LengthOf(onwards) is var length && length >= shortest) continue;
                shortest = length;
                corners.Clear();
                corners.AddRange(there);
                corners.AddRange(onwards.Skip(1));
            }
        return shortest < float.MaxValue;
    }

    static float LengthOf(List<Vector3> path)
    {
        float length = 0;
        for (int i = 1; i < path.Count; i++) length += Vector3.Distance(path[i - 1], path[i]);
        return length;
    }

    /// <summary>Out of his way everybody may go by the shortest one.</summary>
    /// <param name="isSeen">It is enough that the player would see him pass.</param>
    bool CrossesPlayersWork(List<Vector3> path, bool isSeen)
    {
        const float Step = 0.25f;
        (bool wasFree, bool wasUnseen) = (!IsInPlayersWay(Transform.Position), isSeen && !IsSeenPassing(Transform.Position));
        for (int i = 1; i < path.Count; i++)
        {
            float length = Vector3.Distance(path[i - 1], path[i]);
            for (float along = 0; along <= length; along += Step)
            {
                Vector3 place = Vector3.Lerp(path[i - 1], path[i], along / MathF.Max(length, Step));
                (bool isFree, bool isUnseen) = (!IsInPlayersWay(place), isSeen && !IsSeenPassing(place));
                if (wasFree && !isFree || wasUnseen && !isUnseen) return true;
                wasFree |= isFree;
                wasUnseen |= isUnseen;
            }
        }
        return false;
    }

    void MoveAlongPath(float seconds)
    {
        Vector3 toCorner = (corners[cornerInd] - Transform.Position) with { Y = 0 };
        float distance = toCorner.Length(), left = distance;
        for (int i = cornerInd + 1; i < corners.Count; i++) left += Vector3.Distance(corners[i - 1], corners[i]);
        bool isLast = cornerInd == corners.Count - 1;
        if (StoodBefore == 0) walked += seconds; // he has time, as long as somebody stands there
        // A corner where the player stands is only passed by.
        if (distance <= (isLast ? stoppingRadius : RunsIntoPlayer(corners[cornerInd], Berth) ? Berth : 2 * stoppingRadius) || walked > LongestWalk)
        {
            if (isLast || walked > LongestWalk) Arrive();
            else cornerInd++;
            return;
        }

        Vector3 free = PastPlayer(toCorner / distance, distance);
        lookDirection = free + AwayFromOthers(seconds, distance);
        Turn(seconds);
        float target = MathF.Abs(AngleTo(lookDirection)) > MAX_ANGLE_TO_MOVE || !GoesFirst && (LetsPlayerPass(toCorner) || LetsPlayerSee(toCorner / distance)) && HasPatience(seconds) ? 0 : !IsLaden && left > MinDistanceToRun ? runSpeed : moveSpeed;
        currentSpeed = target == 0 ? 0 : currentSpeed < target ? MathF.Min(currentSpeed + acceleration * seconds, target) : MathF.Max(currentSpeed - 2 * acceleration * seconds, target);
        // The last step goes to the spot itself, whichever way he still turns.
        Vector3 way = distance < 2 * currentSpeed * seconds || distance < 0.3f ? Vector3.Normalize(toCorner) : Transform.Forward;
        Vector3 next = Transform.Position + way * MathF.Min(currentSpeed * seconds, distance);
        float stood = StoodBefore;
        StoodBefore = RunsIntoPlayer(next, Nearest) ? StoodBefore + seconds : 0;
        if (stood < WaitsForRoom && StoodBefore >= WaitsForRoom) MakePath(worldDestination);
        Moves.Set("Running", currentSpeed > 0 && StoodBefore == 0);
        if (StoodBefore == 0) Transform.Position = OnGround(next, seconds);
    }

    /// <summary>On the side that is nearer to his way, if one can stand there. He keeps to it, or he would dither.</summary>
    Vector3 PastPlayer(Vector3 ahead, float distance)
    {
        if (world.player is not { state.flags.IsInCar: false } player) return ahead;
        Vector3 to = (player.Transform.Position - Transform.Position) with { Y = 0 };
        float along = Vector3.Dot(to, ahead);
        Vector3 aside = ahead * along - to;
        if (along <= 0 || along > MathF.Min(distance, SeesAhead) || aside.LengthSquared() > Berth * Berth)
        {
            passesOn = 0;
            return ahead;
        }
        if (passesOn == 0)
        {
            Vector3 right = Vector3.Cross(Vector3.UnitY, ahead) * Berth;
            int nearer = Vector3.Dot(aside, right) < 0 ? -1 : 1;
            passesOn = IsFloor(player.Transform.Position + right * nearer) ? nearer : IsFloor(player.Transform.Position - right * nearer) ? -nearer : 0;
            if (passesOn == 0) return ahead;
        }
        float angle = MathF.Asin(MathF.Min(Berth / to.Length(), 1));
        return Vector3.Transform(Vector3.Normalize(to), Quaternion.CreateFromAxisAngle(Vector3.UnitY, passesOn * angle));
    }

    bool IsFloor(Vector3 place) => Map?.FindNearest(place, 0.1f, out _) != false;

    /// <summary>Nearer to him than here, that is.</summary>
    bool RunsIntoPlayer(Vector3 place, float near)
    {
        if (world.player is not { state.flags.IsInCar: false } player) return false;
        float left = ((player.Transform.Position - place) with { Y = 0 }).Length();
        return left < near && left < ((player.Transform.Position - Transform.Position) with { Y = 0 }).Length();
    }

    bool HasPatience(float seconds)
    {
        if (Stage.Clock.Seconds < goesOnUntil) return false;
        waited += seconds;
        if (waited < LongestPolite) return true;
        (waited, goesOnUntil) = (0, Stage.Clock.Seconds + GoesOn);
        return false;
    }

    /// <summary>Whoever only stands there with his load is walked round.</summary>
    bool LetsPlayerPass(Vector3 ahead) =>
        world.player is { state: var state } player && state.HoldsSomething() && (state.flags.IsWalking || state.flags.isMoving)
        && (player.Transform.Position - Transform.Position) with { Y = 0 } is var way && way.LengthSquared() < Polite * Polite && Vector3.Dot(way, ahead) > 0;

    /// <summary>Who would walk through his picture waits beside it; who has to do something in it does that.</summary>
    bool LetsPlayerSee(Vector3 ahead) => Map != null && !IsSeenPassing(worldDestination) && !IsSeenPassing(Transform.Position) && IsSeenPassing(Transform.Position + StopsBefore * ahead);

    void Arrive()
    {
        corners.Clear();
        (currentSpeed, StoodBefore) = (0, 0);
        Moves.Set("Running", false);
    }

    /// <summary>Makes room for people.</summary>
    Vector3 AwayFromOthers(float seconds, float distance)
    {
        Vector3 away = default;
        foreach (NpcController other in world.npcs)
            if (other != hero && other.IsAlive() && other.Object.ActiveInTree)
                away += AwayFrom(other);
        correctionTimeout = away != default ? CorrectionTimer : MathF.Max(correctionTimeout - seconds, 0);
        // Whoever stands on the very spot is not walked round for ever.
        return distance < 1 ? default : away.LengthSquared() > 1 ? Vector3.Normalize(away) : away;
    }

    Vector3 AwayFrom(HeroEntity other)
    {
        Vector3 way = (Transform.Position - other.Transform.Position) with { Y = 0 };
        float room = hero.agentRadius + other.agentRadius + 0.1f, distance = way.Length();
        return distance >= room || distance < 1e-5f ? default : way * (SteerForce / distance);
    }

    /// <summary>False once he faces it.</summary>
    bool Turn(float seconds)
    {
        float angle = AngleTo(lookDirection);
        if (MathF.Abs(angle) <= Faces) return false;
        float share = MathF.Min(MathF.Abs(angle) * 6, rotationSpeed) * seconds;
        Transform.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.CopySign(MathF.Min(share, MathF.Abs(angle)), angle) * MathF.PI / 180) * Transform.Rotation);
        return true;
    }

    float AngleTo(Vector3 direction)
    {
        Vector3 forward = Transform.Forward;
        return MathF.IEEERemainder(MathF.Atan2(direction.X, direction.Z) - MathF.Atan2(forward.X, forward.Z), 2 * MathF.PI) * 180 / MathF.PI;
    }

    Vector3 OnGround(Vector3 place, float seconds)
    {
        if (!Stage.Physics.Ray(place + KneeHigh * Vector3.UnitY, -Vector3.UnitY, KneeHigh + DeepestStep, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: Object), out Hit floor)) return place;
        float ground = floor.Point.Y;
        if (Map != null && Stage.Physics.Ray(place with { Y = ground + HighestTread }, -Vector3.UnitY, HighestTread, new HitFilter(parts, WithTriggers: false), out Hit lies)
            && lies.Distance > 0 && lies.Object.GetUpwards<MainCarPart>() is { Flags: { IsInstalled: false, IsHeld: false } }) ground = lies.Point.Y;
        return place with { Y = float.Lerp(place.Y, ground, 1 - MathF.Exp(-StepsPerSecond * seconds)) };
    }
}
