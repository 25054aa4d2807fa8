namespace Kestrum;

/// <summary>
/// On the model of a car: makes a working car of it. The model says where everything is; each subsystem adds what it knows
/// about, in a class of its own that gets the <see cref="CarModel"/>.
/// </summary>
public sealed class CarMaker : Component, IChecked, IBringsCar
{
    /// <summary>In this order; later ones find what earlier ones made.</summary>
    static readonly Action<CarModel>[] makers =
    [
        PartMaker.Make, GripMaker.Make, RoomMaker.Make, FallingCarPartSafety.Hang, BelowCar.Hang, CarStands.Hang, DoorMaker.Make, SocketMaker.Make,
        EngineMaker.Make, SteeringWheelMaker.Make, TankMaker.Make, BatteryMaker.Make, SeatMaker.Make, AccessoryMaker.Make, MusicMaker.Make, FloorMaker.Make, DriveMaker.Make, DriveMaker.Connect, MakeFeatures,
    ];

    /// <summary>They come with every car, besides its model.</summary>
    public static IEnumerable<string> Templates => [EngineMaker.Steam, CarStands.Stand, SteeringWheelMaker.Hands, Quorv_Settings.Instance.drive.Path];

    [MainField] public ECarID carId;
    ECarID IBringsCar.Car => carId;

    /// <summary>As it leaves the works; without one, the model's own.</summary>
    public Color? paint;

    /// <summary>How much of that paint is metal flakes, 0 to 1.</summary>
    public float metallic;

    protected override void OnCreated()
    {
        // Until somebody places it.
        Object.Transform.Position -= Vector3.UnitY * CarSpawner.OutOfSight;
        var car = new CarModel(Object, carId, GameWorld.GetOrMake().carsDb.configs[carId]) { Paint = paint, Metallic = metallic };
        Object.Scene!.Build(makers.Select<Action<CarModel>, Action>(make => () => make(car)));
    }

    static void MakeFeatures(CarModel car)
    {
        var features = new List<ICarFeature>();
        car.Root.GetInTree(features, includeInactive: true);
        foreach (ICarFeature feature in features) feature.Init(car);
    }

    public void Check(Complaints complaints)
    {
        if (complaints.Content.Asset<CarsDB>(CarsDB.File).configs.TryGetValue(carId, out CarPartsConfig? parts)) new CarModelCheck(Object, parts, complaints).Run();
        else complaints.Add("carId", $"nothing is known of the parts of {carId}; add them to cars/models/{carId}");
    }
}
