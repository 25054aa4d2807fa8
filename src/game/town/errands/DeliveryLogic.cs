namespace Kestrum;

/// <summary>Things lie about in the yard, and somebody waits for them.</summary>
public abstract class DeliveryLogic : QuestLogic
{
    /// <summary>Who takes them, by his name; nobody for what is put somewhere.</summary>
    public string npcId = "";
    public List<GenericHeldProp> props = [];

    protected NpcController? npc => world.npcs.Find(one => one.IsAlive() && one.nameId == npcId);

    /// <summary>Whoever gives the job back may keep what is in his hands.</summary>
    public override void UnloadAsAbandoned()
    {
        TakeAway(exceptHeld: true);
        base.UnloadAsAbandoned();
    }

    protected override void Begin()
    {
        foreach (GenericHeldProp prop in props) MiscUtils.SafeAdd(world.props, prop);
        if (npc is not { } waits) return;
        MiscUtils.SafeAdd(waits.acceptedItems, props[0].nameId);
        foreach (GenericHeldProp prop in props[..Given()]) waits.TakeItem(prop.prop);
    }

    /// <summary>What he had before the game was ended he keeps.</summary>
    int Given()
    {
        int given = 0;
        foreach (ObjectivesCluster cluster in world.questSystem?.GetQuestConfig(questId)?.clusters ?? [])
            foreach (QuestObjective objective in cluster.objectives)
                if (objective.objective == EObjective.GiveItemToNpc)
                    given = Math.Max(given, Save?.objectives.GetValueOrDefault(objective.id)?.objNumCurrent ?? 0);
        return Math.Min(given, props.Count);
    }

    protected override void Finish()
    {
        TakeAway(exceptHeld: false);
        base.Finish();
    }

    /// <summary>Out of the yard, of trunks and of pockets.</summary>
    void TakeAway(bool exceptHeld)
    {
        npc?.acceptedItems.Remove(props[0].nameId);
        foreach (GenericHeldProp prop in props)
        {
            if (!prop.IsAlive()) continue;
            world.props.Remove(prop);
            if (prop.prop.isHeld)
            {
                if (exceptHeld) continue;
                world.player?.SetHoldNothing();
            }
            prop.Object.Destroy();
        }
    }
}
