namespace Kestrum;

/// <summary>Number plates: on their holders, on a part of the car, or on the floor when that part is gone.</summary>
public sealed partial class CarAssembler
{
    const string Plates = "accessories/plates/";

    // Beside the bumper, as a share of the car's length, and without a box around the car in meters.
    const float PlateBesideCar = 0.6f, PlateWithoutBox = 3;

    public static NumberPlateView? SpawnNumberPlate(ENumberPlateType type, Vector3 pos, Quaternion rotation) => Spawn<NumberPlateView>($"{Plates}{type}", pos, rotation);

    /// <summary>A new one for the player; it is saved when he mounts it.</summary>
    public NumberPlateView? SpawnAnyNumberPlate(ENumberPlateType type, Vector3 worldPos, Quaternion worldRot)
    {
        NumberPlateView? plate = SpawnNumberPlate(type, worldPos, worldRot);
        plate?.Init(new CarNumberPlateData { type = type });
        return plate;
    }

    void InitNumberPlates()
    {
        foreach (NumberPlateView old in Container.plates)
            if (old.IsAlive())
                old.Object.DestroyNow();
        Container.plates.Clear();
        Try(() => RestorePlate(Container.carData.numberPlate, rear: false));
        Try(() => RestorePlate(Container.carData.numberPlateRear, rear: true));
    }

    void RestorePlate(CarNumberPlateData data, bool rear)
    {
        MainCarPart? carrier = FindCarrier(data.positionData.parentId, out bool isGone);
        if (data is not ({ isInstalled: true } or { stashed: true })) return;
        // A plate whose part is back returns to it.
        (data.isInstalled, data.stashed) = (!isGone, isGone);
        if (SpawnNumberPlate(data.type, default, Quaternion.Identity) is not { } plate) return;

        plate.Init(data);
        Container.plates.Add(plate);
        if (isGone) LayBesideCar(plate, rear);
        else Mount(plate, CarView!.GetNumberPlateSocket(rear), carrier);
    }

    void Mount(NumberPlateView plate, AccessorySocket? socket, MainCarPart? carrier)
    {
        if (socket != null) plate.Install(socket, plate.data!.isRear);
        else
        {
            plate.prop.SetKinematicTrigger();
            plate.Transform.SetParentAndCopy(CarView!.visibleRoot.Transform);
        }
        if (carrier != null && plate.data!.positionData.HasBeenSet)
        {
            plate.Object.SetParent(carrier.Object);
            CustomRaycastPosition.SetWorldPosition(plate.data.positionData, plate.Transform, carrier.Transform);
        }
    }

    void LayBesideCar(NumberPlateView plate, bool rear)
    {
        float side = rear ? -1 : 1;
        Transform car = CarView!.Transform;
        Vector3 place = CarView.protectCollider is { } box
            ? box.Transform.PointToWorld(box.Center + new Vector3(0, 0.25f, side * PlateBesideCar * box.Size.Z))
            : car.Position + car.Forward * (side * PlateWithoutBox);
        plate.Object.SetParent(null);
        plate.Transform.SetPose(place, Angles.ToRotation(new Vector3(90, 0, 90)));
        plate.prop.Throw();
    }

    /// <summary>A plate does not stay on a part that is taken off.</summary>
    static void DropPlateOf(MainCarPart part)
    {
        if (part.Object.GetInTree<AccessorySocket>(includeInactive: true)?.numberPlate is not { } plate) return;
        plate.prop.Throw();
        plate.UnInstall();
    }
}
