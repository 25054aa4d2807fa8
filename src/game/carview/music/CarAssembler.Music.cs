/*
 * Mounts a held stereo part on the car, or refuses it with a message. The amplifier takes the
 * ordinary install path and passes by the checks here. After any other part the amplifier's socket
 * is looked up again, since the main music part carries it, and only then do listeners hear of the
 * change.
 */
namespace Kestrum;

/// <summary>Radio, amplifier and speakers: they want an engine, and most of a car around them.</summary>
public sealed partial class CarAssembler
{
    const float PromptSeconds = 2, TypingSeconds = 1;

    /// <summary>The assistant need not wait until the car is nearly done.</summary>
    public bool TryInstallMusicHeldPart(MainCarPart part, bool ignoreRequirements)
    {
        if (part.PlaceID == PlaceId_MusicAmp) return TryInstallHeldPart(part);
        // ignoreRequirements waives only the progress check below; the engine is wanted even then.
        if (!Container.carData.isEngineInstalled) return Refuse("msg_music_engine_not_inst");
        if (!ignoreRequirements && !CheckProgressRequirementForMusicPart()) return Refuse("msg_music_car_not_ready");

        CarPartData data = SetInstalled(part.PlaceID, part.ID);
        Container.GetOrAddInstalledCont(part.PlaceID).ForceSetCurrent(part, hideCurrent: false);
        UpdateCarPartToState(part, data, setDetachedPosition: false, animate: false);
        UpdateStateAndProgress();
        TryUpdateMusicAmpSocket();
        ApplyCustomPositionIfAny(part);
        Container.RaisePartInstalled(part.PlaceID);
        Container.RaiseStateUpdated();
        return true;

        static bool Refuse(string reason)
        {
            PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs(reason, PromptSeconds, TypingSeconds));
            return false;
        }
    }

    /// <summary>The amplifier plugs into the speaker that is there.</summary>
    public void TryUpdateMusicAmpSocket()
    {
        // Without a view, a main part or a socket on it, the map keeps its earlier entry. A socket
        // on an inactive object counts too. An amplifier that is already there moves over to the
        // socket found.
        if (CarView == null || GetCurrentPart(PlaceId_MusicMain)?.Object.GetInTree<AmplifierSocket>(includeInactive: true) is not { } socket) return;
        CarView.socketsMap[Id_Socket_MusicAmp] = socket;
        GetCurrentPart(PlaceId_MusicAmp)?.heldPart.SetNewSocketAndReparent(socket.Root);
    }

    public void ApplyCustomPositionIfAny(MainCarPart part)
    {
        if (Container.partsData.customPositions.TryGetValue(part.ID, out CustomPositionPartData? moved) && moved.HasBeenSet) part.heldPart.ApplyLocalOffset(moved);
    }
}
