namespace Kestrum;

/// <summary>In and out of the car, and the key.</summary>
public sealed class PlayerSeat(PlayerController player)
{
    public const float MaxCustomInCarOffset = 0.15f;

    /// <summary>It turns the key at any time, whatever he looks at.</summary>
    public static readonly (string Keyboard, string Pad) EngineKey = ("I", "↑");

    const float ToWindshield = 1.3f;
    const float SeatIntoCarTime = 0.45f, BesideCar = 2, SqueezedIn = 1.3f, BeyondCar = 3, AtCorner = 1.2f, RoomToStand = 0.4f, SitsUp = 0.5f;
    const float ChangesSeatBelow = 2, StopsForHimFrom = 50; // km/h
    const float HalfACar = 0.7f, OutsideDoor = 1.9f, RoundCar = 7; // meters, and meters a second
    const float Tipped = 0.5f; // how much the roof still looks up
    const float AtChest = 1.2f, RoomAhead = 2.5f, AcrossRoom = 8; // meters
    const float NoWall = 0.7f, HighestStep = 1; // in meters: over an arm of the lift he steps, but not back over a parapet

    Routine? sitting, stopping, lowering;
    bool knowsThatItRuns;

    internal void AddDrivingCommands()
    {
        player.actionsMap[ECommand.SitIntoCar] = CommandSitIntoCar;
        player.actionsMap[ECommand.ExitCar] = CommandExitCar;
        player.actionsMap[ECommand.ToggleEngine] = CommandToggleEngine;
        player.actionsMap[ECommand.SwitchSeat] = CommandNextSeat;
    }

    public void CommandSitIntoCar()
    {
        if (player.state.flags.IsInCar || player.car is not { } view || FindSeat(view) == null) return;
        lowering?.Stop();
        if (view.IsLifted) lowering = player.StartRoutine(LowerFirst(view));
        else GetIn(view);
    }

    /// <summary>He has come in it.</summary>
    public void SitAtOnce(CarView view) => GetIn(view, isThere: true);

    void GetIn(CarView view, bool isThere = false)
    {
        if (player.state.flags.IsInCar || FindSeat(view) is not { } seat) return;
        player.Legs.TransformStandingUp();
        player.Eyes.LookAway();
        player.Building.fitHelp?.Clear();
        player.attention.Take(player, Holds.Legs | Holds.Eyes);
        player.characterController.Enabled = false;
        (player.state.flags.IsInCar, player.state.flags.CarFPSMode, player.state.flags.movementBlocked, player.state.flags.IsWalking, player.state.flags.isMoving) = (true, true, true, false, false);
        WorldState.Block(player, EBlocked.Building);

        view.Tanks.fuelSlot?.RemoveConnectedFunnel();
        player.world.workplace?.MakeWayFor(view);
        if (!isThere) view.Doors.OpenDriverDoor();
        view.Seats.TakeSeat(seat, player.nameId);
        view.Assembler?.Readiness.CheckIfNitroInstalled();
        view.EnterState(ECarViewState.FreeDrive);
        view.Doors.HangLoose(view.State.engineRunning);
        TakeWheel(view, seat);
        sitting?.Stop();
        sitting = player.StartRoutine(SlideIntoSeat(view, seat, isOutside: !isThere, isThere));
        player.sm!.EnterOnNewLayer<StateAtWheel>();
    }

    /// <summary>Nobody climbs into a car above his head. Whoever stands in its way is out of it once he sits, and it comes down with him.</summary>
    IEnumerator<Wait> LowerFirst(CarView view)
    {
        player.attention.Take(this, Holds.Legs | Holds.Eyes);
        yield return Wait.For(player.world.workplace!.BringCarDown());
        player.attention.GiveBack(this);
        GetIn(view);
    }

    /// <summary>Whoever leaves the engine running finds the car as he left it.</summary>
    public void CommandExitCar()
    {
        if (!player.state.flags.IsInCar || player.car is not { } view) return;
        if (view.State.highSpeedToExit)
        {
            if (MathF.Abs(view.Quorv.speed) < StopsForHimFrom && player.state.flags.isDriver)
            {
                stopping?.Stop();
                stopping = player.StartRoutine(StopFirst(view, view.Quorv.Inputs!));
                return;
            }
            // Impatient fingers would fill the queue with it.
            if (PlayerMessages.Self?.IsAvailable() == true) PlayerMessages.Say("msg_exit_too_fast");
            return;
        }
        sitting?.Stop();
        player.world.asmSounds?.PlaySeat();
        player.Object.SetParent(null);
        view.Seats.FreeSeat(player.state.seatIndex);
        Quorv_SceneManager.Instance.DeRegisterPlayer();
        view.Quorv.StopInputsAndDisable();
        view.Doors.HangLoose(false);
        if (!view.State.engineRunning) view.EnterState(ECarViewState.Assembling);
        if (view.Transform.Up.Y < Tipped) PlayerMessages.Say("msg_exited_tipped_car", showDuration: 4);
        else if (view.State.engineRunning && !knowsThatItRuns) PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_exited_running_car", 2, 1) { isStillTrue = () => view.State.engineRunning });
        knowsThatItRuns |= view.State.engineRunning;
        view.Doors.OpenDriverDoor();
        PlaceNear(view);

        (player.state.flags.IsInCar, player.state.flags.isDriver, player.state.flags.movementBlocked) = (false, false, false);
        SetCarView(fromSeat: false);
        player.characterController.Enabled = true;
        player.attention.GiveBack(player);
        player.state.heldItemDirty = true;
        WorldState.LetGo(player);
        player.world.music?.musicType = EMusicType.Assembling;
        player.sm!.EnterOnNewLayer<StateOnFoot>();
    }

    /// <summary>Whoever wants to get out means to stop, as long as he does not step on the gas again.</summary>
    IEnumerator<Wait> StopFirst(CarView view, Quorv_Input foot)
    {
        while (player.state.flags.IsInCar && view.State.highSpeedToExit && foot.throttleInput < 0.1f)
        {
            foot.handBrakeForced = true;
            yield return Wait.Frame;
        }
        foot.handBrakeForced = false;
        if (!view.State.highSpeedToExit) CommandExitCar();
    }

    public void CommandToggleEngine()
    {
        if (player.car is not { } view) return;
        if (NeededToStart() is { } need)
        {
            player.Refuse(ECommand.ToggleEngine, need);
            return;
        }
        switch (view.Engine.ToggleEngine())
        {
            case CarEngine.CODE_STARTED:
                player.assembler?.Upkeep.SetLiquidsOldAfterEngineStart();
                ShutBeforeDriving(view);
                view.Lights.ComeOnInTheDark();
                break;
            case CarEngine.CODE_STOPPED:
                view.Lights.GoOutWithEngine();
                if (!player.state.flags.IsInCar) view.EnterState(ECarViewState.Assembling);
                break;
            case CarEngine.CODE_BOOSTER_CONNECTED: Crank("msg_cant_start_engine_booster"); break;
            case CarEngine.CODE_NO_BATTERY_CHARGE: Crank(view.State.isInsideGarage ? "msg_no_battery_charge" : "msg_no_battery_charge_away"); break;
        }
        player.state.forceDefineCommands = true;
    }

    /// <summary>Whoever has loaded his trunk and drives off would lose what lies in it.</summary>
    void ShutBeforeDriving(CarView view)
    {
        if (player.state.flags.isDriver && view.State.engineRunning) view.Doors.CloseAllDoors();
    }

    /// <summary>He sits in it, the engine is there, and nothing that a drive needs is missing or loose.</summary>
    public bool CheckStartEngine() =>
        player.state.flags.CanStartEngine = player.state.flags is { IsInCar: true, isDriver: true } && player.car is { State.engineAttached: true, Assembler.CanDrive: true };

    internal Need? NeededToStart() =>
        player.car is not { } view || view.State.engineRunning || CheckStartEngine() ? null
        : player.assembler is { Progress.WhatIsMissingToDrive: { } place } assembler ? assembler.Rules.NeededFor(place) : new Need("msg_cant_start_engine");

    /// <summary>For whoever works at a car that its driver has left running. False when nothing was to stop.</summary>
    public bool TryStopEngine()
    {
        if (player.state.flags.IsInCar || player.car is not { State.engineRunning: true }) return false;
        CommandToggleEngine();
        return true;
    }

    /// <summary>From his own eyes, with his hands on the wheel, or from outside.</summary>
    public void SetCarView(bool fromSeat)
    {
        player.state.flags.CarFPSMode = fromSeat;
        player.attention.Take(player, fromSeat ? Holds.Legs : Holds.Legs | Holds.Eyes);
        player.car?.Colors.ToggleFPSWindowTransparency(fromSeat);
        player.camera.fpsCamera.FreeOfSmoke = fromSeat ? ToWindshield : 0;
        player.animator?.UpdateState(player.state.flags);
        player.animator?.SetSteeringWheelTargets(fromSeat && player.state.flags.isDriver ? player.car?.Seats.GetSteeringWheelHandsTarget() : null);
    }

    public void CommandNextSeat()
    {
        if (player.car is not { } view || !player.state.flags.IsInCar) return;
        int next = (player.state.seatIndex + 1) % view.Seats.seats.Count;
        if (!view.Seats.GetSeatState(next)) next = view.Seats.GetNearestAvailableSeat();
        if (next < 0 || next == player.state.seatIndex || MathF.Abs(view.Quorv.speed) > ChangesSeatBelow) return;
        view.Seats.FreeSeat(player.state.seatIndex);
        view.Seats.TakeSeat(next, player.nameId);
        TakeWheel(view, next);
        sitting?.Stop();
        sitting = player.StartRoutine(SlideIntoSeat(view, next));
        player.state.forceDefineCommands = true;
        SetCarView(player.state.flags.CarFPSMode);
    }

    /// <summary>Null in a full car: he stays outside.</summary>
    static int? FindSeat(CarView view)
    {
        if (view.Seats.GetSeatState(0)) return 0;
        int free = view.Seats.GetNearestAvailableSeat();
        return free < 0 ? null : free;
    }

    /// <summary>Only the first seat has one.</summary>
    void TakeWheel(CarView view, int seat)
    {
        (player.state.seatIndex, player.state.flags.isDriver) = (seat, seat == 0);
        view.Quorv.SetCanControl(seat == 0);
        Quorv_SceneManager.Instance.RegisterPlayer(view.Quorv);
    }

    void Crank(string message)
    {
        player.world.asmSounds?.PlayEngineTurnover();
        PlayerMessages.Say(message);
    }

    /// <summary>Meters to the right of where the car's maker put one's head.</summary>
    public void SetCustomInCarPositionX(float offset)
    {
        if (player.car is { carData: { } data }) data.playerInCarPosX = Math.Clamp(offset, -MaxCustomInCarOffset, MaxCustomInCarOffset);
        MoveSeat();
    }

    public void SetCustomInCarPositionY(float offset)
    {
        if (player.car is { carData: { } data }) data.playerInCarPosY = Math.Clamp(offset, -MaxCustomInCarOffset, MaxCustomInCarOffset);
        MoveSeat();
    }

    void MoveSeat()
    {
        if (player.car is { } view && player.state.flags is { IsInCar: true, isAnimating: false }) player.Transform.LocalPosition = SeatedAt(view, player.state.seatIndex);
    }

    IEnumerator<Wait> SlideIntoSeat(CarView view, int seat, bool isOutside = false, bool isThere = false)
    {
        player.state.flags.isAnimating = true;
        player.Object.SetParent(view.visibleRoot);
        if (!isThere) player.world.asmSounds?.PlaySeat();
        Vector3 from = player.Transform.LocalPosition, to = SeatedAt(view, seat);
        Quaternion turned = player.Transform.LocalRotation, look = player.rotatable.LocalRotation;
        (Vector3 by, float seconds, DoorCarPart? other) = ((from + to) / 2, SeatIntoCarTime, null);
        if (isOutside)
        {
            // Round to the door on his side: he would see himself go through the glass.
            bool isAcross = MathF.Abs(from.X) > HalfACar && from.X * to.X < 0;
            by = to with { X = MathF.CopySign(OutsideDoor, isAcross ? from.X : to.X) };
            seconds += Vector3.Distance(from, by) / RoundCar;
            if (isAcross && view.Doors.GetRightDoor() is { Flags.IsInstalled: true } right) (other = right).ForceOpen();
        }
        for (float share = isThere ? 1 : 0; share < 1; share += player.Stage.Clock.FrameSeconds / seconds)
        {
            float eased = share * share * (3 - 2 * share);
            player.Transform.SetLocalPose(Vector3.Lerp(Vector3.Lerp(from, by, eased), Vector3.Lerp(by, to, eased), eased), Quaternion.Slerp(turned, Quaternion.Identity, eased));
            player.rotatable.LocalRotation = Quaternion.Slerp(look, Quaternion.Identity, eased);
            yield return Wait.Frame;
        }
        player.Transform.SetLocalPose(to, Quaternion.Identity);
        player.state.flags.isAnimating = false;
        // A driver pulls the door shut behind him.
        if (seat == 0)
        {
            view.Doors.DriverDoor?.ForceClose();
            other?.ForceClose();
        }
        view.Doors.UpdateDoorStates();
        ShutBeforeDriving(view);
    }

    Vector3 SeatedAt(CarView view, int seat) => EyesOf(view, seat) - new Vector3(0, player.rotatable.LocalPosition.Y, 0);

    /// <summary>The model knows where the driver's head is; the others sit alike on their seats.</summary>
    Vector3 EyesOf(CarView view, int seat)
    {
        Vector3 driver = view.visibleRoot.FindBelow("head")?.Transform.LocalPosition ?? new Vector3(-0.35f, 1.13f, -0.1f);
        Vector3 aside = view.visibleRoot.Transform.PointToLocal(view.Seats.seats[seat].seat.Position) - view.visibleRoot.Transform.PointToLocal(view.Seats.seats[0].seat.Position);
        CarData? data = view.carData;
        return driver + aside + new Vector3(data?.playerInCarPosX ?? 0, data?.playerInCarPosY ?? 0, 0);
    }

    /// <summary>On his side of the car, clear of the open door, or else where there is room: at another seat, squeezed in beside a door, behind the car or before it.</summary>
    void PlaceNear(CarView view)
    {
        Vector3 place = BesideSeat(view, player.state.seatIndex, BesideCar);
        for (int other = 0; !IsFree(view, place) && FindOther(view, other) is { } found; other++) place = found;
        // On a steep slope the ground beside the car may be far above its wheels; whoever is put below it falls for ever.
        if (FindFloor(place, above: 1, out Hit floor) || FindFloor(place, above: 6, out floor)) place = floor.Point;
        player.SetPoint(place, WhereToLook(view, place));
    }

    /// <summary>At what comes next, if he can see that from there, or past the nose of his car. Nobody gets out with a post of the lift before his eyes.</summary>
    Quaternion WhereToLook(CarView view, Vector3 place)
    {
        if ((player.world.workplace?.Next ?? player.world.errands?.Next) is { } next && next.Object.IsAlive() && (next.Position - place).XZPlane() is var goal && goal.Length() is > RoomAhead and < AcrossRoom && IsOpen(goal)) return Angles.LookAlong(goal);
        float towardsCar = view.Transform.PointToLocal(place).X < 0 ? 1 : -1;
        foreach (float degrees in (ReadOnlySpan<float>)[30, 45, 15, 60, 0, -35, -70, -110])
            if (Turned(view.Transform.Forward.XZPlane(), towardsCar * degrees) is var way && IsOpen(way)) return Angles.LookAlong(way);
        return view.Transform.Rotation;

        bool IsOpen(Vector3 way)
        {
            foreach (float aside in (ReadOnlySpan<float>)[-12, 0, 12])
                if (player.Stage.Physics.Ray(place + AtChest * Vector3.UnitY, Turned(way, aside), RoomAhead, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: view.Object), out _)) return false;
            return true;
        }

        static Vector3 Turned(Vector3 way, float degrees) => Vector3.Transform(way, Angles.ToRotation(new Vector3(0, degrees, 0)));
    }

    /// <summary>As if he had driven there and just got out, with his eyes on what he came for.</summary>
    public void StandAtDriversDoor(CarView view)
    {
        player.state.seatIndex = 0;
        PlaceNear(view);
        player.SetPoint(player.Transform.Position, Angles.LookAlong(view.Transform.Forward.XZPlane()));
    }

    Vector3? FindOther(CarView view, int which)
    {
        int seats = view.Seats.seats.Count;
        if (which < 2 * seats) return BesideSeat(view, which % seats, which < seats ? BesideCar : SqueezedIn);
        Vector3 ahead = Vector3.Normalize(view.Transform.Forward.XZPlane()) * BeyondCar, aside = Vector3.Normalize(view.Transform.Right.XZPlane()) * AtCorner;
        return (which - 2 * seats) switch
        {
            0 => view.Transform.Position - ahead,
            1 => view.Transform.Position + ahead,
            2 => view.Transform.Position - ahead - aside,
            3 => view.Transform.Position - ahead + aside,
            4 => view.Transform.Position + ahead - aside,
            5 => view.Transform.Position + ahead + aside,
            6 => BesideSeat(view, player.state.seatIndex, BesideCar),
            _ => null,
        };
    }

    bool FindFloor(Vector3 place, float above, out Hit floor) =>
        player.Stage.Physics.Ray(place + above * Vector3.UnitY, -Vector3.UnitY, above + 4, new HitFilter(LayerMask.Walkable, WithTriggers: false), out floor);

    Vector3 BesideSeat(CarView view, int seat, float distance)
    {
        Transform car = view.Transform;
        Vector3 from = view.Seats.seats[seat].seat.Position, side = car.PointToLocal(from).X < 0 ? -car.Right : car.Right;
        return (from + Vector3.Normalize(side - car.Forward) * distance) with { Y = car.Position.Y };
    }

    /// <summary>Nobody steps into a wall, or through one.</summary>
    bool IsFree(CarView view, Vector3 place)
    {
        Vector3 stands = place + Vector3.UnitY, way = view.Seats.seats[player.state.seatIndex].seat.Position + SitsUp * Vector3.UnitY - stands;
        var solid = new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: view.Object);
        return player.Stage.Physics.OverlapSphere(stands, RoomToStand, solid, PlayerController.OverlapsBuffer) == 0
            // What rides on a seat behind him is not in his way.
            && (!player.Stage.Physics.Ray(stands, way / way.Length(), way.Length(), solid, out Hit wall) || wall.Object.IsWithin(view.visibleRoot))
            && CanWalkBack(view, place, solid);
    }

    /// <summary>Behind a low wall the ground may lie a floor below.</summary>
    bool CanWalkBack(CarView view, Vector3 place, HitFilter solid)
    {
        if (!FindFloor(place, above: 1, out Hit floor) || view.Transform.Up.Y > Tipped && MathF.Abs(view.Transform.PointToLocal(floor.Point).Y) > HighestStep) return false;
        Vector3 seat = view.Transform.PointToLocal(view.Seats.seats[player.state.seatIndex].seat.Position);
        Vector3 from = floor.Point + NoWall * Vector3.UnitY, way = view.Transform.PointToWorld(seat with { Y = 0 }) + NoWall * Vector3.UnitY - from;
        return !player.Stage.Physics.Ray(from, way / way.Length(), way.Length(), solid, out Hit wall) || wall.Object.IsWithin(view.visibleRoot);
    }
}
