namespace Kestrum;

/// <summary>Parts that are knocked off the car, with all that hangs on them.</summary>
public sealed class Breakage(CarAssembler assembler)
{
    const float DistanceFromCar = 0.35f;

    public void BreakOffCarPart(MainCarPart part, Vector3 worldForceVector)
    {
        if (assembler.IsFullInstalledPlaceID(part.PlaceID)) ThrowOff(part, worldForceVector);
    }

    /// <summary>Also what nobody has bolted.</summary>
    internal void ThrowOff(MainCarPart part, Vector3 worldForceVector)
    {
        if (!assembler.IsInstalledPlaceId(part.PlaceID) || assembler.GetCurrentPart(part.PlaceID) is not { } current) return;
        var above = new List<string>();
        assembler.Sequence.BuildSequenceToRemovePart(current.PlaceID, above);
        foreach (string place in above)
            if (assembler.IsInstalledPlaceId(place) && assembler.GetCurrentPart(place) is { } one)
                BreakOff(one, worldForceVector);
        assembler.CarView?.Doors.CheckTrunkClosed();
        assembler.CarView?.Doors.CheckIfAllSideDoorsClosed();
    }

    /// <summary>It can break off again.</summary>
    public void TryResetBreakOffPartState(CarPart carPart)
    {
        if (assembler.CarView == null) return;
        foreach (BreakOffCarPart one in assembler.CarView.breakOffCarParts)
            if (one.carPart == carPart)
                one.ResetState();
    }

    public void RefreshBreakoffCarParts()
    {
        if (assembler.CarView == null) return;
        foreach (BreakOffCarPart one in assembler.CarView.breakOffCarParts) one.ResetState();
    }

    void BreakOff(MainCarPart part, Vector3 force)
    {
        (Vector3 position, Quaternion rotation) = (part.heldPart.GetWorldInstalledPosition(), part.heldPart.GetWorldInstalledRotation());
        Vector3 way = assembler.CarView == null ? default : position - assembler.CarView.Transform.Position;
        if (way.Length() > 1e-5f) position += Vector3.Normalize(way) * DistanceFromCar;
        assembler.UninstallAndGetCarPart(part.ID, part.PlaceID);
        part.heldPart.BreakOff(position, rotation, force);
        Landing.Await(part.Object);
    }
}
