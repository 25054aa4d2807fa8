using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Who wins races of the career, and by how much. The whole table: <c>./play --races</c>.</summary>
public class WinningTests
{
    /// <summary>Narrow streets are the hardest, for there is little room to pass.</summary>
    [Theory]
    [InlineData(1, 3)]
    [InlineData(7, 2, "advanced_exhaust", "advanced_turbo", "advanced_calipers")]
    [InlineData(8, 1, "advanced_exhaust", "advanced_turbo", "advanced_calipers")]
    [InlineData(8, 2, "advanced_exhaust", "advanced_turbo", "advanced_calipers")]
    public void WhoDrivesWellWins(int host, int number, params string[] kits)
    {
        using var race = new DrivenRace(Load(), host, number, Racer.Good, kits: kits);
        race.Run(longest: 200);
        Assert.Equal(race.Player, race.Tracker.Participants[0]);
        Assert.True(race.Player.RaceData.IsFinished);
    }

    /// <summary>Whoever keeps up with the others is in time, too.</summary>
    [Fact]
    public void NobodyWaitsForSomebodySlowUntilHisOwnTimeIsUp()
    {
        var slow = new Racer("slow", new() { daring = 0.4f, braking = 0.35f, mistakes = 0 }, 0);
        using var race = new DrivenRace(Load(), host: 6, number: 2, slow);
        race.Run(longest: 200);
        Assert.True(race.Player.RaceData.FinishTime > race.Meta.timedRaceDuration);
        Assert.True(race.Tracker.Participants[0].RaceData.FinishTime < race.Meta.timedRaceDuration);
    }

    /// <summary>Nobody knows him yet. In drag races he never shifts in time, and the others may hardly ease.</summary>
    [Theory]
    [InlineData(1, 1, 4, true)]
    [InlineData(1, 1, 4, false)]
    [InlineData(1, 3, 3, true)]
    [InlineData(2, 1, 4, true)]
    [InlineData(1, 2, 3, false)]
    [InlineData(4, 2, 5, false)]
    public void SomebodyNewToItWinsSoon(int host, int number, int tries, bool canDrive)
    {
        Content content = Load();
        CareerData career = Newcomer();
        for (RaceData record = career.GetCurrentRaceData(); !record.IsCompleted;)
        {
            Assert.InRange(record.attemptedCount, 0, tries - 1);
            using var race = new DrivenRace(content, host, number, canDrive ? Racer.Learner : Racer.Novice, career);
            race.Run(longest: 250);
        }
    }

    /// <summary>What helps him after it would let him win by a quarter of a minute. Whoever only had bad luck needs no help at all.</summary>
    [Theory]
    [InlineData(false, 8)]
    [InlineData(true, 4)]
    public void WhoeverLostByFarAndThenDrivesWellStillHasToFight(bool canDrive, float most)
    {
        Content content = Load();
        CareerData career = Newcomer();
        float lead = 0;
        foreach (Racer player in (Racer[])[(canDrive ? Racer.Good : Racer.Novice) with { Crashes = [(15, 6), (45, 6), (75, 6)] }, Racer.Good])
        {
            using var race = new DrivenRace(content, host: 2, number: 1, player, career);
            race.Run(longest: 250);
            lead = race.Lead;
        }
        Assert.InRange(lead, -2, most);
    }

    /// <summary>Everybody reads his times there.</summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(4, 2)]
    public void NoDragRaceIsWonByAWorseRunThanOneThatLost(int host, int number)
    {
        Content content = Load();
        CareerData career = Newcomer();
        foreach (Racer player in (Racer[])[Racer.Learner, Racer.Novice, Racer.Novice])
        {
            using var race = new DrivenRace(content, host, number, player, career);
            race.Run(longest: 60);
            Assert.True(race.Lead < 0, $"{player.Name} won in {race.Player.RaceData.FinishTime:0.00} s");
        }
    }

    /// <summary>Nobody is better off who lets the engine scream.</summary>
    [Fact]
    public void TheLaterAGearTheSlowerTheDrag()
    {
        Content content = Load();
        float before = 0;
        foreach (float lateness in (float[])[0.05f, 0.3f, 0.6f, 0.9f])
        {
            using var race = new DrivenRace(content, host: 1, number: 2, Racer.Learner with { Lateness = lateness });
            race.Run(longest: 60);
            Assert.True(race.Player.RaceData.FinishTime > before, $"{lateness}: {race.Player.RaceData.FinishTime:0.00} s");
            before = race.Player.RaceData.FinishTime;
        }
    }

    /// <summary>Nobody drives alone, however good he is, and however long the race.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(3, 1)]
    [InlineData(4, 1)]
    [InlineData(5, 1)]
    public void TheOthersKeepUpWithAGoodDriver(int host, int number)
    {
        using var race = new DrivenRace(Load(), host, number, Racer.Good);
        race.Run(longest: 350);
        Assert.InRange(race.Company, 0.6f, 1);
    }

    /// <summary>Whoever hits every gear wins, but not before the line.</summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(3, 2)]
    [InlineData(4, 2)]
    public void ADragRaceIsOpenTillTheEnd(int host, int number)
    {
        using var race = new DrivenRace(Load(), host, number, Racer.Good);
        race.Run(longest: 60);
        Assert.InRange(race.Lead, 0, 2.5f);
        Assert.Equal(1, race.Company);
    }

    /// <summary>However calm a day they have.</summary>
    [Theory]
    [InlineData(1, 1, 23)]
    [InlineData(2, 1, 52)]
    public void NobodyCrawlsRoundACorner(int host, int number, float least)
    {
        CareerData career = Newcomer();
        career.rivalsForm = 0.6f;
        using var race = new DrivenRace(Load(), host, number, Racer.Novice, career);
        var slowest = race.Player.Object.Add(new SlowestOf { race = race });
        race.Run(longest: 200);
        Assert.InRange(slowest.Speed, least, 100);
    }

    /// <summary>However calm a day they have: what one sees from behind is a car on a straight.</summary>
    [Fact]
    public void NobodyDawdlesOnAStraight()
    {
        CareerData career = Newcomer();
        career.rivalsForm = 0.6f;
        using var race = new DrivenRace(Load(), host: 1, number: 1, Racer.Novice with { Crashes = [(25, 15)] }, career);
        var fastest = race.Player.Object.Add(new FastestOf { race = race });
        race.Run(longest: 250);
        Assert.InRange(fastest.Speeds.Where(one => one.Key != race.Player).Min(static one => one.Value) / fastest.Speeds[race.Player], 0.88f, 1.1f);
    }

    /// <summary>Whoever stands still for six seconds is six seconds worse off, and reads the same times beside the others' names.</summary>
    [Theory]
    [InlineData(2, 1)]
    [InlineData(5, 2)]
    [InlineData(7, 2)]
    public void NobodyWaitsOnTheRoad(int host, int number)
    {
        (float lead, float best) = Drive(Racer.Good);
        (float leadOfLate, float bestThen) = Drive(Racer.Good with { Crashes = [(0, 6)] });

        Assert.InRange(bestThen / best, 0.97f, 1.03f);
        Assert.InRange(lead - leadOfLate, 2.5f, 9);

        (float Lead, float BestOfOthers) Drive(Racer player)
        {
            using var race = new DrivenRace(Load(), host, number, player);
            race.Run(longest: 200);
            return (race.Lead, race.Lead + race.Player.RaceData.FinishTime);
        }
    }

    /// <summary>Of all rivals on their way, once they are off the grid.</summary>
    sealed class SlowestOf : Component, IPhysicsStep
    {
        public DrivenRace race = null!;
        public float Speed { get; private set; } = float.MaxValue;

        public void PhysicsStep(float seconds)
        {
            if (race.Tracker.GetTimeElapsed() < 10) return;
            foreach (IRaceCar racer in race.Tracker.Participants)
                if (racer != race.Player && !racer.RaceData.IsFinished)
                    Speed = MathF.Min(Speed, MathF.Abs(racer.quorv.speed));
        }
    }

    /// <summary>In the last lap.</summary>
    sealed class FastestOf : Component, IPhysicsStep
    {
        public DrivenRace race = null!;
        public Dictionary<IRaceCar, float> Speeds { get; } = [];

        public void PhysicsStep(float seconds)
        {
            foreach (IRaceCar racer in race.Tracker.Participants)
                if (racer.RaceData.Way > race.Tracker.TotalLapsCount - 1)
                    Speeds[racer] = MathF.Max(Speeds.GetValueOrDefault(racer), racer.quorv.speed);
        }
    }

    static CareerData Newcomer() => new() { chapters = [new CareerChapter { levels = [new LevelData { races = [new RaceData()] }] }] };

    static Content Load()
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        return content;
    }
}
