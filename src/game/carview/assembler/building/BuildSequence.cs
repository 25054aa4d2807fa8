namespace Kestrum;

/// <summary>The order of building: what comes next, and what is needed before.</summary>
public sealed class BuildSequence(CarAssembler assembler)
{
    /// <summary>In meters: how much farther he walks for a part than for the one after it in the order.</summary>
    const float ForOrder = 0.05f;

    /// <summary>He carries each part to its place anyway. What counts is the way to it, and in part the way from its place to the one after it.</summary>
    const float ForNext = 0.5f;

    /// <summary>In meters: nobody hears another name for less, and nothing lies so far away that one would rather put the hood on.</summary>
    const float WorthAnotherWord = 3, BehindAllOthers = 1000;

    /// <summary>More than any way through the workshop: nobody is called from a corner of the car that he could finish, nor to its looks before it drives.</summary>
    const float ForCorner = 50;

    static readonly string[] musicPlaces = [CarAssembler.PlaceId_MusicControls, CarAssembler.PlaceId_MusicAmp, CarAssembler.PlaceId_MusicMain];

    /// <summary>What he fitted last, where he is led, and what the car's order begins with.</summary>
    MainCarPart? busyAt, near, first;
    Vector3 builder;

    /// <summary>Until somebody builds here who has fitted a part before.</summary>
    bool isByOrder = true;
    readonly List<string> wayToMissing = [];

    readonly Dictionary<string, int> corners = assembler.Container.partsConfig.corners;
    int firstForLooks = -1, last = -1;

    /// <summary>All else is done, or waits for that.</summary>
    bool helpsOthers;
    readonly List<(MainCarPart Part, Vector3 Lies, Vector3 Goal)> possible = [];
    string? missing;

    /// <summary>He was told that it comes first.</summary>
    public MainCarPart? Wanted { get; private set; }

    /// <summary>Where one corner is done he may as well begin here.</summary>
    public MainCarPart? Otherwise { get; private set; }

    /// <summary>Places that somebody else sees to: the builder is only led there when nothing else is left for him.</summary>
    public HashSet<string> LeftToOthers { get; } = [];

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
        helpsOthers = false;
        MainCarPart? next = FindNext(canInstallMusic);
        if (LeftToOthers.Count > 0 && (next is null or { Flags.IsMusic: true } || ShutsIn(next)))
        {
            helpsOthers = true;
            next = FindNext(canInstallMusic);
        }
        return assembler.Container.nextPartToAssemble = (Wanted = FindMissing()) ?? next;
    }

    MainCarPart? FindNext(bool canInstallMusic)
    {
        first = FindFirst(canInstallMusic);
        if (isByOrder || first == null) return first;
        return near = near.IsAlive() && IsForBuilder(near.PlaceID) && PartFor(near.PlaceID, false, assembler.Container.PlayerHeldHeldPart) == near ? near : FindNear() ?? first;
    }

    bool IsForBuilder(string place) => helpsOthers || !LeftToOthers.Contains(place);

    /// <summary>Whoever has begun is not sent away: from now on what lies near him comes first.</summary>
    public void GoOnFrom(MainCarPart fitted)
    {
        if (fitted != assembler.Container.nextPartToAssemble) missing = null;
        (busyAt, near, isByOrder) = (fitted, null, false);
    }

    /// <summary>Where the player is. Until he has done something he is led to one and the same part.</summary>
    /// <param name="mayLieNearer">He has stopped, and nobody has told him anything yet.</param>
    public void BuilderIsAt(Vector3 place, bool mayLieNearer, bool isNewcomer)
    {
        (builder, isByOrder) = (place, isByOrder && isNewcomer);
        if (!mayLieNearer || !near.IsAlive() || near.Flags.IsInstalled || near.Flags.IsHeld) return;
        if (FindNear() is { } other && WayFor(other) + WorthAnotherWord < WayFor(near)) near = other;
    }

    /// <summary>All places, as one would fill them from here.</summary>
    public IEnumerable<string> FromHere() =>
        isByOrder ? assembler.Container.partsConfig.sequence.Where(IsForBuilder)
        : assembler.Container.partsConfig.sequence.Where(IsForBuilder).OrderBy(place => PartFor(place, canInstallMusic: false, null) is { Flags.IsInstalled: false } part ? WayFor(part) : BehindAllOthers);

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
            if (PartFor(place, canInstallMusic: assembler.Music.NeededNow() == null, assembler.Container.PlayerHeldHeldPart) is { } part)
                return part;
        missing = null;
        return null;
    }

    MainCarPart? FindFirst(bool canInstallMusic)
    {
        foreach (string place in assembler.Container.WholeSequenceOfParts)
            if (IsForBuilder(place) && PartFor(place, canInstallMusic, assembler.Container.PlayerHeldHeldPart) is { } part)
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
        FindPossible();
        (MainCarPart? nearest, float least, float order) = (null, float.MaxValue, 0);
        Otherwise = null;
        foreach ((MainCarPart part, _, Vector3 goal) in possible)
        {
            if (part.Flags.IsInstalled) return part;
            float way = WayFor(part) + WayOnFrom(goal, part) * ForNext + order;
            if (way < least) (nearest, least) = (part, way);
            order += ForOrder;
        }
        if (nearest != null && busyAt.IsAlive() && ToCorner(nearest.PlaceID) > 0) Otherwise = FindOtherwise(CornerOf(nearest.PlaceID));
        return nearest;
    }

    /// <summary>What is nearest in any other corner.</summary>
    MainCarPart? FindOtherwise(int than)
    {
        (MainCarPart? nearest, float least) = (null, float.MaxValue);
        foreach ((MainCarPart part, _, _) in possible)
            if (CornerOf(part.PlaceID) != than && part != assembler.CarView!.Doors.hood && WayFor(part) is var way && way < least)
                (nearest, least) = (part, way);
        return nearest;
    }

    void FindPossible()
    {
        possible.Clear();
        foreach (string place in assembler.Container.partsConfig.sequence)
            if (IsForBuilder(place) && PartFor(place, canInstallMusic: false, null) is { } part)
                possible.Add((part, part.Transform.Position, part.heldPart.GetWorldInstalledAimPosition()));
    }

    /// <summary>To the nearest of all others; none when nothing is left.</summary>
    float WayOnFrom(Vector3 place, MainCarPart? except)
    {
        float least = float.MaxValue;
        foreach ((MainCarPart part, Vector3 lies, _) in possible)
            if (part != except && part != assembler.CarView!.Doors.hood)
                least = MathF.Min(least, Around.Walk(place, lies));
        return least == float.MaxValue ? 0 : least;
    }

    /// <summary>What begins another corner also has to be brought there.</summary>
    float WayFor(MainCarPart part)
    {
        int toCorner = ToCorner(part.PlaceID);
        float there = toCorner > 0 ? toCorner * ForCorner + Around.Walk(part.Transform.Position, part.heldPart.GetWorldInstalledAimPosition()) : 0;
        return Around.Walk(builder, part.Transform.Position) + there + (part == assembler.CarView!.Doors.hood ? 2 * BehindAllOthers : 0);
    }

    /// <summary>0 where he is at work. What shuts the car comes last.</summary>
    int ToCorner(string place)
    {
        int corner = CornerOf(place);
        return corner == CornerOf((busyAt.IsAlive() ? busyAt : first)?.PlaceID) ? 0 : corner == Last ? 2 + FirstForLooks : 1 + Math.Min(corner, FirstForLooks);
    }

    int CornerOf(string? place) => place != null && corners.TryGetValue(place, out int corner) ? corner : -1;

    int Last => last >= 0 ? last : last = corners.Values.Max();

    /// <summary>From this corner on it drives already.</summary>
    int FirstForLooks => firstForLooks >= 0 ? firstForLooks : firstForLooks = 1 + assembler.Container.partsConfig.partsToDrive.Max(CornerOf);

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

    WayRoundCar Around => new(assembler.CarView!);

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
