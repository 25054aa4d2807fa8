/*
 * Knocks parts off the car and later hangs them on again. ThrowOff finds all that hangs on the
 * struck part, and BreakOff takes each piece off, notes its ID as fallen in the saved state and
 * lets it fly. HangOnWhatFell uses up that note and installs the part again if its parents are on.
 */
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
        // What flies off is the part the place holds now, even if another variant was passed in.
        if (!assembler.IsInstalledPlaceId(part.PlaceID) || assembler.GetCurrentPart(part.PlaceID) is not { } current) return;
        var above = new List<string>();
        // Lists what hangs on the part first and the part itself last. Empty places are listed
        // too, hence the check in the loop.
        assembler.Sequence.BuildSequenceToRemovePart(current.PlaceID, above);
        foreach (string place in above)
            if (assembler.IsInstalledPlaceId(place) && assembler.GetCurrentPart(place) is { } one)
                BreakOff(one, worldForceVector);
        assembler.CarView?.Doors.CheckTrunkClosed();
        assembler.CarView?.Doors.CheckIfAllSideDoorsClosed();
    }

    /// <summary>Benno has put it back while nobody looked, as far as there is something to hang it on. Most of it waits for the other bolts.</summary>
    /// <param name="isShown">The parts are in their places already, or on the road.</param>
    public void HangOnWhatFell(bool isShown)
    {
        foreach (string place in assembler.Container.partsConfig.sequence)
        {
            if (assembler.GetCarPartState(place) is not { fallen: { } uid } data) continue;
            // Cleared before the checks, so each fall gets one try: a part whose parents are
            // missing now stays off.
            data.fallen = null;
            // No config gives null and is skipped, while a part without parents passes. Parents
            // put back earlier in this loop already count.
            if (data.installed || assembler.GetCurrentPart(place) is not { } part || part.ID != uid || assembler.GetConfigForId(uid)?.ParentsIDs.All(assembler.IsInstalledPlaceId) != true) continue;
            assembler.SetInstalled(place, uid);
            // Screw 0 alone holds what may hang loose; anything else is tightened fully. This must
            // be saved before UpdateCarPartToState shows the screws.
            if (assembler.Bolts.MayHangLoose(part)) data.SetScrewState(0, true);
            else data.SetAllScrewsDown();
            if (!isShown) continue;
            // UpdateCarPartToState never makes a part visible, so it is done here.
            part.Object.Active = true;
            assembler.Looks.UpdateCarPartToState(part, data, setDetachedPosition: false, animate: false);
            if (assembler.CarView is { IsDriving: true } driven) driven.Soften(part.Object);
        }
        if (isShown) assembler.Progress.UpdateStateAndProgress();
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

    /// <summary>
    /// The pose is read before uninstalling, which moves the part out of its installed state.
    /// </summary>
    void BreakOff(MainCarPart part, Vector3 force)
    {
        (Vector3 position, Quaternion rotation) = (part.heldPart.GetWorldInstalledPosition(), part.heldPart.GetWorldInstalledRotation());
        Vector3 way = assembler.CarView == null ? default : position - assembler.CarView.Transform.Position;
        // A part 1 from the car's origin starts at 1.35, clear of the body. Without a view, or
        // right at the origin, there is no direction to normalize and it stays put.
        if (way.Length() > 1e-5f) position += Vector3.Normalize(way) * DistanceFromCar;
        assembler.UninstallAndGetCarPart(part.ID, part.PlaceID);
        assembler.GetCarPartState(part.PlaceID)?.fallen = part.ID;
        // Comes after uninstalling, whose UpdateCarPartToState would otherwise have the last word
        // on the part's state.
        part.heldPart.BreakOff(position, rotation, force);
        Landing.Await(part.Object);
    }
}
