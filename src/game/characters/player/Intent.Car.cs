namespace Kestrum;

// At a car: its trunk, its windows, and what lies behind them.
sealed partial class Intent
{
    /// <summary>The cosine of 40 degrees: whoever brings something to an open trunk need not point at it.</summary>
    const float RoughlyAhead = 0.77f;

    /// <summary>The cosine of 60 degrees.</summary>
    const float HalfAhead = 0.5f;

    /// <summary>In meters, from his feet to the middle of a door: so far he reaches in with his arms full.</summary>
    internal const float ToSeatDoor = 2.8f;

    static readonly string[] roundTrunk = ["bumper back", "lights back l", "lights back r"];

    /// <summary>What one sees through a car's windows and openings belongs together with those.</summary>
    void AddCar(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? touched, float least)
    {
        if (player.car is not { } car) return;
        bool brings = BringsToTrunk(car);
        if (brings && !LooksAtFloor(from, way, touched)) AddTrunkAhead(car, from, way);
        if (car.trunk is { } trunk && trunk.IsAround(from, way, out float distance) && distance <= Reach)
        {
            bool looksPast = touched?.Hit.Distance > Reach, isAtTrunk = !looksPast && touched is { Hit.Point: var there } && trunk.IsAt(there);
            var hit = new Hit(trunk.room, looksPast || touched == null ? from + way * distance : touched.Value.Hit.Point, -way, distance);
            // Whoever brings luggage to a trunk means that, whether he looks at the lid, the lights or what lies in it. A shut one he opens first.
            if (brings && trunk.room.Enabled && !looksPast) candidates.Add(new Candidate(trunk, hit, 0, IsSure: true));
            if (car.Doors.TrunkDoor is { Flags.IsInstalled: true } lid)
            {
                if (brings && !trunk.room.Enabled && isAtTrunk) candidates.Add(new Candidate(lid, hit, 0, IsSure: true));
                // The parts of a running car are all one to the eye, but its trunk can be opened. Whoever may get in must look at that itself, and not at the roof above.
                if (car.State.engineRunning && (isAtTrunk || !looksPast && !player.state.flags.CanEnterCar || IsThroughTailgate(car, lid, from, way))) candidates.Add(new Candidate(lid, hit, Unasked, IsSure: true));
            }
        }
        if (!player.state.HoldsSomething()) AddLuggage(car, from, way, touched?.Entity);
        if (player.state.entHeldMain is null or GenericHeldProp) AddWindows(car, from, way, touched, least);
    }

    /// <summary>Through its rear window the dot meets whatever stands before the car.</summary>
    static bool IsThroughTailgate(CarView car, DoorCarPart lid, Vector3 from, Vector3 way) =>
        !car.State.trunkDoorOpen && IsBehind(car.trunk!, from) && lid.Object.Get<MeshView>() is { Mesh: { } mesh } view && mesh.Bounds.IsOn(view.Transform.PointToLocal(from), view.Transform.DirectionToLocal(way), out _);

    static bool IsBehind(CarTrunk trunk, Vector3 from) => trunk.Transform.PointToLocal(from).Z <= trunk.room.Center.Z;

    /// <summary>Where one sees what lies in it.</summary>
    static bool IsOver(CarTrunk trunk, Vector3 from) => IsBehind(trunk, from) || trunk.isOpenBed && trunk.IsLoadedFrom(from);

    /// <summary>Round its rear he means the trunk with his arms full, whatever of the car he looks at, unless somebody or some place beside it waits for what he holds. A shut one he opens first.</summary>
    (Hit, Entity?)? AtTrunk(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? touched)
    {
        if (player.car is not { trunk: { } trunk } car || !BringsToTrunk(car) || !trunk.IsLoadedFrom(player.Transform.Position) || IsForElse(from, touched) || LooksAtFloor(from, way, touched)) return null;
        Vector3 middle = trunk.Transform.PointToWorld(trunk.room.Center), to = (middle - from) with { Y = 0 }, ahead = way with { Y = 0 };
        Entity? goal = trunk.room.Enabled ? trunk : car.Doors.TrunkDoor is { Flags.IsInstalled: true } lid ? lid : null;
        return goal == null || Vector3.Dot(to, ahead) < HalfAhead * to.Length() * ahead.Length() ? null : (new Hit(trunk.room, middle, -way, MathF.Min(to.Length(), Reach)), goal);
    }

    /// <summary>Nobody opens a full one for nothing.</summary>
    bool BringsToTrunk(CarView car) => player.Hands.HoldsLuggage && (car.trunk is { room.Enabled: true } || player.Hands.SeatDoor == null);

    /// <summary>Somebody or some place beside the car waits for what he holds.</summary>
    bool IsForElse(Vector3 from, (Hit Hit, Entity? Entity)? touched) =>
        next is HeroEntity or GenericItemSlot && Vector3.Distance(next.Transform.Position, from) < AcrossStreet
        || touched is { Entity: { } seen } && seen is not (CarBase or CarTrunk or MainCarPart) && player.IsOfUse(seen, touched.Value.Hit.Distance, mainOnly: true);

    /// <summary>Or at a wall. Over the car, at the horizon, he looks as whoever carries something high before him does.</summary>
    bool LooksAtFloor(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? touched) =>
        touched == null && player.Stage.Physics.Ray(from, way, player.config.raycastMaxDistance, new HitFilter(walls, WithTriggers: false, Except: player.Object), out Hit hit) && !IsOfCar(hit.Object);

    bool IsOfCar(SceneObject thing) => player.car is { } car && (thing.IsWithin(car.visibleRoot) || thing.IsWithin(car.Object));

    /// <summary>What of it nobody can use out there, he looks at all the same.</summary>
    bool LooksAtCar(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? touched) =>
        touched is { Hit.Object: var seen } ? IsOfCar(seen) : player.Stage.Physics.Ray(from, way, player.config.raycastMaxDistance, new HitFilter(walls, WithTriggers: false, Except: player.Object), out Hit hit) && IsOfCar(hit.Object);

    /// <summary>With a full trunk he means the door to a free seat, whatever of the car he looks at beside it.</summary>
    (Hit, Entity?)? AtSeat(Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? touched)
    {
        if (player.Hands.SeatDoor is not { _colliders: [var panel, ..] } door || player.Hands.AwayFrom(door) > ToSeatDoor || IsForElse(from, touched) || LooksAtFloor(from, way, touched)) return null;
        Vector3 middle = door.heldPart.GetWorldInstalledAimPosition(), to = (middle - from) with { Y = 0 }, ahead = way with { Y = 0 };
        // So near to it the door may be beside him, or below his eyes.
        return Vector3.Dot(to, ahead) < HalfAhead * to.Length() * ahead.Length() && !(player.Hands.StandsBefore(door) && LooksAtCar(from, way, touched)) ? null : (new Hit(panel, middle, -way, MathF.Min(to.Length(), Reach)), door);
    }

    /// <summary>Before the door that is shut over what he brings he means that, and no other part that the dot touches there.</summary>
    (Hit, Entity?)? AtDoor(Vector3 from, Vector3 way, Entity? touched)
    {
        if (player.state.HeldPart is not { } held || touched is not (null or CarBase or CarPartGhost or MainCarPart { Flags.IsInstalled: true }) || sight.LidBefore(held) is not { doorType: EDoorType.Door, _colliders: [var panel, ..] } door) return null;
        float away = Vector3.Distance(from, panel.ClosestPoint(from));
        return away > Reach || BesideDot(panel, from, way) is not { Ahead: > 0, Aside: < AsWideAsAHand } ? null : (new Hit(panel, panel.Bounds.Center, -way, away), door);
    }

    /// <summary>He stands there with his arms full, wherever he looks. A shut one he opens first.</summary>
    void AddTrunkAhead(CarView car, Vector3 from, Vector3 way)
    {
        if (car.trunk is not { } trunk) return;
        Vector3 toTrunk = (trunk.NearestOpening(from) - from) with { Y = 0 }, ahead = way with { Y = 0 };
        if (toTrunk.Length() > Reach || Vector3.Dot(trunk.Transform.PointToWorld(trunk.room.Center) - from, ahead) < RoughlyAhead * ahead.Length() * ((trunk.Transform.PointToWorld(trunk.room.Center) - from) with { Y = 0 }).Length()) return;
        Entity? goal = trunk.room.Enabled ? trunk : car.Doors.TrunkDoor is { Flags.IsInstalled: true } lid ? lid : null;
        if (goal != null) candidates.Add(new Candidate(goal, new Hit(trunk.room, trunk.Transform.PointToWorld(trunk.room.Center), -way, toTrunk.Length()), Unasked, IsSure: true));
    }

    /// <summary>Whoever looks into an open trunk wants out what lies there; only the metal of its lid shuts that.</summary>
    void AddLuggage(CarView car, Vector3 from, Vector3 way, Entity? touched)
    {
        if (car.trunk is not { } trunk) return;
        if (car.Doors.IsOpenTo(from) && !IsOver(trunk, from)) AddFromSeats(trunk, from, way);
        // Through the body nobody sees into it.
        if (!trunk.room.Enabled || !IsOver(trunk, from)) return;
        float lid = float.MaxValue;
        if (car.Doors.TrunkDoor?.Object.Get<MeshView>()?.IsOn(from, way, out float before) == true) lid = before;
        bool? looksIn = null;
        (Entity Thing, Collider Box, float Aside)? nearest = null;
        IReadOnlyList<SceneObject> things = trunk.Object.Children;
        for (int i = 0; i < things.Count; i++)
        {
            if (things[i].Get<TrunkItem>() == null || trunk.IsOnSeat(things[i].Transform) || things[i].Get<Collider>() is not { } box || things[i].GetUpwards<Entity>() is not { } thing) continue;
            if (looksIn ??= IsNothingElse(car, touched) && lid == float.MaxValue && trunk.IsWithin(from, way, out float opening) && opening < Reach && !IsMetalBefore(car, from, way, opening))
            {
                float aside = sight.IsSeen(thing, from, way, out _) ? 0 : Vector3.Cross(box.Bounds.Center - from, way).Length();
                if (!(aside >= nearest?.Aside)) nearest = (thing, box, aside);
            }
            // A running car is shut to the eye.
            else if (IsAskedFor(thing)) Add(thing, box, from, way, AsWideAsAHand, 0, isSure: car.State.engineRunning);
            else if (Vector3.Distance(from, things[i].Transform.Position) < lid) Add(thing, box, from, way, AsWideAsAThumb, 0, isSure: true);
        }
        if (nearest is { } goods) AddGoods(goods.Thing, goods.Box, from, way);
        // What found no room there came over the back of a seat, and goes that way again.
        else if (trunk.HasNoLuggage && (looksIn ?? trunk.IsWithin(from, way, out float rear) && rear < Reach)) AddFromSeats(trunk, from, way);
    }

    /// <summary>What somebody waits for: between the seats one sees hardly anything of that, and reaches it all the same. Anything else rides on, unless he looks at it through its own door, or comes by the trunk.</summary>
    void AddFromSeats(CarTrunk trunk, Vector3 from, Vector3 way)
    {
        (Entity Thing, Collider Box)? nearest = null;
        float most = RoughlyAhead;
        foreach (SceneObject one in trunk.Object.Children)
            if (one.Get<TrunkItem>() != null && trunk.IsOnSeat(one.Transform) && one.Get<Collider>() is { } box && one.GetUpwards<Entity>() is { } thing && (IsAskedFor(thing) || IsReached(trunk, box, from, way))
                && Vector3.Dot(Vector3.Normalize(box.Bounds.Center - from), way) is var ahead && ahead > most)
                (nearest, most) = ((thing, box), ahead);
        if (nearest is var (goods, place)) AddGoods(goods, place, from, way);
    }

    /// <summary>Where the driver gets in he has to point at the very thing.</summary>
    bool IsReached(CarTrunk trunk, Collider box, Vector3 from, Vector3 way) =>
        player.car is { } car && !player.StandsAtSeat(car) && (box.Transform.Position - from).XZDistance2() < ToSeatDoor * ToSeatDoor
        && (IsBehind(trunk, from) || car.Doors.IsOpenBetween(from, box.Transform.Position) && BesideDot(box, from, way).Aside < AsWideAsAHand);

    /// <summary>With an arm as long as it takes.</summary>
    void AddGoods(Entity thing, Collider box, Vector3 from, Vector3 way)
    {
        Vector3 place = box.ClosestPoint(from);
        candidates.Add(new Candidate(thing, new Hit(box, place, -way, MathF.Min(Vector3.Distance(from, place), Reach)), -2 * AsNear, IsSure: true));
    }

    /// <summary>Loudspeakers and spare parts lie there, too.</summary>
    bool IsNothingElse(CarView car, Entity? touched) => touched is null or CarBase or CarTrunk || touched == car.Doors.TrunkDoor || touched.Object.Get<TrunkItem>() != null || !player.IsOfUse(touched, 0, mainOnly: true);

    /// <summary>The real shape of what is round a trunk: a car that runs is one block to everything else.</summary>
    bool IsMetalBefore(CarView car, Vector3 from, Vector3 way, float distance)
    {
        if (car.bodyRoot?.Get<CarBase>() is { } body && sight.IsSeen(body, from, way, out float there) && there < distance) return true;
        foreach (string place in roundTrunk)
            if (car.Assembler?.GetCurrentPart(place) is { Flags.IsInstalled: true } part && sight.IsSeen(part, from, way, out there) && there < distance)
                return true;
        return false;
    }

    /// <summary>Whoever looks through the window of a door means that, unless he can do something with what lies behind it.</summary>
    void AddWindows(CarView car, Vector3 from, Vector3 way, (Hit Hit, Entity? Entity)? touched, float least)
    {
        if (player.state.flags.CanEnterCar) return;
        float behind = touched?.Hit.Distance ?? float.MaxValue;
        if (touched is { Entity: { } seen } && (seen is not (CarBase or MainCarPart { Flags.IsInstalled: true }) || IsAskedFor(seen) || seen is not MainCarPart { Door: not null } && player.IsOfUse(seen, behind, mainOnly: true))) return;
        foreach (MainCarPart part in car.carParts)
            if (part is DoorCarPart { doorType: EDoorType.Door, Flags.IsInstalled: true } door && !IsSeenFromInside(door, way) && sight.IsSeen(door, from, way, out float before) && before < behind && player.IsOfUse(door, 0, mainOnly: true))
                candidates.Add(new Candidate(door, new Hit(door._colliders[0], from + way * before, -way, before), MathF.Min(least, before > Reach ? TooFar : OfNoUse) - AsNear + before * NearerFirst, IsSure: true));
    }

    /// <summary>Through the cabin one sees the doors on the far side and the inside of a tailgate, and means none of them; nor an open trunk from the seat.</summary>
    bool IsSeenFromInside(Entity thing, Vector3 way)
    {
        if (player.car is not { } car) return false;
        if (thing is CarTrunk or DoorCarPart { doorType: EDoorType.Trunk, Flags: { IsInstalled: true, isOpen: true } }) return player.state.flags.CanEnterCar && car.trunk is { } trunk && !IsBehind(trunk, player.Transform.Position);
        if (thing is not DoorCarPart { Flags: { IsInstalled: true, isOpen: false } } door) return false;
        return door.doorType switch
        {
            EDoorType.Door => Vector3.Dot(way, car.Transform.Right) * car.Transform.PointToLocal(door._colliders[0].Bounds.Center).X > 0,
            EDoorType.Trunk => door.Object.Get<MeshView>()?.Mesh?.Bounds.Size is { } size && size.Y > size.Z && Vector3.Dot(way, car.Transform.Forward) < 0,
            _ => false,
        };
    }
}
