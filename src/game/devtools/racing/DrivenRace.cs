namespace Kestrum;

/// <summary>A race of the career without a picture, driven from the last place of the grid in a car of its class.</summary>
public sealed class DrivenRace : IDisposable
{
    const float Frame = 0.02f, UntilOthers = 40, Near = 3, Stretch = 10; // seconds

    static readonly ECarID[] classes = [ECarID.Clerk, ECarID.Clerk, ECarID.Parson, ECarID.Parson, ECarID.Bailiff, ECarID.Bailiff, ECarID.Nettle, ECarID.Shrike];

    readonly Stage stage;
    readonly LevelMeta level;
    readonly Racer player;
    readonly CareerData? career;
    readonly float calm;
    readonly ECarID model;
    readonly List<IRaceCar> racers = [];
    readonly Dictionary<IRaceCar, float> gaps = [];
    readonly int day;
    int gears, place;

    /// <param name="host">From 1 on, as the number of his race.</param>
    /// <param name="kits">What the player's car wears, as the kit shop calls it.</param>
    /// <param name="career">Of somebody whom the others know; his current race is this one, and is written there when it has run.</param>
    public DrivenRace(Content content, int host, int number, Racer player, CareerData? career = null, params IEnumerable<string> kits)
    {
        (this.player, this.career) = (player, career);
        stage = new Stage(content);
        level = content.Asset<LevelMeta>($"career/level_{host}");
        Meta = level.raceMetas[number - 1];
        model = classes[host - 1];
        RaceData record = career?.GetCurrentRaceData() ?? new RaceData();
        calm = career == null ? 1 : RivalsForm.Before(career, Meta);
        day = record.attemptedCount;
        content.Template(Meta.scene == ERaceSceneType.RaceTrack ? "world/pan" : "world/harbor").Spawn();
        RaceView grid = content.Template($"scenes/{Meta.racePathSceneName}").Spawn().GetInTree<RaceView>()!;
        var bought = new KitsDataService(new DataService(new SaveFolder("")), new PlayerBonuses());
        CarsDB cars = content.Asset<CarsDB>(CarsDB.File);
        foreach (string kit in kits.Select(kit => $"{model}_{kit}".ToLowerInvariant())) bought.SetKitChosen(model, cars.KitsOf(model).kitsShopDb.shopMeta[kit].category, kit);
        var service = new CarStatsService(content.Asset<CarStatsDB>(CarStatsDB.File), cars, bought);
        service.AddModifiersBasedOnKits(model, clearBefore: true);
        CarStats own = service.ForceApplyAllModifiers(model);
        Player = Put(Meta.rivals[0], grid.playerSpawnPoint, own, RivalsForm.LuckAfter(record, Meta));
        foreach ((int i, RivalData rival) in Meta.rivals.Index())
        {
            RaceCarAiView car = Put(rival, grid.rivalPlaces[i], new CarStatsAsset { globalModifier = level.globalModifier, individualModifier = grid.stats[i].individualModifier }.BasedOn(own, record.rivalsTuning));
            car.Due = RivalsForm.TimeOf(record, Meta, i, model);
        }
        stage.RunFrames(25, Frame);

        var line = new DrivingLine(Meta.splineData);
        var road = new CarsOnLine(line);
        foreach ((int i, IRaceCar racer) in racers.Index())
            if (IsDrag) LineUp(racer, line);
            else ((RaceCarAiView)racer).Driver.Begin(racer.quorv, road, i == 0 ? player.Habits : Meta.rivals[i - 1].habits, seed: i == 0 ? 1 : LuckOf(i - 1), i == 0 ? 1 : RivalsForm.SkillOf(level, Meta, i - 1, calm, LuckOf(i - 1)));
        Tracker.SetData(Meta.splineData, Meta.lapsCount, Meta.raceType == ERaceType.LapRace || Meta.trackIsLapBased);
        if (Meta.raceType == ERaceType.LapRace) Tracker.BeginLapRace(racers);
        else Tracker.BeginSprintRace(racers);

        RaceCarAiView Put(RivalData who, Transform place, CarStats stats, float luck = 1)
        {
            SceneObject thing = who.car.Spawn();
            thing.Transform.SetPose(place.Position + Vector3.UnitY * 0.2f, place.Rotation);
            RaceCarAiView car = thing.Get<RaceCarAiView>()!;
            service.SetupCarControllerWithStats(car.quorv, stats, model, luck);
            racers.Add(car);
            return car;
        }
    }

    public RaceMeta Meta { get; }
    public RaceCarAiView Player { get; }
    public RaceCarsPlaceTracker Tracker { get; } = new();

    /// <summary>Share of the race in which somebody was within two seconds of the player.</summary>
    public float Company { get; private set; }

    /// <summary>How often the player's place changed.</summary>
    public int Changes { get; private set; }

    /// <summary>The longest time, in seconds, in which nobody was within three seconds of the player after he had been among others.</summary>
    public float LongestAlone { get; private set; }

    /// <summary>Seconds that the player made up on somebody ahead in one second of driving, over the quickest stretch of ten.</summary>
    public float QuickestCatch { get; private set; }

    /// <summary>Seconds to the next car behind the winner; below 0 those that he lacks to win.</summary>
    public float Lead
    {
        get
        {
            float next = racers.Where(racer => racer != Player).Min(racer => racer.RaceData.FinishTime);
            return next - Player.RaceData.FinishTime;
        }
    }

    bool IsDrag => Meta.raceType == ERaceType.DragRace;

    public void Run(float longest = 600)
    {
        int steps = 0, together = 0;
        float alone = 0;
        for (float seconds = 0; seconds < longest && !Tracker.IsOver(); seconds += Frame)
        {
            Crash(seconds);
            stage.RunFrame(Frame);
            Tracker.Step(Frame);
            float near = MathF.Max(Player.quorv.speed / 3.6f, 5) * 2;
            steps++;
            if (racers.Any(racer => racer != Player && MathF.Abs(racer.RaceData.Way - Player.RaceData.Way) * Tracker.TrackLength < near)) together++;
            if (place != 0 && place != Player.RaceData.Place) Changes++;
            place = Player.RaceData.Place;
            alone = racers.Any(racer => racer != Player && MathF.Abs(Tracker.Gap(Player, racer)) < Near) ? 0 : alone + Frame;
            LongestAlone = MathF.Max(LongestAlone, alone);
            if (steps % (int)(Stretch / Frame) == 0) SeeWhoComesBack();
            if (Player.dragRaceCarController is { } own) Shift(own);
            foreach (RaceCarAiView rival in racers.OfType<RaceCarAiView>().Where(racer => racer != Player))
                RaceDirector.Settle(rival, Tracker);
        }
        Company = (float)together / steps;
        // The others drive on, and have the times that they drove.
        for (float seconds = 0; seconds < UntilOthers && racers.Any(racer => !racer.RaceData.IsFinished); seconds += Frame)
        {
            stage.RunFrame(Frame);
            Tracker.Step(Frame);
        }
        if (career != null) Remember(career);
    }

    public void Dispose() => stage.Dispose();

    /// <summary>As after a race that somebody has played.</summary>
    void Remember(CareerData career)
    {
        RaceData record = career.GetCurrentRaceData();
        RacerData own = Player.RaceData;
        RivalsForm.Learn(career, Meta, Lead, own.FinishTime, model, Meta.raceType == ERaceType.TimeRace ? 0 : own.Times.Lost);
        record.attemptedCount++;
        if (own.Place == 1) record.completedCount++;
    }

    int LuckOf(int rival) => Meta.rivals[rival].Luck + day;

    void SeeWhoComesBack()
    {
        foreach (IRaceCar racer in racers)
        {
            float gap = racer == Player || racer.RaceData.IsFinished ? float.NaN : -Tracker.Gap(Player, racer);
            if (gap > 0 && gaps.GetValueOrDefault(racer) is > 0 and var before) QuickestCatch = MathF.Max(QuickestCatch, (before - gap) / Stretch);
            gaps[racer] = gap;
        }
    }

    void Crash(float seconds)
    {
        if (player.Crashes.Count == 0) return;
        bool stands = player.Crashes.Any(crash => seconds >= crash.At && seconds < crash.At + crash.For);
        if (stands) Player.quorv.StopCompletely();
        Player.quorv.SetCanControl(!stands);
    }

    void LineUp(IRaceCar racer, DrivingLine line)
    {
        var lane = racer.quorv.Object.Add<DragRaceCarController>();
        lane.Init(racer, line);
        if (racers.IndexOf(racer) - 1 is >= 0 and var place) lane.ShiftAs(Meta.rivals[place].habits, RivalsForm.SkillOf(level, Meta, place, calm), LuckOf(place));
        lane.Due = ((RaceCarAiView)racer).Due;
        racer.dragRaceCarController = lane;
        lane.SetActive(true);
    }

    void Shift(DragRaceCarController own)
    {
        float progress = 0;
        int moment = 0;
        own.GetNextGearProgress(ref progress, ref moment);
        bool isInTime = (int)((gears + 1) * player.Shifts) > (int)(gears * player.Shifts);
        if (isInTime ? moment != 1 : moment != 2 || progress < player.Lateness) return;
        if (!own.ShiftGearUp()) return;
        gears++;
        if (isInTime) own.AddBonusPower();
        else own.SubtractPenaltyPower();
    }
}
