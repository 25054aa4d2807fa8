namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class OrderPayTests
{
    static readonly RepairOrdersConfig orders = GameContent.Shared.Asset<RepairOrdersConfig>(RepairOrdersConfig.File);

    [Theory]
    [InlineData(OrderRank.A, 1.5f)]
    [InlineData(OrderRank.B, 1)]
    [InlineData(OrderRank.C, 0.5f)]
    public void ACustomerPaysOnceByRankAndASponsorOnceMore(OrderRank rank, float factor)
    {
        using var town = new ShopTown();
        town.World.repairOrdersCfg = orders;
        town.World.ds.PushData(new RepairOrderData());
        float pay = MathF.Floor(orders.GetOrderByAbsoluteIndex(0)!.rewardMoneyAmount * factor);

        OrderResult first = OrderPay.Settle(town.World, 0, rank), again = OrderPay.Settle(town.World, 0, rank);
        Assert.Equal((pay, true, 0f, false), (first.Money, first.IsFirstTime, again.Money, again.IsFirstTime));
        Assert.Equal(pay, town.Player.moneyAmount);

        for (int i = 0; i < 8; i++)
        {
            first.OnceMore.Ask("test"); // nobody sells silence here: it comes at once
            again.OnceMore.Ask("test");
        }
        Assert.Equal(2 * pay, town.Player.moneyAmount);
    }

    [Theory]
    [InlineData(10, 10, 10)] // one came back by itself meanwhile
    [InlineData(10, 9, 10)]
    [InlineData(13, 12, 13)] // a gift had made him richer than he can get by waiting
    public void WhoeverLeavesAnOrderHasNoMoreEnergyThanBefore(int before, int now, int after)
    {
        using var town = new ShopTown();
        (town.World.repairOrdersCfg, town.Player.playerEnergyPoints) = (orders, before);
        town.World.ds.PushData(new RepairOrderData());
        OrderPay.TryBegin(town.World, 0);
        town.Player.playerEnergyPoints = now;
        OrderPay.GiveBack(town.World);
        Assert.Equal(after, town.Player.playerEnergyPoints);
    }

    [Fact]
    public void AnOrderCostsEnergyUnlessItIsLeftAndWhatLiesOnTheWayIsTakenOnce()
    {
        using var town = new ShopTown();
        (town.World.repairOrdersCfg, town.Player.playerEnergyPoints) = (orders, 1);
        town.World.ds.PushData(new RepairOrderData());
        Assert.Equal([true, false], [OrderPay.TryBegin(town.World, 0), OrderPay.TryBegin(town.World, 0)]);
        for (int i = 0; i < 2; i++) OrderPay.GiveBack(town.World);
        Assert.Equal(1, town.Player.playerEnergyPoints);

        OrderPay.TryBegin(town.World, 1);
        Assert.Equal([3, null], [OrderPay.Settle(town.World, 1, OrderRank.B).Gift?.hints, OrderPay.Settle(town.World, 1, OrderRank.B).Gift?.hints]);
        OrderPay.GiveBack(town.World);
        Assert.Equal(0, town.Player.playerEnergyPoints);

        Assert.Null(OrderPay.TakeFromTheWay(town.World, 3)); // not yet
        Assert.Equal(3, town.Player.hintPoints);
    }
}
