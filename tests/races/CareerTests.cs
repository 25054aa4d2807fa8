namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class CareerTests
{
    static readonly CareerDb races = GameContent.Shared.Asset<CareerDb>(CareerDb.File);

    readonly CareerData player = new() { chapters = [new CareerChapter { unlocked = true, levels = [new LevelData { isUnlocked = true }] }] };

    LevelData First => player.chapters[0].levels[0];
    LevelMeta Host => races.chapters[0].levels[0];

    public CareerTests() => CareerDataService.AddSavesIfMissing(player, races);

    [Fact]
    public void RacesAndHostsOpenOneAfterTheOther()
    {
        int completed = 0, total = 0;
        for (int race = 0; race < First.races.Count; race++)
        {
            Assert.Equal(race, First.NextRace());
            Assert.Equal([true, race == First.races.Count - 1], [First.IsRaceOpen(race), First.IsRaceOpen(First.races.Count - 1)]);
            Assert.False(player.TryUnlockNextLevel() || player.chapters[0].levels[1].isUnlocked);
            First.races[race].completedCount = 1;
            player.ChooseNext();
            Assert.Equal((0, First.NextRace()), (player.levelIndex, player.raceIndex));
        }
        Assert.True(player.TryUnlockNextLevel() && player.chapters[0].levels[1].isUnlocked && !player.chapters[0].levels[2].isUnlocked);
        player.ChooseNext();
        Assert.Equal((1, 0), (player.levelIndex, player.raceIndex));

        player.GetRacesCompleted(ref completed, ref total);
        Assert.Equal((3, 24), (completed, total));
    }

    [Fact]
    public void AnOldSaveGrowsAndKeepsWhatItHas()
    {
        First.races[1].completedCount = 7;
        First.races.RemoveAt(2);
        player.chapters[0].levels.RemoveRange(3, 5);
        CareerDataService.AddSavesIfMissing(player, races);

        Assert.Equal((7, 3, 8), (First.races[1].completedCount, First.races.Count, player.chapters[0].levels.Count));
    }

    [Theory]
    [InlineData(0, new float[] { }, 1)]
    [InlineData(2, new float[] { }, 0.8f)] // each lost race makes them calmer
    [InlineData(99, new float[] { }, 0.6f)]
    [InlineData(1, new[] { -1f }, 0.915f)] // who lacked a second finds it himself
    [InlineData(0, new[] { 4f }, 1.075f)] // won by far
    [InlineData(0, new[] { 1f }, 0.985f)] // that was a race
    [InlineData(0, new[] { 15f, 15f, 15f, 15f }, 1.1f)]
    [InlineData(0, new[] { 15f, -30f }, 1)] // one bad race after many good ones, and they have understood
    [InlineData(0, new[] { -30f, -30f, -30f, -30f, -30f }, 0.6f)] // nobody is paid much for losing on purpose
    public void TheOthersKnowBeforeTheStartHowGoodTheyWillBe(int losses, float[] leads, float expected)
    {
        foreach (float lead in leads) RivalsForm.Learn(player, Host.raceMetas[0], lead, time: 100);
        player.GetCurrentRaceData().attemptedCount = losses;

        Assert.Equal(expected, RivalsForm.Before(player, Host.raceMetas[0]), 3);
    }

    [Fact]
    public void WhoeverBreaksARaceOffMeetsOthersOfHisPaceSoonAfter()
    {
        RivalsForm.Learn(player, Host.raceMetas[0], lead: 15, time: 100);
        foreach (float lead in (float[])[float.NaN, 3, -5, -5, -5]) RivalsForm.LearnFromGivingUp(player, Host.raceMetas[0], lead, time: 40);
        player.GetCurrentRaceData().attemptedCount = 3;

        Assert.Equal(0.7f * 0.8f, RivalsForm.Before(player, Host.raceMetas[0]), 3);
    }

    /// <summary>Everybody reads their times there, and whoever is much slower after a better run seems to have waited.</summary>
    [Fact]
    public void NobodyIsMuchSlowerInTheNextDragRace()
    {
        RaceMeta drag = Host.raceMetas[1];
        player.raceIndex = 1;
        RivalsForm.Learn(player, drag, lead: -1.3f, time: 19.4f, ECarID.Clerk);

        Assert.InRange(RivalsForm.TimeOf(player.GetCurrentRaceData(), drag, drag.rivals.Count - 1, ECarID.Clerk), 18.1f, 18.1f * 1.036f);
        float form = RivalsForm.Before(player, drag);
        RivalsForm.LearnFromGivingUp(player, drag, lead: -9, time: 15);
        Assert.Equal(form, RivalsForm.Before(player, drag));
    }

    [Fact]
    public void WhoseTimeHasRunOutGetsMoreUntilHeHasWon()
    {
        RaceMeta race = races.chapters[0].levels[1].raceMetas[1];
        RaceData record = player.GetCurrentRaceData();
        Assert.Equal(race.timedRaceDuration, RivalsForm.LimitOf(record, race));
        RivalsForm.Learn(player, race, lead: -40, time: 150, ECarID.Clerk);
        Assert.InRange(RivalsForm.LimitOf(record, race), 150, 165);
        record.completedCount++;
        Assert.Equal(race.timedRaceDuration, RivalsForm.LimitOf(record, race));
    }

    [Fact]
    public void WhoComesBackToARaceThatHeHasWonWithABetterCarIsALittleQuickerThanTheOthers()
    {
        var car = new CarStats();
        car.stats[EStatType.Speed].cachedValue = 1.2f;
        RivalsForm.Keep(player.GetCurrentRaceData(), form: 1.1f, car);
        RivalsForm.Learn(player, Host.raceMetas[0], lead: 15, time: 100);
        car.stats[EStatType.Speed].cachedValue = 1.5f;
        RivalsForm.Keep(player.GetCurrentRaceData(), form: 1.2f, car);

        Assert.Equal(1.1f, RivalsForm.Before(player, Host.raceMetas[0]));
        RivalsForm.Learn(player, Host.raceMetas[0], lead: -5, time: 100);
        Assert.Equal(1, RivalsForm.Before(player, Host.raceMetas[0]), 3); // too good for him after all
        Assert.Equal(1.44f, new CarStatsAsset().BasedOn(car, player.GetCurrentRaceData().rivalsTuning).stats[EStatType.Speed].cachedValue, 3);
    }

    [Fact]
    public void AHostSaysEverythingOnceAndInItsMoment()
    {
        Assert.Equal(Host.dialogueData, Next());
        Assert.Null(Next());
        First.races[0].bestPlace = 2;
        Assert.Equal(Host.talks[EHostTalk.AfterLoss], Next());
        Assert.Null(Next());
        First.races[0].completedCount = 1;
        Assert.Equal(Host.talks[EHostTalk.AfterWin], Next());
        Assert.Null(Next());
        First.races[1].completedCount = 1;
        Assert.Equal(Host.talks[EHostTalk.BeforeLast], Next());
        Assert.Equal(Host.talks[EHostTalk.BeforeLast], HostTalks.Last(Host, First));
        Assert.Null(Next());

        LevelDialogueData? Next() => HostTalks.TakeNext(Host, First);
    }

    [Fact]
    public void TheTownAnswersTheLastWinOfAll()
    {
        (LevelMeta last, LevelData saved) = (races.chapters[0].levels[^1], player.chapters[0].levels[^1]);
        saved.isAttended = true;
        foreach (RaceData race in saved.races) race.completedCount = 1;

        Assert.True(HostTalks.CannotWait(last, saved));
        Assert.Equal([last.talks[EHostTalk.AfterAll], null], [HostTalks.TakeNext(last, saved), HostTalks.TakeNext(last, saved)]);
    }

    [Fact]
    public void WhatTheTownSaysAtTheLineIsNotSaidAgainInTheGarage()
    {
        (LevelMeta last, LevelData saved) = (races.chapters[0].levels[^1], player.chapters[0].levels[^1]);
        saved.isAttended = true;
        foreach (RaceData race in saved.races) race.completedCount = 1;

        Assert.Equal(last.talks[EHostTalk.AfterAll], HostTalks.TakeLast(last, saved));
        Assert.False(HostTalks.HasNews(last, saved));
    }

    /// <summary>All places pay something, and none as much as the one before it.</summary>
    [Fact]
    public void TheBetterThePlaceTheMoreItPays()
    {
        foreach (RaceMeta race in races.chapters[0].levels.SelectMany(static level => level.raceMetas))
            for (int place = 2; place <= race.rivals.Count + 1; place++)
            {
                Assert.InRange(RaceRewards.MoneyFor(race, 0, place), 1, RaceRewards.MoneyFor(race, 0, place - 1) * 0.7f);
                Assert.InRange(RaceRewards.ExperienceFor(race, place), 1, RaceRewards.ExperienceFor(race, place - 1) * 0.7f);
            }
    }

    [Fact]
    public void PlacesLieOnTheMapWhereTheyAreInTheWorld()
    {
        var map = new MapData { worldSize = new(100, 50), worldOffset = new(10, 0, 20), worldScale = 2 };

        Assert.Equal(new(1, 1), map.Find(new(220, 5, 140)));
        Assert.Equal(new(0, -0.5f), map.Find(new(20, 0, -10)));
    }
}
