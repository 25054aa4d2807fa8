namespace Kestrum;

/// <summary>Writes down where everything lies whenever the game is saved, and puts it back there the next day.</summary>
public sealed class WorkshopMemory : Component
{
    const float LowestPlace = -2, AboveFeet = 0.5f;

    /// <summary>Who comes home without a door finds it there: a part that was lost on the road is brought back overnight.</summary>
    const float FarthestPart = 60, OnShaft = 0.2f;

    readonly List<PlaceableProp> props = [];
    GameWorld world = null!;
    CarView? car;
    Transform origin = null!;

    WorkshopSaves Saves => world.ds.GetOrLoad<WorkshopSaves>();

    /// <summary>Once the car and all things are there.</summary>
    public void Restore(GameWorld world, Transform origin)
    {
        (this.world, this.origin, car) = (world, origin, world.mainCarView);
        // What his hands know is read now, or the first bolt would wait for the disk.
        world.ds.GetOrLoad<SkilledHands>();
        if (car != null && Saves.cars.TryGetValue(car.carId, out CarSurroundings? around)) RestoreCar(car, around);
        FindProps();
        foreach (PlaceableProp prop in props)
            if (prop.Object.Get<Entity>() is { } entity && Saves.things.TryGetValue(entity.entityUID, out SavedPlace place))
                Restore(prop, place);
        world.ds.Saving -= Remember;
        world.ds.Saving += Remember;
    }

    protected override void OnDisabled()
    {
        if (world != null) world.ds.Saving -= Remember;
    }

    void RestoreCar(CarView car, CarSurroundings around)
    {
        if (around.isNoseIn) car.WarpNow(origin.Position, origin.Rotation * Angles.ToRotation(new Vector3(0, 180, 0)));
        foreach ((string placeId, SavedPlace place) in around.looseParts)
            if (car.Assembler!.GetCurrentPart(placeId) is { Flags.IsInstalled: false } part)
            {
                if (place.isInTrunk && car.trunk is { } trunk) trunk.Put(part, place.position, place.angles);
                else if (place.isFromHand) part.heldPart.PlaceAsDetached(origin.PointToWorld(place.position), origin.Rotation * Angles.ToRotation(place.angles));
                else if (((Vector3)place.position).Length() < FarthestPart) part.WarpTo(origin.PointToWorld(place.position), origin.Rotation * Angles.ToRotation(place.angles));
            }
        HangOnBalancer(car, around);
        foreach (DoorCarPart door in car.Doors.allDoors)
            if (door.Flags.IsInstalled && around.openDoors.Contains(door.PlaceID))
                door.SetOpenAngle(true);
        car.Doors.UpdateDoorStates();
        foreach (string placeId in around.balancedWheels) car.Assembler!.GetCurrentPart(placeId)?.Flags.isBalanced = true;
        car.Quorv.Damage?.BendAgain(around.hits);
    }

    /// <summary>The machine must know of the wheel that was left on it.</summary>
    void HangOnBalancer(CarView car, CarSurroundings around)
    {
        if (world.assemblingScene?.wheelBalancerControls?.wheelBalancerSlot is not { } shaft) return;
        foreach (string placeId in GameConstants.WheelsRootIds)
            if (car.Assembler!.GetCurrentPart(placeId) is { Flags.IsInstalled: false } wheel && around.looseParts.TryGetValue(placeId, out SavedPlace place)
                && !place.isInTrunk && Vector3.Distance(origin.PointToWorld(place.position), shaft.attachementPoint.Position) < OnShaft)
                shaft.Attach(wheel);
    }

    void Restore(PlaceableProp prop, SavedPlace place)
    {
        if (place.isInTrunk)
        {
            if (prop.Object.Get<TrunkItem>() == null && car?.trunk is { } trunk) prop.SnapToTargetInstant(trunk.Transform, place.position, place.angles);
            return;
        }
        prop.LetGo();
        prop.SetDynamic();
        prop.rb?.Warp(origin.PointToWorld(place.position), origin.Rotation * Angles.ToRotation(place.angles));
    }

    void Remember()
    {
        if (car.IsAlive() && car.Assembler != null) Saves.cars[car.carId] = Describe(car);
        Saves.things.Clear();
        FindProps();
        foreach (PlaceableProp prop in props)
            if (prop.Object.Get<Entity>() is { entityUID: not "" } entity && PlaceOf(prop) is { } place)
                Saves.things[entity.entityUID] = place;
    }

    CarSurroundings Describe(CarView car)
    {
        var around = new CarSurroundings
        {
            isNoseIn = car.State.isInsideGarage && Vector3.Dot(car.Transform.Forward, origin.Forward) < 0,
            isStraightened = Saves.cars.GetValueOrDefault(car.carId) is { isStraightened: true },
        };
        foreach ((string placeId, UIDsContainer parts) in car.Assembler!.Container.allCarParts)
            if (parts.current is { Flags.IsInstalled: false, Object.ActiveInTree: true } part && (InTrunk(part.Transform) ?? PlaceOf(part)) is { } place)
                around.looseParts[placeId] = place;
        foreach (DoorCarPart door in car.Doors.allDoors)
            if (door.Flags is { IsInstalled: true, isOpen: true })
                around.openDoors.Add(door.PlaceID);
        foreach (string placeId in GameConstants.WheelsRootIds)
            if (car.Assembler.GetCurrentPart(placeId) is { Flags.isBalanced: true })
                around.balancedWheels.Add(placeId);
        around.hits.AddRange(car.Quorv.Damage?.Hits ?? []);
        return around;
    }

    /// <summary>What still hangs or stands in its place needs no note, and the wrench in his hand would fall into the car that he stands at.</summary>
    SavedPlace? PlaceOf(PlaceableProp prop)
    {
        if (prop.isHeld && prop.Object.Get<Wrench>() != null) return null;
        // Of goods their job knows in which car they lie.
        if (InTrunk(prop.Transform) is { } inTrunk) return prop.Object.Get<TrunkItem>() == null ? inTrunk : null;
        return prop.Object.Parent == null || prop.isHeld ? PlaceOf(prop.Transform) : null;
    }

    /// <summary>What he holds would hang in the air the next day: it falls to the floor where he stands.</summary>
    SavedPlace? PlaceOf(MainCarPart part) => PlaceOf(part.Transform) is not { } place ? null
        : !part.Flags.IsHeld || world.player is not { } player ? place
        : place with { position = origin.PointToLocal(player.Transform.Position + AboveFeet * Vector3.UnitY), isFromHand = true };

    SavedPlace? InTrunk(Transform thing) => car?.trunk is { } trunk && thing.Object.Parent == trunk.Object
        ? new SavedPlace { position = thing.LocalPosition, angles = thing.LocalAngles, isInTrunk = true }
        : null;

    /// <summary>Null for what fell out of the world: that lies where it always lay.</summary>
    SavedPlace? PlaceOf(Transform thing)
    {
        Vector3 position = origin.PointToLocal(thing.Position);
        return position.Y < LowestPlace ? null : new SavedPlace { position = position, angles = Angles.Of(Quaternion.Conjugate(origin.Rotation) * thing.Rotation) };
    }

    void FindProps()
    {
        props.Clear();
        Stage.Scenes.FindAll(props);
    }
}
