namespace Kestrum;

/// <summary>What the eye meets on a straight line.</summary>
sealed class LineOfSight(PlayerController player)
{
    const float DeepestBelow = 0.25f, TimesLighter = 3, Upright = 0.3f;

    const int Faces = 12;

    /// <summary>In metres. Whoever means somebody who also works here looks higher than that.</summary>
    const float Belt = 0.95f;

    /// <summary>Of houses, and the land.</summary>
    static readonly LayerMask walls = LayerMask.Of(Layer.Ground, Layer.Terrain);

    readonly Hit[] hits = new Hit[32];
    readonly OpenFrames frames = new();
    readonly List<MeshView> views = new(64), faces = new(16);
    readonly List<(Hit Hit, Entity? Entity)> seen = new(12);
    public HiddenPlace Hidden => field ??= new HiddenPlace(player, frames);
    Vector3 eyes;

    public (Hit Hit, Entity? Entity)? Find(Vector3 from, Vector3 way)
    {
        eyes = from;
        int count = player.Stage.Physics.RayAll(from, way, player.config.raycastMaxDistance, player.config.raycastMask, hits);
        Collect(hits.AsSpan(0, frames.Sift(hits.AsSpan(0, count), from, way)));
        if (FindOwnGhost(from) is { } ghost) return ghost;
        (Hit Hit, Entity? Entity)? nearest = FindNearest();
        if ((FindGlowing(nearest?.Entity, from, way) ?? FindFiller(nearest?.Entity, from, way)) is { } onCar) return onCar;
        return nearest is { Entity: { } thing, Hit: var hit } ? (hit with { Distance = HowFar(thing, hit.Collider, from, hit.Distance) }, thing) : null;
    }

    /// <summary>Nobody uses or takes anything through it, however near that is.</summary>
    public bool IsWallBefore(Vector3 from, Vector3 place)
    {
        const float Almost = 0.95f;
        Vector3 way = place - from;
        return player.Stage.Physics.Ray(from, way, way.Length() * Almost, new HitFilter(walls, WithTriggers: false, Except: player.Object), out Hit hit) && hit.Object.GetUpwards<Entity>() == null;
    }

    /// <summary>The upright one that he looks at, as far as he could mean anything.</summary>
    public Hit? FindWall(Vector3 from, Vector3 way) =>
        player.Stage.Physics.Ray(from, way, player.config.raycastMaxDistance, new HitFilter(walls, WithTriggers: false, Except: player.Object), out Hit hit) && MathF.Abs(hit.Normal.Y) < Upright && hit.Object.GetUpwards<Entity>() == null ? hit : null;

    /// <summary>What can be carried away is had by its near edge.</summary>
    public static float HowFar(Entity thing, Collider collider, Vector3 from, float distance) =>
        thing is MainCarPart { Flags.IsInstalled: false } or GenericHeldProp ? MathF.Min(distance, Vector3.Distance(from, collider.ClosestPoint(from))) : distance;

    /// <summary>Its real shape, with the glass that nothing else touches.</summary>
    public bool IsSeen(Entity thing, Vector3 from, Vector3 way, out float distance)
    {
        distance = float.MaxValue;
        views.Clear();
        thing.Object.GetInTree(views);
        foreach (MeshView view in views)
            if (view.Enabled && view.Object.GetUpwards<Entity>() == thing && view.IsOn(from, way, out float one)) distance = MathF.Min(distance, one);
        return distance < float.MaxValue;
    }

    /// <summary>By whichever of its faces shows; only some are tried.</summary>
    public (Hit Hit, Entity? Entity)? FindAnywhere(Entity thing, Vector3 from)
    {
        int left = Faces;
        faces.Clear();
        thing.Object.GetInTree(faces);
        foreach (MeshView view in faces)
        {
            if (view is not { Enabled: true, Bends: false, Mesh: { } mesh } || view.Object.GetUpwards<Entity>() != thing) continue;
            int step = Math.Max(mesh.Triangles.Length / 3 / (Faces / 2), 1) * 3;
            for (int i = 0; i + 2 < mesh.Triangles.Length && left > 0; i += step, left--)
            {
                Vector3 middle = (mesh.Vertices[mesh.Triangles[i]].Position + mesh.Vertices[mesh.Triangles[i + 1]].Position + mesh.Vertices[mesh.Triangles[i + 2]].Position) / 3;
                if (Find(from, view.Transform.PointToWorld(middle) - from) is { } found && found.Entity == thing) return found;
            }
        }
        return null;
    }

    /// <summary>What stands for another thing at this moment.</summary>
    public Entity MeantBy(Entity thing) => thing switch
    {
        FuelFunnel { slot: { } filler } => filler,
        // What stands in the way is opened first.
        CarPartGhost ghost when player.state.HeldPart is { } held && PlayerEyes.IsGhostOf(held, ghost) && LidBefore(held) is { } lid => lid,
        // Whoever brings a part to the trunk that it belongs into wants it on, and not along.
        CarTrunk trunk when player.state.HeldPart is { } part && part.ghost.Object.ActiveInTree && PlayerEyes.IsGhostOf(part, part.ghost) && trunk.FindPlaceOf(part) != null => part.ghost,
        // What is filled below an open lid is meant by the lid and by all that lies round it.
        MainCarPart { Flags.IsInstalled: true } part when player.state.entHeldMain is ICarried brought && brought.GoesTo(player) is MainCarPart goal
            && player.car?.Doors.LidOver(goal.PlaceID) is { } lid && (part.Door == lid || player.car.Doors.LidOver(part.PlaceID) == lid) => goal,
        CarLiquidTank tank when player.car?.Tanks.ShutLidOver(tank) is { } lid => lid,
        // A wheel that waits on the balancer is balanced first.
        WheelCarPart { Flags: { IsInstalled: false, isBalanced: false } } when !player.state.HoldsSomething() && thing.Object.Parent?.GetUpwards<Usable>() is { } shaft => shaft,
        // On a counter it is taken from its place.
        ICarried when thing.Object.Parent?.Get<GenericItemSlot>() is { Keeper: not null } place && place.placedEntity == thing => place,
        // Of a cake he takes the tier on top.
        GenericHeldProp pile when !player.state.HoldsSomething() => pile.prop.TopOfStack(pile),
        _ => thing,
    };

    /// <summary>Whoever carries a part sees through doors and benches where it goes, and nothing else; everybody else not even that.</summary>
    void Collect(ReadOnlySpan<Hit> found)
    {
        seen.Clear();
        bool holdsPart = player.state.HeldPart != null, isBeyondWall = false;
        foreach (Hit hit in found)
        {
            Entity? entity = hit.Object.GetUpwards<Entity>() is { } thing ? MeantBy(thing) : null;
            if (entity == player || entity is NpcController { IsLookedPast: true } || entity is NpcController { StepsAside: true } helper && hit.Point.Y < helper.Transform.Position.Y + Belt) continue;
            if (entity != null && !(isBeyondWall && entity is not (CarPart or CarPartGhost or CarTrunk))) seen.Add((hit, entity));
            isBeyondWall |= entity == null && !hit.Collider.IsTrigger && walls.Has(hit.Object.Layer);
            if (holdsPart || hit.Collider.IsTrigger || entity is MainCarPart { Flags.IsInstalled: false } || !player.config.raycastBlockingMask.Has(hit.Object.Layer)) continue;
            seen.Add((hit, null));
            return;
        }
    }

    /// <summary>It is a closed lid, and he brings something that goes below it.</summary>
    public bool IsShutOver(MainCarPart held, Entity? seen) => seen is MainCarPart { Door: { } lid } && LidBefore(held) == lid;

    /// <summary>What he has to open for that, seen from where he looked last.</summary>
    public DoorCarPart? LidBefore(MainCarPart held) => Hidden.LidBefore(held, eyes);
    public bool IsOpenAcross(MainCarPart held) => Hidden.IsOpenAcross(held, eyes);

    (Hit Hit, Entity? Entity)? FindOwnGhost(Vector3 from)
    {
        if (player.state.HeldPart is not { } held) return null;
        foreach ((_, Entity? entity) in seen)
            if (IsShutOver(held, entity))
                return null;
        foreach ((Hit Hit, Entity? Entity) one in seen)
            if (one.Entity is CarPartGhost ghost && PlayerEyes.IsGhostOf(held, ghost))
                return Hidden.WayRound(held, from) != null ? (one.Hit with { Distance = one.Hit.Distance + player.config.InteractDistance }, ghost) : one;
        return null;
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
                DoorCarPart { doorType: EDoorType.FuelCap } or CarFuelSlot when IsFromWithin(one.Hit.Point) => true,
                FuelGunSlot => holdsPart,
                Usable thing => thing.IsSeenThrough(player.state) || thing.CatchesThings && LiesSomethingIn(one.Hit.Collider.Bounds),
                MainCarPart { Checked: not null } when player.state.entHeldMain is null or Wrench => false,
                CarPart { Flags: { locked: true, polishable: false, paintable: false, isDoor: false } } => true,
                MainCarPart { Flags.IsInstalled: false } => holdsPart,
                CarPartGhost => !holdsPart,
                GenericHeldProp luggage => player.RidesOn(luggage) && player.car?.Doors.IsOpenBetween(eyes, luggage.Transform.Position) == false,
                _ => false,
            };
            if (isThrough) continue;
            if (FindShutBefore(one.Entity, one.Hit.Point) is { } shut) return (one.Hit, shut);
            if (FindGrilleBefore(one.Entity, one.Hit.Point) is { } grille) return (one.Hit, grille);
            return FindBelow(one) ?? one;
        }
        return null;
    }

    /// <summary>Whoever looks into an open trunk has the car's wall before what sits outside on that.</summary>
    bool IsFromWithin(Vector3 place) => player.car is { Transform: var car } && Vector3.Dot(place - eyes, car.Right) * car.PointToLocal(place).X > 0;

    public DoorCarPart? DoorBefore(Entity thing, Vector3 from) =>
        thing is MainCarPart { Flags.IsInstalled: false } brought ? Hidden.LidBefore(brought, from) : Hidden.ShutBefore(from, (thing as CarPart)?.GetLookAtTransform().Position ?? thing.Transform.Position) as DoorCarPart;

    /// <summary>The door or the pane that keeps his hands from what he sees through it. Where he may get in, he does that.</summary>
    public MainCarPart? FindShutBefore(Entity thing, Vector3 place) =>
        player.state.HeldPart != null ? null : thing is GenericHeldProp or MainCarPart { Flags.IsInstalled: false } || thing.Object.Get<TrunkItem>() != null || thing is MainCarPart part && !player.state.flags.CanEnterCar && Hidden.IsInCabin(part) ? Hidden.ShutBefore(eyes, place) : null;

    /// <summary>Nobody looks for a fault behind a window that he could open.</summary>
    public DoorCarPart? FindDoorOfWindowBefore(MainCarPart thing, Vector3 place) =>
        player.state.HeldPart == null && thing.Flags.IsInstalled && Hidden.IsInCabin(thing) ? Hidden.WindowBefore(eyes, place) : null;

    /// <summary>Whoever looks at what glows through the car's face means that, and not the lamp before it.</summary>
    (Hit Hit, Entity? Entity)? FindGlowing(Entity? before, Vector3 from, Vector3 way)
    {
        if (player is not { state: { } state, car: { } car } || state.HoldsSomething() || before is not (null or CarBase or MainCarPart { Flags.IsInstalled: true, Door: null })) return null;
        way = Vector3.Normalize(way);
        foreach (MainCarPart part in car.carParts)
            if (part is { IsNextToComeOff: true, Flags.IsInstalled: true, _colliders: [var body, ..] } && IsSeen(part, from, way, out float distance))
                return (new Hit(body, from + distance * way, -way, distance), part);
        return null;
    }

    /// <summary>A running car is one block to the eye, but whoever looks at its fuel flap wants to fill it.</summary>
    (Hit Hit, Entity? Entity)? FindFiller(Entity? before, Vector3 from, Vector3 way)
    {
        if (before is not (null or CarBase or CarTrunk) || player.state.HeldPart != null || player.car is not { State.engineRunning: true, Doors.FuelCap: { Flags.IsInstalled: true, _colliders: [var panel, ..] } flap, Tanks.fuelSlot: var filler } car) return null;
        way = Vector3.Normalize(way);
        float distance;
        (Entity goal, Collider body) = flap.Flags.isOpen && filler is { collider: { } opening } && opening.Bounds.IsOn(from, way, out _) ? (filler, opening) : ((Entity)flap, panel);
        if (goal == flap ? !IsSeen(flap, from, way, out distance) : !body.Bounds.IsOn(from, way, out distance)) return null;
        Vector3 place = from + distance * way;
        return IsFromWithin(place) || seen is [.., { Hit: var wall }] && wall.Distance < distance && !wall.Object.IsWithin(car.Object) ? null : (new Hit(body, place, -way, distance), goal);
    }

    /// <summary>Through the gaps round it one sees what sits in the engine bay, and means the car's face. What is still loose there may be meant.</summary>
    MainCarPart? FindGrilleBefore(Entity thing, Vector3 place)
    {
        if (player is not { state.HeldPart: null, car: { } car, assembler: { } assembler } || thing is not MainCarPart { Flags.IsInstalled: true } part || !assembler.Container.partsConfig.belowHood.Contains(part.PlaceID) || !assembler.IsAssembledPlaceID(part.PlaceID)) return null;
        if (assembler.GetCurrentPart(CarAssembler.PlaceId_Grille) is not { Flags.IsInstalled: true, _colliders: [var face, ..] } grille || grille == part) return null;
        float toFace = Vector3.Dot(face.Bounds.Center - eyes, car.Transform.Forward), toPlace = Vector3.Dot(place - eyes, car.Transform.Forward);
        return toPlace < toFace && toFace < 0 && Vector3.Lerp(eyes, place, toFace / toPlace).Y < face.Bounds.Max.Y ? grille : null;
    }

    /// <summary>What slid under a hood is found without lifting that; what merely lies behind it is not meant.</summary>
    (Hit Hit, Entity? Entity)? FindBelow((Hit Hit, Entity? Entity) cover)
    {
        if (cover.Entity is not MainCarPart { Flags.IsInstalled: false } above) return null;
        foreach ((Hit Hit, Entity? Entity) one in seen)
            if (one.Entity is GenericHeldProp or MainCarPart { Flags.IsInstalled: false } && one.Entity != player.state.entHeldMain
                && one.Entity.weight * TimesLighter < cover.Entity.weight && one.Hit.Distance - cover.Hit.Distance is > 0 and < DeepestBelow
                && IsSeen(above, one.Hit.Collider.Bounds.Center, Vector3.UnitY, out _)) return one;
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
}
