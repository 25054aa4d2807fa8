/*
 * Takes a part from the player's hand onto the car and back, keeping three things in step: the
 * saved record, the current part of its place, and what is seen. SetHeldPart notes whether the
 * part fits, TryInstallHeldPart and TryUninstall make the change, and OnResetHeldPart clears the
 * notes. The results of an attempt lie in Container, where the lists MustInstallList and
 * MustRemoveList name the parts that stand in the way. Events are raised after record and part
 * have been changed, so listeners can read the new state.
 */
namespace Kestrum;

/// <summary>Parts in the player's hands, onto the car and off it again.</summary>
public sealed partial class CarAssembler
{
    static readonly Vector3 placeWithoutPlace = new(2, 1, 6);

    /// <summary>The player picked it up. Why it does not fit yet is noted for whoever helps him.</summary>
    public void SetHeldPart(MainCarPart part)
    {
        Container.PlayerHeldHeldPart = part;
        if (IsFullInstalledPlaceID(part.PlaceID)) return;
        // Such a part has no single place to check: all sockets are shown and it counts as
        // possible to install.
        if (part.Flags.IsMultiSocket)
        {
            CarView?.ShowAllMultiSockets();
            Container.LastInstallAttemptResult = POSSIBLE_TO_INSTALL;
            return;
        }

        // The held part becomes the current one of its place before the check, which asks about
        // this very uid.
        SetConcreteInstalled(part.PlaceID, part.ID);
        Container.LastInstallAttemptResult = IsPossibleToInstall(part.ID);
        Container.MustInstallList.Clear();
        // This is the container's own list under another name, so ids added to it are seen by
        // whoever reads MustInstallList.
        List<string> missing = Container.MustInstallList;
        if (Container.LastInstallAttemptResult != POSSIBLE_TO_INSTALL) GetNotInstalledParentsIDs(part.ID, ref missing);
        else if (WorldState.GameMode != EGameMode.RepairOrder) PlayerMessages.Self?.ClearQueueAndView();
    }

    /// <summary>The player let go of it.</summary>
    public void OnResetHeldPart(MainCarPart? part)
    {
        Container.PlayerHeldHeldPart = null;
        Container.MustInstallList.Clear();
        Container.MustRemoveList.Clear();
        UpdateStateAndProgress();
        Container.RaiseStateUpdated();
        CarView?.HideMultiSocketsIfShown();
    }

    public bool TryInstallHeldPart(MainCarPart held)
    {
        // Both refusals, this one and the one for broken parts, come before anything is changed,
        // so after false the record and the place are as they were.
        if (IsPossibleToInstall(held.ID) != POSSIBLE_TO_INSTALL) return false;
        if (held.Flags.broken)
        {
            PlayerMessages.Self?.ClearQueueAndView();
            PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("id_cant_install_broken_part"));
            return false;
        }

        CarPartData data = SetInstalled(held.PlaceID, held.ID);
        Container.GetOrAddInstalledCont(held.PlaceID).ForceSetCurrent(held, hideCurrent: false);
        UpdateCarPartToState(held, data, setDetachedPosition: false, animate: true);
        TryResetBreakOffPartState(held);
        UpdateStateAndProgress();
        Container.RaisePartInstalled(held.PlaceID);
        Container.RaiseStateUpdated();
        RepairOrderCallback?.Invoke();
        return true;
    }

    /// <summary>What hangs on it must come off first; which parts those are is noted.</summary>
    public bool TryUninstall(ref MainCarPart carPart)
    {
        // The attempt is noted before the checks, so a refused one can be explained too. False
        // with an empty list means the part was not installed; false with entries means those must
        // come off first.
        Container.MustRemoveList.Clear();
        (Container.LastUninstallAttemp, Container.CanUninstall) = (carPart, false);
        if (!IsInstalledPlaceId(carPart.PlaceID)) return false;
        List<string> inTheWay = Container.MustRemoveList;
        GetInstalledChildrenPlaceIds(carPart.ID, ref inTheWay);
        if (inTheWay.Count > 0) return false;

        Container.CanUninstall = true;
        // The caller's variable now refers to the part that was really taken off, and the lines
        // below work with that one.
        carPart = UninstallAndGetCarPart(carPart.ID, carPart.PlaceID);
        Container.RaisePartRemoved(carPart.PlaceID);
        Container.RaiseStateUpdated();
        DropPlateOf(carPart);
        RepairOrderProgressCallback?.Invoke();
        return true;
    }

    public MainCarPart UninstallAndGetCarPart(string uid, string placeId)
    {
        CarPartData data = SetDataUninstalled(placeId, uid);
        // When another part is current in the place, the wanted one is made current first. The uid
        // must therefore be known there, as the result is used without a check for null.
        MainCarPart part = GetCurrentPart(placeId) is { } current && current.ID == uid ? current : SetConcreteInstalled(placeId, uid)!;
        part.ResetState();
        // With UpdateStates off, progress is not worked out here and stays as it was until
        // something else does so.
        if (UpdateStates) UpdateStateAndProgress();
        UpdateCarPartToState(part, data, setDetachedPosition: false, animate: false);
        return part;
    }

    /// <summary>Shows a part the way its place is saved.</summary>
    public void UpdateCarPartToState(MainCarPart part, CarPartData data, bool setDetachedPosition, bool animate)
    {
        if (data.installed) part.SetInstalledState(animate);
        else
        {
            part.SetUninstalledState();
            if (setDetachedPosition) PlaceAsDetached(part, KinematicDetached);
            if (HideDetached) part.Object.Active = false;
        }
        // Screws follow the record whether or not the part is installed, so a loose part shows its
        // own as well.
        if (part is CarPartWithScrews bolted) ShowScrews(bolted, data);
    }

    /// <summary>Only the looks.</summary>
    public static void SetPartInstalled(MainCarPart part, bool assembled)
    {
        part.SetInstalledState(animate: false);
        if (part is not CarPartWithScrews bolted) return;
        if (assembled) bolted.SetAllScrewsInstalled();
        else bolted.SetAllScrewsUninstalled();
    }

    /// <summary>Lays it beside the car.</summary>
    public void PlaceAsDetached(MainCarPart carPart, bool kinematic)
    {
        carPart.SetUninstalledState();
        // Looks for a spot under the part's own id, then under that of the stock part for the same
        // place, so a kit part can lie where the stock one would. If neither has one,
        // placeWithoutPlace is used.
        Transform? place = (Container.GetDetachedPlace(carPart.ID) ?? Container.GetDetachedPlace(StockIdOf(carPart.PlaceID)))?.Transform;
        carPart.heldPart.PlaceAsDetached(place?.Position ?? placeWithoutPlace, place?.Rotation ?? Quaternion.Identity);
        if (kinematic) carPart.heldPart.Kinematic();
    }

    /// <summary>Makes it the one that fills the place, and shows it.</summary>
    public MainCarPart? SetConcreteInstalled(string placeId, string uid)
    {
        UIDsContainer place = Container.GetOrAddInstalledCont(placeId);
        if (!place.TrySetCurrent(uid, out MainCarPart? current, activate: true)) Clog.LogError($"FAILED! PlaceID {placeId}. UID: {uid}");
        return current;
    }

    /// <summary>Exchanges what fills the place; the new part lies loose.</summary>
    public async Task<MainCarPart?> ChangeCarPartToUID(string placeId, string uid)
    {
        // Must be finished before TrySetCurrent below, which can only choose a part that the place
        // already holds.
        await SpawnIfSaved(Container.GetOrAddInstalledCont(placeId), uid);
        Container.partsData.AddIfNone(placeId).uid = uid;
        // The old part is taken off and hidden only if it was installed.
        if (GetCurrentPart(placeId) is { Flags.IsInstalled: true } old)
        {
            SetUninstalled(placeId);
            old.Object.Active = false;
        }
        if (!Container.GetOrAddInstalledCont(placeId).TrySetCurrent(uid, out MainCarPart? part, activate: true))
        {
            Clog.LogError($"[Assembler] FAILED TO REPLACE INSTALLED: '{placeId}', '{uid}'");
            return null;
        }
        part!.SetUninstalledState();
        part.heldPart.SwitchPhysicsDetached();
        return part;
    }
}
