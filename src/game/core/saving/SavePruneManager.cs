/*
 * Repairs loaded save records in memory so that they fit the parts, places and kits the game has
 * now. MandatoryPrune is the way in: it fetches the car and kit records from the world's data
 * service and hands them to the steps, each wrapped in Try so that a failing one is logged and the
 * next still runs. The steps change the records in place and write nothing to disk, so the next
 * save carries the result.
 */
namespace Kestrum;

/// <summary>Brings records of earlier versions up to date. Each step may run again on what it has mended.</summary>
public sealed class SavePruneManager
{
    static readonly string[] DeletedWheelsKits = ["wheel_pack_sport_1", "wheel_pack_sport_2", "wheel_pack_sport_3"];
    static readonly string[] WheelsPlaceIds = ["wheel fr", "wheel fl", "wheel rr", "wheel rl"];

    /// <summary>
    /// Each kind from 1 to 3 is joined with each side ending, so kind 2 gives "wheel_sport_2_" plus
    /// the ending.
    /// </summary>
    static readonly HashSet<string> DeletedWheelsUIDs =
        [.. from kind in Enumerable.Range(1, 3) from side in GameConstants.SideIdsEndings select $"wheel_sport_{kind}_{side}"];

    static readonly CarRemap[] RemapConfigs =
    [
        new(ECarID.Car36, new()
        {
            ["light front l"] = "light fl", ["light front r"] = "light fr", ["light back l"] = "lights back l", ["light back r"] = "lights back r",
        }),
        new(ECarID.Car41, new() { ["suppressor "] = "suppressor " }), // gives the part its first variant back
        new(ECarID.Car47, new() { ["master \u0441ylinder"] = "master cylinder" }), // a Cyrillic letter had slipped in
    ];

    /// <summary>Places that got other names.</summary>
    public sealed record CarRemap(ECarID carId, Dictionary<string, string> oldPartReplaceMap);

    /// <summary>
    /// Needs the records to be loaded already: without cars nothing is done, not even to the kits,
    /// while missing kits only skip their own part.
    /// </summary>
    public void MandatoryPrune(GameWorld world)
    {
        if (world.ds.GetData<PlayerCarsData>() is not { } cars)
        {
            Clog.Log("Cars data is null");
            return;
        }
        var kits = world.ds.GetData<KitsSaves>();
        // One Try per car, so a car that fails does not keep the others from being filled up.
        foreach (CarData car in cars.cars.Values) Try(car.AddAllTypesOfLiquidData);
        if (cars.cars.TryGetValue(GameConstants.DefaultCar, out CarData? first)) first.isPurchased = true;
        Try(() => DeleteOldWheels(cars, kits));
        Try(() => DeleteOldDoorMusicSockets(cars));
        foreach (CarRemap remap in RemapConfigs) Try(() => Remap(remap, cars));
    }

    public void DeleteOldWheels(PlayerCarsData carsSaves, KitsSaves? kits)
    {
        foreach ((ECarID car, CarPartsStates parts) in carsSaves.carParts)
            foreach (string place in WheelsPlaceIds)
            {
                // A part without a uid counts as "", which is not in the set, so it is left alone.
                if (!parts.states.TryGetValue(place, out CarPartData? part) || !DeletedWheelsUIDs.Contains(part.uid ?? "")) continue;
                Clog.Log($"Removed deleted car part save! {part.uid} on {car}");
                // The place's own name as uid means the part the car came with; the entry itself
                // stays, with its other values.
                part.uid = part.placeId;
            }
        if (kits == null) return;
        foreach (string kit in DeletedWheelsKits) kits.metaSaves?.Remove(kit);
        foreach (ChosenKits chosen in kits.chosenKitsPerCar.Values)
            foreach (List<string> ids in chosen.chosenKits.Values)
                ids.RemoveAll(DeletedWheelsKits.Contains);
    }

    public void DeleteOldDoorMusicSockets(PlayerCarsData carsSaves)
    {
        foreach (CarPartsStates parts in carsSaves.carParts.Values)
            for (int i = 0; i < 10; i++)
            {
                parts.states.Remove($"mus_dynamic_fr_{i}");
                parts.states.Remove($"mus_dynamic_fl_{i}");
            }
    }

    public void Remap(CarRemap remap, PlayerCarsData carsSaves)
    {
        if (!carsSaves.carParts.TryGetValue(remap.carId, out CarPartsStates? parts)) return;
        foreach ((string oldPlace, string newPlace) in remap.oldPartReplaceMap)
        {
            // The old entry is taken out before the new name is looked up, so a name mapped to
            // itself finds its place free and only has its uid reset. On a second run a renamed
            // place is no longer there and is skipped.
            if (!parts.states.Remove(oldPlace, out CarPartData? part)) continue;
            // Of two parts for one place, the installed one is on the car.
            if (parts.states.TryGetValue(newPlace, out CarPartData? other) && (other.installed || !part.installed)) continue;
            part.uid = part.placeId = newPlace;
            parts.states[newPlace] = part;
        }
    }

    /// <summary>
    /// Whatever a step changed before it threw stays changed.
    /// </summary>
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
