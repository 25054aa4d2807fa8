/*
 * Makes the scene's parts match their saved data, or look complete for a while, and sets what can
 * be touched. UpdateCarPartToState does this for one part and ShowAsSaved repeats it for every
 * saved place. The methods for many parts walk the container's places: AllParts yields every
 * object a place holds, InstalledParts just the current one if it is flagged installed. No state
 * is kept here; all of it lies in the assembler's container, the parts and their flags.
 */
namespace Kestrum;

/// <summary>What of the car can be seen, touched and used.</summary>
public sealed class PartLooks(CarAssembler assembler)
{
    /// <summary>
    /// Last resort of PlaceAsDetached; all parts without a place of their own land on this one
    /// point.
    /// </summary>
    static readonly Vector3 placeWithoutPlace = new(2, 1, 6);

    /// <summary>Shows a part the way its place is saved.</summary>
    public void UpdateCarPartToState(MainCarPart part, CarPartData data, bool setDetachedPosition, bool animate)
    {
        // The saved data decides, not the part's own flags. Nothing here sets Active to true, so
        // whoever wants a hidden part seen must do that himself.
        if (data.installed) part.SetInstalledState(animate);
        else
        {
            part.SetUninstalledState();
            if (setDetachedPosition) PlaceAsDetached(part, assembler.KinematicDetached);
            if (assembler.HideDetached) part.Object.Active = false;
        }
        if (part is CarPartWithScrews bolted) ShowScrews(bolted, data);
    }

    /// <summary>After somebody tried things on: every place as it is saved.</summary>
    public void ShowAsSaved()
    {
        foreach ((string place, CarPartData state) in assembler.Container.PartsDataMap)
        {
            // Comes before GetCurrentPart, so that the saved state goes to the part the place
            // holds after this call.
            assembler.Variants.ShowInPlace(place);
            if (assembler.GetCurrentPart(place) is { } part) UpdateCarPartToState(part, state, setDetachedPosition: false, animate: false);
        }
    }

    /// <summary>Only the looks.</summary>
    public static void SetPartInstalled(MainCarPart part, bool assembled)
    {
        // No CarPartData is read or written, so the save keeps its own idea of the part and its
        // screws.
        part.SetInstalledState(animate: false);
        if (part is not CarPartWithScrews bolted) return;
        if (assembled) bolted.SetAllScrewsInstalled();
        else bolted.SetAllScrewsUninstalled();
    }

    /// <summary>Lays it beside the car.</summary>
    public void PlaceAsDetached(MainCarPart carPart, bool kinematic)
    {
        carPart.SetUninstalledState();
        // Looks for a place under the part's own ID, then under the stock ID of its PlaceID. If
        // both fail, the fixed point and no rotation are used, and no chalk line is drawn below.
        Transform? place = (assembler.Container.GetDetachedPlace(carPart.ID) ?? assembler.Container.GetDetachedPlace(CarAssembler.StockIdOf(carPart.PlaceID)))?.Transform;
        carPart.heldPart.PlaceAsDetached(place?.Position ?? placeWithoutPlace, place?.Rotation ?? Quaternion.Identity);
        if (kinematic) carPart.heldPart.Kinematic();
        if (place != null) carPart.Object.GetOrAdd<ChalkLine>().Draw();
    }

    /// <summary>
    /// Without the stereo, a music part is skipped only while it is not installed: a loudspeaker on
    /// the floor stays there, one in the car is shown. With activate false, hidden parts stay
    /// hidden.
    /// </summary>
    internal void ShowAllAssembled(bool activate, bool withStereo = true)
    {
        foreach (UIDsContainer place in assembler.Container.allCarParts.Values)
        {
            if (place.current is not { } part || !withStereo && part.Flags is { IsMusic: true, IsInstalled: false }) continue;
            if (activate) part.Object.Active = true;
            SetPartInstalled(part, assembled: true);
        }
    }

    static void ShowScrews(CarPartWithScrews part, CarPartData data)
    {
        // Showing also writes: the data takes its screw count from the part before any screw state
        // is used, and a part that is off loses its saved screws below.
        data.SetScrewsCount(part.ScrewsCount);
        if (data.installed) part.SetScrewsSavedState(data);
        else
        {
            data.RemoveAllScrews();
            part.PutScrewsAway();
        }
    }

    public void HideAllDetached()
    {
        // Walks every object of each place, not just the current one, so variants that are not
        // chosen are hidden too.
        foreach (MainCarPart part in AllParts())
            if (!part.Flags.IsInstalled)
                part.Object.Active = false;
    }

    public void ShowDetached()
    {
        foreach (UIDsContainer place in assembler.Container.allCarParts.Values) place.ShowCurrent();
    }

    /// <summary>
    /// Does nothing while there is no view, as does ShowCar.
    /// </summary>
    public void HideCar() => assembler.Container.view?.Object.Active = false;
    public void ShowCar() => assembler.Container.view?.Object.Active = true;

    /// <summary>The player sits inside: only doors and the radio can be touched.</summary>
    public void TurnOffCollidersOnInstalledWithPlayer()
    {
        // Doors and music parts are passed over and keep whatever colliders they have; nothing is
        // switched on here.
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
        assembler.CarView?.Engine.ignition?.Active = true;
    }

    /// <summary>Doors and the radio can be used from inside.</summary>
    public void TurnOnCollidersFPS()
    {
        if (assembler.CarView == null) return;
        // Being in allDoors is not enough: the place's name must also contain "door", in lower
        // case.
        foreach (DoorCarPart door in assembler.CarView.Doors.allDoors)
            if (door.Flags.IsInstalled && door.PlaceID.Contains("door"))
                door.heldPart.SetInteractableKinematic();
        assembler.GetCurrentPart(CarAssembler.PlaceId_MusicControls)?.heldPart.SetInteractableKinematic();
        assembler.CarView.Engine.ignition?.Active = true;
    }

    /// <summary>Of all parts with this uid.</summary>
    public void ToggleInstalledInteraction(string id, bool toggle)
    {
        // Goes through all places, since the same uid may be found in several. The flag is the
        // reverse of the argument: toggle true unlocks.
        foreach (UIDsContainer place in assembler.Container.allCarParts.Values)
            if (place.TryGetValue(id, out MainCarPart? part))
                part.Flags.locked = !toggle;
    }

    public void SetAllInstalledPartsLocked()
    {
        // Takes in parts that are not installed, and every variant. SetPartsUnlocked can then free
        // single ones.
        foreach (MainCarPart part in AllParts()) part.Flags.locked = true;
    }

    /// <summary>With all that hangs on them, which must come off first.</summary>
    public void SetPartsUnlocked(List<string> targetParts)
    {
        var places = new List<string>();
        foreach (string target in targetParts)
        {
            // BuildSequenceToRemovePart would list even a name without a config, so unknown names
            // are dropped first.
            if (!assembler.Container.ConfigsMap.ContainsKey(target)) continue;
            // Clears the list before filling it, so one list serves all targets. If B hangs on A,
            // target A gives B, A, and both are unlocked.
            assembler.Sequence.BuildSequenceToRemovePart(target, places);
            foreach (string place in places) assembler.GetCurrentPart(place)?.Flags.locked = false;
        }
    }

    /// <summary>What hides inside a closed car need not be drawn.</summary>
    public void HideInternalParts()
    {
        foreach (string place in assembler.Container.partsConfig.internalHiddenParts) assembler.GetCurrentPart(place)?.Object.Active = false;
    }

    public void ShowInternalShopParts(List<string> ids)
    {
        // Shows only what is in both lists; the ids are compared with place names, not with part
        // IDs.
        foreach (string place in assembler.Container.partsConfig.internalHiddenParts)
            if (ids.Contains(place))
                assembler.GetCurrentPart(place)?.Object.Active = true;
    }

    /// <summary>Adds what it hid to a list, so that it can be shown again.</summary>
    public void HideInstalled(List<string> placeIds, List<SceneObject> hidden)
    {
        // The list is only added to, so several calls can share one; emptying it is up to the
        // caller.
        foreach (string place in placeIds)
        {
            if (assembler.GetCurrentPart(place) is not { } part) continue;
            part.Object.Active = false;
            hidden.Add(part.Object);
        }
    }

    /// <summary>Looks complete, whatever is saved. Loudspeakers are extra: those that lie on the floor are not in the trunk as well.</summary>
    public void SetSimpleAssembled() => ShowAllAssembled(activate: false, withStereo: false);

    internal IEnumerable<MainCarPart> AllParts() => assembler.Container.allCarParts.Values.SelectMany(place => place.allObjs.Values);

    /// <summary>
    /// Runs as the caller loops, so each flag is read when its place is reached, not beforehand.
    /// </summary>
    IEnumerable<MainCarPart> InstalledParts()
    {
        foreach (UIDsContainer place in assembler.Container.allCarParts.Values)
            if (place.current is { Flags.IsInstalled: true } part)
                yield return part;
    }
}
