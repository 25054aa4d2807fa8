namespace Kestrum;

/// <summary>The roller door while a customer waits for his car. Whoever only passes it on his way round that means nothing by it.</summary>
public sealed class WayOut : Usable
{
    [Authored] RepairOrderController order = null!;

    public override Offer? MainNow => order.isOrderComplete ? null : main;

    public override void Use(PlayerController player) => order.AskToLeave();
}
