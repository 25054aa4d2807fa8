/*
 * Checks how energy returns with local time and is used up by driving. Begin gives the world fresh
 * player data, opens a mode and starts an EnergyRestoreManager; the tests then replace
 * ReadLocalTime and let frames run, so time on the clock and time in frames can pass separately.
 */
namespace Kestrum.Tests;

/// <summary>What the player's energy does while he does something else.</summary>
[Collection(TheWorld.Name)]
public sealed class EnergyTests
{
    /// <summary>
    /// Whole points count: 3.25 gives 3 and 0.95 none. Restoring stops at 10 but does not lower the
    /// 12, and a clock set back takes nothing away.
    /// </summary>
    [Theory]
    [InlineData(4, 3.25, 7)]
    [InlineData(4, 0.95, 4)]
    [InlineData(0, 700, 10)] // he slept
    [InlineData(9, 30, 10)]
    [InlineData(12, 30, 12)] // what was bought stays
    [InlineData(4, -150, 4)] // he flew west ...
    public void ComesBackByTheClock(int before, double pointsAway, int expected)
    {
        using var test = new TestStage(GameContent.Shared);
        (GlobalPlayerData player, DateTime now) = Begin(test, before, EGameMode.Menu);
        float point = GameWorld.GetOrMake().economy.energyPointRestoreTimeSec;
        test.Stage.Clock.ReadLocalTime = () => now.AddSeconds(pointsAway * point);
        test.Run(40);
        Assert.Equal(expected, player.playerEnergyPoints);

        // ... and need not wait until it is as late as it was.
        test.Stage.Clock.ReadLocalTime = () => now.AddSeconds((pointsAway + 1.04) * point);
        test.Run(40);
        // A little more than one further point has passed, so one is added up to 10, while 12
        // stays. After flying west the clock is still behind its start, yet 4 becomes 5.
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
        // Local time stands still, so nothing is restored meanwhile. The frames cover two points'
        // worth of seconds and one more, which takes 4 to 2 and leaves 0 at 0.
        test.Run(2 * (int)GameWorld.GetOrMake().economy.energyDepletionSecondsPerPoint + 1, secondsEach: 1);
        Assert.Equal(expected, player.playerEnergyPoints);
    }

    static (GlobalPlayerData, DateTime) Begin(TestStage test, int energy, EGameMode mode)
    {
        var now = new DateTime(2026, 12, 31, 12, 0, 0);
        // Set before Init, so the manager finds this time when it starts.
        test.Stage.Clock.ReadLocalTime = () => now;
        GameWorld world = GameWorld.GetOrMake();
        (world.Data.gpd, world.Data.bonusData) = (new GlobalPlayerData { playerEnergyPoints = energy }, new PlayerBonuses());
        WorldState.Open(mode);
        test.Add("game").Add<EnergyRestoreManager>().Init(world);
        return (world.Data.gpd, now);
    }
}
