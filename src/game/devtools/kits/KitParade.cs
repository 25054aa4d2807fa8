namespace Kestrum;

/// <summary>All cars of the game on steps like a choir, in the same kits, so that one that looks wrong is seen at once.</summary>
public sealed class KitParade : EntryPoint
{
    public CarSpawner spawner = null!;
    public int columns = 4;

    /// <summary>From one car to the next: aside, up and back, in meters.</summary>
    public Vector3 gap = new(4.6f, 2.6f, 3);

    /// <summary>How all are turned.</summary>
    public float turn = 215;

    readonly List<CarView> cars = [];

    /// <summary>Of each kind the last one whose id has this word; nothing for none.</summary>
    public async Task Dress(string word)
    {
        foreach (CarView car in cars)
        {
            CarAssembler assembler = car.Assembler!;
            var look = new Dictionary<string, string>();
            foreach ((string id, BodyKitsItemData item) in assembler.Container.kitsDb.kitsShopDb.shopMeta)
                foreach (string uid in item.itemsIds)
                {
                    string place = assembler.GetPlaceId(uid);
                    if (word != "" && id.Contains(word, StringComparison.Ordinal)) look[place] = uid;
                    else look.TryAdd(place, assembler.Variants.StockPartOf(place));
                }
            await new KitsOnShow(car).Show([.. look.Select(part => (part.Key, part.Value))]);
        }
    }

    public void Turn(float degrees)
    {
        foreach (CarView car in cars) car.WarpNow(car.Transform.Position, Angles.ToRotation(new Vector3(0, degrees, 0)));
    }

    /// <summary>From near, in degrees round it and above it.</summary>
    public void LookAt(ECarID id, float round, float above, float distance)
    {
        Transform car = cars.Find(car => car.carId == id)!.Transform;
        Vector3 way = Vector3.Transform(Vector3.UnitZ, car.Rotation * Angles.ToRotation(new Vector3(-above, round, 0)));
        Vector3 middle = car.Position + Vector3.UnitY * 0.5f;
        Transform eye = Stage.Drawing.Camera!.Transform;
        eye.SetPose(middle + way * distance, (-way).LookRotation());
        Stage.Drawing.Camera.FieldOfView = 34;
    }

    protected override async Task Open(CancellationToken token)
    {
        spawner.Init(world);
        world.carSpawner = spawner;
        foreach (ECarID id in world.carsDb.meta.Keys)
        {
            SceneObject place = Object.AddChild(id.ToString());
            int row = cars.Count / columns;
            place.Transform.SetLocalPose(new Vector3((cars.Count % columns - (columns - 1) / 2f) * gap.X, row * gap.Y, row * gap.Z), Angles.ToRotation(new Vector3(0, turn, 0)));
            if (await spawner.SpawnOrderCar(id, place.Transform, limitParts: true) is not { } car) continue;
            car.EnterState(ECarViewState.Menu);
            cars.Add(car);
        }
    }
}

[Cheats("Places", "car-spoiler")]
static class KitParadeCheats
{
    static KitParade Parade => Stage.Current.Scenes.FindFirst<KitParade>()!;

    /// <summary>In all kits of a kind, such as "street".</summary>
    public static Task DressCars(string word = "street") => Parade.Dress(word);
    public static void TurnCars(float degrees = 35) => Parade.Turn(degrees);
    public static void SeeCarFromNear(ECarID car, float round = 35, float above = 12, float distance = 7.5f) => Parade.LookAt(car, round, above, distance);
}
