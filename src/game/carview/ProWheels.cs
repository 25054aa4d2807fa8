/*
 * Keeps the saved purchase of a wheel kit's professional dressing in step with how the wheels
 * look. CheckIfHasProUpgradeableWheels finds shopId and the wheels on the car, and purchase,
 * toggle and restore all rest on what it found last, so it has to run again once other wheels are
 * on. Dress goes by the saves instead, for a wheel that is just being made.
 */
namespace Kestrum;

/// <summary>Wheel kits can be bought a professional dressing, for all four wheels at once.</summary>
public sealed class ProWheels(CarAssembler car)
{
    readonly List<UpgradableWheel> wheels = new(4);

    /// <summary>The kit that the wheels on the car are of; empty when it has no professional dressing.</summary>
    string shopId = "";

    CarAssemblingContainer Container => car.Container;
    CarView CarView => car.CarView!;

    /// <summary>
    /// The first kit of the wheels category counts, and only when the current part at each place of
    /// WheelsList is upgradable. If one is not, shopId stays empty, and buying or toggling returns
    /// false.
    /// </summary>
    public void CheckIfHasProUpgradeableWheels()
    {
        (shopId, CarView.State.hasProUpgradeableWheels) = ("", false);
        wheels.Clear();
        if (Container.chosenKits?.chosenKits.GetValueOrDefault(EKitCategory.Wheels) is not [var kit, ..]) return;
        foreach (string place in CarAssembler.WheelsList)
            if (car.GetCurrentPart(place)?.Object.Get<UpgradableWheel>() is { } wheel)
                wheels.Add(wheel);
        if (wheels.Count == CarAssembler.WheelsList.Length) (shopId, CarView.State.hasProUpgradeableWheels) = (kit, true);
    }

    public void CheckProWheelsState(bool fullCheck, out bool purchased, out bool installed)
    {
        if (fullCheck) CheckIfHasProUpgradeableWheels();
        string id = shopId;
        purchased = id != "" && Container.shopKitsSaves?.proWheelsUidsPurchased.Contains(id) == true;
        installed = purchased && Container.shopKitsSaves!.proWheelsUidsEquiped.Contains(id);
    }

    public bool SetProWheelsPurchased(bool purchased, bool installed)
    {
        if (shopId == "" || Container.shopKitsSaves is not { } saves) return false;
        saves.proWheelsUidsPurchased.Remove(shopId);
        if (purchased) saves.proWheelsUidsPurchased.Add(shopId);
        // Losing the purchase takes the dressing off as well; bought but not installed leaves the
        // equipped state as it was.
        if (installed || !purchased) ToggleProWheels(purchased);
        return true;
    }

    public bool ToggleProWheels(bool state)
    {
        if (shopId == "" || Container.shopKitsSaves is not { } saves) return false;
        saves.proWheelsUidsEquiped.Remove(shopId);
        if (state) saves.proWheelsUidsEquiped.Add(shopId);
        foreach (UpgradableWheel wheel in wheels) wheel.TogglePro(state);
        return true;
    }

    internal void Restore()
    {
        CheckProWheelsState(fullCheck: true, out _, out bool installed);
        if (CarView.State.hasProUpgradeableWheels) ToggleProWheels(installed);
    }

    internal void Dress(MainCarPart wheel)
    {
        // Kits calls this before the wheel becomes the current part, so the list of wheels cannot
        // be relied on to hold it yet.
        foreach (string kit in Container.shopKitsSaves?.proWheelsUidsEquiped ?? [])
            if (Container.kitsDb.kitsShopDb.shopMeta.GetValueOrDefault(kit)?.itemsIds.Contains(wheel.ID) == true)
                wheel.Object.Get<UpgradableWheel>()?.TogglePro(true);
    }
}
