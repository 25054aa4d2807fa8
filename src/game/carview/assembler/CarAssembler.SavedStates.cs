namespace Kestrum;

/// <summary>Changes of what is saved of the places, without touching the parts in the scene.</summary>
public sealed partial class CarAssembler
{
    // More than any car has places; a wrong tree must not hang the game.
    const int MostRemovals = 1023;

    public CarPartData SetInstalled(string placeId, string partUid)
    {
        CarPartData state = GetOrMakeCarPartData(placeId, partUid);
        (state.uid, state.installed, state.fallen) = (partUid, true, null);
        CheckAssembledData(state);
        return state;
    }

    public CarPartData SetDataUninstalled(string placeId, string uid)
    {
        CarPartData state = GetOrMakeCarPartData(placeId, uid);
        SetUninstalled(placeId);
        return state;
    }

    public void SetUninstalled(string placeId)
    {
        if (!Container.PartsDataMap.TryGetValue(placeId, out CarPartData? state)) return;
        state.installed = false;
        state.RemoveAllScrews();
    }

    /// <summary>With all that hangs on them.</summary>
    public void SetPartsAndChildrenUninstalled(List<string> uids)
    {
        int removals = 0;
        foreach (string uid in uids) Remove(uid);
        Progress.UpdateStateAndProgressDataOnly();

        void Remove(string uid)
        {
            if (removals++ >= MostRemovals)
            {
                Clog.LogError("--- interations >= max  'UninstalledSelfAndChildren'");
                return;
            }
            if (GetConfigForId(uid) is not { } config) return;
            SetDataUninstalled(config.placeId, uid);
            foreach (string child in config.childIds) Remove(child);
        }
    }

    /// <summary>Only after every kit has been loaded: one that failed must not cost what the player fitted.</summary>
    public void RemoveNonExistentPartsFromSaves()
    {
        foreach ((string key, CarPartData data) in Container.PartsDataMap.ToArray())
            if (data.placeId == null || !Container.allCarParts.ContainsKey(data.placeId))
                Container.PartsDataMap.Remove(key);
    }

    /// <summary>Every car comes with a simple radio.</summary>
    public void SetDefaultMusicPartsIfNone()
    {
        Choose(PlaceId_MusicMain, UID_Default_Main);
        Choose(PlaceId_MusicAmp, UID_Default_Amp);
        Choose(PlaceId_MusicControls, PlaceId_MusicControls);

        void Choose(string place, string uid)
        {
            CarPartData data = Container.partsData.AddIfNone(place);
            if (string.IsNullOrEmpty(data.uid)) (data.uid, data.installed) = (uid, false);
        }
    }

    /// <summary>Tells of a place the first time it is finished.</summary>
    public static void CheckAssembledData(CarPartData data)
    {
        if (!data.IsAssembled || data.isAssembledFirstTime) return;
        data.isAssembledFirstTime = true;
        if (WorldState.WorksForCustomer || data.placeId == null) return;

        bool isDoor = GameConstants.DoorsIds.Contains(data.placeId.ToLowerInvariant()), isWheel = GameConstants.WheelsRootIds.Contains(data.placeId);
        GameWorld.Self.happenings.Tell(isDoor ? What.DoorFinished : isWheel ? What.WheelFinished : What.PartFinished, data.placeId);
    }
}
