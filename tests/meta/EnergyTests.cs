namespace Kestrum.Tests;

/// <summary>What the player's energy does while he does something else. A point takes two minutes to come back, and five of driving to go.</summary>
[Collection(TheWorld.Name)]
public sealed class EnergyTests
{
    [Theory]
    [InlineData(4, 6 * 60 + 30, 7)]
    [InlineData(4, 110, 4)]
    [InlineData(0, 24 * 3600, 10)] // he slept
    [InlineData(9, 3600, 10)]
    [InlineData(12, 3600, 12)] // what was bought stays
    [InlineData(4, -5 * 3600, 4)] // he flew west ...
    public void ComesBackByTheClock(int before, int secondsAway, int expected)
    {
        using var test = new TestStage(GameContent.Shared);
        (GlobalPlayerData player, DateTime now) = Begin(test, before, EGameMode.Menu);
        test.Stage.Clock.ReadLocalTime = () => now.AddSeconds(secondsAway);
        test.Run(40);
        Assert.Equal(expected, player.playerEnergyPoints);

        // ... and need not wait until it is as late as it was.
        test.Stage.Clock.ReadLocalTime = () => now.AddSeconds(secondsAway + 125);
        test.Run(40);
        Assert.Equal(Math.Max(expected, Math.Min(expected + 1, 10)), player.playerEnergyPoints);
    }

    [Theory]
    [InlineData(EGameMode.FreeDrive, 4, 2)]
    [InlineData(EGameMode.FreeDrive, 0, 0)]
    [InlineData(EGameMode.Settings, 4, 4)]
    [InlineData(EGameMode.Assembling, 4, 4)]
    public void GoesOnlyWhileHeDrivesAbout(EGameMode mode, int before, int expected)
    {
        using var test = new TestStage(GameContent.Shared);
        (GlobalPlayerData player, DateTime now) = Begin(test, before, mode);
        test.Stage.Clock.ReadLocalTime = () => now;
        test.Run(601, secondsEach: 1);
        Assert.Equal(expected, player.playerEnergyPoints);
    }

    static (GlobalPlayerData, DateTime) Begin(TestStage test, int energy, EGameMode mode)
    {
        var now = new DateTime(2026, 12, 31, 12, 0, 0);
        test.Stage.Clock.ReadLocalTime = () => now;
        GameWorld world = GameWorld.GetOrMake();
        (world.Data.gpd, world.Data.bonusData) = (new GlobalPlayerData { playerEnergyPoints = energy }, new PlayerBonuses());
        world.economy = new Economy { energyPointRestoreTimeSec = 120, energyDepletionSecondsPerPoint = 300 };
        WorldState.Open(mode);
        test.Add("game").Add<EnergyRestoreManager>().Init(world);
        return (world.Data.gpd, now);
    }
}
