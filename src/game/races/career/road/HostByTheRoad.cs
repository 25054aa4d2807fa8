namespace Kestrum;

/// <summary>At the roadside the host of the next race waits for company: whoever stops beside him is asked along, and need not look for it in the garage.</summary>
public sealed class HostByTheRoad : Component, IEveryFrame
{
    const float Stops = 30; // km/h, in the ring
    const float Leaves = 9; // metres, until he is asked there again
    const float Near = 24, Stands = 3, UntilAsked = 0.5f; // metres, km/h, seconds: whoever stops anywhere round the gate means it, too
    const float DrivesOff = 40, Sees = 50; // metres

    [Handed] readonly GameWorld world = null!;

    [MainField] public HostAsks question = null!;

    /// <summary>Where one stops.</summary>
    public ColoredParticles ring = null!;

    /// <summary>He himself.</summary>
    public Passerby stand = null!;

    /// <summary>By their names. Who is not here lives elsewhere in the yard.</summary>
    public Dictionary<string, Template> hosts = [];

    (int Level, int Race)? next;
    bool isAsked, isAskedNear, isTold;
    float stoodFor;

    public bool IsWaiting => next != null;

    protected override void OnEnabled()
    {
        CareerData career = world.ds.GetOrLoad<CareerData>();
        CareerDataService.AddSavesIfMissing(career, world.careerDb);
        next = career.FindNext();
        isAsked = isAskedNear = isTold = world.isFromRoad; // he has just come back from it
        ring.Object.Active = IsWaiting;
        if (next is { } found && hosts.TryGetValue(LevelOf(career, found.Level).hostName, out Template? person)) stand.person = person;
        else stand.Object.Active = false;
    }

    public void EveryFrame(float seconds)
    {
        if (next is not { } race || WorldState.IsSceneLoading || world.raceNow != null || Visitor() is not { } visitor) return;
        float away = (visitor.Position - Transform.Position).XZDistance();
        if (away > Leaves) isAsked = false;
        if (away > DrivesOff) isAskedNear = false;
        Quorv_CarController? car = visitor.Object.Get<Quorv_CarController>();
        stoodFor = car != null && MathF.Abs(car.speed) < Stands ? stoodFor + seconds : 0;
        if (car != null && !isTold && away < Sees) TellWhereToStop();
        if (isAsked || away > ring.radius && (isAskedNear || away > Near || stoodFor < UntilAsked)) return;
        if (car != null && away <= ring.radius && MathF.Abs(car.speed) > Stops) return;
        isAsked = isAskedNear = isTold = true;
        if (PlayersCar.FindReady(world) == ECarID.None) News.Tell("quest_needs_car");
        else if (world.mainCarView?.Quorv.OtherAddonsManager?.TrailerAttacher is { IsTrailerAttached: true }) News.Tell("map_towing");
        else Ask(world.ds.GetOrLoad<CareerData>(), race.Level, race.Race);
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
        LevelMeta host = LevelOf(career, level);
        question.Ask(host, career.chapters[career.chapterIndex].levels[level], host.raceMetas[race], () =>
        {
            if (CareerRaces.TryStart(world, level, race) == ERaceStart.TooLittleEnergy) News.Tell("msg_race_no_energy");
            else world.isFromRoad = true;
        });
    }

    LevelMeta LevelOf(CareerData career, int level) => world.careerDb.chapters[career.chapterIndex].levels[level];
}
