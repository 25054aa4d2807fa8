namespace Kestrum;

/// <summary>For whoever wants to know what is wrong with a car.</summary>
public sealed class CarDiagnostics(CarAssembler assembler)
{
    /// <summary>Every part can be touched and seen, so that the car can be finished by itself.</summary>
    public bool CheatCanFullyAssemble(bool isInAssemblingScene)
    {
        if (!isInAssemblingScene) return true;
        foreach (MainCarPart part in assembler.Looks.AllParts())
        {
            bool isTouchable = part._colliders.Length > 0, isVisible = part.Object.Get<MeshView>() is not { Mesh: null };
            if (isTouchable && isVisible) continue;
            Clog.LogError($"Installed Part {part.Object.Name} has no {(isTouchable ? "mesh assigned" : "colliders")}!");
            return false;
        }
        return true;
    }

    /// <summary>Everything about every place, for the log.</summary>
    public void LogAllStates()
    {
        var text = new System.Text.StringBuilder($"Parts Count: {assembler.Container.allCarParts.Count}\n");
        int number = 0;
        foreach ((string place, UIDsContainer parts) in assembler.Container.allCarParts)
        {
            text.Append($"[{++number}] PlaceID: {place} Container: {parts.current?.ID}. Object: {parts.current?.Object.Name}\n");
            if (assembler.GetCarPartState(place) is not { } data)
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
