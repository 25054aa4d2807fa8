namespace Kestrum;

/// <summary>Radio, amplifier and speakers: they want an engine, and most of a car around them.</summary>
public sealed class MusicParts(CarAssembler assembler)
{
    /// <summary>The assistant need not wait until the car is nearly done.</summary>
    public bool TryInstallMusicHeldPart(MainCarPart part, bool ignoreRequirements)
    {
        if (!IsFreeStanding(part)) return assembler.TryInstallHeldPart(part);
        if ((ignoreRequirements ? !assembler.Container.carData.isEngineInstalled : NeededNow() != null) || assembler.Rules.NeededToInstall(part.ID) != null) return false;

        CarPartData data = assembler.SetInstalled(part.PlaceID, part.ID);
        assembler.Container.GetOrAddInstalledCont(part.PlaceID).ForceSetCurrent(part, hideCurrent: false);
        assembler.Looks.UpdateCarPartToState(part, data, setDetachedPosition: false, animate: false);
        assembler.Progress.UpdateStateAndProgress();
        TryUpdateMusicAmpSocket();
        ApplyCustomPositionIfAny(part);
        assembler.Container.RaisePartInstalled(part.PlaceID);
        assembler.Container.RaiseStateUpdated();
        return true;
    }

    /// <summary>It waits for the car as a whole, besides what carries it.</summary>
    public static bool IsFreeStanding(MainCarPart part) => part.Flags.IsMusic && part.PlaceID != CarAssembler.PlaceId_MusicAmp;

    public Need? NeededNow() =>
        !assembler.Container.carData.isEngineInstalled ? new Need("msg_music_engine_not_inst")
        : !assembler.Rules.CheckProgressRequirementForMusicPart() ? Need.MoreOfCar : null;

    /// <summary>The amplifier plugs into the speaker that is there.</summary>
    public void TryUpdateMusicAmpSocket()
    {
        if (assembler.CarView == null || assembler.GetCurrentPart(CarAssembler.PlaceId_MusicMain)?.Object.GetInTree<AmplifierSocket>(includeInactive: true) is not { } socket) return;
        assembler.CarView.socketsMap[CarAssembler.Id_Socket_MusicAmp] = socket;
        assembler.GetCurrentPart(CarAssembler.PlaceId_MusicAmp)?.heldPart.SetNewSocketAndReparent(socket.Root);
    }

    public void ApplyCustomPositionIfAny(MainCarPart part)
    {
        if (assembler.Container.partsData.customPositions.TryGetValue(part.ID, out CustomPositionPartData? moved) && moved.HasBeenSet) part.heldPart.ApplyLocalOffset(moved);
    }
}
