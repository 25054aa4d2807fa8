/*
 * Offers demo steps that furnish the player's car with accessories and body kits, and steps that
 * test for them. DressUp and Tune write into the data of the car and end with SaveAll; the light
 * on the roof also goes straight into the scene. IsDressedUp and IsTuned look for what is mounted,
 * not just written down, so they belong after the car has been loaded again.
 */
namespace Kestrum;

/// <summary>Lets a demo begin with a car that somebody loves, and stick more onto it.</summary>
static class AccessoryVerbs
{
    const string Plate = "FIDO 24";

    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Do("given plates, lights, toys and speakers on the car", _ => DressUp(PlayerVerbs.Player.car!)),
        DemoVerb.Expect("plates, lights, toys and speakers on the car", _ => IsDressedUp(PlayerVerbs.Player.car!)),
        DemoVerb.Do("given the best kits on the car", _ => Tune(PlayerVerbs.Player.car!)),
        DemoVerb.Expect("the best kits on the car", _ => IsTuned(PlayerVerbs.Player.car!.Assembler!.Container)),
        new("put it onto THING", step => PutOnto(PlayerVerbs.Find(step))),
        DemoVerb.Expect("number plate TEXT", step => PlayerVerbs.Player.car!.frontNumberPlateSocket?.numberPlate?.data is { } plate
            && string.Concat(plate.chosenCharacters.Where(sign => sign.enabled).Select(sign => sign.character)) == step.Text),
        new("wait for a flash", _ => WaitForFlash()),
        DemoVerb.Expect("flashing lights", _ => PlayerVerbs.Player.car!.strobeLight.isActive),
    ];

    /// <summary>They are written down; the next start brings them.</summary>
    static void DressUp(CarView car)
    {
        CarData data = car.carData!;
        foreach (CarNumberPlateData plate in (CarNumberPlateData[])[data.numberPlate, data.numberPlateRear])
        {
            (plate.type, plate.isInstalled, plate.isRear) = (ENumberPlateType.EU2, true, plate == data.numberPlateRear);
            // The space counts as a sign too, so this text makes seven entries. The step for the
            // number plate joins the enabled ones of the front plate.
            plate.chosenCharacters = [.. Plate.Select(sign => new CharData(true, sign))];
        }
        foreach (AccessorySocket socket in car.toySocketList)
            data.installedToys.Add(new CarToyData { type = ToyFor(socket.toySocketType), socket = socket.toySocketType, isInstalled = true });
        foreach (MultiSocket socket in car.multiSockets)
            car.Assembler!.Container.partsData.multisocketParts.Add(new MultisocketPartData(Guid.NewGuid().ToString(), "mus_dynamic_street") { installed = true, socketUid = socket.entityUID });
        StickOnRoof(car, EStrobeType.Strobe2);
        GameWorld.Self.ds.SaveAll();
    }

    /// <summary>
    /// The last arm takes the places not named here, so no socket goes without the toy that
    /// IsDressedUp demands.
    /// </summary>
    static EToyType ToyFor(EToySocket place) => place switch
    {
        EToySocket.Mirror => EToyType.Dice,
        EToySocket.Dashboard => EToyType.Duck,
        EToySocket.PassengerSeat => EToyType.Bear,
        _ => EToyType.Lemon,
    };

    /// <summary>Of each kind the dearest, which the shop lists last.</summary>
    static void Tune(CarView car)
    {
        // The order of shopMeta matters: the last kit of a category is set last.
        foreach ((string kit, BodyKitsItemData item) in car.Assembler!.Container.kitsDb.kitsShopDb.shopMeta) GameWorld.Self.kitsDataService.SetKitChosen(car.carId, item.category, kit);
        CarStatsService.SetFreshNitro(3, car.carData!);
        GameWorld.Self.ds.SaveAll();
    }

    /// <summary>
    /// Gathers the item ids of the chosen kits and wants them all mounted somewhere. Fewer than 16
    /// fail outright, as TrueForAll would be content with none.
    /// </summary>
    static bool IsTuned(CarAssemblingContainer car) =>
        car.chosenKits!.chosenKits.Values.SelectMany(kits => kits).SelectMany(kit => car.kitsDb.kitsShopDb.shopMeta[kit].itemsIds).ToArray() is { Length: > 15 } parts
        && Array.TrueForAll(parts, uid => car.allCarParts.Values.Any(place => place.current?.ID == uid));

    static void StickOnRoof(CarView car, EStrobeType type)
    {
        Transform place = car.strobeLightSocket!.Transform;
        StrobeLightView strobe = car.Assembler!.Strobes.SpawnStrobe(type, place.Position, place.Rotation)!;
        // The ray starts 3 above the socket and runs 4 down, so it still finds a roof that lies up
        // to 1 below. Stick needs that hit.
        if (!car.Stage.Physics.Ray(place.Position + Vector3.UnitY * 3, -Vector3.UnitY, 4, new HitFilter(LayerMask.Of(Layer.CarBody)), out Hit roof)) throw new DemoFailure("the car has no roof");
        strobe.Stick(car.visibleRoot, "", roof);
        strobe.Install(null, initPosition: false);
        car.AddStrobeView(strobe);
    }

    /// <summary>
    /// A toy socket must hold exactly one toy: none fails, and so do two. A car without such
    /// sockets passes that test.
    /// </summary>
    static bool IsDressedUp(CarView car) =>
        car.frontNumberPlateSocket!.numberPlate != null && car.rearNumberPlateSocket!.numberPlate != null && car.toySocketList.TrueForAll(socket => socket.toys.Count == 1)
        && car.strobeLight.HasStrobes() && car.multiSockets.TrueForAll(socket => socket.Object.GetInTree<MusicCarPart>(includeInactive: true) != null);

    /// <summary>Pictures are taken of the next frame, so it must have just begun.</summary>
    static IEnumerator<Wait> WaitForFlash()
    {
        // A flash that already burns is waited out first, or the picture could catch its end.
        StrobeLightController lights = PlayerVerbs.Player.car!.strobeLight;
        while (lights.IsLit) yield return Wait.Frame;
        while (!lights.IsLit) yield return Wait.Frame;
    }

    /// <summary>
    /// A tool in the hand is used, anything else installed. Half a second later the hands must be
    /// empty, or the demo fails.
    /// </summary>
    static IEnumerator<Wait> PutOnto(SceneObject place)
    {
        yield return Wait.For(new DemoPerson().LookAt(place));
        yield return Wait.For(PlayerVerbs.Command(PlayerVerbs.Player.state.entHeldMain is Tool ? ECommand.Use : ECommand.Install));
        yield return Wait.Seconds(0.5f);
        if (PlayerVerbs.Player.state.HoldsSomething()) throw new DemoFailure($"it does not go there: {PlayerVerbs.Describe(PlayerVerbs.Player.state)}");
    }
}
