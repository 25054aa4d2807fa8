namespace Kestrum;

/// <summary>The order of building: what comes next, and what is needed before.</summary>
public sealed class BuildSequence(CarAssembler assembler)
{
    /// <summary>In meters: going round the car, and how much farther he walks for a part than for the one after it in the order.</summary>
    const float RoundCar = 3, ForOrder = 0.05f;

    /// <summary>What counts most is the way to the part. Then it goes to its place, best where he has just been at work.</summary>
    const float ForFitting = 0.25f, ForGoingOn = 0.15f;

    /// <summary>In meters: nobody hears another name for less, and nothing lies so far away that one would rather put the hood on.</summary>
    const float WorthAnotherWord = 3, BehindAllOthers = 1000;

    /// <summary>In meters, for a part that has nothing to do with the last one, and half of it for one in the same room: what is begun is finished first.</summary>
    const float ForAnotherAssembly = 40;

    /// <summary>Who has fitted nothing yet may as well begin with what lies at his feet.</summary>
    const float ForBeginning = 0.25f;

    static readonly string[] musicPlaces = [CarAssembler.PlaceId_MusicControls, CarAssembler.PlaceId_MusicAmp, CarAssembler.PlaceId_MusicMain];

    /// <summary>What he fitted last, where he is led, and what the car's order begins with.</summary>
    MainCarPart? busyAt, near, first;
    Vector3 builder;

    /// <summary>Until somebody builds here who has fitted a part before.</summary>
    bool isByOrder = true;
    readonly List<string> wayToMissing = [];
    string? missing;

    /// <summary>The car's own order, then its kits, then the music.</summary>
    public static void ConstructFullSequence(CarAssemblingContainer container)
    {
        List<string> sequence = container.WholeSequenceOfParts;
        sequence.Clear();
        sequence.AddRange(container.partsConfig.sequence);
        foreach (MainCarPart part in container.bodyKits.Values.SelectMany(parts => parts))
            if (!sequence.Contains(part.PlaceID))
                sequence.Add(part.PlaceID);
        foreach (string place in musicPlaces)
        {
            sequence.Remove(place);
            sequence.Add(place);
        }
    }

    /// <summary>The player's next part.</summary>
    public MainCarPart? FindNextPartInSequenceToAssemble()
    {
        bool canInstallMusic = assembler.Rules.CheckProgressRequirementForMusicPart() && assembler.CarView is { State: { engineCanBeAttached: true, engineAttached: true } };
        first = FindFirst(canInstallMusic);
        MainCarPart? next = first;
        if (!isByOrder && first != null) next = near = near.IsAlive() && PartFor(near.PlaceID, false, assembler.Container.PlayerHeldHeldPart) == near ? near : FindNear() ?? first;
        return assembler.Container.nextPartToAssemble = FindMissing() ?? next;
    }

    /// <summary>Whoever has begun is not sent away: from now on what lies near him comes first.</summary>
    public void GoOnFrom(MainCarPart fitted)
    {
        if (fitted != assembler.Container.nextPartToAssemble) missing = null;
        (busyAt, near, isByOrder) = (fitted, null, false);
    }

    /// <summary>Where the player is. While he walks he is led to one and the same part; where he stops, another may lie at his feet.</summary>
    public void BuilderIsAt(Vector3 place, bool hasStopped, bool isNewcomer)
    {
        (builder, isByOrder) = (place, isByOrder && isNewcomer);
        if (!hasStopped || !near.IsAlive() || near.Flags.IsInstalled || near.Flags.IsHeld) return;
        if (FindNear() is { } other && WayFor(other) + WorthAnotherWord < WayFor(near)) near = other;
    }

    /// <summary>All places, as one would fill them from here.</summary>
    public IEnumerable<string> FromHere() =>
        isByOrder ? assembler.Container.partsConfig.sequence
        : assembler.Container.partsConfig.sequence.OrderBy(place => PartFor(place, canInstallMusic: false, null) is { Flags.IsInstalled: false } part ? WayFor(part) : BehindAllOthers);

    /// <summary>He was told that it is missing, and looks for it now.</summary>
    public void GoFor(string placeId)
    {
        if (placeId == missing || !assembler.Container.ConfigsMap.ContainsKey(placeId) || assembler.IsInstalledPlaceId(placeId)) return;
        BuildSequenceToInstallPart(missing = placeId, wayToMissing);
    }

    /// <summary>What must be on before the place can be filled, in order, and the place itself last.</summary>
    public void BuildSequenceToInstallPart(string placeId, List<string> sequence)
    {
        sequence.Clear();
        AddAfter(placeId, sequence, static config => config.ParentsIDs);
    }

    /// <summary>What must come off before the place can be emptied, in order, and the place itself last.</summary>
    public void BuildSequenceToRemovePart(string placeId, List<string> sequence)
    {
        sequence.Clear();
        AddAfter(placeId, sequence, static config => config.childIds);
    }

    MainCarPart? FindMissing()
    {
        if (missing == null) return null;
        foreach (string place in wayToMissing)
            if (PartFor(place, canInstallMusic: false, assembler.Container.PlayerHeldHeldPart) is { } part)
                return part;
        missing = null;
        return null;
    }

    MainCarPart? FindFirst(bool canInstallMusic)
    {
        foreach (string place in assembler.Container.WholeSequenceOfParts)
            if (PartFor(place, canInstallMusic, assembler.Container.PlayerHeldHeldPart) is { } part)
                return part;
        return null;
    }

    /// <summary>The part that can go there now or wants its bolts; null when there is none.</summary>
    MainCarPart? PartFor(string place, bool canInstallMusic, MainCarPart? inPlayersHands)
    {
        // A place that the car lacks counts as done from now on.
        CarPartData state = assembler.Container.partsData.GetOrAddPartData(place);
        if (string.IsNullOrEmpty(state.uid) || assembler.Rules.IsPossibleToAssemble(state) != CarAssembler.POSSIBLE_TO_INSTALL) return null;
        if (assembler.GetCurrentPart(place) is not { } part || part.Flags.IsMusic && !canInstallMusic) return null;
        return !part.Flags.IsHeld || part == inPlayersHands ? part : null;
    }

    /// <summary>What is far down the order may wait a little.</summary>
    MainCarPart? FindNear()
    {
        (MainCarPart? nearest, float least, float order) = (null, float.MaxValue, 0);
        foreach (string place in assembler.Container.partsConfig.sequence)
        {
            if (PartFor(place, canInstallMusic: false, null) is not { } part) continue;
            if (part.Flags.IsInstalled) return part;
            float way = WayFor(part) + order;
            if (way < least) (nearest, least) = (part, way);
            order += ForOrder;
        }
        return nearest;
    }

    float WayFor(MainCarPart part)
    {
        Vector3 lies = part.Transform.Position, goal = part.heldPart.GetWorldInstalledAimPosition();
        return Walk(builder, lies) + Walk(lies, goal) * ForFitting + (busyAt.IsAlive() ? Walk(busyAt.heldPart.GetWorldInstalledAimPosition(), goal) * ForGoingOn : 0) + (busyAt.IsAlive() ? WayTo(part.PlaceID, busyAt.PlaceID) : first != null ? WayTo(part.PlaceID, first.PlaceID) * ForBeginning : 0) + (part == assembler.CarView!.Doors.hood ? 2 * BehindAllOthers : 0);
    }

    /// <summary>None within an engine, an axle with its wheels, or a door with its mirror.</summary>
    float WayTo(string place, string from)
    {
        if (RootOf(place) == RootOf(from)) return 0;
        CarPartsConfig car = assembler.Container.partsConfig;
        return car.belowHood.Contains(place) == car.belowHood.Contains(from) && car.inCabin.Contains(place) == car.inCabin.Contains(from) ? ForAnotherAssembly / 2 : ForAnotherAssembly;
    }

    /// <summary>What it hangs on in the end.</summary>
    string RootOf(string place)
    {
        while (assembler.Container.ConfigsMap.TryGetValue(place, out CarDetailStateConfig? config) && config.ParentsIDs is [var parent, ..]) place = parent;
        return place;
    }

    /// <summary>The hood, as long as something is to be done below it.</summary>
    public bool ShutsIn(MainCarPart part)
    {
        if (part != assembler.CarView!.Doors.hood) return false;
        if (!assembler.CarView.State.engineAttached) return true;
        foreach (string place in assembler.Container.partsConfig.belowHood)
            if (!assembler.IsFullInstalledPlaceID(place))
                return true;
        return false;
    }

    float Walk(Vector3 from, Vector3 to)
    {
        Transform car = assembler.CarView!.Transform;
        return Vector3.Distance(from, to) + (car.PointToLocal(from).X * car.PointToLocal(to).X < -0.1f ? RoundCar : 0);
    }

    /// <summary>The place, behind everything that has to be done before it.</summary>
    void AddAfter(string placeId, List<string> sequence, Func<CarDetailStateConfig, IEnumerable<string>> before)
    {
        if (sequence.Contains(placeId)) return;
        if (assembler.Container.ConfigsMap.TryGetValue(placeId, out CarDetailStateConfig? config))
            foreach (string other in before(config))
                AddAfter(other, sequence, before);
        sequence.Add(placeId);
    }
}
