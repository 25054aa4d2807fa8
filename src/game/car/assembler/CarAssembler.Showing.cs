/*
 * Poses the parts in the scene from the saved data of their places. UpdateCarPartToState handles
 * one part, and ShowAsSaved runs it over each saved place. HideDetached and KinematicDetached,
 * which InitForAssembling sets, decide whether loose parts are hidden or held still.
 * SetPartInstalled and ShowAllAssembled touch only the scene, while ShowScrews also writes to the
 * save.
 */
namespace Kestrum;

/// <summary>Makes the parts in the scene look like what is saved of them.</summary>
public sealed partial class CarAssembler
{
    static readonly Vector3 placeWithoutPlace = new(2, 1, 6);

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
        if (part is CarPartWithScrews bolted) ShowScrews(bolted, data);
    }

    /// <summary>After somebody tried things on: every place as it is saved.</summary>
    public void ShowAsSaved()
    {
        foreach ((string place, CarPartData state) in Container.PartsDataMap)
        {
            // Makes the saved uid current again, but shows it installed and fully bolted, so the
            // real state must be applied afterwards.
            ShowInPlace(place);
            if (GetCurrentPart(place) is { } part) UpdateCarPartToState(part, state, setDetachedPosition: false, animate: false);
        }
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
        // A part without a spot under its own ID takes the one for the stock id of its place; with
        // neither, it lands at placeWithoutPlace, unrotated.
        Transform? place = (Container.GetDetachedPlace(carPart.ID) ?? Container.GetDetachedPlace(StockIdOf(carPart.PlaceID)))?.Transform;
        carPart.heldPart.PlaceAsDetached(place?.Position ?? placeWithoutPlace, place?.Rotation ?? Quaternion.Identity);
        if (kinematic) carPart.heldPart.Kinematic();
    }

    void ShowAllAssembled(bool activate)
    {
        foreach (UIDsContainer place in Container.allCarParts.Values)
        {
            if (place.current is not { } part) continue;
            // Without activate, a hidden part is still posed but stays hidden.
            if (activate) part.Object.Active = true;
            SetPartInstalled(part, assembled: true);
        }
    }

    static void ShowScrews(CarPartWithScrews part, CarPartData data)
    {
        // Comes first, so that the saved bolts match the model's count before they are shown.
        data.SetScrewsCount(part.ScrewsCount);
        if (data.installed) part.SetScrewsSavedState(data);
        else
        {
            // A loose part keeps no tight bolts, in the save either.
            data.RemoveAllScrews();
            part.SetAllScrewsUninstalled();
        }
    }
}
