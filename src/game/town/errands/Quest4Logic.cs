namespace Kestrum;

/// <summary>Milk crates that went to see the town. Those that are back stay back.</summary>
public sealed class Quest4Logic : DeliveryLogic
{
    protected override void Begin()
    {
        base.Begin();
        int delivered = Math.Clamp(Save?.objectives.GetValueOrDefault(0)?.objNumCurrent ?? 0, 0, props.Count);
        foreach (GenericHeldProp crate in props[..delivered]) npc?.TakeItem(crate.prop);
    }
}
