namespace Kestrum;

/// <summary>Number plates: on their holders, on a part of the car, or on the floor when that part is gone.</summary>
public sealed class Plates(CarAssembler car)
{
    const string Folder = "accessories/plates/";

    // Beside the bumper, as a share of the car's length, and without a box around the car in meters.
    const float PlateBesideCar = 0.6f, PlateWithoutBox = 3;

    readonly List<NumberPlateView> plates = new(2);

    public IReadOnlyList<NumberPlateView> Views => plates;
    CarAssemblingContainer Container => car.Container;
    CarView CarView => car.CarView!;

    public static NumberPlateView? SpawnNumberPlate(ENumberPlateType type, Vector3 pos, Quaternion rotation) => Accessory.Spawn<NumberPlateView>($"{Folder}{type}", pos, rotation);

    /// <summary>A new one for the player; it is saved when he mounts it.</summary>
    public NumberPlateView? SpawnAnyNumberPlate(ENumberPlateType type, Vector3 worldPos, Quaternion worldRot)
    {
        NumberPlateView? plate = SpawnNumberPlate(type, worldPos, worldRot);
        plate?.Init(new CarNumberPlateData { type = type });
        return plate;
    }

    internal void Restore()
    {
        foreach (NumberPlateView old in plates)
            if (old.IsAlive())
                old.Object.DestroyNow();
        plates.Clear();
        CarAssembler.Try(() => RestorePlate(Container.carData.numberPlate, rear: false));
        CarAssembler.Try(() => RestorePlate(Container.carData.numberPlateRear, rear: true));
    }

    void RestorePlate(CarNumberPlateData data, bool rear)
    {
        MainCarPart? carrier = Accessory.FindCarrier(car, data.positionData.parentId, out bool isGone);
        if (data is not ({ isInstalled: true } or { stashed: true })) return;
        // A plate whose part is back returns to it.
        (data.isInstalled, data.stashed) = (!isGone, isGone);
        if (SpawnNumberPlate(data.type, default, Quaternion.Identity) is not { } plate) return;

        plate.Init(data);
        plates.Add(plate);
        if (isGone) LayBesideCar(plate, rear);
        else Mount(plate, CarView.Accessories.GetNumberPlateSocket(rear), carrier);
    }

    void Mount(NumberPlateView plate, AccessorySocket? socket, MainCarPart? carrier)
    {
        if (socket != null) plate.Install(socket, plate.data!.isRear);
        else
        {
            plate.prop.SetKinematicTrigger();
            plate.Transform.SetParentAndCopy(CarView.visibleRoot.Transform);
        }
        if (!plate.data!.positionData.HasBeenSet) return;
        if (carrier != null) plate.Object.SetParent(carrier.Object);
        CustomRaycastPosition.Write(plate.data.positionData, plate.Transform);
    }

    void LayBesideCar(NumberPlateView plate, bool rear)
    {
        float side = rear ? -1 : 1;
        Transform view = CarView.Transform;
        Vector3 place = CarView.protectCollider is { } box
            ? box.Transform.PointToWorld(box.Center + new Vector3(0, 0.25f, side * PlateBesideCar * box.Size.Z))
            : view.Position + view.Forward * (side * PlateWithoutBox);
        plate.Object.SetParent(null);
        plate.Transform.SetPose(place, Angles.ToRotation(new Vector3(90, 0, 90)));
        plate.prop.Throw();
    }

    /// <summary>A plate does not stay on a part that is taken off.</summary>
    internal static void DropFrom(MainCarPart part)
    {
        if (part.Object.GetInTree<AccessorySocket>(includeInactive: true)?.numberPlate is not { } plate || !plate.Object.IsWithin(part.Object)) return;
        plate.prop.Throw();
        plate.UnInstall();
    }
}
