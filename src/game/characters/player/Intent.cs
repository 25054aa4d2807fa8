namespace Kestrum;

/// <summary>What he means who looks there. Everything near the dot is measured alike, and the least wins.</summary>
/// <remarks>
/// The measure is how far beside the dot he points, for each meter ahead. To that comes how little the thing has to do with what he is at:
/// nothing for what is marked for him, a little for what stands in the way or merely lies there, and much for what he neither touches nor was asked for.
/// What he wants most is not meant either, unless it lies in the middle of the picture or a hand beside that.
/// </remarks>
sealed partial class Intent(PlayerController player)
{
    public readonly LineOfSight sight = new(player);

    // Half as wide as a thumb on an outstretched arm, and more.
    const float AsNear = 0.015f, AsWideAsAThumb = 0.07f, AsWideAsTwoFingers = 0.1f, AsWideAsAHand = 0.14f, AsWideAsTwoHands = 0.25f;

    /// <summary>So far beside the dot, too, he means what glows for him, as long as he does not point at something else: that counts for so much less than what lies there by chance.</summary>
    const float AsWideAsAnArm = 0.35f, Glows = 0.35f;

    const float Unmarked = AsWideAsAHand, Unasked = 0.3f, OpenAbove = 1.5f * Unasked, OfNoUse = 1, TooFar = 3;

    // For each meter of its size: what stands there and is large is rather in the way than wanted.
    const float Bulky = 0.03f, Large = 1.5f;

    const float NearerFirst = 0.001f, Straight = 0.002f;
    const float AStep = 1;

    /// <summary>The cosine of 25 degrees.</summary>
    const float NearlyAhead = 0.9f;

    // In meters, from the middle of somebody's chest.
    const float Shoulder = 0.25f, Arm = 0.5f, Chest = 1.3f, FaceAboveChest = 0.3f, BesidePost = 0.15f;

    /// <summary>For each meter ahead: whoever stands before somebody and has him in the middle third of the picture faces him. Whom he was sent to he faces from across the street.</summary>
    const float FaceToFace = 0.45f;

    /// <summary>In meters, before him and up to his belt.</summary>
    const float AtFeet = 2.2f;

    /// <summary>From there one sees that somebody waits, and has to read what to do about it.</summary>
    const float AcrossStreet = 7;

    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground, Layer.CarBody);
    static readonly Comparison<Candidate> leastFirst = static (a, b) => a.Measure.CompareTo(b.Measure);

    readonly List<Candidate> candidates = new(64);
    readonly List<Collider> colliders = [];
    readonly Collider[] near = new Collider[192];
    Entity? next;
    CarTrunk? unloads;
    float? inTheWay;

    /// <summary>Something glows for him, and he has his hands free for it or brings what it waits for. A door that he touches close beside that he has only met.</summary>
    bool isLed;

    /// <summary>Of what glows nothing was found, and it need not be looked for again.</summary>
    bool isHidden;

    /// <summary>He only turns his head until about that is before him, and the dot touches nothing of use.</summary>
    bool looksRoughly;

    /// <summary>He points at a part on the floor that he has to walk up to.</summary>
    bool looksAtFarPart;

    /// <param name="IsSure">He need not see it to mean it.</param>
    readonly record struct Candidate(Entity Thing, Hit Hit, float Measure, bool IsSure);

    float Reach => player.config.InteractDistance;

    /// <param name="isRough">A finger goes to the very thing, and a head only turns until that is about before it.</param>
    public (Hit Hit, Entity? Entity)? Find(Vector3 from, Vector3 way, bool isRough)
    {
        (Hit Hit, Entity? Entity)? found = FindMeant(from, way, isRough);
        // Whoever looks for a fault in a customer's car checks the door before him first, and not the seat behind its window.
        return found is { Entity: MainCarPart { Checked: not null } thing, Hit: var hit } && sight.FindDoorOfWindowBefore(thing, hit.Point) is { Checked: not null } shut ? (hit, shut) : found;
    }

    (Hit Hit, Entity? Entity)? FindMeant(Vector3 from, Vector3 way, bool isRough)
    {
        way = Vector3.Normalize(way);
        (Hit Hit, Entity? Entity)? best = sight.Find(from, way);
        if (player.state.flags.IsInCar) return best;
        if (best is { Entity: { } inner } && player.state.HeldPart == null && IsSeenFromInside(inner, way)) best = (best.Value.Hit, null);
        // The places on a counter lie side by side, and whoever points at one does not mean another, though that is a step nearer.
        if (best is { Entity: GenericItemSlot { Keeper: not null }, Hit: var place } && place.Distance <= Reach + AStep && player.state.HeldPart == null) return best;
        next = (player.world.workplace?.Next ?? player.world.errands?.Next) is { } goal && goal.Object.IsAlive() ? goal.Object.GetUpwards<Entity>() : null;
        if ((AtReceiver(from, way, best, AsWideAsAHand) ?? AtSeat(from, way, best) ?? AtTrunk(from, way, best) ?? AtDoor(from, way, best?.Entity)) is { } shut) return shut;
        if (!(best is { Entity: { } other, Hit.Distance: var away } && player.IsOfUse(other, away, mainOnly: true)) && AtReceiver(from, way, best, FaceToFace) is { } faced) return faced;
        unloads = player.state.HoldsSomething() ? null : next as CarTrunk ?? next?.Object.Parent?.Get<CarTrunk>();
        // Nobody gets in by chance who still builds.
        isLed = isRough && next != null && player.world.workplace?.LeadsToSeat != true && (player.state.entHeldMain is null or Wrench || player.state.entHeldMain is ICarried brought && brought.GoesTo(player) == next) && IsAskedFor(next);
        float least = best is { Entity: { } touched, Hit: var hit } ? MeasureTouched(touched, hit) : float.MaxValue;
        inTheWay = least <= 0 ? best!.Value.Hit.Distance : null;
        looksAtFarPart = least == TooFar && best!.Value.Entity is MainCarPart { Flags.IsInstalled: false };
        (looksRoughly, isHidden) = (isRough && least >= OfNoUse, false);
        candidates.Clear();
        AddPlaces(from, way, best?.Entity);
        if (best?.Entity is not (HeroEntity or FuelGun or FuelGunSlot)) AddFiller(from, way);
        if (least > 0) AddAround(from, way, isOpenToAll: least > Unasked, isAtNothing: least >= OfNoUse);
        AddCar(from, way, best, least);
        AddPeople(from, way, least, isAtCar: least > 0 && best?.Entity is (CarBase or MainCarPart { Flags.IsInstalled: true, Door: null }));
        if (least >= OfNoUse && !player.state.HoldsSomething()) AddAtFeet(way);
        candidates.Sort(leastFirst);
        foreach (Candidate one in candidates)
        {
            if (one.Measure >= least) break;
            if (one.IsSure && !(IsHadByHand(one.Thing) && sight.IsWallBefore(from, one.Hit.Point))) return (one.Hit, one.Thing);
            if (See(one, from) is { } seen) return seen;
        }
        return best;
    }

    static bool IsHadByHand(Entity thing) => thing is Usable or GenericHeldProp or GenericItemSlot;

    float MeasureTouched(Entity thing, Hit hit) =>
        hit.Distance > CommandFacts.ReachTo(thing, player.config) ? IsAskedFor(thing) ? Unasked : TooFar
        : IsAskedFor(thing) && !CarriesNext(thing) ? -AsNear
        : !player.IsOfUse(thing, hit.Distance) || IsBesidesPlace(thing) ? OfNoUse
        : IsOpenOverNext(thing) ? OpenAbove
        // Nobody takes a thing right through somebody who stands before it.
        : thing is HeroEntity ? -AsNear
        // Whoever aims between the worn part and the marked new one wants that.
        : thing is MainCarPart { Flags: { IsInstalled: false, broken: true } } ? AsWideAsAThumb + BulkOf(thing, hit.Collider)
        : isLed && thing is MainCarPart { Flags.IsInstalled: true } ? AsWideAsTwoFingers : BulkOf(thing, hit.Collider);

    /// <summary>A worn door glows as well, but its mirror comes off first.</summary>
    bool CarriesNext(Entity thing) => next is MainCarPart { IsNextToComeOff: true } && next != thing && next.Object.IsWithin(thing.Object);

    /// <summary>A small thing that can be carried away is never in the way.</summary>
    float BulkOf(Entity thing, Collider collider)
    {
        bool stands = thing is Usable or CarTrunk or MainCarPart { Flags.IsInstalled: true } or ICarried;
        float size = collider.Bounds.Size.Length();
        return stands && player.state.HeldPart != null ? AsWideAsAHand : stands || size > Large ? size * Bulky : 0;
    }

    /// <summary>Nobody misses a hood: whoever looks beside it rather means what is marked.</summary>
    static bool IsLarge(Collider collider) => collider.Bounds.Size.Length() > Large;

    /// <summary>Whoever comes for a trunk comes for what lies in it, one piece after the other.</summary>
    bool IsNext(Entity thing) => thing == next || unloads != null && thing.Object.Parent == unloads.Object;

    /// <summary>It is marked for him, or goes with what he holds.</summary>
    bool IsAskedFor(Entity thing) => player.state.entHeldMain switch
    {
        MainCarPart part when thing is CarPartGhost ghost => PlayerEyes.IsGhostOf(part, ghost),
        MainCarPart part when thing is not Usable => sight.IsShutOver(part, thing),
        Fitting fitting when thing is AccessorySocket => fitting.FitsOn(thing),
        null or Wrench => player.state.entHeldMain != null && PlayerBuilding.IsLoose(thing) || (IsNext(thing) || thing is MainCarPart { Flags: { locked: false, IsHinted: true } }) && (IsOpenTo(thing) || PlayerBuilding.IsLoose(thing)) && player.IsOfUse(thing, 0),
        // What he works at with it he aims at himself.
        Tool when thing is CarPart or CarBase => false,
        _ => thing == next && player.IsOfUse(thing, 0, mainOnly: true),
    };

    /// <summary>The place of what he carries, and what comes next. He brings a part with both arms, through doors and walls.</summary>
    void AddPlaces(Vector3 from, Vector3 way, Entity? touched)
    {
        MainCarPart? held = player.state.HeldPart;
        if (held != null && held.ghost.Object.ActiveInTree && PlayerEyes.IsGhostOf(held, held.ghost) && !sight.IsShutOver(held, touched))
            AddPlace(sight.MeantBy(held.ghost), held.ghost.colliders, held, from, way);
        AddPlacesOfToy(from, way, touched);
        if (next == null || !IsAskedFor(next)) return;
        colliders.Clear();
        next.Object.GetInTree(colliders);
        AddPlace(next, colliders, held, from, way);
        if (looksRoughly && isLed)
            foreach (Collider place in colliders) Add(next, place, from, way, AsWideAsAnArm, 0, reach: player.config.raycastMaxDistance, counts: Glows);
    }

    /// <summary>Whoever stands at his filler beside a pump means that, and neither the wheel below it nor his seat.</summary>
    void AddFiller(Vector3 from, Vector3 way)
    {
        if (player.car?.Tanks.fuelSlot is not { } filler || player.state.entHeldMain is { } held && held != filler.WaitingNozzle) return;
        Entity? goal = filler.WantsFlapOpen ? filler.door : filler.WaitingNozzle != null ? filler : null;
        if (goal == null) return;
        colliders.Clear();
        goal.Object.GetInTree(colliders);
        // The shell of a running car lies before both.
        foreach (Collider place in colliders) Add(goal, place, from, way, AsWideAsAHand, -2 * Unasked, isSure: player.car.State.engineRunning);
        // It sits below his eyes: he comes along that side of his car and looks over it.
        if (colliders is not [var opening, ..] || player.car.Transform is var car && car.PointToLocal(from).X / car.PointToLocal(opening.Bounds.Center).X < 1) return;
        Vector3 to = (opening.Bounds.Center - from).XZPlane();
        if (to.Length() < Reach && Vector3.Dot(to, way.XZPlane()) > NearlyAhead * to.Length() * way.XZPlane().Length())
            candidates.Add(new Candidate(goal, new Hit(opening, opening.Bounds.Center, -way, to.Length()), -Unasked, IsSure: true));
    }

    /// <summary>The roof hides the dashboard from whoever stands at an open door: there it is enough to face it. At a shut one he means that.</summary>
    void AddPlacesOfToy(Vector3 from, Vector3 way, Entity? touched)
    {
        if (player.state.entHeldMain is not ToyView || touched is DoorCarPart { Flags.isOpen: false } || player.car is not { } car) return;
        foreach (AccessorySocket socket in car.Accessories.toySocketList)
        {
            if (socket.collider is not { Enabled: true } place) continue;
            colliders.Clear();
            colliders.Add(place);
            AddPlace(socket, colliders, held: null, from, way);
            if (way.XZPlane() is var ahead && ahead != default) Add(socket, place, new Vector3(from.X, place.Bounds.Center.Y, from.Z), Vector3.Normalize(ahead), AsWideAsAHand, Unasked, isSure: true);
        }
    }

    void AddPlace(Entity goal, List<Collider> places, MainCarPart? held, Vector3 from, Vector3 way)
    {
        bool isBrought = held != null && goal is MainCarPart or CarPartGhost or Usable;
        foreach (Collider place in places) Add(goal, place, from, way, isBrought ? AsWideAsAHand : AsWideAsTwoFingers, 0, isSure: isBrought || goal is AccessorySocket, isBrought ? held : null);
    }

    /// <summary>Whatever lies there: what is marked for him, and when the dot touches nothing of use, also what merely can be used.</summary>
    void AddAround(Vector3 from, Vector3 way, bool isOpenToAll, bool isAtNothing)
    {
        if (player.state.entHeldMain is Tool) return;
        // Out there things lie far apart, and nobody has to aim among them.
        bool isAlone = isOpenToAll && !player.state.HoldsSomething() && !player.IsInWorkshop;
        float reach = player.config.raycastMaxDistance, width = isAlone ? isAtNothing ? AsWideAsTwoHands : AsWideAsAHand : isOpenToAll ? AsWideAsTwoFingers : AsWideAsAThumb, asked = isAtNothing ? AsWideAsAHand : width, wide = 2 * MathF.Max(asked, width) * reach;
        Hit? wall = isOpenToAll ? sight.FindWall(from, way) : null;
        int count = player.Stage.Physics.OverlapBox(from + way * (reach / 2), new Vector3(wide, wide, reach), way.LookRotation(), player.config.raycastMask, near);
        foreach (Collider collider in near.AsSpan(0, count))
        {
            if (collider.Object.GetUpwards<Entity>() is not { } found || found == player.state.entHeldMain) continue;
            Entity thing = sight.MeantBy(found);
            // Whoever stands beside his car means to get in, unless he points at the crate on its seat.
            if (thing is CarBase or HeroEntity or CarPartGhost || thing.Object.Get<TrunkItem>() is { isInTrunk: true }) continue;
            if (IsAskedFor(thing)) Add(thing, collider, from, way, asked, 0);
            // Past the edge of a gate one sees what stands outside, and at the wall beside that one does not mean it.
            else if (wall is { } before && IsHadByHand(thing) && Vector3.Dot(collider.Bounds.Center - before.Point, before.Normal) < 0) continue;
            // What he searches for faults he may miss by a finger.
            else if (isOpenToAll && thing is MainCarPart { Checked: not null, Door: null }) Add(thing, collider, from, way, AsWideAsAThumb / 2, Unasked);
            else if (isOpenToAll && !(looksAtFarPart && thing is MainCarPart { Flags.IsInstalled: true }) && IsWorthwhile(thing, way))
            {
                if (thing is not MainCarPart { Flags.IsInstalled: false } part)
                {
                    Add(thing, collider, from, way, width, Unasked);
                    continue;
                }
                // Of two that he points past he means the one that he can fit, but in the empty middle of a bumper that. While something glows elsewhere he may be on his way to it.
                bool fits = FitsNow(part);
                Add(part, collider, from, way, fits && looksRoughly && next == null && !player.state.flags.CanEnterCar ? AsWideAsTwoHands : width,
                    sight.IsSeen(part, from, way, out _) ? 0 : collider.Bounds.IsOn(from, way, out _) ? Unmarked : IsLarge(collider) ? OfNoUse : fits ? Unmarked : 3 * Unmarked);
            }
        }
        if ((player.state.entHeldMain is Wrench || player.Belt.HasWrenchAtBelt) && player.Building.LooseOne is { } loose && sight.FindShutBefore(loose, loose.GetLookAtTransform().Position) == null)
            // With the wrench he reaches round the edge of a car that hides it from his eyes.
            foreach (Collider collider in loose._colliders) Add(loose, collider, from, way, AsWideAsAHand, Unasked, isSure: true, loose);
    }

    /// <summary>What waits for another part is only in the way, unless he points at it.</summary>
    bool FitsNow(MainCarPart part) => player.assembler?.Rules.IsPossibleToInstall(part.ID) == CarAssembler.POSSIBLE_TO_INSTALL;

    /// <summary>With full hands nobody means a door or a trunk that he does not look at, and beside an open car he rather gets in than shuts it. A fuel flap is nobody's way in.</summary>
    bool IsOpenTo(Entity thing) =>
        thing is not (MainCarPart { Flags.IsInstalled: true, Door: not null } or CarTrunk)
        || !player.state.HoldsSomething() && (!player.state.flags.CanEnterCar && !player.hasWorkAtCar || thing is DoorCarPart { doorType: EDoorType.FuelCap });

    /// <summary>A wheel only comes off, but beside it one would get the door behind. A broken part that lies beside the new one has to be pointed at, and so has what he searches for faults. Nobody shuts a fuel flap in passing.</summary>
    bool IsWorthwhile(Entity thing, Vector3 way) => thing is not (MainCarPart { Flags: { IsInstalled: false, broken: true } } or MainCarPart { Checked: not null } or DoorCarPart { doorType: EDoorType.FuelCap, Flags: { IsInstalled: true, isOpen: true } }) && IsOpenTo(thing) && !IsSeenFromInside(thing, way) && !IsOpenOverNext(thing) && player.IsOfUse(thing, 0, mainOnly: thing is not WheelCarPart);

    void Add(Entity thing, Collider collider, Vector3 from, Vector3 way, float width, float reluctance, bool isSure = false, MainCarPart? brought = null, float reach = float.MaxValue, float counts = 1)
    {
        if (!collider.Enabled) return;
        bool isAsked = IsAskedFor(thing);
        (Vector3 spot, float ahead, float aside) = BesideDot(collider, from, way);
        // Its collider fills the gaps that others are seen through.
        if (aside < Straight && !sight.IsSeen(thing, from, way, out _)) aside = AsNear * thing.Shyness;
        // Of what lies behind a thing that he could have nobody means the edge.
        if (ahead > inTheWay) aside = MathF.Max(aside, Vector3.Cross(collider.Bounds.Center - from, way).Length() / ahead);
        float away = LineOfSight.HowFar(thing, collider, from, ahead);
        // Who may get in is not asked to step closer to what he does not point at.
        if (away > Reach && aside > AsNear && player.state.flags.CanEnterCar) return;
        if (ahead <= 0 || away > reach || aside * (isAsked ? 1 : thing.Shyness) > width) return;
        // Whoever aims from afar or over the car at the place of what he holds reads that he has to step closer, or go round.
        bool isOutOfReach = isSure && (away > Reach || brought != null && sight.Hidden.WayRound(brought, from) != null);
        if (isOutOfReach && thing is not CarPartGhost) return;
        aside = aside * counts + ahead * NearerFirst;
        // What was meant a moment ago keeps that, while a hand trembles; but whoever looks past it at something else means that.
        if (!(ahead <= inTheWay) && (isAsked || thing == player.state.entLookAt)) aside -= AsNear;
        if (isOutOfReach) (aside, away) = (aside + Unasked, away + Reach);
        // Of a row on a counter none is meant because it is a hand nearer.
        else if (away > (thing is GenericItemSlot { Keeper: not null } ? Reach + AStep : Reach)) aside += counts < 1 ? Unasked : TooFar;
        candidates.Add(new Candidate(thing, new Hit(collider, spot, -way, away), aside + BulkOf(thing, collider) + reluctance, isSure));
    }

    /// <summary>Where it comes nearest to the middle of the picture, and how far beside that, for each meter ahead.</summary>
    static (Vector3 Spot, float Ahead, float Aside) BesideDot(Collider collider, Vector3 from, Vector3 way)
    {
        Vector3 spot = from + way * Math.Max(Vector3.Dot(collider.Bounds.Center - from, way), AStep);
        // Again and again: the nearest place on his way depends on how far the thing reaches along it.
        for (int i = 0; i < 4; i++) spot = collider.ClosestPoint(from + way * Math.Max(Vector3.Dot(spot - from, way), 0));
        float ahead = Vector3.Dot(spot - from, way);
        return (spot, ahead, Vector3.Distance(spot, from + way * ahead) / ahead);
    }

    (Hit Hit, Entity? Entity)? See(Candidate one, Vector3 from)
    {
        // At its very edge one looks past it. A part with cables fills little of the room that it takes, and is found in the middle of that.
        Vector3 middle = one.Hit.Collider.Bounds.Center;
        for (float inward = 0.05f; inward < 0.5f; inward *= 3)
            if (sight.Find(from, Vector3.Lerp(one.Hit.Point, middle, inward) - from) is { Entity: { } found } seen && (found == one.Thing || !IsAskedFor(one.Thing) && IsWorthwhile(found, one.Hit.Point - from))) return seen;
        // Behind a post or below a lid what glows may only show its other end.
        if (one.Thing == next && isLed && !isHidden)
        {
            if (sight.FindAnywhere(next, from) is { } end) return end;
            isHidden = true;
        }
        // The empty middle of a bumper or of a wheel arch is as good as its edge.
        return one.Thing is not MainCarPart { Flags.IsInstalled: false } || player.Stage.Physics.Ray(from, one.Hit.Point - from, Vector3.Distance(from, one.Hit.Point) * 0.95f, new HitFilter(walls, WithTriggers: false, Except: player.Object), out _)
            ? null : (one.Hit, one.Thing);
    }

    /// <summary>Nobody has to stare at somebody to speak to him, as long as nothing else is meant. Whom he was sent to he means also over the roof of his car.</summary>
    void AddPeople(Vector3 from, Vector3 way, float least, bool isAtCar)
    {
        bool hasHandsFree = !player.state.HoldsSomething();
        NpcController? awaited = hasHandsFree ? player.world.errands?.NextPerson : null;
        if (player.state.HeldPart != null || least < OfNoUse && !(isAtCar && awaited != null)) return;
        // With a tool in his hand, beside his seat or with his eyes on something farther off he may mean that.
        bool isFree = player.state.entHeldMain is not Tool && !player.state.flags.CanEnterCar && least != TooFar;
        foreach (NpcController npc in player.world.npcs)
        {
            if (!npc.IsAlive() || !npc.Object.ActiveInTree || !npc.CanTalk || least < OfNoUse && npc != awaited) continue;
            Vector3 toChest = npc.Transform.Position + Chest * Vector3.UnitY - from;
            float ahead = Vector3.Dot(toChest, way), beside = Vector3.Distance(toChest, ahead * way);
            if (ahead <= 0 || toChest.Length() > AcrossStreet) continue;
            // Whoever waits for what lies in his car is what he has come for, whichever job is on top of his list.
            bool isAwaited = npc == awaited || hasHandsFree && player.HasLuggageFor(npc);
            float width = !isFree ? MathF.Min(Shoulder + AsWideAsAHand * ahead, isAwaited ? ahead : Arm) : Shoulder + (isAwaited || toChest.Length() < HeroEntity.MaxDistanceToNpc ? FaceToFace : AsWideAsAHand) * ahead;
            if (beside > width) continue;
            Vector3 aside = BesidePost * Vector3.Normalize(Vector3.Cross(Vector3.UnitY, toChest));
            // Over a counter one sees only his face, and behind a post only his shoulders.
            if ((FindPerson(npc, from, toChest) ?? FindPerson(npc, from, toChest + FaceAboveChest * Vector3.UnitY) ?? FindPerson(npc, from, toChest + aside) ?? FindPerson(npc, from, toChest - aside)) is { } hit)
                candidates.Add(new Candidate(npc, hit, least <= OfNoUse ? least - AsNear / (1 + beside / ahead) : OfNoUse + beside / ahead / 2, IsSure: true));
        }
    }

    /// <summary>Beside his open trunk, too, whoever looks at somebody who waits for what he holds means to give it.</summary>
    (Hit, Entity?)? AtReceiver(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? touched, float width)
    {
        if (!player.Hands.HoldsLuggage) return null;
        foreach (NpcController npc in player.world.npcs)
        {
            if (!npc.IsAlive() || !npc.Object.ActiveInTree || !npc.CanTakeItem(player.state.entHeldMain!.nameId)) continue;
            Vector3 toChest = npc.Transform.Position + Chest * Vector3.UnitY - from;
            float ahead = Vector3.Dot(toChest, way);
            if (ahead > 0 && toChest.Length() < HeroEntity.MaxDistanceToNpc && Vector3.Distance(toChest, ahead * way) < Shoulder + width * ahead
                && !LooksAtCar(from, way, touched) && FindPerson(npc, from, toChest) is { } hit) return (hit, npc);
        }
        return null;
    }

    /// <summary>Whoever has come to a crate on the ground has it before his feet, and his eyes on the horizon.</summary>
    void AddAtFeet(Vector3 way)
    {
        if (Vector3.Normalize(way with { Y = 0 }) is var ahead && !float.IsFinite(ahead.X)) return;
        Vector3 feet = player.Transform.Position;
        int count = player.Stage.Physics.OverlapBox(feet + AtFeet / 2 * (ahead + Vector3.UnitY), new Vector3(AtFeet), ahead.LookRotation(), player.config.raycastMask, near);
        foreach (Collider collider in near.AsSpan(0, count))
        {
            // Beside his car he may want to get in, unless he has come for it.
            if (collider.Object.GetUpwards<Entity>() is not GenericHeldProp { Object: var found } prop || player.state.flags.CanEnterCar && prop != next || found.Get<TrunkItem>() is not { isInTrunk: false } || !player.IsOfUse(prop, 0, mainOnly: true)) continue;
            Vector3 place = collider.Bounds.Center;
            candidates.Add(new Candidate(prop, new Hit(collider, place, Vector3.UnitY, MathF.Min(Vector3.Distance(feet, place), Reach)), OfNoUse - AsNear * 2 + (place - feet).XZDistance() * NearerFirst, IsSure: true));
        }
    }

    Hit? FindPerson(NpcController npc, Vector3 from, Vector3 way)
    {
        if (way.Length() < player.config.raycastMaxDistance) return sight.Find(from, way) is { } seen && seen.Entity == npc ? seen.Hit : null;
        return player.Stage.Physics.Ray(from, way, AcrossStreet, player.config.raycastBlockingMask, out Hit hit) && hit.Object.GetUpwards<Entity>() == npc ? hit : null;
    }

    /// <summary>Whoever brings a part wants it on, be it a spoiler on that very lid, and opens only what is shut over its place. Nor does he want to talk to somebody who stands before it.</summary>
    internal bool IsBesidesPlace(Entity seen) => player.state.HeldPart is { } held && (seen is NpcController || seen is MainCarPart { Flags.IsInstalled: true, Door: not null } && !sight.IsShutOver(held, seen));

    /// <summary>Nobody shuts a lid over what he is about to do below it, unless he clearly looks away from that.</summary>
    bool IsOpenOverNext(Entity seen) => seen is MainCarPart { Flags.IsInstalled: true, Door: { Flags.isOpen: true } lid }
        && (unloads is { HasNoLuggage: false } && lid == player.car?.Doors.TrunkDoor || next is MainCarPart { Flags.IsInstalled: true } below && player.car?.Doors.LidOver(below.PlaceID) == lid && IsAskedFor(below));
}
