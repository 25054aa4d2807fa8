/*
 * Keeps what the player holds in player.state.entHeldMain and moves things between the world, his
 * hands and their places. The methods put into the actions map read what he looks at and holds
 * from that state; a grab goes through Grab, which sorts by kind of thing, and ends in
 * SetHeldEntityMain, while letting go ends in SetHoldNothing. Both raise heldItemDirty, so that
 * the controller works out the button commands anew in a late frame. A car part also has a running
 * routine that brings it to the hand, and SetHeldPartNull has to stop that before the part goes
 * elsewhere.
 */
namespace Kestrum;

/// <summary>What he holds, and how it comes there and away again. Machines and tools say themselves what is special about them.</summary>
public sealed class PlayerHands(PlayerController player)
{
    /// <summary>
    /// The second is in meters above the point where a thing is set down; the third is in meters
    /// over the floor, the farthest he may be from a door in StandsBefore.
    /// </summary>
    const float OnSlotSeconds = 0.25f, DropAbove = 0.25f, BeforeDoor = 4.5f;

    /// <summary>In meters: so far a part gives before its last bolt is out.</summary>
    const float ComesLoose = 0.05f;

    /// <summary>In meters, over his feet.</summary>
    const float Knees = 0.5f;

    /// <summary>
    /// The TakeUp of the latest car part. It may still be moving the part when he lets go, so
    /// SetHeldPartNull stops it.
    /// </summary>
    Routine? snapRoutine;

    /// <summary>In kilograms and metres: of what is so light, and lies so near to each other, he takes all under one arm.</summary>
    const float Light = 2, OneArm = 16;

    const float BundleSeconds = 0.3f;
    /// <summary>
    /// Both are multiplied by the count of things taken along: the second extra one sits at (-0.11,
    /// 0.04, 0.06) and is turned by (0, 80, 10), so no two lie in the same spot.
    /// </summary>
    static readonly Vector3 besideEachOther = new(-0.055f, 0.02f, 0.03f), fanned = new(0, 40, 5);

    /// <summary>Something that rides in trunks.</summary>
    internal bool HoldsLuggage => player.state.entHeldMain is { } held && held.IsAlive() && held.Object.Get<TrunkItem>() != null;

    /// <summary>Found out once for each thing that he takes: until he puts it down, nothing else is loaded.</summary>
    readonly List<DoorCarPart> seatDoors = [];
    /// <summary>
    /// The trunk for which seatDoors was filled. Null, as after each new thing in the hand, makes
    /// SeatDoor search again.
    /// </summary>
    CarTrunk? askedTrunk;

    /// <summary>The trunk is full: by this door, the nearest one to a free seat, his luggage comes along all the same.</summary>
    internal DoorCarPart? SeatDoor
    {
        get
        {
            // Null without luggage, a car or a trunk. The list of doors is kept, but the distances
            // are measured at each call, since he walks about meanwhile; with no door in the list
            // the result is null too.
            if (!HoldsLuggage || player.car is not { trunk: { } trunk } car) return null;
            if (askedTrunk != trunk)
            {
                askedTrunk = trunk;
                seatDoors.Clear();
                foreach (CarSeat seat in trunk.SeatsFor(player.state.entHeldMain!.Object.Get<TrunkItem>()!))
                    if (car.Doors.DoorTo(seat) is { } door) MiscUtils.SafeAdd(seatDoors, door);
            }
            (DoorCarPart? nearest, float least) = (null, float.MaxValue);
            foreach (DoorCarPart door in seatDoors)
                if (AwayFrom(door) is var away && away < least) (nearest, least) = (door, away);
            return nearest;
        }
    }

    /// <summary>On its side of the car, where a few steps lead straight to it.</summary>
    internal bool StandsBefore(DoorCarPart door) =>
        AwayFrom(door) < BeforeDoor && player.car is { Transform: var car } && car.PointToLocal(player.Transform.Position).X * car.PointToLocal(door.heldPart.GetWorldInstalledAimPosition()).X > 0;

    /// <summary>In meters, over the floor.</summary>
    internal float AwayFrom(DoorCarPart door) => (door.heldPart.GetWorldInstalledAimPosition() - player.Transform.Position).XZDistance();

    /// <summary>He has stuck it onto his car; who likes can let him move it about there.</summary>
    public event Action<Entity>? Fitted;

    /// <summary>Onto the car that he builds, where he looks.</summary>
    internal void Fit(Fitting fitted)
    {
        // Fit stands last because it does the work: if it says no, he keeps the thing in his hand.
        // Listeners of Fitted hear of it only after the hand is empty.
        if (!WorldState.MayBuild || player.car is not { } car || !fitted.Fit(car, player.state)) return;
        SetHoldNothing();
        player.world.asmSounds?.PlayCarPartInstalled();
        Fitted?.Invoke(fitted);
    }

    /// <summary>It wants wires, or may be moved about.</summary>
    public event Action<MusicCarPart>? MusicPartFitted;

    internal void TellMusicPart(MusicCarPart part) => MusicPartFitted?.Invoke(part);

    /// <summary>As if he had picked it up.</summary>
    public void PutIntoHand(Entity thing)
    {
        // The old thing goes first, because dropping clears the hand and would otherwise lose the
        // new one.
        if (player.state.HoldsSomething()) CommandDrop();
        Grab(thing);
        player.state.forceDefineCommands = true;
    }

    internal void HideAccessorySockets()
    {
        player.car?.Accessories.HideNumberPlateSockets();
        player.car?.Accessories.HideToySockets();
    }

    /// <summary>Speakers go into any door that has room for them.</summary>
    internal void InstallIntoMultiSocket(MainCarPart part, MultiSocket socket)
    {
        // If there is no room, nothing has changed and the part stays in his hand.
        if (!player.assembler!.Speakers.TryInstallPartIntoMultiSocket(part, socket)) return;
        SetHeldPartNull();
        player.assembler.OnResetHeldPart(part);
        player.world.asmSounds?.PlayCarPartInstalled();
        if (part is MusicCarPart speaker) TellMusicPart(speaker);
    }

    /// <summary>
    /// Sets only the state; moving the thing and the animation are up to the caller. Without the
    /// reset of askedTrunk, SeatDoor would go on offering the doors found for the thing before.
    /// </summary>
    public void SetHeldEntityMain(Entity entity)
    {
        player.state.entHeldMain = entity;
        askedTrunk = null;
        player.state.heldItemDirty = true;
    }

    public void SetHoldNothing()
    {
        (player.state.entHeldMain, player.state.entHeldAlt) = (null, null);
        player.state.heldItemDirty = true;
        HideAccessorySockets();
        // The arms let go only outside the car, but the idle pose is played in both cases.
        if (!player.state.flags.IsInCar) player.animator?.LetGo();
        player.animator?.PlayIdle();
    }

    public void PickupProp(Entity entity, PlaceableProp prop)
    {
        if (entity is GenericHeldProp thing) thing.PickUp(player.holdingPoint);
        else prop.PickUpAnimated(player.holdingPoint);
        Hold(entity, prop);
    }

    /// <summary>It is on its way into his hand.</summary>
    internal void Hold(Entity entity, PlaceableProp prop)
    {
        SetHeldEntityMain(entity);
        player.world.asmSounds?.PlayCarPartDetached();
        player.animator?.PlayGrabToIdle(prop);
    }

    /// <param name="boltSeconds">So long its bolts still hold it.</param>
    public void PickupCarPart(MainCarPart part, float boltSeconds = 0)
    {
        // This must come before SetHeldEntityMain: it stops the routine of a part taken earlier
        // and empties the hand, and would take the new part out again if it came later.
        SetHeldPartNull();
        part.PickedUp();
        SetHeldEntityMain(part);
        player.animator?.PlayHoldCarPart(part, player.partsPoint);
        // The state names the part as held from this moment, while the routine moves it over the
        // next frames.
        snapRoutine = part.StartRoutine(TakeUp(part, boltSeconds));
    }

    /// <summary>
    /// With bolts still in, the part first creeps away from the car, and only then flies to the
    /// hand. With zero seconds or no car it flies at once.
    /// </summary>
    IEnumerator<Wait> TakeUp(MainCarPart part, float boltSeconds)
    {
        if (boltSeconds > 0 && player.car is { } car)
        {
            part.heldPart.DisableColliders();
            // A level step of 5 cm, pointing from the middle of the car to the visible middle of
            // the part, so a part on the left comes off to the left.
            Vector3 place = part.Transform.Position, outwards = ComesLoose * ((part.VisualCenter ?? part.Transform).Position - car.Transform.Position).XZPlaneNormalized();
            for (float held = 0; held < boltSeconds; held += player.Stage.Clock.FrameSeconds)
            {
                // Counted from the starting place and not added up frame by frame: with 0.5
                // seconds of bolts, after 0.25 seconds it is 2.5 cm out.
                part.Transform.Position = place + outwards * (held / boltSeconds);
                yield return Wait.Frame;
            }
            car.springs.Push(place, -part.weight);
        }
        player.world.asmSounds?.PlayCarPartDetached();
        yield return Wait.For(part.heldPart.PickUpAnimated(player.partsPoint));
    }

    /// <summary>
    /// Gives back the part that was in his hand, or null if it was none; a tool or a prop stays
    /// where it is. The routine is stopped in either case. The part itself is not moved: the caller
    /// throws or installs it.
    /// </summary>
    public MainCarPart? SetHeldPartNull()
    {
        snapRoutine?.Stop();
        if (player.state.HeldPart is not { } part) return null;
        player.Building.fitHelp?.Clear();
        SetHoldNothing();
        return part;
    }

    public void ThrowHeldCarPart(float throwPower)
    {
        if (SetHeldPartNull() is not { } part || !part.IsAlive()) return;
        // Without room before him the part gets no push at all and is only let go.
        part.Throw(DropRoom.MakeFor(part, player.Transform) ? GetPartThrowDir() * throwPower : Vector3.Zero);
        player.characterController.StepsOver = part.heldPart.rb;
        Landing.Await(part.Object);
    }

    /// <summary>Before somebody else needs the part.</summary>
    public MainCarPart? ForceDropCarPart()
    {
        MainCarPart? part = player.state.HeldPart;
        if (part != null) ThrowHeldCarPart(player.config.ThrowPower);
        return part;
    }

    public void ForceDropEverythingInHands(Transform? dropNearPoint)
    {
        if (!player.state.HoldsSomething()) return;
        Entity held = player.state.entHeldMain!;
        // The hand is empty after this, which is why the thing was noted before. A carried thing
        // may refuse to be put down and stay held; the last call here empties the hand even then.
        CommandDrop();
        if (dropNearPoint != null && held.Object.Get<PlaceableProp>() is { } prop) prop.WarpTo(dropNearPoint.Position + Vector3.UnitY * DropAbove);
        SetHoldNothing();
    }

    /// <summary>Ahead and a little up.</summary>
    public Vector3 GetPartThrowDir() =>
        Vector3.Transform(player.Transform.Forward, Quaternion.CreateFromAxisAngle(player.Transform.Right, -player.config.ThrowAngle * MathF.PI / 180));

    internal void AddHandCommands()
    {
        player.actionsMap[ECommand.Grab] = CommandGrab;
        player.actionsMap[ECommand.Drop] = CommandDrop;
        player.actionsMap[ECommand.PutItemToSlot] = CommandPutIntoSlot;
        player.actionsMap[ECommand.InstallFuelGun] = CommandInstallFuelGun;
        player.actionsMap[ECommand.UninstallFuelgun] = CommandUninstallFuelGun;
    }

    void CommandGrab()
    {
        Entity? seen = player.state.entLookAt;
        // From here on it is the thing from the slot that counts, not the slot. If nothing alive
        // comes out, the command ends before his hands are touched.
        if (seen is GenericItemSlot slot) seen = slot.RemoveEntity();
        if (!seen.IsAlive()) return;
        if (seen is GenericHeldProp thing) seen = thing.prop.TopOfStack(thing);
        player.Belt.FreeHands();
        if (player.state.IsHolding(out PaintInstrument? other))
        {
            SetHoldNothing();
            other.GoBack();
        }
        // Has to be asked before Grab, which moves the thing. With his feet at height 0, something
        // at 0.3 lies on the floor and something at 0.6 does not; a part still on the car never
        // counts, however low it sits.
        bool isOnFloor = seen is not MainCarPart { Flags.IsInstalled: true } && seen.Transform.Position.Y < player.Transform.Position.Y + Knees;
        Grab(seen);
        if (isOnFloor) player.Head.LookUp();
        player.world.happenings.Tell(What.PickedUp, seen.entityUID);
    }

    internal void Grab(Entity seen)
    {
        // The first case that fits wins, so a car part never reaches the general way below, with
        // its trunk and bundle.
        switch (seen)
        {
            case MainCarPart part: player.Building.GrabCarPart(part); break;
            case ICarried thing: thing.TakeUp(player); break;
            default:
                TakeOutOfTrunk(seen);
                (seen as GenericHeldProp)?.TakenBy(player);
                (seen as Fitting)?.ComeOff(player.car);
                // Before the pickup, while the thing still lies in its place: the others are
                // sought around that spot, and they hang on it and so travel to the hand with it.
                if (seen.weight < Light && seen.Object.Get<TrunkItem>() != null) TakeAlong(seen);
                if (seen.Object.Get<PlaceableProp>() is { } prop) PickupProp(seen, prop);
                break;
        }
    }

    /// <summary>Nobody walks three times for three umbrellas.</summary>
    void TakeAlong(Entity first)
    {
        int more = 0;
        foreach (Entity thing in player.world.props)
        {
            if (thing == first || !thing.IsAlive() || thing.nameId != first.nameId || !thing.Object.ActiveInTree || thing.Object.Get<TrunkItem>() is not { isInTrunk: false }) continue;
            // What somebody else carries is left to him, and so is what lies farther off than 16
            // meters.
            if (thing.Object.GetUpwards<NpcController>() != null || Vector3.Distance(thing.Transform.Position, first.Transform.Position) > OneArm) continue;
            more++;
            thing.Object.Get<PlaceableProp>()!.PlaceAnimated(first.Transform, besideEachOther * more, fanned * more, BundleSeconds);
        }
    }

    /// <summary>What hangs on this thing since he took them together.</summary>
    internal static IEnumerable<PlaceableProp> TakenWith(SceneObject thing) =>
        thing.Children.ToArray().Where(static other => other.Get<TrunkItem>() != null).Select(static other => other.Get<PlaceableProp>()!);

    public void TakeOutOfTrunk(Entity thing)
    {
        // Only a thing directly below the trunk counts as loaded; for others nothing happens.
        if (thing.Object.Parent?.Get<CarTrunk>() is not { } trunk) return;
        thing.Object.Get<TrunkItem>()?.TakeFromTrunk();
        thing.Object.SetParent(null);
        // Told after the thing has left, with the number of its kind that are still in the trunk.
        player.world.happenings.Tell(What.PutIntoTrunk, thing.nameId, amount: trunk.CountItems(thing.nameId));
    }

    public void CommandDrop()
    {
        if (!player.state.HoldsSomething()) return;
        switch (player.state.entHeldMain)
        {
            case MainCarPart part:
                player.assembler?.OnResetHeldPart(part);
                ThrowHeldCarPart(player.config.ThrowPower);
                break;
            case ICarried thing:
                // It may say no. Then he goes on holding it, and the clearing of the hand at the
                // end is skipped.
                if (!thing.PutDown(player)) return;
                break;
            case GenericHeldProp thing: PutAside(thing); break;
            case { } other: other.Object.Get<PlaceableProp>()?.Throw(); break;
        }
        SetHoldNothing();
    }

    /// <summary>Onto the free place that he looks at, or to the floor.</summary>
    void PutAside(GenericHeldProp thing)
    {
        // Only an empty slot of the general type takes it; before any other slot it falls to the
        // floor.
        if (player.state.entLookAt is not GenericItemSlot { isOccupied: false, type: EntityType.GenericSlot } free)
        {
            thing.Throw();
            return;
        }
        thing.prop.PlaceAnimated(free.slotPos, Vector3.Zero, Vector3.Zero, OnSlotSeconds);
        free.PlaceEntity(thing);
        player.world.asmSounds?.PlayCarPartInstalled();
    }

    void CommandPutIntoSlot()
    {
        if (player.state.entLookAt is not GenericItemSlot slot || !player.state.HoldsSomething()) return;
        Entity held = player.state.entHeldMain!;
        // Here the keeper of the slot decides what happens, also to what is in the hand; nothing
        // is cleared or told from here.
        if (slot.type == EntityType.CanisterSlot)
        {
            slot.Keeper?.Invoke(player);
            return;
        }
        if (held.Object.Get<PlaceableProp>() is not { } prop) return;
        SetHoldNothing();
        slot.PlaceItem(held, prop);
        player.world.asmSounds?.PlayCarPartInstalled();
        player.world.happenings.Tell(What.PutIntoSlot, held.nameId, slot.entityUID);
    }

    void CommandInstallFuelGun()
    {
        if (player.state.entLookAt is not FuelGunSlot slot || !slot.IsEmpty()) return;
        // At the open filler nobody has to go to the pump first.
        if (!player.state.HoldsSomething() && slot is CarFuelSlot { WaitingNozzle: FuelGun waiting }) Grab(waiting);
        if (player.state.entHeldMain is FuelFunnel funnel) funnel.PutIntoSlot(slot);
        else if (player.state.entHeldMain is FuelGun gun) gun.PutIntoSlot(slot);
        else return;
        player.world.asmSounds?.PlayNozzleInserted();
        // Putting the nozzle back into its own slot is not news. The hand must still hold it for
        // this question, so it is emptied afterwards.
        if (player.state.entHeldMain is FuelGun { homeSlot: var home } && home != slot) player.world.happenings.Tell(What.NozzleInserted);
        SetHoldNothing();
    }

    void CommandUninstallFuelGun()
    {
        // He may look at the slot or at the thing itself. An empty slot gives null, which fits
        // neither kind, and nothing is done.
        Entity? wanted = player.state.entLookAt is FuelGunSlot slot ? slot.connectedEntity : player.state.entLookAt;
        if (wanted is FuelFunnel or FuelGun) Grab(wanted);
    }
}
