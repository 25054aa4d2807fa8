namespace Kestrum;

/// <summary>Three tiers of cake, ten bumps away from being soup.</summary>
public sealed class Quest6Logic : DeliveryLogic
{
    const int Stands = 3;

    public List<GenericItemSlot> slots = [];

    CarefulDriveUI? bumps;

    protected override void Begin()
    {
        base.Begin();
        // Over night the tiers went back to the bakery, wherever they were.
        if (Cluster is > 0 and < Stands) Save!.BeginAnew();
        foreach (GenericItemSlot slot in slots) MiscUtils.SafeAdd(world.itemSlots, slot);
        bumps = Stage.Scenes.FindFirst<CarefulDriveUI>(includeInactive: true);
        bumps?.Init(props[0].nameId, OnFailed);
    }

    protected override void OnDisabled()
    {
        bumps?.Stop(OnFailed);
        foreach (GenericItemSlot slot in slots) world?.itemSlots.Remove(slot);
    }

    void OnFailed() => world.questSystem?.FailQuest(questId);
}
