namespace Kestrum.Tests;

/// <summary>The first race of the career costs 1 energy and pays 1200 for the first place, 480 for the second.</summary>
[Collection(TheWorld.Name)]
public sealed class RacePayTests : IDisposable
{
    static readonly CareerDb races = GameContent.Shared.Asset<CareerDb>(CareerDb.File);

    readonly ShopTown town = new();
    readonly CareerData career = new() { chapters = [new CareerChapter { unlocked = true, levels = [new LevelData { isUnlocked = true }] }] };

    public RacePayTests() => CareerDataService.AddSavesIfMissing(career, races);

    public void Dispose() => town.Dispose();

    LevelMeta Host => races.chapters[0].levels[0];

    [Theory]
    [InlineData(0, 0, 1, 70, 1, 1, 70)]         // the first win
    [InlineData(1, 70, 1, 80, 0.5f, 1, 70)]     // the same race once more: half, and the record stays
    [InlineData(3, 70, 1, 65, 0.5f, 1, 65)]
    [InlineData(0, 0, 2, 75, 0.4f, 0.6f, 75)]   // no win, but a time
    [InlineData(0, 70, 0, 12, 0, 0, 70)]        // gave up
    public void APlaceIsPaidByWhatWasWonBefore(int winsBefore, float bestBefore, int place, float seconds, float shareOfMoney, float shareOfExperience, float best)
    {
        RaceData saved = career.GetCurrentRaceData();
        (saved.completedCount, saved.bestTimeInSec) = (winsBefore, bestBefore);
        RaceResult result = Drive(place, seconds);

        RaceMeta race = Host.raceMetas[0];
        Assert.Equal((race.moneyReward[0] * shareOfMoney, race.experienceGiven * shareOfExperience), (town.Player.moneyAmount, town.Player.playerExp));
        Assert.Equal((town.Player.moneyAmount, town.Player.playerExp), (result.Money, result.Experience));
        Assert.Equal((winsBefore + (place == 1 ? 1 : 0), best), (saved.completedCount, saved.bestTimeInSec));

        Assert.Equal([true, false], [result.OnceMore!.TryGive(), result.OnceMore.TryGive()]);
        Assert.Equal(2 * result.Money, town.Player.moneyAmount);
    }

    [Fact]
    public void WhoBeatsAHostInAllHisRacesIsInvitedByTheNextAndEveryThousandIsALevel()
    {
        List<bool> invited = [];
        for (int round = 0; round < 2; round++)
            for (career.raceIndex = 0; career.raceIndex < Host.raceMetas.Count; career.raceIndex++) invited.Add(Drive(1, 60).HasOpenedLevel);
        Assert.Equal([false, false, true, false, false, false], invited);
        Assert.Equal([true, true, false], career.chapters[0].levels.Take(3).Select(level => level.isUnlocked));

        town.Player.playerExp = 1950;
        career.raceIndex = 0;
        RaceResult result = Drive(1, 60);
        Assert.Equal((0, 2, 2100), (result.LevelBefore, result.LevelAfter, town.Player.playerExp));
    }

    [Theory]
    [InlineData(RaceMode.Default, 5, 4)]
    [InlineData(RaceMode.Default, 5, 4, 1)]
    [InlineData(RaceMode.Default, 0, 0)]
    [InlineData(RaceMode.Quest, 5, 5)] // somebody has asked him to
    public void ARaceCostsEnergyOnceAndNothingWhenItBreaksOff(RaceMode mode, int before, int during, int backWithTime = 0)
    {
        town.Player.playerEnergyPoints = before;
        RaceDataContainer race = Race();
        race.raceMode = mode;
        RaceRewards.TakeFee(town.World, race);
        Assert.Equal(during, town.Player.playerEnergyPoints);
        town.Player.playerEnergyPoints += backWithTime;
        for (int i = 0; i < 2; i++) RaceRewards.GiveBackFee(town.World, race);
        Assert.Equal(before, town.Player.playerEnergyPoints);
    }

    /// <param name="place">0: he gave up.</param>
    RaceResult Drive(int place, float seconds)
    {
        RaceDataContainer race = Race();
        RacerData own = race.playerRaceCar.RaceData;
        (own.Place, own.FinishTime, own.IsFinished) = (Math.Max(place, 1), seconds, place > 0);
        return RaceRewards.Settle(town.World, race);
    }

    RaceDataContainer Race() => new()
    {
        playerRaceCar = new Runner("player"), careerData = career, careerMeta = races, levelMeta = Host, raceMeta = Host.raceMetas[career.raceIndex],
    };
}
