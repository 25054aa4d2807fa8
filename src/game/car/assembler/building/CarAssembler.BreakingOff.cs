/*
 * Knocks a part off the car together with the installed parts that depend on it. BreakOffCarPart
 * lets through only finished places, then ThrowOff gathers the places to clear and BreakOff
 * uninstalls each and passes on the force. The door checks run last, once the parts are gone.
 */
namespace Kestrum;

/// <summary>Parts that are knocked off the car, with all that hangs on them.</summary>
public sealed partial class CarAssembler
{
    const float DistanceFromCar = 0.35f;

    public void BreakOffCarPart(MainCarPart part, Vector3 worldForceVector)
    {
        if (IsFullInstalledPlaceID(part.PlaceID)) ThrowOff(part, worldForceVector);
    }

    /// <summary>Also what nobody has bolted.</summary>
    internal void ThrowOff(MainCarPart part, Vector3 worldForceVector)
    {
        // Goes by the place: what fills it now comes off, even if another part was passed in.
        if (!IsInstalledPlaceId(part.PlaceID) || GetCurrentPart(part.PlaceID) is not { } current) return;
        var above = new List<string>();
        BuildSequenceToRemovePart(current.PlaceID, above);
        // Tested anew for each place, because BreakOff changes what is installed during the loop.
        foreach (string place in above)
            if (IsInstalledPlaceId(place) && GetCurrentPart(place) is { } one)
                BreakOff(one, worldForceVector);
        CarView?.Doors.CheckTrunkClosed();
        CarView?.Doors.CheckIfAllSideDoorsClosed();
    }

    /// <summary>It can break off again.</summary>
    public void TryResetBreakOffPartState(CarPart carPart)
    {
        if (CarView == null) return;
        foreach (BreakOffCarPart one in CarView.breakOffCarParts)
            if (one.carPart == carPart)
                one.ResetState();
    }

    public void RefreshBreakoffCarParts()
    {
        if (CarView == null) return;
        foreach (BreakOffCarPart one in CarView.breakOffCarParts) one.ResetState();
    }

    void BreakOff(MainCarPart part, Vector3 force)
    {
        (Vector3 position, Quaternion rotation) = (part.heldPart.GetWorldInstalledPosition(), part.heldPart.GetWorldInstalledRotation());
        Vector3 way = CarView == null ? default : position - CarView.Transform.Position;
        // Moves it straight away from the car's origin: 1 off becomes 1.35. A near-zero offset, or
        // no view, is skipped, since normalizing zero gives NaN.
        if (way.Length() > 1e-5f) position += Vector3.Normalize(way) * DistanceFromCar;
        UninstallAndGetCarPart(part.ID, part.PlaceID);
        part.heldPart.BreakOff(position, rotation, force);
    }
}
