namespace Kestrum;

/// <summary>How a customer's job ended, and what it brought. It is the player's already: pages only show it.</summary>
/// <param name="Sure">What was agreed, and comes with any rank.</param>
/// <param name="IsFirstTime">The same customer pays once; who helps again does it for the pleasure.</param>
/// <param name="OnceMore">For who has a sponsor double it.</param>
/// <param name="Gift">What the customers have put together for who has come this far.</param>
public sealed record OrderResult(OrderRank Rank, float Money, float Sure, bool IsFirstTime, OnceMore OnceMore, Reward? Gift);

/// <summary>What a customer's job costs, and what it pays.</summary>
public static class OrderPay
{
    public const int Energy = 1;

    /// <summary>False, and nothing is taken, when the energy does not reach.</summary>
    public static bool TryBegin(GameWorld world, int order)
    {
        if (world.Data.gpd.playerEnergyPoints < Energy) return false;
        world.repairOrdersData.energyBefore = world.Data.gpd.playerEnergyPoints;
        world.Data.gpd.AddEnergy(-Energy);
        world.repairOrdersData.Begin(order, Energy);
        return true;
    }

    /// <summary>Whoever left one before its end gets back what it had cost, once, whatever was the reason.</summary>
    public static void GiveBack(GameWorld world)
    {
        // Meanwhile some came back by itself, which it does not to who is full.
        int most = Math.Max(GameConfig.MaxEnergyPoints, world.repairOrdersData.energyBefore);
        int free = Math.Max(most - world.Data.gpd.playerEnergyPoints, 0);
        new Reward { energy = Math.Min(world.repairOrdersData.TakeBackEnergy(), free) }.Give(world);
    }

    /// <summary>What it brings the first time.</summary>
    public static float For(GameWorld world, int order, OrderRank rank) =>
        world.repairOrdersCfg.PayFor(world.repairOrdersCfg.GetOrderByAbsoluteIndex(order)!, rank);

    public static OrderResult Settle(GameWorld world, int order, OrderRank rank)
    {
        RepairOrdersConfig orders = world.repairOrdersCfg;
        bool isFirstTime = world.repairOrdersData.Complete(order, rank, orders);
        // Of all that its owner thinks of it, this says least about the clock. Nobody says it twice.
        if (isFirstTime && rank != OrderRank.B && orders.GetOrderByAbsoluteIndex(order) is { } job) world.ds.GetOrLoad<KindWords>().waiting[job.OwnersName] = $"{job.id}_b";
        float money = isFirstTime ? For(world, order, rank) : 0;
        new Reward { money = money }.Give(world, CarOf(world, order));
        world.happenings.Tell(What.OrderDone);
        return new OrderResult(rank, money, isFirstTime ? For(world, order, OrderRank.C) : 0, isFirstTime, new OnceMore(world, money), TakeFromTheWay(world, order));
    }

    /// <summary>What waits on the way through the orders; null when it was taken.</summary>
    public static Reward? TakeFromTheWay(GameWorld world, int order)
    {
        RepairOrderData done = world.repairOrdersData;
        if (!done.unlockedRewardOrderIndices.Contains(order) || done.claimedRewardOrderIndices.Contains(order)) return null;
        done.claimedRewardOrderIndices.Add(order);
        return world.repairOrdersCfg.GetOrderByAbsoluteIndex(order)?.trackReward?.Give(world, CarOf(world, order));
    }

    static string CarOf(GameWorld world, int order) => RLM.Translate($"{world.repairOrdersCfg.GetOrderByAbsoluteIndex(order)?.id}_car");
}
