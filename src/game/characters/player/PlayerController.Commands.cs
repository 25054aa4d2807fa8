namespace Kestrum;

public sealed partial class PlayerController
{
    /// <summary>In meters: from there, too, the other side is nearer than a step closer.</summary>
    const float PastItsEnds = 1.2f;

    const float RemembersPress = 1;

    /// <summary>In meters: what he sees there belongs to getting in.</summary>
    const float RoundSeat = 1;

    /// <summary>Seconds. Whoever taps away at bolts taps once too often, and until he pauses that opens no door.</summary>
    const float TapsAway = 0.4f;

    /// <summary>Seconds after a part was done: whoever always tightens next presses once more, though nothing is left to tighten.</summary>
    const float FromHabit = 1.6f;

    /// <summary>Seconds after bolts that went in by themselves: whoever has learned to turn them presses once more, and takes nothing with that unless he has turned to it.</summary>
    const float OnceMore = 0.7f;

    /// <summary>The cosine of 8 degrees.</summary>
    const float SameWay = 0.99f;

    static readonly Need stepCloser = new("command_step_closer"), closerToLoad = new("command_closer_to_load"), roundToTrunk = new("command_go_to_trunk"), toSeatDoor = new("command_go_to_seat"), pastSubwoofer = new("command_past_subwoofer");

    internal readonly Dictionary<ECommand, Action> actionsMap = new(64);

    /// <summary>Seconds in which his eyes get to what a press has turned them to.</summary>
    const float TurnsWithin = 1.2f;

    /// <summary>In meters: to what is farther off he finds the way himself, and with his arms full to a trunk that is farther than the other end of his car.</summary>
    const float AcrossYard = 25, AlongCar = 7;

    double turnsUntil;
    (Entity? Thing, double At)? pressedOnWay;
    double tapsUntil, leftBolts;

    /// <summary>The key that turned the last bolt is still down: the pause begins when he lets it go.</summary>
    bool holdsFromBolts;

    bool TapsOn
    {
        get
        {
            if (holdsFromBolts && (holdsFromBolts = HoldsMain)) tapsUntil = Math.Max(tapsUntil, Stage.Clock.RealSeconds + TapsAway);
            return Stage.Clock.RealSeconds < tapsUntil;
        }
    }

    (double Until, Vector3 Way) stillAtBolts;

    bool IsStillAtBolts => IsComingBack ? Building.GoesOnByHeart : Stage.Clock.RealSeconds < stillAtBolts.Until && Vector3.Dot(Eyes.GetRay().Way, stillAtBolts.Way) > SameWay;

    /// <summary>The picture still glides from the bolts to his eyes.</summary>
    [NotAuthored] public bool IsComingBack { get; private set; }

    /// <summary>Until the picture has arrived, a press waits, and is meant for what is marked already.</summary>
    public void ComeBackFromBolts() => (IsComingBack, pressedOnWay, leftBolts) = (true, null, Stage.Clock.RealSeconds);

    /// <summary>His next press belongs to the part that he has just put on, and not to the seat behind it.</summary>
    internal void ExpectTap() => tapsUntil = Stage.Clock.RealSeconds + FromHabit;

    /// <summary>The last bolt has just gone in by itself.</summary>
    internal void ExpectOnceMore() => stillAtBolts = (Stage.Clock.RealSeconds + OnceMore, Eyes.GetRay().Way);

    /// <summary>In the seat the engine has a key of its own, and its sign names that: whoever presses once too often to get in does not start it. Fingers press the sign itself.</summary>
    void OnMainKey()
    {
        if (Stage.Input.Device == InputDevice.Touch || state is not { flags.IsInCar: true, mainCommand: ECommand.ToggleEngine, mainNeed: null }) OnMainCommandInput();
    }

    public void OnMainCommandInput()
    {
        if (IsComingBack)
        {
            // Whoever still taps away at the last bolt wants nothing else.
            if (!Building.GoesOnByHeart && Stage.Clock.RealSeconds - leftBolts > TapsAway) pressedOnWay = (state.entLookAt, Stage.Clock.RealSeconds);
            return;
        }
        Eyes.GoBackToPicture(isMain: true);
        if (TapsOn) tapsUntil = Math.Max(tapsUntil, Stage.Clock.RealSeconds + TapsAway);
        if (state is { mainCommand: ECommand.None, isTooFar: false } && Eyes.TurnToPlace())
        {
            turnsUntil = Stage.Clock.Seconds + TurnsWithin;
            return;
        }
        turnsUntil = 0;
        if (state is { mainCommand: ECommand.None, otherCommand: ECommand.None, mainNeed: null, isTooFar: false } && !TapsOn && Eyes.GoToMarked()) return;
        if (state is { mainCommand: ECommand.None, isTooFar: false } && state.IsHolding(out PaintInstrument? tool)) tool.TellNothingIsWanted(state.entLookAt);
        state.wasRefused |= state.isTooFar && state.commandThere == ECommand.None || state is { mainCommand: ECommand.None, mainNeed: not null };
        if (state.commandThere != ECommand.None && GoalOfSteps is var (thing, spot)) Steps.Begin(thing, spot, state.commandThere);
        // What has to come off offers nothing else, nor does a worn part in his hands, so that either key does it.
        QueueCommand(state is { mainCommand: ECommand.None, otherCommand: ECommand.Uninstall, entLookAt: MainCarPart { IsNextToComeOff: true } } or { mainCommand: ECommand.None, otherCommand: ECommand.Drop, HeldPart.Flags.broken: true }
            ? state.otherCommand : state.mainCommand);
    }

    public void OnAltCommandInput()
    {
        if (TakesOff.IsDone) return;
        Eyes.GoBackToPicture(isMain: false);
        if (state is { otherCommand: ECommand.Uninstall, otherNeed: not null } && NextOn(state.entLookAt) is { _colliders: [var body, ..] } first)
        {
            Steps.Begin(first, body.Bounds.Center, ECommand.Uninstall);
            return;
        }
        if (state is { otherCommand: ECommand.Uninstall, otherNeed: null } && TakesOff.IsWantedFor(state.entLookAt)) return; // it has to be held
        QueueCommand(state.otherCommand);
    }

    /// <summary>A mirror is small, and its door all round it: whoever wants that off has the mirror in his hands first.</summary>
    MainCarPart? NextOn(Entity? thing) =>
        thing != null && world.workplace?.Next?.Object.GetUpwards<Entity>() is MainCarPart { IsNextToComeOff: true } next && next != thing && next.Object.IsWithin(thing.Object) ? next : null;

    /// <summary>Runs once all else of this frame is done.</summary>
    public void QueueCommand(ECommand command)
    {
        state.currentQueueCommand = command;
    }

    public void ExecuteCommand(ECommand command)
    {
        state.forceDefineCommands = true;
        Eyes.Forget();
        if (NeededFor(command) is { } need)
        {
            Refuse(command, need);
            return;
        }
        ForgetRefusal();
        if (actionsMap.TryGetValue(command, out Action? act)) act();
        else (state.entHeldMain as ICommanded ?? state.entLookAt as ICommanded)?.Do(command, this);
    }

    void Arrive()
    {
        (IsComingBack, tapsUntil, holdsFromBolts) = (false, Stage.Clock.RealSeconds + TapsAway, HoldsMain);
        if (Building.GoesOnByHeart) ExpectOnceMore();
        // Who holds the key down means the bolts that he has just left.
        if (!DoMove || !DoRaycast || HoldsMain || pressedOnWay is not { } pressed || Stage.Clock.RealSeconds - pressed.At > RemembersPress) return;
        Eyes.RayCast();
        if (state.entLookAt != pressed.Thing) return;
        DefineCommands();
        // He may have pressed once too often for the last bolt: only what is easily undone.
        if (state.mainCommand is ECommand.None or ECommand.Grab or ECommand.Install or ECommand.EnterScrewing) OnMainCommandInput();
    }

    // Each subject brings its own commands. Things that are used bring theirs themselves.
    void AddCommandsToMap()
    {
        actionsMap[ECommand.Use] = CommandUse;
        actionsMap[ECommand.UseOther] = CommandUseOther;
        Hands.AddHandCommands();
        Building.AddBuildingCommands();
        AddCarCommands();
        actionsMap[ECommand.RemoveDrainageCap] = Belt.CommandRemoveDrainageCap;
        AddRoomCommands();
        Seat.AddDrivingCommands();
    }

    bool ShallDefineCommands() => state.lookAtDirty || state.heldItemDirty || state.lookDistanceDirty || state.forceDefineCommands;

    internal void DefineCommands()
    {
        CommandFacts facts = CommandFacts.Of(this, state.entLookAt, state.DistanceToCastedObject);
        Offer? main = state.mainOffer, other = state.otherOffer;
        CommandRule rule = RuleFor(state.entLookAt.IsAlive() ? state.entLookAt : null, facts, out state.mainOffer, out state.otherOffer);
        if (rule is { Main: not ECommand.Use, Other: ECommand.Drop } && state.IsHolding(out Tool? unready) && unready.NeededFirst is { } first) (rule, state.otherOffer) = (rule with { Other = ECommand.UseOther }, first);
        if (state.flags.IsInCar) rule = WithDriving(rule);
        rule = KindToCars(rule);
        if (rule.Other == ECommand.Uninstall && state.entLookAt is MainCarPart { Door.doorType: EDoorType.Trunk or EDoorType.FuelCap } && car is { State.engineRunning: true }) rule = rule with { Other = ECommand.None };
        bool seesOther = !state.flags.IsInCar && SeesSomethingElse();
        if (rule.Main == ECommand.None && !seesOther && !SeesBelowLid() && (state.flags.CanEnterCar || mayGetInBesides) && LooksAt(car!) && MayMeanSeat(car!)) rule = rule with { Main = ECommand.SitIntoCar };
        // Whoever rides along sits behind every door; there is time to talk on the way.
        if (rule.Main == ECommand.TalkWithNpc && state is { flags.CanEnterCar: true, entLookAt: NpcController { npcState.Flags.IsInCar: true } }) rule = new CommandRule { Main = ECommand.SitIntoCar, Other = reachesRunningKey ? ECommand.None : ECommand.TalkWithNpc };
        // What sits beside him there rides on, and out on the road he turns the radio on from his seat.
        if (state.flags.CanEnterCar && (rule.Main == ECommand.Grab ? RidesOn(state.entLookAt) && StandsAtSeat(car!) : rule.Main == ECommand.MusicControls && !car!.State.isInsideGarage)) rule = new CommandRule { Main = ECommand.SitIntoCar, Other = rule.Main };
        rule = WithSeat(rule, state.entLookAt);
        // Beside his seat he wants to drive: for the hood or the next door he takes a step to that. At home he looks after the engine.
        if (state.flags.CanEnterCar && rule.Main == ECommand.OpenClose && state.entLookAt is MainCarPart { Door: { doorType: not EDoorType.FuelCap } beside } && beside != car!.Doors.DriverDoor && !(car.State.isInsideGarage && beside == car.Doors.hood) && IsReady(car) && StandsAtSeat(car)) rule = rule with { Main = ECommand.SitIntoCar, Other = ECommand.OpenClose };
        // Nothing of a running car can be handled, so whoever got out in a hurry needs no second way to his seat. Where he can get in, he also reaches the key.
        if ((reachesRunningKey || rule.Main == ECommand.SitIntoCar && car is { State.engineRunning: true }) && !seesOther) rule = rule.Main == ECommand.None && !state.flags.CanEnterCar && (!state.HoldsSomething() || state.HeldPart == null && car!.State.isInsideGarage) ? rule with { Main = ECommand.ToggleEngine } : rule.Other == ECommand.None ? rule with { Other = ECommand.ToggleEngine } : rule;

        // Whoever comes with a polisher does not want the door to open before it.
        bool isToolTooFar = state.entLookAt.IsAlive() && state.IsHolding(out Tool? tool) && tool.IsTooFarFrom(state.entLookAt);
        bool isBesideWork = state.IsHolding(out PaintInstrument? atWork) && atWork.IsBesideWork(state.entLookAt);
        if ((isToolTooFar || isBesideWork) && rule.Main == ECommand.OpenClose) rule = rule with { Main = ECommand.None };

        // There the key turns him to it instead.
        bool isPastPlace = rule.Main is ECommand.OpenClose or ECommand.TalkWithNpc && Eyes.IsPastPlace(state.entLookAt);
        if (isPastPlace) rule = rule with { Main = ECommand.None };

        // No door but its own helps whoever has brought something for the trunk; that he opens from wherever he reaches it.
        DoorCarPart? seatDoor = Hands.SeatDoor;
        bool isAtSeat = seatDoor != null && state.entLookAt == seatDoor && Hands.AwayFrom(seatDoor) < Intent.ToSeatDoor;
        bool isBesideTrunk = !isAtSeat && Hands.HoldsLuggage && car is { trunk: not null } && (state.entLookAt is CarBase or CarTrunk || state.entLookAt is MainCarPart { Flags.IsInstalled: true } || state.entLookAt == null && (Eyes.SeesFromAfar(car) || ComesTo(car)))
            && (seatDoor != null && !car.trunk.room.Enabled || !car.trunk.IsLoadedFrom(Transform.Position) && (car.trunk.room.Enabled || state.entLookAt != car.Doors.TrunkDoor));
        if (isAtSeat || isBesideTrunk) rule = rule with { Main = isAtSeat ? ECommand.PutIntoTrunk : ECommand.None };

        Need? beforeFitting = state.entLookAt is CarPartGhost ? Building.NeededToFit() : Building.NeededBeforeHeld() ?? (state.entHeldMain as ICarried)?.NeededFirst(this) ?? (state.entLookAt as GenericItemSlot)?.Asks;
        // What has to come off offers nothing else, such as the door of a mirror.
        bool comesOff = state.entLookAt is MainCarPart { IsNextToComeOff: true };
        if (comesOff && rule is { Main: ECommand.OpenClose, Other: ECommand.Uninstall }) rule = rule with { Main = ECommand.None };
        state.isTooFar = rule.Main == ECommand.None && !isBesideWork && !isPastPlace && !(comesOff && rule.Other != ECommand.None) && !(state.entLookAt is CarPartGhost && beforeFitting != null) && !state.flags.IsInCar && state.entLookAt.IsAlive() && (isToolTooFar || IsOfUse(state.entLookAt, 0, mainOnly: !comesOff) && (state.entLookAt as Usable)?.NeededFor(this) == null);
        state.wayThere = !state.isTooFar ? null : state is { entLookAt: CarPartGhost, HeldPart: { } brought } && Eyes.WayRound(brought, state.lastRay.From, PastItsEnds) is { } round ? round : stepCloser;
        if (isBesideTrunk) (state.isTooFar, state.wayThere) = (true, seatDoor != null ? Hands.StandsBefore(seatDoor) ? closerToLoad : car!.trunk!.HasNoLuggage ? pastSubwoofer : toSeatDoor : car!.trunk!.isOpenBed || car.trunk.IsBehind(Transform.Position) ? closerToLoad : roundToTrunk);
        state.commandThere = CommandThere(isToolTooFar, out state.offerThere);
        if (rule.Main == ECommand.EnterScrewing && Building.IsAtWorkOn(state.entLookAt)) rule = rule with { Main = ECommand.None };
        if (TapsOn && rule.Main is ECommand.OpenClose or ECommand.SitIntoCar || rule.Main == ECommand.Grab && IsStillAtBolts) rule = rule with { Main = ECommand.None };
        (state.mainNeed, state.otherNeed) = (rule.Main == ECommand.None ? beforeFitting : NeededFor(rule.Main), NeededFor(rule.Other));
        if (state.mainNeed is { Part: not "" and var missing }) assembler?.Sequence.GoFor(missing);
        ECommand wish = state.isTooFar ? ECommand.None : Steps.TakeWish(state.entLookAt, rule.Main, rule.Other);
        state.commandsDirty |= facts.Kind != state.lookAtDoorType || rule.Main != state.mainCommand || rule.Other != state.otherCommand || main != state.mainOffer || other != state.otherOffer;
        (state.lookAtDoorType, state.mainCommand, state.otherCommand) = (facts.Kind, rule.Main, rule.Other);
        Eyes.Outline(DoRaycast && (state.IsOffered || state.isTooFar || state.entLookAt is CarPartGhost));
        // The press that has turned him to the place of what he holds also puts it there.
        if (Stage.Clock.Seconds < turnsUntil && !Head.IsTurning && state.HeldPart != null && (rule.Main == ECommand.None ? state.commandThere : rule.Main) is ECommand.Install or ECommand.OpenClose or ECommand.AttachWheelToBalancer) OnMainCommandInput();
        if (wish != ECommand.None && (wish == rule.Main ? state.mainNeed : state.otherNeed) == null) QueueCommand(wish);
    }

    bool IsLedIn => world.workplace?.LeadsToSeat == true && car is { State.hasDriverSeat: true } && !state.HoldsSomething();

    /// <summary>Whoever goes to the driver's door of a car that drives wants to get in, open or shut.</summary>
    CommandRule WithSeat(CommandRule rule, Entity? thing) =>
        rule.Main == ECommand.OpenClose && (thing as MainCarPart)?.Door is { } own && own == car?.Doors.DriverDoor
        && (IsLedIn || !WorldState.WorksForCustomer && !state.HoldsSomething() && car is { State.hasDriverSeat: true, Assembler.CanDrive: true } && (own.Flags.isOpen || !WorksAt(own)))
            ? rule with { Main = ECommand.SitIntoCar, Other = ECommand.OpenClose }
            : rule.Main == ECommand.None && LooksIntoCabin(thing) ? rule with { Main = ECommand.SitIntoCar } : rule;

    /// <summary>Out on the road whoever only sees the wheel or a seat wants to get in as well.</summary>
    bool LooksIntoCabin(Entity? thing) =>
        car is { State: { isInsideGarage: false, hasDriverSeat: true }, Assembler: { CanDrive: true } own } && !WorldState.WorksForCustomer && !state.HoldsSomething()
        && thing is MainCarPart { Flags.IsInstalled: true } part && own.Container.partsConfig.inCabin.Contains(part.PlaceID);

    /// <summary>What the main button does after a few steps, also round his car; none behind a post, where he has to find the way himself.</summary>
    ECommand CommandThere(bool isToolTooFar, out Offer? offer)
    {
        offer = null;
        if (state.wayThere is not { } way || isToolTooFar || GoalOfSteps is not var (thing, spot) || !Steps.IsFree(thing)) return ECommand.None;
        if (IsForLuggage(way)) return (spot - Transform.Position).XZDistance2() < AlongCar * AlongCar && !Eyes.IsBehindWall(spot) ? ECommand.PutIntoTrunk : ECommand.None;
        if (way == HiddenPlace.roundPost) return ECommand.None;
        ECommand command = FirstCommandAt(thing, out offer);
        return NeededFor(command) != null || TapsOn && command == ECommand.OpenClose || command == ECommand.Grab && IsStillAtBolts ? ECommand.None : command;
    }

    ECommand FirstCommandAt(Entity thing, out Offer? offer) => WithSeat(KindToCars(RuleFor(thing, CommandFacts.Of(this, thing, 0), out offer, out _)), thing).Main;

    /// <summary>Across the room, and there he does what the first button would, if there is anything to do.</summary>
    internal void GoTo(Entity thing, Vector3 spot)
    {
        if (Vector3.Distance(spot, Transform.Position) < AcrossYard) Steps.Begin(thing, spot, FirstCommandAt(thing, out _));
        else Head.TurnTo(spot);
    }

    static bool IsForLuggage(Need? way) => way == closerToLoad || way == roundToTrunk || way == toSeatDoor || way == pastSubwoofer;

    /// <summary>Luggage goes to the trunk or onto a seat, wherever he looks, and a part for the cabin first to the shut door on his side.</summary>
    (Entity Thing, Vector3 Spot)? GoalOfSteps =>
        !IsForLuggage(state.wayThere) ? state.HeldPart is { } held && car?.Doors.DoorTo(held.PlaceID, Transform.Position, out _) is { Flags: { IsInstalled: true, isOpen: false } } way ? (way, way.heldPart.GetWorldInstalledAimPosition())
            : state.entLookAt.IsAlive() ? (state.entLookAt, state.LastObjectRaycastHit.Point) : null
        : Hands.SeatDoor is { } door ? (door, door.heldPart.GetWorldInstalledAimPosition())
        : car is not { trunk: { } trunk } ? null
        : (trunk.room.Enabled || car.Doors.TrunkDoor is not { } lid ? trunk : lid, trunk.NearestOpening(Transform.Position));

    /// <summary>What is marked beside his car, or far from its seat, is what he means, though he may have to step closer.</summary>
    bool SeesSomethingElse() => state.entLookAt.IsAlive() && IsOfUse(state.entLookAt, 0) && state.entLookAt switch
    {
        CarBase or CarTrunk or NpcController { npcState.Flags.IsInCar: true } => false,
        MainCarPart { Flags.IsInstalled: true } => !IsLedIn && !mayGetInBesides && !IsReady(car!) && car is { State: { engineRunning: false, isInsideGarage: true }, Seats.seats: [{ seat: var driver }, ..] } && (driver.Position - state.LastObjectRaycastHit.Point).XZDistance2() > RoundSeat * RoundSeat,
        _ => true,
    };

    /// <summary>Whoever still builds a car tightens and fits with that key, and gets in only where he looks at the seat.</summary>
    bool MayMeanSeat(CarView view) => !view.State.isInsideGarage || view.Assembler is not { CanDrive: false } || state.entLookAt is MainCarPart { Flags.IsInstalled: true } seen && seen.PlaceID == assembler?.Container.partsConfig.driverSeatId;

    /// <summary>He has raised the car, or taken everything off that door, and may want to take it off as well.</summary>
    bool WorksAt(DoorCarPart door) => car!.IsLifted || assembler?.Rules.FindInstalledOn(door.ID) == null;

    /// <summary>Nobody gets in through the engine, also if that is all that is left to do.</summary>
    bool SeesBelowLid() => state.entLookAt is MainCarPart { Flags.IsInstalled: true } part && car?.Doors.LidOver(part.PlaceID) != null;

    /// <summary>It lies on a seat, and nobody waits for what is in the car.</summary>
    internal bool RidesOn(Entity? thing) =>
        car?.trunk is { } trunk && thing.IsAlive() && thing.Object.Parent == trunk.Object && trunk.IsOnSeat(thing.Transform) && !(world.errands?.Next is { } goal && goal.Object.IsAlive() && goal.Object.IsWithin(trunk.Object));

    /// <summary>On the side where the driver gets in, and no farther before or behind him than his door reaches.</summary>
    internal bool StandsAtSeat(CarView view, float reach = RoundSeat)
    {
        if (view.Seats.seats is not [{ seat: var driver }, ..]) return false;
        Vector3 seat = view.Transform.PointToLocal(driver.Position), place = view.Transform.PointToLocal(Transform.Position);
        return place.X * seat.X > 0 && MathF.Abs(place.X) > MathF.Abs(seat.X) && MathF.Abs(place.Z - seat.Z) < reach;
    }

    /// <summary>And not at a post before it, or at the floor beside it.</summary>
    bool LooksAt(CarView view)
    {
        bool meets = Stage.Physics.Ray(state.lastRay.From, state.lastRay.Way, config.raycastMaxDistance, new HitFilter(config.raycastBlockingMask, WithTriggers: false, Except: Object), out Hit hit);
        // Out on the road he comes with his eyes on the horizon, and that lies above the roof.
        bool isBefore = meets && (hit.Object.IsWithin(view.visibleRoot) || hit.Object.IsWithin(view.Object)) || LooksThroughWindows(view, meets ? hit.Distance : config.raycastMaxDistance);
        return isBefore && !StandsBehind(view) || !view.State.isInsideGarage && (!meets || hit.Distance > config.InteractDistance);
    }

    /// <summary>Between both sides there is nothing to see but the wall behind it.</summary>
    bool LooksThroughWindows(CarView view, float far)
    {
        if (view.protectCollider is not { Size: var size, Center: var center } room) return false;
        Vector3 from = room.Transform.PointToLocal(state.lastRay.From) - center, to = room.Transform.PointToLocal(state.lastRay.From + far * state.lastRay.Way) - center;
        if (from.X * to.X >= 0) return false;
        Vector3 middle = Vector3.Lerp(from, to, from.X / (from.X - to.X));
        // That is its lower half; the windows are above it.
        return MathF.Abs(middle.Y) < size.Y && MathF.Abs(middle.Z) < size.Z / 2;
    }

    /// <summary>There he opens its trunk or takes its bumper off, and in the gaps between those nobody gets in. At its corner he is on the way along its side.</summary>
    bool StandsBehind(CarView view) => view.protectCollider is { Size: var size } && view.Transform.PointToLocal(Transform.Position) is var place && place.Z < -size.Z / 2 && MathF.Abs(place.X) < size.X / 2;

    /// <summary>At every car the first button opens, tightens and gets in, and only the second one takes off: nobody means to walk away with a door.</summary>
    internal static CommandRule KindToCars(CommandRule rule) =>
        rule.Main == ECommand.Uninstall ? rule with { Main = rule.Other, Other = ECommand.Uninstall } : rule;

    void CommandUse()
    {
        Stage.Interface.Focus.Expect();
        if (state.IsHolding(out Tool? tool)) tool.Use(this);
        else if (state.IsHolding(out Fitting? fitting)) Hands.Fit(fitting);
        else if (state.entLookAt is GenericItemSlot { Service: not null } counter) counter.Keeper?.Invoke(this);
        else (state.entLookAt as Usable)?.Use(this);
    }

    void CommandUseOther()
    {
        if (state.IsHolding(out Tool? tool)) tool.UseOther(this);
        else (state.entLookAt as Usable)?.UseOther(this);
    }

    /// <summary>Whether a button would do something with it, from so far away.</summary>
    internal bool IsOfUse(Entity thing, float distance, bool mainOnly = false)
    {
        CommandRule rule = KindToCars(RuleFor(thing, CommandFacts.Of(this, thing, distance), out _, out _));
        return rule.Main != ECommand.None || !mainOnly && rule.Other is not (ECommand.None or ECommand.Drop);
    }

    CommandRule RuleFor(Entity? seen, CommandFacts facts, out Offer? main, out Offer? other) =>
        OfferedByThings(seen, facts.Facts, out main, out other) is { } offered ? offered
            : state.flags.IsInCar ? CommandTable.ForSeated(facts.LookedAt, facts.Facts)
            : facts.Held != EntityType.None ? CommandTable.ForHolding(facts.Held, facts.LookedAt, facts.Facts)
            : CommandTable.ForEmptyHands(facts.LookedAt, facts.Facts);

    /// <summary>What is in his hand goes before what he looks at, and a machine wants empty hands.</summary>
    CommandRule? OfferedByThings(Entity? seen, Fact facts, out Offer? main, out Offer? other)
    {
        (main, other) = (null, null);
        if (state.flags.IsInCar) return null;
        if (state.HoldsSomething())
        {
            if (state.IsHolding(out Fitting? fitting) && fitting.FitsOn(seen))
            {
                main = fitting.main;
                return new CommandRule { Main = ECommand.Use, Other = ECommand.Drop };
            }
            if (PaintInstrument.IsSwapped(state.entHeldMain, seen) && (facts & Fact.Near) != 0) return new CommandRule { Main = ECommand.Grab, Other = ECommand.Drop };
            if (!state.IsHolding(out Tool? tool) || !tool.CanUseOn(seen)) return null;
            (main, other) = (tool.MainFor(seen), tool.OtherFor(seen));
            return new CommandRule { Main = ECommand.Use, Other = other != null ? ECommand.UseOther : tool.CanPutDown ? ECommand.Drop : ECommand.None };
        }
        if ((facts & Fact.Near) == 0) return null;
        if (seen is GenericItemSlot { isOccupied: false, Service: { } service })
        {
            main = service;
            return new CommandRule { Main = ECommand.Use };
        }
        if (seen is not Usable thing) return null;
        (main, other) = (thing.MainNow, thing.OtherNow);
        return new CommandRule { Main = main == null ? ECommand.None : ECommand.Use, Other = other == null ? ECommand.None : ECommand.UseOther };
    }

    /// <summary>The key is in reach, wherever he looks, and so is the way out while the car stands.</summary>
    CommandRule WithDriving(CommandRule rule)
    {
        if (car is not { } view) return rule;
        if (view.State.engineRunning) return rule;
        if (rule.Main == ECommand.None && state.flags.isDriver) rule = rule with { Main = ECommand.ToggleEngine };
        return rule.Other == ECommand.None ? rule with { Other = ECommand.ExitCar } : rule;
    }
}
