namespace Kestrum;

/// <summary>Brings the records of cars up to date with the game. Each step may run again on what it has mended.</summary>
public sealed class SavePruneManager(OldNames old)
{
    public void MandatoryPrune(GameWorld world)
    {
        if (world.ds.GetData<PlayerCarsData>() is not { } cars)
        {
            Clog.Log("Cars data is null");
            return;
        }
        foreach (CarData car in cars.cars.Values) Try(car.AddAllTypesOfLiquidData);
        if (cars.cars.TryGetValue(GameConstants.DefaultCar, out CarData? first)) first.isPurchased = true;
        foreach ((ECarID id, CarPartsStates parts) in cars.carParts)
        {
            if (old.places.TryGetValue(id, out RenamedPlaces? renamed)) Try(() => Rename(parts, renamed.now));
            Try(() => Retire(parts));
        }
        if (world.ds.GetData<KitsSaves>() is { } kits) Try(() => Retire(kits));
    }

    static void Rename(CarPartsStates parts, Dictionary<string, string> places)
    {
        foreach ((string before, string now) in places)
        {
            if (!parts.states.Remove(before, out CarPartData? part)) continue;
            // Of two parts for one place, the installed one is on the car.
            if (parts.states.TryGetValue(now, out CarPartData? other) && (other.installed || !part.installed)) continue;
            // The part that a car comes with is called like its place.
            if (part.uid == before) part.uid = now;
            part.placeId = now;
            parts.states[now] = part;
        }
    }

    void Retire(CarPartsStates parts)
    {
        foreach (string place in old.retiredPlaces) parts.states.Remove(place);
        foreach (CarPartData part in parts.states.Values)
            if (old.retiredParts.Contains(part.uid ?? ""))
                part.uid = part.placeId;
    }

    void Retire(KitsSaves kits)
    {
        foreach (string kit in old.retiredKits) kits.metaSaves?.Remove(kit);
        foreach (ChosenKits chosen in kits.chosenKitsPerCar.Values)
            foreach (List<string> ids in chosen.chosenKits.Values)
                ids.RemoveAll(old.retiredKits.Contains);
    }

    static void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
    }
}
