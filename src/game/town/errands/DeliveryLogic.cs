namespace Kestrum;

/// <summary>Things lie about in the yard, and somebody waits for them.</summary>
public abstract class DeliveryLogic : QuestLogic
{
    public string npcId = "";
    public List<GenericHeldProp> props = [];

    NpcController? receiver;

    protected NpcController? npc => receiver.IsAlive() ? receiver : receiver = QuestPeople.Find(Stage, npcId);

    /// <summary>Whoever gave the job up may keep what is in his hands.</summary>
    public override void UnloadAsAbandoned()
    {
        StopWaiting();
        foreach (GenericHeldProp prop in props)
            if (prop.IsAlive() && !prop.prop.isHeld)
                Return(prop);
        base.UnloadAsAbandoned();
    }

    protected override void Begin()
    {
        foreach (GenericHeldProp prop in props) MiscUtils.SafeAdd(world.props, prop);
        if (npc is { } waits) MiscUtils.SafeAdd(waits.acceptedItems, props[0].nameId);
    }

    protected override void Finish()
    {
        StopWaiting();
        foreach (GenericHeldProp prop in props)
            if (prop.IsAlive())
                Return(prop);
        base.Finish();
    }

    void StopWaiting() => npc?.acceptedItems.Remove(props[0].nameId);

    /// <summary>Out of trunks and pockets, to where it goes with this logic.</summary>
    void Return(GenericHeldProp prop)
    {
        if (world.player is { } player && player.IsAlive() && player.state.entHeldMain == prop) player.SetHoldNothing();
        prop.Object.Get<TrunkItem>()?.TakeFromTrunk();
        prop.Object.SetParent(Object);
        world.props.Remove(prop);
    }
}
