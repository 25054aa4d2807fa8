namespace Kestrum;

/// <summary>Parts in the player's hands, onto the car and off it again.</summary>
public sealed partial class CarAssembler
{
    /// <summary>The player picked it up. Why it does not fit yet is noted for whoever helps him.</summary>
    public void SetHeldPart(MainCarPart part)
    {
        Container.PlayerHeldHeldPart = part;
        if (IsFullInstalledPlaceID(part.PlaceID)) return;
        if (part.Flags.IsMultiSocket)
        {
            CarView?.Stereo.ShowAllMultiSockets();
            Container.LastInstallAttemptResult = POSSIBLE_TO_INSTALL;
            return;
        }

        Variants.SetConcreteInstalled(part.PlaceID, part.ID);
        Container.LastInstallAttemptResult = Rules.IsPossibleToInstall(part.ID);
        Container.MustInstallList.Clear();
        if (Container.LastInstallAttemptResult != POSSIBLE_TO_INSTALL) Rules.GetNotInstalledParentsIDs(part.ID, Container.MustInstallList);
        else if (!WorldState.WorksForCustomer) PlayerMessages.Self?.EndHelp();
    }

    /// <summary>The player let go of it.</summary>
    public void OnResetHeldPart(MainCarPart? part)
    {
        Container.PlayerHeldHeldPart = null;
        Container.MustInstallList.Clear();
        Container.MustRemoveList.Clear();
        Progress.UpdateStateAndProgress();
        Container.RaiseStateUpdated();
        CarView?.Stereo.HideMultiSocketsIfShown();
    }

    /// <summary>What comes before it; null when it can go on.</summary>
    public Need? NeededToInstall(MainCarPart part)
    {
        Need? first = Rules.NeededToInstall(part.ID);
        // An amplifier waits for its subwoofer, and with that for more of the car.
        return part.Flags.IsMusic && (first != null || MusicParts.IsFreeStanding(part)) ? Music.NeededNow() ?? first : first;
    }

    public bool TryInstallHeldPart(MainCarPart held)
    {
        if (Rules.IsPossibleToInstall(held.ID) != POSSIBLE_TO_INSTALL) return false;
        if (held.Flags.broken)
        {
            PlayerMessages.Self?.ClearQueueAndView();
            PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("id_cant_install_broken_part"));
            return false;
        }

        CarPartData data = SetInstalled(held.PlaceID, held.ID);
        Container.GetOrAddInstalledCont(held.PlaceID).ForceSetCurrent(held, hideCurrent: false);
        Looks.UpdateCarPartToState(held, data, setDetachedPosition: false, animate: true);
        // Solid, it would throw the car away on its way there.
        if (CarView is { IsDriving: true } running) running.Soften(held.Object);
        Breakage.TryResetBreakOffPartState(held);
        Bolts.LeanOnDents(held);
        Progress.UpdateStateAndProgress();
        Container.RaisePartInstalled(held.PlaceID);
        Container.RaiseStateUpdated();
        TellOrder();
        return true;
    }

    /// <summary>What hangs on it must come off first; which parts those are is noted.</summary>
    public bool TryUninstall(MainCarPart carPart)
    {
        Container.MustRemoveList.Clear();
        (Container.LastUninstallAttemp, Container.CanUninstall) = (carPart, false);
        if (!IsInstalledPlaceId(carPart.PlaceID)) return false;
        Rules.GetInstalledChildrenPlaceIds(carPart.ID, Container.MustRemoveList);
        if (Container.MustRemoveList.Count > 0) return false;

        Container.CanUninstall = true;
        UninstallAndGetCarPart(carPart.ID, carPart.PlaceID);
        Container.RaisePartRemoved(carPart.PlaceID);
        Container.RaiseStateUpdated();
        Plates.DropFrom(carPart);
        RepairOrderProgressCallback?.Invoke();
        return true;
    }

    public MainCarPart UninstallAndGetCarPart(string uid, string placeId)
    {
        CarPartData data = SetDataUninstalled(placeId, uid);
        MainCarPart part = GetCurrentPart(placeId) is { } current && current.ID == uid ? current : Variants.SetConcreteInstalled(placeId, uid)!;
        part.ResetState();
        if (UpdateStates) Progress.UpdateStateAndProgress();
        Looks.UpdateCarPartToState(part, data, setDetachedPosition: false, animate: false);
        return part;
    }
}
