namespace Kestrum;

/// <summary>
/// The places on the full map. Who has been to one can go there again at once: in his car, or back to it and then in it, since
/// nobody here walks that far.
/// </summary>
public sealed class MapWarpPointsUI : Component, IEveryFrame
{
    const float SecondsBetweenLooks = 0.5f;

    /// <summary>Whoever comes for a car has a cable along, and a drop of fuel: it starts again, and gets as far as the pump.</summary>
    const float FromCable = 0.05f, FromCan = CarUpkeep.Low + 0.02f;
    const int UntilOnWheels = 350; // milliseconds
    const float OverHills = 100;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    [Authored] MinimapUI map = null!;
    [Authored] Template pin = null!;
    public List<PlaceOnMap> places = [];
    [Authored] MapPlaceCard card = null!;

    /// <summary>Tells what a lock means, as long as there is one.</summary>
    [Authored] SceneObject legend = null!;

    readonly List<MapPin> pins = [];
    ParkingPlaces? parking;
    DesertWarpController? roads;
    Regatta? regatta;
    float untilLook;

    [Handed] readonly GameWorld world = null!;

    public IReadOnlyList<MapPin> Pins => pins;

    /// <summary>Where the player wants to be shown the way to, until he gets there.</summary>
    public PlaceOnMap? Wished { get; private set; }
    public Transform? Wish { get; private set; }

    /// <summary>Told with where he is led from now on; with nothing when he is there, or no longer wants to.</summary>
    public event Action<Transform?>? OnWished;

    /// <summary>Somebody is on his way, and the map can be put away.</summary>
    public event Action? OnTeleportRequested;

    public void Show()
    {
        if (pins.Count == 0)
            foreach (PlaceOnMap place in places)
            {
                MapPin made = map.PutOnMap(pin, place.Place).Get<MapPin>()!;
                (made.Shown, made.Object.Name) = (place, $"pin {place.name}");
                made.button.AddMainCallback(() => Ask(place));
                pins.Add(made);
            }
        card.Object.Active = false;
        ShowWhatIsKnown();
        Vector3 here = map.Followed!.Position;
        Stage.Interface.Focus.Take(pins.MinBy(one => (one.Shown.Place - here).XZDistance2())?.button.Object.Get<Button>());
    }

    /// <summary>Takes note of where he gets to.</summary>
    public void EveryFrame(float seconds)
    {
        if ((untilLook -= seconds) > 0 || world is not { player: { } player, ds: { } data }) return;
        untilLook = SecondsBetweenLooks;
        parking ??= Stage.Scenes.FindFirst<ParkingPlaces>();
        roads ??= Stage.Scenes.FindFirst<DesertWarpController>();
        regatta ??= Stage.Scenes.FindFirst<Regatta>();
        Vector3 here = player.Transform.Position;
        // Whoever races past a place has no eyes for it.
        if (parking == null || world.raceNow != null || regatta is { IsPlaying: true } || roads?.WasPutDownAt(here) == true) return;
        foreach (PlaceOnMap place in places)
        {
            if (!parking.IsAt(place.Place, here)) continue;
            if (place == Wished) LeadTo(null);
            if (!PlacesSeen.Note(data, place.name)) continue;
            if (!place.isHome) PlacesSeen.Of(data).news.Enqueue(place.name);
            ShowWhatIsKnown();
        }
    }

    void ShowWhatIsKnown()
    {
        bool knowsAll = true;
        foreach (MapPin one in pins)
        {
            bool isKnown = IsKnown(one.Shown);
            knowsAll &= isKnown;
            one.Show(isKnown);
        }
        legend.Active = !knowsAll;
    }

    bool IsKnown(PlaceOnMap place) => PlacesSeen.Of(world.ds).places.Contains(place.name) || place.hasFuel && IsLow;

    bool IsLow => world.mainCarView?.carData?.liquidFuel.amount01 <= CarUpkeep.Low;

    void Ask(PlaceOnMap place) => card.Show(place, world.player!.Transform.Position, WhyNot(place), () =>
    {
        OnTeleportRequested?.Invoke();
        if (place.liesIn != "") world.sceneService.LoadFreeDrive(place.liesIn);
        else Stage.Tasks.Forget(Go(place, world.mainCarView!, world.player!));
    }, place == Wished, () => LeadTo(place == Wished ? null : place));

    /// <summary>He has chosen something else to do.</summary>
    public void ForgetWish()
    {
        if (Wished != null) LeadTo(null);
    }

    void LeadTo(PlaceOnMap? place)
    {
        Wish?.Object.Destroy();
        (Wished, Wish) = (place, null);
        if (place != null)
        {
            Wish = Stage.Scenes.Active.Add($"way to {place.name}").Transform;
            // Where he parks: below a dam the ground itself would lead him across the lake.
            Wish.Position = parking?.FindFree(place.Place, world.mainCarView?.Quorv)?.Position ?? (Stage.Physics.Ray(place.Place + OverHills * Vector3.UnitY, -Vector3.UnitY, 2 * OverHills, ground, out Hit hit) ? hit.Point : place.Place);
        }
        OnWished?.Invoke(Wish);
    }

    /// <summary>Null when nothing keeps him.</summary>
    string? WhyNot(PlaceOnMap place)
    {
        if (!IsKnown(place)) return "map_not_seen";
        if (world.mainCarView is not { Assembler.CanDrive: true } car) return "quest_needs_car";
        if (car.Quorv.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true }) return "map_towing";
        // Some are paid for the drive, not for being there: the map takes nobody nearer to it, unless it is for the car.
        return map.IsObjectiveDriven && map.Objective is { } job && !place.isHome && !(place.hasFuel && IsLow)
            && (job.Position - place.Place).XZDistance2() < (job.Position - world.player!.Transform.Position).XZDistance2() ? "map_job_drives" : null;
    }

    async Task Go(PlaceOnMap place, CarView car, PlayerController player)
    {
        LoadingPanel.Instance?.ShowLoadingPanel();
        try
        {
            await Stage.Tasks.NextFrame(default);
            await Bring(world, car, player, place.Place);
        }
        finally
        {
            LoadingPanel.Instance?.FadeOut(null);
        }
    }

    /// <summary>The car, and him with it, while nobody sees the way.</summary>
    /// <param name="heading">He drove there himself and stands as he stopped, unless somebody else does by now.</param>
    public static async Task Bring(GameWorld world, CarView car, PlayerController player, Vector3 place, Quaternion? heading = null)
    {
        Stage stage = Stage.Current;
        if (stage.Scenes.FindFirst<DesertWarpController>() is not { } roads) return;
        car.Doors.ShutAtOnce();
        world.workplace?.MakeWayFor(car);
        if (heading is not { } turn || !roads.TryPutBack(car.Quorv, place, turn)) roads.Arrive(car.Quorv, place);
        if (car.carData is { } data)
        {
            data.batteryCharge = MathF.Max(data.batteryCharge, FromCable);
            CarUpkeep.AddFuelPercent(MathF.Max(FromCan - data.liquidFuel.amount01, 0), car);
        }
        await stage.Tasks.NextFrame(default); // what one sees of a car follows it
        if (!player.state.flags.IsInCar) player.Seat.StandAtDriversDoor(car);
        await stage.Tasks.Delay(UntilOnWheels, default);
    }
}
