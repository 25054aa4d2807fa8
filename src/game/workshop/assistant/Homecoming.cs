namespace Kestrum;

/// <summary>What Benno sees to without being asked when the player's car is back: scratches, and what it lost on the road. What came loose is up to its owner.</summary>
public sealed class Homecoming : Component, IEveryFrame
{
    const float SecondsToLookRound = 2, SecondsToLookAtIt = 8, SecondsToRead = 4;

    /// <summary>In meters. Nothing vanishes before his eyes.</summary>
    const float AtHome = 45, OnTheRoad = 20, InSight = 40;

    /// <summary>In meters, and in seconds of his swing.</summary>
    const float HammerReaches = 0.9f, UntilBlow = 0.6f, BetweenBlows = 0.9f;
    const int Blows = 4, MostPlaces = 4;

    [Handed] readonly GameWorld world = null!;
    readonly HashSet<string> fetched = [];
    float atHome;
    bool isJustBack = true, isAtDents;

    AssistantAI Benno => field ??= Object.Get<AssistantAI>()!;

    public void EveryFrame(float seconds)
    {
        FetchParts();
        bool isHome = !WorldState.WorksForCustomer && world is { IsPlayerFree: true, player: { IsInWorkshop: true, state.flags.IsInCar: false }, mainCarView.State.isInsideGarage: true };
        atHome = isHome ? atHome + seconds : 0;
        if (atHome > SecondsToLookRound && world.mainCarView is { } whole && world.ds.GetOrLoad<WorkshopSaves>().cars.GetValueOrDefault(whole.carId) is { isStraightened: true } around)
        {
            around.isStraightened = false;
            Say(RLM.Translate("dents_out"));
        }
        isJustBack |= world.mainCarView is { State.isInsideGarage: false };
        if (atHome < SecondsToLookAtIt || world.mainCarView is not { Assembler: { } assembler } car) return;
        // Until he is heard, somebody may have fitted it.
        if (fetched.Count > 0 && PlayerMessages.Self?.IsAvailable() == false) return;
        atHome = 0;
        ForgetFitted(assembler);
        if (fetched.Count > 0) Say(RLM.TranslateInsert("part_fetched", NamesOf(fetched, assembler)));
        fetched.Clear();
        List<string> loose = FindLoose(assembler);
        if (loose.Count > 0 && isJustBack && car.carData is { assembledFirstTime: true }) TellOfLoose(loose, assembler);
        isJustBack = false;
        if (loose.Count == 0 && !isAtDents && car.Quorv.Damage is { IsDented: true } dents) StartRoutine(TakeOut(dents, car));
    }

    /// <summary>Nor need anybody look for what is on its way to the car.</summary>
    void ForgetFitted(CarAssembler assembler) => fetched.RemoveWhere(place => assembler.IsInstalledPlaceId(place) || assembler.GetCurrentPart(place) is { Flags.IsHeld: true });

    static string NamesOf(IEnumerable<string> places, CarAssembler assembler) => MissingParts.Name([.. places.Select(place => assembler.GetCurrentPart(place)?.nameId ?? place)], most: 3);

    /// <summary>What the player has just put on himself he is about to tighten. What a crash has loosened still hangs on a bolt.</summary>
    List<string> FindLoose(CarAssembler assembler) =>
        [.. assembler.Bolts.FindLoose().Where(place => place != world.player!.Building.LastFitted?.PlaceID || assembler.GetCarPartState(place) is { IsHeld: true })];

    /// <summary>One after the other, where everybody can see it. What lies beside the car is smooth once its owner has tightened it again.</summary>
    IEnumerator<Wait> TakeOut(Quorv_Damage dents, CarView car)
    {
        isAtDents = true;
        bool hasBegun = false;
        for (List<Vector3> places = PlacesOf(dents, car); places.Count > 0 && Stands(car);)
        {
            // Where somebody works himself he comes later.
            int next = places.FindIndex(Benno.HasRoomAt);
            if (next < 0)
            {
                yield return Wait.Frame;
                continue;
            }
            if (!hasBegun) Say(RLM.Translate("dents_begun")); // he may stand behind whoever looks at them
            hasBegun = true;
            yield return Wait.For(Benno.Hammer(places[next], Beat(dents, places[next], car)));
            places.RemoveAt(next);
        }
        isAtDents = false;
        if (!Stands(car) || !dents.IsDented) yield break;
        dents.RepairWhatIsOn();
        world.asmSounds?.PlaySurfaceDone(car.Transform.Position);
        Say(RLM.Translate("dents_out"));
    }

    static bool Stands(CarView car) => car.IsAlive() && car is { State.isInsideGarage: true, Seats.HasDriver: false };

    /// <summary>Where it was hit; of blows beside each other the first.</summary>
    static List<Vector3> PlacesOf(Quorv_Damage dents, CarView car)
    {
        List<Vector3> places = [];
        foreach (SavedHit hit in dents.Hits)
        {
            Vector3 place = car.visibleRoot.Transform.PointToWorld(((Vector3)hit.from + hit.to) / 2);
            if (places.Count < MostPlaces && places.TrueForAll(other => Vector3.Distance(other, place) > HammerReaches)) places.Add(place);
        }
        // A lamp may be all that is broken.
        if (places.Count == 0) places.Add(car.Transform.Position);
        return places;
    }

    /// <summary>The sheet metal follows his hand.</summary>
    IEnumerator<Wait> Beat(Quorv_Damage dents, Vector3 place, CarView car)
    {
        double next = Stage.Clock.Seconds + UntilBlow;
        for (int left = Blows; left > 0 && Stands(car);)
        {
            yield return Wait.Frame;
            if (Stage.Clock.Seconds < next) continue;
            next = Stage.Clock.Seconds + BetweenBlows;
            dents.Beat(place, HammerReaches, 1f / left--);
            SoundManager.Inst?.PlayAt(Benno.hammering, place);
        }
    }

    /// <summary>As soon as the car stands before its home: whoever gets out there finds them inside already, and nobody drives over them.</summary>
    void FetchParts()
    {
        if (WorldState.WorksForCustomer || world is not { player: { } player, mainCarView: { Assembler: { } assembler, Seats.HasDriver: false } car, assemblingScene.carSpawnPoint: { } home } || (car.Transform.Position - home.Position).XZDistance2() > AtHome * AtHome) return;
        // What boiled on the road comes before doors and bumpers.
        if (car.State.engineTemperature >= CarUpkeep.TemperatureOfSteam && car.Tanks.GetTank(ECarLiquidType.AntiFreeze)?.carPart is { Flags.IsInstalled: false } tank) assembler.Sequence.GoFor(tank.PlaceID);
        foreach (UIDsContainer parts in assembler.Container.allCarParts.Values)
        {
            if (parts.current is not { Object: { ActiveInTree: true, Parent: null }, Flags: { IsInstalled: false, IsHeld: false } } part || !IsLost(part, home)) continue;
            if (!player.IsInWorkshop && (part.Transform.Position - player.Transform.Position).XZDistance2() < InSight * InSight) continue;
            if (assembler.Container.GetDetachedPlace(part.ID)?.Transform is not { } place) continue;
            part.WarpTo(FreeFloor.FindFor(part, place, home, world.partsFloor.areas), place.Rotation);
            fetched.Add(part.PlaceID);
        }
    }

    /// <summary>What somebody has laid before the door himself stays there.</summary>
    bool IsLost(MainCarPart part, Transform home) =>
        (part.Transform.Position - home.Position).XZDistance2() > OnTheRoad * OnTheRoad || part.Object.Layer == Layer.BrokenPart && !Benno.IsAtHome(part.Transform.Position);

    // By itself, since what it keeps in mind would else be made anew in each frame. Whoever has just called him to it wants a yes.
    void TellOfLoose(List<string> loose, CarAssembler assembler) =>
        Say(RLM.TranslateInsert("parts_loose", NamesOf(loose, assembler)), () => !Benno.IsWorking && loose.TrueForAll(place => !assembler.IsFullInstalledPlaceID(place)));

    void Say(string words, Func<bool>? isStillTrue = null) => Object.Get<NpcController>()!.Call(words, SecondsToRead, isStillTrue);
}
