namespace Kestrum;

/// <summary>The space behind a trunk lid. What is put there rides along, and is still there the next day.</summary>
public sealed class CarTrunk : Entity
{
    const float PutSeconds = 0.25f;

    // Soft things give way a little, and no part is quite a box.
    const float Squeeze = 0.85f;

    /// <summary>Upright, on its side, on its back, and across.</summary>
    static readonly Vector3[] layings = [Vector3.Zero, new(0, 0, 90), new(90, 0, 0), new(0, 90, 0)];

    static readonly LayerMask parts = LayerMask.Of(Layer.CarPart);

    // Of two things side by side.
    const float Touching = 0.005f;

    static readonly Vector3 belowAndBehind = new(0.35f, 0.4f, 0.6f), aboveAndBefore = new(0.35f, 1, 0.2f);

    const float AboveSill = 0.25f, BehindIt = 0.4f;

    // From the middle of its sill to the feet of who leans in from beside it.
    const float ArmsLength = 2.55f;

    // The same from behind it, where nothing is in the way: there he takes the last step while he leans in.
    const float AStepMore = 3;

    // In meters, above what lies below it.
    const float Lid = 0.15f;

    // Below whoever sits there, unless the cushion itself tells; how far above him it is looked for; and how wide things are that stand on it.
    const float Cushion = 0.1f, AboveCushion = 0.3f, OnCushion = 0.13f;

    // What lies lower fills no trunk.
    const float Carpet = 0.08f;

    // In square meters, from the door: so much farther away a free seat is better than the top of a crate.
    const float OnTop = 0.5f;

    static readonly Collider[] found = new Collider[8];
    static readonly Hit[] hits = new Hit[8];

    readonly List<TrunkSlot> itemPoints = [], seatPoints = [];

    // From the feet of who stands beside it to an open bed.
    const float OverWall = 1.6f;

    public BoxCollider room = null!;

    /// <summary>A pickup's: nothing shuts it, and over its low walls one reaches from every side.</summary>
    public bool isOpenBed;

    [NotAuthored] public CarView? car;

    Bounds? bottles;

    /// <summary>Where passengers sit. What finds no room above the loudspeakers rides there.</summary>
    [NotAuthored] public List<CarSeat> seats = [];

    /// <summary>Behind its sill, seen from the trunk: things go in and out there, and not through the fenders.</summary>
    public Vector3 Opening => room.Center + new Vector3(0, room.Size.Y / 2 + AboveSill, -room.Size.Z / 2 - BehindIt);

    /// <summary>Nobody throws a cake over the roof.</summary>
    public bool IsLoadedFrom(Vector3 feet) => (Transform.PointToWorld(Opening) - feet).XZDistance2() is var away && (away < ArmsLength * ArmsLength || away < AStepMore * AStepMore && IsBehind(feet)) || isOpenBed && (NearestOpening(feet) - feet).XZDistance2() < OverWall * OverWall;

    /// <summary>In the world: where his hands come in.</summary>
    public Vector3 NearestOpening(Vector3 feet) => Transform.PointToWorld(isOpenBed ? MiscUtils.ClampPointInsideBox(room, Transform.PointToLocal(feet)) with { Y = Opening.Y } : Opening);

    /// <summary>From there the way to it is free, and one only has to step closer.</summary>
    public bool IsBehind(Vector3 feet) => Transform.PointToLocal(feet).Z < Opening.Z;

    public void SetActiveState(bool state) => room.Enabled = state || isOpenBed;

    /// <summary>Whether somebody looks at the car's rear: into it, at the lid above or at the lights behind.</summary>
    public bool IsAround(Vector3 from, Vector3 way, out float distance) =>
        new Bounds(room.Center - room.Size / 2 - belowAndBehind, room.Center + room.Size / 2 + aboveAndBefore).IsOn(Transform.PointToLocal(from), Transform.DirectionToLocal(way), out distance);

    /// <summary>Where things lie in it, and sometimes stick out.</summary>
    public bool IsWithin(Vector3 from, Vector3 way, out float distance) =>
        new Bounds(room.Center - room.Size / 2, room.Center + room.Size / 2 + Lid * Vector3.UnitY).IsOn(Transform.PointToLocal(from), Transform.DirectionToLocal(way), out distance);

    /// <summary>On its lid, its lights or its bumper.</summary>
    public bool IsAt(Vector3 place)
    {
        Vector3 from = Transform.PointToLocal(place) - room.Center, half = room.Size / 2;
        return MathF.Abs(from.X) < half.X + belowAndBehind.X && from.Y > -half.Y - belowAndBehind.Y && from.Y < half.Y + Lid && from.Z > -half.Z - belowAndBehind.Z && from.Z < half.Z;
    }

    /// <summary>How many of them lie in it.</summary>
    public int CountItems(string nameId)
    {
        int count = 0;
        foreach (SceneObject thing in Object.Children)
            if (thing.Get<Entity>() is { } entity && entity.nameId == nameId)
                count++;
        return count;
    }

    /// <summary>There is always room for one more.</summary>
    /// <param name="isThere">It has come in this car: nobody sees it fly in from where it once lay.</param>
    /// <returns>Whether it had to go onto a seat.</returns>
    public bool PlaceItemToFreeSlot(Vector3 near, TrunkItem item, bool isThere = false)
    {
        TrunkSlot slot = FindSlot(near, item);
        item.PutIntoSlot(this, slot, isThere);
        return slot.Seat != null;
    }

    /// <summary>The seats that are left for it when it finds no room in here, also those where it has to stand on something else.</summary>
    public IEnumerable<CarSeat> SeatsFor(TrunkItem item) => FindSlot(Transform.Position, item).Seat == null ? [] : FreeSeatPoints().Select(static slot => slot.Seat!);

    /// <summary>By a door, onto the free seat beside that. Only when the next one is far it goes on top of another.</summary>
    public void PutOnSeat(TrunkItem item, Vector3 door)
    {
        Vector3 near = Transform.PointToLocal(door);
        if (FreeSeatPoints().MinBy(slot => (slot.point.LocalPosition - near).XZDistance2() + (HasLuggageOn(slot.Seat!) ? OnTop : 0)) is { } seat) item.PutIntoSlot(this, seat);
        else PlaceItemToFreeSlot(door, item);
    }

    /// <summary>What finds no room even then has loudspeakers in its way.</summary>
    public bool HasNoLuggage => itemPoints.TrueForAll(static slot => slot.IsFree);

    public bool HasLuggageOn(CarSeat seat) => seatPoints.Exists(slot => slot.Seat == seat && !slot.IsFree);

    /// <summary>What lay on it sinks.</summary>
    internal void Settle(TrunkSlot left)
    {
        if (itemPoints.Find(slot => slot.On == left && !slot.IsFree) is { } carried)
        {
            float sinks = carried.point.LocalPosition.Y - left.point.LocalPosition.Y;
            carried.On = left.On;
            for (TrunkSlot? sinking = carried; sinking != null; sinking = itemPoints.Find(slot => slot.On == sinking)) sinking.point.LocalPosition -= sinks * Vector3.UnitY;
            LieAnew();
            return;
        }
        if (left.Seat == null || seatPoints.Find(slot => slot.Seat == left.Seat && !slot.IsFree && slot.point.LocalPosition.Y > left.point.LocalPosition.Y) is not { } above) return;
        foreach (SceneObject thing in Object.Children)
            if (thing.Get<TrunkItem>()?.SinkTo(left, from: above) == true)
                return;
    }

    public bool IsOnSeat(Transform thing) => MathF.Abs(Transform.PointToLocal(thing.Position).Z - room.Center.Z) > room.Size.Z / 2;

    /// <summary>Where a part lies best, near to the point.</summary>
    public bool HasRoomFor(MainCarPart part, Vector3 near, out Vector3 place, out Vector3 angles)
    {
        (place, angles) = (default, default);
        if (part.Object.GetInTree<MeshView>(includeInactive: true)?.Mesh is not { } mesh) return false;
        foreach (Vector3 laying in layings)
        {
            Quaternion turn = Angles.ToRotation(laying);
            Vector3 size = Vector3.Abs(Vector3.Transform(mesh.Bounds.Size, turn)), free = (room.Size - size * Squeeze) / 2;
            if (free.X < 0 || free.Y < 0 || free.Z < 0) continue;
            Vector3 middle = Vector3.Clamp(Transform.PointToLocal(near) - room.Center, -free, free) with { Y = (size.Y - room.Size.Y) / 2 };
            (place, angles) = (room.Center + middle - Vector3.Transform(mesh.Bounds.Center, turn), laying);
            return true;
        }
        return false;
    }

    public void Put(MainCarPart part, Vector3 place, Vector3 angles)
    {
        part.Flags.IsHeld = false;
        part.heldPart.PlaceAt(Transform);
        part.Transform.SetLocalPose(place, Angles.ToRotation(angles));
    }

    /// <summary>On its floor, as near to the point as there is room.</summary>
    /// <returns>Whether it had to go onto a seat.</returns>
    public bool Put(PlaceableProp item, Vector3 near)
    {
        if (item.Object.Get<TrunkItem>() is { } travels) return PlaceItemToFreeSlot(near, travels);
        Vector3 place = MiscUtils.ClampPointInsideBox(room, Transform.PointToLocal(near)) with { Y = room.Center.Y - room.Size.Y / 2 };
        item.PlaceAnimated(Transform, place, Vector3.Zero, PutSeconds);
        return false;
    }

    /// <summary>Bottles have been bolted to its floor where luggage lay: that finds another place, or a seat.</summary>
    /// <returns>Whether some had to go onto a seat.</returns>
    public bool MakeWay()
    {
        if (FindBottles() is not { } nitro) return false;
        bool isOnSeat = false;
        foreach (SceneObject thing in (SceneObject[])[.. Object.Children.OrderByDescending(static thing => thing.Transform.LocalPosition.Y)]) // what stands on another goes first
            if (thing.Get<TrunkItem>() is { Slot: { Seat: null } slot } item && Overlap(slot.point.LocalPosition, slot.Size, nitro.Center, nitro.Size))
            {
                item.TakeFromTrunk();
                isOnSeat |= PlaceItemToFreeSlot(item.Transform.Position, item);
            }
        return isOnSeat;
    }

    TrunkSlot FindSlot(Vector3 near, TrunkItem item)
    {
        car?.HardenLoudspeakers(true);
        bottles = FindBottles();
        TrunkSlot slot = FindBestSlot(Transform.PointToLocal(near), item.SizeInTrunk, item.carriesAt * item.scaleInTrunk);
        car?.HardenLoudspeakers(false);
        return slot;
    }

    /// <summary>One on each, beside the driver last, then a second one on top. Nobody gets any onto his lap.</summary>
    List<TrunkSlot> FreeSeatPoints()
    {
        if (seatPoints.Count == 0)
            for (int i = 2 * seats.Count; i-- > 0;) seatPoints.Add(AddPoint(default, default, seats[i % seats.Count]));
        for (int i = 0; i < seatPoints.Count; i++)
        {
            TrunkSlot slot = seatPoints[i];
            if (!slot.IsFree) continue;
            // A seat may have been changed or moved since somebody last loaded it.
            float below = i >= seats.Count && seatPoints[i - seats.Count] is { IsFree: false, Item: { } carries } ? carries.SizeInTrunk.Y : 0;
            slot.point.LocalPosition = Transform.PointToLocal(slot.Seat!.seat.Position) + (below + CushionOf(slot.Seat)) * Vector3.UnitY;
        }
        return seatPoints.FindAll(slot => slot.IsFree && car?.Seats.IsTaken(slot.Seat!) != true);
    }

    /// <summary>Side by side with what lies there; when nothing is free, on a seat; and only when those are full too, among the others.</summary>
    TrunkSlot FindBestSlot(Vector3 near, Vector3 size, float carries)
    {
        foreach (TrunkSlot left in itemPoints)
            if (left.IsFree) left.point.Object.Destroy();
        itemPoints.RemoveAll(static slot => slot.IsFree);

        (Vector3? free, Vector3 any, float leastFree, float least) = (null, room.Center, float.MaxValue, float.MaxValue);
        int across = Math.Max(1, (int)(room.Size.X / size.X)), along = Math.Max(1, (int)(room.Size.Z / size.Z));
        // From the lid on: loudspeakers stand behind.
        float deep = MathF.Min(size.Z, room.Size.Z);
        for (int z = 0; z < along; z++)
            for (int x = 0; x < across; x++)
            {
                Vector3 place = OnFloor(room.Center + new Vector3(((x + 0.5f) / across - 0.5f) * room.Size.X, 0, (z + 0.5f) * deep - room.Size.Z / 2), size, out float above, out bool isSteady);
                float distance = (place - near).XZDistance2();
                if (distance < least) (any, least) = (place, distance);
                if (distance < leastFree && isSteady && (above <= Carpet || above + size.Y <= room.Size.Y) && IsFree(place, size)) (free, leastFree) = (place, distance);
            }
        TrunkSlot? below = null;
        free ??= FindGap(size) ?? FindOnTop(size, out below);
        if (free == null && MakeRoom(size, carries) is { } made) return made;
        if (free == null && FreeSeatPoints() is [var seat, ..]) return seat;
        TrunkSlot slot = AddPoint(free ?? any, size, carries: carries);
        slot.On = below;
        itemPoints.Add(slot);
        return slot;
    }

    /// <summary>Close to the walls and to what lies there: things of different sizes leave no even rows.</summary>
    Vector3? FindGap(Vector3 size)
    {
        Vector3 free = Vector3.Max((room.Size - size) / 2, Vector3.Zero);
        List<float> across = [-free.X, free.X], along = [-free.Z, free.Z];
        foreach (TrunkSlot other in itemPoints)
        {
            Vector3 middle = other.point.LocalPosition - room.Center, away = (size + other.Size) / 2;
            across.AddRange([middle.X - away.X, middle.X + away.X]);
            along.AddRange([middle.Z - away.Z, middle.Z + away.Z]);
        }
        if (bottles is { } beside) across.AddRange([beside.Min.X - room.Center.X - size.X / 2, beside.Max.X - room.Center.X + size.X / 2]);
        foreach (float z in along)
            foreach (float x in across)
            {
                if (MathF.Abs(x) > free.X + Touching || MathF.Abs(z) > free.Z + Touching || !IsFree(room.Center + new Vector3(x, 0, z), size)) continue;
                Vector3 place = OnFloor(room.Center + new Vector3(x, 0, z), size, out float above, out bool isSteady);
                if (isSteady && (above <= Carpet || above + size.Y <= room.Size.Y)) return place;
            }
        return null;
    }

    /// <summary>On a larger one of its kind that carries none yet, under the lid.</summary>
    Vector3? FindOnTop(Vector3 size, out TrunkSlot? below)
    {
        float floor = room.Center.Y - room.Size.Y / 2;
        foreach (TrunkSlot other in itemPoints)
        {
            if (other.Carries == 0 || other.Size.X < size.X || other.Size.Z < size.Z || itemPoints.Exists(slot => slot.On == other)) continue;
            Vector3 place = other.point.LocalPosition + other.Carries * Vector3.UnitY;
            if (place.Y - floor + size.Y > room.Size.Y) continue;
            OnFloor(place, size, out float above, out _);
            if (above > place.Y - floor) continue;
            below = other;
            return place;
        }
        below = null;
        return null;
    }

    /// <summary>What lies about is packed anew, large things first. Nothing moves when it would not all fit.</summary>
    TrunkSlot? MakeRoom(Vector3 size, float carries)
    {
        TrunkSlot added = AddPoint(default, size, carries: carries);
        TrunkSlot[] before = [.. itemPoints], all = [.. itemPoints.Append(added).OrderByDescending(static slot => slot.Size.X * slot.Size.Z)];
        (Vector3 Place, TrunkSlot? On)[] lay = [.. before.Select(static slot => (slot.point.LocalPosition, slot.On))];
        itemPoints.Clear();
        foreach (TrunkSlot slot in all)
        {
            slot.On = null;
            TrunkSlot? below = null;
            if ((FindGap(slot.Size) ?? FindOnTop(slot.Size, out below)) is not { } place) break;
            (slot.point.LocalPosition, slot.On) = (place, below);
            itemPoints.Add(slot);
        }
        if (itemPoints.Count == all.Length)
        {
            LieAnew();
            return added;
        }
        for (int i = 0; i < before.Length; i++) (before[i].point.LocalPosition, before[i].On) = lay[i];
        itemPoints.Clear();
        itemPoints.AddRange(before);
        added.point.Object.Destroy();
        return null;
    }

    void LieAnew()
    {
        foreach (SceneObject thing in Object.Children) thing.Get<TrunkItem>()?.LieAnew();
    }

    /// <summary>Those of the nitro, which is bolted to the floor: luggage lies beside them.</summary>
    Bounds? FindBottles() => car?.Assembler?.GetCurrentPart(CarAssembler.PlaceId_Nitro) is { Flags.IsInstalled: true } nitro ? FindPlaceOf(nitro) : null;

    /// <summary>Where a part is fitted in here; null for one that belongs elsewhere.</summary>
    public Bounds? FindPlaceOf(MainCarPart part)
    {
        if (part.Object.GetInTree<MeshView>()?.Mesh is not { } mesh) return null;
        // Also while it is still on its way there.
        Matrix4x4 place = Matrix4x4.CreateFromQuaternion(part.heldPart.GetWorldInstalledRotation()) * Matrix4x4.CreateTranslation(part.heldPart.GetWorldInstalledPosition());
        Bounds found = mesh.Bounds.Placed(place * Transform.ToLocal);
        return found.Touches(new Bounds(room.Center - room.Size / 2, room.Center + room.Size / 2)) ? found : null;
    }

    bool IsFree(Vector3 place, Vector3 size)
    {
        if (bottles is { } nitro && Overlap(place, size, nitro.Center, nitro.Size)) return false;
        foreach (TrunkSlot other in itemPoints)
            if (Overlap(place, size, other.point.LocalPosition, other.Size))
                return false;
        return true;
    }

    static bool Overlap(Vector3 place, Vector3 size, Vector3 middle, Vector3 wide) =>
        Vector3.Abs(middle - place) is var away && away.X < (size.X + wide.X) / 2 - Touching && away.Z < (size.Z + wide.Z) / 2 - Touching;

    /// <summary>Onto the loudspeakers, if some stand below any part of it: what lies inside them is never found again. Tells how high that is, and whether it would stay there.</summary>
    Vector3 OnFloor(Vector3 place, Vector3 size, out float above, out bool isSteady)
    {
        place.Y = room.Center.Y - room.Size.Y / 2;
        (above, float middle) = (0, 0);
        for (int corner = 0; corner < 9; corner++)
        {
            Vector3 aside = new Vector3(corner % 3 - 1, 0, corner / 3 - 1) * size * (Squeeze / 2);
            Vector3 lid = Transform.PointToWorld(place + aside + room.Size.Y * Vector3.UnitY);
            float height = room.Size.Y;
            if (!IsInLoudspeaker(lid))
            {
                if (FindHighest(lid) is not { } top) continue;
                height = Transform.PointToLocal(top).Y - place.Y;
            }
            above = MathF.Max(above, height);
            if (aside == default) middle = height;
        }
        isSteady = above - middle <= Carpet;
        return place + above * Vector3.UnitY;
    }

    Vector3? FindHighest(Vector3 lid)
    {
        int count = Stage.Physics.RayAll(lid, -Transform.Up, room.Size.Y, new HitFilter(parts, WithTriggers: false), hits);
        foreach (Hit hit in hits.AsSpan(0, count))
            if (FillsTrunk(hit.Collider))
                return hit.Point;
        return null;
    }

    /// <summary>A tank's collider reaches up through the floor that covers it.</summary>
    static bool FillsTrunk(Collider thing) => thing.Object.GetUpwards<MainCarPart>() is not { } part || part.Door == null && (part.Flags.IsMusic || !part.Flags.IsInstalled);

    /// <summary>Some reach up to the lid. Whoever looks down from within such a one sees nothing below him.</summary>
    bool IsInLoudspeaker(Vector3 place)
    {
        int count = Stage.Physics.OverlapSphere(place, Touching, new HitFilter(parts, WithTriggers: false), found);
        foreach (Collider one in found.AsSpan(0, count))
            if (FillsTrunk(one))
                return true;
        return false;
    }

    /// <summary>Above where somebody sits, in meters. Its sides are higher than its middle.</summary>
    float CushionOf(CarSeat seat)
    {
        float highest = float.NegativeInfinity;
        foreach (MainCarPart part in car?.carParts ?? [])
            if (part.Flags.IsInstalled && part.PlaceID.StartsWith("seat", StringComparison.Ordinal) && part.Object.Get<MeshView>() is { } cushion)
                foreach (Vector3 aside in (ReadOnlySpan<Vector3>)[default, OnCushion * Vector3.UnitX, -OnCushion * Vector3.UnitX, OnCushion * Vector3.UnitZ])
                    if (cushion.IsOn(seat.seat.Position + Transform.DirectionToWorld(aside + AboveCushion * Vector3.UnitY), -Transform.Up, out float below) && below < 2 * AboveCushion)
                        highest = MathF.Max(highest, AboveCushion - below);
        return float.IsFinite(highest) ? highest : -Cushion;
    }

    TrunkSlot AddPoint(Vector3 place, Vector3 size, CarSeat? seat = null, float carries = 0)
    {
        SceneObject point = Object.AddChild("slot");
        point.Transform.LocalPosition = place;
        return new TrunkSlot { point = point.Transform, Size = size, Seat = seat, Carries = carries };
    }
}
