namespace Kestrum;

/// <summary>In the garage: what the customers give next for a row of jobs, for who has done one.</summary>
public sealed class OrderGifts : Component
{
    [Handed] readonly GameWorld world = null!;
    [Authored] LocalizedTextPrinter next = null!;
    [Authored] RewardLine line = null!;

    protected override void OnEnabled()
    {
        // The menu wakes once before the game is there.
        if (world is not { repairOrdersData: { } done }) return;
        int group = Math.Clamp(done.currentGroupIndex, 0, world.repairOrdersCfg.orderGroups.Count - 1); // the record may be damaged
        List<RepairOrder> orders = world.repairOrdersCfg.orderGroups[group].orders;
        int before = world.repairOrdersCfg.GetEndOfGroup(group) - orders.Count;
        var rewards = new Dictionary<float, Sprite>();
        int nextOrder = -1, finished = 0;
        for (int i = 0; i < orders.Count; i++)
        {
            bool isDone = done.IsOrderCompleted(before + i);
            if (isDone) finished++;
            if (orders[i].trackReward is not { } reward) continue;
            rewards[(i + 1f) / orders.Count] = reward.Icon;
            if (!isDone && nextOrder < 0) nextOrder = before + i;
        }
        // Who has not met the customers yet need not hear what they would give.
        Object.Active = before + finished > 0;
        line.SetRewards(rewards);
        line.SetProgress((float)finished / orders.Count);
        if (done.NextUnclaimedReward() >= 0) next.TranslatePrintNow("orders_gift_waits");
        else if (nextOrder >= 0) next.TranslatePrintWithReplace("orders_next_gift", $"{nextOrder + 1}");
        else next.TranslatePrintNow("orders_all_gifts");
    }
}
