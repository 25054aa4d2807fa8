namespace Kestrum;

/// <summary>Says in the garage's menu how many jobs are done.</summary>
[Needs<Label>]
public sealed class OrdersDone : Component
{
    [Handed] readonly GameWorld world = null!;

    protected override void OnEnabled()
    {
        Object.Get<Label>()!.Text = RLM.TranslateInsert2("orders_done", $"{world.repairOrdersData.completedOrderIndices.Count}", $"{world.repairOrdersCfg.GetTotalOrdersCount()}");
    }
}
