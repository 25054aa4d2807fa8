namespace Kestrum;

/// <summary>Things lie about in the yard, and somebody waits for them. What he was given, and what rides in the trunk, is there the next day.</summary>
public abstract class DeliveryLogic : QuestLogic
{
    const float LongestWait = 30, FarthestFloor = 3, Lying = 0.02f, Notices = 45;

    /// <summary>Who takes them, by his name; nobody for what is put somewhere.</summary>
    public string npcId = "";
    public List<GenericHeldProp> props = [];

    /// <summary>Where they lie every other time that the job comes round.</summary>
    public List<Transform> elsewhere = [];

    /// <summary>People by their names, and what they have to say once when somebody takes one of the things near them.</summary>
    public Dictionary<string, string> seenBy = [];

    bool isLoading;
    GenericHeldProp? carried;

    /// <summary>Those that nobody had taken along yet when the day began.</summary>
    protected IReadOnlyList<GenericHeldProp> InYard { get; private set; } = [];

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
        if (Save is { timesCompleted: var times } && times % 2 == 1)
            for (int i = 0; i < Math.Min(props.Count, elsewhere.Count); i++)
                PutDown(props[i], elsewhere[i]);
        int gone = Restore();
        if (Save is not { } save) return;
        save.ComeWith(world.Data.gpd.carId, car => CarsDataService.GetCarData(world, car) is { isPurchased: true });
        int loaded = Math.Min(save.inTrunk, props.Count - gone), away = Math.Min(save.inOtherCars.Values.Sum(), props.Count - gone - loaded);
        if (loaded > 0) StartRoutine(Load(props.GetRange(gone, loaded)));
        foreach (GenericHeldProp prop in props.GetRange(gone + loaded, away)) prop.Object.Active = false;
        InYard = props[(gone + loaded + away)..];
    }

    /// <summary>On the floor there, however high that is.</summary>
    static void PutDown(GenericHeldProp thing, Transform place)
    {
        thing.prop.PlaceNow(place, parent: false);
        Vector3 above = place.Position + Vector3.UnitY;
        if (Stage.Current.Physics.Ray(above, -Vector3.UnitY, FarthestFloor, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: thing.Object), out Hit floor)) thing.Transform.Position = floor.Point + Lying * Vector3.UnitY;
    }

    /// <summary>Puts back what has arrived already; returns how many of the things that are.</summary>
    protected virtual int Restore()
    {
        if (npc is not { } waits) return 0;
        MiscUtils.SafeAdd(waits.acceptedItems, props[0].nameId);
        int given = Math.Min(Counted(EObjective.GiveItemToNpc), props.Count);
        foreach (GenericHeldProp prop in props[..given]) waits.TakeItem(prop.prop);
        return given;
    }

    /// <summary>The most that any step of that kind has got to.</summary>
    protected int Counted(EObjective kind)
    {
        int most = 0;
        foreach (ObjectivesCluster cluster in world.questSystem?.GetQuestConfig(questId)?.clusters ?? [])
            foreach (QuestObjective objective in cluster.objectives)
                if (objective.objective == kind)
                    most = Math.Max(most, Save?.objectives.GetValueOrDefault(objective.id)?.objNumCurrent ?? 0);
        return most;
    }

    protected override void Watch()
    {
        GenericHeldProp? held = world.player?.state.entHeldMain as GenericHeldProp;
        if (held != carried && (carried = held) != null && props.Contains(held!)) TellWhoSawIt(held!);
        if (isLoading || Save is not { IsRunning: true } save || world.mainCarView is not { trunk: { } trunk } || trunk.CountItems(props[0].nameId) is var loaded && loaded == save.inTrunk) return;
        save.inTrunk = loaded;
        world.questSystem?.ShowAnew();
    }

    protected override void Finish()
    {
        Save?.inTrunk = 0;
        Save?.inOtherCars.Clear();
        TakeAway(exceptHeld: false);
        base.Finish();
    }

    void TellWhoSawIt(GenericHeldProp thing)
    {
        if (thing.Object.Get<TrunkItem>() is { isInTrunk: true }) return;
        foreach (NpcController person in world.npcs)
            if (person.IsAlive() && Vector3.Distance(person.Transform.Position, thing.Transform.Position) < Notices && seenBy.Remove(person.nameId, out string? line) && Save?.dealtWith.Contains(person.nameId) == false)
            {
                Save.dealtWith.Add(person.nameId);
                person.Remark(line, Notices);
                return;
            }
    }

    /// <summary>The car may come later than the job.</summary>
    IEnumerator<Wait> Load(List<GenericHeldProp> things)
    {
        isLoading = true;
        for (float waited = 0; world.mainCarView is not { trunk: not null } && waited < LongestWait; waited += Stage.Clock.FrameSeconds) yield return Wait.Frame;
        if (world.mainCarView is { trunk: { } trunk })
            foreach (GenericHeldProp thing in things)
                if (thing.IsAlive() && thing.Object.Get<TrunkItem>() is { } item)
                    trunk.PlaceItemToFreeSlot(trunk.Transform.Position, item);
        isLoading = false;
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
                world.player?.Hands.SetHoldNothing();
            }
            prop.Object.Destroy();
        }
    }
}
