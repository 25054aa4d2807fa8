namespace Kestrum;

/// <summary>What the player holds and looks at, told in the words of the <see cref="CommandTable"/>.</summary>
readonly record struct CommandFacts(EntityType Held, EntityType LookedAt, Fact Facts, int Kind)
{
    public static CommandFacts Of(PlayerController player, Entity? lookedAt, float distance)
    {
        PlayerState state = player.state;
        Entity? held = state.entHeldMain.IsAlive() ? state.entHeldMain : null, seen = lookedAt.IsAlive() ? lookedAt : null;
        bool reaches = distance == 0 || seen is not CarTrunk trunk || trunk.IsLoadedFrom(player.Transform.Position);
        Fact facts = (reaches ? FactsOfDistance(distance, ReachTo(seen, player.world.walking)) : 0) | FactsOfHeld(held) | FactsOfSeen(seen, held, player);
        if (seen != null && held is ICarried thing) facts |= thing.FactsWith(seen, player);
        if (!WorldState.AssembleBlocked) facts |= Fact.ScrewingAllowed;
        if (player.Belt.HasWrenchAtBelt || seen is MainCarPart { WantsPush: true }) facts |= Fact.WrenchAtBelt;
        return new CommandFacts(held?.type ?? EntityType.None, seen?.type ?? EntityType.None, facts, KindOf(seen) ?? state.lookAtDoorType);
    }

    /// <summary>What may hang loose has to be felt.</summary>
    public static float ReachTo(Entity? thing, WalkingConfig config) => thing is MainCarPart { Checked: not null } ? config.FeelDistance : config.InteractDistance;

    static Fact FactsOfDistance(float distance, float reach) =>
        (distance <= reach ? Fact.Near : 0) | (distance < HeroEntity.MaxDistanceToNpc ? Fact.Beside : 0);

    static Fact FactsOfHeld(Entity? held)
    {
        if (held is not MainCarPart part) return 0;
        Fact facts = 0;
        // A balanced one has no business there.
        if (part.Flags is { isWheel: true, isBalanced: false }) facts |= Fact.HoldsWheel;
        if (part.PlaceID == CarAssembler.PlaceId_Nitro) facts |= Fact.HoldsNitro;
        return facts;
    }

    static Fact FactsOfSeen(Entity? seen, Entity? held, PlayerController player) => seen switch
    {
        null => 0,
        CarPartGhost ghost => Fact.Ghost | (held is MainCarPart part && PlayerEyes.IsGhostOf(part, ghost) ? Fact.OwnGhost : 0),
        MainCarPart part => FactsOfPart(part, player),
        MultiSocket => held is MainCarPart { Flags.IsMultiSocket: true } ? Fact.OpenSocket : 0,
        CarFuelSlot { connectedEntity: FuelGun } or FuelGun { currentSlot: CarFuelSlot } => Fact.CarFuelSlot | Fact.Occupied | Fact.NozzleInCar,
        CarFuelSlot slot => Fact.CarFuelSlot | (!slot.IsEmpty() ? Fact.Occupied : slot.WaitingNozzle != null ? Fact.NozzleWaits : 0),
        FuelGunSlot slot => slot.IsEmpty() ? 0 : Fact.Occupied,
        GenericItemSlot slot => slot is { isOccupied: true, IsBusy: false } && slot.placedEntity.IsAlive() ? Fact.Occupied : 0,
        FuelFunnel funnel => funnel.slot != null ? Fact.Installed : 0,
        NpcController npc => (npc.CanTalk ? Fact.Talks : 0) | (held != null && npc.CanTakeItem(held.nameId) ? Fact.TakesItem : 0),
        ICarried { IsAtWork: true } => Fact.Busy,
        _ => 0,
    };

    static Fact FactsOfPart(MainCarPart part, PlayerController player)
    {
        CarPartFlags flags = part.Flags;
        Fact facts = 0;
        if (flags.IsInstalled) facts |= Fact.Installed;
        if (flags.locked) facts |= Fact.Locked;
        if (part.Checked != null) facts |= Fact.Suspect;
        if (flags.IsInstalled || flags.IsHeld) facts |= Fact.Fixed;
        else if (!flags.locked) facts |= Fact.Loose;
        if (part is CarPartWithScrews { ScrewsCount: > 0 } && player.assembler?.IsAssembledPlaceID(part.PlaceID) == false) facts |= Fact.LooseBolts;
        // A driver looks into his mirror, and wants to turn the key.
        DoorCarPart? door = part as DoorCarPart ?? ((facts & Fact.LooseBolts) == 0 && !player.state.flags.IsInCar ? part.Door : null);
        // Whoever brings a part to his car wants it on, and reaches in through every open door. In a trunk it can ride along.
        if (door != null && (door.doorType == EDoorType.Trunk || IsOnWayOfHeld(door, player))) facts |= Fact.Door | (door is { Flags.isOpen: true, doorType: EDoorType.FuelCap } ? Fact.OpenFuelFlap : 0);
        if (part.PlaceID == CarAssembler.PlaceId_Battery) facts |= Fact.IsBattery;
        if (part.PlaceID == CarAssembler.PlaceId_MusicControls && flags.IsInstalled && (facts & Fact.LooseBolts) == 0) facts |= Fact.MusicControls;
        return facts;
    }

    /// <summary>With a canister that the car waits for, too, he means no other door.</summary>
    static bool IsOnWayOfHeld(DoorCarPart door, PlayerController player) => player.state.entHeldMain switch
    {
        MainCarPart held => IsOnWayOf(held, door, player),
        ICarried thing => thing.GoesTo(player) is not { } goal || goal == door,
        _ => true,
    };

    /// <summary>Shut before the place of what he brings, also while he still comes round the corner of the car.</summary>
    static bool IsOnWayOf(MainCarPart held, DoorCarPart lid, PlayerController player) =>
        player.Eyes.LidBefore(held) == lid || lid is { Flags: { IsInstalled: true, isOpen: false } } && player.car?.Doors.DoorTo(held.PlaceID, player.Transform.Position, out _) == lid;

    /// <summary>Which icon an opening command gets.</summary>
    static int? KindOf(Entity? seen) => seen is MainCarPart { Door: { } door } ? (int)door.doorType : null;
}
