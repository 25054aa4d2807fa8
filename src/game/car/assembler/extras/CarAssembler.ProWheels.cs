/*
 * Decides whether the whole set of wheels can wear the professional dressing, and keeps the kit's
 * id and the wheels in Container. The saves hold two lists of such ids, bought and equipped.
 * CheckProWheels aside, the methods here go by the kept id, so it must be searched anew when the
 * wheels change, as InitProWheels does.
 */
namespace Kestrum;

/// <summary>Wheel kits can be bought a professional dressing, for all four wheels at once.</summary>
public sealed partial class CarAssembler
{
    public void CheckIfHasProUpgradeableWheels()
    {
        (Container.proWheelsShopId, CarView!.State.hasProUpgradeableWheels) = ("", false);
        Container.proWheels.Clear();
        // Without a chosen wheel kit the id stays empty and the flag off; of several kits the
        // first counts.
        if (Container.chosenKits?.chosenKits.GetValueOrDefault(EKitCategory.Wheels) is not [var kit, ..]) return;
        foreach (string place in WheelsList)
            if (GetCurrentPart(place)?.Object.Get<UpgradableWheel>() is { } wheel)
                Container.proWheels.Add(wheel);
        // With three of four wheels found, the list holds three but the id stays empty, so
        // ToggleProWheels leaves them alone.
        if (Container.proWheels.Count == WheelsList.Length) (Container.proWheelsShopId, CarView.State.hasProUpgradeableWheels) = (kit, true);
    }

    public void CheckProWheelsState(bool fullCheck, out bool purchased, out bool installed)
    {
        if (fullCheck) CheckIfHasProUpgradeableWheels();
        string id = Container.proWheelsShopId;
        purchased = id != "" && Container.shopKitsSaves?.proWheelsUidsPurchased.Contains(id) == true;
        installed = purchased && Container.shopKitsSaves!.proWheelsUidsEquiped.Contains(id);
    }

    public bool SetProWheelsPurchased(bool purchased, bool installed)
    {
        if (Container.proWheelsShopId == "" || Container.shopKitsSaves is not { } saves) return false;
        saves.proWheelsUidsPurchased.Remove(Container.proWheelsShopId);
        if (purchased) saves.proWheelsUidsPurchased.Add(Container.proWheelsShopId);
        // Bought but not installed leaves the equipped list as it was; taking the purchase back
        // undresses the wheels, whatever installed says.
        if (installed || !purchased) ToggleProWheels(purchased);
        return true;
    }

    public bool ToggleProWheels(bool state)
    {
        if (Container.proWheelsShopId == "" || Container.shopKitsSaves is not { } saves) return false;
        saves.proWheelsUidsEquiped.Remove(Container.proWheelsShopId);
        if (state) saves.proWheelsUidsEquiped.Add(Container.proWheelsShopId);
        foreach (UpgradableWheel wheel in Container.proWheels) wheel.TogglePro(state);
        return true;
    }

    void InitProWheels()
    {
        CheckProWheelsState(fullCheck: true, out _, out bool installed);
        if (CarView!.State.hasProUpgradeableWheels) ToggleProWheels(installed);
    }

    /// <summary>
    /// Goes by this wheel's own ID, not by the kept kit id, and only switches the dressing on.
    /// </summary>
    void CheckProWheels(MainCarPart wheel)
    {
        foreach (string kit in Container.shopKitsSaves?.proWheelsUidsEquiped ?? [])
            if (Container.kitsDb.kitsShopDb.shopMeta.GetValueOrDefault(kit)?.itemsIds.Contains(wheel.ID) == true)
                wheel.Object.Get<UpgradableWheel>()?.TogglePro(true);
    }
}
