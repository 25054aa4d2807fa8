namespace Kestrum;

/// <summary>Bolts: a place counts only once all of them are tight.</summary>
public sealed class CarBolts(CarAssembler assembler)
{
    /// <summary>One turn of the wrench. The last bolt finishes the place.</summary>
    public void ScrewBolt(CarPart carPart, ScrewView screw, bool state)
    {
        if (!state)
        {
            RemoveScrew(carPart.PlaceID, screw.screwIndex);
            return;
        }
        if (assembler.GetCarPartState(carPart.PlaceID) is not { } data) return;
        data.SetScrewState(screw.screwIndex, true);
        CarAssembler.CheckAssembledData(data);
        if (data.IsAssembled)
        {
            assembler.Progress.UpdateStateAndProgress();
            assembler.Container.RaiseStateUpdated();
            assembler.TellOrder();
        }
        screw.Screw();
    }

    /// <summary>Tells whether it was tight.</summary>
    public bool RemoveScrew(string placeID, int index) => assembler.GetCarPartState(placeID)?.SetScrewState(index, false) == true;

    /// <summary>Adds the numbers of the loose ones.</summary>
    public void GetUnscrewedBolts(string uid, List<int> list)
    {
        if (!assembler.Container.PartsDataMap.TryGetValue(assembler.FindConfig(uid)?.placeId ?? uid, out CarPartData? data)) return;
        foreach (ScrewState screw in data.screwsStates)
            if (!screw.installed)
                list.Add(screw.index);
    }

    /// <summary>At once, and saved.</summary>
    public void SetAllScrewsInstalled(MainCarPart part)
    {
        if (part is not CarPartWithScrews bolted) return;
        bolted.SetAllScrewsInstalled();
        if (!assembler.Container.PartsDataMap.TryGetValue(part.PlaceID, out CarPartData? data)) return;
        data.SetScrewsCount(bolted.ScrewsCount);
        data.SetAllScrewsDown();
    }
}
