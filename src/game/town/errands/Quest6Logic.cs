namespace Kestrum;

/// <summary>Three tiers of cake, ten bumps away from being soup. On their one table they stand on each other, whichever came first.</summary>
public sealed class Quest6Logic : DeliveryLogic
{
    const int Loads = 0, Tells = 3; // the steps before and after those at the table
    const float SettlesPerSecond = 8, Claps = 9, Speaks = 4; // the last two in seconds

    static readonly string[] cheers = ["quest_cake_cheer_1", "quest_cake_cheer_2"];

    /// <summary>From the table upwards. What counts is what stands there now.</summary>
    public List<GenericItemSlot> slots = [];
    public SoundID? applause;

    /// <summary>Where the car belongs: before the table, and not beyond the pool.</summary>
    public ColoredParticles parking = null!;

    CarefulDriveUI? bumps;
    int told;

    int Standing => slots.Count(static slot => slot.isOccupied);

    protected override void Begin()
    {
        foreach (GenericItemSlot slot in slots) MiscUtils.SafeAdd(world.itemSlots, slot);
        float table = props[0].Transform.Position.Y;
        base.Begin();
        if (InYard is [var lowest, ..] left)
        {
            float sinks = lowest.Transform.Position.Y - table;
            foreach (GenericHeldProp tier in left) tier.Transform.Position -= sinks * Vector3.UnitY;
        }
        bumps = Stage.Scenes.FindFirst<CarefulDriveUI>(includeInactive: true);
        if (Save is { } save) bumps?.Init(props[0].nameId, save, OnFailed);
    }

    protected override int Restore(List<GenericHeldProp> known)
    {
        told = Math.Min(Counted(EObjective.PlaceItemToSlot), slots.Count);
        for (int i = 0; i < told; i++) slots[i].PlaceItem(known[i], known[i].prop);
        return told;
    }

    protected override bool HasArrived(GenericHeldProp thing) => slots.Exists(slot => slot.placedEntity == thing);

    protected override void OnStep() => parking.Object.Active = Cluster is > Loads and < Tells;

    protected override void Watch()
    {
        base.Watch();
        foreach (GenericItemSlot slot in slots)
            if (slot.isOccupied && !(slot.placedEntity is GenericHeldProp tier && tier.IsAlive() && !tier.prop.isHeld))
                slot.RemoveEntity();
        int now = Standing;
        // With a tier in his hands one reaches for the free place on top, with nothing for the tier that lies there. Umbrellas are no cake.
        int reached = told == slots.Count ? -1 : world.player?.state.HoldsSomething() != true ? now - 1 : world.player.state.entHeldMain is GenericHeldProp held && props.Contains(held) ? now : -1;
        for (int i = 0; i < slots.Count; i++) slots[i].SetInteractable(i == reached);
        StackUp();
        // It is served, and nobody takes it off the guests' table.
        if (now == slots.Count)
            foreach (GenericItemSlot slot in slots)
                (slot.placedEntity as GenericHeldProp)?.prop.TurnOffPhysics();
        if (now == told) return;
        told = now;
        world.happenings.Tell(What.PutIntoSlot, props[0].nameId, slots[0].nameId, now);
        if (now == slots.Count) StartRoutine(Cheer());
    }

    protected override void OnDisabled()
    {
        bumps?.Stop(OnFailed);
        foreach (GenericItemSlot slot in slots) world?.itemSlots.Remove(slot);
    }

    /// <summary>All who have waited for it at the table.</summary>
    IEnumerator<Wait> Cheer()
    {
        IReadOnlyList<Passerby> guests = Object.GetInTree<StreetLife>()?.People ?? [];
        foreach (Passerby guest in guests)
            if (guest.IsHere) guest.Invite([guest.Place], "Clap", slots[0].Transform);
        if (applause != null) SoundManager.Inst?.Play(applause, loop: false);
        foreach (string line in cheers) PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("quest_cake_guests", Speaks, 1) { isSpoken = true }, new PrintMsgArgs(line));
        yield return Wait.Seconds(Claps);
        foreach (Passerby guest in guests) guest.Dismiss();
    }

    /// <summary>The large one below.</summary>
    void StackUp()
    {
        int height = 0;
        foreach (GenericHeldProp tier in props)
            if (tier.IsAlive() && slots.Exists(slot => slot.placedEntity == tier))
            {
                Vector3 at = tier.Transform.Position;
                tier.Transform.Position = at with { Y = float.Lerp(at.Y, slots[height++].slotPos.Position.Y, 1 - MathF.Exp(-SettlesPerSecond * Stage.Clock.FrameSeconds)) };
            }
    }

    void OnFailed() => world.questSystem?.FailQuest(questId, "quest_cake_soup");
}
