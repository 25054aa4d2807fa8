namespace Kestrum;

/// <summary>What is solid between somebody's eyes and the place of the part that he brings. A shut door he opens, round a post he walks; where a gap is left, his hands go through.</summary>
sealed class HiddenPlace(PlayerController player, OpenFrames frames)
{
    /// <summary>Of all its corners, spread evenly.</summary>
    const int Points = 14;

    /// <summary>In meters: so deep it may sit in what carries it.</summary>
    const float Deep = 0.05f;

    readonly Hit[] hits = new Hit[16];
    readonly List<MeshView> views = [];

    MainCarPart? part;
    Vector3 eyes;
    long lookedAt = -1;
    DoorCarPart? lid;
    bool isHidden;

    /// <summary>Shut, and all that he could see of the place lies behind it.</summary>
    public DoorCarPart? LidBefore(MainCarPart held, Vector3 from)
    {
        Look(held, from);
        return lid;
    }

    /// <summary>Nothing that he could open.</summary>
    public bool IsBehindPost(MainCarPart held, Vector3 from)
    {
        Look(held, from);
        return isHidden && lid == null;
    }

    public bool IsInCabin(MainCarPart one) => player.assembler?.Container.partsConfig.inCabin.Contains(one.PlaceID) == true;

    /// <summary>A shut door, glass and all, or a pane that no door carries.</summary>
    public MainCarPart? ShutBefore(Vector3 from, Vector3 place) => DoorBefore(from, place, null) ?? PaneBefore(from, place);

    /// <param name="brought">Goes there. Past the frame of a side door his hands reach what lies before it, and whatever goes into the cabin is not looked for below the hood.</param>
    DoorCarPart? DoorBefore(Vector3 from, Vector3 place, MainCarPart? brought)
    {
        if (player.car is not { } car) return null;
        EDoorType? open = brought == null ? null : IsInCabin(brought) ? EDoorType.Hood : EDoorType.Door;
        (DoorCarPart? first, float nearest) = (null, 1 - Deep / Vector3.Distance(from, place));
        foreach (DoorCarPart door in car.Doors.allDoors)
            if (door is { doorType: not EDoorType.FuelCap, Flags: { IsInstalled: true, isOpen: false }, Object.ActiveInTree: true } && door != brought && door.doorType != open && door.Object.Get<MeshView>()?.IsOn(from, place - from, out float there) == true && there < nearest)
                (first, nearest) = (door, there);
        return first;
    }

    MainCarPart? PaneBefore(Vector3 from, Vector3 place)
    {
        if (player.assembler is not { } assembler) return null;
        foreach (string pane in CoveredParts.panes)
            if (assembler.GetCurrentPart(pane) is { Flags.IsInstalled: true } glass && glass.Object.Get<MeshView>()?.IsOn(from, place - from, out float there) == true && there < 1) return glass;
        return null;
    }

    bool IsBodyBefore(Vector3 from, Vector3 place) =>
        player.car?.bodyRoot?.Get<MeshView>()?.IsOn(from, place - from, out float there) == true && there < 1 - Deep / Vector3.Distance(from, place);

    void Look(MainCarPart held, Vector3 from)
    {
        if (held == part && from == eyes && lookedAt == player.Stage.Clock.Frame) return;
        (part, eyes, lookedAt, lid, isHidden) = (held, from, player.Stage.Clock.Frame, null, false);
        views.Clear();
        held.ghost.Object.GetInTree(views);
        DoorCarPart? shut = null;
        bool hasLooked = false, isBehindPost = false, isInCabin = IsInCabin(held);
        foreach (MeshView view in views)
        {
            if (view.Mesh is not { Vertices.Length: > 0 and var count } mesh) continue;
            for (int i = 0; i < count; i += Math.Max(count / Points, 1))
            {
                Vector3 place = view.Transform.PointToWorld(mesh.Vertices[i].Position);
                hasLooked = true;
                if (DoorBefore(from, place, held) is { } door) shut ??= door;
                else if (IsPostBefore(from, place)) isBehindPost = true;
                else if (!isInCabin || PaneBefore(from, place) == null && !IsBodyBefore(from, place)) return;
            }
        }
        (lid, isHidden) = (isBehindPost ? null : shut, hasLooked);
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
