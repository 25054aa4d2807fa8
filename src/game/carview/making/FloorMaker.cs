namespace Kestrum;

/// <summary>Finds room on the workshop's floor for every part while it is off the car, as near to its place there as can be.</summary>
static class FloorMaker
{
    const float Gap = 0.08f;

    /// <summary>The car stands a centimeter above the floor.</summary>
    const float AboveFloor = -0.008f;

    // Narrower than that for its height, a thing would fall over: it is laid flat.
    const float SteadyHeight = 2.2f;

    /// <summary>From the middle of a car; what belongs nearer to it is at home on both sides.</summary>
    const float Aside = 0.3f;

    /// <summary>So many meters more the way round the car feels like.</summary>
    const float AcrossCar = 4;

    /// <summary>In square meters of floor.</summary>
    const float Large = 0.6f;

    /// <summary>How far what nobody can touch of a part, such as a hose, may be in the floor.</summary>
    const float MaySink = 0.02f, SinksBadly = 10, Crooked = 0.4f;

    /// <summary>Corners of a part that tell which way it points.</summary>
    const int EnoughCorners = 100;

    /// <summary>The cosines of 12 degrees, and of half of 2.</summary>
    const float AsWanted = 0.978f, StillStraight = 0.99985f;

    static readonly Quaternion[] waysToLie = [Quaternion.Identity, AQuarterRound(Vector3.UnitX), AQuarterRound(-Vector3.UnitX), AQuarterRound(Vector3.UnitZ), AQuarterRound(-Vector3.UnitZ)];

    /// <param name="Home">Where it belongs on the car.</param>
    /// <param name="Lowest">What touches the floor, seen from its own place.</param>
    sealed record Item(MainCarPart Part, Quaternion Turn, Vector3 Size, Vector3 Center, float Lowest, Vector2 Home)
    {
        public Item Turned => this with { Turn = AQuarterRound(Vector3.UnitY) * Turn, Size = new Vector3(Size.Z, Size.Y, Size.X) };
    }

    readonly record struct Spot(Vector2 From, Vector2 To, float Height);

    /// <summary>One part after the other, since all of them take longer than a frame.</summary>
    public static void Make(CarModel car)
    {
        var items = new List<Item>();
        car.Root.Scene!.Build([.. car.View.carParts.Select(part => (Action)(() => items.Add(Lay(part, car.Root.Transform)))), () => MakePlaces(car, items)]);
    }

    static void MakePlaces(CarModel car, List<Item> items)
    {
        GameWorld world = GameWorld.Self;
        SceneObject floor = car.Root.AddChild("loose parts");
        var taken = new List<Spot>();
        List<string>? open = car.CarId == GameConfig.ID_Tutor_Car_Assemble ? world.carPartList.Car10PartsToSetUnistalled : null;
        car.Root.Scene!.Build(items.OrderBy(item => RankOf(item, car.Config.internalHiddenParts, open)).ThenByDescending(static item => item.Size.X * item.Size.Z).Select(item => (Action)(() => MakePlace(item))));

        void MakePlace(Item item)
        {
            if (FindRoom(item, world.partsFloor.areas, taken) is not { } room) return;
            SceneObject made = floor.AddChild(item.Part.PlaceID);
            made.Transform.SetLocalPose(room.Place, room.Turn);
            car.Views.detachedPlaces.Add(made.Add(new DetachedCarPartPlace { id = item.Part.ID, placeId = item.Part.PlaceID }));
        }
    }

    /// <summary>Where only these ever lie about, nobody has to look for them behind a machine.</summary>
    public static void LayNearest(CarView car, IEnumerable<MainCarPart> few)
    {
        var taken = new List<Spot>();
        foreach (Item item in few.Select(part => Lay(part, car.Transform)).OrderByDescending(static item => item.Size.X * item.Size.Z))
            if (car.Assembler!.Container.GetDetachedPlace(item.Part.ID) is { } place && FindRoom(item, car.world.partsFloor.inSight, taken) is { } room)
                place.Transform.SetLocalPose(room.Place, room.Turn);
    }

    static (Vector3 Place, Quaternion Turn)? FindRoom(Item item, List<FloorArea> areas, List<Spot> taken)
    {
        float nearest = float.MaxValue;
        Spot? asItIs = FindSpot(item, areas, taken, ref nearest), turned = FindSpot(item.Turned, areas, taken, ref nearest);
        if ((turned ?? asItIs) is not { } spot) return null;
        taken.Add(spot);
        Item laid = turned == null ? item : item.Turned;
        Vector2 middle = (spot.From + spot.To) / 2;
        Vector3 from = Vector3.Transform(laid.Center, laid.Turn);
        return (new Vector3(middle.X - from.X, spot.Height + AboveFloor - laid.Lowest, middle.Y - from.Z), laid.Turn);
    }

    /// <summary>What is heavy is carried the shortest way, what is small is soonest lost, and what nobody sees of a car may lie behind the rest.</summary>
    /// <param name="open">Of a car that comes half built: what is on it already keeps nothing else far away.</param>
    static int RankOf(Item item, List<string> hidden, List<string>? open) => item.Part switch
    {
        WheelCarPart or { PlaceID: CarAssembler.PlaceId_Battery } => 0,
        { PlaceID: var id } when open != null => open.Contains(id) ? 1 : 3,
        { PlaceID: var id } when hidden.Contains(id) => 3,
        _ => item.Size.X * item.Size.Z < Large ? 1 : 2,
    };

    /// <summary>In line with what lies there already. Null when none is nearer.</summary>
    static Spot? FindSpot(Item item, List<FloorArea> areas, List<Spot> taken, ref float nearest)
    {
        var size = new Vector2(item.Size.X, item.Size.Z);
        Spot? best = null;
        foreach (FloorArea area in areas)
        {
            Vector2 last = area.to - size;
            if (last.X < area.from.X || last.Y < area.from.Y) continue;
            List<float> columns = Lines(area.from.X, last.X, item.Home.X - size.X / 2), rows = Lines(area.from.Y, last.Y, item.Home.Y - size.Y / 2);
            foreach (Spot other in taken)
            {
                if (other.From.X > area.to.X || other.To.X < area.from.X || other.From.Y > area.to.Y || other.To.Y < area.from.Y) continue;
                AddWithin(columns, area.from.X, last.X, other.To.X + Gap, other.From.X - Gap - size.X, other.From.X);
                AddWithin(rows, area.from.Y, last.Y, other.To.Y + Gap, other.From.Y - Gap - size.Y, other.From.Y);
            }
            foreach (float x in columns)
                foreach (float z in rows)
                {
                    var from = new Vector2(x, z);
                    float way = WayBetween(from + size / 2, item.Home);
                    if (way >= nearest) continue;
                    var spot = new Spot(from, from + size, area.height);
                    if (IsFree(spot, taken)) (best, nearest) = (spot, way);
                }
        }
        return best;
    }

    static List<float> Lines(float first, float last, float wanted) => [first, last, Math.Clamp(wanted, first, last)];

    static void AddWithin(List<float> lines, float first, float last, params ReadOnlySpan<float> more)
    {
        foreach (float one in more)
            if (one >= first && one <= last && !lines.Contains(one))
                lines.Add(one);
    }

    static float WayBetween(Vector2 place, Vector2 home) => Vector2.Distance(place, home) + (MathF.Abs(home.X) > Aside && place.X * home.X < 0 ? AcrossCar : 0);

    static bool IsFree(in Spot spot, List<Spot> taken)
    {
        const float Near = Gap - 0.001f;
        foreach (Spot other in taken)
            if (spot.From.X < other.To.X + Near && other.From.X < spot.To.X + Near && spot.From.Y < other.To.Y + Near && other.From.Y < spot.To.Y + Near)
                return false;
        return true;
    }

    static Quaternion AQuarterRound(Vector3 axis) => Quaternion.CreateFromAxisAngle(axis, MathF.PI / 2);

    static Item Lay(MainCarPart part, Transform car)
    {
        List<Vector3> seen = CornersOf(part);
        Bounds bounds = BoundsOf(seen, Quaternion.Identity);
        Vector3 size = bounds.Size;
        bool isSteady = size.Y <= SteadyHeight * Math.Min(size.X, size.Z);

        // The side that shows on the car stays up.
        Vector3 origin = car.PointToLocal(part.Transform.Position), home = car.PointToLocal(part.Transform.PointToWorld(bounds.Center));
        float outward = origin.X < 0 ? -1 : 1, ahead = origin.Z < 0 ? -1 : 1;
        Quaternion turn = Settle(part, seen, isSteady ? Quaternion.Identity : size.X < size.Z
            ? AQuarterRound(outward * Vector3.UnitZ)
            : AQuarterRound(-ahead * Vector3.UnitX), out float lowest);
        bounds = BoundsOf(seen, turn);
        return new Item(part, turn, bounds.Size, Vector3.Transform(bounds.Center, Quaternion.Conjugate(turn)), lowest, new Vector2(home.X, home.Z));
    }

    /// <summary>As it would fall over anyway: so it lies still from the first moment, and clear of the others. What will not lie as wanted lies as flat as it can.</summary>
    static Quaternion Settle(MainCarPart part, List<Vector3> seen, Quaternion wanted, out float lowest)
    {
        lowest = BoundsOf(seen, wanted).Min.Y;
        Vector3[] feet = FeetOf(part, out Vector3 center);
        if (feet.Length == 0) return wanted;
        (Quaternion best, float least) = (wanted, float.MaxValue);
        foreach (Quaternion way in waysToLie)
        {
            Quaternion turn = Resting.From(way * wanted, feet, center);
            Bounds bounds = BoundsOf(seen, turn);
            float floor = feet.Min(foot => Vector3.Transform(foot, turn).Y), sunk = floor - bounds.Min.Y;
            float badness = bounds.Size.Y + SinksBadly * MathF.Max(sunk - MaySink, 0) + Crooked * (1 - LevelOf(turn));
            if (badness >= least) continue;
            (best, least, lowest) = (turn, badness, floor);
            if (way.IsIdentity && sunk < MaySink && Vector3.Transform(Vector3.UnitY, turn * Quaternion.Conjugate(wanted)).Y > AsWanted) break;
        }
        return MathF.Abs(Quaternion.Dot(best, wanted)) > StillStraight ? best : Straighten(best, seen);
    }

    /// <summary>1 with one of its sides flat on the floor.</summary>
    static float LevelOf(Quaternion turn) => MathF.Max(MathF.Abs(Vector3.Transform(Vector3.UnitY, turn).Y), MathF.Max(MathF.Abs(Vector3.Transform(Vector3.UnitX, turn).Y), MathF.Abs(Vector3.Transform(Vector3.UnitZ, turn).Y)));

    /// <summary>All that may touch the floor.</summary>
    static Vector3[] FeetOf(MainCarPart part, out Vector3 center)
    {
        center = default;
        if (((part._colliders[0] as MeshCollider)?.Mesh ?? part.Object.Get<MeshView>()?.Mesh?.Solid) is not { } solid) return [];
        center = solid.FindCenterOfMass();
        List<Vector3> feet = solid.Pieces.Length > 0 ? [.. solid.Pieces.SelectMany(static piece => piece)] : [.. solid.Points];
        if (part.heldPart.lyingOn is BoxCollider box)
            for (int corner = 0; corner < 8; corner++)
                feet.Add(box.Center + box.Size / 2 * new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1));
        return [.. feet];
    }

    /// <summary>In line with the walls, as tidy people lay things out.</summary>
    static Quaternion Straighten(Quaternion turn, List<Vector3> seen)
    {
        Quaternion best = turn;
        float least = float.MaxValue;
        for (int degrees = -44; degrees <= 45; degrees += 2)
        {
            Quaternion next = Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180) * turn;
            Vector3 size = BoundsOf(seen, next, 1 + seen.Count / EnoughCorners).Size;
            float room = size.X * size.Z * (1 + MathF.Abs(degrees) * 0.001f);
            if (room < least) (best, least) = (next, room);
        }
        return best;
    }

    static Bounds BoundsOf(List<Vector3> corners, Quaternion turn, int step = 1)
    {
        (Vector3 least, Vector3 most) = (new(float.MaxValue), new(float.MinValue));
        var matrix = Matrix4x4.CreateFromQuaternion(turn);
        for (int i = 0; i < corners.Count; i += step)
        {
            Vector3 at = Vector3.Transform(corners[i], matrix);
            (least, most) = (Vector3.Min(least, at), Vector3.Max(most, at));
        }
        return corners.Count == 0 ? default : new Bounds(least, most);
    }

    /// <summary>Of all that is drawn of it, a wheel with its tire, but not of other parts that hang on it in the car.</summary>
    static List<Vector3> CornersOf(MainCarPart part)
    {
        var views = new List<MeshView>();
        part.Object.GetInTree(views, includeInactive: true);
        var corners = new List<Vector3>();
        foreach (MeshView view in views)
        {
            if (view.Mesh is not { } mesh || view.Object.Name.Contains(ScrewView.Mark) || view.Object.GetUpwards<MainCarPart>(includeInactive: true) != part) continue;
            Matrix4x4 inPart = view.Transform.ToWorld * part.Transform.ToLocal;
            foreach (Vector3[] piece in mesh.Pieces)
                foreach (Vector3 corner in piece)
                    corners.Add(Vector3.Transform(corner, inPart));
            if (mesh.Pieces.Length > 0) continue;
            foreach (MeshVertex corner in mesh.Vertices) corners.Add(Vector3.Transform(corner.Position, inPart));
        }
        return corners;
    }
}
