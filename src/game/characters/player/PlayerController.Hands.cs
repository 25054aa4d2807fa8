/*
 * Keeps track of what the player holds and carries out grabbing, dropping and slotting it.
 * Commands start from state.entLookAt or state.entHeldMain and branch on the entity's type: car
 * parts, things that handle their own carrying through ICarried, and plain props each take their
 * own path. Pickups end by recording the held entity, releases by SetHoldNothing, and both mark
 * heldItemDirty. Since releasing clears entHeldMain, methods that still need the entity copy it to
 * a local first.
 */
namespace Kestrum;

public sealed partial class PlayerController
{
    const float OnSlotSeconds = 0.25f, DropAbove = 0.25f;

    /// <summary>
    /// Moves the picked-up part towards partsPoint; stopped on release so that it no longer pulls
    /// at a part that has left the hands.
    /// </summary>
    Routine? snapRoutine;

    public void SetHeldEntityMain(Entity entity)
    {
        state.entHeldMain = entity;
        state.heldItemDirty = true;
    }

    public void SetHoldNothing()
    {
        (state.entHeldMain, state.entHeldAlt) = (null, null);
        state.heldItemDirty = true;
        HideAccessorySockets();
        // In the car LetGo is skipped, though the idle animation still plays.
        if (!state.flags.IsInCar) animator?.LetGo();
        animator?.PlayIdle();
    }

    public void PickupProp(Entity entity, PlaceableProp prop)
    {
        prop.PickUpAnimated(holdingPoint);
        world.asmSounds?.PlayCarPartDetached();
        SetHeldEntityMain(entity);
        animator?.PlayGrabToIdle(prop);
    }

    public void PickupCarPart(MainCarPart part)
    {
        // Has to come before the new part is recorded, since it stops the previous snap and
        // empties the hands.
        SetHeldPartNull();
        part.PickedUp();
        SetHeldEntityMain(part);
        animator?.PlayHoldCarPart(part, partsPoint);
        snapRoutine = part.StartRoutine(part.heldPart.PickUpByPlayerAnimated(partsPoint));
    }

    /// <summary>
    /// Empties the hands only if they hold a car part, and returns that part, or null otherwise.
    /// The part itself is not moved; throwing it is up to the caller.
    /// </summary>
    public MainCarPart? SetHeldPartNull()
    {
        snapRoutine?.Stop();
        if (state.HeldPart is not { } part) return null;
        fitHelp?.Clear();
        SetHoldNothing();
        return part;
    }

    public void ThrowHeldCarPart(float throwPower)
    {
        if (SetHeldPartNull() is not { } part || !part.IsAlive()) return;
        // When DropRoom.MakeFor returns false the part is released with zero throw instead of
        // being flung ahead.
        part.Throw(DropRoom.MakeFor(part, Transform) ? GetPartThrowDir() * throwPower : Vector3.Zero);
        Landing.Await(part.Object);
    }

    /// <summary>Before somebody else needs the part.</summary>
    public MainCarPart? ForceDropCarPart()
    {
        // Read before the throw, which clears the held part.
        MainCarPart? part = state.HeldPart;
        if (part != null) ThrowHeldCarPart(config.ThrowPower);
        return part;
    }

    public void ForceDropEverythingInHands(Transform? dropNearPoint)
    {
        if (!state.HoldsSomething()) return;
        Entity held = state.entHeldMain!;
        CommandDrop();
        // Comes after the drop, so the prop ends 0.25 above the given point wherever the drop had
        // sent it.
        if (dropNearPoint != null && held.Object.Get<PlaceableProp>() is { } prop) prop.WarpTo(dropNearPoint.Position + Vector3.UnitY * DropAbove);
        // CommandDrop returns early when an ICarried refuses PutDown; this empties the hands in
        // that case too.
        SetHoldNothing();
    }

    /// <summary>Ahead and a little up.</summary>
    public Vector3 GetPartThrowDir() =>
        Vector3.Transform(Transform.Forward, Quaternion.CreateFromAxisAngle(Transform.Right, -config.ThrowAngle * MathF.PI / 180));

    void AddHandCommands()
    {
        actionsMap[ECommand.Grab] = CommandGrab;
        actionsMap[ECommand.Drop] = CommandDrop;
        actionsMap[ECommand.PutItemToSlot] = CommandPutIntoSlot;
        actionsMap[ECommand.InstallFuelGun] = CommandInstallFuelGun;
        actionsMap[ECommand.UninstallFuelgun] = CommandUninstallFuelGun;
    }

    void CommandGrab()
    {
        Entity? seen = state.entLookAt;
        // Looking at a slot means taking its content, so the slot is emptied before the check
        // below, which also covers an empty result or nothing in view.
        if (seen is GenericItemSlot slot) seen = slot.RemoveEntity();
        if (!seen.IsAlive()) return;
        Grab(seen);
        world.happenings.Tell(What.PickedUp, seen.entityUID);
    }

    void Grab(Entity seen)
    {
        switch (seen)
        {
            case MainCarPart part: GrabCarPart(part); break;
            case ICarried thing: thing.TakeUp(this); break;
            default:
                // Detaches the thing from its trunk before PickupProp moves it to the hand.
                TakeOutOfTrunk(seen);
                (seen as GenericHeldProp)?.TakenBy(this);
                if (seen.Object.Get<PlaceableProp>() is { } prop) PickupProp(seen, prop);
                break;
        }
    }

    void TakeOutOfTrunk(Entity thing)
    {
        // The trunk is found through the parent, so it must be fetched before SetParent(null) cuts
        // that link. The count is then reported after the removal.
        if (thing.Object.Parent?.Get<CarTrunk>() is not { } trunk) return;
        thing.Object.Get<TrunkItem>()?.TakeFromTrunk();
        thing.Object.SetParent(null);
        world.happenings.Tell(What.PutIntoTrunk, thing.nameId, amount: trunk.CountItems(thing.nameId));
    }

    public void CommandDrop()
    {
        if (!state.HoldsSomething()) return;
        switch (state.entHeldMain)
        {
            case MainCarPart part:
                // Told while the part is still held, as the throw on the next step clears the
                // hands.
                assembler?.OnResetHeldPart(part);
                ThrowHeldCarPart(config.ThrowPower);
                break;
            case ICarried thing:
                // A refusal leaves the thing in his hands, because SetHoldNothing is skipped.
                if (!thing.PutDown(this)) return;
                break;
            case GenericHeldProp thing: PutAside(thing); break;
            case { } other: other.Object.Get<PlaceableProp>()?.Throw(); break;
        }
        SetHoldNothing();
    }

    /// <summary>Onto the free place that he looks at, or to the floor.</summary>
    internal void PutAside(GenericHeldProp thing)
    {
        // An occupied slot, or one of another type, counts as no slot, and the thing is thrown.
        if (state.entLookAt is not GenericItemSlot { isOccupied: false, type: EntityType.GenericSlot } free)
        {
            thing.Throw();
            return;
        }
        thing.prop.PlaceAnimated(free.slotPos, Vector3.Zero, Vector3.Zero, OnSlotSeconds);
        free.PlaceEntity(thing);
        world.asmSounds?.PlayCarPartInstalled();
    }

    void CommandPutIntoSlot()
    {
        if (state.entLookAt is not GenericItemSlot slot || !state.HoldsSomething()) return;
        Entity held = state.entHeldMain!;
        // For a canister slot the refill shop takes over, and this method leaves the hands as they
        // are.
        if (slot.type == EntityType.CanisterSlot)
        {
            world.refillShop?.TakeFrom(this, slot);
            return;
        }
        // Without a PlaceableProp nothing changes and the entity stays held.
        if (held.Object.Get<PlaceableProp>() is not { } prop) return;
        SetHoldNothing();
        slot.PlaceItem(held, prop);
        world.asmSounds?.PlayCarPartInstalled();
        world.happenings.Tell(What.PutIntoSlot, held.nameId, slot.entityUID);
    }

    void CommandInstallFuelGun()
    {
        if (state.entLookAt is not FuelGunSlot slot || !slot.IsEmpty()) return;
        if (state.entHeldMain is FuelFunnel funnel) funnel.PutIntoSlot(slot);
        else if (state.entHeldMain is FuelGun gun) gun.PutIntoSlot(slot);
        else return;
        // Checked before the hands are emptied, since it reads entHeldMain. A gun going back to
        // its own homeSlot reports nothing, nor does a funnel.
        if (state.entHeldMain is FuelGun { homeSlot: var home } && home != slot) world.happenings.Tell(What.NozzleInserted);
        SetHoldNothing();
    }

    void CommandUninstallFuelGun()
    {
        // Works whether he looks at the slot or at the gun or funnel itself; an empty slot yields
        // null and fails the type test. Grab is called directly, so no PickedUp is told from here.
        Entity? wanted = state.entLookAt is FuelGunSlot slot ? slot.connectedEntity : state.entLookAt;
        if (wanted is FuelFunnel or FuelGun) Grab(wanted);
    }
}
