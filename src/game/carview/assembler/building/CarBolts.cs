namespace Kestrum;

/// <summary>Bolts: a place counts only once all of them are tight.</summary>
public sealed class CarBolts(CarAssembler assembler)
{
    /// <summary>No more parts hang loose by crashes, and fewer on the first day: who has just built his car wants to drive it.</summary>
    const int MostShaken = 4, MostAtFirst = 2;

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
            Straighten(carPart);
            TellFinished();
        }
        screw.Screw();
    }

    /// <summary>Without a wrench: it has clicked in, or somebody else has seen to it.</summary>
    public void Finish(MainCarPart part)
    {
        SetAllScrewsInstalled(part);
        if (assembler.GetCarPartState(part.PlaceID) is { } data) CarAssembler.CheckAssembledData(data);
        TellFinished();
    }

    void TellFinished()
    {
        assembler.Progress.UpdateStateAndProgress();
        assembler.Container.RaiseStateUpdated();
        assembler.TellOrder();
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
        Straighten(part);
    }

    /// <summary>Places whose part sits there and wants some bolts.</summary>
    public IEnumerable<string> FindLoose() => assembler.Container.PartsDataMap.Where(static place => place.Value is { installed: true, IsAssembled: false, uid: not (null or "") }).Select(static place => place.Key);

    /// <summary>What opens has to open on the road too: there its button would ask for the wrench.</summary>
    internal bool MayHangLoose(MainCarPart part) => part is not DoorCarPart && !assembler.Container.partsConfig.partsToDrive.Contains(part.PlaceID);

    /// <summary>By a crash. One bolt still holds it, and whoever does not care drives on like that.</summary>
    internal void ShakeLoose(string placeId)
    {
        if (WorldState.WorksForCustomer || !assembler.IsFullInstalledPlaceID(placeId) || assembler.GetCurrentPart(placeId) is not CarPartWithScrews { ScrewsCount: > 1 } part || !MayHangLoose(part)) return;
        if (FindLoose().Count() >= (assembler.world.Data.statsData.evenings == 0 ? MostAtFirst : MostShaken)) return;
        foreach (ScrewView screw in part.Screws)
        {
            if (screw.screwIndex == 0) continue;
            RemoveScrew(placeId, screw.screwIndex);
            screw.SetUnscrewedState();
        }
        assembler.Progress.UpdateStateAndProgress();
    }

    /// <summary>
    /// Whoever tightens a part in the workshop takes its dents out. The others wait for Benno, and so does what opens: what has
    /// folded up below a smooth hood would stick out through it.
    /// </summary>
    void Straighten(CarPart part)
    {
        if (assembler.CarView is not { Quorv.Damage: { } damage } car) return;
        if (!car.State.isInsideGarage || part is DoorCarPart && damage.IsDented) damage.TakeBack(part.Object);
        else if (damage.Straighten(part.Object)) assembler.world.asmSounds?.PlaySurfaceDone(part.Transform.Position);
    }

    /// <summary>A new bumper would hang in the air before a dented nose until it is tight.</summary>
    internal void LeanOnDents(MainCarPart part)
    {
        if (assembler.CarView is { State.isInsideGarage: true, Quorv.Damage: { IsDented: true } damage } && part is not DoorCarPart) part.AsAtHome(() => damage.Lean(part.Object));
    }
}
