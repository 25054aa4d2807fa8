namespace Kestrum;

public sealed partial class PlayerController
{
    /// <summary>From the lift; farther away the car has left the workshop.</summary>
    const float GarageReach = 8;

    // From where he gets out, and not from the trunk.
    const float ReachesKey = 2.4f;

    // The cosine of 40 degrees, and how far before and behind its middle a car is still looked at, in meters.
    const float RoughlyAtCar = 0.77f, CarReaches = 1.5f;

    // In meters, before and behind the seat: its door may stand beside a post of the lift.
    const float NearDoor = 2;

    const float SecondsToRead = 3.5f;

    // In meters, from him to the middle of his car: so near it he is told where what he carries goes, wherever he looks.
    const float BesideCar = 8;

    // From whoever waits for what lies in the trunk.
    internal const float InSight = 30;

    /// <summary>In meters: what lies so near to somebody was brought to him.</summary>
    const float BesidePerson = 6;

    /// <summary>In meters: from the seat up to the middle of the opening beside it, how wide that is, and from how far away he looks in.</summary>
    const float AboveSeat = 0.3f, Opening = 0.65f, ThroughDoor = 3;

    bool reachesRunningKey, mayGetInBesides, knowsWhatRidesOnSeats, isOnPedals;

    /// <summary>Out on the road something of his car wants him: until he looks at its door or his seat, he has not come to drive.</summary>
    internal bool hasWorkAtCar;

    /// <summary>The thing in pieces that he stands before.</summary>
    [NotAuthored] public AssembledProp? NearestProp { get; private set; }

    /// <summary>Begins to put together what he stands before, if somebody waits for that.</summary>
    public void TryInteractProp(AssembledProp prop)
    {
        if (!prop.IsWanted || prop.IsFullyAssembled() || sm?.GetCurrentState is not StateOnFoot) return;
        NearestProp = prop;
        sm.EnterOnNewLayer<StateInteractiveProp>();
    }

    void AddRoomCommands()
    {
        actionsMap[ECommand.Crouch] = CommandCrouch;
        actionsMap[ECommand.PutIntoTrunk] = CommandPutIntoTrunk;
        actionsMap[ECommand.TalkWithNpc] = CommandTalkWithNpc;
        actionsMap[ECommand.GiveToNpc] = CommandGiveToNpc;
        actionsMap[ECommand.OpenGarageDoors] = () => world.workplace?.MoveDoor(open: true);
        actionsMap[ECommand.CloseGarageDoors] = () => world.workplace?.MoveDoor(open: false);
    }

    void CommandCrouch()
    {
        if (Legs.CanUpdateCrouchState()) Legs.ToggleCrouch();
    }

    void CommandTalkWithNpc()
    {
        Stage.Interface.Focus.Expect();
        if (state.entLookAt is NpcController npc) StartTalk(npc);
    }

    void StartTalk(NpcController npc)
    {
        if (!npc.CanTalk || sm?.GetCurrentState is not (StateOnFoot or StateAtWheel)) return;
        // A driver looks at the road.
        if (state.flags.IsInCar && car is { State.highSpeedToExit: true }) return;
        if (UnloadFor(npc) is { } brought && ThanksFor(brought, npc)) return;
        // Whoever is busy answers all the same, and nobody has to stop for it.
        if (npc.npcState.Flags.IsWorking && npc.Remark(EOccasion.Busy)) return;
        npc.BeginTalk();
    }

    void CommandGiveToNpc()
    {
        if (state.entLookAt is not NpcController npc || !state.HoldsSomething() || state.entHeldMain!.Object.Get<PlaceableProp>() is not { } gift)
        {
            Hands.CommandDrop();
            return;
        }
        Hands.SetHoldNothing();
        if (!ThanksFor(Give(gift, npc), npc)) StartTalk(npc); // which is not why he came
    }

    /// <returns>What kind of thing it is.</returns>
    string Give(PlaceableProp gift, NpcController npc)
    {
        foreach (PlaceableProp other in PlayerHands.TakenWith(gift.Object)) npc.TakeItem(other);
        npc.TakeItem(gift);
        string kind = gift.Object.Get<Entity>()!.nameId;
        world.happenings.Tell(What.Given, kind, npc.entityUID, npc.CountItems(kind));
        return kind;
    }

    /// <summary>Whoever still waits for more of them has nothing else to say about those that he was just brought.</summary>
    bool ThanksFor(string kind, NpcController npc)
    {
        if (world.errands?.IsWaitingFor(kind, npc.entityUID) != true) return false;
        PlayerMessages.Self?.ClearQueueAndView(); // he may still be busy with how the car looks
        npc.Remark(world.errands.ThanksFor(kind, npc.entityUID, npc.CountItems(kind)));
        return true;
    }

    /// <summary>Nobody has to carry one by one what he has brought along.</summary>
    /// <returns>What kind of thing that was, if there was any.</returns>
    string? UnloadFor(NpcController npc)
    {
        string? brought = null;
        foreach (Entity thing in (Entity[])[.. world.props])
            if (LiesBeside(npc, thing)) brought = Give(thing.Object.Get<PlaceableProp>()!, npc);
        if (!HasLuggageFor(npc)) return brought;
        CarTrunk trunk = car!.trunk!;
        foreach (SceneObject thing in (SceneObject[])[.. trunk.Object.Children])
        {
            if (!IsLuggageFor(npc, thing) || thing.Get<Entity>() is not { } entity || thing.Get<PlaceableProp>() is not { } gift) continue;
            Hands.TakeOutOfTrunk(entity);
            gift.Transform.Position = trunk.Transform.PointToWorld(trunk.Opening);
            brought = Give(gift, npc);
        }
        return brought;
    }

    /// <summary>He has put it down there for her.</summary>
    bool LiesBeside(NpcController npc, Entity thing) =>
        thing.IsAlive() && thing.Object is { Parent: null, ActiveInTree: true } && thing.Object.Get<PlaceableProp>() is { isHeld: false }
        && (thing.Transform.Position - npc.Transform.Position).XZDistance2() < BesidePerson * BesidePerson && world.errands?.IsWaitingFor(thing.nameId, npc.entityUID) == true;

    internal bool HasLuggageFor(NpcController npc)
    {
        if (car?.trunk is not { } trunk || (trunk.Transform.Position - npc.Transform.Position).XZDistance2() > InSight * InSight) return false;
        for (int i = 0; i < trunk.Object.Children.Count; i++)
            if (IsLuggageFor(npc, trunk.Object.Children[i]))
                return true;
        return false;
    }

    bool IsLuggageFor(NpcController npc, SceneObject thing) =>
        thing.Get<Entity>() is { } entity && thing.Get<PlaceableProp>() != null && world.errands?.IsWaitingFor(entity.nameId, npc.entityUID) == true;

    /// <summary>What is no luggage lies beside it.</summary>
    void CommandPutIntoTrunk()
    {
        if (state.entLookAt is DoorCarPart door && door == Hands.SeatDoor) PutOntoSeat(door, car!.trunk!);
        if (state.entLookAt is not CarTrunk trunk || !state.HoldsSomething()) return;
        (Entity held, Vector3 point) = (state.entHeldMain!, state.LastObjectRaycastHit.Point);
        if (trunk == car?.trunk && car.Doors.TrunkDoor is { Flags: { IsInstalled: true, isOpen: true } } lid) Eyes.StayOn(lid, isLoaded: true);
        if (held is MainCarPart part)
        {
            if (!trunk.HasRoomFor(part, point, out Vector3 place, out Vector3 angles)) return;
            Hands.SetHeldPartNull();
            trunk.Put(part, place, angles);
            assembler?.OnResetHeldPart(part);
            return;
        }
        Hands.CommandDrop();
        foreach (PlaceableProp other in PlayerHands.TakenWith(held.Object)) trunk.Put(other, point);
        if (held.Object.Get<PlaceableProp>() is { } prop && trunk.Put(prop, point)) SayWhatRidesOnSeats(trunk);
        world.happenings.Tell(What.PutIntoTrunk, held.nameId, amount: trunk.CountItems(held.nameId));
    }

    void PutOntoSeat(DoorCarPart door, CarTrunk trunk)
    {
        (Entity held, Vector3 place) = (state.entHeldMain!, door.heldPart.GetWorldInstalledAimPosition());
        door.ForceOpen();
        car!.Doors.UpdateDoorStates();
        Hands.CommandDrop();
        foreach (PlaceableProp other in PlayerHands.TakenWith(held.Object)) trunk.PutOnSeat(other.Object.Get<TrunkItem>()!, place);
        trunk.PutOnSeat(held.Object.Get<TrunkItem>()!, place);
        SayWhatRidesOnSeats(trunk);
        world.happenings.Tell(What.PutIntoTrunk, held.nameId, amount: trunk.CountItems(held.nameId));
    }

    /// <summary>Once: with the fourth crate nobody laughs at it any more.</summary>
    void SayWhatRidesOnSeats(CarTrunk trunk)
    {
        if (!knowsWhatRidesOnSeats) PlayerMessages.Say(trunk.HasNoLuggage ? "msg_beside_subwoofer" : "msg_rides_on_seat", SecondsToRead);
        knowsWhatRidesOnSeats = true;
    }

    /// <summary>He comes to it with his arms full and his eyes on the floor, and nobody close by waits for what he brings.</summary>
    bool ComesTo(CarView view) =>
        (view.Transform.Position - Transform.Position).XZDistance2() < BesideCar * BesideCar && Faces(view) && !Eyes.IsBehindWall(view.Transform.Position + AboveSeat * Vector3.UnitY)
        && !(world.errands?.Next is { } goal && goal.Object.IsAlive() && goal.Object.Get<NpcController>() is { } waits && (waits.Transform.Position - Transform.Position).XZDistance2() < BesideCar * BesideCar);

    Need? NeededToLoadTrunk() =>
        state is { entLookAt: CarTrunk trunk, HeldPart: { } part } && !trunk.HasRoomFor(part, state.LastObjectRaycastHit.Point, out _, out _) ? new Need("msg_trunk_too_small") : null;

    /// <summary>Not out in the yard, wherever his car is.</summary>
    public bool IsInWorkshop => world.workplace?.CarPlace is { } place && (Transform.Position - place).XZDistance2() <= GarageReach * GarageReach;

    /// <summary>What is possible because of where he stands.</summary>
    void CheckSurroundings()
    {
        state.flags.CloseToGarageDoors = world.workplace?.DoorPlace is { } door && (door - Transform.Position).XZDistance2() < DistanceToCar * DistanceToCar;
        if (car == null) return;
        if (state.flags.IsInCar) CheckSeat(car);
        else isOnPedals = true; // with the key that he has walked up with
        // On his way to it, what he is told changes with his steps, and not with what he looks at.
        state.forceDefineCommands |= state.entLookAt == null && Hands.HoldsLuggage;
        if (world.workplace?.CarPlace is { } place) car.State.isInsideGarage = (car.Transform.Position - place).XZDistance2() <= GarageReach * GarageReach;
        car.Tanks.TryUpdateFuelSlotOutline(state.IsHolding(out FuelFunnel? _));
        car.Tanks.DropFunnelFromShutFiller();
        Vector3 fromCar = (Transform.Position - car.Transform.Position) with { Y = 0 }, alongCar = car.Transform.Forward with { Y = 0 };
        // On the road there is nothing else to do beside it, also at its rear; at home neither before the nose of a finished one.
        if (!car.State.isInsideGarage || IsReady(car)) fromCar -= Math.Clamp(Vector3.Dot(fromCar, alongCar), car.State.isInsideGarage ? 0 : -CarReaches, CarReaches) * alongCar;
        float toCar = fromCar.Length();
        bool could = state.flags.CanEnterCar || mayGetInBesides;
        float toSeat = car.Seats.seats is [{ seat: var driver }, ..] ? (driver.Position - Transform.Position).XZDistance2() : float.MaxValue;
        // Whoever stands nearer to an open trunk, or to what he has come for in it, gets in only where he looks at the driver's place.
        bool isAtTrunk = car.trunk is { } trunk && (car.State.trunkDoorOpen || world.errands?.Next is { } goal && goal.Object.IsAlive() && goal.Object.IsWithin(trunk.Object)) && (trunk.Transform.PointToWorld(trunk.Opening) - Transform.Position).XZDistance2() < toSeat;
        // The same goes for the filler while a pump waits for that, and until the tank is full: with one press too many he would leave without fuel.
        bool isAtFiller = car.Tanks.fuelSlot is { } filler && (filler.WantsFlapOpen || filler.WaitingNozzle != null || filler.connectedEntity is FuelGun && car.Tanks.tankFuel is { IsFull: false }) && (filler.Transform.Position - Transform.Position).XZDistance2() < toSeat;
        bool meansSeat = !isAtTrunk && !isAtFiller || state.entLookAt is MainCarPart { Flags.IsInstalled: true } seen && (seen.Door == car.Doors.DriverDoor || seen.PlaceID == assembler?.Container.partsConfig.driverSeatId);
        // Out there the door may have fallen shut against a wall, where nobody gets at it any more, and at home it may stand beside a post.
        // Whoever works at his car at home may want anything of it anywhere else, and below a raised one he has come for what is below.
        bool opens = meansSeat && (car.State is { isInsideGarage: false } || !car.IsLifted && (car.State.driverDoorOpen || IsReady(car)) && StandsAtSeat(car, NearDoor));
        hasWorkAtCar = car.State is { isInsideGarage: false, engineRunning: false } && !state.HoldsSomething() && world.workplace?.LeadsToPart == true;
        bool isFreeBesideCar = !WorldState.WorksForCustomer && toCar < DistanceToCar && !state.flags.IsInCar && !state.HoldsSomething() && car.State.hasDriverSeat && Faces(car);
        state.flags.CanEnterCar = opens && (!hasWorkAtCar || LooksIntoSeat(car)) && isFreeBesideCar;
        // What already drives he may still be building: there the other things that he can do come first, and with the last parts still about nobody gets in because he has pressed once more.
        mayGetInBesides = isFreeBesideCar && car is { IsLifted: false, State.isInsideGarage: true, Assembler.CanDrive: true } && (IsReady(car) ? StandsAtSeat(car, NearDoor) : StandsAtSeat(car) && LooksIntoSeat(car));
        bool reached = reachesRunningKey;
        reachesRunningKey = !state.flags.IsInCar && car.State.engineRunning && (toSeat < ReachesKey * ReachesKey || car.State.isInsideGarage && IsBeside(car)) && !isAtTrunk && !Hands.HoldsLuggage && Faces(car);
        state.forceDefineCommands |= could != (state.flags.CanEnterCar || mayGetInBesides) || reached != reachesRunningKey;
    }

    static bool IsReady(CarView view) => view is { IsLifted: false, Assembler: { CanDrive: true, IsCarAssembled: true } };

    /// <summary>At home he wants to work at it, also before its nose, and has to stop it first.</summary>
    bool IsBeside(CarView view)
    {
        Vector3 from = (Transform.Position - view.Transform.Position).XZPlane(), along = view.Transform.Forward.XZPlane();
        return (from - Math.Clamp(Vector3.Dot(from, along), -CarReaches, CarReaches) * along).LengthSquared() < DistanceToCar * DistanceToCar;
    }

    /// <summary>Through the open door or the window beside him.</summary>
    bool LooksIntoSeat(CarView view)
    {
        if (view.Seats.seats is not [{ seat: var driver }, ..]) return false;
        (Vector3 from, Vector3 way) = Eyes.GetRay();
        Vector3 middle = driver.Position + AboveSeat * view.Transform.Up - from;
        float ahead = Vector3.Dot(middle, Vector3.Normalize(way));
        return ahead is > 0 and < ThroughDoor && middle.LengthSquared() - ahead * ahead < Opening * Opening;
    }

    /// <summary>Whoever turns his back to it wants something else, wherever he stands.</summary>
    bool Faces(CarView view)
    {
        Vector2 look = Vector2.Normalize(Flat(Eyes.GetRay().Way)), eyes = Flat(Transform.Position), middle = Flat(view.Transform.Position), along = Flat(view.Transform.Forward) * CarReaches;
        return IsAhead(middle) || IsAhead(middle + along) || IsAhead(middle - along);

        bool IsAhead(Vector2 place) => Vector2.Dot(place - eyes, look) >= RoughlyAtCar * Vector2.Distance(place, eyes);
        static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
    }

    /// <summary>The key and the way out show while the engine is off.</summary>
    void CheckSeat(CarView view)
    {
        Seat.CheckStartEngine();
        bool wasOnGas = isOnPedals, steps = Quorv_InputManager.Instance.IsOnPedals;
        isOnPedals = steps && (wasOnGas || !state.flags.isAnimating);
        // Whoever steps on one wants to drive, ahead or back.
        if (isOnPedals && !wasOnGas && !view.State.engineRunning && state.flags.isDriver) Seat.CommandToggleEngine();
        state.forceDefineCommands |= view.State.engineRunning == (state.otherCommand == ECommand.ExitCar);
    }
}
