namespace Kestrum;

/// <summary>Things lie about in the yard, and somebody waits for them. Each of them is the next day where it was left: with him, in a car, or on the ground.</summary>
public abstract class DeliveryLogic : QuestLogic
{
    const float LongestWait = 30, FarthestFloor = 3, Lying = 0.02f, FromHand = 0.5f, Notices = 45;

    /// <summary>Who takes them, by his name; nobody for what is put somewhere.</summary>
    public string npcId = "";
    public List<GenericHeldProp> props = [];

    /// <summary>Where they lie every other time that the job comes round.</summary>
    public List<Transform> elsewhere = [];

    /// <summary>People by their names, and what they have to say once when somebody takes one of the things near them.</summary>
    public Dictionary<string, string> seenBy = [];

    bool isLoading;
    GenericHeldProp? carried;

    /// <summary>Those that nobody had touched yet when the day began.</summary>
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
        Save?.ComeWith(world.Data.gpd.carId, car => CarsDataService.GetCarData(world, car) is { isPurchased: true });
        List<GenericHeldProp> known = [.. props.OrderBy(WhereItWas)];
        int gone = Restore(known);
        if (Save is not { } save) return;
        int loaded = Math.Min(save.inTrunk, props.Count - gone), away = Math.Min(save.inOtherCars.Values.Sum(), props.Count - gone - loaded);
        if (loaded > 0) StartRoutine(Load(known.GetRange(gone, loaded)));
        foreach (GenericHeldProp prop in known.GetRange(gone + loaded, away)) prop.Object.Active = false;
        InYard = [.. known[(gone + loaded + away)..].Where(thing => save.things.GetValueOrDefault(thing.Object.Name)?.lies is not { } place || !TryLay(thing, place))];
    }

    /// <summary>First what has arrived, then what lies in this car, then what lies in others.</summary>
    int WhereItWas(GenericHeldProp thing) => Save?.things.GetValueOrDefault(thing.Object.Name) switch
    {
        { hasArrived: true } => 0,
        { car: not ECarID.None and var car } => car == Save.cameWith ? 1 : Save.inOtherCars.ContainsKey(car) ? 2 : 3,
        _ => 3,
    };

    /// <returns>False for what fell out of the world: that lies where it did at first.</returns>
    static bool TryLay(GenericHeldProp thing, SavedPlace place)
    {
        Vector3 above = place.position + (place.isFromHand ? FromHand : Lying) * Vector3.UnitY;
        if (!Stage.Current.Physics.Ray(above, -Vector3.UnitY, FarthestFloor, new HitFilter(LayerMask.Floor, WithTriggers: false, Except: thing.Object), out _)) return false;
        thing.prop.LetGo();
        thing.prop.SetDynamic();
        thing.prop.rb?.Warp(above, Angles.ToRotation(place.angles));
        return true;
    }

    /// <summary>On the floor there, however high that is.</summary>
    static void PutDown(GenericHeldProp thing, Transform place)
    {
        thing.prop.PlaceNow(place, parent: false);
        Vector3 above = place.Position + Vector3.UnitY;
        if (Stage.Current.Physics.Ray(above, -Vector3.UnitY, FarthestFloor, new HitFilter(LayerMask.Walkable, WithTriggers: false, Except: thing.Object), out Hit floor)) thing.Transform.Position = floor.Point + Lying * Vector3.UnitY;
    }

    /// <summary>Puts back what has arrived already; returns how many of the things that are.</summary>
    /// <param name="known">Those first.</param>
    protected virtual int Restore(List<GenericHeldProp> known)
    {
        if (npc is not { } waits) return 0;
        MiscUtils.SafeAdd(waits.acceptedItems, props[0].nameId);
        int given = Math.Min(Counted(EObjective.GiveItemToNpc), props.Count);
        foreach (GenericHeldProp prop in known[..given]) waits.TakeItem(prop.prop);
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
        if (isLoading || Save is not { IsRunning: true } save) return;
        foreach (GenericHeldProp thing in props)
            if (thing.IsAlive())
                NoteWhereItIs(thing, save);
        if (world.mainCarView is not { trunk: { } trunk } || trunk.CountItems(props[0].nameId) is var loaded && loaded == save.inTrunk) return;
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

    protected virtual bool HasArrived(GenericHeldProp thing) => thing.Object.Parent?.Get<NpcController>() != null;

    void NoteWhereItIs(GenericHeldProp thing, QuestSave save)
    {
        bool hasArrived = HasArrived(thing);
        if (!hasArrived && !thing.Object.ActiveInTree) return; // it is in another car
        bool isLoaded = thing.Object.Get<TrunkItem>() is { isInTrunk: true }, isHeld = thing.prop.isHeld;
        if (!save.things.TryGetValue(thing.Object.Name, out ThingSave? known))
        {
            if (!hasArrived && !isLoaded && !isHeld) return;
            save.things[thing.Object.Name] = known = new ThingSave();
        }
        (known.hasArrived, known.car) = (hasArrived, isLoaded ? save.cameWith : ECarID.None);
        Transform where = isHeld && world.player is { } player ? player.Transform : thing.Transform;
        known.lies = hasArrived || isLoaded ? null : new SavedPlace { position = where.Position, angles = Angles.Of(where.Rotation), isFromHand = isHeld };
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
                    trunk.PlaceItemToFreeSlot(trunk.Transform.Position, item, isThere: true);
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
