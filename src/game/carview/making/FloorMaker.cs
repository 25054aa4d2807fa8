namespace Kestrum;

/// <summary>Finds room on the workshop's floor for every part while it is off the car, as near to its place there as can be.</summary>
static class FloorMaker
{
    const float Gap = 0.08f, Step = 0.1f, AboveFloor = 0.01f, LayerHeight = 0.6f;
    const int MostLayers = 4;

    // Narrower than that for its height, a thing would fall over: it is laid flat.
    const float SteadyHeight = 2.2f;

    /// <summary>From the middle of a car; what belongs nearer to it is at home on both sides.</summary>
    const float Aside = 0.3f;

    /// <summary>So many meters more the way round the car feels like.</summary>
    const float AcrossCar = 4;

    /// <summary>In square meters of floor.</summary>
    const float Large = 0.6f;

    /// <param name="Home">Where it belongs on the car.</param>
    sealed record Item(MainCarPart Part, Quaternion Turn, Vector3 Size, Vector3 Center, Vector2 Home)
    {
        public Item Turned => this with { Turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2) * Turn, Size = new Vector3(Size.Z, Size.Y, Size.X) };
    }

    /// <summary>On the floor, or on top of what lies there.</summary>
    readonly record struct Spot(Vector2 From, Vector2 To, int Layer, float Height);

    public static void Make(CarModel car)
    {
        GameWorld world = GameWorld.Self;
        SceneObject floor = car.Root.AddChild("loose parts");
        var taken = new List<Spot>();
        List<string>? open = car.CarId == GameConfig.ID_Tutor_Car_Assemble ? world.carPartList.Car10PartsToSetUnistalled : null;
        foreach (Item item in car.View.carParts.Select(part => Lay(part, car.Root.Transform)).OrderBy(item => RankOf(item, car.Config.internalHiddenParts, open)).ThenByDescending(static item => item.Size.X * item.Size.Z))
        {
            if (FindRoom(item, world.partsFloor.areas, taken) is not { } room) continue;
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
        for (int layer = 0; layer < MostLayers; layer++)
        {
            float nearest = float.MaxValue;
            Spot? asItIs = FindSpot(item, layer, areas, taken, ref nearest), turned = FindSpot(item.Turned, layer, areas, taken, ref nearest);
            if ((turned ?? asItIs) is not { } spot) continue;
            taken.Add(spot);
            Item laid = turned == null ? item : item.Turned;
            Vector2 middle = (spot.From + spot.To) / 2;
            return (new Vector3(middle.X, spot.Height + AboveFloor + laid.Size.Y / 2, middle.Y) - Vector3.Transform(laid.Center, laid.Turn), laid.Turn);
        }
        return null;
    }

    /// <summary>What is heavy is carried the shortest way, what is small is soonest lost, and what nobody sees of a car goes on first, so it may lie on top of the rest.</summary>
    /// <param name="open">Of a car that comes half built: what is on it already keeps nothing else far away.</param>
    static int RankOf(Item item, List<string> hidden, List<string>? open) => item.Part switch
    {
        WheelCarPart or { PlaceID: CarAssembler.PlaceId_Battery } => 0,
        { PlaceID: var id } when open != null => open.Contains(id) ? 1 : 3,
        { PlaceID: var id } when hidden.Contains(id) => 3,
        _ => item.Size.X * item.Size.Z < Large ? 1 : 2,
    };

    /// <summary>Null when none is nearer.</summary>
    static Spot? FindSpot(Item item, int layer, List<FloorArea> areas, List<Spot> taken, ref float nearest)
    {
        var size = new Vector2(item.Size.X, item.Size.Z);
        Spot? best = null;
        foreach (FloorArea area in areas)
            for (float x = area.from.X; x + size.X <= area.to.X; x += Step)
                for (float z = area.from.Y; z + size.Y <= area.to.Y; z += Step)
                {
                    var from = new Vector2(x, z);
                    float way = WayBetween(from + size / 2, item.Home);
                    if (way >= nearest) continue;
                    var spot = new Spot(from, from + size, layer, area.height + layer * LayerHeight);
                    if (IsFree(spot, taken)) (best, nearest) = (spot, way);
                }
        return best;
    }

    static float WayBetween(Vector2 place, Vector2 home) => Vector2.Distance(place, home) + (MathF.Abs(home.X) > Aside && place.X * home.X < 0 ? AcrossCar : 0);

    static bool IsFree(in Spot spot, List<Spot> taken)
    {
        foreach (Spot other in taken)
            if (other.Layer == spot.Layer && spot.From.X < other.To.X + Gap && other.From.X < spot.To.X + Gap && spot.From.Y < other.To.Y + Gap && other.From.Y < spot.To.Y + Gap)
                return false;
        return true;
    }

    static Item Lay(MainCarPart part, Transform car)
    {
        Bounds bounds = BoundsOf(part);
        Vector3 size = bounds.Size;
        bool isSteady = size.Y <= SteadyHeight * Math.Min(size.X, size.Z);

        // The side that shows on the car stays up.
        Vector3 origin = car.PointToLocal(part.Transform.Position), home = car.PointToLocal(part.Transform.PointToWorld(bounds.Center));
        float outward = origin.X < 0 ? -1 : 1, ahead = origin.Z < 0 ? -1 : 1;
        Quaternion turn = isSteady ? Quaternion.Identity : size.X < size.Z
            ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, outward * MathF.PI / 2)
            : Quaternion.CreateFromAxisAngle(Vector3.UnitX, -ahead * MathF.PI / 2);
        return new Item(part, turn, Vector3.Abs(Vector3.Transform(size, turn)), bounds.Center, new Vector2(home.X, home.Z));
    }

    /// <summary>Of all that is drawn of it, a wheel with its tire.</summary>
    static Bounds BoundsOf(MainCarPart part)
    {
        var views = new List<MeshView>();
        part.Object.GetInTree(views, includeInactive: true);
        Bounds? all = null;
        foreach (MeshView view in views)
        {
            if (view.Mesh is not { Bounds: var own } || view.Object.Name.Contains(ScrewView.Mark)) continue;
            Vector3 one = part.Transform.PointToLocal(view.Transform.PointToWorld(own.Min)), other = part.Transform.PointToLocal(view.Transform.PointToWorld(own.Max));
            var placed = new Bounds(Vector3.Min(one, other), Vector3.Max(one, other));
            all = all?.With(placed) ?? placed;
        }
        return all ?? default;
    }
}
