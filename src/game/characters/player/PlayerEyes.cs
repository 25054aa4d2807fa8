namespace Kestrum;

/// <summary>Follows the dot in the middle of the screen, and marks what he means by it.</summary>
public sealed class PlayerEyes(PlayerController player)
{
    /// <summary>By the clock: on a slow machine each frame needs a look, or a key finds nothing that he already sees.</summary>
    internal const float SecondsBetweenLooks = 0.06f;
    const float DistanceDirtyFlagMinDistance = 0.2f;

    /// <summary>In meters: as long as the workshop.</summary>
    const float AcrossRoom = 12;

    /// <summary>The cosine of 40 degrees: so far beside the dot he has it before his eyes.</summary>
    const float InPicture = 0.77f;

    /// <summary>In meters: from there he comes with what he has found.</summary>
    const float AcrossYard = 25, AtDoors = 0.8f, Downwards = 0.6f;

    // The cosine of 8 degrees, and half a step.
    const float SameWay = 0.99f, SamePlace = 0.5f;

    // For each meter ahead: so far a hand trembles, and so far it slips while a finger goes down.
    const float Trembles = 0.006f, Slips = 0.025f;

    // Nobody reads a name faster, or presses sooner after he has; and where his hand rests for so long, it means to.
    const float SecondsToRead = 0.15f, SecondsToRest = 0.25f;
    internal const float SecondsToPress = 0.15f;

    readonly Intent intent = new(player);

    MainCarPart? fitted;
    bool isLoadedBelow;
    Collider? fittedCollider;
    Vector3 fittedFrom, fittedWay;
    Look? marked, read, inPicture;
    bool prevCastMissed, isOutlined;
    float lastNotifiedDistance;

    /// <summary>What stood below the dot, with the keys beside it, while he looked that way.</summary>
    readonly record struct Look(Entity Thing, Hit Hit, ECommand Main, ECommand Other, Vector3 From, Vector3 Way, double Since, double Until);

    double Now => player.Stage.Clock.RealSeconds;

    /// <summary>From the eyes through the dot in the middle of the screen.</summary>
    public (Vector3 From, Vector3 Way) GetRay() =>
        player.IsComingBack ? (player.camera.eyes.Transform.Position, player.camera.eyes.Transform.Forward) : player.camera.fpsCamera.RayAt(player.Stage.Drawing.ScreenSize / 2);

    /// <summary>What the dot touches, looking that way from there.</summary>
    internal (Hit Hit, Entity? Entity)? WhatIsAt(Vector3 from, Vector3 way) => intent.sight.Find(from, way);

    /// <summary>The same for whoever only almost points at it.</summary>
    internal (Hit Hit, Entity? Entity)? WhatIsMeantAt(Vector3 from, Vector3 way, bool byFinger = false) => intent.Find(from, way, isRough: !byFinger);

    /// <summary>The machine over there, for whoever looks round in the workshop and wonders what it is.</summary>
    public Usable? FindAcrossRoom()
    {
        if (player.state.entLookAt != null || player.state.flags.IsInCar || player.state.HoldsSomething() || !player.IsInWorkshop) return null;
        (Vector3 from, Vector3 way) = player.state.lastRay;
        return player.Stage.Physics.Ray(from, way, AcrossRoom, new HitFilter(player.config.raycastBlockingMask, WithTriggers: false, Except: player.Object), out Hit hit)
            && hit.Object.GetUpwards<Usable>() is { MainNow: not null } machine ? machine : null;
    }

    /// <summary>Whatever lies, stands or waits over there, out of his reach.</summary>
    internal (Entity Thing, Vector3 Spot)? FindFar(Vector3 from, Vector3 way) =>
        player.Stage.Physics.Ray(from, way, AcrossRoom, new HitFilter(player.config.raycastMask, WithTriggers: false, Except: player.Object), out Hit hit) && hit.Object.GetUpwards<Entity>() is { } thing ? (thing, hit.Point) : null;

    /// <summary>For whoever carries something to it, with his eyes on the horizon above its roof.</summary>
    internal bool SeesFromAfar(CarView car)
    {
        (Vector3 eyes, Vector3 way) = player.state.lastRay;
        if (MathF.Abs(way.Y) > Downwards) return false;
        return player.Stage.Physics.Ray(eyes with { Y = car.Transform.Position.Y + AtDoors }, Vector3.Normalize(way.XZPlane()), AcrossYard, new HitFilter(player.config.raycastBlockingMask, WithTriggers: false, Except: player.Object), out Hit hit)
            && (hit.Object.IsWithin(car.visibleRoot) || hit.Object.IsWithin(car.Object));
    }

    /// <summary>
    /// A key is heard one picture after it went down, and a finger is slower than an eye. Whoever has just turned on, or slipped
    /// while he pressed, meant what was marked until then, if that button still does the same with it.
    /// </summary>
    internal void GoBackToPicture(bool isMain)
    {
        if ((SlippedFrom() ?? inPicture) is not { } meant || meant.Thing == player.state.entLookAt || !meant.Thing.IsAlive() || !meant.Thing.Object.ActiveInTree || meant.Thing == player.state.entHeldMain) return;
        if ((isMain ? meant.Main : meant.Other) is ECommand.None or ECommand.Drop) return;
        (Entity? now, Hit hit) = (player.state.entLookAt, player.state.LastObjectRaycastHit);
        LookAt(meant.Thing, meant.Hit);
        if (now != null && (isMain ? player.state.mainCommand != meant.Main : player.state.otherCommand != meant.Other)) LookAt(now, hit);

        void LookAt(Entity entity, Hit there)
        {
            OnHitEntity(there, entity);
            player.DefineCommands();
        }
    }

    Look? SlippedFrom() => read is { } seen && Now - seen.Until < SecondsToPress && IsWithin(Slips, seen, player.state.lastRay.From, player.state.lastRay.Way) ? read : null;

    static bool IsWithin(float slip, Look seen, Vector3 from, Vector3 way) =>
        Vector3.DistanceSquared(way, seen.Way) < slip * slip && Vector3.DistanceSquared(from, seen.From) < slip * slip;

    /// <summary>By now he sees what is marked.</summary>
    internal void NotePicture() => inPicture = null;

    /// <summary>He has done something, and what he sees now may be new.</summary>
    internal void Forget() => marked = read = inPicture = null;

    internal void RayCast()
    {
        (Vector3 from, Vector3 way) = player.state.lastRay = GetRay();
        (Hit Hit, Entity? Entity)? seen = WhatHeFitted(from, way) ?? WhatIsMeantAt(from, way);
        Look? before = marked is { } last && last.Thing == player.state.entLookAt ? last with { Main = player.state.mainCommand, Other = player.state.otherCommand } : null;
        if (before is { } held && seen?.Entity != held.Thing)
        {
            if (IsHeldOn(held, from, way)) return;
            inPicture = held;
            if (Now - held.Since > SecondsToRead) read = held with { Until = Now };
        }
        if (seen is { } found) OnHitEntity(found.Hit, found.Entity!);
        else HandleMiss();
        marked = seen is { Entity: { } thing } ? new Look(thing, seen.Value.Hit, default, default, from, way, before?.Thing == thing ? before.Value.Since : Now, Now) : null;
    }

    /// <summary>At the edge between two things a trembling hand does not make it the other one in turn.</summary>
    bool IsHeldOn(Look seen, Vector3 from, Vector3 way) =>
        seen.Thing.IsAlive() && seen.Thing.Object.ActiveInTree && seen.Thing != player.state.entHeldMain && (seen.Main != ECommand.None || seen.Other is not (ECommand.None or ECommand.Drop))
        && Now - seen.Until < SecondsToRest && IsWithin(Trembles, seen, from, way);

    /// <summary>
    /// Whoever carries a part or a canister, looks past its place and presses is turned to that, or to what he has to open there first.
    /// Nothing is done with what he does not look at, and yet nobody has to aim. To where a plate goes, or a wheel first, he also walks.
    /// </summary>
    internal bool TurnToPlace()
    {
        if (PlaceOfHeld() is not var (thing, spot) || Vector3.Distance(spot, player.Transform.Position) > AcrossRoom) return false;
        if (thing != null) player.GoTo(thing, spot);
        else player.Head.TurnTo(spot);
        return true;
    }

    /// <summary>The same for whoever has his hands free for what glows before him, and points at nothing else.</summary>
    internal bool GoToMarked()
    {
        if (player.state is not { flags.IsInCar: false, entHeldMain: null or Wrench } || (player.world.workplace?.Next ?? player.world.errands?.Next) is not { } next || !next.Object.IsAlive()) return false;
        if (next.Object.GetUpwards<Entity>() is not { } thing || next.Object.GetInTree<Collider>() is not { } body || !player.IsOfUse(thing, 0)) return false;
        Vector3 spot = body.Bounds.Center;
        if (Vector3.Distance(spot, player.Transform.Position) > AcrossRoom || player.world.workplace?.SaysWhatIsNext != true && (!IsInPicture(spot) || IsBehindWall(spot))) return false;
        player.GoTo(thing, spot);
        return true;
    }

    /// <summary>Of a house, or below the ground.</summary>
    internal bool IsBehindWall(Vector3 place) => intent.sight.IsWallBefore(GetRay().From, place);

    public bool IsInPicture(Vector3 place)
    {
        (Vector3 from, Vector3 way) = GetRay();
        return Vector3.Dot(Vector3.Normalize(place - from), Vector3.Normalize(way)) > InPicture;
    }

    (Entity? Thing, Vector3 Spot)? PlaceOfHeld()
    {
        if (player.state.entHeldMain is ICarried thing) return thing.GoesTo(player) is { } goal ? (null, goal.Object.GetInTree<Collider>()?.Bounds.Center ?? goal.Transform.Position) : null;
        SceneObject? next = player.world.workplace?.Next?.Object;
        if (player.state.entHeldMain is Fitting fitting)
            return next?.GetUpwards<AccessorySocket>() is not { } socket || !fitting.FitsOn(socket) ? null
                : fitting.ShutBefore(player.car!, player.Transform.Position) is { _colliders: [var shut, ..] } door ? (door, shut.Bounds.Center) : (socket, socket.Transform.Position);
        if (player.state.HeldPart is not { Flags.broken: false } held || player.assembler?.NeededToInstall(held) != null) return null;
        return next?.GetUpwards<Usable>() is { } machine && player.IsOfUse(machine, 0, mainOnly: true) ? (machine.FindMeantBy(player) ?? machine, machine.Object.GetInTree<Collider>()!.Bounds.Center)
            : (null, LidBefore(held) is { _colliders: [var panel, ..] } ? panel.Bounds.Center : held.heldPart.GetWorldInstalledAimPosition());
    }

    /// <summary>It may have snapped in from far beside the dot, and its bolts come next. Above what he has just loaded, the lid does.</summary>
    internal void StayOn(MainCarPart part, bool isLoaded = false)
    {
        (fitted, isLoadedBelow, fittedCollider) = (part, isLoaded, part.Object.GetInTree<Collider>(includeInactive: true));
        (fittedFrom, fittedWay) = GetRay();
    }

    /// <summary>Until it is tight, or he looks or walks elsewhere.</summary>
    (Hit Hit, Entity? Entity)? WhatHeFitted(Vector3 from, Vector3 way)
    {
        if (fitted == null) return null;
        if (fitted.IsAlive() && fittedCollider != null && (isLoadedBelow || PlayerBuilding.IsLoose(fitted)) && player.state.HeldPart == null && Vector3.Dot(way, fittedWay) > SameWay && Vector3.DistanceSquared(from, fittedFrom) < SamePlace * SamePlace)
            return (new Hit(fittedCollider, fitted.Transform.Position, -way, Math.Min(Vector3.Distance(from, fitted.Transform.Position), player.config.InteractDistance)), fitted);
        fitted = null;
        return null;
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
    public void LookAway()
    {
        Forget();
        HandleMiss();
    }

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
        (player.state.entLookAt, isOutlined) = (entity, false);
        player.attention.Lingers = entity != null;
    }

    /// <summary>What glows below the dot is what the keys act on, or would from a step nearer.</summary>
    internal void Outline(bool on)
    {
        if (on == isOutlined || player.state.entLookAt is not { } entity || !entity.IsAlive() || player.state.flags.IsInCar) return;
        isOutlined = on;
        SetHighlight(entity, on);
    }

    /// <summary>It has glowed for something else meanwhile.</summary>
    internal void OutlineAgain(MainCarPart part)
    {
        if (isOutlined && part == player.state.entLookAt) SetHighlight(part, true);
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

    /// <summary>He stands with a part at its place, and looks at a door, a lid or somebody that has nothing to do with that. So he does with a plate or a toy, wherever he stands.</summary>
    internal bool IsPastPlace(Entity? seen) =>
        player.state.entHeldMain is Fitting && seen is DoorCarPart { Flags.IsInstalled: true } && PlaceOfHeld() is var (thing, _) && thing != seen
        || player.state.HeldPart is { Flags.broken: false } held && seen != null && intent.IsBesidesPlace(seen)
        && player.assembler?.NeededToInstall(held) == null && Vector3.Distance(held.heldPart.GetWorldInstalledAimPosition(), player.state.lastRay.From) < player.config.InteractDistance;

    internal Need? WayRound(MainCarPart brought, Vector3 from, float beyond) => intent.sight.Hidden.WayRound(brought, from, beyond);

    /// <summary>A post stands between him and what he puts on.</summary>
    internal Vector3? StepAside(MainCarPart fitted) => intent.sight.Hidden.StepAside(fitted, GetRay().From);

    /// <summary>What he has to open before his hands reach the place of that part.</summary>
    internal DoorCarPart? LidBefore(MainCarPart held) => intent.sight.LidBefore(held);
    internal bool IsOpenAcross(MainCarPart held) => intent.sight.IsOpenAcross(held);

    /// <summary>The same for whoever stands there, also for what is in the car already.</summary>
    internal DoorCarPart? DoorBefore(Entity thing, Vector3 eyes) => intent.sight.DoorBefore(thing, eyes);

    internal static bool IsGhostOf(MainCarPart held, CarPartGhost ghost) =>
        !held.Flags.broken && (ghost.originalCarPart == held || ghost.originalCarPart.ID == held.ID && ghost.originalCarPart.PlaceID == held.PlaceID);
}
