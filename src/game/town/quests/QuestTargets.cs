namespace Kestrum;

/// <summary>Finds what the player should go to for the next thing that a quest wants.</summary>
public sealed class QuestTargets
{
    /// <summary>Nobody carries a crate farther than that while his car stands nearer.</summary>
    const float OnFoot = 80;

    /// <summary>So near to somebody who waits for what lies in his car, nobody drives on for more of it first.</summary>
    const float Passing = 60;

    /// <summary>Halfway between two nobody turns round.</summary>
    public const float StaysNearest = 0.4f;

    const float SecondsToRead = 6;

    /// <summary>In meters: for less than that nobody asks for the way again.</summary>
    const float Strolls = 15;

    readonly GameWorld world;
    readonly List<NpcController> people = [];
    readonly List<PullLever> levers = [];
    readonly Dictionary<string, Hideouts> hideouts = [];
    readonly List<Transform> all = [];

    /// <summary>Of the things that lie about, the one he is on his way to.</summary>
    Transform? onWayTo;

    /// <summary>Where he was when he asked how far they are by road.</summary>
    Vector3 asked;

    static RoadMap Roads => Stage.Current.Content.Asset<RoadMap>(RoadMap.File);

    public QuestTargets(GameWorld world)
    {
        this.world = world;
        Stage.Current.Scenes.FindAll(people, includeInactive: true);
        Stage.Current.Scenes.FindAll(levers, includeInactive: true);
    }

    public Transform? Find(QuestObjective objective, QuestSave save) => IsLeftAtHome(objective, save) ? world.assemblingScene?.garageDoors?.approachPoint : FindHere(objective, save);

    /// <summary>What he needs now lies in another of his cars.</summary>
    bool IsLeftAtHome(QuestObjective objective, QuestSave save) => save.inOtherCars.Count > 0 && objective.objective switch
    {
        EObjective.GiveItemToNpc => save.inTrunk == 0 && !IsAtHand(objective.target2Id),
        EObjective.PlaceItemToSlot => save.inTrunk == 0 && !IsAtHand(objective.targetId, objective.target2Id),
        EObjective.HasItemsInTrunk => !IsAtHand(objective.targetId),
        EObjective.DriveToPlace => save.inTrunk == 0 && (objective.target2Id == "" || !IsAtHand(objective.target2Id)),
        _ => false,
    };

    bool IsAtHand(string item, string slot = "") => Holds(item) || NearestFree(item, slot) != null;

    Transform? FindHere(QuestObjective objective, QuestSave save) => objective.objective switch
    {
        EObjective.PickupItem or EObjective.Disassemble => NearestFree(objective.targetId),
        EObjective.GiveItemToNpc => Bring(objective.target2Id, objective.targetNum - save.GetObjectiveSave(objective.id).objNumCurrent, Person(objective.targetId)),
        EObjective.HasItemsInTrunk => Holds(objective.targetId) ? Loads : NearestFree(objective.targetId),
        EObjective.PlaceItemToSlot => Bring(objective.targetId, 1, Find(world.itemSlots, static (slot, id) => !slot.isOccupied && (slot.entityUID == id || slot.nameId == id), objective.target2Id), objective.target2Id),
        EObjective.TalkToNpc or EObjective.SubmitToNpc => Person(objective.targetId),
        EObjective.StartTowing => Find(world.trailers, static (trailer, name) => trailer.NameId() == name, objective.targetId),
        // Whoever has lost it on the way, or since yesterday, fetches it first.
        EObjective.TowToPlace => Find(world.trailers, static (trailer, name) => trailer.NameId() == name && !trailer.attached, objective.targetId) ?? Find(world.towPlaces, static (place, uid) => place.uid == uid, objective.target2Id),
        EObjective.InteractWith => Find(levers, static (lever, uid) => lever.entityUID == uid, objective.targetId),
        EObjective.EnterRace => Find(world.raceLaunchers, static (launcher, name) => launcher.Object.Name == name, objective.targetId),
        EObjective.DriveToPlace => Find(world.placeMarkers, static (marker, name) => marker.Object.Name == name, objective.targetId) is var place && objective.target2Id == "" ? place : Bring(objective.target2Id, int.MaxValue, place),
        _ => null,
    };

    /// <summary>Everywhere that the last thing he was sent for may be had.</summary>
    public IReadOnlyList<Transform> All => all;

    /// <param name="places">Null once he knows where it is.</param>
    public void Hide(string thing, Hideouts? places)
    {
        if (places == null) hideouts.Remove(thing);
        else hideouts[thing] = places;
    }

    /// <param name="wanted">What he is after. Who passes by in his car, or has come for something else, searches no place.</param>
    public void LookRound(float seconds, string? wanted)
    {
        all.Clear();
        foreach ((string thing, Hideouts places) in hideouts)
            if (places.LookRound(Here, thing == wanted && world.player is { state.flags.IsInCar: false } ? seconds : 0) is { } empty && places.Nearest(Here) is { } next)
                PlayerMessages.Self?.Print(new PrintMsgArgs([$"{thing}_not_{empty.Object.Name}", $"{thing}_maybe_{next.Object.Name}"], "", SecondsToRead, 1));
    }

    FuelStation? Station => field ??= Stage.Current.Scenes.FindFirst<FuelStation>();

    public Transform? Pump => Station?.placeMarker.Transform;

    /// <summary>Whoever has hung the nozzle in gets no fuel before he has talked to him.</summary>
    public Transform? AtPump => Station?.Awaited;

    public Transform? Person(string id) => Find(people, static (person, id) => person.nameId == id, id);

    public float DistanceTo(Transform place) => Vector3.Distance(Here, place.Position);

    /// <summary>Its trunk, if it has one.</summary>
    Transform? Car => world.mainCarView is { } car ? car.trunk?.Transform ?? car.Transform : null;

    /// <summary>Where what he holds goes into it.</summary>
    Transform? Loads => world.player?.Hands.SeatDoor?.Transform ?? Car;

    static Transform? Find<T>(List<T> things, Func<T, string, bool> isMeant, string id) where T : Component
    {
        foreach (T thing in things)
            if (thing.IsAlive() && isMeant(thing, id))
                return thing.Transform;
        return null;
    }

    /// <summary>First to what still lies about, then with it to where it is wanted.</summary>
    Transform? Bring(string item, int wanted, Transform? where, string slot = "")
    {
        if (where == null) return null;
        if (Holds(item))
        {
            onWayTo = null; // from here another one may be the next
            return Loads is { } car && IsNearerThan(car, where) ? car : where;
        }
        int loaded = 0;
        Transform? onSeat = null;
        foreach (Entity thing in world.props)
            if (IsMeant(thing, item) && IsLoaded(thing))
            {
                loaded++;
                if (world.mainCarView?.trunk?.IsOnSeat(thing.Transform) == true) onSeat = thing.Transform;
            }
        if (loaded < wanted && NearestFree(item, slot) is { } next && (loaded == 0 || DistanceTo(where) > Math.Min(Passing, DistanceTo(next)))) return next;
        // Whoever has got out there takes it out of the trunk first, unless somebody stands near enough to do that.
        return loaded > 0 && Car is { } loadedCar && world.player is { state.flags.IsInCar: false } && DistanceTo(where) < OnFoot && !(slot == "" && (loadedCar.Position - where.Position).XZDistance2() <= PlayerController.InSight * PlayerController.InSight) ? onSeat ?? loadedCar : where;
    }

    bool IsNearerThan(Transform car, Transform where) =>
        DistanceTo(where) is > OnFoot and var far && DistanceTo(car) < far;

    Vector3 Here => world.player?.Transform.Position ?? default;

    public bool Holds(string item) => world.player?.state.entHeldMain is { } held && IsMeant(held, item);

    /// <summary>Of a cake one fetches the tier on top.</summary>
    static bool IsBelow(Entity thing) => thing is GenericHeldProp tier && tier.prop.TopOfStack(tier) != tier;

    /// <param name="slot">What stands there has arrived; anywhere else it has only been put down.</param>
    Transform? NearestFree(string item, string slot = "")
    {
        all.Clear();
        if (hideouts.GetValueOrDefault(item) is { IsFound: false } search) all.AddRange(search.Left);
        else
            foreach (Entity thing in world.props)
                if (IsFree(thing, item, slot))
                    all.Add(thing.Transform);
        // Whoever drives past another one is not told to turn round for it. If he stops there, he may have come for that.
        if (onWayTo != null && world is { player.state.flags.IsInCar: true, mainCarView.Quorv.speed: > QuestSystem.Parks or < -QuestSystem.Parks } && all.Contains(onWayTo)) return onWayTo;
        bool isFar = all.Count > 1;
        foreach (Transform place in all) isFar &= DistanceTo(place) >= OnFoot;
        if (isFar && (Here - asked).XZDistance2() > Strolls * Strolls) asked = Here;
        Transform? nearest = null;
        float least = float.MaxValue;
        foreach (Transform place in all)
        {
            float distance = (isFar ? Roads.Length(asked, place.Position) : DistanceTo(place)) * (place == onWayTo ? StaysNearest : 1);
            if (distance < least) (nearest, least) = (place, distance);
        }
        return onWayTo = nearest;
    }

    /// <summary>The nearest thing that lies about for this step, for whoever is after something else; null when none is so near.</summary>
    public Entity? Beside(QuestObjective step, float within)
    {
        string item = step.objective switch { EObjective.GiveItemToNpc => step.target2Id, EObjective.PickupItem or EObjective.HasItemsInTrunk => step.targetId, _ => "" };
        if (item == "" || Holds(item) || hideouts.GetValueOrDefault(item) is { IsFound: false }) return null;
        Entity? nearest = null;
        foreach (Entity thing in world.props)
            if (IsFree(thing, item) && DistanceTo(thing.Transform) is var away && away < within)
                (nearest, within) = (thing, away);
        return nearest;
    }

    static bool IsFree(Entity thing, string item, string slot = "") =>
        IsMeant(thing, item) && !IsLoaded(thing) && !IsBelow(thing) && !(thing.Object.Parent?.Get<GenericItemSlot>() is { } holder && (holder.entityUID == slot || holder.nameId == slot)) && thing.Object.Parent?.Get<NpcController>() == null;

    static bool IsMeant(Entity thing, string id) => thing.IsAlive() && thing.Object.ActiveInTree && (thing.entityUID == id || thing.nameId == id);

    static bool IsLoaded(Entity thing) => thing.Object.Get<TrunkItem>() is { isInTrunk: true };
}
