namespace Kestrum;

/// <summary>What of the car can be seen, touched and used.</summary>
public sealed partial class CarAssembler
{
    public void HideAllDetached()
    {
        foreach (MainCarPart part in AllParts())
            if (!part.Flags.IsInstalled)
                part.Object.Active = false;
    }

    public void ShowDetached()
    {
        foreach (UIDsContainer place in Container.allCarParts.Values) place.ShowCurrent();
    }

    public void HideCar() => Container.view?.Object.Active = false;
    public void ShowCar() => Container.view?.Object.Active = true;

    /// <summary>The player sits inside: only doors and the radio can be touched.</summary>
    public void TurnOffCollidersOnInstalledWithPlayer()
    {
        foreach (MainCarPart part in InstalledParts())
            if (part.Flags is { isDoor: false, IsMusic: false })
                part.heldPart.DisableColliders();
    }

    public void TurnOffCollidersOnInstalled()
    {
        foreach (MainCarPart part in InstalledParts()) part.heldPart.DisableColliders();
    }

    public void TurnOnCollidersOnInstalled()
    {
        foreach (MainCarPart part in InstalledParts()) part.heldPart.SetCollidersForInstalled();
        CarView?.Engine.ignition?.Active = true;
    }

    /// <summary>Doors and the radio can be used from inside.</summary>
    public void TurnOnCollidersFPS()
    {
        if (CarView == null) return;
        foreach (DoorCarPart door in CarView.Doors.allDoors)
            if (door.Flags.IsInstalled && door.PlaceID.Contains("door"))
                door.heldPart.SetInteractableKinematic();
        GetCurrentPart(PlaceId_MusicControls)?.heldPart.SetInteractableKinematic();
        CarView.Engine.ignition?.Active = true;
    }

    /// <summary>Of all parts with this uid.</summary>
    public void ToggleInstalledInteraction(string id, bool toggle)
    {
        foreach (UIDsContainer place in Container.allCarParts.Values)
            if (place.TryGetValue(id, out MainCarPart? part))
                part.Flags.locked = !toggle;
    }

    public void SetAllInstalledPartsLocked()
    {
        foreach (MainCarPart part in AllParts()) part.Flags.locked = true;
    }

    /// <summary>With all that hangs on them, which must come off first.</summary>
    public void SetPartsUnlocked(List<string> targetParts)
    {
        var places = new List<string>();
        foreach (string target in targetParts)
        {
            if (!Container.ConfigsMap.ContainsKey(target)) continue;
            BuildSequenceToRemovePart(target, places);
            foreach (string place in places) GetCurrentPart(place)?.Flags.locked = false;
        }
    }

    /// <summary>What hides inside a closed car need not be drawn.</summary>
    public void HideInternalParts()
    {
        foreach (string place in Container.partsConfig.internalHiddenParts) GetCurrentPart(place)?.Object.Active = false;
    }

    public void ShowInternalShopParts(List<string> ids)
    {
        foreach (string place in Container.partsConfig.internalHiddenParts)
            if (ids.Contains(place))
                GetCurrentPart(place)?.Object.Active = true;
    }

    /// <summary>Adds what it hid to a list, so that it can be shown again.</summary>
    public void HideInstalled(List<string> placeIds, List<SceneObject> hidden)
    {
        foreach (string place in placeIds)
        {
            if (GetCurrentPart(place) is not { } part) continue;
            part.Object.Active = false;
            hidden.Add(part.Object);
        }
    }

    /// <summary>Looks complete, whatever is saved.</summary>
    public void SetSimpleAssembled() => ShowAllAssembled(activate: false);

    IEnumerable<MainCarPart> AllParts() => Container.allCarParts.Values.SelectMany(place => place.allObjs.Values);

    IEnumerable<MainCarPart> InstalledParts()
    {
        foreach (UIDsContainer place in Container.allCarParts.Values)
            if (place.current is { Flags.IsInstalled: true } part)
                yield return part;
    }
}
