namespace Kestrum;

/// <summary>What keeps somebody's hands from a place: a shut door he opens, round a post or the car he walks.</summary>
sealed class HiddenPlace(PlayerController player, OpenFrames frames)
{
    /// <summary>Of all its corners, spread evenly.</summary>
    const int Points = 14;

    /// <summary>In meters: so deep it may sit in what carries it.</summary>
    const float Deep = 0.05f;

    /// <summary>From the middle of a car: so far he reaches over it from beside it, and not to its other side.</summary>
    const float OverCar = 0.4f;

    /// <summary>In meters: so far within a car's side somebody still stands beside its wheels.</summary>
    const float Shoulder = 0.1f;

    /// <summary>In meters: how far from a car's corner he goes round it.</summary>
    const float PastCorner = 0.6f;

    /// <summary>Of a part that he puts on, before he steps aside to see it.</summary>
    const float MayBeHidden = 0.2f;

    /// <summary>In meters.</summary>
    const float EachStep = 0.2f, FarthestAside = 1.2f, BelowEyes = 0.7f, Shoulders = 0.3f, Shy = 0.1f;

    internal static readonly Need roundPost = new("command_go_round");
    static readonly Need toLeft = roundPost with { Arrow = "← " }, toRight = roundPost with { Arrow = "→ " }, closer = new("command_step_closer");

    readonly Hit[] hits = new Hit[16];
    readonly List<MeshView> views = [];

    /// <summary>What he opens before he fits that: the hood, the trunk lid, or the door that he stands at.</summary>
    public DoorCarPart? LidBefore(MainCarPart brought, Vector3 from) =>
        player.car?.Doors is not { } doors ? null
        : doors.ShutLidOver(brought.PlaceID) ?? (doors.DoorTo(brought.PlaceID, from, out bool isThere) is { Flags: { IsInstalled: true, isOpen: false } } door && isThere ? door : null);

    /// <summary>On the other side of the car the way to its place is open, or its door is not fitted yet.</summary>
    public bool IsOpenAcross(MainCarPart brought, Vector3 from)
    {
        if (player.car is not { } car) return false;
        Vector3 stands = car.Transform.PointToLocal(from);
        return car.Doors.DoorTo(brought.PlaceID, car.Transform.PointToWorld(stands with { X = -stands.X }), out _) is { Flags: not { IsInstalled: true, isOpen: false } };
    }

    /// <summary>Where he has to walk before he can fit it there; null when he stands well.</summary>
    /// <param name="beyond">How far before or behind the car he may stand, in meters.</param>
    public Need? WayRound(MainCarPart brought, Vector3 from, float beyond = 0)
    {
        if (player.car is not { protectCollider.Size: var size } car) return null;
        if (car.Doors.DoorTo(brought.PlaceID, from, out bool isThere) is { } door) return isThere ? null : MathF.Abs(car.Transform.PointToLocal(from).X) > size.X / 2 ? closer : new Need("command_go_round_to", door.PlaceID);
        // What he reaches he also reaches past it.
        if (Vector3.Distance(brought.heldPart.GetWorldInstalledAimPosition(), from) > player.config.InteractDistance && IsBehindPost(brought, from, share: 1)) return roundPost;
        // Over the open engine one reaches from fender to fender; everywhere else the roof is in the way.
        if (player.assembler?.Container.partsConfig.belowHood.Contains(brought.PlaceID) == true) return null;
        // A bumper goes on from both sides, whichever end of it he looks at.
        (from, Vector3 place) = (car.Transform.PointToLocal(from), car.Transform.PointToLocal(brought.heldPart.GetWorldInstalledAimPosition()));
        // Wheels are hung on from beside them, and not through the hood.
        bool isAcross = brought.Flags.isWheel ? from.X * MathF.Sign(place.X) < size.X / 2 - Shoulder
            : MathF.Abs(from.X) > size.X / 2 && MathF.Abs(from.Z) < size.Z / 2 + beyond && from.X * place.X < 0 && MathF.Abs(place.X) > OverCar;
        if (!isAcross) return null;
        // Before the nose left and right of a car are easily confused: he reads on which side of it his way leads, past the corner beside which he will stand, at the nearer end. Where he looks changes nothing about that.
        var by = new Vector3(MathF.CopySign(size.X / 2 + PastCorner, place.X), 0, MathF.CopySign(size.Z / 2 + PastCorner, from.Z + place.Z));
        return by.Z * from.X < by.X * from.Z ? toLeft : toRight;
    }

    public bool IsInCabin(MainCarPart one) => player.assembler?.Container.partsConfig.inCabin.Contains(one.PlaceID) == true;

    /// <summary>What shuts off a thing that he sees: a door, or a pane that no door carries.</summary>
    public MainCarPart? ShutBefore(Vector3 from, Vector3 place)
    {
        if (player is not { car: { } car, assembler: { } assembler }) return null;
        (MainCarPart? first, float nearest) = (null, 1 - Deep / Vector3.Distance(from, place));
        foreach (DoorCarPart door in car.Doors.allDoors)
            if (door is { doorType: not EDoorType.FuelCap, Flags: { IsInstalled: true, isOpen: false }, Object.ActiveInTree: true } && door.Object.Get<MeshView>()?.IsOn(from, place - from, out float there) == true && there < nearest)
                (first, nearest) = (door, there);
        if (first != null) return first;
        foreach (string pane in CoveredParts.panes)
            if (assembler.GetCurrentPart(pane) is { Flags.IsInstalled: true } glass && glass.Object.Get<MeshView>()?.IsOn(from, place - from, out float there) == true && there < 1) return glass;
        return null;
    }

    /// <summary>The door through whose window he sees it.</summary>
    public DoorCarPart? WindowBefore(Vector3 from, Vector3 place)
    {
        if (player.car is not { } car) return null;
        foreach (DoorCarPart door in car.Doors.allDoors)
            if (door is { doorType: not EDoorType.FuelCap, Flags: { IsInstalled: true, isOpen: false }, Object.ActiveInTree: true })
                for (int i = 0; i < door.Object.Children.Count; i++)
                    if (door.Object.Children[i] is var pane && pane.Get<Entity>() == null && pane.Get<MeshView>()?.IsOn(from, place - from, out float there) == true && there < 1) return door;
        return null;
    }

    /// <summary>So far he steps aside to see what he puts on; null where no post is in his way, and where none of a few steps helps.</summary>
    public Vector3? StepAside(MainCarPart fitted, Vector3 from)
    {
        if (!IsBehindPost(fitted, from, MayBeHidden)) return null;
        Vector3 side = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, fitted.heldPart.GetWorldInstalledAimPosition() - from));
        for (float far = EachStep; far <= FarthestAside; far += EachStep)
        {
            if (IsBetter(far * side)) return (far + Shy) * side;
            if (IsBetter(-far * side)) return -(far + Shy) * side;
        }
        return null;

        bool IsBetter(Vector3 aside) =>
            !player.Stage.Physics.Ray(from - BelowEyes * Vector3.UnitY, Vector3.Normalize(aside), aside.Length() + Shy + Shoulders, new HitFilter(player.config.raycastBlockingMask, WithTriggers: false, Except: player.Object), out _)
            && !IsBehindPost(fitted, from + aside, MayBeHidden);
    }

    /// <param name="share">Of all corners of its place.</param>
    bool IsBehindPost(MainCarPart brought, Vector3 from, float share)
    {
        views.Clear();
        brought.ghost.Object.GetInTree(views, includeInactive: true);
        (int hidden, int all) = (0, 0);
        foreach (MeshView view in views)
            if (view.Mesh is { Vertices.Length: > 0 and var count } mesh)
                for (int i = 0; i < count; i += Math.Max(count / Points, 1), all++)
                    if (IsPostBefore(from, view.Transform.PointToWorld(mesh.Vertices[i].Position))) hidden++;
                    else if (share == 1) return false;
        return hidden > 0 && hidden >= share * all;
    }

    bool IsPostBefore(Vector3 from, Vector3 place)
    {
        Vector3 way = Vector3.Normalize(place - from);
        int count = player.Stage.Physics.RayAll(from, way, Vector3.Distance(from, place) - Deep, new HitFilter(player.config.raycastBlockingMask, WithTriggers: false, Except: player.Object), hits);
        foreach (Hit hit in hits.AsSpan(0, frames.Sift(hits.AsSpan(0, count), from, way)))
            if (OpenFrames.IsName(hit.Object.GetUpwards<Entity>())) return true;
        return false;
    }
}
