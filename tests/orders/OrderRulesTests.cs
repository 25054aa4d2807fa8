/*
 * Checks the rules of repair orders without a car: the rank a clock still allows, which orders and
 * rewards a finished order opens, and when spent energy is given back. The clock is tested alone,
 * while the other tests drive a fresh RepairOrderData, with the order config wherever an order is
 * completed.
 */
namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class OrderRulesTests
{
    static readonly RepairOrdersConfig orders = GameContent.Shared.Asset<RepairOrdersConfig>(RepairOrdersConfig.File);

    [Theory]
    [InlineData(0, OrderRank.A, 1)]
    [InlineData(150, OrderRank.A, 0.5f)]
    [InlineData(300.9f, OrderRank.A, 0)] // clocks still show the 300 that were promised
    [InlineData(301, OrderRank.B, 1)]
    [InlineData(450, OrderRank.B, 0.5f)]
    [InlineData(750, OrderRank.C, 0.5f)]
    [InlineData(2000, OrderRank.C, 0)] // too late, and still paid
    public void EachThirdOfTheTimeCostsARank(float seconds, OrderRank rank, float leftOfIt)
    {
        // 900 seconds make three ranks of 300 each. At 450 the clock is 150 into B, so half of B
        // is left.
        var clock = new OrderClock(secondsAllowed: 900);
        clock.Tick(seconds);

        Assert.Equal(rank, clock.Rank);
        Assert.Equal(leftOfIt, clock.LeftOfRank, 0.01f);
    }

    [Fact]
    public void OneOrderOpensTheNextAndDoingItAgainClosesNothing()
    {
        var player = new RepairOrderData();
        Assert.Equal([true, false, false], Enumerable.Range(0, 3).Select(player.IsOrderUnlocked));

        for (int i = 0; i < 6; i++) Assert.True(player.Complete(i, OrderRank.B, orders));
        Assert.False(player.Complete(0, OrderRank.A, orders));

        Assert.True(player.IsOrderUnlocked(6) && !player.IsOrderUnlocked(7));
        // The repeated order 0 was done with A, yet its rank stays B.
        Assert.Equal((OrderRank.B, 1), (player.RankOf(0), player.currentGroupIndex));
        Assert.Equal([1, 3, 4, 5], player.unlockedRewardOrderIndices);
        Assert.Equal(1, player.NextUnclaimedReward());
    }

    [Fact]
    public void WhatAnOrderCostComesBackOnceUnlessItWasFinished()
    {
        var player = new RepairOrderData();
        player.Begin(0, 1);
        // The calls run from left to right: the first takes the 1 back, the second finds nothing.
        Assert.Equal([1, 0], [player.TakeBackEnergy(), player.TakeBackEnergy()]);

        player.Begin(0, 1);
        player.Complete(0, OrderRank.A, orders);
        Assert.Equal(0, player.TakeBackEnergy());
    }
}
