/*
 * Spawns plates, strobes, toys and speakers from content templates, and puts back on the car what
 * its saved records say was on it. The static Spawn methods only make the object, while
 * SpawnAnyNumberPlate, SpawnStrobe and SpawnToy also give it a fresh record. The Init methods and
 * SpawnMultisocketParts go the other way, from record to object, and need CarView with its sockets
 * in place. Plates and strobes remember the part they were stuck onto, so the parts must be
 * restored first: FindCarrier looks for that part, and without it they end up loose near the car.
 */
namespace Kestrum;

/// <summary>What the player stuck onto his car. Everything comes back from its record; what cannot be made this time stays saved.</summary>
public sealed partial class CarAssembler
{
    /// <summary>
    /// The enum's name or the type id completes each prefix to a template path, so renaming an enum
    /// member changes which template is looked for.
    /// </summary>
    const string Plates = "accessories/plates/", Strobes = "accessories/strobes/", Toys = "accessories/toys/", Speakers = "accessories/speakers/";

    // Beside the bumper, as a share of the car's length, and without a box around the car in meters.
    const float PlateBesideCar = 0.6f, PlateWithoutBox = 3;

    public static NumberPlateView? SpawnNumberPlate(ENumberPlateType type, Vector3 pos, Quaternion rotation) => Spawn<NumberPlateView>($"{Plates}{type}", pos, rotation);
    public static StrobeLightView? SpawnStrobeLight(EStrobeType type, Vector3 pos, Quaternion rotation) => Spawn<StrobeLightView>($"{Strobes}{type}", pos, rotation);
    public static ToyView? SpawnToyTemplate(EToyType type, Vector3 pos, Quaternion rotation) => Spawn<ToyView>($"{Toys}{type}", pos, rotation);

    /// <summary>Without a uid it gets a new one.</summary>
    public static MusicCarPart? SpawnMultiSocketPart(string typeId, string? uid)
    {
        if (Spawn<MusicCarPart>($"{Speakers}{typeId}", default, Quaternion.Identity) is not { } part) return null;
        // One id serves as both entityUID and ID. SpawnMultisocketParts later compares ID with the
        // saved uid to see whether a part is already on its socket, so a restored part must keep
        // the uid it was saved with.
        string id = string.IsNullOrEmpty(uid) ? Guid.NewGuid().ToString() : uid;
        (part.nameId, part.PlaceID, part.entityUID, part.ID) = (typeId, typeId, id, id);
        part.Init();
        GripMaker.Find(part);
        part.SetUninstalledState();
        return part;
    }

    /// <summary>A new one for the player; it is saved when he mounts it.</summary>
    public NumberPlateView? SpawnAnyNumberPlate(ENumberPlateType type, Vector3 worldPos, Quaternion worldRot)
    {
        NumberPlateView? plate = SpawnNumberPlate(type, worldPos, worldRot);
        plate?.Init(new CarNumberPlateData { type = type });
        return plate;
    }

    /// <summary>
    /// Unlike a new plate or toy, a strobe has its record stored at once, before it is mounted. If
    /// that record is still not marked as installed when InitStrobeLights runs, it is removed
    /// there.
    /// </summary>
    public StrobeLightView? SpawnStrobe(EStrobeType type, Vector3 worldPos, Quaternion worldRot)
    {
        if (SpawnStrobeLight(type, worldPos, worldRot) is not { } strobe) return null;
        var data = new StrobeData { type = type, UID = Guid.NewGuid().ToString() };
        data.settings.Copy(strobe.templateSettings);
        strobe.entityUID = data.UID;
        strobe.Init(data);
        Container.carData.SaveStrobeData(data);
        return strobe;
    }

    /// <summary>
    /// The record takes its socket type from the template, and InitToys later picks the socket by
    /// it. Nothing is added to installedToys here.
    /// </summary>
    public ToyView? SpawnToy(EToyType type, Vector3 worldPos, Quaternion worldRot)
    {
        if (SpawnToyTemplate(type, worldPos, worldRot) is not { } toy) return null;
        toy.Init(new CarToyData { type = type, socket = toy.toyPosType });
        toy.Drop();
        return toy;
    }

    /// <summary>
    /// The limit itself is not exceeded: with a limit of 4, a car with 3 strobes may take another
    /// and one with 4 may not.
    /// </summary>
    public bool PossibleToInstallMoreStrobeLights() => CarView!.strobeLight.StrobesCount < world.gameConfig.strobeLightsLimitPerCar;

    void InitNumberPlates()
    {
        foreach (NumberPlateView old in Container.plates)
            if (old.IsAlive())
                old.Object.DestroyNow();
        Container.plates.Clear();
        // Front and rear go through separate Try calls, so that trouble with one plate does not
        // keep the other from coming back.
        Try(() => RestorePlate(Container.carData.numberPlate, rear: false));
        Try(() => RestorePlate(Container.carData.numberPlateRear, rear: true));
    }

    void InitStrobeLights()
    {
        // Walks a copy, because the loop removes records from the dictionary itself.
        foreach ((string uid, StrobeData data) in Container.carData.strobeDataDict.ToArray())
        {
            // A strobe that the car already has is left alone, so a second run adds no doubles. If
            // the template is missing, the record stays for another time.
            if (!data.isInstalled) Container.carData.strobeDataDict.Remove(uid);
            else if (!CarView!.strobeLight.Has(data) && SpawnStrobeLight(data.type, CarView.Transform.Position, CarView.Transform.Rotation) is { } strobe) RestoreStrobe(strobe, data);
        }
    }

    void InitToys()
    {
        foreach (CarToyData data in Container.carData.installedToys.ToArray())
            Try(() =>
            {
                // Skips a toy when the car has no socket of its type, or when a toy with this very
                // record already sits there. The record is kept in both cases.
                if (CarView!.toySocketList.Find(socket => socket.toySocketType == data.socket) is not { } socket || socket.toys.Exists(toy => toy.data == data)) return;
                if (SpawnToyTemplate(data.type, socket.Transform.Position, socket.Transform.Rotation) is not { } toy) return;
                toy.Init(data);
                toy.Install(socket);
                if (data.hasBeenColored) toy.meshPainter?.ApplyColor(data.color);
            });
    }

    /// <summary>Those that are there already stay.</summary>
    void SpawnMultisocketParts(CarPartsStates states)
    {
        // Records of parts that are not installed are dropped from the save itself, not just
        // passed over.
        states.multisocketParts.RemoveAll(data => !data.installed);
        foreach (MultisocketPartData data in states.multisocketParts)
        {
            if (CarView!.multiSockets.Find(socket => socket.entityUID == data.socketUid) is not { } socket) continue;
            // Inactive parts count too, so a hidden speaker is not spawned a second time.
            if (socket.Object.GetInTree<MusicCarPart>(includeInactive: true)?.ID == data.uid) continue;
            if (SpawnMultiSocketPart(data.placeId!, data.uid) is not { } part)
            {
                Clog.LogError($"Failed to spawn multisocket part: {data.placeId}");
                continue;
            }
            part.SetMultisocketData(data);
            part.heldPart.SetNewSocketAndReparent(socket.Transform);
            part.SetInstalledState(animate: false);
            // Comes last, since the saved offset is meant for a part that already hangs on its
            // socket.
            part.heldPart.ApplyLocalOffset(data.customPosition);
        }
    }

    /// <summary>
    /// Restores a plate that was installed or stashed. Stashed means that its part was gone: such a
    /// plate lies beside the car, and on a later load with the part back the two flags swap again
    /// and it is mounted.
    /// </summary>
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

    /// <summary>
    /// The socket, or the car's visible root when there is none, gives the plate a first place. A
    /// carrier with a saved position then overrides it; without one the plate stays where it was
    /// put.
    /// </summary>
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
        // The sign chooses the end of the car. With a box 4 long, the plate lies 0.6 * 4 = 2.4
        // from its center, which is 0.4 beyond the bumper at 2; the rear plate gets -2.4.
        float side = rear ? -1 : 1;
        Transform car = CarView!.Transform;
        Vector3 place = CarView.protectCollider is { } box
            ? box.Transform.PointToWorld(box.Center + new Vector3(0, 0.25f, side * PlateBesideCar * box.Size.Z))
            : car.Position + car.Forward * (side * PlateWithoutBox);
        plate.Object.SetParent(null);
        plate.Transform.SetPose(place, Angles.ToRotation(new Vector3(90, 0, 90)));
        plate.prop.Throw();
    }

    void RestoreStrobe(StrobeLightView strobe, StrobeData data)
    {
        strobe.entityUID = data.UID!;
        strobe.Init(data);
        MainCarPart? carrier = FindCarrier(data.positionData.parentId, out bool isGone);
        if (isGone)
        {
            // With its part gone, the strobe is dropped from 2 above the car and never reaches
            // AddStrobeView.
            strobe.UnInstall();
            strobe.Transform.SetPose(CarView!.Transform.Position + Vector3.UnitY * 2, Quaternion.Identity);
            strobe.prop.Throw();
            return;
        }
        // The parent must be set before the saved position is written, and Install is told not to
        // set a position of its own afterwards.
        strobe.Object.SetParent(carrier?.Object ?? CarView!.visibleRoot, keepWorldPose: false);
        CustomRaycastPosition.Write(data.positionData, strobe.Transform);
        strobe.Install(CarView!.strobeLightSocket, initPosition: false);
        CarView.strobeLight.AddStrobeView(strobe);
    }

    /// <summary>The part that something was stuck onto; none is the car itself.</summary>
    MainCarPart? FindCarrier(string? uid, out bool isGone)
    {
        isGone = false;
        if (string.IsNullOrWhiteSpace(uid)) return null;
        MainCarPart? part = FindConfig(uid) is { } config && IsInstalledPlaceId(config.placeId) ? GetCurrentPart(config.placeId) : null;
        // Gone covers a part that is unknown, not installed, or replaced: if "a" was saved and the
        // place now holds "b", the ids differ. A blank uid has returned earlier with isGone false,
        // as the car itself cannot be gone.
        isGone = part?.ID != uid;
        return isGone ? null : part;
    }

    /// <summary>A plate does not stay on a part that is taken off.</summary>
    static void DropPlateOf(MainCarPart part)
    {
        if (part.Object.GetInTree<AccessorySocket>(includeInactive: true)?.numberPlate is not { } plate) return;
        plate.prop.Throw();
        plate.UnInstall();
    }

    /// <summary>
    /// Gives null when the content lacks the template, which callers take as a reason to skip the
    /// item rather than as an error.
    /// </summary>
    static T? Spawn<T>(string template, Vector3 position, Quaternion rotation) where T : Component
    {
        Stage stage = Stage.Current;
        if (!stage.Content.Has(template)) return null;
        SceneObject made = stage.Content.Template(template).Spawn();
        made.Transform.SetPose(position, rotation);
        made.Active = true;
        return made.Get<T>();
    }
}
