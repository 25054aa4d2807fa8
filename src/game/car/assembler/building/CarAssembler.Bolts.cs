namespace Kestrum;

/// <summary>Bolts: a place counts only once all of them are tight.</summary>
public sealed partial class CarAssembler
{
    /// <summary>One turn of the wrench. The last bolt finishes the place.</summary>
    public void ScrewBolt(CarPart carPart, ScrewView screw, bool state)
    {
        if (!state)
        {
            RemoveScrew(carPart.PlaceID, screw.screwIndex);
            return;
        }
        if (GetCarPartState(carPart.PlaceID) is not { } data) return;
        data.SetScrewState(screw.screwIndex, true);
        CheckAssembledData(data);
        if (data.IsAssembled)
        {
            UpdateStateAndProgress();
            Container.RaiseStateUpdated();
            RepairOrderCallback?.Invoke();
        }
        screw.Screw();
    }

    /// <summary>Tells whether it was tight.</summary>
    public bool RemoveScrew(string placeID, int index) => GetCarPartState(placeID)?.SetScrewState(index, false) == true;

    /// <summary>Adds the numbers of the loose ones.</summary>
    public void GetUnscrewedBolts(string uid, List<int> list)
    {
        if (!Container.PartsDataMap.TryGetValue(FindConfig(uid)?.placeId ?? uid, out CarPartData? data)) return;
        foreach (ScrewState screw in data.screwsStates)
            if (!screw.installed)
                list.Add(screw.index);
    }

    /// <summary>At once, and saved.</summary>
    public void SetAllScrewsInstalled(MainCarPart part)
    {
        if (part is not CarPartWithScrews bolted) return;
        bolted.SetAllScrewsInstalled();
        if (!Container.PartsDataMap.TryGetValue(part.PlaceID, out CarPartData? data)) return;
        data.SetScrewsCount(bolted.ScrewsCount);
        data.SetAllScrewsDown();
    }
}
