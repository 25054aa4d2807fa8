/*
 * Checks that a Reward pays out its parts and that a Purse never goes below zero. The first test
 * reads the results from the player data of the world, the second uses a purse on data of its own.
 */
namespace Kestrum.Tests;

/// <summary>What the player earns and pays.</summary>
[Collection(TheWorld.Name)]
public sealed class RewardTests
{
    [Fact]
    public void EverythingInARewardArrivesOnceAndWhoOwnsAllCarsGetsMoneyInstead()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        GameWorld world = car.World;
        GlobalPlayerData player = world.Data.gpd;
        var prize = new Reward { money = 1501.5f, energy = 2, hints = 1, autoAssemble = 1, experience = 40, coupon = CouponType.StreetNitro, couponCount = 2 };
        prize.Give(world);
        Assert.Equal((1501.5f, 2, 1, 1, 40), (player.moneyAmount, player.playerEnergyPoints, player.hintPoints, player.autoAssemblePoints, player.playerExp));
        Assert.Equal(2, player.GetCouponsAllSaves().GetOrMakeCouponTypeSave(CouponType.StreetNitro).count);

        var next = new Reward { nextCarOrMoney = 10000 };
        // One reward is given again and again: each time it brings the next car in the order of
        // the database, and no money while one is left.
        ECarID[] won = [.. world.unlockableCarsDb.cars.Select(_ => next.Give(world).car)];
        Assert.Equal(world.unlockableCarsDb.cars.Select(one => one.carID), won);
        Assert.All(won, id => Assert.True(car.Saves.cars[id].isPurchased));
        // With no car left the 10000 are paid: 1501.5 + 10000 = 11501.5.
        Assert.Equal((ECarID.None, 11501.5f), (next.Give(world).car, world.purse.Money));
    }

    [Fact]
    public void NothingIsSoldOnCredit()
    {
        using var test = new TestStage();
        var purse = new Purse(new WorldData { gpd = new GlobalPlayerData { moneyAmount = 100 } });
        // A refused payment takes nothing, so exactly 100 can still be paid.
        Assert.False(purse.TryPay(100.5f));
        Assert.True(purse.TryPay(100));
        Assert.False(purse.TryPay(1));
        Assert.Equal(0, purse.Money);
    }
}
