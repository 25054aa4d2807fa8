namespace Kestrum;

/// <summary>In the garage: the customers have put something together for a row of jobs. Leads to them.</summary>
public sealed class OrderGifts : Component
{
    [Handed] readonly GameWorld world = null!;

    protected override void OnEnabled()
    {
        // The menu wakes once before the game is there.
        if (world is { repairOrdersData: { } done }) Object.Active = done.NextUnclaimedReward() >= 0;
    }
}
