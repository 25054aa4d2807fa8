namespace Kestrum;

/// <summary>Walks, runs, crouches and falls.</summary>
public sealed class PlayerLegs(PlayerController player)
{
    const float WalksFrom = 0.1f, RunsFrom = 0.9f;
    const float RoomForPeople = 1, RoomWithPart = 1.3f, PushesOn = 0.25f, StraightAt = 0.8f;
    const float LightLoad = 2, LoadRange = 48, SlowedBy = 0.4f, ClearOfDropped = 1.5f, SecondsHeldUp = 0.3f, HardlyMoves = 0.35f;

    /// <summary>In meters round an open door: there it may hold him up, and from there on he is past it.</summary>
    const float AtDoor = 0.45f, PastDoor = 0.6f;

    // Amounts that were given for each frame count for frames of this length.
    internal const float ReferenceFrame = 1f / 60;

    // Downward, in meters for each reference frame and second.
    const float GravityPerFrame = -0.5f;

    /// <summary>In meters a second, and the cosine of how straight he walks against it.</summary>
    const float Climbs = 1.5f, AgainstLadder = 0.5f;

    /// <summary>In meters: the highest wall that he gets over by walking on against it, how far before him he looks for its top, how much room there has to be up there and behind it, and from what height on it is no step.</summary>
    const float HighestWall = 1, BeforeWall = 0.6f, BehindWall = 1.8f, NoStep = 0.3f, SecondsAtWall = 0.15f;

    /// <summary>In meters: from the eyes up to a raised car, how far before it he ducks, and how far wheels and pipes hang down from it.</summary>
    const float BelowCar = 0.45f, BeforeCar = 0.4f, HangsDown = 0.32f, DucksFast = 10;

    /// <summary>In meters: from a tire onto a crate, and no higher.</summary>
    const float TwoSteps = 0.6f;

    /// <summary>So long he tries by himself to get out from between things.</summary>
    const float SecondsWedged = 0.7f;

    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground);

    internal Vector2 inputDirection;
    Routine? crouching;
    float moveTimeElapsed, fallSpeed, heldUp, heldByDoor, atWall, wedged, sink, duck, stepped;
    (float Top, Vector3 Way)? climbs;
    bool isBelowCar;

    /// <summary>He stands at it.</summary>
    internal Transform? Ladder { get; set; }

    public void OnMoveInput(Vector2 direction) => inputDirection = direction;
    public void SetDirection(Vector2 direction) => inputDirection = direction;
    public void OnCrouchInput() => player.QueueCommand(ECommand.Crouch);

    /// <summary>How much of his pace is left with this in his hands: 1 with a wrench, 0.6 with a door.</summary>
    internal static float PaceWith(float heldWeight) => 1 - SlowedBy * Math.Clamp((heldWeight - LightLoad) / LoadRange, 0, 1);

    public bool CanUpdateCrouchState()
    {
        if (player.state.flags.IsInCar) return false;
        if (!player.state.flags.IsCrouching) return true;
        Vector3 head = player.Transform.Position + Vector3.UnitY * (player.characterController.Height + 0.1f);
        float room = player.config.CharacterHeight - player.characterController.Height + 0.25f;
        if (!player.Stage.Physics.Ray(head, Vector3.UnitY, room, new HitFilter(LayerMask.All, WithTriggers: false, Except: player.Object), out _)) return true;
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("cant_stand_up"));
        return false;
    }

    public void ToggleCrouch()
    {
        bool crouch = player.state.flags.IsCrouching = !player.state.flags.IsCrouching;
        if (crouch) player.state.flags.isMoving = false;
        player.state.commandsDirty = true;
        float height = crouch ? player.config.CharacterHeightCrouch : player.config.CharacterHeight;
        crouching?.Stop();
        crouching = player.StartRoutine(ChangeHeight(height, height - player.config.CharacterHeight));
    }

    public void TransformStandingUp()
    {
        crouching?.Stop();
        player.state.flags.IsCrouching = isBelowCar = false;
        (duck, stepped) = (0, 0);
        SetHeight(player.config.CharacterHeight, 0);
    }

    internal void Walk(float seconds)
    {
        Vector2 direction = player.Steps.Lead(inputDirection);
        float wanted = direction.Length();
        player.state.flags.IsWalking = wanted > WalksFrom;
        moveTimeElapsed = wanted >= RunsFrom ? moveTimeElapsed + seconds : 0;
        player.state.flags.isMoving = moveTimeElapsed > player.config.timeToStartRunning && !player.state.flags.IsCrouching;

        float speed = player.config.moveSpeed * player.world.Data.gpd.moveSpeedMultiplier * PaceWith(player.state.HeldWeight) * (player.state.flags.IsCrouching ? player.config.CrouchMoveSpeedMultiplier : 1);
        player.state.currentSpeed = speed * wanted;
        if (player.characterController.StepsOver is { } dropped && (!dropped.IsAlive() || (dropped.WorldCenterOfMass - player.Transform.Position).XZDistance2() > ClearOfDropped * ClearOfDropped)) player.characterController.StepsOver = null;
        Vector3 way = (player.Transform.Right * direction.X + player.Transform.Forward * direction.Y) * (speed * seconds);
        Vector3 from = player.Transform.Position;
        player.characterController.SlipsThroughGaps = player.IsInWorkshop; // between his car and the lift
        player.characterController.Move(BeforePeople(way) + Vector3.UnitY * (IsClimbing(way) || ClimbsOver(way) ? Climbs * seconds : -Fall(seconds)), seconds);
        Vector3 went = player.Transform.Position - from;
        StepOverWhatLiesThere(way, went, seconds);
        PassOpenDoor(way, went, seconds);
        bool isAtWall = way != default && player.characterController.Against == null && Vector3.Dot(went, way) < HardlyMoves * way.LengthSquared();
        atWall = isAtWall ? atWall + seconds : 0;
        GetFree(way, went, seconds);
        StayLow(went.Y, seconds);
        Duck(seconds);
    }

    void GetFree(Vector3 way, Vector3 went, float seconds)
    {
        wedged = way == default || Vector3.Dot(went, way) > HardlyMoves * way.LengthSquared() ? 0 : wedged + seconds;
        if (wedged < SecondsWedged) return;
        wedged = 0;
        player.characterController.GetFree();
    }

    /// <summary>Over tires, crates and the arms of the lift one steps without growing taller.</summary>
    void StayLow(float climbed, float seconds)
    {
        float above = player.IsInWorkshop ? player.Transform.Position.Y - player.world.workplace!.CarPlace!.Value.Y : 0;
        bool isLow = above is > 0 and < TwoSteps;
        float before = stepped, wanted = isLow ? above : 0;
        stepped = float.Lerp(isLow ? stepped + climbed : stepped, wanted, 1 - MathF.Exp(-DucksFast * seconds));
        if (MathF.Abs(stepped - wanted) < 0.001f) stepped = wanted;
        if (stepped != before) PlaceEyes();
    }

    /// <summary>Upright he would have his eyes in the sills of a raised car, and be caught between its axle and its exhaust.</summary>
    void Duck(float seconds)
    {
        float wanted = 0;
        bool wasBelowCar = isBelowCar;
        isBelowCar = false;
        if (player.car is { IsLifted: true, protectCollider: { } room })
        {
            Vector3 place = Vector3.Abs(room.Transform.PointToLocal(player.Transform.Position) - room.Center) - room.Size / 2;
            float bottom = room.Transform.PointToWorld(room.Center).Y - room.Size.Y / 2, eyes = player.Transform.Position.Y + player.rotatable.LocalPosition.Y + sink - stepped;
            isBelowCar = place.X < BeforeCar && place.Z < BeforeCar && bottom - HangsDown > player.Transform.Position.Y + player.config.CharacterHeightCrouch;
            if (isBelowCar) wanted = MathF.Min(bottom - BelowCar - eyes, 0);
        }
        if (isBelowCar != wasBelowCar) player.characterController.Height = isBelowCar || player.state.flags.IsCrouching ? player.config.CharacterHeightCrouch : player.config.CharacterHeight;
        if (wanted == duck) return;
        duck = MathF.Abs(wanted - duck) < 0.001f ? wanted : float.Lerp(duck, wanted, 1 - MathF.Exp(-DucksFast * seconds));
        PlaceEyes();
    }

    void PlaceEyes() => player.rootCrouch.LocalPosition = player.rootCrouch.LocalPosition with { Y = sink + duck - stepped };

    /// <summary>Parts lie everywhere while a car is built. What does not give way at once holds nobody up.</summary>
    void StepOverWhatLiesThere(Vector3 way, Vector3 went, float seconds)
    {
        bool isStuck = player.characterController.Against is { } thing && thing.Object.GetUpwards<Entity>() is MainCarPart { Flags.IsInstalled: false } or GenericHeldProp
            && Vector3.Dot(went, way) < HardlyMoves * way.LengthSquared();
        heldUp = isStuck ? heldUp + seconds : 0;
        if (heldUp > SecondsHeldUp) player.characterController.StepsOver = player.characterController.Against;
    }

    /// <summary>Between the door from which he got out and the car nobody is caught.</summary>
    void PassOpenDoor(Vector3 way, Vector3 went, float seconds)
    {
        Walker body = player.characterController;
        if (body.GoesThrough is { } passed && !(passed.IsAlive() && passed.Get<DoorCarPart>() is { Flags.isOpen: true } open && IsAt(open, PastDoor))) body.GoesThrough = null;
        heldByDoor = way != default && Vector3.Dot(went, way) < HardlyMoves * way.LengthSquared() ? heldByDoor + seconds : 0;
        if (heldByDoor <= SecondsHeldUp || body.GoesThrough != null || player.car is not { } car) return;
        foreach (DoorCarPart door in car.Doors.allDoors)
            if (door is { doorType: EDoorType.Door, Flags: { IsInstalled: true, isOpen: true } } && IsAt(door, AtDoor))
                body.GoesThrough = door.Object;
    }

    bool IsAt(DoorCarPart door, float within)
    {
        if (door.Object.Get<Collider>() is not { Bounds: var panel }) return false;
        Vector3 place = player.Transform.Position;
        return (Vector3.Clamp(place, panel.Min, panel.Max) - place).XZDistance2() < within * within;
    }

    /// <summary>Nobody walks straight into somebody else, least of all with a door before him. Past him there is always a way, and a helper makes way.</summary>
    Vector3 BeforePeople(Vector3 way)
    {
        float room = player.state.HeldPart != null ? RoomWithPart : RoomForPeople;
        foreach (NpcController other in player.world.npcs)
        {
            if (!other.IsAlive() || !other.Object.ActiveInTree) continue;
            Vector3 toOther = other.Transform.Position - player.Transform.Position;
            if (toOther.LengthSquared() > room * room || toOther.XZDistance2() < 1e-4f) continue;
            toOther = Vector3.Normalize(toOther with { Y = 0 });
            float towards = Math.Max(Vector3.Dot(way, toOther), 0);
            way = !other.StepsAside && towards > StraightAt * way.Length() ? (way - toOther * towards) * PushesOn : way - toOther * (towards * (1 - PushesOn));
        }
        return way;
    }

    bool IsClimbing(Vector3 way)
    {
        if (!Ladder.IsAlive() || Vector3.Dot(way, Ladder!.Forward) <= AgainstLadder * way.Length()) return false;
        fallSpeed = 0;
        return true;
    }

    /// <summary>Between a wall and his car nobody is caught: outside, whoever walks on against a low wall gets over it.</summary>
    bool ClimbsOver(Vector3 way)
    {
        float feet = player.Transform.Position.Y;
        if (climbs is { } wall && feet < wall.Top && Vector3.Dot(way, wall.Way) > 0)
        {
            fallSpeed = 0;
            return true;
        }
        climbs = null;
        if (atWall < SecondsAtWall || player.IsInWorkshop || player.state.flags.IsCrouching) return false;
        var solid = new HitFilter(walls, WithTriggers: false, Except: player.Object);
        Vector3 ahead = Vector3.Normalize(way with { Y = 0 }) * BeforeWall, above = player.Transform.Position + Vector3.UnitY * (HighestWall + NoStep);
        if (player.Stage.Physics.Ray(above, ahead, BehindWall, solid, out _)) return false;
        // As broad as he is: a ray would fall between two stones, where he does not.
        if (player.Stage.Physics.SphereCast(above + ahead, player.characterController.Radius, -Vector3.UnitY, HighestWall, solid, out Hit top) && top.Point.Y < feet + HighestWall) climbs = (top.Point.Y, way);
        return false;
    }

    float Fall(float seconds)
    {
        fallSpeed = player.characterController.IsGrounded ? 0 : fallSpeed - GravityPerFrame * seconds;
        return fallSpeed * seconds / ReferenceFrame;
    }

    IEnumerator<Wait> ChangeHeight(float height, float lowered)
    {
        float fromHeight = player.characterController.Height, fromLowered = sink;
        for (float elapsed = 0; elapsed < player.config.CrouchEnterTime; elapsed += player.Stage.Clock.FrameSeconds)
        {
            float share = elapsed / player.config.CrouchEnterTime;
            SetHeight(float.Lerp(fromHeight, height, share), float.Lerp(fromLowered, lowered, share));
            yield return Wait.Frame;
        }
        SetHeight(height, lowered);
    }

    void SetHeight(float height, float lowered)
    {
        sink = lowered;
        player.characterController.Height = isBelowCar ? player.config.CharacterHeightCrouch : height;
        PlaceEyes();
    }
}
