namespace Kestrum;

/// <summary>Makes what is saved fit the car that was loaded.</summary>
public sealed partial class CarAssembler
{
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

    /// <summary>What the player stuck onto a door moves to the one that replaces it.</summary>
    public void ReparentDoorObjects()
    {
        foreach (string place in DoorsList)
        {
            if (!Container.allCarParts.TryGetValue(place, out UIDsContainer? doors) || doors.current is not { } current) continue;
            if (!doors.TryGetValue(place, out MainCarPart? stock) || stock == current) continue;
            stock.Object.GetInTree<MultiSocket>(includeInactive: true)?.Object.SetParent(current.Object, keepWorldPose: false);
        }
    }

    /// <summary>Everything about every place, for the log.</summary>
    public void LogAllStates()
    {
        var text = new System.Text.StringBuilder($"Parts Count: {Container.allCarParts.Count}\n");
        int number = 0;
        foreach ((string place, UIDsContainer parts) in Container.allCarParts)
        {
            text.Append($"[{++number}] PlaceID: {place} Container: {parts.current?.ID}. Object: {parts.current?.Object.Name}\n");
            if (GetCarPartState(place) is not { } data)
            {
                text.Append($"ERROR. FAILED TO FIND DATA FOR {place}\n");
                continue;
            }
            string bolts = data.HasScrews ? "  " + string.Concat(data.screwsStates.Select(screw => $"{screw.index}: {(screw.installed ? "Y" : "N")}, ")) : "";
            text.Append($"[{number}] PlaceID: {place} Data UID: {data.uid}. ScrewsCount: {data.screwsStates.Count},  {bolts}\n\n");
        }
        Clog.LogWhite(text.ToString());
    }
}
