namespace Kestrum;

/// <summary>Which of several parts fills a place: the one that the car came with, or a bought one.</summary>
public sealed partial class CarAssembler
{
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
        // First, since it may be paid for: until its model is there, the game may have been saved and ended.
        Container.partsData.AddIfNone(placeId).uid = uid;
        await Kits.SpawnIfSaved(Container.GetOrAddInstalledCont(placeId), uid);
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

    /// <summary>What was chosen in the shop fills its places; whether it is installed stays as it was.</summary>
    public void ReplaceCurrentPartsByBodyKits(CarPartsStates saves)
    {
        if (Container.chosenKits == null) return;
        foreach (string kit in Container.chosenKits.chosenKits.Values.SelectMany(kits => kits))
            foreach (string uid in Container.kitsDb.kitsShopDb.shopMeta.GetValueOrDefault(kit)?.itemsIds ?? [])
            {
                string place = GetPlaceId(uid);
                if (Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) && parts.TrySetCurrent(uid, out _, activate: true))
                    saves.GetOrAddPartData(place).uid = uid;
            }
    }

    /// <summary>After a purchase: they fill their places, and want to be fitted by hand. What has to come off for that is off, too.</summary>
    public void AssignKitPartsAsCurrent(IReadOnlyList<string> uids)
    {
        foreach (string uid in uids) SetUIDForPlace(uid, GetPlaceId(uid));
        SetPartsAndChildrenUninstalled([.. uids]);
    }

    /// <summary>What the car came with there; empty for extras.</summary>
    public string StockPartOf(string placeId) => IsRequired(placeId) ? placeId : "";

    /// <summary>Only for the eye: this part, or whatever is chosen for the place, is to be seen in it with all its bolts.</summary>
    public void ShowInPlace(string placeId, string? uid = null)
    {
        UIDsContainer place = Container.GetOrAddInstalledCont(placeId);
        uid ??= Container.PartsDataMap.GetValueOrDefault(placeId)?.uid;
        if (string.IsNullOrEmpty(uid)) place.SetCurrentToNothing();
        else if (place.TrySetCurrent(uid, out MainCarPart? part, activate: true)) SetPartInstalled(part!, assembled: true);
    }

    public CarPartData SetUIDForPlace(string uid, string placeId)
    {
        CarPartData state = Container.partsData.AddIfNone(placeId);
        state.uid = uid;
        return state;
    }
}
