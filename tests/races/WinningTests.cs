using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Races of the career, driven from the last place of the grid in a car of their class.</summary>
public class WinningTests
{
    static readonly DriverHabits learner = new() { daring = 0.85f, braking = 0.7f, mistakes = 0 };
    static readonly DriverHabits practised = new() { daring = 1, braking = 0.9f, distance = 0.5f, patience = 1, mistakes = 0, defends = true };

    /// <summary>What somebody who likes races has bought by then.</summary>
    static readonly string[] tuning = ["advanced_exhaust", "advanced_turbo", "advanced_calipers"];

    /// <summary>Narrow streets are the hardest, for there is little room to pass.</summary>
    [Theory]
    [InlineData(1, 3, ECarID.Clerk, false)]
    [InlineData(7, 2, ECarID.Nettle, true)]
    [InlineData(8, 1, ECarID.Shrike, true)]
    [InlineData(8, 2, ECarID.Shrike, true)]
    public void WhoDrivesCleanlyWins(int host, int number, ECarID model, bool isPractised)
    {
        using var race = new Race(host, number, model, isPractised ? practised : learner, isTuned: isPractised);
        race.Run(longest: 200);
        Assert.Equal(race.Player, race.Tracker.Participants[0]);
        Assert.True(race.Player.RaceData.IsFinished);
    }

    sealed class Race : IDisposable
    {
        readonly TestStage test;
        readonly LevelMeta level;
        readonly List<IRaceCar> racers = [];

        public Race(int host, int number, ECarID model, DriverHabits habits, bool isTuned)
        {
            var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
            Drawing.Register(content);
            Interface.Register(content);
            Mixer.Register(content);
            test = new TestStage(content);
            level = content.Asset<LevelMeta>($"career/level_{host}");
            RaceMeta meta = level.raceMetas[number - 1];
            content.Template(meta.scene == ERaceSceneType.RaceTrack ? "world/pan" : "world/harbor").Spawn();
            RaceView grid = content.Template($"scenes/{meta.racePathSceneName}").Spawn().GetInTree<RaceView>()!;
            var service = new CarStatsService(content.Asset<CarStatsDB>(CarStatsDB.File), content.Asset<CarsDB>(CarsDB.File), new KitsDataService(new DataService(new SaveFolder("")), new PlayerBonuses()));
            CarStats own = service.GetCarStats(model);
            if (isTuned) service.ApplyModPacks(model, own.stats, tuning.Select(pack => content.Asset<CarStatsDB>(CarStatsDB.File).modPacks[pack]));
            Player = Put(meta.rivals[0], grid.playerSpawnPoint, own);
            foreach ((int i, RivalData rival) in meta.rivals.Index())
                Put(rival, grid.rivalPlaces[i], new CarStatsAsset { globalModifier = level.globalModifier, individualModifier = grid.stats[i].individualModifier }.BasedOn(own));
            test.Run(25, Yard.Step);

            var line = new DrivingLine(meta.splineData);
            var road = new CarsOnLine(line);
            foreach ((int i, IRaceCar racer) in racers.Index())
                if (meta.raceType == ERaceType.DragRace) LineUp(racer, line);
                else ((RaceCarAiView)racer).Driver.Begin(racer.quorv, road, i == 0 ? habits : meta.rivals[i - 1].habits, seed: i, i == 0 ? 1 : level.skill);
            Tracker.SetData(meta.splineData, meta.lapsCount, meta.raceType == ERaceType.LapRace);
            Tracker.BeginSprintRace(racers);

            RaceCarAiView Put(RivalData who, Transform place, CarStats stats)
            {
                SceneObject thing = who.car.Spawn();
                thing.Transform.SetPose(place.Position + Vector3.UnitY * 0.2f, place.Rotation);
                RaceCarAiView car = thing.Get<RaceCarAiView>()!;
                service.SetupCarControllerWithStats(car.quorv, stats, model, 1);
                racers.Add(car);
                return car;
            }
        }

        public RaceCarAiView Player { get; }
        public RaceCarsPlaceTracker Tracker { get; } = new();

        public void Run(float longest)
        {
            for (float seconds = 0; seconds < longest && !Tracker.IsOver(); seconds += Yard.Step)
            {
                test.Run(1, Yard.Step);
                Tracker.Step(Yard.Step);
                if (Player.dragRaceCarController is { } own) ShiftInTime(own);
                else
                    foreach (RaceCarAiView rival in racers.OfType<RaceCarAiView>().Where(racer => racer != Player))
                        rival.Driver.effort = RaceDirector.EffortOf(level.patience, (rival.RaceData.Way - Player.RaceData.Way) * Tracker.TrackLength);
            }
        }

        public void Dispose() => test.Dispose();

        void LineUp(IRaceCar racer, DrivingLine line)
        {
            var lane = racer.quorv.Object.Add<DragRaceCarController>();
            lane.Init(racer, line);
            lane.AutoSwitchGears = racer != Player;
            racer.dragRaceCarController = lane;
            lane.SetActive(true);
        }

        static void ShiftInTime(DragRaceCarController own)
        {
            float progress = 0;
            int moment = 0;
            own.GetNextGearProgress(ref progress, ref moment);
            if (moment == 1 && own.ShiftGearUp()) own.AddBonusPower();
        }
    }
}
