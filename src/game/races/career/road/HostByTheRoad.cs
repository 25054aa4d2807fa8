namespace Kestrum;

/// <summary>At the roadside the host of the next race waits for company: whoever stops beside him is asked along, and need not look for it in the garage.</summary>
public sealed class HostByTheRoad : Component, IEveryFrame, IChecked
{
    const float Stops = 30; // km/h, in the ring
    const float Leaves = 9; // metres, until he is asked there again
    const float Near = 42, Stands = 3, UntilAsked = 0.5f; // metres, km/h, seconds: whoever stops anywhere round the gate means it, too, and reads there that he may
    const float DrivesOff = 55; // metres
    const float Greets = 1.2f; // seconds after the door has risen
    const float DarkAt = 8, BrightAt = 22; // metres: over whoever stops here the light would lie on his windscreen

    [Handed] readonly GameWorld world = null!;

    [MainField] public HostAsks question = null!;

    /// <summary>For whoever is with him and has been asked already, or has just come back from a race.</summary>
    public SceneObject offer = null!;

    /// <summary>Where one stops.</summary>
    public ColoredParticles ring = null!;

    /// <summary>Leads there from afar.</summary>
    public LineView light = null!;

    /// <summary>He himself.</summary>
    public Passerby stand = null!;

    /// <summary>What one can do who stands before him.</summary>
    public Offer invitation = new();

    /// <summary>By their names. Who is not here lives elsewhere in the yard.</summary>
    public Dictionary<string, Template> hosts = [];

    (int Level, int Race)? next;
    bool isAsked, isAskedNear, isTold;
    float stoodFor, hereFor;
    MetByTheRoad? comesBack;
    HostInPerson? host;
    DesertWarpController? helper;

    public bool IsWaiting => next != null;

    void IChecked.Check(Complaints complaints)
    {
        CareerDb career = complaints.Content.Asset<CareerDb>(CareerDb.File);
        foreach (string name in hosts.Keys)
            if (!career.chapters.Exists(chapter => chapter.levels.Exists(level => level.hostName == name))) complaints.Add(nameof(hosts), $"'{name}' is the hostName of no level, and would never stand here");
    }

    protected override void OnEnabled()
    {
        CareerData career = world.ds.GetOrLoad<CareerData>();
        CareerDataService.AddSavesIfMissing(career, world.careerDb);
        next = career.FindNext();
        helper = Stage.Scenes.FindFirst<DesertWarpController>();
        (comesBack, world.metByTheRoad) = (world.metByTheRoad, null);
        isAsked = isAskedNear = isTold = comesBack != null; // he has just come back from it
        ring.Object.Active = IsWaiting;
        if (next is { } found && hosts.TryGetValue(LevelOf(career, found.Level).hostName, out Template? person)) stand.person = person;
        else stand.Object.Active = false;
    }

    public void EveryFrame(float seconds)
    {
        Transform? visitor = next == null || WorldState.IsSceneLoading || world.raceNow != null ? null : Visitor();
        if (visitor != null) Receive(visitor, next!.Value, seconds);
        bool isOffered = visitor != null && isAskedNear && !question.Object.Active && !WorldState.IsDialogue && MayAccept(visitor);
        if (offer.Active != isOffered) offer.Active = isOffered;
        if (isOffered && Quorv_InputManager.Instance.WantsAlong) Invite();
    }

    public void Invite()
    {
        if (next is not { } race) return;
        isAsked = isAskedNear = isTold = true;
        if (PlayersCar.FindReady(world) == ECarID.None) News.Tell("quest_needs_car");
        else if (world.mainCarView?.Quorv.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true }) News.Tell("map_towing");
        else Ask(world.ds.GetOrLoad<CareerData>(), race.Level, race.Race);
    }

    /// <summary>Whoever has just got in may press once too often, and whoever is on foot keeps his hands for what he looks at, be it the host himself.</summary>
    bool MayAccept(Transform visitor)
    {
        float away = (visitor.Position - Transform.Position).XZDistance();
        return visitor.Object.Get<Quorv_CarController>() != null ? away < Near && stoodFor > UntilAsked : away < Leaves && world.player is { state.mainCommand: ECommand.None };
    }

    void Receive(Transform visitor, (int Level, int Race) race, float seconds)
    {
        if (host == null && stand.IsHere) Introduce(LevelOf(world.ds.GetOrLoad<CareerData>(), race.Level));
        if (comesBack is { HasWon: { } hasWon } && host != null && (hereFor += seconds) > Greets) Greet(race.Level, hasWon);
        float away = (visitor.Position - Transform.Position).XZDistance();
        light.Brightness = Math.Clamp((away - DarkAt) / (BrightAt - DarkAt), 0, 1);
        if (away > Leaves) isAsked = false;
        if (away > DrivesOff) isAskedNear = false;
        Quorv_CarController? car = visitor.Object.Get<Quorv_CarController>();
        stoodFor = car != null && MathF.Abs(car.speed) < Stands ? stoodFor + seconds : 0;
        if (car != null && helper?.WasPutDownAt(visitor.Position) == true)
        {
            isAsked = isAskedNear = true; // help with a car is no wish to race
            return;
        }
        if (car != null && !isTold && away < Near) TellWhereToStop();
        if (isAsked || away > ring.radius && (isAskedNear || away > Near || stoodFor < UntilAsked)) return;
        if (car != null && away <= ring.radius && MathF.Abs(car.speed) > Stops) return;
        Invite();
    }

    void Introduce(LevelMeta level) =>
        host = stand.Object.GetInTree<Face>()!.Object.Add(new HostInPerson { main = invitation, nameId = level.hostName, Stand = stand, SpokenTo = Invite });

    /// <summary>He speaks of their race, each time in other words. Whoever has won all of his meets the next one here, and hears that one's first words.</summary>
    void Greet(int level, bool hasWon)
    {
        CareerData career = world.ds.GetOrLoad<CareerData>();
        (LevelMeta meta, LevelData saved) = (LevelOf(career, level), career.chapters[career.chapterIndex].levels[level]);
        LevelDialogueData? talk = HostTalks.TakeNext(meta, saved) ?? (level == comesBack!.Level ? null : HostTalks.Last(meta, saved));
        if ((talk?.Words ?? world.rivalLines.Take(meta.raceMetas[0].rivals[^1].uid, hasWon ? "loses" : "wins")) is { } words) host!.Say(words);
        comesBack = null;
    }

    void TellWhereToStop()
    {
        isTold = true;
        News.Tell("race_stop_here");
    }

    /// <summary>At the wheel or on foot.</summary>
    Transform? Visitor() => Quorv_SceneManager.Instance.activePlayerVehicle is { canControl: true } car && car.IsAlive()
        ? car.Transform
        : world.player is { DoMove: true } walker ? walker.Transform : null;

    void Ask(CareerData career, int level, int race)
    {
        LevelMeta meta = LevelOf(career, level);
        question.Ask(meta, career.chapters[career.chapterIndex].levels[level], meta.raceMetas[race], () =>
        {
            if (CareerRaces.TryStart(world, level, race) == ERaceStart.TooLittleEnergy) News.Tell("msg_race_no_energy");
            else world.metByTheRoad = Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() ? new MetByTheRoad(car.Transform.Position, car.Transform.Rotation, level) : new MetByTheRoad(Transform.Position, null, level);
        });
    }

    LevelMeta LevelOf(CareerData career, int level) => world.careerDb.chapters[career.chapterIndex].levels[level];
}
