namespace Kestrum;

/// <summary>What he looks at, of all that lies behind the dot in the middle.</summary>
public sealed class PlayerEyes(PlayerController player)
{
    /// <summary>By the clock: on a slow machine each frame needs a look, or a key finds nothing that he already sees.</summary>
    internal const float SecondsBetweenLooks = 0.06f;
    const float DistanceDirtyFlagMinDistance = 0.2f;
    const float DeepestBelow = 0.25f, TimesLighter = 3;

    // How far beside the dot he may point, for each meter ahead: half as wide as a thumb on an outstretched arm, and more.
    const float ABit = 0.035f, AsWideAsAThumb = 0.07f, AsWideAsTwoFingers = 0.1f, AsWideAsAHand = 0.14f, AsWideAsBothArms = 0.3f;

    // Of things that are as near to the dot as each other he means the one that is marked for him.
    const float AsNear = 0.015f;
    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground, Layer.CarBody);

    /// <summary>From the middle of a car: so far he reaches over it from beside it, and not to its other side.</summary>
    const float OverCar = 0.4f;
    const float AStep = 1, TwoSteps = 2;

    /// <summary>Of the way to a thing: it may lie on the floor.</summary>
    const float UpToIt = 0.95f;

    // As good as not beside the dot at all.
    const float Straight = 0.002f;

    // What lies in or before a large thing is meant rather than that.
    const float SmallFirst = 0.0005f;

    // Beside somebody's chest: from a step away that is a wide angle, from three steps a narrow one. Where nothing else is to be
    // done, whoever stands before him and waves is meant.
    const float BesideChest = 0.5f, BesideWaver = 1.3f, Chest = 1.3f;

    // The cosine of 8 degrees, and half a step.
    const float SameWay = 0.99f, SamePlace = 0.5f;

    Entity? next;
    readonly List<Collider> ofNext = [];
    MainCarPart? fitted;
    Collider? fittedCollider;
    Vector3 fittedFrom, fittedWay;

    readonly Hit[] hits = new Hit[32];
    readonly OpenFrames frames = new();
    readonly Collider[] near = new Collider[192];
    readonly List<(Vector3 Spot, Vector3 Middle, float Aside, Collider Of)> beside = new(32);
    static readonly Comparison<(Vector3, Vector3, float Aside, Collider)> nearestFirst = static (a, b) => a.Aside.CompareTo(b.Aside);
    readonly List<(Hit Hit, Entity? Entity)> seen = new(12);
    bool prevCastMissed;
    float lastNotifiedDistance;

    /// <summary>From the eyes through the dot in the middle of the screen.</summary>
    public (Vector3 From, Vector3 Way) GetRay() =>
        player.IsComingBack ? (player.camera.eyes.Transform.Position, player.camera.eyes.Transform.Forward) : player.camera.fpsCamera.RayAt(player.Stage.Drawing.ScreenSize / 2);

    /// <summary>What he would mean, looking that way from there.</summary>
    internal (Hit Hit, Entity? Entity)? WhatIsAt(Vector3 from, Vector3 way)
    {
        int count = player.Stage.Physics.RayAll(from, way, player.config.raycastMaxDistance, player.config.raycastMask, hits);
        Collect(hits.AsSpan(0, frames.Sift(hits.AsSpan(0, count), from, way)));
        return FindOwnGhost(from) ?? FindNearest();
    }

    internal void RayCast()
    {
        (Vector3 from, Vector3 way) = player.state.lastRay = GetRay();
        if ((WhatHeFitted(from, way) ?? WhatIsMeantAt(from, way)) is { } seen) OnHitEntity(seen.Hit, seen.Entity!);
        else HandleMiss();
    }

    /// <summary>It may have snapped in from far beside the dot, and its bolts come next.</summary>
    internal void StayOn(MainCarPart part)
    {
        (fitted, fittedCollider) = (part, part.Object.GetInTree<Collider>(includeInactive: true));
        (fittedFrom, fittedWay) = GetRay();
    }

    /// <summary>Until it is tight, or he looks or walks elsewhere.</summary>
    (Hit Hit, Entity? Entity)? WhatHeFitted(Vector3 from, Vector3 way)
    {
        if (fitted == null) return null;
        if (fitted.IsAlive() && fittedCollider != null && PlayerBuilding.IsLoose(fitted) && player.state.HeldPart == null && Vector3.Dot(way, fittedWay) > SameWay && Vector3.DistanceSquared(from, fittedFrom) < SamePlace * SamePlace)
            return (new Hit(fittedCollider, fitted.Transform.Position, -way, Math.Min(Vector3.Distance(from, fitted.Transform.Position), player.config.InteractDistance)), fitted);
        fitted = null;
        return null;
    }

    /// <summary>The same for whoever only almost points at it.</summary>
    internal (Hit Hit, Entity? Entity)? WhatIsMeantAt(Vector3 from, Vector3 way)
    {
        (Hit Hit, Entity? Entity)? found = WhatIsAt(from, way);
        bool isOfNoUse = found is not { Entity: { } exact } || !player.IsOfUse(exact, found.Value.Hit.Distance);
        if (isOfNoUse || IsOpenToOthers(found?.Entity)) found = WhatLiesBeside(from, way, found, isOfNoUse) ?? WhereItGoes(from, way, found, isOfNoUse) ?? found;
        return WhatIsMarked(from, way, found) ?? Luggage(from, way, found) ?? DoorBeforeSeat(from, way, found) ?? OpenTrunk(from, way, found) ?? LidOfRunningCar(from, way, found) ?? WhoStandsThere(from, way, found) ?? PlaceBeforeHim(from, way, found) ?? found;
    }

    /// <summary>Among loose parts he means the one that is marked for him, also when another one half hides it.</summary>
    (Hit Hit, Entity? Entity)? WhatIsMarked(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? found)
    {
        if (player.state.flags.IsInCar || player.state.HoldsSomething() && player.state.entHeldMain is not Wrench || found is not { Entity: MainCarPart { Flags.IsInstalled: false } other }) return null;
        if (player.world.workplace?.Next is not { } goal || !goal.Object.IsAlive() || goal.Object.GetUpwards<Entity>() is not MainCarPart { Flags.IsInstalled: false } marked || marked == other) return null;
        beside.Clear();
        ofNext.Clear();
        marked.Object.GetInTree(ofNext);
        way = Vector3.Normalize(way);
        foreach (Collider one in ofNext) NoteIfBeside(one, from, way, AsNear);
        foreach ((Vector3 spot, _, _, _) in beside)
        {
            float distance = Vector3.Distance(from, spot);
            if (distance <= player.config.InteractDistance && !player.Stage.Physics.Ray(from, spot - from, distance, new HitFilter(walls, WithTriggers: false, Except: player.Object), out _)) return (new Hit(ofNext[0], spot, -way, distance), marked);
        }
        return null;
    }

    /// <summary>He who looks at this might mean what is beside it, though it is of some use itself.</summary>
    bool IsOpenToOthers(Entity? seen) => seen switch
    {
        // What he shall do next goes before furniture.
        Usable or { type: EntityType.EngineHoist } => !player.state.HoldsSomething(),
        CarTrunk => player.state.HeldPart != null,
        // Fitting what he holds goes before opening a door, with the wrench in his hand he means bolts, and a mirror comes off before its door.
        CarBase or MainCarPart { Flags.IsInstalled: true } => player.state.entHeldMain is not Wrench || seen is not DoorCarPart && !PlayerBuilding.IsLoose(seen),
        _ => false,
    };

    /// <summary>Whoever brings luggage to an open trunk means that, whether he looks at the lid, the lights or what lies in it.</summary>
    (Hit Hit, Entity? Entity)? OpenTrunk(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? found)
    {
        if (player.state.flags.IsInCar || player.state.entHeldMain is not { } held || !held.IsAlive() || held.Object.Get<TrunkItem>() == null) return null;
        if (player.car?.trunk is not { room.Enabled: true } trunk || found is { Entity: CarTrunk }) return null;
        if (found is { } seen && seen.Entity is not (CarBase or MainCarPart) && seen.Entity!.Object.Parent != trunk.Object) return null;
        float reach = player.config.InteractDistance;
        if (!trunk.IsAround(from, way, out float distance) || distance > reach || found?.Hit.Distance > reach) return null;
        return (new Hit(trunk.room, found?.Hit.Point ?? from + way * distance, -way, distance), trunk);
    }

    /// <summary>Whoever looks into an open trunk at what lies there wants it out, and not the lid shut over it.</summary>
    (Hit Hit, Entity? Entity)? Luggage(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? found)
    {
        if (player.state.flags.IsInCar || player.state.HoldsSomething() || found is { Entity: not (null or CarBase or CarTrunk or MainCarPart { Flags.IsInstalled: true }) }) return null;
        // Through the body nobody sees into it.
        if (player.car is not { trunk: { room.Enabled: true } trunk } car || trunk.Transform.PointToLocal(from).Z > trunk.room.Center.Z) return null;
        beside.Clear();
        way = Vector3.Normalize(way);
        IReadOnlyList<SceneObject> things = trunk.Object.Children;
        for (int i = 0; i < things.Count; i++)
            if (things[i].Get<TrunkItem>() != null && !trunk.IsOnSeat(things[i].Transform) && things[i].Get<Collider>() is { } box)
                NoteIfBeside(box, from, way, AsWideAsAThumb);
        if (beside.Count == 0) return null;
        beside.Sort(nearestFirst);
        (Vector3 spot, _, _, Collider thing) = beside[0];
        float distance = Vector3.Distance(from, spot);
        if (distance > player.config.InteractDistance || car.Doors.TrunkDoor?.Object.Get<MeshView>()?.IsOn(from, way, out float lid) == true && lid < distance) return null;
        return (new Hit(thing, spot, -way, distance), thing.Object.GetUpwards<Entity>());
    }

    /// <summary>The parts of a running car are all one to the eye, but its trunk can be opened.</summary>
    (Hit Hit, Entity? Entity)? LidOfRunningCar(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? found)
    {
        if (player.state.flags.IsInCar || found is { Entity: not CarBase }) return null;
        if (player.car is not { State.engineRunning: true, trunk: { } trunk, Doors.TrunkDoor: { Flags.IsInstalled: true } lid }) return null;
        if (!trunk.IsAround(from, way, out float distance) || distance > player.config.InteractDistance) return null;
        return (new Hit(trunk.room, from + way * distance, -way, distance), lid);
    }

    /// <summary>Nobody has to stare at somebody to speak to him, as long as nothing else is meant.</summary>
    (Hit Hit, Entity? Entity)? WhoStandsThere(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? found)
    {
        if (player.state.flags.IsInCar || player.state.HeldPart != null || found?.Hit.Distance <= player.config.InteractDistance) return null;
        (Hit Hit, Entity? Entity)? nearest = null;
        float straightest = 0, aside = player.IsInWorkshop || player.state.flags.CanEnterCar ? BesideChest : BesideWaver;
        foreach (NpcController npc in player.world.npcs)
        {
            if (!npc.IsAlive() || !npc.Object.ActiveInTree || !npc.CanTalk) continue;
            Vector3 toChest = npc.Transform.Position + Chest * Vector3.UnitY - from;
            float distance = toChest.Length();
            if (distance > HeroEntity.MaxDistanceToNpc) continue;
            toChest /= distance;
            float straight = Vector3.Dot(toChest, way);
            if (straight <= straightest || straight * straight < distance * distance / (distance * distance + aside * aside) || WhatIsAt(from, toChest) is not { } seen || seen.Entity != npc) continue;
            (nearest, straightest) = (seen, straight);
        }
        return nearest;
    }

    /// <summary>Whoever points almost at a thing means it, and so does he who brings a part almost to its place, or the wrench to loose bolts.</summary>
    (Hit Hit, Entity? Entity)? WhatLiesBeside(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? seen, bool isOfNoUse)
    {
        if (player.state.flags.IsInCar || player.state.entHeldMain is Tool) return null;
        way = Vector3.Normalize(way);
        next = player.world.workplace?.Next is { } goal && goal.Object.IsAlive() ? goal.Object.GetUpwards<Entity>() : null;
        beside.Clear();
        // He brings a part with both arms; but who looks at a thing means it, if nothing that he shall do next is really close.
        if (player.state.HeldPart is { } held && held.ghost.Object.ActiveInTree)
            foreach (Collider place in held.ghost.colliders)
                NoteIfBeside(place, from, way, isOfNoUse || Carries(seen?.Entity, held) ? AsWideAsBothArms : AsWideAsAHand);
        if (isOfNoUse && next != null)
        {
            ofNext.Clear();
            next.Object.GetInTree(ofNext);
            foreach (Collider one in ofNext) NoteIfBeside(one, from, way, AsWideAsAHand);
        }
        float width = isOfNoUse ? AsWideAsTwoFingers : seen?.Entity is CarBase or CarPart ? AsWideAsAThumb : ABit;
        // Where things lie far apart, nobody has to look down at what lies before his feet.
        bool isAlone = isOfNoUse && !player.state.HoldsSomething() && !player.IsInWorkshop;
        float reach = player.config.raycastMaxDistance, wide = 2 * (isAlone ? AsWideAsBothArms * (player.config.InteractDistance + AStep) : width * reach);
        int count = player.Stage.Physics.OverlapBox(from + way * (reach / 2), new Vector3(wide, wide, reach), way.LookRotation(), player.config.raycastMask, near);
        foreach (Collider collider in near.AsSpan(0, count)) NoteIfBeside(collider, from, way, width, isAlone);
        beside.Sort(nearestFirst);

        // A part with cables fills little of the room that it takes, and is found in the middle of that.
        float deepest = player.state.HeldPart != null ? 1.5f : 0.5f;
        foreach ((Vector3 spot, Vector3 middle, float aside, Collider thing) in beside)
        {
            // At its very edge one looks past it.
            for (float inward = 0.05f; inward < deepest; inward *= 3)
                if (WhatIsAt(from, Vector3.Lerp(spot, middle, MathF.Min(inward, 1)) - from) is { Entity: { } near } found && IsMeant(near, found.Hit, seen, isOfNoUse)) return found;
            if (isOfNoUse && aside < Straight && WhatHeLooksThrough(thing, from, way, spot) is { } framed) return framed;
        }
        if (!isOfNoUse) return null;
        foreach ((Vector3 spot, _, _, Collider thing) in beside)
            if (WhatHeLooksThrough(thing, from, way, spot) is { } framed)
                return framed;
        return WhatHeTightens(from, way);
    }

    /// <summary>The empty middle of a bumper or of a wheel arch is as good as its edge.</summary>
    (Hit Hit, Entity? Entity)? WhatHeLooksThrough(Collider thing, Vector3 from, Vector3 way, Vector3 spot)
    {
        float distance = Vector3.Distance(from, spot);
        var hit = new Hit(thing, spot, -way, distance);
        if (thing.Object.GetUpwards<Entity>() is not MainCarPart { Flags.IsInstalled: false } part || !IsMeant(part, hit, null, isOfNoUse: true)) return null;
        return player.Stage.Physics.Ray(from, spot - from, distance * UpToIt, new HitFilter(walls, WithTriggers: false, Except: player.Object), out _) ? null : (hit, part);
    }

    /// <summary>Between the feet of a spoiler or inside the ring of a bumper he points at nothing of it, and still means it.</summary>
    (Hit Hit, Entity? Entity)? WhereItGoes(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? seen, bool isOfNoUse)
    {
        if (player.state.flags.IsInCar || player.state.HeldPart is not { } held || !held.ghost.Object.ActiveInTree || IsShutOver(held, seen?.Entity)) return null;
        beside.Clear();
        way = Vector3.Normalize(way);
        foreach (Collider place in held.ghost.colliders) NoteIfBeside(place, from, way, isOfNoUse || Carries(seen?.Entity, held) ? AsWideAsBothArms : AsWideAsAHand);
        if (beside.Count == 0) return null;
        Vector3 spot = beside[0].Spot;
        float distance = Vector3.Distance(from, spot);
        if (distance > player.config.InteractDistance || !IsGhostOf(held, held.ghost) || IsAcrossCar(held, from, spot)) return null;
        return (new Hit(held.ghost.colliders[0], spot, -way, distance), held.ghost);
    }

    /// <summary>The nearer he stands to where his part goes, or to the machine that comes next, the deeper below the dot that lies: there it is enough to face it.</summary>
    (Hit Hit, Entity? Entity)? PlaceBeforeHim(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? found)
    {
        MainCarPart? held = player.state.HeldPart;
        if (player.state.flags.IsInCar || (held == null ? player.state.HoldsSomething() : IsShutOver(held, found?.Entity))) return null;
        if (found is { Entity: { } other } && player.IsOfUse(other, found.Value.Hit.Distance)) return null;
        Entity? goal = next is Usable && player.IsOfUse(next, 0, mainOnly: true) ? next : held?.ghost;
        way.Y = 0;
        if (goal == null || way == default || !goal.Object.ActiveInTree || !player.IsOfUse(goal, 0, mainOnly: true)) return null;
        way = Vector3.Normalize(way);
        beside.Clear();
        ofNext.Clear();
        goal.Object.GetInTree(ofNext);
        foreach (Collider place in ofNext) NoteIfBeside(place, new Vector3(from.X, place.Bounds.Center.Y, from.Z), way, AsWideAsBothArms);
        foreach ((Vector3 spot, _, _, Collider place) in beside)
            if ((spot - from).XZDistance2() < TwoSteps * TwoSteps && !IsAcrossCar(held, from, spot))
                return (new Hit(place, spot, -way, Vector3.Distance(from, spot)), goal);
        return null;
    }

    /// <summary>It is a closed lid, and he brings something that goes below it.</summary>
    bool IsShutOver(MainCarPart held, Entity? seen) => seen is DoorCarPart lid && player.car?.Doors.ShutLidOver(held.PlaceID) == lid;

    /// <summary>Whoever looks through the window of the driver's closed door wants to get in, whatever lies behind it.</summary>
    (Hit Hit, Entity? Entity)? DoorBeforeSeat(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? found)
    {
        if (player.state.flags.IsInCar || player.state.HoldsSomething() || found is not { Entity: MainCarPart { Flags.IsInstalled: true } and not DoorCarPart and var behind, Hit.Distance: var distance }) return null;
        if (player.car is not { State.driverDoorOpen: false, Doors.DriverDoor: { Flags.IsInstalled: true } door } || behind == next || behind is MainCarPart { Flags.IsHinted: true } || player.IsOfUse(behind, distance, mainOnly: true)) return null;
        // A mirror hangs on it, and is not seen through its window.
        if (player.assembler?.FindConfig(behind.entityUID) is { } place && Array.IndexOf(place.ParentsIDs, door.PlaceID) >= 0 || door.Object.Get<MeshView>()?.Mesh is not { } shape) return null;
        (Vector3 eyes, Vector3 look) = (door.Transform.PointToLocal(from), door.Transform.DirectionToLocal(way));
        Vector3 one = (shape.Bounds.Min - eyes) / look, other = (shape.Bounds.Max - eyes) / look, enters = Vector3.Min(one, other), leaves = Vector3.Max(one, other);
        float before = MathF.Max(enters.X, MathF.Max(enters.Y, enters.Z));
        if (before <= 0 || before >= distance || before > MathF.Min(leaves.X, MathF.Min(leaves.Y, leaves.Z))) return null;
        return (new Hit(door._colliders[0], from + way * before, -way, before), door);
    }

    /// <summary>Whoever brings a spoiler to the lid, or a mirror to its door, wants it on there, and not that opened.</summary>
    bool Carries(Entity? seen, MainCarPart held) =>
        seen is MainCarPart carrier && player.assembler?.FindConfig(held.ID) is { } place && Array.IndexOf(place.ParentsIDs, carrier.PlaceID) >= 0;

    /// <summary>With the wrench he reaches round the edge of a car that hides it from his eyes.</summary>
    (Hit Hit, Entity? Entity)? WhatHeTightens(Vector3 from, Vector3 way)
    {
        if (player.state.entHeldMain is not Wrench && !player.Belt.HasWrenchAtBelt || player.Building.LooseOne is not { } part) return null;
        beside.Clear();
        foreach (Collider collider in part._colliders) NoteIfBeside(collider, from, way, AsWideAsBothArms);
        if (beside.Count == 0 || IsAcrossCar(part, from, beside[0].Spot)) return null;
        return (new Hit(part._colliders[0], beside[0].Spot, -way, Vector3.Distance(from, beside[0].Spot)), part);
    }

    void NoteIfBeside(Collider collider, Vector3 from, Vector3 way, float width, bool isAlone = false)
    {
        if (!collider.Enabled || collider.Object.GetUpwards<Entity>() is not { } thing || thing is CarBase or HeroEntity || thing == player.state.entHeldMain) return;
        Vector3 middle = collider.Bounds.Center, spot = middle;
        // Again and again: the nearest place on his way depends on how far the thing reaches along it.
        for (int i = 0; i < 4; i++) spot = collider.ClosestPoint(from + way * Math.Max(Vector3.Dot(spot - from, way), 0));
        float ahead = Vector3.Dot(spot - from, way), aside = Vector3.Distance(spot, from + way * ahead) / ahead;
        // From a step too far away he is told so.
        if (isAlone && ahead <= player.config.InteractDistance + AStep && thing is not (CarPart or CarTrunk)) width = AsWideAsBothArms;
        // Machines are large, and rather in the way than wanted, unless one comes next.
        else if (thing is Usable or { type: EntityType.EngineHoist } && thing != next) width = ABit;
        if (ahead <= 0 || aside > width) return;
        // He looks at the gap in its middle, and at nothing else.
        if (aside < Straight && thing is MainCarPart { Flags.IsInstalled: false }) aside -= AsWideAsBothArms;
        // What was meant a moment ago keeps that, while a hand trembles.
        if (thing == player.state.entLookAt || thing == next || thing is MainCarPart { Flags.IsHinted: true }) aside -= AsNear;
        // What he would have to walk to comes last.
        if (ahead > player.config.InteractDistance) aside += 1;
        beside.Add((spot, middle, aside + collider.Bounds.Size.Length() * SmallFirst, collider));
    }

    bool IsMeant(Entity thing, Hit hit, (Hit Hit, Entity? Entity)? seen, bool isOfNoUse)
    {
        bool isFar = hit.Distance > player.config.InteractDistance;
        if (isFar && seen != null && !isOfNoUse) return false;
        if (player.state.HeldPart is { } held && thing is CarPartGhost ghost) return IsGhostOf(held, ghost) && !IsShutOver(held, seen?.Entity);
        if (isFar && seen != null) return false;
        bool hasWrench = player.state.entHeldMain is Wrench;
        if (hasWrench && PlayerBuilding.IsLoose(thing)) return true;
        float size = hit.Collider.Bounds.Size.Length();
        if ((!player.state.HoldsSomething() || hasWrench && isOfNoUse) && thing is MainCarPart { Flags: { locked: false, IsHinted: true } } && (seen is not { Entity: CarPart } || isOfNoUse || size * 2 < seen.Value.Hit.Collider.Bounds.Size.Length())) return true;
        if (!isOfNoUse || !player.IsOfUse(thing, Math.Min(hit.Distance, player.config.InteractDistance), mainOnly: true)) return false;
        // With full hands nobody means a door or a trunk that he does not look at, and beside an open car he rather gets in than shuts it.
        return thing is GenericHeldProp or MainCarPart { Flags.IsInstalled: false } || thing is not (DoorCarPart or CarTrunk) || !player.state.HoldsSomething() && !player.state.flags.CanEnterCar;
    }

    /// <summary>Whoever carries a part sees through doors and walls where it goes; everybody else does not.</summary>
    void Collect(ReadOnlySpan<Hit> found)
    {
        seen.Clear();
        bool holdsPart = player.state.HeldPart != null;
        foreach (Hit hit in found)
        {
            Entity? entity = hit.Object.GetUpwards<Entity>();
            if (entity is FuelFunnel { slot: { } filler }) entity = filler;
            // A wheel that waits on the balancer is balanced first.
            if (entity is WheelCarPart { Flags: { IsInstalled: false, isBalanced: false } } && !player.state.HoldsSomething() && entity.Object.Parent?.GetUpwards<Usable>() is { } shaft) entity = shaft;
            if (entity == player) continue;
            if (entity != null) seen.Add((hit, entity));
            if (holdsPart || hit.Collider.IsTrigger || entity is MainCarPart { Flags.IsInstalled: false } || !player.config.raycastBlockingMask.Has(hit.Object.Layer)) continue;
            seen.Add((hit, null));
            return;
        }
    }

    (Hit Hit, Entity? Entity)? FindOwnGhost(Vector3 from)
    {
        if (player.state.HeldPart is not { } held) return null;
        foreach ((_, Entity? entity) in seen)
            if (IsShutOver(held, entity))
                return null;
        foreach ((Hit Hit, Entity? Entity) one in seen)
            if (one.Entity is CarPartGhost ghost && IsGhostOf(held, ghost))
                return IsAcrossCar(held, from, one.Hit.Point) ? (one.Hit with { Distance = one.Hit.Distance + player.config.InteractDistance }, ghost) : one;
        return null;
    }

    /// <summary>Over the open engine one reaches from fender to fender; everywhere else the roof is in the way.</summary>
    /// <param name="beyond">How far before or behind the car he may stand, in meters.</param>
    internal bool IsAcrossCar(MainCarPart? part, Vector3 from, Vector3 place, float beyond = 0)
    {
        if (part != null && player.assembler?.Container.partsConfig.belowHood.Contains(part.PlaceID) == true) return false;
        if (player.car is not { protectCollider.Size: var size } car) return false;
        (from, place) = (car.Transform.PointToLocal(from), car.Transform.PointToLocal(place));
        return MathF.Abs(from.X) > size.X / 2 && MathF.Abs(from.Z) < size.Z / 2 + beyond && from.X * place.X < 0 && MathF.Abs(place.X) > OverCar;
    }

    (Hit Hit, Entity? Entity)? FindNearest()
    {
        bool holdsPart = player.state.HeldPart != null, skipsTrunk = !holdsPart && HidesTrunk();
        foreach ((Hit Hit, Entity? Entity) one in seen)
        {
            if (!one.Entity.IsAlive()) return null;
            if (one.Entity == player.state.entHeldMain) continue;
            if (one.Entity is Usable machine && machine.FindMeantBy(player) is { } meant) return (one.Hit, meant);
            bool isThrough = one.Entity switch
            {
                CarTrunk => skipsTrunk || holdsPart && one.Hit.Distance > player.config.InteractDistance,
                FuelGunSlot => holdsPart,
                Usable thing => thing.IsSeenThrough(player.state) || thing.CatchesThings && LiesSomethingIn(one.Hit.Collider.Bounds),
                CarPart { Flags: { locked: true, polishable: false, paintable: false, isDoor: false } } => true,
                MainCarPart { Flags.IsInstalled: false } => holdsPart,
                CarPartGhost => !holdsPart,
                _ => false,
            };
            if (!isThrough) return FindBelow(one) ?? one;
        }
        return null;
    }

    /// <summary>What slid under a hood is found without lifting that.</summary>
    (Hit Hit, Entity? Entity)? FindBelow((Hit Hit, Entity? Entity) cover)
    {
        if (cover.Entity is not MainCarPart { Flags.IsInstalled: false }) return null;
        foreach ((Hit Hit, Entity? Entity) one in seen)
            if (one.Entity is GenericHeldProp or MainCarPart { Flags.IsInstalled: false } && one.Entity != player.state.entHeldMain
                && one.Entity.weight * TimesLighter < cover.Entity.weight && one.Hit.Distance - cover.Hit.Distance is > 0 and < DeepestBelow) return one;
        return null;
    }

    /// <summary>What fell onto a machine can be picked up again.</summary>
    bool LiesSomethingIn(Bounds machine)
    {
        foreach ((Hit hit, Entity? entity) in seen)
            if (entity is GenericHeldProp or MainCarPart { Flags.IsInstalled: false } && entity != player.state.entHeldMain && machine.Contains(hit.Point)) return true;
        return false;
    }

    /// <summary>A trunk is meant only through its lid, or when nothing else is in sight.</summary>
    bool HidesTrunk()
    {
        bool sawPart = false, sawCover = false;
        foreach ((_, Entity? entity) in seen)
        {
            if (entity is MainCarPart part)
            {
                sawPart = true;
                sawCover |= part.PlaceID is "trunk cover" or "hood cover";
            }
            else if (entity is not (null or FuelGunSlot or GenericItemSlot or CarTrunk or CarBase)) return true;
        }
        return sawPart && !sawCover;
    }

    void OnHitEntity(Hit hit, Entity entity)
    {
        UpdatedLookAt(entity);
        prevCastMissed = false;
        (player.state.LastRayCastedObject, player.state.LastObjectRaycastHit, player.state.DistanceToCastedObject) = (hit.Object, hit, hit.Distance);
        if (MathF.Abs(lastNotifiedDistance - hit.Distance) <= DistanceDirtyFlagMinDistance) return;
        player.state.lookDistanceDirty = true;
        lastNotifiedDistance = hit.Distance;
    }

    /// <summary>Nothing is marked for him any longer, until he looks again.</summary>
    public void LookAway() => HandleMiss();

    void HandleMiss()
    {
        if (prevCastMissed) return;
        prevCastMissed = true;
        player.state.Reset();
        player.state.DistanceToCastedObject = float.MaxValue;
        UpdatedLookAt(null);
    }

    void UpdatedLookAt(Entity? entity)
    {
        if (entity == player.state.entLookAt) return;
        player.state.lookAtDirty = true;
        if (player.state.entLookAt.IsAlive()) SetHighlight(player.state.entLookAt, false);
        player.state.entLookAt = entity;
        if (entity != null && !player.state.flags.IsInCar) SetHighlight(entity, true);
    }

    void SetHighlight(Entity entity, bool on)
    {
        on &= !player.world.Data.gpd.disableOutlines;
        if (entity is MainCarPart part)
        {
            // Whoever works on a surface wants to see that.
            if (on && player.state.entHeldMain is not PaintInstrument) part.HoverOn();
            else part.HoverOff();
        }
        else if (on) entity.OnLookedAt();
        else entity.OnLookedAway();
    }

    internal static bool IsGhostOf(MainCarPart held, CarPartGhost ghost) =>
        !held.Flags.broken && (ghost.originalCarPart == held || ghost.originalCarPart.ID == held.ID && ghost.originalCarPart.PlaceID == held.PlaceID);
}
